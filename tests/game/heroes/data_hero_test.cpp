/*
 * Checks the store of owned heroes: full lists, single updates, removals, wounds and the
 * conditions that show or hide a hero. Records go in through the update functions, and the tests
 * compare the stored list, its lookup cache and the exact sequence of posted events. Equipment,
 * camps and symbiosis slots refer to heroes by id, so several tests follow a change into those
 * stores as well. The fake server clock decides when wounds end and which day it is.
 */
#include "game/heroes/data_hero.h"

#include "game/common/enums.h"
#include "game/equip/data_equip.h"
#include "game/heroes/hero_camp.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr int kRedPoint = EVENT_TYPE::e_event_type_hero_redpoint_upgrade;
constexpr int kCamps = EVENT_TYPE::e_event_ctype_garrison_herodata_to_player;
constexpr int kWounds = EVENT_TYPE::e_event_type_hero_wound_refresh;

Ref<HeroRecord> Hero(std::int64_t id, std::int64_t modelId, int star = 1) {
  return MakeRef(HeroRecord{.heroId = id, .modelId = modelId, .star = star});
}

// Turns an event into a word so that a whole sequence compares as one string. An event without a
// case becomes "? " and fails the comparison instead of passing unnoticed.
const char* NameOf(int event) {
  switch (event) {
    case kRedPoint: return "red ";
    case kCamps: return "camps ";
    case kWounds: return "wounds ";
    case EVENT_TYPE::e_event_hero_delete_one_hero: return "deleted ";
    case EVENT_TYPE::e_event_remove_hero: return "removed ";
    default: return "? ";
  }
}

struct HeroStoreTest : GameTest {
  // The wound began 100 seconds ago and ends secondsLeft from now: with 60 it lasts 160 seconds in
  // total. Zero means that it ends at this very moment.
  static Ref<WoundedHeroRecord> Wound(std::int64_t id, std::int64_t secondsLeft) {
    const std::int64_t now = host::clocks.serverTime / 1000;
    return MakeRef(WoundedHeroRecord{id, now - 100, 100 + secondsLeft, 0.5});
  }
  std::string Posted() const {
    std::string text;
    for (const Event& event : EventManager.posted) text += NameOf(event.GetEvent());
    return text;
  }
  // Lists the ids in stored order and checks on the way that list and cache hold the same record
  // objects and are equally long. An update that touches just one of them fails here.
  static std::string Owned() {
    std::string text;
    for (const auto& hero : gHeroData.heroes) {
      EXPECT_EQ(hero, GetHeroDataByHeroId(hero->heroId));
      text += std::to_string(hero->heroId) + " ";
    }
    EXPECT_EQ(gHeroData.heroes.size(), gHeroData.heroesCache.size());
    return text;
  }
};

TEST_F(HeroStoreTest, AFullListReplacesTheHeroesAndNothingElse) {
  UpdateHeroesData({.capacity = 50, .heroes = {Hero(3, 30), Hero(1, 10), Hero(2, 10)}, .wounded = {Wound(1, 60)}});
  EXPECT_EQ(Owned(), "3 1 2 ");
  EXPECT_EQ(DataPlayer.heroNum, 3);
  DataPlayer.heroNum = 0;
  // An answer without heroes doesn't empty the store, yet the player's hero count is worked out
  // again from what is held.
  UpdateHeroesData({});
  EXPECT_EQ(Owned(), "3 1 2 ");
  EXPECT_EQ(DataPlayer.heroNum, 3);

  // A list with heroes replaces the old one, so 1 and 3 go. Capacity 50 and the wound of hero 1
  // stay, because this answer carries neither.
  UpdateHeroesData({.heroes = {Hero(2, 10)}});
  EXPECT_EQ(Owned(), "2 ");
  EXPECT_FALSE(GetHeroDataByHeroId(1));
  EXPECT_EQ(gHeroData.capacity, 50);
  EXPECT_TRUE(CheckIsWoundHero(1));
  EXPECT_FALSE(IsNewGetHero(10));
  EXPECT_EQ(Posted(), "");
}

