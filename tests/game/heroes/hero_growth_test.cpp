/*
 * Checks how heroes grow and what that costs. HeroGrowthTest scripts a server reply, sends the
 * request, lets Settle deliver the answer and compares the owned heroes, the item counts and the
 * sent message. HeroPreviewTest sends nothing: it fills config tables and compares what the
 * preview functions work out from them. Both rest on the global hero data and item counts, and a
 * reply has to be scripted before the Settle that delivers it.
 */
#include "game/heroes/hero_growth.h"

#include "game/common/enums.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/recruit.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "host/net/network.h"
#include "tests/fixture.h"

namespace {

Ref<HeroRecord> Hero(std::int64_t id, std::int64_t modelId, int star = 1, int level = 1) {
  return MakeRef(HeroRecord{.heroId = id, .modelId = modelId, .level = level, .star = star, .initStar = 1});
}
Ref<Award> Items(std::int64_t itemId, std::int64_t count) { return MakeRef(Award{.items = {{itemId, count}}}); }

struct HeroGrowthTest : GameTest {
  // Heroes 1 to 3 share model 10 and heroes 4 to 6 share model 20, so tests can spend copies as
  // well as strangers. Forget comes last to keep this setup out of later counts.
  HeroGrowthTest() {
    for (std::int64_t id = 1; id <= 6; ++id) UpdateOneHeroData(Hero(id, id < 4 ? 10 : 20));
    for (const std::int64_t item : {501, 502}) ModifyItemNum(item, 100);
    Forget();
  }
  // Keeps the stored order, so a comparison catches a misplaced hero as well as a missing one. The
  // expected texts end in a space because one follows each id.
  static std::string Owned() {
    std::string text;
    for (const auto& hero : gHeroData.heroes) text += std::to_string(hero->heroId) + " ";
    return text;
  }
};

TEST_F(HeroGrowthTest, ALevelCostsItems) {
  server.Reply<HeroLevelUpRequest>({Hero(1, 10, 1, 7)});
  bool isBack = false;
  RequestHeroLevelUp(1, {{501, 30}, {502, 1}}, [&](int) { isBack = true; });
  EXPECT_FALSE(host::IsBusy());
  Settle();
  EXPECT_TRUE(isBack);
  EXPECT_EQ(GetHeroDataByHeroId(1)->level, 7);
  // The reply holds just a hero, so the cost is booked from the request's own list: 100 - 30 = 70,
  // and 100 - 1 = 99 for item 502.
  EXPECT_EQ(GetItemNum(501), 70);
  EXPECT_EQ(GetItemNum(502), 99);
  EXPECT_EQ(server.Sent<HeroLevelUpRequest>()[0].items[0].count, 30);

  // A refusal must neither run the callback nor take items, so the count stays at 70.
  server.Refuse<HeroLevelUpRequest>();
  RequestHeroLevelUp(1, {{501, 30}}, [](int) { FAIL(); });
  Settle();
  EXPECT_EQ(GetItemNum(501), 70);
}

TEST_F(HeroGrowthTest, AStarCostsHeroesAndItemsInPlaceOfThem) {
  const auto award = [](std::int64_t itemId) {
    return [itemId](const Ref<Award>& returned) { EXPECT_EQ(returned->items[0].itemId, itemId); };
  };
  server.Reply<HeroStarUpRequest>({Hero(1, 10, 4), Items(77, 1)});
  // Hero 2 goes as a copy of the same model, 4 and 5 as other heroes, and item 501 is named with a
  // count of 0. That leaves 1, 3 and 6.
  RequestHeroStarUp(1, {{2}, {4, 5}, 501, 0}, false, award(77));
  Settle();
  EXPECT_EQ(Owned(), "1 3 6 ");
  EXPECT_EQ(server.Sent<HeroStarUpRequest>()[0].consumeBaseHeroIds, HeroIds{2});
  EXPECT_EQ(GetItemNum(501), 100);  // none was needed
  EXPECT_EQ(GetItemNum(77), 0);     // whoever shows it books it
  EXPECT_EQ(server.CountSent<HeroBooksRequest>(), 1);

  server.Reply<HeroAwakeRequest>({Hero(1, 10, 4), Items(78, 1)});
  // Here hero 3 and two of item 501 pay, so 98 remain. Awakening asks for no further books: the
  // count stays at the one from the star-up.
  RequestHeroAwake(1, 3, {{3}, {}, 501, 2}, true, award(78));
  Settle();
  EXPECT_EQ(Owned(), "1 6 ");
  EXPECT_EQ(GetItemNum(501), 98);
  EXPECT_EQ(server.Sent<HeroAwakeRequest>()[0].consumeItemCount, 2);
  EXPECT_EQ(server.CountSent<HeroBooksRequest>(), 1);
}

TEST_F(HeroGrowthTest, FragmentsAreSpentEvenWithoutAHeroInTheReply) {
  Config("ct_hero", "id,awake_star,exclusive_star\n10,6,6");
  server.Reply<HeroShardStarUpRequest>({});
  RequestHeroStarUpNew(1, {{501, 20}, {502, 5}});
  Settle();
  EXPECT_EQ(GetItemNum(501), 80);
  EXPECT_EQ(GetItemNum(502), 95);
  EXPECT_EQ(GetHeroAwakeFirstUnlockState(10), 0);
  EXPECT_EQ(server.CountSent<HeroBooksRequest>(), 1);

  // Star 6 reaches both awake_star and exclusive_star of model 10, so both first-unlock states
  // read 1. Without a hero in the reply the awakening state stayed 0.
  server.Reply<HeroShardStarUpRequest>({Hero(1, 10, 6)});
  RequestHeroStarUpNew(1, {{501, 20}, {503, 5}});  // of the second a push has taken all
  Settle();
  EXPECT_EQ(GetItemNum(501), 60);
  EXPECT_EQ(GetHeroAwakeFirstUnlockState(10), 1);
  EXPECT_EQ(GetHeroWeaponFirstUnlockState(10), 1);
}

TEST_F(HeroGrowthTest, AStageThatDoesNotRiseCostsAllTheSame) {
  // A card decides upType even when an item is given too: item alone gives 1, card alone or both
  // give 2, and neither leaves it unset.
  const struct {
    std::int64_t item, card;
    std::optional<int> upType;
  } cases[] = {{501, 0, 1}, {0, 2, 2}, {501, 3, 2}, {0, 0, {}}};
  server.Reply<HeroStageUpRequest>({.result = false});
  for (const auto& [item, card, upType] : cases) {
    // Read anew in each pass, since the passes with an item take 3 for good: 100, 97, 97, 94, 94.
    const std::int64_t held = GetItemNum(501);
    Forget();
    RequestHeroStageUp(1, item, card, false, 3, [](bool result, const Ref<Award>&) { EXPECT_FALSE(result); });
    Settle();
    const HeroStageUpRequest sent = server.Sent<HeroStageUpRequest>().back();
    EXPECT_EQ(sent.upType, upType);
    EXPECT_EQ(sent.consumeHeroId.has_value(), card != 0);
    EXPECT_EQ(sent.consumeItemId.has_value(), item != 0);
    EXPECT_EQ(held - GetItemNum(501), item != 0 ? 3 : 0);
    // The card is gone although the result was false. Where card is 0 the lookup finds nothing
    // anyway.
    EXPECT_FALSE(GetHeroDataByHeroId(card));
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_hero_stage_success), 1);
  }
}

