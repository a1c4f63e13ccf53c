/*
 * Checks which window a tap on a map object opens and what that window is given. A test makes a
 * unit with Tip, passes it to OpenSLGMapTip and reads the parameters that a Stage has recorded for
 * a window number. The outcome also depends on globals that the tests fill by hand: marches and
 * troops in gSLGData, running activities in gActivityData, the capital's holder in gCapitalData.
 * Where a tip waits for the server, Settle has to run before its window can be seen.
 */
#include "game/slg/map_tips.h"

#include "game/activity/activity_messages.h"
#include "game/capital/data_capital.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/corps/data_corps.h"
#include "game/slg/enums.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/tips/window_644_slg_invade_march_tip.h"
#include "host/data/player.h"
#include "host/place.h"
#include "tests/game/slg/map_fixture.h"

namespace {

constexpr std::int64_t kOwn = 7, kAlly = 8;

class MapTipsTest : public MapTest {
 protected:
  MapTipsTest() {
    ClearSLGData();
    DataPlayer.id = kOwn;
    EnterMap("kvk");
  }
  // A capital holder or a running activity left in these globals would change which tips open in
  // the next test.
  ~MapTipsTest() override {
    gCapitalData.capitalInfo = {};
    gActivityData.activities = {};
  }

  // Without a viewType the object's type serves as one. The tile {30, 40} is also where a march
  // has to stay to count as helping this object. Only a city gets a part of its own, which belongs
  // to kAlly; other kinds that need one must have it added by the test.
  static SLGMapTipData Tip(std::string_view type, std::string_view viewType = "") {
    SLGUnitData unit;
    unit.id = 5;
    unit.mapId = 1;
    unit.type = type;
    unit.point = {30, 40};
    if (type == SLGObjectType::city) unit.city = MakeRef(SLGCity{.pid = kAlly});
    return {.unit = MakeRef<SLGUnitData>(unit), .viewType = std::string(viewType.empty() ? type : viewType)};
  }
  // One of the player's troops, which helps somewhere.
  static void Reinforce(std::int64_t marchId, SLGMarchData march) {
    march.id = marchId;
    march.mapId = 1;
    march.action = SLGAtkType::reinforce;
    gSLGData.march[marchId] = MakeRef<SLGMarchData>(march);
    // The troop carries only the march's id, so both entries are needed to find the march.
    // Clearing troopList alone is enough to leave the player without a troop.
    gSLGData.troopList.push_back(MakeRef(SLGTroopData{.marchId = marchId}));
  }
  static void RunActivity(std::int64_t id) {
    // Being listed here is what makes an activity count as running for the tips.
    gActivityData.activities[id] = MakeRef(ActivityRecord{.activityId = id, .duration = -1, .endTime = -1});
  }
};

}  // namespace

TEST_F(MapTipsTest, EachThingHasItsTip) {
  // An empty viewType stands for one equal to the type, just as Tip fills it in.
  const struct {
    std::string_view type, viewType;
    int window;
  } cases[] = {
      {SLGObjectType::monster, SLGMapTipType::npc, 621},
      {SLGObjectType::city, SLGMapTipType::enemy, 621},
      {SLGObjectType::box, "", 621},
      {SLGObjectType::kvkAlliBase, "", 646},
      {SLGObjectType::kvkThrone, "", 646},
      {SLGObjectType::alliFront, "", 654},
      {SLGObjectType::capitalBuilding, "", 660},
      {SLGObjectType::capitalCenter, "", 660}};
  for (const auto& [type, viewType, id] : cases) {
    // The events are counted for each case, so those of the case before must go first.
    Forget();
    Stage<SLGMapTipParam> window(id);
    OpenSLGMapTip(Tip(type, viewType));
    ASSERT_EQ(window.seen.size(), 1u) << type;
    EXPECT_EQ(window.seen[0].viewType, viewType.empty() ? type : viewType);
    EXPECT_EQ(window.seen[0].data.unit->type, type);
    EXPECT_EQ(window.seen[0].marchId, 0);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_close_select_pos_effect), 1);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_hide_move_city_anim), 1);
  }
  Forget();
  // This second way in leaves the selection on the map alone, hence no event that closes it.
  OpenSLGMapTip2({.viewType = std::string(SLGMapTipType::land)});
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_close_select_pos_effect), 0);

  Stage<SLGInvadeTipParam> invasion(644);
  OpenSLGMapInvadeTip(MakeRef<SLGMarchData>(), {12, 34});
  EXPECT_EQ(invasion.seen.at(0).worldPos, (Point{12, 34}));
}

