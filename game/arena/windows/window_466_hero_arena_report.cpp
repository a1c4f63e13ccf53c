/*
 * Splits the player's fights into attacks and defences and shows them on two tabs, the newest
 * first. Opening the window sorts the reports into two lists once, and Choose then switches
 * between them through GetPage, on which the counting, drawing and clicking of rows all rely. A
 * row shows the result from the player's point of view, both sides with their heroes, and buttons
 * for the replay and for the message left behind. Reports that arrive while the window is open
 * appear at the next opening.
 */
#include "game/arena/windows/window_466_hero_arena_report.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/arena/data_hero_arena.h"
#include "game/arena/windows/arena_views.h"
#include "game/battle/replays.h"
#include "game/chat/data_chat.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/corps/alliance_records.h"
#include "game/icons/hero_icons.h"
#include "game/panels/army_cards.h"
#include "game/player/player_icons.h"
#include "game/tips/hero_tips.h"
#include "game/tips/simple_tips.h"
#include "host/data/player.h"

namespace {

// The same numbers serve as the tags of the tabs and as reportType in the parameter.
enum Page { kAttacks = 1, kDefences = 2 };
// The value ends the names of a side's nodes, such as "name_label2" for the defender, and less 1
// it is the index among the sides of the layout.
enum Side { kAttacker = 1, kDefender = 2 };

constexpr int kCards = 5;

// Without the empty slots.
std::vector<BattleHeroRecord> GetHeroes(const HeroArenaSide& side) {
  // A modelId of 0 marks an empty slot. The others move up: heroes in the first, third and fifth
  // slot fill cards 1, 2 and 3. Heroes beyond the fifth are left out.
  std::vector<BattleHeroRecord> heroes;
  for (const auto& [slot, hero] : side.heroes) {
    if (hero.modelId != 0 && Count(heroes) < kCards) heroes.push_back(hero);
  }
  return heroes;
}

class WindowHeroArenaReport : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_battle_log_arena.ani", Size{524, 326});
    root->At("title/title_label")->setString(tr("loc_battle_log_title"));
    root->At("empty_label")->setString(tr("loc_battle_log_no_log"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(GetPage()); },
         .file = "popup_battle_log_res_btn_arena.ani",
         .heights = {104},
         .show = [this](int index, const Ref<Node>& row) { ShowReport(*GetPage()[index], row); },
         .click = [this](int index, const Ref<Node>& button) { OnRowClicked(*GetPage()[index], button); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "tag") button->getTag() == curPageIndex_ ? ShowTabs() : Choose(button->getTag());
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The lists must be ready before Choose, which checks whether the page is empty. Any
    // reportType other than 2 opens the attacks.
    PrePareReportData();
    Choose(ReadParam<HeroArenaReportParam>(param)->reportType == kDefences ? kDefences : kAttacks);
  }

 private:
  using Reports = std::vector<Ref<HeroArenaReportRecord>>;

  const Reports& GetPage() const { return curPageIndex_ == kAttacks ? attacks_ : defences_; }

  // Rebuilds both lists from the fetched reports. The attacker is checked first, so a report goes
  // into one list at most, and one in which the player is on neither side is left out.
  void PrePareReportData() {
    const auto isOwn = [](const HeroArenaSide& side) {
      return side.player && side.player->playerId == DataPlayer.GetPlayerID();
    };
    attacks_.clear();
    defences_.clear();
    for (const auto& report : gHeroArenaData.reportList) {
      if (isOwn(report->attacker)) {
        attacks_.push_back(report);
      } else if (isOwn(report->defender)) {
        defences_.push_back(report);
      }
    }
    for (Reports* reports : {&attacks_, &defences_}) {
      // Sorts downwards by time. Being stable, it leaves reports of the same time in the order in
      // which they were fetched.
      std::ranges::stable_sort(*reports, std::greater(), [](const auto& report) { return report->createdAt; });
    }
  }

  // The "::" reaches the free function that this method hides.
  void ShowTabs() { ::ShowTabs(root, "tag", {tr("loc_battle_log_atk"), tr("loc_battle_log_def")}, curPageIndex_); }

  void Choose(int page) {
    curPageIndex_ = page;
    ShowTabs();
    root->setSkin(GetPage().empty() ? "empty" : "ordinary");
    list_->refresh(true);
  }

