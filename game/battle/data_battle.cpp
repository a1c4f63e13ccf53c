/*
 * Starts battles, reports their ends and keeps the answers in gBattleData. Each start fills a
 * BattleLoading with the ways to finish, to show the result and to go back, and hands it to
 * LoadBattle. Campaign battles are asked for while they load; fights against cities are asked for
 * first and load from the reply. Most ends run through SendFinish, which stores the reply before
 * it calls back, so that ShowResult can add its award later. A friend's challenge goes round this
 * store and shows no award.
 */
#include "game/battle/data_battle.h"

#include <utility>

#include "game/battle/battle_loading.h"
#include "game/battle/battle_messages.h"
#include "game/battle/windows/window_911_battle_result.h"
#include "game/common/enums.h"
#include "game/common/logger.h"
#include "game/common/undo.h"
#include "game/common/warnings.h"
#include "game/player/data_player.h"
#include "game/player/services.h"
#include "host/config_table.h"
#include "host/data/enemy_city.h"
#include "host/data/world_map.h"
#include "host/net/network.h"

BattleData gBattleData;

namespace {

using namespace BattlePveType;

bool IsOnWorldMap(int pveType) { return pveType == WorldMapPoint || pveType == WorldMapArea || pveType == NewHand; }

// ---- The result, and the way back ----

// With the award of the reply that ended the battle.
void ShowResult(const BattleResultParam& outcome) {
  BattleResultParam result = outcome;
  // SendFinish has stored the reply by now, as the result is shown after the finish was answered;
  // without a stored reply the award stays as it came.
  if (gBattleData.battleResultData) result.award = gBattleData.battleResultData->award;
  ShowBattleResult(result);
}

// Kinds with a window of their own come back to it through an event; the default goes to the world
// map, and NewHand gets an empty way back.
WayBack GetWayBack(int pveType) {
  switch (pveType) {
    case GVE: return {.event = EVENT_TYPE::e_event_type_gve_rally_battle_end_open_rally_map};
    case WarLord: return {.event = EVENT_TYPE::e_event_type_show_warlord_detail_window};
    case BossBattle: return {.event = EVENT_TYPE::e_event_type_activity_boss_window};
    case InstanceBoss: return {.event = EVENT_TYPE::e_event_type_instance_boss_window};
    case NewHand: return {};
    default: return {.scene = SCENE_TYPE::SCENE_WORLD_MAP};
  }
}

// ---- Battles against the computer ----

// The level's file; empty for kinds with their own start requests.
std::string GetPveLevelName(int pveType, std::int64_t passId) {
  constexpr std::int64_t kBossLevel = 201, kInstanceBossLevel = 202;
  const auto nameIn = [](const char* table, std::int64_t id) {
    const auto row = TD.getTable(table).row(id);
    return row ? row->strValue("name") : "";
  };
  switch (pveType) {
    case WorldMapPoint:
    case WorldMapArea:
    case NewHand: return DataWorldMap.getSelectLevel().levelName;
    case GVE: return nameIn("ct_h3o_levels", passId);
    case WarLord: return nameIn("ct_instance_warlord", passId);
    case BossBattle: return nameIn("ct_map_entity", kBossLevel);
    case InstanceBoss: return nameIn("ct_map_entity", kInstanceBossLevel);
    default: return "";
  }
}

// The request that goes out while the battle loads.
void AskForPveBattle(const PveStartParam& param, int pveType,
                     const std::function<void(const Ref<BattleStartReply>&)>& answered) {
  if (IsOnWorldMap(pveType)) DataWorldMap.SetUnlockArea(0);
  PveStartRequest request;
  static_cast<PveStartParam&>(request) = param;
  // Takes the value and zeroes it in one step, so that the next request doesn't send it again;
  // keepStep puts it back on failure.
  const int guideValue = std::exchange(DataEnemyCity.nextRequestGuideValue, 0);
  if (guideValue > 0) request.newguidevalue = guideValue;
  // Without an answer the server doesn't know the step. The next one may have been reached meanwhile.
  const auto keepStep = [guideValue] {
    if (DataEnemyCity.nextRequestGuideValue == 0) DataEnemyCity.nextRequestGuideValue = guideValue;
  };
  const UndoIfRefused undo(keepStep);
  SendRequest(request, undo.Unless([answered, keepStep](BattleStartReply* reply) {
    // An answer that can't be read counts like a refusal: the step is put back and answered isn't
    // called.
    if (!reply) return keepStep();
    answered(MakeRef<BattleStartReply>(std::move(*reply)));
  }));
}

// ---- Battles against other cities ----

using Finish = void (*)(const BattleOutcome& outcome, std::function<void()> answered);
using Show = void (*)(const BattleResultParam& result);

// What the starts of the season, the rehearsal and a friend's challenge have in common once they are answered.
void LoadCityBattle(BattleStartReply* reply, int pvpType, Finish finish, const WayBack& back,
                    const std::function<void()>& callback, Show show = ShowResult) {
  if (!reply) return;
  const auto start = MakeRef<BattleStartReply>(std::move(*reply));
  BattleLoading loading = MakeCityBattle(pvpType, start);
  loading.finish = finish;
  loading.showResult = [pvpType, show](const BattleOutcome& outcome) { show(MakePvpResult(outcome, pvpType)); };
  loading.back = back;
  // A refused loading leaves battleData as it was, and the callback doesn't run.
  if (!LoadBattle(std::move(loading))) return;
  gBattleData.battleData = start;
  if (callback) callback();
}

// The request's type picks the message and the extras at compile time: a match reports
// complete_pvp, a campaign battle sets playerComment, a rehearsal does neither.
template <class Request> void SendFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  Request request;
  static_cast<BattleOutcome&>(request) = outcome;
  SendRequest(request, [callback = std::move(callback)](BattleResultReply* reply) {
    // Stands before the check of the reply, so the action is reported even for an answer that
    // can't be read.
    if constexpr (std::is_same_v<Request, PvpFinishRequest>) GameSDKDoAction("complete_pvp");
    // Dropping the callback uncalled is a signal too: GameBattle::GoOn then finds no holder and no
    // answer, and asks the player whether to send again.
    if (!reply) return;
    gBattleData.battleResultData = MakeRef<BattleResultReply>(std::move(*reply));
    if constexpr (std::is_same_v<Request, PveFinishRequest>) gPlayerData.playerComment = true;
    if (callback) callback();
  });
}

}  // namespace