TEST_F(HeroGrowthTest, HeroesAreTradedAndLocked) {
  server.Reply<HeroDecomposeRequest>({Items(77, 3)});
  RequestHeroDecompose({1, 2}, true, false);
  // Both trades are under way before the one Settle, so this reply and the one above must each
  // reach the request of their own type.
  server.Reply<HeroComposeRequest>({Hero(9, 30), {}});
  RequestHeroCompose({3, 4}, false, [](const auto& hero, const auto& award) {
    EXPECT_EQ(hero->heroId, 9);
    EXPECT_FALSE(award);
  });
  Settle();
  EXPECT_EQ(Owned(), "5 6 9 ");

  server.Hold<HeroLockRequest>();
  int answers = 0;
  for (const std::int64_t id : {5, 6}) RequestHeroLock(id, true, [&] { ++answers; });
  EXPECT_TRUE(host::IsBusy());
  // Hero 6 disappears while his lock request is still unanswered. His callback must run all the
  // same, and the late answer must not bring him back.
  DeleteOneHero(6);
  server.Release<HeroLockRequest>();
  Settle();
  EXPECT_FALSE(host::IsBusy());
  EXPECT_EQ(answers, 2);
  EXPECT_EQ(Owned(), "5 9 ");
  EXPECT_TRUE(GetHeroDataByHeroId(5)->isLock);

  server.Reply<HeroResetRequest>({Hero(5, 20), Items(501, 11)});
  RequestHeroReset(5);
  Settle();
  // Unlike the star-up award, the reset award is booked by the request itself: 100 + 11 = 111.
  EXPECT_EQ(GetItemNum(501), 111);
}

