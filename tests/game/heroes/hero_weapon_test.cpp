/*
 * Checks what an exclusive weapon gives a hero, when its red point shows and how fragments pay for
 * its next level. The fixture's small tables describe one hero with a weapon of three levels and
 * one hero without. The upgrade tests put a hero and a fragment count into the global data, send
 * the request, and compare the items, the weapon level and the open windows once the server's
 * answer has been handled.
 */
#include "game/heroes/hero_weapon.h"

#include "game/common/enums.h"
#include "game/heroes/hero_messages.h"
#include "game/icons/hero_icons.h"
#include "game/items/items.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// Fragments of hero 1001 itself, and those that can fill up what is missing of them.
constexpr std::int64_t kOwn = 501, kUniversal = 502;

struct HeroWeaponTest : GameTest {
  HeroWeaponTest() {
    Config("ct_function_unlock", "ID,open,unlock,unlock_para\n20,1,1,1");
    Config("ct_item", "ID,access,apear_level,recommend\n501,1,1,0\n502,1,1,0");
    Config("ct_hero",
           "id,skill1_id,awake_star,exclusive_star,exclusive_shard1,exclusive_shard2\n"
           "1001,71,6,5,501,502\n1002,72,6,-1,0,0");
    // The levels stand in the order 3, 1, 2, so a lookup has to go by the level column and not by
    // the row's place.
    Config("ct_hero_exclusive_weapon",
           "id,hero_id,level,upgrade_num,attribute_type,attribute_value,skill,skill1_max_lv,res_ui\n"
           "3,1001,3,10,\"1093,0|1094,0|1093,0\",30|4|5,81|82,5,c.png\n"
           "1,1001,1,10,\"1093,0\",10,81,0,a.png\n2,1001,2,10,\"1094,0\",2,81,2,b.png");
    Config("ct_hero_skill_level", "id,level,hp_addition,atk_addition\n81,1,10,3\n82,1,2.5,0\n82,2,90,90");
    DataPlayer.id = 77;
  }
  // Puts a new record in place of hero 1001's old one, so the star and weapon level of an earlier
  // case don't carry over.
  static Ref<HeroRecord> Own(int star, int weaponLvl) {
    const auto hero = MakeRef(HeroRecord{.heroId = 1001, .modelId = 1001, .star = star, .weaponLvl = weaponLvl});
    UpdateOneHeroData(hero);
    return hero;
  }
  // ModifyItemNum takes a difference, so the wanted count is reached from whatever is held now:
  // from 3 to 10 it adds 7.
  static void Hold(std::int64_t own, std::int64_t universal) {
    for (const auto& [item, count] : {std::pair(kOwn, own), std::pair(kUniversal, universal)}) {
      const std::int64_t diff = count - GetItemNum(item);
      if (diff != 0) ModifyItemNum(item, diff);
    }
  }
};

TEST_F(HeroWeaponTest, WhatALevelGives) {
  // Level 3 names attribute 1093 twice, and its values are added: 30 + 5 = 35.
  EXPECT_EQ(GetHeroWeaponAddAttr(1001, 3, 1093), 35);
  // Level 2 names only 1094. The 10 that level 1 gives to 1093 isn't carried over, as a level's
  // row stands for itself.
  EXPECT_EQ(GetHeroWeaponAddAttr(1001, 2, 1093), 0);
  // Skills 81 and 82 add 10 + 2.5 = 12.5 percent at their first level. Of 100.9 that is 12.6125,
  // which is cut to 12 unless the last argument asks for the fraction.
  EXPECT_EQ(GetHeroWeaponSkillAdd(100.9, 1001, 3, "hp"), 12);
  EXPECT_EQ(GetHeroWeaponSkillAdd(200, 1001, 3, "atk", true), 6);
  EXPECT_NEAR(GetHeroWeaponSkillAdd(100.9, 1001, 3, "hp", true), 12.6125, 1e-9);
  EXPECT_EQ(GetHeroWeaponUpSkill(71, 1001, 3), 5);
  EXPECT_EQ(GetHeroWeaponUpSkill(72, 1001, 3), 0);  // only the first skill
  // Skill 82 first appears in the row of level 3; skill 83 appears in none, which gives 0.
  EXPECT_EQ(GetHeroWeaponUnlockSkill(82, 1001), 3);
  EXPECT_EQ(GetHeroWeaponUnlockSkill(83, 1001), 0);
  EXPECT_EQ(GetHeroWeaponRes(2, 1001, "res_ui", "skin.png"), "b.png");
  // Neither level has a row, so the numbers fall to 0 and the picture to the one passed in.
  for (const int none : {0, 4}) {
    EXPECT_EQ(GetHeroWeaponAddAttr(1001, none, 1093), 0);
    EXPECT_EQ(GetHeroWeaponSkillAdd(100, 1001, none, "hp"), 0);
    EXPECT_EQ(GetHeroWeaponUpSkill(71, 1001, none), 0);
    EXPECT_EQ(GetHeroWeaponRes(none, 1001, "res_ui", "skin.png"), "skin.png");
  }
}

