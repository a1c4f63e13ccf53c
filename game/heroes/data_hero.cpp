/*
 * Stores the heroes and wounds that the server sends and answers lookups by hero ID. An incoming
 * hero is first bounded, then completed from the record held under his ID, and only then stored,
 * because the second step needs the old record still in the cache. Camps, the player's hero count
 * and events follow once the store is current. Wounds are separate records under the hero's ID, so
 * removing a hero also clears his wound. Replies to the requests pass through the same update
 * functions.
 */
#include "game/heroes/data_hero.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/equip/data_equip.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/items/reward_filter.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"

HeroData gHeroData;

void ClearHeroData() { gHeroData = {}; }

namespace {

// Has to follow whatever changes the number of heroes, since the count is copied to the player and
// not read from the list.
void TellHeroNum() { DataPlayer.SetHeroNum(static_cast<int>(gHeroData.heroes.size())); }

// A model without a book is new until the books are stored.
void NoteModel(std::int64_t modelId) {
  // The second test keeps the list free of duplicates: a second hero of a new model adds nothing.
  if (gHeroData.booksCache.contains(modelId) || IsNewGetHero(modelId)) return;
  gHeroData.getNewHeroModelIdList.push_back(modelId);
  gHeroData.getNewHeroModelIdCache[modelId] = true;
}

// Changes the record in place, so it runs before the record is shared through the store. An exp of
// -5 becomes 0.
void BoundLevels(HeroRecord& hero) {
  constexpr std::int64_t kMostExp = 1'000'000'000'000;
  hero.exp = std::clamp<std::int64_t>(hero.exp, 0, kMostExp);
  for (int* level : {&hero.level, &hero.star, &hero.stage, &hero.weaponLvl}) *level = BoundLevel(*level);
  for (auto& [type, level] : hero.awakes) level = BoundLevel(level);
  for (auto& [friendship, level] : hero.friendships) level = BoundLevel(level);
}

// A hero keeps his model if the new one isn't in the tables. He also stays in his symbiosis slot, with the level and
// stage that he has there: a fresh record doesn't tell.
void KeepWhatHolds(HeroRecord& fresh) {
  const auto held = GetHeroDataByHeroId(fresh.heroId);
  if (held && !TD.getTable("ct_hero").row(fresh.modelId)) fresh.modelId = held->modelId;
  // A record that already carries the mark has its slot level and original values, and is left
  // alone.
  if (fresh.symbiosis || !IsInSymbiosisSlot(fresh.heroId)) return;
  // If the held hero wasn't marked yet, or none is held, the fresh record stands in for the
  // earlier one and its own level becomes the original.
  const HeroRecord& before = held && held->symbiosis ? *held : fresh;
  // The originals are taken before level and stage are overwritten, or the fallback would save the
  // slot's values. A hero held at level 80 with original 20 makes a fresh record of level 20 come
  // out as 80, original 20.
  fresh.originalLevel = before.originalLevel.value_or(fresh.level);
  fresh.originalStage = before.originalStage.value_or(fresh.stage);
  fresh.level = before.level;
  fresh.stage = before.stage;
  ApplySymbiosis(fresh);  // his caps may have risen
}

}  // namespace

// ---- Looking up ----

Ref<HeroRecord> GetHeroDataByHeroId(std::int64_t heroId) { return FindRecord(gHeroData.heroesCache, heroId); }

bool CheckIsWoundHero(std::int64_t heroId) { return gHeroData.woundHeroesCache.contains(heroId); }

Ref<WoundedHeroRecord> GetWoundHeroDataByHeroId(std::int64_t heroId) {
  return FindRecord(gHeroData.woundHeroesCache, heroId);
}

int GetHeroAwakeLevelByType(std::int64_t heroId, int awakeType) {
  const auto hero = GetHeroDataByHeroId(heroId);
  if (!hero) return 0;
  return FindRecord(hero->awakes, awakeType);
}

std::string GetHeroQualityName(int quality) {
  // Quality 1 is index 0, "C", and 6 is index 5, "SSS"; 0 and 7 give an empty string.
  constexpr const char* kNames[] = {"C", "B", "A", "S", "SS", "SSS"};
  return quality >= 1 && quality <= std::ssize(kNames) ? kNames[quality - 1] : "";
}

// Type 4 is kAwakeSkill, the node for the first skill; levels in the talent lines don't count.
bool GetHeroIsAwake(std::int64_t heroId) { return GetHeroAwakeLevelByType(heroId, 4) >= 1; }

bool IsNewGetHero(std::int64_t modelId) { return gHeroData.getNewHeroModelIdCache.contains(modelId); }

MaxStarHero GetMaxStarHeroData(std::int64_t modelId) {
  MaxStarHero best;
  for (const auto& hero : gHeroData.heroes) {
    // The first hero of the model is taken whatever his stars, so that one with 0 stars still sets
    // heroId. After that only more stars win: of 0, 3 and 3 the second is chosen.
    if (hero->modelId != modelId || (best.heroId && hero->star <= best.star)) continue;
    best = {hero->star, hero->heroId};
  }
  return best;
}

bool HeroIsShow(const Ref<ConfigRow>& row) {
  // The fallbacks here and in HeroIsClose are opposite: a row whose conditions give no result is
  // shown and not closed.
  return IsConditionReached(*row, "open_condition", "open_param").value_or(true);
}

bool HeroIsClose(const Ref<ConfigRow>& row) {
  return IsConditionReached(*row, "disappear_condition", "disappear_param").value_or(false);
}

// ---- Storing what the server sends ----