TEST_F(HeroGrowthTest, ARebornHeroWaitsUntilHeIsKept) {
  server.Reply<HeroRebornInfoRequest>({30, 5});
  RequestHeroRebortInfo();
  Settle();
  EXPECT_EQ(gHeroData.rebornInfo.modelId, 30);
  RequestSelectRebortTarget(40);
  // With false in front, hero 9 is held back and hero 1 stays, while the award is booked at once.
  server.Reply<HeroRebornRequest>({false, Hero(9, 40), Items(501, 1), 4});
  RequestHeroRebort(1);
  Settle();
  EXPECT_EQ(gHeroData.rebornInfo.modelId, 40);
  EXPECT_EQ(gHeroData.rebornInfo.remainTimes, 4);
  EXPECT_EQ(Owned(), "1 2 3 4 5 6 ");
  EXPECT_EQ(GetItemNum(501), 101);

  server.Reply<HeroRebornSaveRequest>({Hero(9, 40)});
  RequestSaveRebortResult(true);
  Settle();
  EXPECT_EQ(Owned(), "1 2 3 4 5 6 9 ");
  // With true in front no saving is needed: hero 1 leaves and hero 10 joins as soon as the answer
  // is in.
  server.Reply<HeroRebornRequest>({true, Hero(10, 40), {}, 3});
  RequestHeroRebort(1);
  Settle();
  EXPECT_EQ(Owned(), "2 3 4 5 6 9 10 ");
}

TEST_F(HeroGrowthTest, FragmentsWinAHero) {
  Config("ct_hero", "id,shard_exchange_1\n30,501");
  Config("ct_item", "ID,item_para2\n501,10.9");
  server.Reply<HeroListRecruitRequest>({Hero(30, 30)});
  RequestHeroListRecruit({30});
  Settle();
  EXPECT_EQ(Owned(), "1 2 3 4 5 6 30 ");
  // The price comes from item_para2 with its fraction cut off: 10.9 counts as 10, so 100 becomes
  // 90.
  EXPECT_EQ(GetItemNum(501), 90);
}

TEST_F(HeroGrowthTest, WishedHeroesAreSelected) {
  EXPECT_FALSE(RecruitIsChangHero(10));
  const auto pool = MakeRef(RecruitPoolRecord{.id = 2});
  UpdateRecruitInfo(pool);
  EXPECT_FALSE(RecruitIsChangHero(10));
  // The pool is already registered; the change is seen because the stored reference points to the
  // same record.
  pool->wish = MakeRef(RecruitWish{.wishHero = {10, 20, 30}, .getDetail = {1, 0}});
  EXPECT_TRUE(RecruitIsChangHero(10));
  // Answers are matched by position: 20 stands second and gets the 0, and 30 stands third, past
  // the end of getDetail, which counts as no.
  EXPECT_FALSE(RecruitIsChangHero(20));
  EXPECT_FALSE(RecruitIsChangHero(30));
  EXPECT_TRUE(RecruitIsChangHero(99));  // the first answer
}

