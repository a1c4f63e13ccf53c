/*
 * Shows a decided match: both entrants, three fights with each side's figures, and the score.
 * OnOpenWindow builds all of it from the parameter and keeps nothing in members. Wins are counted
 * while the fights are drawn, so the score can only be written after the loop. Whether the
 * activity is of the hero kind or a siege decides the titles, the skins, the figures and how a win
 * is found.
 */
#include "game/top_pvp/windows/window_1231_top_pvp_see.h"

#include <array>
#include <cstdio>

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/top_pvp/windows/fights.h"
#include "game/top_pvp/windows/top_pvp_views.h"

namespace {

constexpr int kFights = 3;

// Gives minutes and seconds, so 125 becomes "02:05". The minutes wrap at 60, which keeps them to
// two digits. The casts are needed because %d takes an int.
std::string FormatLength(std::int64_t seconds) {
  std::array<char, 16> text;
  std::snprintf(
      text.data(), text.size(), "%02d:%02d", static_cast<int>(seconds / 60 % 60), static_cast<int>(seconds % 60));
  return text.data();
}

class WindowTopPvpSee : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("popup_chiefcommander_battle_specifics.ani");
    root->At("title/title_label")->setString(tr("loc_toparena_info_title5"));
    root->At("tips_label")->setString(tr("loc_toparena_info_cd3"));
    root->At("head_label")->setString(tr("loc_toparena_info_cd2"));
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto shown = ReadParam<TopPvpSeeParam>(param);
    const bool isHero = IsTopPvpHeroKind(shown->actId);
    // These point into the parameter held by shown, so they must not be kept beyond this function.
    const TopPvpReportSide* sides[] = {&shown->report.left, &shown->report.right};
    for (int i = 0; i < 2; ++i) {
      const Ref<Node> player = root->At("player" + ToText(i + 1));
      ShowEntrantAndAlliance(player, sides[i]->player);
      player->At("title_label1")->setString(tr(isHero ? "loc_toparena_info_title1" : "loc_topsiege_title_destroy"));
      player->At("title_label2")->setString(tr(isHero ? "loc_toparena_info_title2" : "loc_topsiege_title_star"));
      player->At("title_label3")->setString(tr("loc_toparena_info_title3"));
      player->At("title_label4")->setString(tr("loc_toparena_info_title4"));
    }
    int wins[] = {0, 0};
    for (int fight = 1; fight <= kFights; ++fight) {
      const Ref<Node> block = root->At("battle" + ToText(fight));
      block->setSkin(isHero ? "skin1" : "skin2");
      // In the hero kind only the left side's flag is read: the right side wins whenever that flag
      // is false or absent, so each fight scores for exactly one side. If the left wins fights 1
      // and 3, the score is 2:1. In a siege each flag counts for itself, so a fight may score for
      // both sides or for neither, and 2:3 is possible.
      const TopPvpTeamResult results[] = {GetResult(*sides[0], fight), GetResult(*sides[1], fight)};
      for (int i = 0; i < 2; ++i) {
        // Heroes fight each other; in a siege each side attacks the other's city.
        const bool hasWon = isHero && i == 1 ? !results[0].win.value_or(false) : results[i].win.value_or(false);
        if (hasWon) ++wins[i];
        ShowResult(block->At("side" + ToText(i + 1)), results[i], isHero, hasWon);
        // The report's ID is copied into the handler because results ends with this turn of the
        // loop.
        block->At("replay_btn" + ToText(i + 1))->OnClick([report = results[i].reportId](const Ref<Node>&) {
          WatchTopPvpFight(report);
        });
      }
    }
    root->At("score_label")->setString(ToText(wins[0]) + ":" + ToText(wins[1]));
  }

 private:
  // Results are found by the number of the fight, counted from 1, and not by their position in the
  // form.
  static TopPvpTeamResult GetResult(const TopPvpReportSide& side, int fight) { return FindRecord(side.form, fight); }

  static void ShowResult(const Ref<Node>& node, const TopPvpTeamResult& result, bool isHero, bool hasWon) {
    // The first figure is the damage field hurt for heroes and destroy for a siege. The second is
    // a number of kills or a star skin.
    node->At("number_label1")->setString(isHero ? ToText(result.hurt) : ToText(result.destroy));
    if (isHero) {
      node->At("number_label2")->setString(ToText(result.kill));
    } else {
      // The layout needs a skin for each value that battleStar can take, such as "star3" for 3.
      node->At("star_anim")->setSkin("star" + ToText(result.battleStar));
    }
    node->At("time_label")->setString(FormatLength(result.time));
    const Ref<Node> state = node->At("result_anim");
    state->setSkin(hasWon ? "win" : "fail");
    state->At("win_label")->setString(tr("loc_toparena_info_title9"));
    state->At("fail_label")->setString(tr("loc_toparena_info_title10"));
  }
};

const RegisterWindow<WindowTopPvpSee> kSee(TopPvpSeeParam::kWindow);

}  // namespace
