// The servers to which the player can move.
#include "game/activity/activity_pages.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity_server.h"
#include "game/chat/windows/window_322_chat.h"
#include "game/common/controls/countdown_labels.h"
#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/corps/data_corps.h"
#include "game/icons/cost_text.h"
#include "game/icons/player_head.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/player/player_icons.h"
#include "game/player/windows/window_901_playerInfo_main.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

// The numbers do more than tell the tabs apart. They are the row numbers of ct_transfer_server,
// the suffixes of the tag_anim nodes and of the loc_trans_server_table texts, and the range that
// ChooseTab accepts. The loops from kDirect to kReject also need them to stay consecutive.
enum Tab { kDirect = 1, kAudit = 2, kReject = 3 };

constexpr int kRechargeOfCards = 258;  // row of ct_battle_config

// An item and how many of it, from "id,count".
ItemCost ReadPrice(const std::string& text) {
  // Just the first entry counts, so the text must hold at least one: front() of an empty list is
  // undefined. An id or count that is missing becomes 0.
  const ItemCount price = SplitItemRewards(text).front();
  return {price.id.value_or(0), price.count.value_or(0)};
}

// ShowZone and Move both take the price from here, so the price on the button is the one that is
// checked on a tap. A tab without a row in the table gives a default ItemCost.
ItemCost GetMovePrice(int tab) {
  const auto row = TD.getTable("ct_transfer_server").row(tab);
  return row ? ReadPrice(row->strValue("consume")) : ItemCost();
}

// A leader has to hand over his alliance before he leaves its server.
bool IsNeededHere() {
  const AllianceRecord& alliance = *gCorpsData.corpsInfo;
  // An owner who is the last member may go, as nobody stays behind to lead: with curNum 1 this is
  // false, with 2 it is true. The test against 0 keeps an unset owner from matching a player id of
  // 0.
  return alliance.ownerId != 0 && alliance.ownerId == DataPlayer.GetPlayerID() && alliance.curNum > 1;
}