TEST_F(HeroStoreTest, OneHeroIsAddedOrTakesHisPlace) {
  UpdateHeroesData({.heroes = {Hero(1, 10), Hero(2, 20)}});
  gHeroData.booksCache[30] = MakeRef<HeroBookRecord>();
  UpdateOneHeroData(Hero(3, 30));
  UpdateOneHeroData(Hero(4, 40));
  EXPECT_EQ(Posted(), "red camps red camps ");
  // A second hero of model 40 raises the count to 5 but doesn't enter the model among the new ones
  // twice.
  UpdateOneHeroData(Hero(5, 40));
  EXPECT_EQ(DataPlayer.heroNum, 5);
  EXPECT_EQ(gHeroData.getNewHeroModelIdList, std::vector<std::int64_t>{40});  // 30 has a book
  EXPECT_TRUE(IsNewGetHero(40));

  Forget();
  const auto grown = Hero(1, 10, 4);
  // The new record takes the old one's position in the list. Only the camps are told, since no
  // hero was added.
  UpdateOneHeroData(grown, true);
  EXPECT_EQ(GetHeroDataByHeroId(1), grown);
  EXPECT_EQ(Owned(), "1 2 3 4 5 ");
  EXPECT_EQ(Posted(), "camps ");
  EXPECT_FALSE(IsNewGetHero(10));
  // Passing the held record, or an empty reference, must neither duplicate nor lose a hero.
  UpdateOneHeroData(gHeroData.heroes[0]);  // the held record itself
  UpdateOneHeroData({});
  EXPECT_EQ(Owned(), "1 2 3 4 5 ");
}

TEST_F(HeroStoreTest, AFreshRecordLeavesItsHeroInHisSymbiosisSlot) {
  UpdateHeroesData({.heroes = {Hero(1, 10), Hero(2, 10)}});
  gHeroData.symbiosisInfo.slots = {MakeRef(SymbiosisSlotRecord{.slot = 1, .heroId = 1})};
  const auto slotted = GetHeroDataByHeroId(1);
  // These values exist only in the local record. While a slot names hero 1, the flag, the raised
  // level 20 and the original level 4 must survive a fresh record, whereas the star comes from the
  // fresh one.
  slotted->symbiosis = true;
  slotted->originalLevel = 4;
  slotted->level = 20;
  // Both ways in, the full list and the single update, have to carry the slot's values over.
  for (const bool isList : {true, false}) {
    const auto fresh = Hero(1, 10);
    fresh->star = 3;
    isList ? UpdateHeroesData({.heroes = {fresh, Hero(2, 10)}}) : UpdateOneHeroData(fresh);
    const auto hero = GetHeroDataByHeroId(1);
    EXPECT_TRUE(hero->symbiosis);
    EXPECT_EQ(hero->level, 20);
    EXPECT_EQ(hero->originalLevel, 4);
    EXPECT_EQ(hero->star, 3);
  }
  EXPECT_FALSE(GetHeroDataByHeroId(2)->symbiosis);
  gHeroData.symbiosisInfo.slots.clear();  // he has left it, though no answer said so
  UpdateOneHeroData(Hero(1, 10));
  EXPECT_FALSE(GetHeroDataByHeroId(1)->symbiosis);
}

TEST_F(HeroStoreTest, AHeroWhoGoesLeavesNothingBehind) {
  const auto leaving = Hero(1, 10);
  // Slot 1 is empty and piece 99 has no record; the removal has to cope with both while it frees
  // pieces 71 and 72.
  leaving->equips = {{1, 0}, {2, 71}, {5, 72}, {6, 99}};
  UpdateHeroesData({.heroes = {leaving, Hero(2, 20)}, .wounded = {Wound(1, 60)}});
  for (const std::int64_t id : {71, 72, 73}) {
    gEquipData.equipsCache[id] = MakeRef(HeroEquipRecord{.id = id, .heroId = id == 73 ? 2 : 1});
  }
  GetPlayerGarrisonHeroList({MakeRef(HeroCampRecord{.bid = 11, .attackHeroId = 1, .defenseHeroId = 2})});
  Forget();
  DeleteOneHero(1);
  // The order is part of the check, as is the wound event, which comes because hero 1 was wounded.
  EXPECT_EQ(Posted(), "deleted camps removed red wounds ");
  EXPECT_EQ(EventManager.posted[0].As<event_hero_delete_one_hero>()->m_heroId, 1);
  EXPECT_EQ(Owned(), "2 ");
  EXPECT_FALSE(CheckIsWoundHero(1));
  EXPECT_EQ(GetEquipDataById(71)->heroId + GetEquipDataById(72)->heroId, 0);
  EXPECT_EQ(GetEquipDataById(73)->heroId, 2);
  EXPECT_EQ(gPlayerData.garrisonListCache[11]->attackHeroId, 0);

  Forget();
  // A hero who is already gone causes no events at all.
  DeleteOneHero(1);
  EXPECT_EQ(Posted(), "");
}

