/*
 * Lists the notable wins of one level, each with its player, a date or a power, and a button that
 * plays the fight again. The records arrive complete with the parameter, so the window asks for
 * nothing itself and only copies them for its list. The type of a record decides its title and its
 * detail. A replay is requested by the ID of the battle, together with the event that is to follow
 * it.
 */
#include "game/expedition/windows/window_484_expedition_record.h"

#include "game/battle/replays.h"
#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/player/player_icons.h"

namespace {

// Compared with the number in each record, so the values must stay as they are.
enum ClearType { kFirst = 0, kLeastPower = 1, kLatest = 2 };

std::string FormatDay(std::int64_t time) {
  // The records count in milliseconds and the calendar in seconds: 86400000 becomes 86400.
  const CalendarDate date = timeutils::TimeStampToDate(time / 1000);
  return ToText(date.year) + "." + ToText(date.month) + "." + ToText(date.day);
}

// An ID of 0 or less means that there is no fight to show, and the tap does nothing.
void Replay(std::int64_t battleId) {
  if (battleId <= 0) return;
  RequestBattleReplayByID(battleId, {.returnEvent = EVENT_TYPE::e_event_type_expedition_main_window,
                                     .callback = [](bool) { gExpeditionData.isExpeditionReport = true; }});
}

class WindowExpeditionRecord : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("expedition_popup_barrier_build_record.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_expedition_record_tital"));
    root->At("null_label")->setString(tr("loc_expedition_record_null"));
    root->OnClick(GoBackOn("guanbi"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(records_); },
         .file = "expedition_popup_barrier_build_record_res.ani",
         .show = [this](int i, const Ref<Node>& row) { ShowRecord(records_[i], row); },
         .click =
             [this](int i, const Ref<Node>& button) {
               // Taps on other buttons of the row are ignored.
               if (button->buttonType() == "bofang") Replay(records_[i].battleId);
             }});
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A copy, because the list's callbacks read the records long after the parameter has been
    // handled.
    records_ = ReadParam<ExpeditionRecordParam>(param)->record;
    list_->refresh(true);
    list_->setScrollEnabled(false);
    root->setSkin(records_.empty() ? "empty" : "ordinary");
  }

 private:
  static void ShowRecord(const ExpeditionClearRecord& record, const Ref<Node>& row) {
    // The record may lack the player's card, or the card its player. Either way the head is hidden
    // and the title ends after its caption.
    const auto player = record.player ? record.player->player : Ref<PlayerSimpleRecord>();
    const std::string name = player ? player->name : "";
    const Ref<Node> head = row->At("player_head_anim");
    head->setVisible(static_cast<bool>(player));
    if (player) {
      UpdatePlayerHeadAndFrame(head, player->headIcon.cfgId, player->headFrame.cfgId, "ordinary", player->nation);
    }
    // A type outside ClearType leaves both texts empty, which also clears what the row showed
    // before.
    std::string title, detail;
    switch (record.type) {
      case kFirst:
        title = tr("loc_expedition_first_victory") + name;
        detail = tr("loc_expedition_victory_time") + FormatDay(record.time);
        break;
      case kLeastPower:
        title = tr("loc_expedition_low_power_victory") + name;
        detail = tr("loc_expedition_power") + ToText(record.power);
        break;
      case kLatest:
        title = tr("loc_expedition_last_victory") + name;
        detail = tr("loc_expedition_victory_time") + FormatDay(record.time);
        break;
      default: break;
    }
    row->At("name_label")->setString(title);
    row->At("desc_label")->setString(detail);
    SetButtonText(ButtonAt(row, "bofang"), tr("loc_replay"));
  }

  std::vector<ExpeditionClearRecord> records_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowExpeditionRecord> kExpeditionRecord(ExpeditionRecordParam::kWindow);

}  // namespace