TEST_F(HeroWeaponTest, WhoHasOne) {
  EXPECT_TRUE(IsHeroWeapon(1001, 5));
  EXPECT_FALSE(IsHeroWeapon(1001, 4));
  EXPECT_FALSE(IsHeroWeapon(1001, {}));
  // Hero 1002 has an exclusive_star of -1 and hero 1003 isn't configured, so even 20 stars give
  // them no weapon.
  for (const std::int64_t none : {1002, 1003}) {
    EXPECT_FALSE(IsHeroWeapon(none, 20));
    EXPECT_FALSE(IsHeroWeapon2(none));
  }
  // Dropping the tables takes the function's unlock row away. The hero's row is loaded again, so a
  // missing hero can't be the reason for the answer.
  TD.Reset(false);
  Config("ct_hero", "id,exclusive_star\n1001,5");
  EXPECT_FALSE(IsHeroWeapon2(1001));  // the function is closed
}

TEST_F(HeroWeaponTest, TheRedPointKnowsWhatIsNewAndWhatCanBePaid) {
  // The unlock at level 0 counts the hero's own fragments alone, so 5 and 50 aren't enough. From
  // level 2 both kinds count: 5 + 5 reaches the 10 needed, 5 + 4 doesn't. Level 3 is the last one.
  const struct {
    int star, weaponLvl, own, universal;
    bool isRed;
  } cases[] = {{5, 0, 5, 50, false}, {5, 0, 10, 0, true}, {4, 0, 10, 0, false}, {5, 2, 5, 5, true},
               {5, 2, 5, 4, false},  {5, 2, 0, 10, true}, {5, 3, 99, 99, false}};
  EXPECT_FALSE(IsShowHeroWeaponRed(1001));  // not owned
  for (const auto& [star, weaponLvl, own, universal, isRed] : cases) {
    Own(star, weaponLvl);
    Hold(own, universal);
    EXPECT_EQ(IsShowHeroWeaponRed(1001), isRed) << star << " " << weaponLvl << " " << own << " " << universal;
  }
  // The state is set when the star equals exclusive_star, here 5, and neither below nor above it.
  for (const int star : {4, 6}) UpdatetHeroWeaponFirstUnlockState(1001, star);
  EXPECT_EQ(GetHeroWeaponFirstUnlockState(1001), 0);
  UpdatetHeroWeaponFirstUnlockState(1001, 5);
  EXPECT_EQ(PreferencesStore.getIntegerForKey("Hero_weapon_unlock_first77_1001"), 1);
  // The last case left the weapon at its top level, so this red point comes from the first-unlock
  // state of 1. A state of 2 puts it out.
  EXPECT_TRUE(IsShowHeroWeaponRed(1001));
  PreferencesStore.setIntegerForKey(GetHeroWeaponFirstUnlockKey(1001), 2);
  EXPECT_FALSE(IsShowHeroWeaponRed(1001));
  UpdatetHeroAwakeFirstUnlockState(1001, 6);
  EXPECT_EQ(PreferencesStore.getIntegerForKey("Hero_awake_unlock_first77_1001"), 1);
}