TEST_F(MapTipsTest, TheTipKnowsTheOwnMarchThatHelpsThere) {
  Stage<SLGMapTipParam> city(621), gate(646);
  // Only one march fits each object. The city is matched by the pid of the march's target, kAlly,
  // and the gate by the position of its stay, {30, 40}. March 21 helps player 99 and comes first
  // in the list, so it would be taken if nothing were compared.
  SLGMarchData elsewhere, there, atGate;
  elsewhere.city = SLGTarget{.pid = 99};
  there.city = SLGTarget{.pid = kAlly};
  atGate.garrisoning = SLGStay{.pos = {30, 40}};
  Reinforce(21, elsewhere);
  Reinforce(22, there);
  Reinforce(23, atGate);
  const auto sent = [] { return server.CountSent(SLGSupportRequest::kMessage); };
  OpenSLGMapTip(Tip(SLGObjectType::city, SLGMapTipType::ally));
  OpenSLGMapTip(Tip(SLGObjectType::kvkDoor));
  EXPECT_EQ(city.seen.at(0).marchId, 22);
  EXPECT_EQ(gate.seen.at(0).marchId, 23);
  // Both tips opened without Settle and without a request, because the player's own troops gave
  // the answer.
  EXPECT_EQ(sent(), 0);

  // If he has no troop there, the server says whether the player has a march.
  gSLGData.troopList.clear();
  SLGSupportData support;
  // Two of the three marches are the player's own. The tip takes the later one, 32, and passes
  // over 33, which kAlly sent.
  for (const auto& [id, sender] : {std::pair(31, kOwn), {32, kOwn}, {33, kAlly}}) {
    SLGMarchData march;
    march.id = id;
    march.senderId = sender;
    support.march.push_back(MakeRef<SLGMarchData>(march));
  }
  server.Reply<SLGSupportRequest>(support);
  OpenSLGMapTip(Tip(SLGObjectType::city, SLGMapTipType::ally));
  // Still the one opening from above: the tip waits for the answer.
  EXPECT_EQ(city.seen.size(), 1u);
  Settle();
  EXPECT_EQ(city.seen.at(1).marchId, 32);
  // An answer without marches still opens the tip, with 0 as its march.
  server.Reply<SLGSupportRequest>({});
  OpenSLGMapTip(Tip(SLGObjectType::city, SLGMapTipType::ally));
  Settle();
  EXPECT_EQ(city.seen.at(2).marchId, 0);

  // Another tap doesn't hold it back, but it is no longer wanted when the player has left the map.
  const auto tap = [](const std::function<void()>& act) {
    // The scope ends with the call, so each use of this helper is a tap of its own.
    const host::TapScope scope;
    act();
  };
  tap([] { OpenSLGMapTip(Tip(SLGObjectType::city, SLGMapTipType::ally)); });
  tap([this] { Open("custom_rule"); });
  Settle();
  EXPECT_EQ(city.seen.size(), 4u);
  OpenSLGMapTip(Tip(SLGObjectType::city, SLGMapTipType::ally));
  // The scene changes between the request and its answer, so the answer finds no map and the count
  // stays at 4.
  EnterScene();
  Settle();
  EXPECT_EQ(city.seen.size(), 4u);
}

