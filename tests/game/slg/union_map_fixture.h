// The open map window, entered by the road of a player.
#pragma once

#include <string>

#include "game/common/events.h"
#include "game/slg/windows/map/slg_map.h"
#include "tests/game/slg/map_fixture.h"

class UnionMapTest : public MapTest {
 protected:
  // Enters a map on which the player's city stands at this point.
  void Enter(const std::string& type, const TilePoint& city) {
    snapshot.mapDesc = {{1, {.type = type, .coord = city}}};
    EnterMap(type);
    window = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
  }
  template <class Param> static void PostRecord(int event, Param param) {
    event_script script;
    script.m_Event = event;
    script.tableAddress = GetAddressFromTable(std::move(param));
    PostEvent(script.Make());
  }
  TilePoint GetMiddle() const { return window->ScreenToTilePos(window->GetScreenCenter()); }
  // A march that the map shows on a tile.
  SLGMarchData& ShowMarch(std::int64_t id, const TilePoint& tile) {
    const auto march = MakeRef<SLGMarchData>();
    march->id = id;
    const Ref<Node> anim = Node::createNodeFromFile("slg_march.ani");
    anim->setPosition(window->TileToMapPos(tile).position);
    window->marchNode->addChild(anim);
    MarchObject& object = window->marchMap[{id}];
    object.march = march;
    object.anim = anim;
    return *march;
  }

  Ref<WindowSLGUnionMap> window;
};