TEST_F(HeroWeaponTest, FragmentsPayForTheNextLevel) {
  using Items = std::map<std::int64_t, std::int64_t>;
  // Type 1 pays with own fragments alone. Type 2 uses own ones first and fills up with universal
  // ones, 3 + 7 = 10, but leaves the own ones untouched when there are 12 of them.
  const struct {
    int upType, own, universal;
    Items spent;  // empty: the ways to get more open
  } cases[] = {
      {1, 9, 50, {}}, {1, 10, 0, {{kOwn, 10}}},       {2, 3, 7, {{kOwn, 3}, {kUniversal, 7}}}, {2, 3, 6, {}},
      {2, 0, 9, {}},  {2, 0, 10, {{kUniversal, 10}}}, {2, 12, 10, {{kUniversal, 10}}},
  };
  server.Reply<HeroWeaponUpRequest>({2});
  for (const auto& [upType, own, universal, spent] : cases) {
    SCOPED_TRACE(std::to_string(upType) + " " + std::to_string(own) + " " + std::to_string(universal));
    const auto hero = Own(5, 1);
    Hold(own, universal);
    // Forgets the requests of the case before, so that sent holds at most the one of this case.
    Forget();
    RequestHeroWeaponUp(hero, upType);
    Settle();
    const auto sent = server.Sent<HeroWeaponUpRequest>();
    ASSERT_EQ(sent.size(), spent.empty() ? 0u : 1u);
    EXPECT_EQ(IsOpen("source_jump"), spent.empty());
    if (spent.empty()) {
      Window("source_jump")->GoBack();
      continue;
    }
    EXPECT_EQ(sent[0].useItems, spent);
    EXPECT_EQ(GetItemNum(kOwn) + GetItemNum(kUniversal), own + universal - 10);
    EXPECT_EQ(GetHeroDataByHeroId(1001)->weaponLvl, 2);
    EXPECT_FALSE(IsOpen("hero_weapon_up"));
  }
}

TEST_F(HeroWeaponTest, TheLevelCountsThoughAPushHasTakenTheFragments) {
  server.Reply<HeroWeaponUpRequest>({2});
  const auto hero = Own(5, 1);
  Hold(10, 0);
  RequestHeroWeaponUp(hero, 1);
  // The count drops to 0 after the request and before its answer, which must not make the upgrade
  // fail.
  UpdateOneItem(MakeRef(ItemRecord{kOwn, 0}));
  Settle();
  EXPECT_EQ(hero->weaponLvl, 2);
}

TEST_F(HeroWeaponTest, AnUnlockedWeaponIsCelebratedAndSeenInTheCity) {
  const auto hero = Own(5, 0);
  Hold(20, 0);
  // Puts the hero into building 11, the one whose picture has to change with the weapon.
  GetPlayerGarrisonHeroList({MakeRef(HeroCampRecord{.bid = 11, .defenseHeroId = 1001})});
  std::int64_t redrawn = 0;
  EventManager.Listen(EVENT_TYPE::e_event_change_hero, [&](const Event& event) {
    const auto* command = event.As<event_change_hero>();
    redrawn = command->buildId;
    EXPECT_EQ(command->m_heroData.weaponLvl, 1);
  });
  server.Refuse<HeroWeaponUpRequest>();
  RequestHeroWeaponUp(hero, 1);
  Settle();
  server.Reply<HeroWeaponUpRequest>({});  // without a new level nothing was bought
  RequestHeroWeaponUp(hero, 1);
  Settle();
  EXPECT_EQ(GetItemNum(kOwn), 20);
  EXPECT_EQ(hero->weaponLvl, 0);

  server.Reply<HeroWeaponUpRequest>({1});
  RequestHeroWeaponUp(hero, 1);
  Settle();
  EXPECT_EQ(GetItemNum(kOwn), 10);
  EXPECT_TRUE(IsOpen("hero_weapon_up"));
  EXPECT_EQ(redrawn, 11);
  // One event after three requests: the refused one and the one without a level posted none.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_update_hero_weapon_up), 1);
}

TEST_F(HeroWeaponTest, TheBadgeChangesEveryFiftyLevels) {
  const auto badge = Node::createNodeFromFile("badge.ani");
  const auto picture = [&](int level) {
    UpdateWeaponIcon(level, badge);
    // Takes the one character before a four-character ending such as .png.
    const std::string file = badge->At("icon")->getTextureName();
    return badge->isVisible() ? file.substr(file.size() - 5, 1) : "";
  };
  EXPECT_EQ(picture(50), "1");
  EXPECT_EQ(picture(51), "2");
  EXPECT_EQ(picture(0), "");
}

}  // namespace
