/*
 * Sends the requests that fill the player's data after a login and calls back when the run of them
 * is complete. LoadLoginData gives RequestPlayerData to gGameLoading as a task; this builds one
 * AsyncRequests run, walks a table of conditions and senders, and starts those whose condition
 * holds. Requests that need an earlier answer, such as the activities' details, join the same run
 * from within that answer. If the run has to be repeated, RequestPlayerData starts from the top
 * with the same callback.
 */
#include "game/startup/login_load.h"

#include <cmath>
#include <memory>
#include <utility>

#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/air_command/data_air_command.h"
#include "game/battle/warlord.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/logger.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/gve/data_gve.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/recruit.h"
#include "game/items/items.h"
#include "game/mail/data_mail.h"
#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"
#include "game/player/config_models.h"
#include "game/player/cosmetics.h"
#include "game/player/func_unlock.h"
#include "game/player/profile.h"
#include "game/player/services.h"
#include "game/shop/data_shop.h"
#include "game/slg/data_slg.h"
#include "game/startup/async_requests.h"
#include "game/startup/game_loading.h"
#include "game/startup/login_messages.h"
#include "game/task/data_task.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

using Done = std::function<void()>;

// Announces an activity's details before the request counts as answered.
Done TellActivityBack(Done done) {
  // Moves done into the closure, because the answer comes when this function has long returned.
  return [done = std::move(done)] {
    PostEvent(EVENT_TYPE::e_event_type_login_msg_act_back);
    done();
  };
}

// The activities, and then the details of those that the city shows at once.
void RequestActivities(const std::shared_ptr<AsyncRequests>& run, const Done& done) {
  // The closure holds run and done by value, since both must still exist when the list arrives.
  RequestAllActivity([run, done] {
    for (const auto& activity : GetActivityListByModuleId(ActivityType::monthCard)) {
      // The ID is copied into the sender, which so doesn't depend on the activity's record staying
      // in the list.
      run->doAsyncRequest([id = activity->activityId](Done back) { RequestActivityById(id, TellActivityBack(back)); });
    }
    run->doAsyncRequest([](Done back) { RequestConditionGiftData(TellActivityBack(back)); });
    if (const auto firstPay = GetFirstPayCfg()) {
      run->doAsyncRequest([id = firstPay->intValue("activity_id")](Done back) {
        RequestActivityById(id, TellActivityBack(back));
      });
    }
    if (const auto capitalWar = GetActivityByModuleId(ActivityType::capitalWar)) {
      // Passes back on unwrapped, so this sender posts no event of its own, unlike those above.
      run->doAsyncRequest([id = capitalWar->activityId](Done back) { RequestActivityById(id, back); });
    }
    // Comes last on purpose: the requests above must have joined the run before the list itself
    // counts as answered, or the run could complete without them.
    done();
  });
}

// Makes a function without arguments out of an ID, because the table below keeps its conditions as
// bare function pointers, which a lambda with captures can't become.
template <int func> bool IsOpen() { return IsFuncOpen(func); }

bool HasCorpsBattle() { return IsHasCorps() && IsCorpsBattleOn(); }