void UpdateHeroesData(const HeroesReply& data) {
  if (data.capacity) gHeroData.capacity = *data.capacity;
  if (!data.heroes.empty()) {
    for (const auto& hero : data.heroes) {
      BoundLevels(*hero);
      // Needs the old records, so it comes before StoreRecords replaces them.
      KeepWhatHolds(*hero);
    }
    StoreRecords(gHeroData.heroes, gHeroData.heroesCache, &HeroRecord::heroId, data.heroes);
  }
  UpdateWoundHeroList(data.wounded);
  UpdateHeroSkinList(data.skins);  // even when none was sent, because the default ones are always owned
  UpdateGarrisonHeroListData();
  TellHeroNum();
}

void UpdateOneHeroData(const Ref<HeroRecord>& hero, bool notPushEvent) {
  if (!hero) return;
  const std::int64_t heroId = hero->heroId;
  // Read before storing; afterwards the hero would always be found.
  const bool isNew = !gHeroData.heroesCache.contains(heroId);
  BoundLevels(*hero);
  KeepWhatHolds(*hero);
  StoreRecord(gHeroData.heroes, gHeroData.heroesCache, &HeroRecord::heroId, hero);
  if (isNew) {
    NoteModel(hero->modelId);
    TellHeroNum();
  }
  // notPushEvent holds back only this event. The new model, the hero count and the camps are
  // handled either way.
  if (!notPushEvent) PostEvent(EVENT_TYPE::e_event_type_hero_redpoint_upgrade);
  UpdateGarrisonHeroDataByHeroId(heroId);
}

void DeleteOneHero(std::int64_t heroId) {
  if (const auto hero = GetHeroDataByHeroId(heroId)) {
    // The equipment records point back to the hero, so they are released while his slots are still
    // at hand.
    for (const auto& [slot, equipId] : hero->equips) {
      if (const auto equip = GetEquipDataById(equipId)) equip->heroId = 0;
    }
    DropRecord(gHeroData.heroes, gHeroData.heroesCache, &HeroRecord::heroId, heroId);
    event_hero_delete_one_hero command;
    // The event carries only the ID, because the record has already left the store.
    command.m_heroId = heroId;
    PostEvent(command.Make());
    RemoveGarrisonHero(heroId);
    PostEvent(EVENT_TYPE::e_event_type_hero_redpoint_upgrade);
  }
  // Outside the condition, so a wound is cleared even when no hero with this ID is owned.
  DeleteWoundHero(heroId);
}

// The list is taken by value because the loop may be walking the store's own wounds while
// DeleteWoundHero removes from them.
void UpdateWoundHeroList(std::vector<Ref<WoundedHeroRecord>> list) {
  const double now = ExactServerSeconds();
  for (const auto& wound : list) {
    wound->startAt = ToWholeSeconds(wound->startAt);
    wound->duration = ToWholeSeconds(wound->duration);
    // A wound that started at 1000 and lasts 300 seconds is healed from 1300 on, that second
    // included.
    if (static_cast<double>(wound->startAt + wound->duration) <= now) {
      DeleteWoundHero(wound->id);
    } else {
      UpdateWoundHeroData(wound);
    }
  }
}

void UpdateWoundHeroData(const Ref<WoundedHeroRecord>& wound) {
  StoreRecord(gHeroData.woundHeroes, gHeroData.woundHeroesCache, &WoundedHeroRecord::id, wound);
  UpdateGarrisonHeroListData();
}

void DeleteWoundHero(std::int64_t heroId) {
  if (CheckIsWoundHero(heroId)) {
    DropRecord(gHeroData.woundHeroes, gHeroData.woundHeroesCache, &WoundedHeroRecord::id, heroId);
    PostEvent(EVENT_TYPE::e_event_type_hero_wound_refresh);
  }
  // Runs even if there was no wound, while the event is posted only when a record was dropped.
  UpdateGarrisonHeroListData();
}

// ---- Requests ----

void RequestSyncHeroData(std::function<void()> callback) {
  SendRequestQuietly(HeroesRequest{}, [callback](const HeroesReply* reply) {
    // An unreadable reply leaves the store untouched, and the callback runs all the same, so it
    // can't take the heroes as refreshed.
    if (reply) UpdateHeroesData(*reply);
    if (callback) callback();
  });
}

void RequestHeroData() {
  SendRequest(HeroesRequest{}, [](const HeroesReply& reply) {
    UpdateHeroesData(reply);
    PostEvent(EVENT_TYPE::e_event_type_update_hero_all_data);
  });
}

void RequestAddHeroBag(std::function<void(const Ref<Award>& award)> callback) {
  SendRequest(HeroBagRequest{}, [callback](const HeroBagReply& reply) {
    if (reply.capacity) gHeroData.capacity = *reply.capacity;
    if (callback) callback(reply.award);
  });
}

void RequestHealWoundHero(const std::vector<std::int64_t>& heroIdList, const std::vector<std::int64_t>& eliteIds,
                          std::int64_t diamondNum, std::function<void()> callback) {
  SendRequestQuietly(HeroHealRequest{heroIdList, eliteIds, diamondNum}, [callback](const HeroHealReply& reply) {
    // Clears the wounds that the reply names, not those that were asked for, so anyone the server
    // left out stays wounded here.
    for (const std::int64_t id : reply.heroId) DeleteWoundHero(id);
    for (const std::int64_t id : reply.eliteId) DelWoundedEliteArmyById(id);
    if (!reply.eliteId.empty()) PostEvent(EVENT_TYPE::e_event_type_elite_army_heal_success);
    if (callback) callback();
  });
}