// ---- What a step would give ----

struct HeroPreviewTest : GameTest {
  HeroPreviewTest() {
    Config("ct_hero",
           "id,hero_id,quality,skill1_id,skill2_id,skill3_id,skill1_unlock_level,skill2_unlock_star,"
           "skill3_unlock_star,is_awake,awake_skill,exclusive_star\n"
           "10,10,2,11,12,13,1,2,4,1,1,3\n20,20,2,11,0,0,5,0,0,1,0,-1");
    // The first column of the level, stage and star tables is the quality, 2 for both models.
    Config("ct_hero_level", "id,level,exp,skill1_level\n2,1,0,1\n2,2,100,1\n2,3,200,4");
    Config("ct_hero_stage",
           "id,stage,skill2_level,cost_res,reset_item\n2,0,0,,\n2,1,1,\"1,1000|4,5\",\"140410001,2\"\n"
           "2,2,2,\"1,2500\",\"140410001,4\"");
    Config("ct_hero_star", "id,star,skill3_level\n2,1,1\n2,3,2\n2,4,3");
    Config("ct_item",
           "ID,item_para1,item_para3\n130140001,1000,0\n130130001,300,0\n130120001,100,0\n130110001,10,0\n"
           "110120001,1000,0\n110130001,3000,0\n140410001,0,10\n140420001,5,20\n140430001,7,30");
  }
};

TEST_F(HeroPreviewTest, AResetGivesBackLevelsAndStages) {
  const auto hero = Hero(1, 10, 1, 3);
  UpdateOneHeroData(hero);
  hero->exp = 57;
  // Levels 2 and 3 cost 100 + 200, and 57 are held: 357 in all. The largest items come first: one
  // of 300, none of 100, five of 10.
  const HeroRefund levels = GetResetHeroReward(1);
  EXPECT_EQ(levels.items, (HeroItems{{130130001, 1}, {130110001, 5}}));  // 7 are lost
  EXPECT_TRUE(levels.resources.empty());

  hero->level = 1;
  hero->exp = 0;
  EXPECT_TRUE(GetResetHeroReward(1).items.empty());
  hero->stage = 2;
  // Resource 1 adds up to 1000 + 2500 = 3500, paid as one item of 3000 with 500 left over.
  // Resource 4 has no item and stays as it is. The material is that of the reached stage alone, 4
  // and not 2 + 4.
  const HeroRefund stages = GetResetHeroReward(1);
  EXPECT_EQ(stages.items, (HeroItems{{110130001, 1}, {140410001, 4}}));
  EXPECT_EQ(stages.resources, (std::map<int, std::int64_t>{{1, 500}, {4, 5}}));
  EXPECT_TRUE(GetResetHeroReward(2).items.empty());
}

TEST_F(HeroPreviewTest, DiamondsMultiplyWhatAHeroIsTakenApartFor) {
  Config("ct_hero_decompose", "id,cost_res,cost_diamond,diamond_times,reward\n3,\"2,700\",\"5,20\",3,\"88,4\"");
  UpdateOneHeroData(Hero(1, 10, 3));
  const HeroDecomposeValue plain = GetHeroDecomposeRewards(1, false), better = GetHeroDecomposeRewards(1, true);
  EXPECT_EQ(plain.items, (HeroItems{{88, 4}}));
  EXPECT_EQ(plain.costType, 2);
  EXPECT_EQ(plain.costNum, 700);
  // The reward is multiplied by diamond_times, 4 * 3 = 12. The cost type is 1, not the 5 that
  // leads cost_diamond, and stays 1 even for hero 2, who isn't owned.
  EXPECT_EQ(better.items, (HeroItems{{88, 12}}));
  EXPECT_EQ(better.costType, 1);
  EXPECT_EQ(better.costNum, 20);
  EXPECT_EQ(GetHeroDecomposeRewards(2, true).costType, 1);
}

