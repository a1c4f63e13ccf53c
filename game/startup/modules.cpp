/*
 * Keeps one table that ties together what each module does at its start, before a login and on a
 * push, and passes the server's pushes through it. Many starts are just Fresh, which assigns an
 * empty value to a global table, while WithoutState and PushToPlayer fit handlers of other shapes
 * to the table's one signature. DispatchPush walks the rows in order and learns from the shared
 * flag isPushTaken whether a handler recognised the message. Numbers that stay unclaimed are
 * remembered in untakenPushes.
 */
#include "game/startup/modules.h"

#include <set>
#include <string>

#include "game/activity/config/config_activity_model.h"
#include "game/activity/config/config_recharge.h"
#include "game/activity/data_activity.h"
#include "game/activity/data_activity_server.h"
#include "game/air_command/data_air_command.h"
#include "game/arena/data_hero_arena.h"
#include "game/battle/data_battle.h"
#include "game/building/data_attribute_buff.h"
#include "game/building/data_build_task.h"
#include "game/building/data_building.h"
#include "game/building/data_city_layout.h"
#include "game/capital/data_capital.h"
#include "game/chat/data_chat.h"
#include "game/common/flip_x.h"
#include "game/common/push_rows.h"
#include "game/common/texture_pool.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/elite_army/data_elite_army.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/guide/jump_func.h"
#include "game/gve/data_gve.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/data_hero.h"
#include "game/mail/data_mail.h"
#include "game/maze/data_maze.h"
#include "game/maze/data_ore.h"
#include "game/player/data_player.h"
#include "game/player/pushes.h"
#include "game/radar/data_radar.h"
#include "game/rank/data_rank.h"
#include "game/shop/data_shop.h"
#include "game/slg/data_slg.h"
#include "game/startup/debug_calendar.h"
#include "game/startup/game_loading.h"
#include "game/startup/login_offers.h"
#include "game/task/data_task.h"
#include "game/top_pvp/data_top_pvp.h"
#include "host/call.h"
#include "host/console.h"

namespace {

// Its row below has a start but no clear function, so a login doesn't empty it: a number told
// before is not told again after the next login.
std::set<int> untakenPushes;  // their numbers, each of which is told once

// A global table as it is when nothing has happened yet.
template <auto& table> void Fresh() { table = {}; }

// Some handlers don't ask in what state a push came.
template <auto handler> void WithoutState(int msgType, int msgId, std::string_view data, int) {
  // The state ends here, so the handler can't tell an unusual push from an ordinary one. As the
  // handler is a template argument, each gets a plain function of its own, which fits the bare
  // pointer in Module.
  handler(msgType, msgId, data);
}

// Serves as start and as clear function alike. The red data is cleared separately, so both calls
// are needed.
void FreshRank() {
  ClearRankData();
  ClearRankRedData();
}

// Before the first login it isn't known whether the player ever had an alliance.
void FreshCorps() { gCorpsData = {.corpsId = -1}; }

// A row has room for one handler, so the three that belong to the player are called in turn.
// DispatchPush guards them as one: if the first throws, the other two don't see this push.
void PushToPlayer(int msgType, int msgId, std::string_view data, int state) {
  PlayerPushHandler(msgType, msgId, data, state);
  IAPPushHandler(msgType, msgId, data);
  AddictionPushHandler(msgType, msgId, data, state);
}

}  // namespace