// Show copies the servers of the chosen tab into zones_, and the callbacks of the list read them
// there by index. What a row offers and what a tap on it does both follow from
// GetTransferZoneState. CountDown runs apart from this, on the window's updates, and writes the
// texts that change with time.
class WindowTransferZone : public WindowBase {
 public:
  void InitUI() override {
    InitModal("convert_server_popup.ani");
    root->At("buy_tips")->setString(tr("loc_trans_server_free_tips"));
    root->At("title/title_label")->setString(tr("loc_trans_server"));
    for (int tab = kDirect; tab <= kReject; ++tab) {
      root->At("tag_anim" + ToText(tab) + "/tag_label")->setString(tr("loc_trans_server_table" + ToText(tab)));
    }
    root->At("cool_label")->setString("");
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(zones_); },
         .file = "convert_server_popup_res.ani",
         .heights = {64},
         .show = [this](int index, const Ref<Node>& row) { ShowZone(*zones_[index], row); },
         .click = [this](int index, const Ref<Node>& button) { OnZone(*zones_[index], *button); }});
    root->OnClick([this](const Ref<Node>& button) { OnClick(*button); });
    callbackOnUpdate = [this](double) { CountDown(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Has to come before Show, which picks the servers and the skins by tab_. Together with the
    // next line it drops what an earlier opening left behind.
    tab_ = kDirect;
    countdowns_.Clear();
    // The waiting time in the introduction is that of the direct tab, whichever tab is chosen
    // later.
    const auto row = TD.getTable("ct_transfer_server").row(kDirect);
    root->At("convert_server_label")->setString(tr("loc_trans_server_free_intro_title"));
    ShowScrollText(root->At("slider_word"), "convert_server_popup_desc_word.ani", "convert_server_desc_label",
                   tr("loc_trans_server_free_intro_content", {row ? row->strValue("cd") : ""}));
    Show();
  }

  bool OnDoEvent(const Event& event) override {
    // A payment can change the number of cards owned, so the labels are filled again.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_pay_success) Show();
    return true;
  }

 private:
  // Rebuilds all that depends on the tab, the items owned and the server list. It runs on opening,
  // on a change of tab, after a payment and after the answer to an application.
  void Show() {
    const ItemCost cards = ReadPrice(GetBattelCfgValueById(BattleCfg::kTransferCards));
    root->At("card_name")->setString(Local::GetItemName(cards.itemId));
    root->At("number_label")->setString(tr("loc_bag_owned", {GetItemNum(cards.itemId)}));
    root->At("buy_label")->setString(tr("loc_trans_server_buy_tips", {cards.itemNum}));
    root->At("buy_anim/btn_label")->setString(GetRechargeCfgPriceTxt(GetRechargeId()));
    const bool isCooling = GetCooldown() > 0;
    // During the cooldown CountDown fills this label, so it is emptied here just when no time is
    // left.
    if (!isCooling) root->At("cool_label")->setString("");
    // The cooldown takes precedence over the tab: even the kReject tab gets "cool" while it lasts.
    root->setSkin(isCooling ? "cool" : tab_ == kReject ? "immediate" : "examine");
    for (int tab = kDirect; tab <= kReject; ++tab) {
      root->At("tag_anim" + ToText(tab))->setSkin(tab == tab_ ? "select" : "ordinary");
    }
    TransferZoneLists lists = GetTransferZoneList();
    // The new servers must be in place before refresh, because the list asks for its count and
    // rows through zones_.
    zones_ = std::move(tab_ == kDirect ? lists.direct : tab_ == kAudit ? lists.audit : lists.reject);
    list_->refresh();
  }

  // Seconds until the player may move again.
  static std::int64_t GetCooldown() { return gPlayerData.transferZoneCd - ServerSeconds(); }
  // Used for the price label as well as for the purchase, so that the two can't differ.
  static std::int64_t GetRechargeId() { return static_cast<std::int64_t>(GetBattelCfgNumberById(kRechargeOfCards)); }

  void ShowZone(const TransferZoneRecord& zone, const Ref<Node>& row) {
    // A server without a leading player shows the player himself.
    const bool isLed = zone.top1 && zone.top1->player;
    UpdatePlayerHead(row->At("player_head_anim"), isLed ? PlayerHead(*zone.top1->player) : GetOwnPlayerHead());
    row->At("name_label")->setString(isLed ? zone.top1->player->name : gPlayerData.playerInfo.name);
    UpdateAllianceIconAndName(row->At("badge_design_corps"), row->At("corps_name_label"),
                              isLed ? AllianceEmblem(zone.top1->alliance) : AllianceEmblem(gCorpsData.corpsInfo));
    row->At("zone_label")->setString(tr("loc_trans_server_num", {zone.id}));
    const Ref<Node> time = row->At("time_label");
    time->setString("");
    // This merely registers the label with its end time; the text is written by the update in
    // CountDown.
    countdowns_.Set(time, zone.endTime);

    const bool isDirect = tab_ == kDirect;
    // They start out empty and are written to the row whatever the state, so a state that sets no
    // text also clears what the row showed before.
    std::string skin, button, pass;
    switch (GetTransferZoneState(zone)) {
      case TRANSFER_STATE::FREE:
        skin = isDirect ? "corps_green" : "self_green";
        button = tr("loc_trans_server_button_free");
        pass = tr("loc_trans_application_passed");
        break;
      case TRANSFER_STATE::PAID: {
        const ItemCost price = GetMovePrice(tab_);
        skin = isDirect ? "corps_yellow" : "self_yellow";
        button =
            tr("loc_trans_server_button_cost", {GetResShowTxtColor(price.itemId, static_cast<double>(price.itemNum))});
        if (!isDirect) pass = tr("loc_trans_application_passed");
        break;
      }
      case TRANSFER_STATE::APPLIED:
        skin = "self_chat";
        // Reads the audit record without a test, so this state relies on its being set. With 3
        // votes of 5 the text gets "3/5".
        pass = tr("loc_chat_trans_application_pass_state",
                  {ToText(zone.audit->acceptCount) + "/" + ToText(zone.audit->voteMax)});
        break;
      case TRANSFER_STATE::APPLY:
        skin = "corps_blue";
        button = tr("loc_trans_server_button_apply");
        break;
      default: skin = "corps_empty";
    }
    row->setSkin(skin);
    row->At("confirm_anim/btn_label")->setString(button);
    row->At("pass_label")->setString(pass);
  }

  void OnClick(const Node& button) {
    const std::string& type = button.buttonType();
    if (type == "guanbi") GoBack();
    // A button whose id isn't a number falls back to the current tab, which ChooseTab then
    // ignores.
    if (type == "tag") ChooseTab(static_cast<int>(ToNumber(button.buttonID()).value_or(tab_)));
    if (type == "goumai") RequestMoneyPay({.rechargeType = RECHARGE_TYPE::RECHARGE_MIGRATION}, GetRechargeId());
    if (type == "xinxi") OpenWindow(RuleTextParam{tr("loc_intro"), tr("loc_trans_server_intro")});
  }

  void ChooseTab(int tab) {
    // Refuses numbers outside the enum, since tab_ goes on to choose a price row and a list.
    if (tab == tab_ || tab < kDirect || tab > kReject) return;
    tab_ = tab;
    Show();
  }

  void OnZone(const TransferZoneRecord& zone, const Node& button) {
    if (button.buttonType() == "liaotian") {
      if (!zone.audit) return;
      // Copied before the windows close, since zone refers to a record held by zones_, a member of
      // one of those windows.
      const std::int64_t chatId = zone.audit->chatId;
      auto& windows = WindowManager.GetCurrentWindowManager();
      for (const int id : {GetWindowId(), PlayerCardParam::kWindow, kActivityHubWindow}) windows.CloseWindow(id);
      windows.OpenWindow(ChatWindowParam{.pageType = CHAT_TYPE::migration, .targetId = chatId});
    } else if (button.buttonType() == "queren") {
      Move(zone);
    }
  }

  // Works out the state again at the time of the tap. A free and a paid move send the same
  // request; they differ in the check of the price and in the warning for a leader.
  void Move(const TransferZoneRecord& zone) {
    switch (GetTransferZoneState(zone)) {
      case TRANSFER_STATE::PAID: {
        const ItemCost price = GetMovePrice(tab_);
        // The items are checked first: a leader who owns 1 of 2 needed items is told about the
        // items, not about his alliance.
        if (GetItemNum(price.itemId) < price.itemNum) {
          WarnKey("loc_commander_item_not_enough");
        } else if (IsNeededHere()) {
          WarnKey("loc_trans_server_error_tips_2");
        } else {
          RequestTransferServer(zone.id);
        }
        break;
      }
      case TRANSFER_STATE::FREE:
        if (IsNeededHere()) {
          WarnKey("loc_trans_server_error_tips_1");
        } else {
          RequestTransferServer(zone.id);
        }
        break;
      // The answer refreshes the window through WhileOpen, as the lambda uses this and must not
      // run on a closed window.
      case TRANSFER_STATE::APPLY: RequestTransferServerApply(zone.id, WhileOpen([this] { Show(); })); break;
      default: break;
    }
  }

  void CountDown() {
    countdowns_.Update([](std::int64_t left) {
      return tr("loc_chat_trans_application_countdown", {timeutils::FormatTimePeriod2(left)});
    });
    if (const std::int64_t left = GetCooldown(); left > 0) {
      root->At("cool_label")->setString(tr("loc_trans_server_in_cd", {timeutils::FormatTimePeriod2(left)}));
    } else if (gPlayerData.transferZoneCd > 0) {
      // Set to 0 before the request, or the following updates would send it again. With
      // transferZoneCd 1000, second 999 shows 1 second left; at 1000 the time is reset and the
      // list requested once.
      gPlayerData.transferZoneCd = 0;
      RequestTransferServerList();
    }
  }

  int tab_ = kDirect;
  // The servers of the chosen tab, in the order of the list's rows.
  std::vector<Ref<TransferZoneRecord>> zones_;
  Ref<GUIScrollSlider> list_;
  CountdownLabels countdowns_;
};

const RegisterWindow<WindowTransferZone> kTransferZone(1080);

}  // namespace
