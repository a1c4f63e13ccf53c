// The tips of monsters: those that one troop fights, those that take a rally, and the bosses of events.
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/slg/windows/troops/window_634_slg_assemble_set_fight.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

// ---- Monsters that one troop fights ----

std::string GetDescription(std::int64_t cfgId) {
  // A monster without a row gets an empty text.
  const auto row = GetMonsterById(cfgId);
  return row ? tr(row->strValue("ui_des")) : "";
}

// Sets labels, rewards and guide only. Clicks aren't handled here, so they are left to
// MapTipPanel.
class MonsterPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool isReturn) override;
  void ShowInfo() override { ShowInfoText("npc_info", "npc_info", GetDescription(data.cfgId)); }
};

void MonsterPanel::Show(bool isReturn) {
  const SLGUnitData& unit = *data.unit;
  // As with resource points, a unit from the radar keeps its monster inside the radar record.
  // Without a monster the power is shown as 0.
  const auto& monster = unit.radarUnit ? unit.radarUnit->monster : unit.monster;
  const auto row = GetMonsterById(data.cfgId);
  Set("name_label", row ? tr(row->strValue("name")) : "");
  CommanderTexPool.ShowFrame(root->At("npc_anim/npc_icon"), row ? row->strValue("ui_model") : "");
  Set("fighting_label1", tr("loc_slg_map_power"));
  Set("fighting_label2", GlobleFunc.FormatThousand(monster ? monster->power : 0));
  Set("reward_label", tr("loc_slg_map_monster_desc_1"));
  Set("npc_btn_anim1/btn_label", tr("loc_slg_map_button_attack"));
  Play("npc", isReturn);
  ShowConfigRewards(row ? row->strValue("reward") : "");
  // The guide hears of the monster when the tip opens, not when it is redrawn.
  if (!isReturn) TellMonsterGuide();
}

// Adds to the view of a monster who found the boss, how much strength it has left, and when it
// disappears.
class RebelsBossPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool isReturn) override;
  void ShowInfo() override { ShowInfoText("npc_boss1_info", "npc_info", GetDescription(data.cfgId)); }
};

void RebelsBossPanel::Show(bool isReturn) {
  // Without the boss's record nothing is drawn. The lines below rely on it.
  if (!data.unit->rebelsBoss) return;
  constexpr double kFull = 180, kHeight = 12;
  constexpr std::int64_t kRewards = 452;  // tunable
  const SLGMonster& boss = *data.unit->rebelsBoss;
  const auto row = GetMonsterById(data.cfgId);
  Set("name_label", row ? tr(row->strValue("name")) : "");
  CommanderTexPool.ShowFrame(root->At("npc_anim/npc_icon"), row ? row->strValue("ui_model") : "");
  Set("boss_label1", tr("loc_slg_boss_discover_player"));
  // An id of 0 or less means that nobody has attacked yet.
  Set("boss_label2", boss.firstAtkPid > 0 ? ColourName(boss.firstAtkPid, kBossNameColours) : tr("loc_guild_none"));
  Set("fighting_label1", tr("loc_slg_box_player_power"));
  Set("fighting_label2", GlobleFunc.FormatThousand(boss.power));
  Play("npc_boss1", isReturn);
  // Cleared first, because a boss without an end never gets a countdown and would otherwise keep
  // the text of the layout.
  Set("npc_time", "");
  if (boss.lifetime && !boss.IsEndless()) {
    // The end is rounded down to a full second, so 100.9 counts as 100. When no whole second is
    // left, the tip closes itself.
    refresh = [this, end = std::floor(boss.lifetime->EndTime())](double now) {
      const auto rest = ToWholeSeconds(end - now);
      if (rest <= 0) return close();
      Set("npc_time", tr("loc_slg_disappear_countdown", {timeutils::FormatTimePeriod2(rest)}));
    };
  }
  const double share = GetShare(boss.curHp, boss.maxHp);
  // A share of 0.25 gives "25.00" here and a width of 45 of 180 for the bar below.
  Set("boss_hp_label", fmt::format("{:.2f}", share * 100));
  root->At("boss_hp_bar")->setContentSize({kFull * share, kHeight});
  Set("reward_label", tr("loc_slg_boss_rewards", {static_cast<std::int64_t>(GetSLGCfgNumberById(kRewards))}));
  ShowConfigRewards(row ? row->strValue("reward") : "");
  Set("npc_btn_anim1/btn_label", tr("loc_slg_map_button_attack"));
}