TEST_F(MapTipsTest, AnEventsThingShowsItsLatestState) {
  // A boss finds its row by cfgId, and the row's type leads to a module and so to an activity:
  // type 3 gives 11, type 4 gives 12, and type 1 belongs to none.
  Config("ct_slg_monster_assemble", "id,type\n1,3\n2,4\n3,1");
  Config("ct_activity", "activity_id,module_id\n11," + ToText(ActivityType::eventArtillery) + "\n12," +
                            ToText(ActivityType::northBattlefield) + "\n13," + ToText(ActivityType::kingWar));
  server.On<ActivityDetailRequest>([](const ActivityDetailRequest&) { return ActivityDetailReply(); });
  Stage<SLGMapTipParam> window(621), front(654);
  const auto boss = [](std::int64_t cfgId) {
    SLGMapTipData tip = Tip(SLGObjectType::placementBoss, SLGMapTipType::assembleNpc);
    tip.cfgId = cfgId;
    return tip;
  };
  // This front names its event itself, 14, which has no row in ct_activity. The plain front below
  // gets 13 through its module.
  SLGMapTipData allianceFront = Tip(SLGObjectType::alliFront);
  allianceFront.unit->alliFront = MakeRef(SLGFront{.actInfo = SLGFrontEvent{.actId = 14}});
  const struct {
    SLGMapTipData tip;
    std::int64_t event;  // 0: of none
  } cases[] = {{boss(1), 11}, {boss(2), 12}, {boss(3), 0}, {Tip(SLGObjectType::front), 13}, {allianceFront, 14}};
  // The pass without activities has to come first, since nothing takes them out again within the
  // test.
  for (const bool isRunning : {false, true}) {
    for (const auto& [tip, event] : cases) {
      if (isRunning && event != 0) RunActivity(event);
      server.requests.clear();
      const std::size_t before = window.seen.size() + front.seen.size();
      OpenSLGMapTip(tip);
      const bool waits = isRunning && event != 0;
      // Without a running event the tip opens within the call and adds 1; otherwise it adds 0
      // until Settle has brought the details.
      EXPECT_EQ(window.seen.size() + front.seen.size(), before + !waits) << event;
      Settle();
      EXPECT_EQ(window.seen.size() + front.seen.size(), before + 1) << event;
      const auto sent = server.Sent<ActivityDetailRequest>();
      ASSERT_EQ(sent.size(), waits ? 1u : 0u) << event;
      if (waits) EXPECT_EQ(sent[0].activityId, event);
    }
  }
}

TEST_F(MapTipsTest, TheCapitalsDiamondsBelongToWhoeverHoldsIt) {
  Text("loc_kvk2_legion_collection", "of {0}");
  // Only row 1, with resource 11, depends on the capital's holder. Row 2 opens even while another
  // alliance holds it.
  Config("ct_slg_resource", "id,resource\n1,11\n2,1");
  gCorpsData.corpsId = 3;
  Stage<SLGMapTipParam> window(621);
  // Whether the tip opened is read right after the call, without Settle.
  const auto opens = [&](std::int64_t cfgId) {
    SLGMapTipData tip = Tip(SLGObjectType::resource);
    tip.cfgId = cfgId;
    const std::size_t before = window.seen.size();
    OpenSLGMapTip(tip);
    return window.seen.size() > before;
  };
  EXPECT_TRUE(opens(1));  // nobody holds it
  gCapitalData.capitalInfo.centerAlliance = AllianceSimpleRecord{.alliId = 3, .name = "Ours"};
  EXPECT_TRUE(opens(1));
  gCapitalData.capitalInfo.centerAlliance = AllianceSimpleRecord{.alliId = 4, .name = "Theirs"};
  EXPECT_TRUE(opens(2));
  Forget();
  EXPECT_FALSE(opens(1));
  EXPECT_EQ(Messages(), std::vector<std::string>{"of Theirs"});
  // A refused tap still hides the animation for moving the city.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_hide_move_city_anim), 1);
  ClearCorpsInfo();
  EXPECT_FALSE(opens(1));  // they are no more his without an alliance
  // The fixture's destructor doesn't reset gCorpsData, so the test puts the id back itself.
  gCorpsData.corpsId = -1;
}