// Each call builds a new run, while onFinish is handed on to both the normal end and the
// repetition, so it isn't lost however often the load starts again.
void RequestPlayerData(const Done& onFinish) {
  logger.info("requesting all data of the player");
  // Stands outside the run, so the end of the load doesn't wait for the prices.
  host::Guarded("store prices", [] { RequestRechargeLocalPriceAll(false); });

  const auto finish = [onFinish] {
    // His heroes may have come after their line-up.
    if (gEmbattleData.isRequestHeroArenaFormation) {
      // Done at the very end, since the answers may arrive in any order. It is guarded because
      // onFinish below must be called even if this fails.
      host::Guarded("power of the arena's line-up", UpdateHeroArenaAttackFormationFight);
    }
    onFinish();
  };
  // The game never opens on half a player: when an answer stays lost, everything is loaded anew.
  const auto run = std::make_shared<AsyncRequests>(finish, [onFinish] { RequestPlayerData(onFinish); });
  // A weak pointer, so that gGameLoading doesn't keep a finished run alive; a late stop then finds
  // nothing to drop. A repeated load overwrites onStop, which thus refers to the newest run.
  gGameLoading.onStop = [weak = std::weak_ptr(run)] {
    if (const auto running = weak.lock()) running->Drop();
  };
  // The order here is that of sending, not of answering, so no entry may count on the data of one
  // above it. The conditions are checked in the same pass and go by what is known at that moment.
  const struct {
    bool (*isNeeded)();  // null: always
    std::function<void(Done)> send;
  } requests[] = {
      {[] { return ClientVersion.getIsOverSeas(); }, RequestSyncPackageName},
      {nullptr, RequestSyncBackpack},
      {nullptr, RequestSyncHeroData},
      {nullptr, RequestHeroCollection},
      {nullptr, RequestEquipInfo},
      {nullptr, RequestSelfPlayerInfo},
      {nullptr, RequestSyncCommanderData},
      {nullptr, requestTaskData},
      {nullptr, RequestHeadAndFrameList},
      {IsHasCorps,
       [](Done done) { RequestCorpsInfo(gCorpsData.corpsId, [done](const Ref<AllianceRecord>&) { done(); }); }},
      {IsHasCorps, RequestCorpsDonate},
      {IsHasCorps, [](Done done) { RequestCorpsNoticeList(false, done); }},
      {IsHasCorps, RequestRallyList},
      {nullptr, RequestAirCommandInfo},
      {nullptr, [](Done done) { RequestShieldList(false, done); }},
      {nullptr, [](Done done) { RequestChatData({}, done); }},
      {IsHasCorps, [](Done done) { RequestChatData({.channel = ChatType::alliance}, done); }},
      {nullptr, RequestPrivateChatList},
      {nullptr, [](Done done) { RequestAllMailData(0, done); }},
      {nullptr, [run](Done done) { RequestActivities(run, done); }},
      {IsOpen<FUNC_UNLOCK_TYPE::warlordEasy>, RequestWarlordData},
      {IsOpen<FUNC_UNLOCK_TYPE::heroArena>, RequestArenaList},
      {IsOpen<FUNC_UNLOCK_TYPE::expedition>, RequestExpeditionData},
      {nullptr, [](Done done) { RequestPlayerComment(1, done); }},
      {nullptr, RequestShopList},
      {nullptr, RequestFuncAdvertismentInfo},
      {HasCorpsBattle, RequestCorpsBattleData},
      {IsHasCorps, [](Done done) { RequestCorpsActivity(1, done); }},
      {nullptr, [](Done done) { RequestCorpsActivity(2, done); }},
      {[] { return IsHasCorps() && IsFuncOpen(FUNC_UNLOCK_TYPE::maze); }, RequestMazeData},
      {IsOpen<FUNC_UNLOCK_TYPE::ore>, RequestOreMainData},
      {IsOpen<FUNC_UNLOCK_TYPE::appointMent>, RequestAppointMentRewardIsGet},
      {nullptr, [](Done done) { RequestIntoSLGMap(true, done); }},
  };
  for (const auto& [isNeeded, send] : requests) {
    // A condition that fails gives no value, which counts as false: its request is left out and
    // the others still go.
    if (!isNeeded || host::Guarded("login condition", isNeeded).value_or(false)) run->doAsyncRequest(send);
  }
}

}  // namespace

// The task must be added before execute, which sets the loading going.
void LoadLoginData() {
  gGameLoading.addTask(RequestPlayerData);
  gGameLoading.execute();
}

void RequestSyncPackageName(std::function<void()> callback) {
  const std::string package = PlatformHelper.getPackageName();
  logger.info("package name %s", package.c_str());
  // The closure takes sentAt at the moment of sending; the reply subtracts it from the device
  // time, which is in seconds, to get the round trip.
  SendRequestQuietly(PackageNameRequest{package}, [callback, sentAt = host::clocks.deviceTime] {
    // The clock's own error must not take a whole millisecond away.
    const double latency = std::floor((host::clocks.deviceTime - sentAt) * 1000 + 0.01);
    DataLibrary.GameLogAction("test_latency_protocol_1170", "latency", static_cast<std::int64_t>(latency));
    // The callback is empty by default, and calling an empty std::function throws.
    if (callback) callback();
  });
}