// ---- Monsters and bosses that take a rally ----

class RallyPanel final : public MapTipPanel {
 public:
  using MapTipPanel::MapTipPanel;

  void Show(bool isReturn) override;
  void ShowInfo() override;
  void OnClick(const Ref<Node>& button) override;
  void OnAnimationEnd(const Ref<Node>& node) override;

 private:
  // Also installs the countdown beside the name and may replace the reward texts, so it does more
  // than choose the animation.
  std::string UpdateBossAssembleView(int type);
  void LabelRally() const;

  std::int64_t GetMinutes() const;  // for which the rally gathers
  void ShowTimes(bool isShown);
  void ChooseTime(int number);

  void Rally() const;
  void StopRallies() const;

  // Set by a first showing and cleared when the opening animation ends, so that what waits for
  // that end happens once.
  bool isOpening_ = false;
  bool isAuto_ = false;      // one of the player's rallies follows the other
  bool timeOpen = false;     // the list of rally times
  int assembleTimeType = 1;  // the chosen place in that list
};

// The configuration holds seconds; 300 becomes 5. The list is read again on each call, so the
// choice is stored as a place in it and not as a number of minutes.
std::vector<std::int64_t> GetBossAssembleTimeList() {  // minutes
  constexpr std::int64_t kTimes = 308;
  std::vector<std::int64_t> minutes;
  for (const double seconds : SplitNumberArray(GetSLGCfgById(kTimes))) {
    minutes.push_back(static_cast<std::int64_t>(seconds) / kMinute);
  }
  return minutes;
}

void RallyPanel::Show(bool isReturn) {
  const SLGUnitData& unit = *data.unit;
  const auto row = GetAssembleMonsterById(data.cfgId);
  // The usual texts. They have to come before UpdateBossAssembleView, which writes over both for
  // the boss of an alliance.
  Set("reward_label", tr("loc_slg_monster_assemble_desc_1"));
  Set("reward_desc_label", tr("loc_slg_monster_assemble_desc_2"));
  const bool isPlaced = unit.type == SLGObjectType::placementBoss;
  // The two kinds of unit keep their monster in different fields. If the record is missing, the
  // power is 0 and the animation stays "muster".
  const auto& monster = isPlaced ? unit.placementBoss : unit.assembleMonster;
  const std::string animation =
      isPlaced && monster ? UpdateBossAssembleView(row ? row->int32Value("type") : 0) : "muster";
  // Derived from the animation, which is "muster3" only while further rallies are to follow.
  // Button, info text and click go by this flag.
  isAuto_ = animation == "muster3";
  Set("name_label", row ? tr(row->strValue("name"), {row->intValue("level")}) : "");
  Play(animation, isReturn);
  // A redraw has no opening animation to wait for, so the button gets its label at once; otherwise
  // OnAnimationEnd sets it.
  if (isReturn) {
    LabelRally();
  } else {
    isOpening_ = true;
  }
  CommanderTexPool.ShowFrame(root->At("npc_anim/npc_icon"), row ? row->strValue("ui_model") : "");
  Set("fighting_label2", GlobleFunc.FormatThousand(monster ? monster->power : 0));
  const auto times = GetBossAssembleTimeList();
  // The layout has room for four times; further ones in the configuration aren't labelled.
  for (std::size_t i = 0; i < times.size() && i < 4; ++i) {
    Set("align/label" + ToText(i + 1) + "/sort_label", ToText(times[i]) + tr("loc_minute_long"));
  }
  Set("time_label", ToText(GetMinutes()) + tr("loc_minute_long"));
  ShowConfigRewards(row ? row->strValue("reward") : "");
}