TEST_F(HeroStoreTest, HealedHeroesAreClearedAway) {
  UpdateWoundHeroList({Wound(1, 1), Wound(2, 1), Wound(3, 60), Wound(4, 0)});  // the last one is healed this moment
  EXPECT_EQ(gHeroData.woundHeroes.size(), 3u);
  EXPECT_EQ(Posted(), "");
  // After one second wounds 1 and 2 have run out, but a query still finds them: time alone clears
  // nothing, the next list update does.
  host::clocks.serverTime += 1000;
  EXPECT_TRUE(CheckIsWoundHero(1));
  // The store's own list is passed in, so the update must not lose entries while it rewrites that
  // list. One event follows for each of the two healed heroes.
  UpdateWoundHeroList(gHeroData.woundHeroes);
  ASSERT_EQ(gHeroData.woundHeroes.size(), 1u);
  EXPECT_EQ(gHeroData.woundHeroes[0], GetWoundHeroDataByHeroId(3));
  EXPECT_EQ(Posted(), "wounds wounds ");

  // A camp's record follows.
  UpdateOneHeroData(Hero(3, 30));
  GetPlayerGarrisonHeroList({MakeRef(HeroCampRecord{.bid = 11, .defenseHeroId = 3})});
  EXPECT_EQ(gPlayerData.garrisonListCache[11]->defenseHeroData.hpPercent, 0.5);
  DeleteWoundHero(3);
  EXPECT_EQ(gPlayerData.garrisonListCache[11]->defenseHeroData.hpPercent, 1);
}

TEST_F(HeroStoreTest, TheFirstOfTheHighestStarsCounts) {
  // Heroes 3 and 4 tie at five stars and the earlier one wins; hero 2 has nine but another model.
  // Hero 5 has no stars and must still be found, so zero stars can't stand for "none owned".
  UpdateHeroesData({.heroes = {Hero(1, 10, 3), Hero(2, 20, 9), Hero(3, 10, 5), Hero(4, 10, 5), Hero(5, 30, 0)}});
  EXPECT_EQ(GetMaxStarHeroData(10).star, 5);
  EXPECT_EQ(GetMaxStarHeroData(10).heroId, 3);
  EXPECT_EQ(GetMaxStarHeroData(30).heroId, 5);
  EXPECT_EQ(GetMaxStarHeroData(40).star, 0);
  EXPECT_FALSE(GetMaxStarHeroData(40).heroId);
}

TEST_F(HeroStoreTest, HeroesComeAndGoByTheirConditions) {
  constexpr std::int64_t kMidnight = 20'000 * kDay;  // 4 October 2024
  // The zone is five and a half hours ahead of UTC. The player was created on 2 October at
  // 23:59:59 UTC, which is already 3 October locally. That 4 October counts as the third day shows
  // that UTC dates are used.
  host::SetTimeZone("IST-5:30");
  host::clocks.serverTime = kMidnight * 1000;
  gPlayerData.createTime = (kMidnight - 86'401) * 1000;  // two dates ago
  gPlayerData.zoneDay = 5;
  DataPlayer.level = 12;
  const struct {
    const char *condition, *param;
    bool isReached;
  } cases[] = {
      {"1", "5", true},   {"1", "6", false}, {"2", "3", true},          {"2", "4", false},         {"4", "12", true},
      {"4", "13", false}, {"5", "1", false}, {"99", "2024-10-4", true}, {"99", "2024-10-5", false}};
  // Both the opening and the closing cells get the same condition, so the two answers must agree.
  // Limits are inclusive: level 12 meets "12" but not "13".
  for (const auto& [condition, param, isReached] : cases) {
    SCOPED_TRACE(std::string(condition) + " " + param);
    TD.Reset(false);
    const std::string cells = std::string(condition) + "," + param;
    Config("ct_hero", "id,open_condition,open_param,disappear_condition,disappear_param\n1," + cells + "," + cells);
    EXPECT_EQ(HeroIsShow(TD.getTable("ct_hero").row(1)), isReached);
    EXPECT_EQ(HeroIsClose(TD.getTable("ct_hero").row(1)), isReached);
  }
  // No condition of heroes: neither hides one.
  Config("ct_dropbag", "id,open_condition,open_param,disappear_condition,disappear_param\n1,,,,\n2,3,1,3,0\n3,8,9,8,0");
  // Empty or unhandled conditions leave a row shown and open, whatever the parameter says.
  for (const auto& row : TD.getTable("ct_dropbag").m_rows) {
    EXPECT_TRUE(HeroIsShow(row)) << row->intValue("id");
    EXPECT_FALSE(HeroIsClose(row)) << row->intValue("id");
  }
}

TEST_F(HeroStoreTest, AFreshListIsAnnounced) {
  // The camp names hero 7 before any record of him exists; the list that arrives later has to fill
  // in his level there.
  UpdateGarrisonHeroData(3, 1, 7);
  const Ref<HeroRecord> hero = Hero(7, 70);
  hero->level = 9;
  server.Reply<HeroesRequest>({.capacity = 60, .heroes = {hero}});
  RequestHeroData();
  Settle();
  EXPECT_EQ(Owned(), "7 ");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_update_hero_all_data), 1);
  EXPECT_EQ(gPlayerData.garrisonListCache.at(3)->attackHeroData.heroLv, 9);  // he stands in a camp
}

}  // namespace
