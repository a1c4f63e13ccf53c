// The attacks that the player's city has suffered while he was away.
#include <algorithm>

#include "game/battle/battle_reports.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/panels/pvp_spoils.h"
#include "game/player/player_icons.h"
#include "game/season/data_season.h"
#include "game/season/windows/window_603_pvp_battle_report.h"
#include "host/ui/node.h"

namespace {

// Fills one row of the list from one record. A record without an attacker is shown with the values
// of a default PlayerSimpleRecord, so the lines below need no null checks of their own.
void ShowAttack(const PvpBattleRecord& record, const Ref<Node>& row) {
  const PlayerSimpleRecord attacker = record.attacker ? *record.attacker : PlayerSimpleRecord();
  row->At("fight_label")->setString(tr("loc_player_ce", {attacker.power}));
  UpdatePlayerHeadAndFrame(
      row->At("player_head_anim"), attacker.headIcon.cfgId, attacker.headFrame.cfgId, "", attacker.nation);
  row->At("name_label")->setString(attacker.name);
  row->At("lv_label")->setString(tr("loc_hero_level", {attacker.level}));
  UpdateAllianceIconAndName(row->At("corps_anim"), row->At("corps_name_label"), record.alliance);
  // The attack lies in the past, so MillisecondsUntil is negative and its negation is the age:
  // -90500 ms gives 90 s. A record slightly ahead of the server clock would give a negative age,
  // which max turns into 0.
  const std::int64_t age = std::max<std::int64_t>(0, -MillisecondsUntil(record.recordAt)) / 1000;
  std::string time = timeutils::FormatTimePeriod5(age);
  // If the text were nothing but blanks, find_last_not_of would return npos, and npos + 1 wraps to
  // 0, so the whole text goes.
  time.erase(time.find_last_not_of(' ') + 1);  // the text around it has a blank of its own
  row->At("time_label")->setString(tr("loc_report_time", {time}));
  row->At("trophy_label")->setString(ToText(ShowPvpSpoils(row->At("res_group"), record, true)));
}

class WindowPvpAttackedList : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_be_attacked_details_competition_season.ani");
    root->At("title/title_label")->setString(tr("loc_login_be_attacked_warning"));
    SetButtonText(ButtonAt(root, "xiangqing"), tr("loc_login_be_attacked_info"));
    // The callbacks read attackedList_ each time the list asks, so a new vector needs a refresh
    // but no new list.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(attackedList_); },
         .file = "popup_be_attacked_details_competition_season_res_btn.ani",
         .heights = {88},
         .show = [this](int index, const Ref<Node>& row) { ShowAttack(*attackedList_[index], row); }});
    // The details button closes this window first and opens the PvP window and the report of
    // defences afterwards, so these two come after whatever GoBack opens.
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() != "xiangqing") return;
      GoBack();
      OpenPvpUI();
      OpenPvpBattleReportUI(kPvpDefences);
    });
  }

  // The list was created in InitUI while attackedList_ was empty, so it has to be refreshed once
  // the records are in.
  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    attackedList_ = ReadParam<PvpAttackedListParam>(param)->attackedList;
    list_->refresh(true);
  }

  // Both buttons close through here, so the news of a changed tier follows whichever way the
  // player leaves.
  void GoBack() override {
    WindowBase::GoBack();
    OpenPvpTierChangeUI();
  }

 private:
  std::vector<Ref<PvpBattleRecord>> attackedList_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowPvpAttackedList> kPvpAttackedList(PvpAttackedListParam::kWindow);

}  // namespace
