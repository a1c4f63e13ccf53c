#include "game/battle/way_back.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "game/activity/data_activity.h"
#include "game/battle/game_battle.h"
#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/guide/scenes.h"
#include "host/scene.h"

namespace {

// The wars that have maps of their own, and the events that open their windows in the city.
constexpr WayBack kWars[] = {
    {SCENE_TYPE::SCENE_CORPS_BATTLE, EVENT_TYPE::e_event_type_show_corps_battle_main_window},
    {SCENE_TYPE::SCENE_CORPS_CARD, EVENT_TYPE::e_event_type_corps_card_window},
    {SCENE_TYPE::SCENE_CORPS_BATTLE4, EVENT_TYPE::e_event_type_corps_battle4_window},
};

}  // namespace

WayBack BackToWar(int scene) {
  const auto war = std::ranges::find(kWars, scene, &WayBack::scene);
  return war == std::end(kWars) ? WayBack() : *war;
}

WayBack BackToHere(int event) {
  const WayBack war = BackToWar(GetCurSceneType());
  return war.event != 0 ? war : WayBack{.event = event};
}

void LeaveBattle(const BattleBackParam& param) {
  if (const auto battle = RefCast<GameBattle>(host::GetBattle())) {
    battle->Leave(param);
  } else if (!SceneManager.IsSwitching()) {
    TakeWayBack({}, param);  // the result was opened outside a battle
  }
}

void AskForWayBack(int scene, std::function<void()> enter) {
  // A player who was thrown out of the alliance during the fight no longer has a war.
  if (BackToWar(scene).event != 0) enter = WhileInCorps(std::move(enter));
  switch (scene) {
    // The war may have gone on to its next stage meanwhile.
    case SCENE_TYPE::SCENE_CORPS_BATTLE:
      return RequestCorpsBattleData([enter = std::move(enter)] { RequestCorpsBattleMap(enter); });
    case SCENE_TYPE::SCENE_CORPS_CARD: return RequestCorpsCardMap(std::move(enter));
    case SCENE_TYPE::SCENE_CORPS_BATTLE4:
      if (GetActivityByModuleId(ActivityType::corpsBattle4)) {
        gCorpsBattle4Data.RequestMap(GetScrumWarRegion(), std::move(enter));
      }
      return;
    default: return enter();
  }
}

void TakeWayBack(const WayBack& back, const BattleBackParam& param) {
  PushPlayerReload();
  if (back.scene == SCENE_TYPE::SCENE_WORLD_MAP) return EnterWorldMapScene();
  event_cache_script cached;
  if (back.scene == SCENE_TYPE::SCENE_MAIN_CITY && back.event != 0) {
    cached.m_Event = back.event;
    cached.tableAddress = GetAddressFromTable(param);
  }
  SceneManager.ReplaceScene(back.scene, cached);
}
