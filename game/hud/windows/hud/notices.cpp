// What is waiting for the player elsewhere: numbers on the map and building buttons, the battle hub's red point, the
// radar's latest find, and the next wave of an invasion.
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/arena/data_hero_arena.h"
#include "game/building/buildable.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/expedition/data_expedition.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/icons/radar_icons.h"
#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"
#include "game/player/config_models.h"
#include "game/radar/data_radar.h"
#include "game/season/data_season.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/ui/node.h"

void ShowHudBadge(const Ref<Node>& button, std::int64_t count) {
  button->At("notify")->setVisible(count > 0);
  if (count > 0) button->At("notify/num")->setString(ToText(count));
}

void WindowHUD::UpdateWorldNotify() {
  ShowHudBadge(map_anim, DataBattleHistory.GetnewHistoryNum() + DataWorldMap.GetNewAreaNum());
  map_anim->At("reddot")->setVisible(false);
}

void WindowHUD::UpdateBuildNotify() {
  int count = 0;
  if (!DataPlayer.IsInGuideStatus()) {
    for (const BuildableKind& kind : GetBuildableKinds()) {
      if (kind.type >= 1 && kind.type <= 3) count += kind.CountBuildable();  // the list has no page for others
    }
  }
  build_button->At("reddot")->setVisible(false);
  ShowHudBadge(build_button, count);
}

void WindowHUD::UpdateArenaState() {
  // The season may have to be requested, so it is only asked about when those before it have nothing.
  arena_anim->At("reddot")->setVisible(IsShowCorpsBattleRedPoint() || IsShowHeroArenaRedPoint() ||
                                       IsShowOreRedPoint() || IsShowExpeditionRedPoint() || IsShowPVPRedPoint() ||
                                       IsShowMazeRedPoint());
}

void WindowHUD::UpdateUnitDetails() {
  const auto unit = gRadarData.unitDetailsBubble;
  bubble_radar_anim->setVisible(static_cast<bool>(unit));
  if (unit) RadarGetUnitDetailsIcon(*unit, bubble_radar_anim->At("icon_anim"));
}

// ---- Invasions ----

void WindowHUD::UpdateInvadeData() {
  const auto activity = GetActivityByModuleId(ActivityType::invade);
  if (!activity) return;
  invadeAskedAt = ServerSeconds();
  const auto show = WhileOpen([this] {
    const auto current = GetActivityByModuleId(ActivityType::invade);
    const auto invasion = current ? current->slgInvasion : Ref<InvasionRecord>();
    showInvadeTime = false;
    if (invasion && invasion->state == "INVADING") {
      invasionWaveEndTime = invasion->waveTime / 1000;
      if (const auto next = GetSLGInvasionWave(std::int64_t{invasion->wave} + 1)) {
        showInvadeTime = true;
        *invasionWaveEndTime += next->intValue("wait_time") + 1;
      }
    }
    activity_countdown->setVisible(showInvadeTime);
  });
  RequestActivityById(activity->activityId, invadeRequest.Hold(show));
}

void WindowHUD::UpdateInvadeTime() {
  if (!showInvadeTime || invasionWaveEndTime.value_or(0) <= 0) return;
  const std::int64_t now = ServerSeconds(), left = *invasionWaveEndTime - now;
  if (left > 0) {
    activityTime->setString(tr("loc_invasion_wave_countdown") + " " + timeutils::FormatTimePeriod2(left));
    return;
  }
  activityTime->setString("");
  // The server may not know the next wave yet, so it is asked again, but not in every frame.
  if (!invadeRequest.IsBusy() && now != invadeAskedAt) UpdateInvadeData();
}
