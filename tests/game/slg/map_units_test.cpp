// Units on the map: their tiles, what hangs over them, how they change and go.
#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/corps/data_corps.h"
#include "game/slg/enums.h"
#include "tests/game/slg/map_window_fixture.h"

namespace {

class MapUnitsTest : public MapWindowTest {
 protected:
  MapUnitsTest() {
    Config("ct_slg_resource", "id,size\n1,\"1,1\"");
    OpenMap();
  }
  std::size_t CountParked(const std::string& file) const {
    const auto found = window->aniFileCache.find(file);
    return found == window->aniFileCache.end() ? 0 : found->second.size();
  }
  static constexpr const char* kThing = "slg_map_thing.ani";
};

using MapFlagsTest = MapUnitsTest;

// ---- Tiles ----

TEST_F(MapUnitsTest, TheLastToClaimATileHasItAndAnybodyFreesIt) {
  const auto first = City(1, kFriend, {10, 10}), second = City(2, kStranger, {12, 10});
  window->AddPreObject(first);
  window->AddPreObject(second);
  EXPECT_EQ(UnitAt(10, 10), 1);
  EXPECT_EQ(UnitAt(11, 10), 2);
  window->DeleteOneObjTilePos(*first);
  EXPECT_EQ(UnitAt(11, 10), 0);
  EXPECT_EQ(UnitAt(12, 10), 2);
}

TEST_F(MapUnitsTest, AUnitThatWaitsHasItsTilesUntilItGoes) {
  gSLGData.unitMapCache[1] = City(1, kFriend, {10, 10});
  window->AddPreObject(gSLGData.unitMapCache[1]);
  const auto later = City(1, kStranger, {10, 10});
  gSLGData.unitMapCache[1] = later;
  window->AddPreObject(later);
  window->AddPreObject(Unit(2, SLGObjectType::decoration, {30, 30}));
  window->AddPreObject({});
  ASSERT_EQ(window->preUnitMap.size(), 1u);
  EXPECT_EQ(window->preUnitMap[1], later);
  EXPECT_EQ(UnitAt(10, 10), 1);
  window->RemoveUnitsPosCache({later});  // it has moved on
  EXPECT_EQ(UnitAt(10, 10), 0);
  window->AddPreObject(later);

  window->RemoveUnitByUnitId(1);
  EXPECT_TRUE(window->preUnitMap.empty());
  EXPECT_EQ(UnitAt(10, 10), 0);

  Show(later);  // its object keeps them when it no longer waits
  window->AddPreObject(later);
  window->DeletePreObject(later);
  EXPECT_TRUE(window->preUnitMap.empty());
  EXPECT_EQ(UnitAt(10, 10), 1);
}

// ---- Going ----

TEST_F(MapUnitsTest, AUnitGoesWithAllThatHangsOverIt) {
  const auto building = Unit(1, SLGObjectType::capitalBuilding, {10, 10});
  building->capitalBuilding = MakeRef<SLGBuilding>();
  const MapObject& object = Show(building);
  constexpr auto kCount = static_cast<int>(Overlay::kCount);
  for (int kind = 0; kind < kCount; ++kind) {
    const auto overlay = static_cast<Overlay>(kind);
    if (overlay != Overlay::unitFlag && overlay != Overlay::selfPlayerHead) {
      EXPECT_TRUE(window->ShowOverlay(overlay, object)) << kind;
    }
  }
  window->AddOneObjectFalg(MakeRef<SLGFlag>(SLGFlag{{.flag = 1}, 1, {10, 10}}));
  window->bossTimeTxt[1] = window->cityCoverTimerText[1] = {};
  window->battleHead[1] = window->GetAnimByName("slg_npc_hpbar_battle.ani");
  window->RemoveUnitByUnitId(1);

  for (int kind = 0; kind < kCount; ++kind) {
    const auto overlay = static_cast<Overlay>(kind);
    EXPECT_EQ(static_cast<bool>(window->FindOverlay(overlay, 1)), overlay == Overlay::unitFlag) << kind;
  }
  EXPECT_TRUE(window->unitMap.empty());
  EXPECT_TRUE(window->battleHead.empty());
  EXPECT_TRUE(window->bossTimeTxt.empty());
  EXPECT_TRUE(window->cityCoverTimerText.empty());
  EXPECT_EQ(CountParked(kThing), 1u);
  window->RemoveUnitByUnitId(1);  // it has gone: nothing more to do
  EXPECT_EQ(CountParked(kThing), 1u);
}

// ---- Nodes that are used again ----

TEST_F(MapUnitsTest, ANodeComesBackUnderTheFileThatItShows) {
  const auto first = window->GetAnimByName("a.ani"), second = window->GetAnimByName("a.ani");
  const auto third = window->GetAnimByName("a.ani");
  for (const auto& node : {first, second, third}) window->map->addChild(node);
  second->setSkin("worn");
  second->moveTo({100, 100}, 1);
  third->changeFile("b.ani");
  for (const auto& node : {first, second, third, Ref<Node>()}) window->RemoveAnim(node);
  EXPECT_FALSE(second->getParent());
  EXPECT_EQ(window->GetAnimByName("b.ani"), third);
  EXPECT_EQ(window->GetAnimByName("a.ani"), second);
  EXPECT_EQ(second->getSkin(), "worn");
  EXPECT_EQ(window->GetAnimByName("a.ani", true), first);
  window->map->addChild(second);
  Run(2);
  EXPECT_EQ(second->getPosition(), (Point{0, 0}));  // its way has ended with its first life
  window->ClearAnimCache();
  EXPECT_NE(window->GetAnimByName("a.ani"), second);
}

TEST_F(MapUnitsTest, ShieldsAndPlatesServeTwoKinds) {
  const auto shield = window->PopPoolObject(SLGObjectType::cityCover);
  shield->setVisible(false);
  shield->setSkin("city");
  window->RemoveAnim(shield);
  EXPECT_EQ(window->PopPoolObject(SLGObjectType::capitalBuildingShieldEff), shield);
  EXPECT_TRUE(shield->isVisible());
  EXPECT_EQ(shield->getSkin(), "city");
  const auto text = window->PopPoolObject(SLGObjectType::marchText);  // always a new one
  window->RemoveAnim(text);
  EXPECT_NE(window->PopPoolObject(SLGObjectType::marchText), text);
  EXPECT_FALSE(window->PopPoolObject("nothing"));
}

// ---- What hangs over objects ----

TEST_F(MapUnitsTest, OverlaysFollowTheViewOfTheirObject) {
  MapObject& city = Show(City(1, kOwn, {10, 10}));
  const auto plate = window->ShowOverlay(Overlay::unitMapName, city);
  const auto mark = window->ShowOverlay(Overlay::radarUnitMark, city);
  EXPECT_EQ(plate->getLocalZOrder(), 12010);
  EXPECT_FALSE(window->ShowOverlay(Overlay::selfPlayerHead, city));  // only from afar
  city.viewParam = "slg_thumbnail.ani";
  EXPECT_FALSE(window->ShowOverlay(Overlay::unitMapName, city));
  EXPECT_FALSE(window->FindOverlay(Overlay::unitMapName, 1));
  EXPECT_FALSE(window->ShowOverlay(Overlay::radarUnitMark, city));  // stays as it is
  EXPECT_EQ(window->FindOverlay(Overlay::radarUnitMark, 1), mark);
  const auto head = window->ShowOverlay(Overlay::selfPlayerHead, city);
  EXPECT_EQ(head->getPosition(), city.node->getPosition());
  city.viewParam = "default";
  EXPECT_FALSE(window->ShowOverlay(Overlay::selfPlayerHead, city));
  EXPECT_FALSE(head->isVisible());
  EXPECT_EQ(window->ShowOverlay(Overlay::unitMapName, city), plate);  // used again
  EXPECT_FALSE(window->ShowOverlay(Overlay::radarUnitMark, city, false));
  EXPECT_FALSE(window->FindOverlay(Overlay::radarUnitMark, 1));
}

TEST_F(MapUnitsTest, ABubbleTellsWhoGathers) {
  struct Case {
    std::int64_t gatherer;
    const char* skin;
  };
  for (const auto& [gatherer, skin] : {Case{kOwn, "green"}, {kFriend, "blue"}, {kStranger, "red"}, {99, "red"}}) {
    MapObject& field = Show(Resource(gatherer, {20, 20}, gatherer));
    window->UpdateUnitResourceState(field);
    const auto bubble = window->FindOverlay(Overlay::resourceSign, gatherer);
    EXPECT_EQ(bubble->getSkin(), skin) << gatherer;
    EXPECT_EQ(bubble->getLocalZOrder(), 20000);
  }
  MapObject& field = window->unitMap[kOwn];
  field.viewParam = "slg_thumbnail.ani";
  window->UpdateUnitResourceState(field);
  EXPECT_FALSE(window->FindOverlay(Overlay::resourceSign, kOwn));
  MapObject& left = window->unitMap[kFriend];
  left.unit->resource->occupier.reset();
  window->UpdateUnitResourceState(left);
  EXPECT_FALSE(window->FindOverlay(Overlay::resourceSign, kFriend));
}

// ---- Changing ----

TEST_F(MapUnitsTest, AUnitThatHasMovedTakesItsPlateAndLeavesItsTiles) {
  const auto before = City(1, kFriend, {10, 10}), after = City(1, kFriend, {14, 12});
  MapObject& city = Show(before);
  const auto node = city.node, plate = window->ShowOverlay(Overlay::unitMapName, city);
  gSLGData.unitMapCache[1] = after;
  window->RemoveUnitsPosCache({before, City(2, kFriend, {30, 30})});
  window->UpdateOneUnit2(after);
  EXPECT_EQ(UnitAt(10, 10), 0);
  EXPECT_EQ(UnitAt(14, 12), 1);
  const Point place = window->TileToMapPos(14, 12).position;
  for (const auto& moved : {node, plate}) EXPECT_EQ(moved->getPosition(), place);
  EXPECT_EQ(node->getLocalZOrder(), 10012);
  EXPECT_EQ(plate->getLocalZOrder(), 12012);
}

TEST_F(MapUnitsTest, TheOwnCityLandsOnce) {
  Show(City(1, kOwn, {10, 10}));
  Show(City(2, kFriend, {20, 10}));
  gSLGData.isSelfMoveCity = true;
  window->UpdateOneUnit2(gSLGData.unitMapCache[2]);
  EXPECT_TRUE(gSLGData.isSelfMoveCity);
  window->UpdateOneUnit2(gSLGData.unitMapCache[1]);
  EXPECT_EQ(window->unitMap[1].node->getCurrentAnimation(), "ui_build_down");
  EXPECT_FALSE(gSLGData.isSelfMoveCity);
}

TEST_F(MapUnitsTest, ABattleThatIsOverLeavesNoTrace) {
  Layout(R"({"slg_map_thing.ani": {"nodes": {"npc_body": {}, "boom": {}}}})");
  const auto wolves = Unit(1, SLGObjectType::monster, {10, 10}), fortress = Unit(2, SLGObjectType::assembleMonster, {});
  const auto squad = Show(wolves).node->At("npc_body");
  const auto wolf = Node::create(), explosion = Node::create();
  explosion->setName("bombEff");
  wolf->addChild(explosion);
  squad->addChild(wolf);
  const auto boom = Show(fortress).node->At("boom");
  boom->At("bombEff");
  boom->getParent()->playLoop("attack");
  window->battleHead[1] = Node::create();

  wolves->battling = SLGBattling{};
  window->UpdateOneUnit2(wolves);
  EXPECT_TRUE(wolf->getChildByName("bombEff"));
  wolves->battling.reset();
  window->UpdateOneUnit2(wolves);
  window->UpdateOneUnit2(fortress);
  EXPECT_FALSE(wolf->getChildByName("bombEff"));
  EXPECT_EQ(wolf->getSkin(), "F10");
  EXPECT_EQ(wolf->getCurrentAnimation(), "idle");
  EXPECT_FALSE(boom->getChildByName("bombEff"));
  EXPECT_EQ(boom->getParent()->getCurrentAnimation(), "idle");
  EXPECT_TRUE(window->battleHead.empty());
}

// ---- The alliance's marks ----

TEST_F(MapFlagsTest, AMarkKeepsItsLookUntilItIsTakenAway) {
  const auto add = [this](int flag, const char* msg, const char* content = "") {
    window->AddOneObjectFalg(MakeRef<SLGFlag>(SLGFlag{{flag, msg}, 3, {20, 30}, content}));
    return window->FindOverlay(Overlay::unitFlag, 3);
  };
  const auto flag = add(6, "Attack here");
  EXPECT_EQ(flag->At("symbol")->getSkin(), "square");
  EXPECT_EQ(flag->At("symbol_label")->getString(), "Attack here");
  EXPECT_EQ(flag->getLocalZOrder(), 30030);
  EXPECT_EQ(flag->getPosition(), window->TileToMapPos(20, 30).position);
  flag->setVisible(false);
  EXPECT_EQ(add(3, "Defend"), flag);
  EXPECT_TRUE(flag->isVisible());
  EXPECT_EQ(flag->At("symbol")->getSkin(), "square");
  window->RemoveOverlay(Overlay::unitFlag, 3);
  EXPECT_EQ(add(3, "Defend", "Verteidigen")->At("symbol")->getSkin(), "shield");
  EXPECT_EQ(flag->At("symbol_label")->getString(), "Verteidigen");
  EXPECT_EQ(flag->At("translate_anim")->getSkin(), "complete");
}

TEST_F(MapFlagsTest, TheCapitalsMarksLookDifferent) {
  OpenMap(SCENE_TYPE::SCENE_SLG_CAPITAL);
  window->AddOneObjectFalg(MakeRef<SLGFlag>(SLGFlag{{1, ""}, 3, {20, 30}}));
  EXPECT_EQ(window->FindOverlay(Overlay::unitFlag, 3)->getSkin(), "capital");
}

TEST_F(MapFlagsTest, AMarkIsTranslatedOnce) {
  server.On<TranslateParam>([](const TranslateParam& param) {
    TranslateReply reply;
    reply.slgMarkMsg.emplace();
    reply.slgMarkMsg->translated = "Angriff " + std::to_string(param.slgMarkMsg->objId);
    return reply;
  });
  const auto mark = MakeRef<SLGFlag>(SLGFlag{{1, "Attack"}, 3, {20, 30}});
  window->AddOneObjectFalg(mark);
  const auto flag = window->FindOverlay(Overlay::unitFlag, 3);
  const auto button = flag->At("translate_anim/fanyi_button");
  button->SetButton("fanyi");
  const auto press = [&] { flag->callbackButton(button, YXButtonEventClick); };
  press();
  press();
  // While it waits for its answer, no other mark takes its node.
  window->RemoveOverlay(Overlay::unitFlag, 3);
  window->AddOneObjectFalg(MakeRef<SLGFlag>(SLGFlag{{1, "Defend"}, 4, {40, 30}}));
  Settle();
  EXPECT_EQ(server.Sent<TranslateParam>().size(), 1u);
  EXPECT_EQ(server.Sent<TranslateParam>()[0].slgMarkMsg->alliId, kCorps);
  EXPECT_EQ(mark->content2, "Angriff 3");
  EXPECT_EQ(window->FindOverlay(Overlay::unitFlag, 4)->At("symbol_label")->getString(), "Defend");
  EXPECT_EQ(window->FindOverlay(Overlay::unitFlag, 4)->At("translate_anim")->getSkin(), "translate");
}

}  // namespace
