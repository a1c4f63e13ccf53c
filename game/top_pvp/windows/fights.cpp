/*
 * Shows a fight that is still to come, starts it, or plays its replay. The kind of tournament
 * decides: heroes get a countdown that refreshes the activity when it ends, sieges a button whose
 * tap leads to StartTopPvpFight.
 */
#include "game/top_pvp/windows/fights.h"

#include <cmath>
#include <utility>

#include "game/activity/data_activity_server.h"
#include "game/battle/replays.h"
#include "game/common/controls/countdown_labels.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "host/ui/node.h"

void ShowWaitingFight(const Ref<Node>& state, CountdownLabels& countdowns, const TopPvpBattleParam& param, int number,
                      FightInterval interval, std::function<void()> repaint) {
  if (!IsTopPvpHeroKind(param.actId)) return state->setSkin("challenge");
  state->setSkin("time");
  // Fights follow one another after playEndTime, the first one interval later. With an interval of
  // 60 seconds, fight 2 begins 120 seconds after it.
  const std::int64_t begin = param.playEndTime + std::llround(number * GetFightSeconds(interval));
  if (begin <= ServerSeconds()) {
    return state->At("time_label")->setString(tr("loc_topsiege_in_battle"));
  }
  countdowns.Set(
      state->At("time_label"),
      {.endTime = begin,
       .text = [](std::int64_t left) { return tr("loc_topsiege_batle_time", {timeutils::FormatTimePeriod2(left)}); },
       .ended =
           [actId = param.actId, repaint = std::move(repaint)] {
             // The new state must be there before anything is drawn, so the event and `repaint`
             // wait for the reply.
             RequestActivityById(actId, [repaint] {
               PostEvent(EVENT_TYPE::e_event_type_login_msg_act_back);
               repaint();
             });
           },
       .exactEnd = ToMilliseconds(begin)});
}

void StartTopPvpFight(const TopPvpBattleParam& param, int team, std::int64_t opponent) {
  if (IsTopPvpHeroKind(param.actId)) return;  // heroes fight by themselves
  // A siege can be started only while the clock stands at kBattle; otherwise the player gets a
  // hint and nothing is sent.
  if (param.stateNum != TopPvpClock::kBattle) {
    return WarnKey("loc_toparena_battle_tips");
  }
  RequestTopPvpStartBattle({.actId = param.actId, .formId = team, .targetPid = opponent});
}

void WatchTopPvpFight(std::int64_t reportId) {
  if (reportId == 0) return WarnKey("loc_topsiege_battle_tips");
  RequestBattleReplayByID(reportId, {.returnEvent = EVENT_TYPE::e_event_type_top_pvp_battle_back});
}