// The columns are name, start, clear and push; null means that the module has no such step, as
// with the start of data_building. The order of the rows is also the order in which a push is
// handed round, so moving a row changes both. The table is built at the first call.
const std::vector<Module>& GetModules() {
  static const std::vector<Module> modules = {
      {"texture_pool", CreateTexturePools, nullptr, nullptr},
      {"flip_x", Fresh<Is_FlipX>, nullptr, nullptr},
      {"data_player", Fresh<gPlayerData>, ClearPlayerCache, PushToPlayer},
      {"data_task", Fresh<gTaskData>, ClearTaskData, WithoutState<TaskPushHandler>},
      {"data_corps", FreshCorps, ClearCorpsData, WithoutState<CorpsPushHandler>},
      {"data_corps_battle", Fresh<gCorpsBattleData>, ClearCorpsBattleData, CorpsBattlePushHandler},
      {"data_gve", Fresh<gGVEData>, ClearGVEData, CorpsRallyPushHandler},
      {"data_hero", Fresh<gHeroData>, ClearHeroData, HeroPushHandler},
      {"data_equip", Fresh<gEquipData>, ClearEquipData, EquipPushHandler},
      {"data_chief_equip", Fresh<gChiefEquipData>, ClearChiefEquipData, ChiefEquipPushHandler},
      {"data_hero_arena", Fresh<gHeroArenaData>, ClearHeroArenaData, HeroArenaPushHandler},
      {"data_building", nullptr, ClearBuildingData, BuildingPushHandler},
      {"data_chat", Fresh<gChatData>, ClearChatData, WithoutState<ChatPushHandler>},
      {"data_air_command", Fresh<gAirCommandData>, ClearAirCommandData, nullptr},
      {"data_battle", Fresh<gBattleData>, ClearBattleData, BattlePushHandler},
      {"data_mail", Fresh<gMailData>, ClearMailData, WithoutState<MailPushHandler>},
      {"data_activity", Fresh<gActivityData>, ClearPayActivityCommandData, WithoutState<ActivityPushHandler>},
      {"data_build_task", StartBuildTask, ClearBuildTaskData, BuildTaskPushHandler},
      {"data_attribute_buff", StartAttributeBuff, ClearAttributeData, AttributeHandler},
      {"data_shop", Fresh<gShopData>, ClearShopData, WithoutState<ShopPushHandler>},
      {"data_embattle", Fresh<gEmbattleData>, ClearEmbattleData, nullptr},
      {"config_activity_model", Fresh<gActivityCfg>, ClearActivityCfg, nullptr},
      {"config_recharge", Fresh<gRechargeLocalPrices>, nullptr, nullptr},
      {"jump_func", Fresh<gJumpData>, ClearJumpData, nullptr},
      {"data_city_layout", Fresh<gCityLayoyutData>, ClearCityLayoyutData, nullptr},
      {"data_elite_army", Fresh<gEliteArmyData>, ClearEliteArmyData, EliteArmyPushHandler},
      {"data_expedition", Fresh<gExpeditionData>, ClearExpeditionData, nullptr},
      {"data_ore", Fresh<gOreData>, ClearOreData, OrePushHandler},
      {"data_maze", Fresh<gDataMaze>, ClearDataMaze, MazePushHandler},
      {"data_corps_card", Fresh<gCorpsCard>, ClearCorpsCardData, CorpsCardPushHandler},
      {"data_slg", Fresh<gSLGData>, ClearSLGData, SLGPushHandler},
      {"data_corps_battle4", Fresh<gCorpsBattle4Data>, ClearCorpsBattle4Data, CorpsBattle4PushHandler},
      {"data_capital", Fresh<gCapitalData>, ClearCapitalData, nullptr},
      {"data_top_pvp", Fresh<gTopPvpData>, ClearTopPvpData, nullptr},
      {"data_radar", Fresh<gRadarData>, ArdarClearData, WithoutState<RadarTaskPushHandler>},
      {"data_rank", FreshRank, FreshRank, RankPushHandler},
      {"game_loading", Fresh<gGameLoading>, [] { gGameLoading.Stop(); }, nullptr},
      {"login_offers", Fresh<gLoginOffers>, Fresh<gLoginOffers>, nullptr},
      {"untaken_pushes", Fresh<untakenPushes>, nullptr, nullptr},
      {"debug_calendar", Fresh<debugActivityCalendarCache>, Fresh<debugActivityCalendarCache>, nullptr},
  };
  // The vector is static, so the reference stays valid after the call and each caller walks the
  // same rows.
  return modules;
}

// For example, when no handler takes push 1234 in state 0, the set accepts the number and the
// console tells of it. At the next such push the insertion fails, and the function returns
// silently.
void DispatchPush(int msgType, int msgId, std::string_view data, int state) {
  // The flag is global and still holds the outcome of the previous push. Without this reset, one
  // taken push would hide the unknown ones after it.
  isPushTaken = false;
  for (const Module& module : GetModules()) {
    // Several rows have no push handler, and calling through a null pointer would crash.
    if (!module.push) continue;
    // The loop doesn't end when the flag is set, because a later module may need the same message.
    // Each handler is guarded under its module's name, so that a failure in one doesn't keep the
    // push from the rest.
    host::Guarded(module.name, [&] { module.push(msgType, msgId, data, state); });
  }
  // Most handlers pass over a push in an unusual state.
  if (isPushTaken || state != 0 || !untakenPushes.insert(msgType).second) return;
  // Reached only for a number that is new to the set. The insertion is the last of the three
  // checks above, so a push in another state isn't remembered, and its number can still be told
  // when it comes in state 0.
  host::Console("no feature takes the push " + std::to_string(msgType));
}
