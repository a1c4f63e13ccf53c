// The tips of monsters: those that one troop fights, those that take a rally, and the bosses of events.
#include <fmt/format.h>

#include <cmath>

#include "game/activity/data_activity.h"
#include "game/activity/event_records.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/texture_pool.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scene.h"

void MapTipThings::UpdateNpcView(bool isReturn) {
  const SLGUnitData& unit = *data.unit;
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
  if (!isReturn) TellMonsterGuide();
}

void MapTipThings::UpdateAssembleView(bool isReturn) {
  const SLGUnitData& unit = *data.unit;
  const auto row = GetAssembleMonsterById(data.cfgId);
  Set("reward_label", tr("loc_slg_monster_assemble_desc_1"));
  Set("reward_desc_label", tr("loc_slg_monster_assemble_desc_2"));
  const bool isPlaced = unit.type == SLGObjectType::placementBoss;
  const auto& monster = isPlaced ? unit.placementBoss : unit.assembleMonster;
  const std::string animation =
      isPlaced && monster ? UpdateBossAssembleView(row ? row->int32Value("type") : 0) : "muster";
  Set("name_label", row ? tr(row->strValue("name"), {row->intValue("level")}) : "");
  Play(animation, isReturn);
  if (isReturn) {
    LabelRally();
  } else {
    shown_ = [this] {
      LabelRally();
      if (data.unit->type != SLGObjectType::assembleMonster) return;
      PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_assemble_monster_ui);
    };
  }
  CommanderTexPool.ShowFrame(root->At("npc_anim/npc_icon"), row ? row->strValue("ui_model") : "");
  Set("fighting_label2", GlobleFunc.FormatThousand(monster ? monster->power : 0));
  const auto times = GetBossAssembleTimeList();
  if (assembleTimeType <= std::ssize(times)) assembleTime = times[assembleTimeType - 1];
  Set("time_label", ToText(assembleTime) + tr("loc_minute_long"));
  ShowConfigRewards(row ? row->strValue("reward") : "");
}

void MapTipThings::LabelRally() {
  const bool isAuto = IsAutoRally();
  Set("muster_btn_anim/btn_label", tr(isAuto ? "loc_cancel" : "loc_guild_gather"));
}

// A boss that a player has placed. Returns the panel that shows it.
std::string MapTipThings::UpdateBossAssembleView(int type) {
  const SLGMonster& boss = *data.unit->placementBoss;
  const auto owner = GetSLGPlayerById(boss.pid);
  const std::string name = owner ? owner->name : "";
  if (boss.IsEndless()) Set("muster2_name", name);
  refresh = [this, name, end = boss.EndTime()](double now) {
    if (now >= end) return;
    const auto left = ToWholeSeconds(end - now);
    Set("muster2_name", tr("loc_activity_slg_boss_belong", {name, timeutils::FormatTimePeriod2(left)}));
  };
  if (type == SLGBossType::kOfAlliance) {
    const auto activity = GetActivityByModuleId(ActivityType::eventArtillery);
    const int rewards = activity && activity->mapBoss1 ? activity->mapBoss1->remainAlliBossReward : 0;
    Set("reward_desc_label", tr("loc_activity_slg_boss_tips_2", {rewards}));
    Set("reward_label", tr("loc_activity_slg_boss_tips_1"));
    return GetTargetState(owner) == SLGRelation::stranger ? "boss_corps2" : "boss_corps1";
  }
  if (type != SLGBossType::kOfPlayer && type != SLGBossType::kNorthern) return "muster";
  if (boss.pid != DataPlayer.GetPlayerID()) return "muster2";
  const auto activity =
      type == SLGBossType::kNorthern ? GetActivityByModuleId(ActivityType::northBattlefield) : nullptr;
  const auto& rally = activity && activity->mapBoss2 ? activity->mapBoss2->autoRally : std::nullopt;
  if (!rally || rally->remainCount <= 0) return "muster";
  Set("muster_continuous_label", tr("loc_activity_slg_upgrade_monster_auto_3"));
  Set("muster_number_label", tr("loc_activity_slg_upgrade_monster_auto_5", {rally->remainCount}));
  return "muster3";
}

void MapTipThings::UpdateRebelsBossView(bool isReturn) {
  if (!data.unit->rebelsBoss) return;
  constexpr double kFull = 180, kHeight = 12;
  constexpr std::int64_t kRewards = 452;  // tunable
  const SLGMonster& boss = *data.unit->rebelsBoss;
  const auto row = GetMonsterById(data.cfgId);
  Set("name_label", row ? tr(row->strValue("name")) : "");
  CommanderTexPool.ShowFrame(root->At("npc_anim/npc_icon"), row ? row->strValue("ui_model") : "");
  Set("boss_label1", tr("loc_slg_boss_discover_player"));
  Set("boss_label2", boss.firstAtkPid > 0 ? ColourName(boss.firstAtkPid, kBossNameColours) : tr("loc_guild_none"));
  Set("fighting_label1", tr("loc_slg_box_player_power"));
  Set("fighting_label2", GlobleFunc.FormatThousand(boss.power));
  Play("npc_boss1", isReturn);
  Set("npc_time", "");
  if (boss.lifetime && !boss.IsEndless()) {
    refresh = [this, end = std::floor(boss.lifetime->EndTime())](double now) {
      const auto rest = ToWholeSeconds(end - now);
      if (rest <= 0) return close();
      Set("npc_time", tr("loc_slg_disappear_countdown", {timeutils::FormatTimePeriod2(rest)}));
    };
  }
  const double share = GetShare(boss.curHp, boss.maxHp);
  Set("boss_hp_label", fmt::format("{:.2f}", share * 100));
  root->At("boss_hp_bar")->setContentSize({kFull * share, kHeight});
  Set("reward_label", tr("loc_slg_boss_rewards", {static_cast<std::int64_t>(GetSLGCfgNumberById(kRewards))}));
  ShowConfigRewards(row ? row->strValue("reward") : "");
  Set("npc_btn_anim1/btn_label", tr("loc_slg_map_button_attack"));
  root->At("box_btn")->OnClick([this](const Ref<Node>& button) {
    if (button->buttonType() != "gongji") return;
    March(SLGAtkType::attack);
    close();
  });
}
