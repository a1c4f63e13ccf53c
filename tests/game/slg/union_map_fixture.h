// The open map window, entered by the road of a player.
#pragma once

#include <string>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/slg_map.h"
#include "host/data/player.h"
#include "tests/game/slg/map_fixture.h"

// Brings a player onto a map and keeps the opened window for the checks. Enter has to come first,
// as the other helpers that look at the map read the window it stores. Marches appear the way news
// does: a record goes into gSLGData, then an event tells the map.
class UnionMapTest : public MapTest {
 protected:
  // Enters a map on which the player's city stands at this point.
  void Enter(const std::string& type, const TilePoint& city) {
    snapshot.mapDesc = {{1, {.type = type, .coord = city}}};
    EnterMap(type);
    window = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
  }
  // The event carries just an address, so the record is moved into the script table first.
  template <class Param> static void PostRecord(int event, Param param) {
    event_script script;
    script.m_Event = event;
    script.tableAddress = GetAddressFromTable(std::move(param));
    PostEvent(script.Make());
  }
  TilePoint GetMiddle() const { return window->stage.ScreenToTilePos(window->GetScreenCenter()); }
  // A march that the map shows on a tile.
  SLGMarchData& ShowMarch(std::int64_t id, const TilePoint& tile, const SLGMarchData& record = {}) {
    const auto march = MakeRef<SLGMarchData>(record);
    march->id = id;
    march->state = SLGTroopState::marching;
    march->line = {tile};
    // Replaces earlier updates, so the event speaks of this march alone. The caller gets the very
    // record stored here and may change it.
    gSLGData.updateMarchMap = {{id, march}};
    PostEvent(EVENT_TYPE::e_event_type_slg_update_march);
    return *march;
  }

  SLGMarchData& ShowOwnMarch(std::int64_t id, const TilePoint& tile) {
    const auto own = MakeRef(PlayerSimpleRecord{.playerId = 7});
    DataPlayer.id = own->playerId;
    gSLGData.player[own->playerId] = own;
    SLGMarchData record;
    record.senderId = own->playerId;
    record.player = own;
    return ShowMarch(id, tile, record);
  }
  Ref<Node> FindOnMap(std::string_view file) const { return ::FindOnMap(window->stage, file); }

  Ref<WindowSLGUnionMap> window;
};
