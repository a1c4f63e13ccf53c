/*
 * Checks what stands between an order on the map and the troop list, and when the use of a shield
 * item is preceded by a question. The fixture puts an unshielded own city into the global map
 * data; the tests then change shield, alliance, config or clock, and Order sums up the windows
 * that open in one word to compare. Shields run by the server clock of the host, which the tests
 * move by hand. Map and corps data outlive a test, so the fixture sets them up anew and resets the
 * corps id afterwards.
 */
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/items/item_messages.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "tests/fixture.h"

namespace {

constexpr int kTeamList = 622, kConfirm = 201, kJoinAlliance = 700;

class MarchChecksTest : public GameTest {
 protected:
  MarchChecksTest() {
    ClearSLGData();
    EnterScene();
    gCorpsData.corpsId = 1;
    ProtectOwnCity(0);
  }
  ~MarchChecksTest() override { gCorpsData.corpsId = -1; }

  // A shield of 0 seconds leaves the timing unset, so the city has no shield at all. Otherwise the
  // start is put on the last millisecond of the current second: at 12,345 it is 12,999.
  static Ref<SLGUnitData> City(std::int64_t id, int shield) {
    SLGUnitData unit;
    unit.id = id;
    unit.type = SLGObjectType::city;
    unit.city = MakeRef<SLGCity>();
    // The fractions of the second don't count.
    if (shield != 0) unit.city->protecting = ServerTiming{host::clocks.serverTime / 1000 * 1000 + 999, shield};
    return MakeRef<SLGUnitData>(unit);
  }
  // Replaces unit 1 in the cache, so a test can call this repeatedly to raise and drop the shield.
  // It also brings back a selfUnitId that was reset.
  static void ProtectOwnCity(int shield) {
    gSLGData.selfUnitId = 1;
    gSLGData.unitMapCache[1] = City(1, shield);
  }
  // What follows an order: the troop list, a question, or nothing.
  std::string Order(std::string_view attackType, const Ref<SLGUnitData>& unit) {
    // A window left over from the order before would be taken for the outcome of this one.
    for (const int window : {kTeamList, kConfirm, kJoinAlliance}) WindowManager.CloseWindow(window);
    bool isOpened = false;
    // The callback refers to a local variable, so a question that Order leaves open must not be
    // confirmed after it has returned.
    OpenSLGBattleCoverTip({.unit = unit, .attackType = std::string(attackType)}, [&] { isOpened = true; });
    // The callback has to run exactly when the troop list opens.
    EXPECT_EQ(isOpened, IsOpen(kTeamList));
    return isOpened ? "troops" : IsOpen(kConfirm) ? "asks" : IsOpen(kJoinAlliance) ? "alliance" : "refused";
  }
};

}  // namespace

TEST_F(MarchChecksTest, WhoMeetsOthersLosesHisShield) {
  const auto unit = [](std::string_view type, const SLGUnitKinds& data) {
    SLGUnitData made{data};
    made.type = type;
    return MakeRef<SLGUnitData>(made);
  };
  const auto monster = MakeRef<SLGMonster>();
  const auto building = MakeRef<SLGBuilding>();
  const auto emptyBox = unit(SLGObjectType::box, {.box = MakeRef<SLGDeposit>()});
  const auto takenBox = unit(SLGObjectType::box, {.box = MakeRef(SLGDeposit{.occupier = SLGOccupier{.pid = 9}})});
  // Each row is tried twice, first with the own city under a shield and then without. Only the
  // outcome under the shield is listed, since the other follows from it.
  const struct {
    std::string_view attackType;
    Ref<SLGUnitData> unit;
    const char* underShield;
  } cases[] = {
      {SLGAtkType::attack, unit(SLGObjectType::monster, {.monster = monster}), "troops"},
      {SLGAtkType::rally, unit(SLGObjectType::rebelsBoss, {.rebelsBoss = monster}), "troops"},
      {SLGAtkType::attack, emptyBox, "troops"},
      {SLGAtkType::attack, takenBox, "asks"},
      {SLGAtkType::attack, City(2, 0), "asks"},
      {SLGAtkType::rally, unit(SLGObjectType::kvkThrone, {.kvkThrone = building}), "asks"},
      {SLGAtkType::reinforce, City(2, 0), "troops"},
      {SLGAtkType::reinforce, City(2, 60), "troops"},
      {SLGAtkType::reinforce, unit(SLGObjectType::capitalBuilding, {.capitalBuilding = building}), "asks"},
      {SLGAtkType::gather, takenBox, "troops"},
      {SLGAtkType::attack, City(2, 60), "refused"}};
  for (const auto& [attackType, target, underShield] : cases) {
    ProtectOwnCity(60);
    EXPECT_EQ(Order(attackType, target), underShield) << attackType << " " << target->type;
    ProtectOwnCity(0);
    // Without a shield there is nothing to lose, so a question turns into the troop list and the
    // other outcomes stay. The conversion to a string makes this compare text and not pointers.
    const std::string expected = std::string(underShield) == "asks" ? "troops" : underShield;
    EXPECT_EQ(Order(attackType, target), expected) << attackType << " " << target->type;
  }
  // Only the attack on a shielded city is refused, and it is refused with and without an own
  // shield, hence two messages.
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_kvk_protect_cannot_attack", "loc_kvk_protect_cannot_attack"}));

  // A shield that ends now is over, and a player without a city there has none.
  ProtectOwnCity(60);
  // From 12,345 the shield would run to 72,999, and now it is 72,345. In whole seconds both are
  // 72, which already counts as over.
  host::clocks.serverTime += 60'000;
  EXPECT_EQ(Order(SLGAtkType::attack, City(2, 0)), "troops");
  ProtectOwnCity(60);
  // The shielded city is still in the cache, but nothing marks it as the player's own.
  gSLGData.selfUnitId.reset();
  EXPECT_EQ(Order(SLGAtkType::attack, City(2, 0)), "troops");
}

