/*
 * Sets the heroes of a fight's two sides next to each other, each with three figures and bars for
 * their share of the side's total. OnOpenWindow chooses which side stands first, copies the heroes
 * and adds up the totals before it refreshes the list, because ShowHero reads both for every row.
 * The table kStats ties the summing and the showing together.
 */
#include "game/top_pvp/windows/window_1232_top_pvp_battle_data.h"

#include <algorithm>

#include "game/battle/replays.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/icons/hero_icons.h"
#include "game/top_pvp/windows/top_pvp_views.h"
#include "host/platform.h"

namespace {

// The order here is the order of number_label1 to number_label3 and of the bars. ShowHero counts
// to 3 by itself, so a change in length has to be made there too.
constexpr double HeroStatRecord::* kStats[] = {&HeroStatRecord::damage, &HeroStatRecord::hurt, &HeroStatRecord::cure};

class WindowTopPvpBattleData : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("popup_chiefcommander_battle_statistics.ani");
    root->At("title/title_label")->setString(tr("loc_toparena_info_title5"));
    // There are as many rows as the longer side has heroes. With 5 against 3, rows 4 and 5 have
    // only their first half filled.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return static_cast<int>(std::max(heroes_[0].size(), heroes_[1].size())); },
         .file = "popup_chiefcommander_battle_statistics_res.ani",
         .heights = {55},
         .show =
             [this](int index, const Ref<Node>& row) {
               for (int side = 0; side < 2; ++side) ShowHero(side, index, row->At("hero_anim" + ToText(side + 1)));
             }});
    root->OnClick(GoBackOn("guanbi"));
    root->At("report_btn")->OnClick([this](const Ref<Node>&) {
      // reportId_ is read at the click, so the button asks for the report shown last. The answer's
      // text is displayed as a warning.
      RequestBattleReplayByID2(reportId_, [](const std::string& url) { Warn(url); });
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto shown = ReadParam<TopPvpBattleDataParam>(param);
    // Without a report the window closes before any member is changed.
    if (!shown->data) return GoBack();
    const BattleReportRecord& report = *shown->data;
    reportId_ = report.reportId;
    const bool isAttacker = report.attacker.player && IsMe(report.attacker.player->playerId);
    // The player's own side comes first. Anyone who is not the attacker, an onlooker included,
    // sees the defender first.
    const BattleSideRecord* sides[] = {
        isAttacker ? &report.attacker : &report.defender, isAttacker ? &report.defender : &report.attacker};
    for (int side = 0; side < 2; ++side) {
      heroes_[side] = sides[side]->heroes;
      // The sums below are added on top, so old totals have to be cleared when the window is
      // opened again.
      totals_[side] = {};
      for (const BattleHeroRecord& hero : heroes_[side]) {
        // A hero without statistics adds 0 here and shows 0 in ShowHero.
        for (const auto stat : kStats) totals_[side].*stat += hero.stat ? (*hero.stat).*stat : 0;
      }
      ShowEntrant(root->At("player" + ToText(side + 1)), *sides[side]);
    }
    const Ref<Node> replay = root->At("report_btn");
    ShowButton(replay, ClientVersion.getPublishVersion() == 0);  // for developers
    SetButtonText(replay, "战报id: " + ToText(reportId_));
    list_->refresh(true);
  }

 private:
  void ShowHero(int side, int index, const Ref<Node>& node) const {
    constexpr double kFullWidth = 60;
    node->setVisible(index < std::ssize(heroes_[side]));
    // This return also guards the access below, since index may lie past the end of the shorter
    // side.
    if (!node->isVisible()) return;
    const BattleHeroRecord& hero = heroes_[side][index];
    ShowHeroCardIcon2(
        node->At("card"),
        {.heroModelId = hero.modelId,
         .star = hero.star,
         .level = hero.level,
         .skinName = "activate",
         .weaponLvl = hero.weaponLvl});
    for (int i = 0; i < 3; ++i) {
      const double value = hero.stat ? (*hero.stat).*kStats[i] : 0;
      node->At("number_label" + ToText(i + 1))->setString(ToText(value));
      // The bar compares a hero with their own side only, so bars of the two sides are not on one
      // scale.
      ShowBar(node->At("bar" + ToText(i + 1)), kFullWidth, GetShare(value, totals_[side].*kStats[i]));
    }
  }

  std::int64_t reportId_ = 0;
  std::vector<BattleHeroRecord> heroes_[2];
  HeroStatRecord totals_[2];
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowTopPvpBattleData> kBattleData(TopPvpBattleDataParam::kWindow);

}  // namespace
