// The alliance's rallies that still take members.
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/corps/data_corps.h"
#include "game/gve/data_gve.h"
#include "game/gve/windows/rally_views.h"
#include "game/gve/windows/window_732_corps_gve_team_info.h"
#include "host/config_table.h"
#include "host/data/player.h"

namespace {

// The plant's period and the rally's own must both be running. Each includes its start and
// excludes its end: with startAt 100 and endAt 400, second 100 passes and second 400 does not.
// Full rallies pass too; ShowRally marks them.
bool TakesMembers(const RallyRecord& rally) {
  const std::int64_t now = ServerSeconds();
  return rally.state == RallyRecord::kForming && rally.gve.startAt <= now && now < rally.gve.endAt &&
         rally.startAt <= now && now < rally.endAt;
}

// UpdateUI filters gGVEData.rallyList into rallies_, and the rows refer to that copy by index. The
// two must change together: whoever rebuilds rallies_ has to refresh list_ as well, or a click
// would reach a different rally than the row shows.
class Window_Corps_GVE_Team_List : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_tmuster_list_gve_corps.ani", Size{524, 326});
    root->At("title/title_label")->setString(tr("loc_function_name_gve"));
    root->At("name_label")->setString(tr("loc_gve_reward_times"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(rallies_); },
         .file = "popup_tmuster_list_res_btn_gve_corps.ani",
         .heights = {70},
         .show = [this](int index, const Ref<Node>& row) { ShowRally(*rallies_[index], row->At("res_anim")); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() != "chakan") return;
               // The id is taken out now, because rallies_ may have been rebuilt by the time the
               // answer arrives and the index would then mean another rally.
               const std::int64_t rally = rallies_[index]->rallyId;
               RequestRallyDetailData(rally, WhileOpen(WhileInCorps([rally](const Ref<RallyDetail>&) {
                                        OpenWindow(RallyTeamParam{.rallyId = rally});
                                      })));
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "xinxi") OpenWindow(RuleTextParam{.content = tr("loc_h3o_rules")});
    });
    // Between refreshes just the countdowns are redrawn. The filter is not run again, so a rally
    // that runs out stays in the list until the next UpdateUI.
    callbackOnUpdate = [this](double) { ShowTimes(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // The limits have to be read before UpdateUI, since the rows need the member maximum and the
    // gathering time for their bars.
    limits_ = GetRallyLimits();
    UpdateUI(true);
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    switch (event.GetEvent()) {
      // These events rebuild the list without sending the player back to its top.
      case EVENT_TYPE::e_event_type_gve_update_rally_detail:
      case EVENT_TYPE::e_event_type_gve_rally_team_fail:
      case EVENT_TYPE::e_event_type_gve_rally_add_new_rally:
      case EVENT_TYPE::e_event_type_gve_rally_delete_rally: UpdateUI(false); break;
      case EVENT_TYPE::e_event_type_span_day_time_stamp:  // the rewards are counted anew
        RequestRallyList(WhileOpen([this] { UpdateUI(false); }));
        break;
      default: break;
    }
    return true;
  }

  void OnClose() override { ClearNotReadRallyIdList(); }

 private:
  void UpdateUI(bool fromTop) {
    root->At("number_label")->setString(tr("loc_h3o_reward_times", {gGVEData.todayRewardRemain}));
    rallies_.clear();
    std::ranges::copy_if(gGVEData.rallyList, std::back_inserter(rallies_), [](const auto& rally) {
      return TakesMembers(*rally);
    });
    list_->refresh(fromTop);
  }

  void ShowRally(const RallyRecord& rally, const Ref<Node>& row) {
    // isIn also holds for the player's own rally, so the tests on isIn further down cover leader
    // and member alike.
    const bool isOwn = rally.initiator.playerId == DataPlayer.GetPlayerID(),
               isIn = isOwn || GetIsJoinRally(rally.rallyId);
    row->setSkin(isOwn ? "leader" : isIn ? "join" : "ordinary");
    if (isOwn) {
      row->At("own_label")->setString(tr("loc_gve_my_team"));
    } else if (isIn) {
      row->At("leader_label")->setString(tr("loc_gve_join_already"));
    }
    ShowRallyPlayer(row, rally.initiator);
    row->At("fight_leader_label")->setString(tr("loc_player_ce", {rally.power}));
    ShowTime(row, rally);
    // The plant's level and power come from the config row. When the row is missing, both labels
    // are emptied so that a reused row shows nothing stale.
    const auto plant = TD.getTable("ct_corps_h3o").row(rally.gve.cfgId);
    row->At("lv_build")->setString(plant ? tr("loc_hero_level", {plant->intValue("h3o_level")}) : "");
    row->At("name_build")->setString(tr("loc_war_factory_1"));
    row->At("fight_build_label")->setString(plant ? tr("loc_player_ce", {plant->intValue("power")}) : "");

    const Ref<Node> state = row->At("muster_specifics");
    const bool isFull = rally.joined >= limits_.most;
    const std::int64_t now = ServerSeconds();
    // For outsiders the rally's own end is enough, while the leader and the members keep their
    // button until the plant's end. With rally.endAt 400 and gve.endAt 900, at second 500 an
    // outsider's row is too late and a member's is not.
    const bool isTooLate = now >= rally.gve.endAt || (now >= rally.endAt && !isIn);  // it ran out while it was listed
    // The order of the tests decides. Being too late outranks everything, and membership outranks
    // a full team: with 5 of 5 joined, a member still gets "specifics" and an outsider gets "max".
    state->setSkin(isTooLate ? "empty" : isIn ? "specifics" : isFull ? "max" : "look");
    state->At("number_label")->setString(tr("loc_gve_members_num2", {rally.joined, limits_.most}));
    state->At("btn_anim/btn_label")
        ->setString(isIn ? "{S=10}" + tr("loc_gve_team_info") : tr("loc_guild_join_info_button"));
    if (!isIn && isFull) state->At("max_label")->setString(tr("loc_storage_full"));
  }

  void ShowTimes() {
    for (int i = 0; i < Count(rallies_); ++i) {
      // Rows for which the list gives no node are skipped; ShowRally sets their time when they are
      // shown.
      if (const Ref<Node> row = list_->GetItem(i)) ShowTime(row->At("res_anim"), *rallies_[i]);
    }
  }

  // The bar runs down, and turns from green to red.
  void ShowTime(const Ref<Node>& row, const RallyRecord& rally) const {
    constexpr double kFullWidth = 130;
    // The time is held at 0 after the end, so neither the label nor the bar's width goes negative.
    const std::int64_t left = std::max<std::int64_t>(SecondsUntil(rally.endAt), 0);
    row->At("exp_label")->setString(tr("loc_gve_team_countdown", {timeutils::FormatTimePeriod(left).text}));
    // The limit is in minutes and left is in seconds, hence the factor 60. A share of 0.5 gives a
    // yellow bar 65 wide; exactly 0.6 is still green and exactly 0.3 still yellow.
    const double share = GetShare(static_cast<double>(left), static_cast<double>(limits_.gatherMinutes * 60));
    const std::string color = share >= 0.6 ? "green" : share >= 0.3 ? "yellow" : "red";
    // All three bars are set each time, because the one from the previous colour would otherwise
    // stay visible behind the new one.
    for (const std::string other : {"green", "yellow", "red"})
      row->At("exp_progress_" + other)->setVisible(other == color);
    // Only the width is meant to change, so the height is taken over from the green bar, whichever
    // colour is shown.
    const double height = row->At("exp_progress_green")->getContentSize().height;
    row->At("exp_progress_" + color)->setContentSize({kFullWidth * share, height});
  }

  RallyLimits limits_;
  std::vector<Ref<RallyRecord>> rallies_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<Window_Corps_GVE_Team_List> kTeamList(kRallyListWindow);

}  // namespace