// Assigns to the base part alone; the running battle's mode, type and level name in BattleData
// survive.
void ClearPvpSeasonData() { static_cast<BattleSeasonData&>(gBattleData) = {}; }

void ClearBattleData() {
  ClearPvpSeasonData();
  // Belongs to BattleData, not to the season's part, so the line above doesn't reach it.
  gBattleData.pvpAttackedList.clear();
}

// ---- Starts ----

void RequestPveStartBattle(const std::optional<PveStartParam>& param, std::function<void()> callback) {
  DataCountRecord.saveGuideStepValue();
  if (!param) return;
  const int pveType = param->pveType.value_or(WorldMapPoint);
  BattleLoading loading{.battleMode = BattleMode::PVE, .battleType = pveType};
  loading.levelName = GetPveLevelName(pveType, param->passId.value_or(0));
  if (loading.levelName.empty()) {
    logger.info("no level for a battle of kind %d", pveType);
    return WarnKey("loc_loading_failed");
  }
  // Copies the param: fetch runs during the loading, when the caller's reference may be gone.
  loading.fetch = [start = *param, pveType](const auto& answered) { AskForPveBattle(start, pveType, answered); };
  loading.load = [pveType](const std::string& level, const Ref<BattleStartReply>& reply) {
    return LoadPveBattleData(pveType, level, reply);
  };
  loading.finish = RequestPveBattleFinish;
  loading.showResult = [pveType](const BattleOutcome& outcome) {
    BattleResultParam result{outcome};
    result.pveType = pveType;
    ShowResult(result);
  };
  loading.back = GetWayBack(pveType);
  // What follows changes shared state and must wait until the loading was accepted; a refused one
  // leaves the map's selection alone.
  if (!LoadBattle(std::move(loading))) return;
  if (IsOnWorldMap(pveType)) DataEnemyCity.setBattleData();
  if (pveType == GVE || pveType == WarLord) DataWorldMap.SetSelectLevelKey(0);
  if (callback) callback();
}

// Asks first and loads on the answer, unlike the campaign's start: a refused request leaves the
// player where he is, and no loading begins.
void RequestPvpStartBattle(const PvpStartParam& param, std::function<void()> callback) {
  PvpStartRequest request;
  static_cast<PvpStartParam&>(request) = param;
  SendRequest(request, [callback = std::move(callback)](BattleStartReply* reply) {
    LoadCityBattle(reply, BattlePvpType::Match, RequestPvpBattleFinish,
                   {.event = EVENT_TYPE::e_event_type_show_season_window}, callback);
  });
}

void RequestBeatSelfStartBattle(std::function<void()> callback) {
  SendRequest(BeatSelfStartRequest{}, [callback = std::move(callback)](BattleStartReply* reply) {
    LoadCityBattle(reply, BattlePvpType::BeatSelf, RequestBeatSelfBattleFinish, {}, callback);
  });
}

void RequestBattleFirendData(const FriendBattleParam& param, std::function<void()> callback) {
  FriendBattleRequest request;
  static_cast<FriendBattleParam&>(request) = param;
  // Fits the friend's result request, which answers with stars, to the Finish signature. It
  // captures nothing, as it must turn into a plain function pointer.
  const auto finish = [](const BattleOutcome& outcome, std::function<void()> answered) {
    RequestFriendBattleResult(outcome.starNum, [answered](int) { answered(); });
  };
  SendRequest(request, [=](BattleStartReply* reply) {
    LoadCityBattle(reply, BattlePvpType::Match, finish, BackToHere(), callback, ShowBattleResult);  // no award
  });
}

// ---- Running battles and their ends ----

void RequestPveBattleFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  SendFinish<PveFinishRequest>(outcome, std::move(callback));
}

void RequestPvpBattleFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  SendFinish<PvpFinishRequest>(outcome, std::move(callback));
}

void RequestBeatSelfBattleFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  SendFinish<BeatSelfFinishRequest>(outcome, std::move(callback));
}

// Hands on the stars that the server answered, not those that were sent.
void RequestFriendBattleResult(int battleStar, std::function<void(int)> callback) {
  SendRequestQuietly(FriendFinishRequest{battleStar}, [callback = std::move(callback)](const FriendFinishReply& reply) {
    if (callback) callback(reply.battleStar);
  });
}

void FreshBattleSyncToServer(const BattleOutcome& outcome, std::function<void()> callback) {
  BattleSyncRequest request;
  static_cast<BattleOutcome&>(request) = outcome;
  SendRequestQuietly(request, IfRead(std::move(callback)));
}

// The callback goes in unwrapped, without the IfRead used above, so an unreadable answer calls it
// too.
void RequestSyncBattleStarToServer(int starNum, std::function<void()> callback) {
  SendRequestQuietly(BattleStarRequest{starNum}, std::move(callback));
}

void RequestBattleOperationSync(const BattleOperationParam& param) {
  BattleOperationRequest request;
  static_cast<BattleOperationParam&>(request) = param;
  SendRequestQuietly(request);
}
