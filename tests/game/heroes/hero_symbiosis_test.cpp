/*
 * Checks how a hero's level and stage follow the symbiosis slots, whether a slot changes by a
 * reply or by a push, and how wounds, bag size and skins reach the hero data. A test hands the
 * server its answer first, then sends the request and lets Settle() carry the result into the
 * global hero data, which the expectations read. The fixture supplies three heroes at level 5 and
 * stage 2, the values they fall back to outside a slot.
 */
#include "game/heroes/hero_symbiosis.h"

#include "game/common/enums.h"
#include "game/elite_army/data_elite_army.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_skins.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// A heroId of 0 stands for an empty slot.
Ref<SymbiosisSlotRecord> Slot(int slot, std::int64_t heroId = 0, std::int64_t endTime = 0) {
  return MakeRef(SymbiosisSlotRecord{slot, heroId, endTime});
}

struct SymbiosisTest : GameTest {
  SymbiosisTest() {
    // Heroes of quality 1 reach level 60 and stage 6 at the highest headquarters level.
    Config("ct_hero", "id,hero_id,quality\n10,10,1\n20,20,2");
    Config("ct_country_model", "id,type,usa_data_id\n101,2,501");
    // The hero's quality picks the place in each list: quality 1 takes 60 from 60|70 and 6 from
    // 6|7.
    Config("ct_new_buildings", "id,hero_level_cap,hero_stage_cap\n501,10|20,1|2\n502,60|70,6|7");
    DataPlayer.nation = 1;
    for (const std::int64_t id : {1, 2, 3}) {
      UpdateOneHeroData(MakeRef(HeroRecord{.heroId = id, .modelId = 10, .level = 5, .stage = 2}));
    }
  }
  static std::string State(std::int64_t heroId) {
    const auto hero = GetHeroDataByHeroId(heroId);
    return std::to_string(hero->level) + " " + std::to_string(hero->stage) + (hero->symbiosis ? " in" : "");
  }
  void Load(SymbiosisInfoRecord info) {
    server.Reply<SymbiosisInfoRequest>(std::move(info));
    RequestHeroSymbiosisInfo();
    Settle();
  }
};

TEST_F(SymbiosisTest, AHeroRisesInASlotAndFallsBackBehindIt) {
  // 400 and 90 lie far above the caps, so a hero in a slot is held at 60 and 6. Hero 1 is in no
  // slot yet and keeps 5 and 2.
  Load({.slots = {Slot(1)}, .heroId = {2, 3}, .level = 400, .stage = 90});
  EXPECT_EQ(GetHeroSymbiosisHeroIdList(), (std::vector<std::int64_t>{2, 3}));
  EXPECT_EQ(State(1), "5 2");

  server.Reply<SymbiosisUnlockRequest>({Slot(2)});
  RequestUnlockSymbiosisSlot(2);
  server.Reply<SymbiosisSlotUpRequest>({Slot(2, 1)});
  // The reply waits until Release(), so the push fills slot 2 first and the reply then repeats
  // what is already known.
  server.Hold<SymbiosisSlotUpRequest>();
  RequestHeroSymbiosisSlotUp(2, 1);
  server.Push(SymbiosisPush{{.slots = {Slot(1, 4), Slot(2, 1)}}});  // may come before the answer
  Run(1);
  server.Release<SymbiosisSlotUpRequest>();
  Settle();
  EXPECT_EQ(State(1), "60 6 in");
  EXPECT_EQ(GetHeroDataByHeroId(1)->originalLevel, 5);
  EXPECT_EQ(GetHeroSymbiosisSlotInfoById(2)->heroId, 1);
  EXPECT_EQ(GetHeroSymbiosisSlotInfoById(2), gHeroData.symbiosisInfo.slots[1]);
  // At a login it comes before the heroes, whose records don't tell.
  UpdateOneHeroData(MakeRef(HeroRecord{.heroId = 4, .modelId = 10, .level = 5, .stage = 2}));
  EXPECT_EQ(State(4), "60 6 in");

  // An awakened book raises the caps, and the heroes come anew.
  Config("ct_hero_config", "id,value\n15,5\n16,1\n24,1");
  UpdateOneCollectionData(MakeRef(HeroBookRecord{.modelId = 10, .awakenState = 2}));
  UpdateOneHeroData(MakeRef(HeroRecord{.heroId = 1, .modelId = 10, .level = 5, .stage = 2}));
  // The slot level of 400 still exceeds the raised caps: 60 + 5 = 65 and 6 + 1 = 7.
  EXPECT_EQ(State(1), "65 7 in");

  // Slot 2 comes back without a hero, so hero 1 regains its own values.
  server.Reply<SymbiosisSlotDownRequest>({Slot(2, 0, 99)});
  RequestHeroSymbiosisSlotDown(2);
  Settle();
  EXPECT_EQ(State(1), "5 2");
  server.Reply<SymbiosisSpeedRequest>({Slot(2, 0, 9)});
  RequestHeroSymbiosisSlotSpeed(2, false, {});
  server.Reply<SymbiosisSlotUpRequest>({Slot(7, 1)});  // nobody knows this one
  RequestHeroSymbiosisSlotUp(7, 1);
  Settle();
  EXPECT_EQ(GetHeroSymbiosisSlotInfoById(2)->endTime, 9);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_hero_symbiosis_slot_speed_success), 1);
  EXPECT_FALSE(GetHeroSymbiosisSlotInfoById(7));
  EXPECT_EQ(State(1), "5 2");
}

