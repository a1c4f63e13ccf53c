/*
 * Fills small layouts with text and opens them as pop-ups. Most are handed to OpenTip together
 * with the node that they stand beside; the account-binding one has no such node and goes to
 * OpenWindow. Where the text decides the size, it is set first, then measured, and the background
 * and labels are fitted to it before the tip opens. Taps are handled by closures that are set on
 * the tip beforehand and close its window by id.
 */
#include "game/tips/explain_tips.h"

#include "game/common/localization.h"
#include "game/common/windows/window_202_floating_window.h"
#include "game/tips/tip_placement.h"
#include "host/ui/node.h"
#include "host/ui/window.h"

namespace {

// Goes by the window's id, so the click closures need not hold the tip that they close.
void CloseFirstTip() { WindowManager.GetCurrentWindowManager().CloseWindow(FloatingWindowParam::kWindow); }

}  // namespace

void ShowExplanation(const Ref<Node>& anchor, const std::string& heading, const std::string& text) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_common_rule_explain1.ani");
  const Ref<Node> board = tip->At("board_node"), name = tip->At("name_label"), desc = tip->At("desc_label");
  const Size size = board->getContentSize();  // the edges apply to the size in the layout
  board->setAnchorPoint({0, 0});
  name->setString(heading);
  desc->setString(text);
  // Measured after setString, since the height depends on the text. A text 100 high gives a board
  // of 140, with the heading placed at 130 and the text at 120.
  const double height = desc->getContentSize().height + 40;
  board->setContentSize({size.width, height});
  PlaceOnTip(name, board, {}, height - 10);
  PlaceOnTip(desc, board, {}, height - 20);
  OpenTip(
      tip,
      {.parent = anchor,
       .offsetPos = {27, 1},
       .background = board,
       .size = size,
       .edges = {{TipEdge::PointLeft}, {TipEdge::Right}, {TipEdge::PointBottom}, {TipEdge::Top, TipWhen::Anchored, 20}},
       .levels = 2,
       .isKeepOpen = true});
}

void ShowcouponDecTips(const Ref<Node>& anchor) {
  ShowExplanation(anchor, tr("loc_recruit_legion_reward_item"), tr("loc_recruit_legion_reward_desc"));
}

void ShowHeroWeaponTips(int weaponLvl, const Ref<Node>& anchor) {
  const Ref<Node> tip = Node::createNodeFromFile("tips_commander_plus_battlefield_addition_describe.ani");
  const Ref<Node> board = tip->At("board_node"), desc = tip->At("desc_label");
  desc->setString(tr("loc_hero_weapon_click_tips", {weaponLvl}));
  // A text 50 high gives a board of 80 and is placed at 65, half of the added 30 below the top.
  const double height = desc->getContentSize().height + 30;
  board->setContentSize({board->getContentSize().width, height});
  PlaceOnTip(desc, board, {}, height - 15);
  OpenTip(tip, {.parent = anchor,
                .offsetPos = {10, 42},
                .background = board,
                .edges = {{TipEdge::PointLeft}},
                .levels = 2,
                .isKeepOpen = true});
}

void ShowBindAccountSuccessView() {
  const Ref<Node> tip = Node::createNodeFromFile("popup_bind_successful_activity_ui.ani");
  tip->At("title/title_label")->setString(tr("loc_account_bind_succ_title"));
  tip->At("bind_label1")->setString(tr("loc_account_bind_succ_content"));
  tip->At("bind_label2")->setString(tr("loc_account_bind_succ_tips"));
  tip->OnClick([](const Ref<Node>& button) {
    if (button->buttonType() == "guanbi") CloseFirstTip();
  });
  OpenWindow(FloatingWindowParam{.node = tip});
}

void ShowTimesSpeedUseBubble(const TimesSpeedUseParam& param, std::function<void()> callBack) {
  if (!param.parent) return;
  const Ref<Node> tip = Node::createNodeFromFile("popup_bubble_speed_up_num_btn.ani");
  tip->At("bubble_anim/number_label")->setString("x" + ToText(param.count));
  tip->OnClick([callBack = std::move(callBack)](const Ref<Node>& button) {
    // Without a callback a tap does nothing and the bubble stays open.
    if (button->buttonType() != "num" || !callBack) return;
    // Closed before the callback runs: the other way round, a tip that the callback opens in the
    // same window would be closed at once.
    CloseFirstTip();
    callBack();
  });
  OpenTip(tip, {.parent = param.parent, .offsetPos = param.offsetPos});
}