TEST_F(MarchChecksTest, TheTroopListOpensOnceThePlayerGivesHisShieldUp) {
  ProtectOwnCity(60);
  // The question keeps the callback until it is answered, so the counter is shared and not a
  // reference to a local.
  const auto isOpened = std::make_shared<int>(0);
  const SLGMarchOrder order{.unit = City(2, 0), .attackType = "attack", .rallyCount = 3};
  const auto ask = [&] { OpenSLGBattleCoverTip(order, [isOpened] { ++*isOpened; }); };
  ask();
  EXPECT_EQ(LabelOf(Window(kConfirm), "replace_label"), "loc_kvk_attack_lose_protect");
  Window(kConfirm)->GoBack();
  EXPECT_FALSE(IsOpen(kTeamList));
  ask();
  Tap("confirm");
  EXPECT_TRUE(IsOpen(kTeamList));
  // One run in all: the question that was declined never calls back, and the confirmed one does so
  // once.
  EXPECT_EQ(*isOpened, 1);
}

TEST_F(MarchChecksTest, ARallyNeedsAnAlliance) {
  SLGUnitData monster;
  monster.type = SLGObjectType::assembleMonster;
  const auto goal = MakeRef<SLGUnitData>(monster);
  EXPECT_EQ(Order(SLGAtkType::rally, goal), "troops");
  gCorpsData.corpsId = 0;
  EXPECT_EQ(Order(SLGAtkType::rally, goal), "alliance");
  EXPECT_EQ(Order(SLGAtkType::attack, goal), "troops");
  // The test has set no such value up to here. With it, the same order ends with none of the three
  // windows.
  Config("ct_corps_config", "id,value\n" + std::to_string(CORPS_CONST_KEY::rebuild_base_level) + ",5");
  EXPECT_EQ(Order(SLGAtkType::rally, goal), "refused");
}

TEST_F(MarchChecksTest, AShieldItemAsksWhileAShieldRuns) {
  Text("loc_day", "d");
  Text("loc_hour_long", " hours ");
  Text("loc_function_hq_protect_confirm", "{0} more?");
  // The third parameter is a duration in seconds: 90000 are 25 hours, shown as 1d, and 7200 are 2
  // hours. The space that ends the hour text doesn't show up twice in the question.
  Config("ct_item", "id,item_para3,item_price\n1,90000,50\n2,7200,50");
  // Returns the question, if there was one, and the first request sent. Older requests are dropped
  // first so that the one at index 0 belongs to this use.
  const auto use = [this](std::int64_t itemId, std::int64_t owned) {
    Settle();
    server.requests.clear();
    UserCoverItem(itemId, owned);
    if (IsOpen(kConfirm)) {
      // Nothing may go out before the player has confirmed.
      EXPECT_TRUE(server.requests.empty());
      const std::string question = LabelOf(Window(kConfirm), "replace_label");
      Tap("confirm");
      return question + " " + server.requests.at(0).message;
    }
    return server.requests.at(0).message;
  };
  EXPECT_EQ(use(1, 2), "Protocol3301");
  EXPECT_EQ(use(1, 0), "Protocol3306");
  ProtectOwnCity(30);
  EXPECT_EQ(use(1, 2), "1d more? Protocol3301");
  EXPECT_EQ(use(2, 1), "2 hours more? Protocol3301");
  EXPECT_EQ(use(2, 0), "Protocol3306");  // nobody asks a buyer
  ClearEnterSLGData();                   // he has left the map
  EXPECT_EQ(use(2, 1), "2 hours more? Protocol3301");
  Settle();
  ProtectOwnCity(30);
  // An order treats a shield as over in the second in which it ends; the item still asks in that
  // second and stops one later.
  host::clocks.serverTime += 30'000;
  EXPECT_EQ(use(2, 1), "2 hours more? Protocol3301");  // its last second
  Settle();
  ProtectOwnCity(30);
  host::clocks.serverTime += 31'000;
  EXPECT_EQ(use(2, 1), "Protocol3301");
  gSLGData.unitMapCache.clear();
  EXPECT_EQ(use(2, 1), "Protocol3301");
  // The unit cache is empty now, so the question that follows can only stem from the reply to the
  // use before.
  server.Reply<UseItemRequest>({.award = MakeRef<Award>()});
  EXPECT_EQ(use(2, 1), "2 hours more? Protocol3301");  // that one now runs; here no push tells
}
