/*
 * Builds the small tips from layout files and opens them through OpenTip, which gets the parent,
 * an offset and the edges to try. Tips that take a parameter struct do nothing without a parent.
 * The two experience tips share MakeRewardTip and ShowExperience and differ in their icon and
 * texts. The comment tip and the player bubble also react to taps, so their click handlers keep
 * copies of what they need after the opening function has returned.
 */
#include "game/tips/simple_tips.h"

#include <utility>

#include "game/battle/battle_reports.h"
#include "game/battle/replays.h"
#include "game/chat/data_chat.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/corps/data_corps.h"
#include "game/icons/item_icon.h"
#include "game/player/profile.h"
#include "game/tips/tip_placement.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// A reward's tip: an icon, a name and a description.
Ref<Node> MakeRewardTip() {
  const Ref<Node> tip = Node::createNodeFromFile("tips_common_reward_prop.ani");
  tip->playAnimation("item");
  return tip;
}

// Expects a tip from MakeRewardTip whose icon is already set; it adds the texts and opens the tip.
void ShowExperience(const Ref<Node>& icon, const Ref<Node>& tip, const std::string& name, const std::string& desc) {
  tip->At("name_label")->setString(name);
  tip->At("descLabel")->setString(desc);
  OpenTip(tip, {.parent = icon,
                .background = tip->At("tips_bg"),
                .edges = {{TipEdge::LeftSafe, TipWhen::Always}, {TipEdge::Top, TipWhen::Always}}});
}

// Runs on a tap in the bubble, with the tapped button's type as the action. It relies on
// ShowPlayerBubble having checked playerInfo, and an unknown type does nothing beyond closing the
// window.
void OnPlayerAction(const PlayerBubbleParam& param, const std::string& action) {
  // The bubble closes first, so that it doesn't stay over whatever the action opens.
  WindowManager.GetCurrentWindowManager().CloseWindow(FloatingWindowParam::kWindow);
  const PlayerSimpleRecord& player = *param.playerInfo;
  if (action == "xinxi") {
    OpenOtherPlayerInfoWindow(player.playerId);
  } else if (action == "canguan") {
    RequestVisitOtherCity(player.playerId);
  } else if (action == "juntuan") {
    // A player without an alliance has no ID above 0, and then nothing is requested.
    if (player.alliId > 0) RequestCorpsInfo(player.alliId, OpenCorpsInfo);
  } else if (action == "siliao") {
    PrivateChatTarget(
        {.targetId = player.playerId,
         .targetName = player.name,
         .targetLevel = player.level,
         .targetNation = player.nation,
         .targetHeadIcon = player.headIcon,
         .targetHeadFrame = player.headFrame,
         .targetAlliance = param.alliance});
  }
}

}  // namespace

void ShowDescTips(const DescTipParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_item_specifics_popup.ani");
  tip->playAnimation("tips_word");
  const Ref<Node> background = tip->At("tips_bg"), label = tip->At("descLabel");
  // The width is fixed, by the caller or by the layout, and the height follows from the text.
  const double width = param.bgWidth.value_or(background->getContentSize().width);
  if (param.bgAnchorPoint) background->setAnchorPoint(*param.bgAnchorPoint);
  // The line width must be set before the height is read below, because wrapping decides how tall
  // the label gets. With a width of 208 and the default addWidth of 22, lines wrap at 186.
  label->setLineWidth(width - param.addWidth);
  label->setString(param.desc);
  // A wrapped text 40 high with the default addHeight of 32 gives a background 72 high.
  const Size size{width, label->getContentSize().height + param.addHeight};
  background->setContentSize(size);
  // The label goes to the middle of the resized background, at (104, 36) for a size of 208 by 72,
  // which leaves half of the added size as a margin on each side.
  PlaceOnTip(label, background, size.width / 2, size.height / 2);
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = background,
                .edges = {{TipEdge::Left}, {TipEdge::Top}},
                .levels = 2});
}

void ShowArmyTips(const ArmyTipParam& param) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("tips_army_change.ani");
  tip->playAnimation("Push");
  tip->At("name_label")->setString(param.name);
  tip->At("desc_label1")->setString(tr("loc_assembly_area_desc1") + ToText(param.armyCount));
  tip->At("desc_label2")->setString(tr("loc_assembly_area_army_tips_outside", {param.outArmyCount}));
  tip->At("desc_label3")->setString(tr("loc_assembly_area_army_tips_usable", {param.canUseCount}));
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos, .levels = 2});
}