TEST_F(SymbiosisTest, APushMovesHeroesInAndOut) {
  server.Push(SymbiosisPush{{.slots = {Slot(1, 2)}}});
  Settle();
  EXPECT_EQ(State(2), "5 2 in");             // no level has come yet
  // The push names no slots, so hero 2 stays in slot 1. It drops below its own level 5, because
  // the slot's level replaces a hero's level and is not a minimum.
  server.Push(SymbiosisPush{{.level = 1}});  // a stage of 0 isn't sent
  Settle();
  EXPECT_EQ(State(2), "1 0 in");
  EXPECT_EQ(State(1), "5 2");
  // Values unlike the fixture's 5 and 2 show that hero 2 falls back to these fields.
  GetHeroDataByHeroId(2)->originalLevel = 8;
  GetHeroDataByHeroId(2)->originalStage = 3;
  server.Push(SymbiosisPush{{.slots = {Slot(1, 3)}}}, 1);  // an unusual state
  Settle();
  EXPECT_EQ(State(2), "1 0 in");
  server.Push(SymbiosisPush{{.slots = {Slot(1, 3)}}});
  Settle();
  EXPECT_EQ(State(2), "8 3");
  EXPECT_EQ(State(3), "1 0 in");
}

TEST_F(SymbiosisTest, WoundsComeByPushAndAreHealed) {
  const std::int64_t now = host::clocks.serverTime / 1000;
  server.Push(HeroWoundPush{1, {MakeRef(WoundedHeroRecord{1, now, 600, 0.5})}});
  server.Push(EliteWoundPush{2, {MakeRef(WoundedEliteRecord{41, now, 600})}});
  // This push carries 3 where the first carried 1, and its hero doesn't count as wounded.
  server.Push(HeroWoundPush{3, {MakeRef(WoundedHeroRecord{2, now, 600, 0.5})}});
  Settle();
  EXPECT_TRUE(CheckIsWoundHero(1));
  EXPECT_FALSE(CheckIsWoundHero(2));
  EXPECT_TRUE(GetEliteArmyWoundedDataById(41));

  server.Reply<HeroHealRequest>({{1}, {41}});
  RequestHealWoundHero({1}, {41}, 30);
  Settle();
  EXPECT_FALSE(CheckIsWoundHero(1));
  EXPECT_FALSE(GetEliteArmyWoundedDataById(41));
  EXPECT_EQ(server.Sent<HeroHealRequest>()[0].diamond, 30);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_elite_army_heal_success), 1);
}

TEST_F(SymbiosisTest, MoreRoomAndAnotherLook) {
  server.Reply<HeroBagRequest>({.capacity = 70});
  RequestAddHeroBag();
  // No reply is prepared for these two; the expected level 2 and skin 1001 are the values the
  // requests name.
  RequestHeroSkinUp({.id = 1001, .expectLvl = 2});
  RequestHeroSkinOpen({.heroId = 1, .skinId = 1001});
  Settle();
  EXPECT_EQ(gHeroData.capacity, 70);
  EXPECT_EQ(gHeroData.heroSkins.at(1001)->level, 2);
  EXPECT_EQ(GetHeroDataByHeroId(1)->skinId, 1001);
}

}  // namespace
