/*
 * Counts down to the next invasion wave from data that it requests itself. UpdateInvadeData asks
 * for the activity, and its callback stores when the wave is due; UpdateInvadeTime draws the rest
 * in each frame and asks again once it has run out.
 */
#include "game/hud/windows/hud/invasion.h"

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/window.h"

void HudInvasion::InitUI() {
  activity_countdown = PartAt(hud_.root, "activity_countdown");
  activityTime = activity_countdown->At("time_label");
  activityTime->setString("");
  if (IsOnSLGMap()) UpdateInvadeData();
}

void HudInvasion::UpdateInvadeData() {
  const auto activity = GetActivityByModuleId(ActivityType::invade);
  if (!activity) return;
  // UpdateInvadeTime compares this with the current second, so it repeats the request in a later
  // second at the earliest.
  askedAt_ = ServerSeconds();
  const auto show = hud_.WhileOpen([this] {
    // Looked up again when the answer is there, since the activity found before the request may be
    // outdated or gone by then.
    const auto current = GetActivityByModuleId(ActivityType::invade);
    const auto invasion = current ? current->slgInvasion : Ref<InvasionRecord>();
    showInvadeTime = false;
    if (invasion && invasion->state == "INVADING") {
      // Milliseconds become seconds here: a waveTime of 1700000000000 and a wait_time of 300 give
      // 1700000301. If no further wave is configured, showInvadeTime stays false and the countdown
      // is hidden.
      invasionWaveEndTime = invasion->waveTime / 1000;
      if (const auto next = GetSLGInvasionWave(std::int64_t{invasion->wave} + 1)) {
        showInvadeTime = true;
        *invasionWaveEndTime += next->intValue("wait_time") + 1;
      }
    }
    activity_countdown->setVisible(showInvadeTime);
  });
  RequestActivityById(activity->activityId, request_.Hold(show));
}

void HudInvasion::UpdateInvadeTime() {
  if (!showInvadeTime || invasionWaveEndTime.value_or(0) <= 0) return;
  const std::int64_t now = ServerSeconds(), left = *invasionWaveEndTime - now;
  if (left > 0) {
    activityTime->setString(tr("loc_invasion_wave_countdown") + " " + timeutils::FormatTimePeriod2(left));
    return;
  }
  activityTime->setString("");
  // The server may not know the next wave yet, so it is asked again, but not in every frame.
  if (!request_.IsBusy() && now != askedAt_) UpdateInvadeData();
}
