// What the HUD does in each frame. It is the clock of the game: the day begins here.
#include <fmt/format.h>

#include <functional>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/arena/data_hero_arena.h"
#include "game/battle/data_battle.h"
#include "game/capital/data_capital.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/while_shown.h"
#include "game/corps/data_corps.h"
#include "game/expedition/data_expedition.h"
#include "game/gve/data_gve.h"
#include "game/heroes/recruit.h"
#include "game/hud/windows/hud/hud_window.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/season/data_season.h"
#include "game/shop/data_shop.h"
#include "game/task/data_task.h"
#include "game/task/windows/window_500_task.h"
#include "host/config_table.h"
#include "host/ui/node.h"

using namespace EVENT_TYPE;

namespace {

// What counts by the day. The server renews its counts, but tells them only at a login or with the next action, which a
// player who has used them up couldn't take.
void ForgetYesterday() {
  for (const auto& pool : gPlayerData.recruitInfo) pool->todayRecruitTimes = 0;
  if (gBattleData.warLordData) gBattleData.warLordData->count = 0;
  if (gBattleData.pvpSeasonInfo) gBattleData.pvpSeasonInfo->attacked = 0;
  if (gCorpsData.memberDonateInfo) gCorpsData.memberDonateInfo.emplace();
  gCorpsData.allianceDonateInfo.todayMaterialNum = gCorpsData.allianceDonateInfo.memberCount = 0;
  gCapitalData.capitalInfo.markTimes = 0;
  PostEvent(e_event_type_expedition_wipe_success);
}

// What the player has left today, and what there is to do, is up to the server.
void AskForToday() {
  // The windows of tasks and rallies ask for themselves.
  const auto isOpen = [](int window) { return WindowManager.GetCurrentWindowManager().IsWindowShow(window); };
  if (!isOpen(TaskScreenParam::kWindow)) requestTaskData();
  RequestSRecruitState();
  RequestFuncAdvertismentInfo();
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::heroArena)) RequestHeroArenaData();
  if (IsFuncOpen(FUNC_UNLOCK_TYPE::expedition)) {
    RequestExpeditionData([] { PostEvent(e_event_type_expedition_wipe_success); });
  }
  if (!IsHasCorps()) return;
  RequestCorpsRedPointInfo();  // and the gifts that he has claimed
  if (!isOpen(kRallyListWindow)) RequestRallyList();
}

// The activities that give something each day, and whose red points the city shows. A new gift has an icon of its own.
void AskForGiftsOfTheDay(const std::function<void()>& showIcons) {
  // Seven-day tasks open day by day. With yesterday's details, a finished one would put out its event's red point.
  for (const int kind : {ActivityType::monthCard, ActivityType::sevenHapply}) {
    for (const auto& activity : GetActivityListByModuleId(kind)) RequestActivityById(activity->activityId);
  }
  if (const auto firstPay = GetFirstPayCfg(true)) RequestActivityById(firstPay->intValue("activity_id"));
  RequestConditionGiftData(showIcons);
}

// Days that have begun without a HUD, as during a battle, aren't announced any more, but they count, and the player
// gets what the latest one gives.
void CatchUpWithDay(std::int64_t dayEnd, const std::function<void()>& showIcons) {
  const std::int64_t known = std::exchange(gPlayerData.dayEnd, dayEnd);
  const std::int64_t counted = std::exchange(gPlayerData.zoneDayEnd, dayEnd);  // later, if a login has told the day
  if (known == 0 || known >= dayEnd) return;
  gPlayerData.zoneDay += static_cast<int>((dayEnd - counted) / kDay);
  ForgetYesterday();
  AskForToday();
  AskForGiftsOfTheDay(showIcons);
}

}  // namespace

void WindowHUD::BeginDay(std::int64_t now) {
  const auto showIcons = WhileShown(this, [](auto& hud) { hud.icons_.UpdateActivityIcon(); });
  if (!nextDayZero) {
    nextDayZero = timeutils::GetSpanDayTimeStamp(now);
    CatchUpWithDay(*nextDayZero, showIcons);
  }
  if (now <= *nextDayZero) return;
  nextDayZero = gPlayerData.dayEnd = gPlayerData.zoneDayEnd = timeutils::GetSpanDayTimeStamp(now);
  PostEvent(e_event_type_span_day_time_stamp);  // listeners still read the old day
  ++gPlayerData.zoneDay;
  ForgetYesterday();
  RequestAllActivity([showIcons] {
    showIcons();
    PostEvent(e_event_type_span_day_activity);
    AskForGiftsOfTheDay(showIcons);
  });
  AskForToday();
}

// A stage of the legion war has ended: the next one begins without a push.
void WindowHUD::AskForCorpsWar(std::int64_t now) {
  constexpr double kPatience = 1;  // seconds
  if (hasRequestCorpsWar || !IsHasCorps()) return;
  const ServerTiming& stage = gCorpsBattleData.stageTiming;
  if (stage.startTime <= 0) return;
  if (now <= stage.EndTime() + kPatience) return;
  if (!IsCorpsBattleOn()) return;
  hasRequestCorpsWar = true;
  RequestCorpsBattleData();
}

void WindowHUD::ShowServerTime(std::int64_t now) {
  if (shownTime == now) return;
  shownTime = now;
  const CalendarDate date = timeutils::TimeStampToUTCDate(now);
  const Ref<Node> serverTimeLabel = PartAt(root, "server_time_label");
  serverTimeLabel->setString(tr("loc_server_time", {fmt::format("{:02}-{:02}-{:02} {:02}:{:02}:{:02}", date.year,
                                                                date.month, date.day, date.hour, date.min, date.sec)}));
}

void WindowHUD::OnUpdate() {
  const std::int64_t now = ServerSeconds();
  ShowServerTime(now);
  guide_.OnUpdate();
  BeginDay(now);
  icons_.OnUpdate(now);
  AskForCorpsWar(now);
  banner_.OnUpdate(now);
  troops_.OnUpdate(now);
  invasion_.UpdateInvadeTime();
  HudCorpsRecommendCondition();
}
