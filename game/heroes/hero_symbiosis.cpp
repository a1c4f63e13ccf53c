/*
 * Keeps the symbiosis slots and the heroes in them in step with the server. The slots live in
 * gHeroData twice, as a list in symbiosisInfo and by number in symbiosisCache, and both must
 * change together. Replies to requests change a single slot and its hero, while a push replaces
 * the whole info and goes through all heroes. The two can arrive in either order, so a hero's own
 * level and stage must be saved before shared ones overwrite them.
 */
#include "game/heroes/hero_symbiosis.h"

#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/record_list.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/network.h"

namespace {

// Must run whenever symbiosisInfo is replaced as a whole. Clearing first drops slots that are no
// longer in the list.
void IndexSlots() {
  gHeroData.symbiosisCache.clear();
  for (const auto& slot : gHeroData.symbiosisInfo.slots) gHeroData.symbiosisCache[slot->slot] = slot;
}

bool IsListed(const Ref<SymbiosisSlotRecord>& slot) { return slot && gHeroData.symbiosisCache.contains(slot->slot); }

void StoreSlot(const Ref<SymbiosisSlotRecord>& slot) {
  StoreRecord(gHeroData.symbiosisInfo.slots, gHeroData.symbiosisCache, &SymbiosisSlotRecord::slot, slot);
}

// Also called for heroes who never were in a slot: they have no originalLevel and keep level and
// stage. If only the original stage is missing, the present stage stays.
void EndSymbiosis(HeroRecord& hero) {
  hero.symbiosis = false;
  if (!hero.originalLevel) return;
  hero.level = *hero.originalLevel;
  hero.stage = hero.originalStage.value_or(hero.stage);
}

template <class Request>
void SendForSlot(const Request& request, std::function<void(const Ref<SymbiosisSlotRecord>& slot)> store,
                 std::function<void()> callback) {
  // The slot is stored before the callback runs, so the callback sees the new state. It also runs
  // when the reply carries no slot.
  SendRequestQuietly(request, [store = std::move(store), callback](const SymbiosisSlotReply& reply) {
    if (reply.slot) store(reply.slot);
    if (callback) callback();
  });
}

}  // namespace

bool IsInSymbiosisSlot(std::int64_t heroId) {
  return std::ranges::any_of(gHeroData.symbiosisInfo.slots, [=](const auto& slot) { return slot->heroId == heroId; });
}

// Overwrites level and stage without saving them, so the caller has to do that first. The hero is
// marked even if his model or the shared level is missing.
void ApplySymbiosis(HeroRecord& hero) {
  hero.symbiosis = true;
  const auto model = GetHeroCfgById(hero.modelId);
  if (!model) return;
  const int quality = model->int32Value("quality");
  const SymbiosisInfoRecord& info = gHeroData.symbiosisInfo;
  if (!info.level) return;
  // The cap of his quality wins over the shared level: with 120 shared and a cap of 100 he gets
  // 100.
  hero.level = std::min(GetHeroMaxLevel(quality), BoundLevel(*info.level));
  hero.stage = std::min(GetHeroMaxStage(quality), BoundLevel(info.stage.value_or(0)));
}

Ref<SymbiosisSlotRecord> GetHeroSymbiosisSlotInfoById(int slot) { return FindRecord(gHeroData.symbiosisCache, slot); }
const std::vector<std::int64_t>& GetHeroSymbiosisHeroIdList() { return gHeroData.symbiosisInfo.heroId; }

void RequestHeroSymbiosisInfo(std::function<void()> callback) {
  SendRequestQuietly(SymbiosisInfoRequest{}, [callback](const SymbiosisInfoRecord& reply) {
    gHeroData.symbiosisInfo = reply;
    // The index has to be rebuilt before the callback and the event, whose receivers may look up
    // slots by number.
    IndexSlots();
    if (callback) callback();
    PostEvent(EVENT_TYPE::e_event_type_hero_request_symbiosis_info_success);
  });
}

void RequestUnlockSymbiosisSlot(int slot, std::function<void()> callback) {
  // Stored without the IsListed check of the other requests, because a slot just unlocked isn't in
  // the cache yet.
  SendForSlot(SymbiosisUnlockRequest{slot}, StoreSlot, std::move(callback));
}

void RequestHeroSymbiosisSlotUp(int slot, std::int64_t heroId, std::function<void()> callback) {
  const auto sent = GetHeroDataByHeroId(heroId);
  // Copies the whole record at sending time; a mere reference would show the changed level once a
  // push has been applied.
  const auto store = [heroId, before = sent ? *sent : HeroRecord()](const Ref<SymbiosisSlotRecord>& record) {
    if (!IsListed(record)) return;
    StoreSlot(record);
    const auto hero = GetHeroDataByHeroId(heroId);
    if (!hero) return;
    // Say he is level 80 and the push has already raised him to 120. He is then marked, so 80 is
    // taken from the copy and not 120 from the record. If the copy was marked too, he was in
    // symbiosis before, and his saved values stay untouched.
    const HeroRecord& own = hero->symbiosis ? before : *hero;  // the push may have come first
    if (!own.symbiosis) {
      hero->originalLevel = own.level;
      hero->originalStage = own.stage;
    }
    ApplySymbiosis(*hero);
  };
  SendForSlot(SymbiosisSlotUpRequest{slot, heroId}, store, std::move(callback));
}

void RequestHeroSymbiosisSlotDown(int slot, std::function<void()> callback) {
  const auto store = [](const Ref<SymbiosisSlotRecord>& record) {
    if (!IsListed(record)) return;
    // Has to come before StoreSlot: the hero who leaves is read from the old slot record, which
    // the reply then replaces.
    if (const auto hero = GetHeroDataByHeroId(GetHeroSymbiosisSlotInfoById(record->slot)->heroId)) EndSymbiosis(*hero);
    StoreSlot(record);
  };
  SendForSlot(SymbiosisSlotDownRequest{slot}, store, std::move(callback));
}

void RequestHeroSymbiosisSlotSpeed(int slot, bool useDiamond, const std::vector<ItemRecord>& items,
                                   std::function<void()> callback) {
  const auto store = [](const Ref<SymbiosisSlotRecord>& record) {
    if (!IsListed(record)) return;
    StoreSlot(record);
    PostEvent(EVENT_TYPE::e_event_type_hero_symbiosis_slot_speed_success);
  };
  SendForSlot(SymbiosisSpeedRequest{slot, useDiamond, items}, store, std::move(callback));
}

void MergeSymbiosisPush(std::string_view data) {
  // Merged into a copy, so data that can't be read leaves the present info in place.
  SymbiosisPush info{gHeroData.symbiosisInfo};
  if (!MessageCodec::Merge(data, info)) return;
  gHeroData.symbiosisInfo = std::move(info);
  IndexSlots();
  // Runs after the new info is stored, since IsInSymbiosisSlot reads the slots from there.
  for (const auto& hero : gHeroData.heroes) {
    if (IsInSymbiosisSlot(hero->heroId)) {
      ApplySymbiosis(*hero);
    } else {
      EndSymbiosis(*hero);
    }
  }
}