  void ShowReport(const HeroArenaReportRecord& report, const Ref<Node>& row) const {
    const bool isAttack = curPageIndex_ == kAttacks;
    // "defeated" speaks of the defender. If it is true, the player has won on the page of attacks
    // and lost on that of defences; if it is false, the other way round.
    const bool isWon = report.defeated == isAttack;
    const std::int64_t score = isAttack ? report.attackScore : report.defendScore;
    row->setSkin(isWon ? "win" : "fail");
    // The key is put together from parts, for example "loc_commander_battle_atk_win" or
    // "loc_commander_battle_def_lose". All four combinations need a text, though a search for a
    // whole key doesn't lead here.
    row->At("result_label")
        ->setString(tr(std::string("loc_commander_battle_") + (isAttack ? "atk" : "def") + (isWon ? "_win" : "_lose")));
    // Only gains need a sign added: 12 becomes "+12", 0 stays "0", and a negative number brings
    // its own minus.
    row->At("integral_label")->setString((score > 0 ? "+" : "") + ToText(score));
    row->At("time_label")->setString(GetReportAge(report.createdAt));

    const Ref<PlayerSimpleRecord>& attacker = report.attacker.player;
    // An attacker without a record can't be looked up and counts as not blocked. The last argument
    // below is true just for defences against someone who isn't blocked.
    const bool isBlocked = attacker && GetShieldDataByPlayerId(attacker->playerId);
    ShowLeaveMessageButton(ButtonAt(row, "du"), report.leaveMsg, !isAttack && !isBlocked);

    // A battleId of 0 or less means that there is nothing to play. The label then takes the place
    // of the button, and OnRowClicked tests the same condition.
    const bool hasReplay = report.battleId > 0;
    const Ref<Node> replay = ButtonAt(row, "huifang");
    SetButtonText(replay, tr("loc_playback"));
    ShowButton(replay, hasReplay);
    row->At("broken_label")->setVisible(!hasReplay);
    row->At("broken_label")->setString(tr("loc_replay_broken"));

    ShowSide(report.attacker, kAttacker, row);
    ShowSide(report.defender, kDefender, row);
  }

  // Fills one half of a row. Name and alliance come before the check of the layout, so they are
  // shown even where it has no hero cards.
  static void ShowSide(const HeroArenaSide& side, Side which, const Ref<Node>& row) {
    const std::string number = ToText(static_cast<int>(which));
    row->At("name_label" + number)->setString(side.player ? side.player->name : "");
    UpdateAllianceIconAndName(row->At("corps_anim" + number), row->At("corps_name_label" + number), side.alliance);
    const auto sides = FindSides(row);
    if (Count(sides) < which) return;  // the layout shows no cards
    const std::vector<BattleHeroRecord> heroes = GetHeroes(side);
    for (int i = 1; i <= kCards; ++i) {
      const Ref<Node> button = ButtonAt(sides[which - 1], "hero", i);
      ShowButton(button, i <= Count(heroes));
      if (i > Count(heroes)) continue;
      const BattleHeroRecord& hero = heroes[i - 1];
      ShowHeroHeadIcon(GetButtonFace(button), DescribeHero(hero));
      // The hero is copied into the handler because the list it comes from ends with this method,
      // long before a click.
      button->OnClick([hero, which](const Ref<Node>& tapped) {
        ShowHeroTips(GetButtonFace(tapped), hero.modelId, MakeHeroRecord(hero), {},
                     {.isShowEquip = true, .equips = hero.equips, .isRight = which == kDefender});
      });
    }
  }

  // Both conditions are tested again here, so a click on a button without a replay or a message
  // behind it does nothing. The type of the button decides which one applies.
  static void OnRowClicked(HeroArenaReportRecord& report, const Ref<Node>& button) {
    if (button->buttonType() == "huifang" && report.battleId > 0) {
      RequestBattleReplayByID(report.battleId, {.returnEvent = EVENT_TYPE::e_event_type_hero_arena_battle_back});
    } else if (button->buttonType() == "du" && report.leaveMsg) {
      ShowLeaveMessage(GetButtonFace(button), *report.leaveMsg, BattlePvpType::Arena, report.battleId);
    }
  }

  // The lists share the records with gHeroArenaData and don't copy them.
  Reports attacks_, defences_;  // the newest first
  int curPageIndex_ = kAttacks;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroArenaReport> kReport(HeroArenaReportParam::kWindow);

}  // namespace