TEST_F(HeroPreviewTest, MaterialAndGrowth) {
  for (std::int64_t id = 1; id <= 5; ++id) UpdateOneHeroData(Hero(id, id < 4 ? 10 : 20));
  GetHeroDataByHeroId(2)->isLock = true;
  // Of model 10 just hero 3 is left, as hero 1 is the one to rise and hero 2 is locked. For
  // "other" the model doesn't matter, which adds 4 and 5.
  EXPECT_EQ(GetStarUpMaterialCardNum(GetHeroDataByHeroId(1), {"self", 1}), 1);
  EXPECT_EQ(GetStarUpMaterialCardNum(GetHeroDataByHeroId(1), {"other", 1}), 3);
  EXPECT_EQ(GetStarUpMaterialCardNum(GetHeroDataByHeroId(1), {"other", 2}), 0);

  EXPECT_FALSE(GetHeroIsNurturance(1));
  GetHeroDataByHeroId(1)->star = 2;
  GetHeroDataByHeroId(2)->level = 2;
  GetHeroDataByHeroId(3)->stage = 1;
  // One raised value is enough: hero 1 has a star above his initial one, hero 2 a level, hero 3 a
  // stage.
  for (std::int64_t id = 1; id <= 5; ++id) EXPECT_EQ(GetHeroIsNurturance(id), id < 4);

  Config("ct_hero_config", "id,value\n14,6\n23,2");
  EXPECT_FALSE(GetHeroStarItem(3));
  EXPECT_EQ(GetHeroStarItem(6), 140340601);
  EXPECT_FALSE(GetHeroStarItem(7));
  EXPECT_EQ(GetHeroStageItem(8), (std::vector<std::int64_t>{140410001, 140420001}));
  EXPECT_EQ(GetHeroStageItem(4), std::vector<std::int64_t>{140410001});
}

TEST_F(HeroPreviewTest, TheSkillsOfAHero) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n20,1,1,1");
  Config("ct_hero_exclusive_weapon", "id,hero_id,level,skill1_max_lv\n1,10,1,2\n2,10,2,5");
  // Writes a skill as id:level, or as id and "a" for the awakening skill, with "!" behind a locked
  // one.
  const auto show = [](std::int64_t modelId, const Ref<HeroRecord>& hero, const HeroGrowth& growth) {
    std::string text;
    for (const HeroSkillEntry& skill : GetHeroShowSkills(GetHeroCfgById(modelId), growth, hero)) {
      text += std::to_string(skill.skillId) + (skill.isAwakeSkill ? "a" : ":" + std::to_string(skill.skillLevel)) +
              (skill.isUnlock ? " " : "! ");
    }
    return text;
  };
  const auto hero = Hero(1, 10, 3);
  UpdateOneHeroData(hero);
  EXPECT_EQ(show(10, hero, {3, 1, 0}), "11:4 12:1! 13:1! 11a! ");
  // Level 3 gives the first skill level 4, stage 2 the second level 2 and star 3 the third level
  // 2, which stays locked until star 4.
  EXPECT_EQ(show(10, hero, {3, 3, 2}), "11:4 12:2 13:2! 11a! ");
  hero->weaponLvl = 1;
  hero->awakes[4] = 1;
  // The weapon adds its skill1_max_lv: 4 + 2 at weapon level 1. Without a record, as in the next
  // check, the highest weapon level counts: 4 + 5.
  EXPECT_EQ(show(10, hero, {3, 4, 2}), "11:6 12:2 13:3 11a ");
  EXPECT_EQ(show(10, {}, {3, 4, 2}), "11:9 12:2 13:3 11a ");
  // Skills with id 0 are left out, and the first one is locked because it needs level 5.
  EXPECT_EQ(show(20, {}, {3, 4, 2}), "11:4! ");
  const auto rival = Hero(99, 10, 3);
  rival->awakes[4] = 1;
  EXPECT_EQ(show(10, rival, {3, 1, 0}), "11:4 12:1! 13:1! 11a ");
}

}  // namespace