void ShowBattleLeaveMessageTips(const LeaveMessageTipParam& param) {
  if (!param.parent) return;
  // The answer picks both the layout file and the starting skin; the skin becomes "complete" once
  // a translation arrives.
  const bool canTranslate = IsShowTranslateAni();
  const Ref<Node> tip =
      Node::createNodeFromFile(canTranslate ? "tips_leave_word_overseas_common.ani" : "tips_leave_word_common.ani");
  if (canTranslate) tip->setSkin("translate");
  tip->At("report_label")->setString(tr("loc_massage_report"));
  tip->At("word_label")->setString(param.message);
  // The handlers live in the tip and may use it, but a later answer finds it only while it is shown.
  tip->OnClick([tip = tip.get(), type = param.pvpType, report = param.reportId](const Ref<Node>& button) {
    // Reporting and translating are separate button types, so one tap does one or the other, and
    // other types end at the next line.
    if (button->buttonType() == "jubao") RequestReportBattleLeaveMessage(type, report);
    if (button->buttonType() != "fanyi") return;
    OverSeasTranslateStr(
        {.reportMsg = TranslateReportMsg{type, report}}, tip->At("translate_anim"), tip->At("translate_label"),
        [weak = tip->weak_from_this()](const PlayerText&, const PlayerText&) {
          if (const Ref<Node> shown = weak) shown->setSkin("complete");
        });
  });
  const Ref<Node> board = tip->At("board");
  // The anchor is the middle of the board's right edge, so the board extends to the left of its
  // position.
  board->setAnchorPoint({1, 0.5});
  OpenTip(tip, {.parent = param.parent,
                .offsetPos = param.offsetPos,
                .background = board,
                .edges = {{TipEdge::Left, TipWhen::Always}, {TipEdge::TopCentred, TipWhen::Always}},
                .isKeepOpen = true});
}

void ShowLeaveMessage(const Ref<Node>& badge, LeaveMessageRecord& message, int pvpType, std::int64_t reportId) {
  ShowBattleLeaveMessageTips(
      {.parent = badge, .message = message.content, .pvpType = pvpType, .reportId = reportId, .offsetPos = {-15, 0}});
  // Sets the flag and returns its old value in one step. So the first look changes the badge and
  // tells the server, and later looks at the same record only open the tip.
  if (std::exchange(message.read, true)) return;
  badge->setSkin("read1");
  RequestReadBattleLeaveMessage(pvpType, reportId);
}

void ShowLeaveMessageButton(const Ref<Node>& button, const std::optional<LeaveMessageRecord>& message, bool isOffered) {
  // A comment with empty content counts as none. The test for a message must come before its
  // content is read.
  const bool isShown = isOffered && message && !message->content.empty();
  ShowButton(button, isShown);
  // The look depends on the message, which may be absent when the button is hidden.
  if (isShown) SetButtonLook(button, message->read ? "read1" : "unread1");
}

void ShowPlayerBubble(const PlayerBubbleParam& param) {
  if (!param.parent || !param.playerInfo) return;
  const Ref<Node> tip = Node::createNodeFromFile("popup_bubble_battle_log_player_specifics.ani");
  // An alliance ID of 0 or less means no alliance, the same test as in OnPlayerAction.
  tip->setSkin(param.playerInfo->alliId > 0 ? "corps" : "not_corps");
  tip->At("name_label")->setString(param.playerInfo->name);
  tip->At("private_btn/btn_label")->setString(tr("loc_1v1_chat"));
  tip->At("info_btn/btn_label")->setString(tr("loc_chat_more_info"));
  tip->At("visit_btn/btn_label")->setString(tr("loc_guild_manage_visit"));
  tip->At("corps_btn/btn_label")->setString(tr("loc_guild_check_guild"));
  // The copy keeps playerInfo and alliance alive for a later tap. Only the copy loses its parent;
  // OpenTip below still uses the one in param.
  PlayerBubbleParam kept = param;
  kept.parent = {};  // the tapped node may go before the bubble
  tip->OnClick([kept = std::move(kept)](const Ref<Node>& button) { OnPlayerAction(kept, button->buttonType()); });
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos, .edges = {{TipEdge::Left}, {TipEdge::Top}}});
}

void ShowExpTips(const Ref<Node>& icon, std::int64_t count) {
  const Ref<Node> tip = MakeRewardTip();
  // The call draws the icon with its count and returns the name to show beside it.
  const std::string name = UpdateExpIcon(tip->At("itemAnim"), count);
  ShowExperience(icon, tip, name, tr("loc_player_exp_intro"));
}

void ShowBattlePassExpTips(const Ref<Node>& icon, std::int64_t count, const std::string& iconPath,
                           const std::string& name, const std::string& desc) {
  const Ref<Node> tip = MakeRewardTip();
  // Called even when the caller gives a name, because it also draws the icon. Name and description
  // fall back separately, so a caller may replace just one of them.
  const std::string usualName = UpdateBattlePassExpIcon(tip->At("itemAnim"), count, iconPath);
  ShowExperience(icon, tip, name.empty() ? usualName : name, desc.empty() ? tr("loc_battle_pass_exp_desc") : desc);
}
