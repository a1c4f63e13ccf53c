// Guards, layouts and chips in the sample world: its server and the layer agree.
#include <gtest/gtest.h>

#include "app/world/heroes.h"
#include "app/world/items.h"
#include "game/building/data_attribute_buff.h"
#include "game/building/data_building.h"
#include "game/building/data_city_layout.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/items/items.h"
#include "host/city.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/host.h"
#include "host/net/codec.h"
#include "host/net/local_city.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "tests/app/sample_game.h"

namespace {

// Changes guards, layouts, chips and building work in the sample city and checks that the client's
// records match the server's. The tests send requests or console lines, settle, and then read the
// client's copy; some load the player's data again, to see what the server has really kept. Others
// hold an answer back or lose it, so that work ends or is shortened while a request is still under
// way. The ids here are those of the sample world that several tests share.
constexpr std::int64_t kHero = 4007, kCommander = 3, kRefinery = 8, kSawmill = 9;

struct CityBuildingsTest : SampleGameTest {
  // Gives 0 when nobody guards the building. The building itself must exist, as the result of the
  // search is used unchecked.
  static std::int64_t GuardOf(std::int64_t buildingId) {
    const auto& guard = host::FindBuilding(buildingId)->garrisonHero;
    return guard ? guard->heroId : 0;
  }
};

TEST_F(CityBuildingsTest, AHeroGuardsOneBuilding) {
  // The order matters: the second request must take him away from the refinery, and the third must
  // be turned down without removing him from the building he guards by then.
  for (const std::int64_t building : {kRefinery, kCommander, kSawmill}) {  // the sawmill is too low for him
    RequestBuildingGarrison(0, {{building, kHero}});
    host::Settle();
  }
  // The first round sees what the requests have left in the client, the second what the server has
  // stored.
  for (int load = 0; load < 2; ++load) {  // also when the server's records are loaded anew
    EXPECT_EQ(GuardOf(kRefinery), 0);
    EXPECT_EQ(GuardOf(kSawmill), 0);
    EXPECT_EQ(GuardOf(kCommander), kHero);
    // The link is kept on both sides, in the building and in the hero, and the two must agree.
    EXPECT_EQ(GetHeroDataByHeroId(kHero)->bid, kCommander);
    host::LoadPlayerData();
  }
  // The leading 1 takes the guard away, where 0 above has set him.
  RequestBuildingGarrison(1, {{kCommander, kHero}});
  host::Settle();
  EXPECT_EQ(GuardOf(kCommander), 0);
  EXPECT_EQ(GetHeroDataByHeroId(kHero)->bid, 0);
}

TEST_F(CityBuildingsTest, ALayoutInUseOutlivesTheNextLoad) {
  updateSceneObjectPos();
  // Moves the refinery in the client's table of positions; saving and using the layout are what
  // bring the change to the server.
  getAllSceneBuildingData()[kRefinery] = {70, 80};
  RequestSaveCityLayout();
  UseAndRefreshCityLayout();
  host::Settle();
  host::LoadPlayerData();
  EXPECT_EQ(host::FindBuilding(kRefinery)->x, 70);
  // Empties the client's copy, so the checks below can only be met by what the server sends.
  ClearCityLayoyutData();
  RequestGetAllCityLayout();
  host::Settle();
  EXPECT_TRUE(getCityLayoutById(1).isUse);
  EXPECT_EQ(searchSceneObjectPosById(kRefinery), (Point{70, 80}));
}

TEST_F(CityBuildingsTest, NoItemIsSpentOnWorkThatHasEnded) {
  Do("city upgrade 9");
  Do("city select 9");
  Do("tap Speed");
  Do("server delay");
  // A copy taken before the item is used; with the answers delayed, the work can end on the server
  // while the item's request is still waiting.
  const auto items = sampleItems;
  Do("!tap item 1");
  local_city::End(kSawmill);  // before the server hears of the item
  host::Settle();
  EXPECT_EQ(sampleItems, items);
}

TEST_F(CityBuildingsTest, TheAllianceShortensWhatIsBuiltAndResearched) {
  Do("city upgrade 9");
  Do("city research rifle");
  // Gives the end of the building and of the research; the latter is stored in encoded form and
  // has to be decoded first. Work without an end counts as 0.
  const auto getEnds = [] {
    return std::pair(
        host::FindBuilding(kSawmill)->completeTime.value_or(0),
        MessageCodec::Decode<TRBTechnology>(GameScriptDataCenter.GetCurrentTechnology())->completeTime.value_or(0));
  };
  const auto before = getEnds();
  // Two minutes bring two helps, shown as 2/10 below, and each must shorten both works by a minute
  // or more: at least 120'000 milliseconds together.
  Pass(60);
  Pass(60);
  EXPECT_LE(getEnds().first, before.first - 120'000);
  EXPECT_LE(getEnds().second, before.second - 120'000);
  Do("tap juntuan");
  const std::string requests = Do("tap bangzhu");
  EXPECT_TRUE(Tells(requests, "Alex  You upgrade to level 5: Sawmill  ##........ 20%  2/10"));
  EXPECT_TRUE(Tells(requests, "Alex  You research level 4: Riflemen  ##........ 20%  2/10"));
}

TEST_F(CityBuildingsTest, HelpOfTheAllianceBringsNoWorkBackThatItemsHaveEnded) {
  for (const char* line : {"city upgrade 9", "city select 9", "tap Speed", "server delay 1", "!tap item 1"}) Do(line);
  // A little more than a minute, so that a member's help falls due while the item's request is
  // delayed. It must not put the finished building back to work.
  host::Step(61);  // in the background: a member helps before the server hears of the item
  host::Settle();
  EXPECT_EQ(host::FindBuilding(kSawmill)->state, BUILDING_STATE::kBuildingState_Normal);
}

TEST_F(CityBuildingsTest, AnAdvertWhoseAnswerIsLostHasShortenedTheWork) {
  for (const char* line : {"city upgrade 9", "city select 9", "tap operation 3"}) Do(line);
  const std::int64_t before = host::FindBuilding(kSawmill)->completeTime.value_or(0);
  // The empty first entry lets one request pass untroubled; the second is carried out but its
  // answer gets lost.
  server.troubles = {{}, {LocalServer::Trouble::kLose}};  // the server hears that it was watched, and then spent
  Do("tap confirm");
  // Exactly ten minutes: the lost answer must neither undo the shortening nor apply it twice.
  EXPECT_EQ(host::FindBuilding(kSawmill)->completeTime, before - 600'000);
}

TEST_F(CityBuildingsTest, TroopsThatMadeRoomReturnWhenATrainingIsCancelled) {
  for (const char* line : {"city select 5", "tap Train", "tap genghuan", "tap item @4"}) Do(line);  // to tanks
  EXPECT_EQ(DataBuilding.lineUp->at(5), 0) << "nobody is there to fight";
  Do("city cancel 5");
  EXPECT_TRUE(Tells(Do("city"), "5  Assembly area, level 4, 12 Riflemen"));
  // All 12 must be lined up again, not merely present in the barracks.
  EXPECT_EQ(DataBuilding.lineUp->at(5), 12);
}

TEST_F(CityBuildingsTest, AsManyFightAsThePlayerHasChosen) {
  constexpr std::int64_t kFree = 5, kLimited = 6;
  // Checks along the way that the stored line-up and the computed number are the same, whatever
  // the number is.
  const auto getFighters = [](std::int64_t barracks) {
    EXPECT_EQ(DataBuilding.lineUp->at(barracks), GetArmyNumByAttackBarracksId(barracks));
    return GetArmyNumByAttackBarracksId(barracks);
  };
  RequestSetAttackBarracksArmyNum(kLimited, 2);
  host::Settle();
  for (const char* line : {"city train 5 tanks", "city train 6 tanks"}) Do(line);
  // While both barracks are training, neither has anyone to send.
  EXPECT_EQ(getFighters(kFree) + getFighters(kLimited), 0);
  for (const std::int64_t barracks : {kFree, kLimited}) RequestSetAttackBarracksArmyNum(barracks, 0);  // all he can
  host::Settle();
  for (const char* line : {"city finish 5", "city finish 6"}) Do(line);
  EXPECT_EQ(getFighters(kFree), host::FindBuilding(kFree)->armyCount);
  EXPECT_EQ(getFighters(kLimited), 2);
  for (const char* line : {"city select 6", "tap Train", "tap buchong", "city finish 6"}) Do(line);
  // A copy, so that the comparisons below use the state from before the request.
  const TRBBuilding full = *host::FindBuilding(kLimited);
  RequestSetAttackBarracksArmyNum(kLimited, *full.armyCount);
  host::Settle();
  // Asking for the whole army is cut down to the room of the barracks, which is smaller than the
  // number of troops it holds.
  EXPECT_EQ(getFighters(kLimited), GetBarrackRoom(full, *full.armyModelId));
  EXPECT_LT(getFighters(kLimited), full.armyCount);
}

TEST_F(CityBuildingsTest, ABuilderWhoseTimeIsOverIsNotFree) {
  // Two days are enough for the hired builder's time to run out, so a single upgrade already
  // occupies everyone who may work.
  Pass(48 * 3'600);
  Do("city upgrade 1");
  EXPECT_TRUE(IsRefused("city upgrade 9", "no builder is free"));
  // A further builder allows one more upgrade, but the one after that is refused: the expired
  // builder still isn't counted.
  Do("buildings queue 3");  // nor does he work beside a third one
  Do("city upgrade 9");
  EXPECT_TRUE(IsRefused("city upgrade 10", "no builder is free"));
}

TEST_F(CityBuildingsTest, AChipGrowsWhileTheBagPays) {
  constexpr int kChip = 6, kAsked = 30;
  const int before = GetTechEquipLevelByPos(kChip);
  // The thirty requests go out without waiting for answers, so the client can't rely on a settled
  // count of materials between them. Some must succeed and some must fail, which puts the gain
  // between 1 and 29 levels.
  for (int i = 0; i < kAsked; ++i) RequestEquipChipUp({.pos = kChip});
  host::Settle();
  EXPECT_GT(GetTechEquipLevelByPos(kChip), before);
  EXPECT_LT(GetTechEquipLevelByPos(kChip), before + kAsked);
  // Refused requests must not have cost anything on either side, so the item counts have to be
  // equal at the end.
  for (const auto& [item, count] : sampleItems) EXPECT_EQ(GetItemNum(item), count) << item;
}

}  // namespace
