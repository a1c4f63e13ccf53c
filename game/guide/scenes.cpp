/*
 * Answers questions about the current scene by asking SceneManager and the window list afresh, and
 * starts the changes to the city and the campaign map. Nothing is cached here, so answers given
 * before a change don't hold after it. Work that must follow a change travels with it as an event,
 * and work that must happen during loading is queued beforehand as a loading command.
 */
#include "game/guide/scenes.h"

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/guide/guide.h"
#include "game/gve/windows/window_211_battle_army.h"
#include "game/hud/hud.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/platform.h"
#include "host/scene.h"

int GetCurSceneType() {
  const auto scene = SceneManager.GetCurScene();
  return scene ? scene->GetSceneType() : 0;
}

Ref<SceneGame> GetCurGame() {
  const auto scene = SceneManager.GetCurScene();
  return scene ? scene->GetGame() : Ref<SceneGame>();
}

bool Utils::GetCurSceneIsCanShowTips() {
  const int type = GetCurSceneType();
  return type == SCENE_TYPE::SCENE_MAIN_CITY || type == SCENE_TYPE::SCENE_WORLD_MAP;
}

bool IsOnSLGMap() {
  const int type = GetCurSceneType();
  return type == SCENE_TYPE::SCENE_SLG_UNION || type == SCENE_TYPE::SCENE_SLG_KVK ||
         type == SCENE_TYPE::SCENE_SLG_CAPITAL;
}

bool IsInCityOrOnMap() { return Utils::GetCurSceneIsCanShowTips() || IsOnSLGMap(); }

bool IsSceneView() {
  constexpr int kMarquee = 958, kHostsOwn = 96;  // the layer itself has no window 96
  for (const auto& [id, window] : WindowManager.GetCurrentWindowManager().m_WindowList) {
    // Windows that don't count as covering the scene: these three, those shown by default, and
    // those that are open but invisible.
    const bool isPassive = id == kMarquee || id == BattleArmyParam::kWindow || id == kHostsOwn;
    if (!isPassive && !window->IsDefaultShow() && window->isVisible()) return false;
  }
  return true;
}

event_cache_script ThenInScene(std::function<void()> callback) {
  event_cache_script cached;
  // The callback can't be called directly, since the new scene doesn't exist yet; it rides along
  // as the parameter of this event.
  cached.m_Event = EVENT_TYPE::e_event_type_jump_scene_back;
  cached.tableAddress = GetAddressFromTable(JumpSceneBackParam{std::move(callback)});
  return cached;
}

void EnterMainCityScene(std::function<void()> callback) {
  // Forgets the other player whose data were held, before the city is entered.
  gPlayerData.otherPlayerInfo = {};
  // Without a callback the change gets an empty event, so nothing follows it.
  const Event next = callback ? ThenInScene(std::move(callback)).Make() : Event();
  SceneManager.ReplaceSceneNotLoading(SCENE_TYPE::SCENE_MAIN_CITY, next);
}

void EnterWorldMapScene(std::optional<std::int64_t> areaId, std::optional<std::int64_t> gvePointId) {
  PostEvent(EVENT_TYPE::e_event_game_city_unselect_building);
  // When the map's data are out of date, DoShowWorldMap takes the place of the direct scene
  // change. The mark is removed first, so the next visit goes straight to the scene unless it is
  // set again.
  if (DataWorldMap.IsNeedUpdateWorldMap()) {
    DataWorldMap.SetNeedUpdateWorldMap(false);
    DataWorldMap.DoShowWorldMap();
  } else {
    SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP);
  }
  // The map reads these when it opens.
  if (areaId) SetUnforcedGuideWorldMapAreaId(areaId);
  if (gvePointId) SetAutoGvePointIdId(gvePointId);
}

void PushPlayerReload() {
  // This just queues the request. It must be called before the change of scene that is to run it,
  // and the named event reports that the data have arrived.
  SceneManager.PushLoadingCommand(10, "Fetching Player Data", EVENT_TYPE::e_event_fetch_player_data_done, [] {
    GameNetRequest.requestAllPlayerData();
  });
}

void PlayCityBgMusic() {
  constexpr int kMusic[] = {
      ENUM_SOUND_INDEX::MUSIC_CITY_HOME_USA, ENUM_SOUND_INDEX::MUSIC_CITY_HOME_DEU,
      ENUM_SOUND_INDEX::MUSIC_CITY_HOME_ENG, ENUM_SOUND_INDEX::MUSIC_CITY_HOME_JAP,
      ENUM_SOUND_INDEX::MUSIC_CITY_HOME_SOV, ENUM_SOUND_INDEX::MUSIC_CITY_HOME_CHN,
      ENUM_SOUND_INDEX::MUSIC_CITY_HOME_ME};
  const int nation = DataPlayer.GetNationType();
  // Nations count from 1 and the table from 0: nation 5 plays entry 4, the SOV track. A value
  // outside 1 to 7, such as 0, falls back to the first entry.
  SoundManager.PlaySoundEffect(kMusic[nation >= 1 && nation <= 7 ? nation - 1 : 0]);
}