// A boss that a player has placed. Returns the animation that shows it.
std::string RallyPanel::UpdateBossAssembleView(int type) {
  // The caller has made sure that this record exists.
  const SLGMonster& boss = *data.unit->placementBoss;
  const auto owner = GetSLGPlayerById(boss.pid);
  const std::string name = owner ? owner->name : "";
  if (boss.IsEndless()) Set("muster2_name", name);
  refresh = [this, name, end = boss.EndTime()](double now) {
    // Once the boss's time is over, the last text stays; unlike the tip of the rebels' boss, this
    // one doesn't close.
    if (now >= end) return;
    const auto left = ToWholeSeconds(end - now);
    Set("muster2_name", tr("loc_activity_slg_boss_belong", {name, timeutils::FormatTimePeriod2(left)}));
  };
  if (type == SLGBossType::kOfAlliance) {
    const auto activity = GetActivityByModuleId(ActivityType::eventArtillery);
    // Without the activity or its record, the player is told of 0 remaining rewards.
    const int rewards = activity && activity->mapBoss1 ? activity->mapBoss1->remainAlliBossReward : 0;
    Set("reward_desc_label", tr("loc_activity_slg_boss_tips_2", {rewards}));
    Set("reward_label", tr("loc_activity_slg_boss_tips_1"));
    // The relation to the player who placed the boss decides between the two views.
    return GetTargetState(owner) == SLGRelation::stranger ? "boss_corps2" : "boss_corps1";
  }
  // From here on only bosses of single players and northern ones remain. Those of others get
  // "muster2"; the player's own get "muster", or "muster3" while rallies follow each other.
  if (type != SLGBossType::kOfPlayer && type != SLGBossType::kNorthern) return "muster";
  if (boss.pid != DataPlayer.GetPlayerID()) return "muster2";
  // Only a northern boss can have such a series. For the other kind the activity stays null and
  // the result is "muster".
  const auto activity =
      type == SLGBossType::kNorthern ? GetActivityByModuleId(ActivityType::northBattlefield) : nullptr;
  // The conditional makes a temporary optional, whose life the const reference extends to the end
  // of the function.
  const auto& rally = activity && activity->mapBoss2 ? activity->mapBoss2->autoRally : std::nullopt;
  if (!rally || rally->remainCount <= 0) return "muster";
  Set("muster_continuous_label", tr("loc_activity_slg_upgrade_monster_auto_3"));
  Set("muster_number_label", tr("loc_activity_slg_upgrade_monster_auto_5", {rally->remainCount}));
  return "muster3";
}

void RallyPanel::OnAnimationEnd(const Ref<Node>& node) {
  // The node is tested first, so that the end of a child's animation doesn't use up the flag.
  if (node != root || !std::exchange(isOpening_, false)) return;
  LabelRally();
  // Bosses that were placed use this panel too, but the guide is only told of monsters from the
  // map itself.
  if (data.unit->type != SLGObjectType::assembleMonster) return;
  PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_assemble_monster_ui);
}

void RallyPanel::LabelRally() const {
  Set("muster_btn_anim/btn_label", tr(isAuto_ ? "loc_cancel" : "loc_guild_gather"));
}

void RallyPanel::ShowInfo() {
  constexpr const char* kTexts[] = {"loc_slg_monster_assemble_help", "loc_activity_slg_boss_help_1",
                                    "loc_activity_slg_boss_help_2", "loc_activity_slg_upgrade_monster_help_2"};
  // Closes the list of times before the info text is shown.
  ShowTimes(false);
  const auto row = GetAssembleMonsterById(data.cfgId);
  const std::int64_t type = row ? row->intValue("type") : 0;
  // Types count from 1 and the texts from 0, so type 2 takes the second text. A missing row or a
  // type beyond the table gives an empty text.
  ShowInfoText(isAuto_ ? "muster_info3" : "muster_info", "npc_info",
               type >= 1 && type <= std::ssize(kTexts) ? tr(kTexts[type - 1]) : "");
}

void RallyPanel::OnClick(const Ref<Node>& button) {
  const std::string type = button->buttonType();
  // The same button calls for a rally or ends the series, in line with the label from LabelRally.
  if (type == "jijie") isAuto_ ? StopRallies() : Rally();
  if (type == "dropdown") ShowTimes(!timeOpen);
  if (type == "sort") ChooseTime(GetButtonNumber(*button));
  if (type == "shezhi") OpenWindow(SLGRallyPowerParam{data.cfgId});
}

