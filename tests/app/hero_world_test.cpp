// The heroes of the sample world grow at the layer's request: both sides agree.
#include <gtest/gtest.h>

#include <algorithm>

#include "app/world/heroes.h"
#include "app/world/items.h"
#include "game/activity/activity_requests.h"
#include "game/elite_army/data_elite_army.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/heroes/recruit.h"
#include "game/items/price.h"
#include "host/config_table.h"
#include "host/host.h"
#include "host/net/codec.h"
#include "host/net/local_server.h"
#include "tests/app/sample_game.h"

namespace {

// Sends hero requests through the layer to the sample server and compares both sides after each
// step. A test orders something, pays the price in the callback and calls ExpectSame, which lets
// all traffic settle before it compares hero by hero. Some tests type commands with Do or
// IsRefused instead, to reach the checks that stand before a request. Get hands out a copy, so a
// record taken before an order can be compared with the one after it.
struct HeroWorldTest : SampleGameTest {
  // What the layer holds is what the server has.
  static void ExpectSame(const char* after) {
    SCOPED_TRACE(after);
    // Has to come first: an answer still under way would make the two sides differ for no real
    // reason.
    EXPECT_TRUE(host::Settle());
    // With equal counts and each server hero found by his id below, the layer can't hold one too
    // many. A failed ASSERT leaves only this function; the test itself goes on.
    ASSERT_EQ(gHeroData.heroes.size(), sampleHeroes.heroes.size());
    for (const auto& hero : sampleHeroes.heroes) {
      const auto held = GetHeroDataByHeroId(hero->heroId);
      ASSERT_TRUE(held) << hero->heroId;
      EXPECT_EQ(MessageCodec::Dump(*held), MessageCodec::Dump(*hero));
    }
    // Goods that moved without a matching Pay or award would show up here, which is why the
    // callbacks of the tests book their prices.
    EXPECT_EQ(FindUnbooked(), "");
  }
  // Dereferences the lookup, so it is only for heroes that the layer holds.
  static HeroRecord Get(std::int64_t heroId) { return *GetHeroDataByHeroId(heroId); }
};

TEST_F(HeroWorldTest, HeroesRiseLearnAndAreTraded) {
  const HeroRecord before = Get(3006);
  RequestHeroLevelUp(3006, {{130120001, 20}});
  ExpectSame("a level");
  // Both requests offer 30 pieces, yet only one more star is expected below: the second request
  // has to change nothing on either side.
  for (int i = 0; i < 2; ++i) RequestHeroStarUpNew(3006, {{171300601, 30}});  // the second star costs more
  ExpectSame("a star");
  // One request for two stages, so the gold in the callback is the price of both.
  RequestHeroStageUp(3006, 140410001, 0, false, 2, [](auto&&...) { Pay({.gold = 60'000}); });
  ExpectSame("two stages");
  EXPECT_GT(Get(3006).level, before.level);
  EXPECT_EQ(Get(3006).star, before.star + 1);
  EXPECT_EQ(Get(3006).stage, before.stage + 2);
  RequestHeroAwakeNew(4007, 2, {{171400701, 20}});
  ExpectSame("a talent");
  EXPECT_EQ(Get(4007).awakes.at(2), 2);

  RequestHeroSkinUp({400702, 4}, [] { Pay({.items = {{173400702, 60}}}); });
  ExpectSame("a better look");
  EXPECT_EQ(sampleItems[173400702], 10);

  // The callback books both directions, the gold that goes out and the award that comes in.
  RequestHeroDecompose({70004, 70005}, false, false, [](const Ref<Award>& award) {
    Pay({.gold = 6'000});
    HandleRewardData(award);
  });
  ExpectSame("two heroes less");
  RequestHeroCompose({70007, 70008}, false, [](auto&&...) { Pay({.gold = 5'000}); });
  ExpectSame("a better one");
  RequestHeroReset(3008);
  ExpectSame("a new start");
  EXPECT_EQ(Get(3008).level, 1);
}

TEST_F(HeroWorldTest, ARaisedHeroIsNotHiddenByANewOneOfHisModel) {
  // The hero is added to the sample world, and the layer learns of him through the request that
  // follows.
  AddSampleHero(3006, 1);
  RequestHeroData();
  ExpectSame("a second one");
  // The last one of a model stands for it in the player's list.
  const auto& heroes = gHeroData.heroes;
  // Searching from the back finds the last hero of the model. The raised one has the id 3006, so
  // the new one has to stand before him.
  const auto shown =
      std::find_if(heroes.rbegin(), heroes.rend(), [](const auto& hero) { return hero->modelId == 3006; });
  EXPECT_EQ((*shown)->heroId, 3006);
}

TEST_F(HeroWorldTest, AHeroLivesWithTheStrongest) {
  RequestHeroSymbiosisInfo();
  ExpectSame("the slots");
  RequestHeroSymbiosisSlotUp(1, 70007);
  ExpectSame("moving in");
  EXPECT_GT(Get(70007).level, 1);
  RequestHeroSymbiosisSlotDown(1);
  ExpectSame("moving out");
  EXPECT_EQ(Get(70007).level, 1);
  RequestHeroSymbiosisSlotUp(1, 70008);  // the slot rests for a day
  ExpectSame("too early");
  RequestHeroSymbiosisSlotSpeed(1, true, {}, [] { Pay({.diamonds = 480}); });
  // The end of the rest has to be answered before the slot is asked for again.
  host::Settle();
  RequestHeroSymbiosisSlotUp(1, 70008);
  ExpectSame("the next one");
  EXPECT_TRUE(Get(70008).symbiosis);

  EXPECT_FALSE(GetHeroSymbiosisSlotInfoById(3));
  // The level is set on the server alone. The login brings it to the layer, and the slots have to
  // be requested again before the third one appears.
  server.player.level = 20;
  Do("login");  // there his game hears of it
  RequestHeroSymbiosisInfo();
  ExpectSame("a higher level");
  EXPECT_TRUE(GetHeroSymbiosisSlotInfoById(3));
}

TEST_F(HeroWorldTest, NobodyRaisesOrResetsAHeroInSymbiosis) {
  RequestHeroSymbiosisInfo();
  host::Settle();
  RequestHeroSymbiosisSlotUp(1, 3008);
  ExpectSame("moving in");
  // Taken after he has moved in, so it holds the level that the slot lends him.
  const HeroRecord linked = Get(3008);
  // The commands are refused with a reason. The same three orders are then sent as plain requests,
  // which don't pass through the commands, and the hero still has to stay as he was.
  for (const char* line : {"heroes level 3008", "heroes stage 3008", "heroes reset 3008"}) {
    EXPECT_TRUE(IsRefused(line, "He is in symbiosis")) << line;
  }
  RequestHeroLevelUp(3008, {{130120001, 20}});
  RequestHeroStageUp(3008, 140410001, 0, false, 1);
  RequestHeroReset(3008);
  ExpectSame("requests all the same");
  EXPECT_EQ(MessageCodec::Dump(Get(3008)), MessageCodec::Dump(linked));
  // This one is refused for another reason: he is locked, not linked.
  EXPECT_TRUE(IsRefused("heroes reset 70001", "Unlock the hero first"));
}

TEST_F(HeroWorldTest, WhoIsComposedLeavesHisSlotAndPaysForHimselfAlone) {
  RequestHeroSymbiosisInfo();
  host::Settle();
  RequestHeroSymbiosisSlotUp(1, 70007);
  ExpectSame("moving in");
  EXPECT_GT(Get(70007).level, 1);
  Ref<Award> returned;
  RequestHeroCompose({70007, 70008}, false, [&](const Ref<HeroRecord>&, const Ref<Award>& award) {
    Pay({.gold = 5'000});
    returned = award;
  });
  ExpectSame("composing");
  // The higher level of 70007 came from the slot. His own was 1, so there is nothing to give back
  // for him; a missing award and an empty one are both fine.
  EXPECT_FALSE(returned && returned->HasGoods()) << "both were of level 1";
  // The slot itself remains, and hero 0 marks it as empty.
  EXPECT_EQ(GetHeroSymbiosisSlotInfoById(1)->heroId, 0);
}

TEST_F(HeroWorldTest, HeroesInSlotsGrowWithTheOthers) {
  RequestHeroSymbiosisInfo();
  host::Settle();
  RequestHeroSymbiosisSlotUp(1, 70007);
  ExpectSame("moving in");
  const int before = Get(70007).level;
  // The levels go to 70012, but 70007 has to rise with him without an order of his own.
  for (int i = 0; i < 3; ++i) Do("heroes level 70012");  // the fifth strongest
  EXPECT_GT(Get(70007).level, before);
  ExpectSame("growing");
  RequestHeroSymbiosisSlotDown(1);
  ExpectSame("moving out");
  // Out of the slot he starts from his own level again and can be raised like the others.
  Do("heroes level 70007");
  EXPECT_GT(Get(70007).level, 1);
  Do("heroes level 3006");
  ExpectSame("growing alone");
}

TEST_F(HeroWorldTest, WhoIsRebornIsAnotherAndReturnsWhatHeCost) {
  const std::int64_t before = GetItemNum(130120001);
  for (const char* line : {"tap zhihuiguan", "tap xuanze 5", "tap card 1 @1", "tap chongsheng", "tap confirm"})
    Do(line);
  EXPECT_TRUE(Tells(Do("tap baocun"), "exp."));
  ExpectSame("a rebirth");
  EXPECT_FALSE(GetHeroDataByHeroId(4001));
  // The new hero is appended to the list, so the last entry is the one who came.
  EXPECT_NE(gHeroData.heroes.back()->modelId, 4001);
  EXPECT_GE(GetItemNum(130120001), before);
}

TEST_F(HeroWorldTest, TheWishedHeroCountsWhenHeComesEarly) {
  RequestSelectRebortTarget(4007);
  std::vector<bool> came;
  for (int i = 0; i < 2; ++i) {
    // The same hero is offered twice. The replies are kept in order, because the wish has to fail
    // first and come true second.
    RequestHeroRebort(70012, [&](const HeroRebornReply& reply) {
      came.push_back(reply.result);
      Pay({.items = {{174100001, 2}}});
    });
    host::Settle();
  }
  EXPECT_EQ(came, (std::vector{false, true}));
  EXPECT_EQ(gHeroData.rebornInfo.remainTimes, 4);
  EXPECT_TRUE(Tells(Do("show"), "You have received")) << "what the old one had cost";
  ExpectSame("a wish");
}

TEST_F(HeroWorldTest, RecruitmentKeepsItsPromises) {
  keepsBooks = false;  // no window books the orders
  // In bag 8002 hero 3010 weighs 1,000,000,000 and hero 3006 only 1, so chance practically never
  // brings 3006. When he does come, it is the promise that brought him.
  TD.Define("ct_dropbag",
            "id,drop_bag_id,drop_type,drop_prop_id,num_min,star,drop_weight,open_condition,disappear_condition\n"
            "1,8002,4,3010,1,1,1000000000,-1,-1\n2,8002,4,3006,1,1,1,-1,-1\n3,8004,4,4001,1,2,1,-1,-1");
  sampleItems[150240001] = 30;
  RecruitReply last;
  const auto drawTen = [&last](int pool) {
    RequestSRecruitStart({.id = pool, .recruitType = 1}, [&last](const RecruitReply& reply) { last = reply; });
    // Settles before it returns, so the caller reads the reply to this draw and not to the one
    // before.
    host::Settle();
  };
  // The counter falls by ten with each draw: 20, then 10. The third draw would reach 0, so it
  // brings the promised 3006 and the counter starts again at 30.
  for (const int left : {20, 10, 30}) {
    drawTen(RecruitPool::kSenior);
    EXPECT_EQ(last.recruitInfo->specialTimes, left);
    EXPECT_EQ(last.award->heroes.back()->modelId, left == 30 ? 3006 : 3010);
  }
  RequestSReceuitHero({.recruitId = RecruitPool::kSSEvent, .heroModelId = 4008});
  drawTen(RecruitPool::kSSEvent);
  EXPECT_EQ(last.award->heroes.front()->modelId, 4008);
}

TEST_F(HeroWorldTest, AResetReturnsWhatTheStagesHaveCost) {
  constexpr std::int64_t kBadge = 140410001;
  // Clears the stages he already has. Otherwise the last reset would return their badges too, and
  // the count would end above the one held here.
  Do("heroes reset 3006");
  const std::int64_t held = GetItemNum(kBadge);
  Do("heroes stage 3006");
  Do("heroes stage 3006");
  // Each of the two stages costs one badge, and the reset below has to bring back exactly these
  // two.
  EXPECT_EQ(GetItemNum(kBadge), held - 2);
  Do("heroes reset 3006");
  EXPECT_EQ(GetItemNum(kBadge), held);
  EXPECT_TRUE(IsRefused("heroes stage 70007", "he can't rise any further"));  // the window has no button for it either
  EXPECT_TRUE(IsRefused("heroes stage 4007", "His next stage needs headquarters of level 9"));
}

TEST_F(HeroWorldTest, DiamondsCoverWhatAFriendshipLacks) {
  Do("shop 2 251 21");  // leaves 15,000 gold
  Do("open 423 heroId=4007 modelId=4007");
  Do("tap queren");
  Do("tap zuanshi");
  ExpectSame("a friendship");
  EXPECT_EQ(Get(4007).friendships.size(), 1);
  EXPECT_TRUE(IsRefused("heroes stage 3006"));
}

TEST_F(HeroWorldTest, AComponentUnderResearchCantBeRaised) {
  const int level = GetEliteArmyComponentDataByIdx(2)->level;
  RequestEliteComponentUpgrade(2);
  host::Settle();
  // The login fetches the server's state, so the level compared below is the server's and not just
  // what the layer had kept.
  Do("login");
  EXPECT_EQ(GetEliteArmyComponentDataByIdx(2)->level, level);
}

}  // namespace
