// The season's battle log: the attacks that the player made, and those that his city suffered.
#include <array>
#include <cstdio>
#include <string>
#include <vector>

#include "game/battle/battle_reports.h"
#include "game/battle/replays.h"
#include "game/chat/data_chat.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/corps/alliance_records.h"
#include "game/panels/army_cards.h"
#include "game/panels/pvp_spoils.h"
#include "game/player/player_icons.h"
#include "game/season/data_season.h"
#include "game/season/windows/window_603_pvp_battle_report.h"
#include "game/tips/hero_tips.h"
#include "game/tips/simple_tips.h"
#include "host/data/player.h"

namespace {

// The window splits the season's battle reports into attacks made and attacks suffered and shows
// one of the two lists at a time. Opening it fills both lists from the parameter and selects a
// tab; ShowTab then redraws everything that depends on the tab. The callbacks fetch the current
// list through GetReports, so tab_ decides which record an index means. A row shows the opponent's
// name but the player's own army, and offers a replay and, after an attack suffered, a
// counterattack.
std::string GetLocalTime(std::int64_t time) {  // in ms
  const CalendarDate date = timeutils::TimeStampToDate(time / 1000);
  // The usual text takes 19 characters and a terminator. snprintf cuts off anything beyond the
  // array and still ends the text.
  std::array<char, 80> text{};
  std::snprintf(text.data(), text.size(), "%04d/%02d/%02d %02d:%02d:%02d", date.year, date.month, date.day, date.hour,
                date.min, date.sec);
  return text.data();
}

// Lets the rows read a player's fields without a check: a missing record gives one with default
// values. That one is static, so the reference stays valid after the return.
const PlayerSimpleRecord& GetPlayer(const Ref<PlayerSimpleRecord>& player) {
  static const PlayerSimpleRecord kUnknown;
  return player ? *player : kUnknown;
}

void ShowHeroTip(const BattleHeroRecord& hero, const Ref<Node>& head) {
  ShowHeroTips(head, hero.modelId, MakeHeroRecord(hero), {}, {.isShowEquip = true, .equips = hero.equips});
}

class WindowPvpBattleReportList : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_battle_log_competition_season.ani");
    root->At("title/title_label")->setString(tr("loc_battle_log_title"));
    root->At("empty_label")->setString(tr("loc_battle_log_no_log"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(GetReports()); },
         .file = "popup_battle_log_competition_season_res_btn.ani",
         .heights = {110},
         .show = [this](int index, const Ref<Node>& row) { RefreshItemData(*GetReports()[index], row); },
         .click =
             [this](int index, const Ref<Node>& button) {
               PvpBattleRecord& record = *GetReports()[index];
               // A tap on another button, or on a record that has no message, does nothing.
               if (button->buttonType() != "du" || !record.message) return;
               ShowLeaveMessage(GetButtonFace(button), *record.message, BattlePvpType::Match, record.battleId);
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      const int tab = button->getTag();
      // Tabs are told apart by their tags, which have to equal kPvpAttacks and kPvpDefences. Other
      // tags are ignored, so tab_ can't take a third value.
      if (button->buttonType() != "tag" || (tab != kPvpAttacks && tab != kPvpDefences)) return;
      // A tap on the open tab draws the tabs again but doesn't refresh the list.
      tab == tab_ ? ShowTabs() : ShowTab(tab);
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<PvpBattleReportParam>(param);
    // The window can be opened again with other reports, so the old ones have to go first.
    attacks_.clear();
    defences_.clear();
    // A report whose attacker isn't the player counts as an attack suffered.
    for (const auto& report : opened->battleReportList) {
      (report->attackerId == DataPlayer.GetPlayerID() ? attacks_ : defences_).push_back(report);
    }
    // Any other index falls back to the attacks made.
    ShowTab(opened->selectTabIndex == kPvpDefences ? kPvpDefences : kPvpAttacks);
  }

 private:
  const std::vector<Ref<PvpBattleRecord>>& GetReports() const { return tab_ == kPvpAttacks ? attacks_ : defences_; }

  // The leading colons reach the shared function; without them the name would find this method
  // itself.
  void ShowTabs() { ::ShowTabs(root, "tag", {tr("loc_battle_log_atk"), tr("loc_battle_log_def")}, tab_); }

  void ShowTab(int tab) {
    // Set first, because the tabs, the empty look and the list's callbacks all read it.
    tab_ = tab;
    ShowTabs();
    root->setSkin(GetReports().empty() ? "empty" : "ordinary");
    list_->refresh(true);
  }

  void RefreshItemData(const PvpBattleRecord& record, const Ref<Node>& row) {
    // The tab decides the player's side: in an attack suffered the opponent is the attacker,
    // otherwise the defender. The name comes from the opponent, but the nation for the army cards
    // from the player's own side.
    const bool isDefence = tab_ == kPvpDefences;
    const PlayerSimpleRecord &attacker = GetPlayer(record.attacker), &defender = GetPlayer(record.defender);
    for (const char* unused : {"fenxiang", "gengduo"}) ShowButton(ButtonAt(row, unused), false);

    ShowLeaveMessageButton(
        ButtonAt(row, "du"), record.message, isDefence && !GetShieldDataByPlayerId(attacker.playerId));

    row->At("name_label")->setString(isDefence ? attacker.name : defender.name);
    UpdateAllianceIconAndName(row->At("corps_anim"), row->At("corps_name_label"), record.alliance);
    row->At("time_label")->setString(GetLocalTime(record.recordAt));
    ShowResult(record, row);
    ShowArmyStrip(
        row->At("slider"),
        {.cards =
             MakeArmyCards(record.heroes, record.elite, isDefence ? defender.nation : attacker.nation, record.armies),
         .file = "card_hero_army_item_common.ani",
         .width = 53,
         .tapHero = ShowHeroTip});

    // Both buttons are of one type. What they are for is told here alone, so their names don't matter.
    const auto buttons = FindButtons(row, "queren");
    // The order of the buttons in the layout counts: the first is the replay, the second the
    // revenge. If fewer are found, the node's name is the fallback.
    const Ref<Node> replay = !buttons.empty() ? buttons[0] : row->At("replay_btn"),
                    revenge = buttons.size() > 1 ? buttons[1] : row->At("revenge_btn");
    SetButtonText(replay, "{T=rich/btn_09_playback1.png}");
    // Without a battle ID there is nothing to replay: the button changes its look, and the handler
    // below ignores the tap.
    SetButtonLook(replay, record.battleId > 0 ? "blue" : "sorry");
    SetButtonText(revenge, tr("loc_battle_log_fight_back"));
    SetButtonLook(revenge, "red");
    // Offered for attacks suffered that haven't been answered yet.
    ShowButton(revenge, isDefence && !record.beatBack);
    // Captures the ID by value, because the handler runs long after this call and must not depend
    // on the reference to the record. The event names the window to return to after the replay.
    replay->OnClick([battle = record.battleId](const Ref<Node>&) {
      if (battle > 0) RequestBattleReplayByID(battle, {.returnEvent = EVENT_TYPE::e_event_type_show_season_window});
    });
    // The record's ID tells whom to strike back at, where the search in the season's window passes
    // 0. The callback closes the log and is wrapped, since the window may be gone by then.
    revenge->OnClick([this, id = record.recordId](const Ref<Node>&) {
      RequestPvpBeginMatch(id, WhileOpen([this] { GoBack(); }));
    });
  }

  void ShowResult(const PvpBattleRecord& record, const Ref<Node>& row) {
    const bool isWon = IsPvpBattleWon(record);
    // Draws the spoils and returns the trophies in one call; the number is kept because two labels
    // show it.
    const std::string trophies = ToText(ShowPvpSpoils(row->At("res_group"), record, tab_ == kPvpDefences));
    const Ref<Node> result = row->At("result_anim");
    // The skin tells the player's side and the animation below the outcome, so the two are chosen
    // independently.
    result->setSkin(tab_ == kPvpAttacks ? "attack" : "defend");
    result->playLoop(isWon ? "victory" : "fail");
    result->At("result_label")->setString(tr(isWon ? "loc_battle_log_you_win" : "loc_battle_log_you_lose"));
    result->At("number_label")->setString(trophies);
    row->At("trophy_label")->setString(trophies);
    row->At("res_label")->setString(tr(isWon ? "loc_battle_log_atk_res" : "loc_battle_log_def_res"));
  }

  std::vector<Ref<PvpBattleRecord>> attacks_, defences_;  // in the order of the reply
  int tab_ = kPvpAttacks;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowPvpBattleReportList> kBattleReportList(PvpBattleReportParam::kWindow);

}  // namespace