std::int64_t RallyPanel::GetMinutes() const {
  constexpr std::int64_t kUsual = 5;
  const auto times = GetBossAssembleTimeList();
  // The chosen place counts from 1. If the configured list is too short for it, five minutes
  // apply.
  return assembleTimeType <= std::ssize(times) ? times[assembleTimeType - 1] : kUsual;
}

void RallyPanel::ShowTimes(bool isShown) {
  timeOpen = isShown;
  root->At("align")->setVisible(isShown);
  if (isShown) root->At("align")->playAnimation("Animation");
}

void RallyPanel::ChooseTime(int number) {
  // A tap on the current time or on a place without a time changes nothing and leaves the list
  // open.
  if (number == assembleTimeType || number < 1 || number > std::ssize(GetBossAssembleTimeList())) return;
  ShowTimes(false);
  assembleTimeType = number;
  Set("time_label", ToText(GetMinutes()) + tr("loc_minute_long"));
}

void RallyPanel::Rally() const {
  constexpr std::int64_t kMostRallies = 408, kLast = 409;  // tunables
  // Stored in seconds, so 5 minutes become 300. It is set before the paths divide, because each of
  // them leads to a rally.
  gSLGData.assembleTime = GetMinutes() * 60;
  const auto row = GetAssembleMonsterById(data.cfgId);
  const auto activity = GetActivityByModuleId(ActivityType::northBattlefield);
  const auto boss = activity ? activity->mapBoss2 : Ref<MapBoss2Record>();
  // Only a northern boss with a record of the player's levels can be rallied against several times
  // in a row; the others go straight to the usual march.
  if (!row || row->intValue("type") != SLGBossType::kNorthern || !boss) return March(SLGAtkType::rally);
  const int most = static_cast<int>(GetSLGCfgNumberById(kMostRallies));
  const int highest = boss->historyLvl - static_cast<int>(GetSLGCfgNumberById(kLast));
  // The series ends a fixed number of levels below the highest one reached, and is limited in
  // length. With 30 reached, a distance of 5 and at most 10 rallies, level 22 gives 3; level 10
  // would give 15 and is cut to 10.
  const int count = std::min(highest - boss->lvl, most);
  if (count <= 0) return March(SLGAtkType::rally);
  // Two orders are prepared, alike except for the count, one for each button of the question.
  const SLGMarchOrder order{.unit = data.unit, .attackType = std::string(SLGAtkType::rally)};
  SLGMarchOrder several = order;
  several.rallyCount = count;
  // The second button isn't a refusal: it sends a single rally, and onCancel carries that order.
  // Both functions hold copies of their order and of close, so they don't need this panel when the
  // answer comes.
  OpenWindow(
      kScrollingConfirmWindow,
      WindowParam(ConfirmDialogParam{
          .title = tr("loc_activity_slg_upgrade_monster_auto_1"),
          .content = tr("loc_activity_slg_upgrade_monster_auto_4", {boss->historyLvl, highest, most, highest}),
          .buttons = {tr("loc_activity_slg_upgrade_monster_auto_2", {count}),
                      tr("loc_activity_slg_upgrade_monster_auto_2", {1})},
          .buttonSkins = {"blue_xc1", "red_xc1"},
          .onOK = [several, close = close] { OpenSLGBattleCoverTip(several, close); },
          .onCancel = [order, close = close] { OpenSLGBattleCoverTip(order, close); }}));
}

void RallyPanel::StopRallies() const {
  // Fetched before the tip closes; after close, only this local variable is used and nothing of
  // the panel.
  const auto activity = GetActivityByModuleId(ActivityType::northBattlefield);
  close();
  if (activity) RequestQuitAutoAssemble(activity->activityId);
}

}  // namespace

void UpdateNpcView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<MonsterPanel>(tip)); }
void UpdateRebelsBossView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<RebelsBossPanel>(tip)); }
// Serves monsters that need a rally as well as bosses that were placed; Show tells them apart by
// the unit's type.
void UpdateAssembleView(WindowSLGUnionMapTip& tip) { tip.Show(MakeRef<RallyPanel>(tip)); }
