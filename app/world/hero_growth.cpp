// The sample player's heroes grow here. The price is paid from the sample bag; when it can't be paid, nothing changes.
#include "game/heroes/hero_growth.h"

#include <algorithm>
#include <utility>

#include "app/world.h"
#include "app/world/commanders.h"
#include "app/world/elite_army.h"
#include "app/world/equipment.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "app/world/people.h"
#include "app/world/tasks.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/heroes/embattle_messages.h"
#include "game/heroes/friendships.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/player/config_models.h"
#include "game/player/player_pushes.h"
#include "game/player/resources.h"
#include "game/slg/heal_cost.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/data/player.h"

// The lineups for attack and defence. A save request replaces one of them as a whole.
FormationsReply sampleArenaFormations;

namespace {

using namespace RESOURCE_CODE;

// An unknown model has quality 0.
int GetQuality(const HeroRecord& hero) {
  const auto model = GetHeroCfgById(hero.modelId);
  return model ? model->int32Value("quality") : 0;
}

std::vector<ItemCount> ToCost(const HeroItems& items) {
  std::vector<ItemCount> cost;
  for (const auto& [item, count] : items) cost.push_back({item, count});
  return cost;
}

// What was spent on raising heroes comes back.
Ref<Award> GiveBack(const HeroRefund& refund) {
  Award award;
  for (const auto& [item, count] : refund.items) award.items.push_back({item, count});
  for (const auto& [code, count] : refund.resources) {
    // Awards number the resources one lower than refunds do: code 3 in a refund is 2 in the award.
    if (count > 0) award.resources.push_back({code - 1, count});
  }
  return GiveSampleAward(std::move(award));
}
Ref<Award> GiveBack(const HeroItems& items) { return GiveBack(HeroRefund{items, {}}); }

// An empty list passes, so whoever needs at least one hero has to check that separately, as
// Compose and AwakenWithCards do.
bool AreOwned(const HeroIds& heroIds) {
  return std::ranges::all_of(heroIds, [](std::int64_t id) { return static_cast<bool>(FindSampleHero(id)); });
}

// ---- Symbiosis: heroes in its slots are as strong as the player's fifth strongest ----

SymbiosisInfoRecord symbiosis;
std::string toldSymbiosis;  // as the game knows it

// As far as his quality allows.
void RaiseInSlot(HeroRecord& hero) {
  // The shared level is set as it is, up to the cap of his quality: with a shared level of 140 and
  // a cap of 100 he gets 100. While no shared value is known, he keeps his own.
  hero.level = std::min(GetHeroMaxLevel(GetQuality(hero)), symbiosis.level.value_or(hero.level));
  hero.stage = std::min(GetHeroMaxStage(GetQuality(hero)), symbiosis.stage.value_or(hero.stage));
}

void ChooseSources() {
  std::vector<Ref<HeroRecord>> heroes;
  for (const auto& hero : sampleHeroes.heroes) {
    // Heroes in slots are left out, or their borrowed levels would feed back into the shared one.
    if (!hero->symbiosis) heroes.push_back(hero);
  }
  // A stable sort keeps equals in the order of the bag, so the same heroes are chosen again as
  // long as nothing has changed.
  std::ranges::stable_sort(heroes, std::greater(), [](const auto& hero) { return hero->level; });
  heroes.resize(std::min<std::size_t>(heroes.size(), 5));
  symbiosis.heroId.clear();
  // The last of the chosen is the weakest. Levels 90, 80, 70, 60, 50 and 40 give 50; with fewer
  // than five heroes the lowest of them counts, and with none it is 1.
  symbiosis.level = heroes.empty() ? 1 : heroes.back()->level;
  symbiosis.stage = 0;
  for (const auto& hero : heroes) symbiosis.heroId.push_back(hero->heroId);
  if (!heroes.empty()) {
    // The stage is the lowest among the chosen, who were picked by level alone, so it may belong
    // to another hero than the level does.
    symbiosis.stage = (*std::ranges::min_element(heroes, {}, [](const auto& hero) { return hero->stage; }))->stage;
  }
  // A book may have raised their caps.
  for (const auto& hero : sampleHeroes.heroes) {
    if (hero->symbiosis) RaiseInSlot(*hero);
  }
}

Ref<SymbiosisSlotRecord> FindSlot(int slot) {
  const auto found = std::ranges::find(symbiosis.slots, slot, [](const auto& record) { return record->slot; });
  return found == symbiosis.slots.end() ? Ref<SymbiosisSlotRecord>() : *found;
}

// Whoever leaves a slot is himself again, and the slot rests for a while.
void LeaveSlot(SymbiosisSlotRecord& slot) {
  // The slot is emptied and rests even when its hero can't be found any more.
  if (const auto hero = FindSampleHero(slot.heroId)) {
    hero->symbiosis = false;
    hero->level = hero->originalLevel.value_or(hero->level);
    hero->stage = hero->originalStage.value_or(hero->stage);
  }
  slot.heroId = 0;
  // The setting is in minutes and the end in milliseconds: 30 becomes 1'800'000. Without a setting
  // the rest ends at once.
  slot.endTime =
      host::clocks.serverTime + ToWholeNumber(GetHeroCommonCfg(HeroCfg::kSymbiosisRest)).value_or(0) * 60'000;
}

void TakeOutOfSlots(const HeroIds& heroIds) {
  for (const auto& slot : symbiosis.slots) {
    // An empty slot has hero 0 and is passed over, so its rest doesn't start again.
    if (slot->heroId != 0 && Holds(heroIds, slot->heroId)) LeaveSlot(*slot);
  }
}

// Heroes have grown, come or gone. The game hears what that means for those in the slots.
void NoteGrowth() {
  CountSampleTasks();
  for (const auto& hero : sampleHeroes.heroes) {
    // Heroes in slots are skipped, as LeaveSlot still needs their own level and stage. Those who
    // were never in one have nothing to correct.
    if (hero->symbiosis || !hero->originalLevel) continue;
    hero->originalLevel = hero->level;  // the game would take him back to them
    hero->originalStage = hero->stage;
  }
  if (!symbiosis.level) return;  // nobody has asked yet
  // Comes before the encoding, since it also changes who the sources are and what the heroes in
  // slots borrow.
  ChooseSources();
  const std::string now = MessageCodec::Encode(symbiosis);
  // The encoded text serves to compare the whole record at once. The game gets a push only when
  // something in it differs from what it was last told.
  if (std::exchange(toldSymbiosis, now) == now) return;
  server.Push(SymbiosisPush{symbiosis});
}

void Remove(const HeroIds& heroIds) {
  // Must come before the heroes are erased: LeaveSlot looks the hero up, and a slot would
  // otherwise stay taken by someone who is gone.
  TakeOutOfSlots(heroIds);
  for (const std::int64_t id : heroIds) {
    std::erase_if(sampleHeroes.heroes, [id](const auto& hero) { return hero->heroId == id; });
    std::erase_if(sampleHeroes.wounded, [id](const auto& wound) { return wound->id == id; });
    FreeSampleEquips(id);
  }
  // Once for the whole list, when the bag is complete again, so the sources aren't chosen among
  // heroes about to go.
  NoteGrowth();
}

std::int64_t lastId = 0;  // of a hero made here; never used twice

// A new star appears in the model's book, ready to be activated.
void NoteStar(const HeroRecord& hero) {
  // A star is added only above the last one in the book. With 3 as the last, another hero of star
  // 3 adds nothing, while star 4 adds an entry.
  const auto found = std::ranges::find(sampleHeroBooks, hero.modelId, [](const auto& book) { return book->modelId; });
  if (found == sampleHeroBooks.end()) {
    sampleHeroBooks.push_back(MakeRef(HeroBookRecord{hero.modelId, {{hero.star, 1}}}));
  } else if ((*found)->states.empty() || (*found)->states.back().star < hero.star) {
    (*found)->states.push_back({hero.star, 1});
  }
}

// The first hero of a model starts its book.
Ref<HeroRecord> Add(const HeroRecord& hero) {
  NoteStar(hero);
  sampleHeroes.heroes.push_back(MakeRef<HeroRecord>(hero));
  NoteGrowth();
  // Returns the record in the bag, not the one passed in, so the replies show the hero as he is
  // kept.
  return sampleHeroes.heroes.back();
}

// ---- Level, star, stage, awakening ----

// A hero in symbiosis has the level and the stage of others: he can neither raise them nor get anything back for them.
Ref<HeroRecord> FindOutsideSymbiosis(std::int64_t heroId) {
  // Null means that no such hero is in the bag, and the callers decide what follows: RaiseLevel
  // takes the id for a commander's, the others refuse.
  const auto hero = FindSampleHero(heroId);
  if (hero && hero->symbiosis) throw LocalServer::Refused();
  return hero;
}

HeroReply RaiseLevel(const HeroLevelUpRequest& request) {
  const auto hero = FindOutsideSymbiosis(request.heroId);
  if (!hero) return {.heroInfo = RaiseSampleCommander(request.heroId, request.items)};
  std::vector<ItemCount> cost;
  std::int64_t exp = 0;
  // The whole list is checked and summed before anything is taken, so one wrong item refuses the
  // request without loss.
  for (const ItemRecord& item : request.items) {
    const auto row = GetItemById(item.itemId);
    if (!row || row->strValue("item_type") != "hero_exp" || item.count <= 0) throw LocalServer::Refused();
    cost.push_back({item.itemId, item.count});
    exp += row->intValue("item_para1") * item.count;
  }
  if (!TakeSampleItems(cost)) throw LocalServer::Refused();
  hero->exp += exp;
  const int quality = GetQuality(*hero), cap = GetHeroLimitLevel(quality);
  // Each level uses up its own price, and the rest stays with the hero. If the next two levels
  // cost 100 and 120, then 250 raises him by two and leaves 30. At the cap the remainder is kept.
  while (hero->level < cap) {
    const auto next = TD.getTable("ct_hero_level").row(quality, hero->level + 1);
    if (!next || hero->exp < next->intValue("exp")) break;
    hero->exp -= next->intValue("exp");
    ++hero->level;
  }
  NoteGrowth();
  return {hero};
}

// Takes no price; both callers have been paid before. The book comes before NoteGrowth, as in Add.
Ref<HeroRecord> RaiseStar(const Ref<HeroRecord>& hero) {
  ++hero->star;
  NoteStar(*hero);
  NoteGrowth();
  return hero;
}

HeroGrownReply RaiseStarWithCards(const HeroStarUpRequest& request) {
  if (request.heroId) return {.heroInfo = RecruitSampleCommander(*request.heroId)};
  constexpr int kItemStar = 4;  // no request names the item that replaces a hero
  const auto hero = FindSampleHero(request.upHeroId);
  if (!hero || hero->star >= GetHeroMaxStar()) throw LocalServer::Refused();
  // Both lists are checked before the items are taken, as Remove passes over unknown ids without a
  // complaint.
  if (!AreOwned(request.consumeBaseHeroIds) || !AreOwned(request.consumeOtherHeroIds)) throw LocalServer::Refused();
  if (request.consumeItemCount < 0 || !TakeSampleItems({{GetHeroStarItem(kItemStar), request.consumeItemCount}})) {
    throw LocalServer::Refused();
  }
  Remove(request.consumeBaseHeroIds);
  Remove(request.consumeOtherHeroIds);
  return {RaiseStar(hero)};
}

// A player who orders two steps at once names the price of the first one for both.
bool TakeShards(const HeroItems& shards, const Ref<ConfigRow>& step) {
  std::int64_t count = 0;
  for (const auto& [item, number] : shards) count += number;
  // The kinds of shards are added up, and all that are offered are taken. For a step of 30, 20 of
  // one and 15 of another pass and cost 35. A missing step is refused before anything is taken.
  return step && count >= step->intValue("self_fragment_num") && TakeSampleItems(ToCost(shards));
}

HeroGrownReply RaiseStarWithShards(const HeroShardStarUpRequest& request) {
  const auto hero = FindSampleHero(request.upHeroId);
  // Beyond the highest star the table has no row, and TakeShards refuses the null.
  const auto next = hero ? TD.getTable("ct_hero_star").row(GetQuality(*hero), hero->star + 1) : Ref<ConfigRow>();
  if (!TakeShards(request.costItemMap, next)) throw LocalServer::Refused();
  return {RaiseStar(hero)};
}

HeroStageUpReply RaiseStage(const HeroStageUpRequest& request) {
  if (request.heroId) return {.heroInfo = PromoteSampleCommander(*request.heroId)};
  const auto hero = FindOutsideSymbiosis(request.upHeroId);
  // One request may go up several stages; the limit applies to the stage reached at the end.
  const int stage = hero ? hero->stage + request.upCount : 0;
  if (!hero || request.upCount <= 0 || stage > GetHeroLimitStage(GetQuality(*hero))) throw LocalServer::Refused();
  if (request.consumeHeroId && !AreOwned({*request.consumeHeroId})) throw LocalServer::Refused();
  std::vector<ItemCount> items;
  // One item for each stage.
  if (request.consumeItemId) items = {{*request.consumeItemId, request.upCount}};
  // The price depends on the hero as he is now, so it is worked out before his stage changes.
  const double gold = GetHeroStagePrice(*hero, request.upCount);
  if (!TakeSampleCost(items, GOLD, gold, request.useDiamond)) throw LocalServer::Refused();
  if (request.consumeHeroId) Remove({*request.consumeHeroId});
  hero->stage = stage;
  // Remove may have done this already, but before the new stage was set, so it is needed again.
  NoteGrowth();
  return {hero, true};
}

// The level of a line in which the hero can be awakened further; null when he can't.
int* FindAwakening(const Ref<HeroRecord>& hero, int type) {
  const auto model = hero ? GetHeroCfgById(hero->modelId) : nullptr;
  if (!model || model->intValue("is_awake") != 1 || hero->star < model->intValue("awake_star")) return nullptr;
  const auto& lines = GetHeroAwakeCfg(model);
  const auto line = lines.find(type);
  // Creates the line at level 0 when it is new, so the first awakening leads to level 1. The
  // caller raises the level through the pointer, which points into the hero's own map.
  int& level = hero->awakes[type];
  // The table ends the line: without an entry for the next level there is nothing to raise.
  return line != lines.end() && line->second.contains(level + 1) ? &level : nullptr;
}

HeroGrownReply Awaken(const HeroShardAwakeRequest& request) {
  const auto hero = FindSampleHero(request.awakeHeroId);
  int* level = FindAwakening(hero, request.type);
  if (!level) throw LocalServer::Refused();
  // FindAwakening has found this entry already, so both lookups succeed. Its row names the number
  // of shards for the next level.
  const auto& next = GetHeroAwakeCfg(GetHeroCfgById(hero->modelId)).at(request.type).at(*level + 1);
  if (!TakeShards(request.costItemMap, next)) throw LocalServer::Refused();
  ++*level;
  TellSamplePower();
  return {hero};
}

// Requests don't name the items that replace cards, so such items are refused.
HeroGrownReply AwakenWithCards(const HeroAwakeRequest& request) {
  const auto hero = FindSampleHero(request.awakeHeroId);
  int* level = FindAwakening(hero, request.type);
  const HeroIds &own = request.consumeBaseHeroIds, &others = request.consumeOtherHeroIds;
  if (!level || own.size() + others.size() == 0 || request.consumeItemCount > 0 || !AreOwned(own) ||
      !AreOwned(others)) {
    throw LocalServer::Refused();
  }
  // The cards go only after all checks. The pointer to the level remains usable, as the hero is
  // held here by his own reference.
  Remove(own);
  Remove(others);
  ++*level;
  TellSamplePower();
  return {hero};
}

HeroReply RaiseFriendship(const HeroFriendshipUpRequest& request) {
  const auto hero = FindSampleHero(request.heroId);
  if (!hero || !AreOwned(request.friendHeroIds)) throw LocalServer::Refused();
  // A friendship that is new to the hero starts at 0. The friends must be owned, but they are not
  // used up.
  int& level = hero->friendships[request.friendshipId];
  const auto next = GetFriendshipLevel(request.friendshipId, level + 1);
  if (!next || !TakeSampleResource(next->costType, next->cost, request.useDiamond)) {
    throw LocalServer::Refused();
  }
  ++level;
  return {hero};
}

// ---- Trades ----

HeroDecomposeReply Decompose(const HeroDecomposeRequest& request) {
  if (!AreOwned(request.heroIds)) throw LocalServer::Refused();
  HeroItems items;
  int costType = LISTED_DIAMOND;
  double cost = 0;
  for (const std::int64_t heroId : request.heroIds) {
    const HeroDecomposeValue value = GetHeroDecomposeRewards(heroId, request.diamondDouble);
    // Doubled rewards are paid in diamonds whatever the heroes name. Otherwise the kind of
    // resource comes from the last hero, and the amounts are added up.
    if (!request.diamondDouble) costType = value.costType;
    cost += static_cast<double>(value.costNum);
    for (const auto& [item, count] : value.items) items[item] += count;
    for (const auto& [item, count] : GetResetHeroReward(heroId).items) items[item] += count;
  }
  if (!TakeSampleResource(costType, cost, request.diamondConvert)) throw LocalServer::Refused();
  // Only now, as the rewards above were looked up by id while the heroes were still in the bag.
  Remove(request.heroIds);
  return {GiveBack(items)};
}

// Gives any hero of the next quality. What was spent on raising the materials comes back.
HeroAwardReply Compose(const HeroComposeRequest& request) {
  if (request.consumeHeroIds.empty() || !AreOwned(request.consumeHeroIds)) throw LocalServer::Refused();
  // A copy, as its quality and star are still needed after the materials have been removed. The
  // last hero on the list decides both.
  const HeroRecord material = *FindSampleHero(request.consumeHeroIds.back());
  const auto& models = TD.getTable("ct_hero").rowsInt("quality", GetQuality(material) + 1);
  const auto price = TD.getTable("ct_hero_compose").row(GetQuality(material));
  // Without models of the next quality there is nothing to give, and the index below would divide
  // by zero.
  if (models.empty() || !price) throw LocalServer::Refused();
  const ItemCount cost = price->Parsed("cost_res", SplitItemRewards).front();
  if (!TakeSampleResource(cost.id.value_or(0), static_cast<double>(cost.count.value_or(0)), request.useDiamond)) {
    throw LocalServer::Refused();
  }
  // Heroes in slots must have their own level back before the refund is worked out, or the player
  // would be repaid for levels that were only borrowed.
  TakeOutOfSlots(request.consumeHeroIds);
  HeroItems grown;
  for (const std::int64_t heroId : request.consumeHeroIds) {
    for (const auto& [item, count] : GetResetHeroReward(*FindSampleHero(heroId)).items) grown[item] += count;
  }
  const auto award = GiveBack(grown);
  Remove(request.consumeHeroIds);
  // The new id also picks the model, so the models take turns as ids are handed out: with five of
  // them, 80'003 picks index 3.
  const std::int64_t id = ++lastId;
  const int star = material.star + 1;
  return {
      Add({.heroId = id, .modelId = models[id % models.size()]->intValue("hero_id"), .star = star, .initStar = star}),
      award};
}

HeroAwardReply Reset(const HeroResetRequest& request) {
  const auto hero = FindOutsideSymbiosis(request.heroId);
  if (!hero || !TakeSampleDiamonds(GetHeroResetPrice(hero->star))) throw LocalServer::Refused();
  // Worked out before the level and the stage are set back, since it depends on them. The star
  // stays.
  const auto award = GiveBack(GetResetHeroReward(*hero));
  hero->level = 1;
  hero->exp = hero->stage = 0;
  NoteGrowth();
  return {hero, award};
}

HeroReply Recruit(const HeroListRecruitRequest& request) {
  const auto model = GetHeroCfgById(request.heroId);
  const auto shard = model ? GetItemById(model->intValue("shard_exchange_1")) : nullptr;
  // A recruited hero bears the number of his model as his id, so a second one can't be recruited
  // while the first is in the bag.
  if (!shard || FindSampleHero(request.heroId)) throw LocalServer::Refused();
  if (!TakeSampleItems({{shard->intValue("ID"), shard->intValue("item_para2")}})) throw LocalServer::Refused();
  const int star = model->int32Value("init_star");
  return {Add({.heroId = request.heroId, .modelId = request.heroId, .star = star, .initStar = star})};
}

// ---- Reborn: the last attempt gives the wished hero. Before it he may come by chance, or another one to keep or to
// drop. What was spent on raising the old one comes back when he goes. ----

struct Rebirth {
  static constexpr int kAttempts = 4;
  std::int64_t target = 3006, oldHero = 0;
  Ref<HeroRecord> result;
  int remainTimes = kAttempts;
};
Rebirth rebirth;

HeroRebornReply Reborn(const HeroRebornRequest& request) {
  const auto hero = FindSampleHero(request.consumeHeroId);
  const auto row = TD.getTable("ct_hero_reborn").row(1);
  if (!hero || !row || !TakeSampleItems(row->Parsed("cost_item", SplitItemRewards))) throw LocalServer::Refused();
  HeroRecord result{.heroId = ++lastId, .modelId = rebirth.target, .star = hero->star, .initStar = hero->star};
  auto goals = split(row->strValue("reborn_goal"), "|");
  // The old hero's own model is struck out, so chance can't offer him the same one again.
  std::erase(goals, std::to_string(hero->modelId));
  // Of four attempts the first three leave 3, 2 and 1 and draw from the goals. The fourth leaves 0
  // and keeps the wished model, as does an attempt without any goals.
  if (--rebirth.remainTimes > 0 && !goals.empty()) {
    result.modelId = ToWholeNumber(goals[lastId % goals.size()]).value_or(rebirth.target);
  }
  // However the wished hero came, he replaces the old one at once, and the attempts start again at
  // four.
  if (result.modelId == rebirth.target) {
    rebirth.remainTimes = Rebirth::kAttempts;
    server.Push(AwardPush{GiveBack(GetResetHeroReward(*hero))});
    Remove({request.consumeHeroId});
    return {.result = true, .hero = Add(result), .remainTimes = rebirth.remainTimes};
  }
  // Another hero is only offered. The old one stays, and no refund is given until SaveRebirth
  // hears that the player wants the exchange.
  rebirth.result = MakeRef<HeroRecord>(result);
  rebirth.oldHero = hero->heroId;
  return {.hero = rebirth.result, .remainTimes = rebirth.remainTimes};
}

HeroReply SaveRebirth(const HeroRebornSaveRequest& request) {
  // The offer is taken out whatever the answer is, so it can be accepted only once.
  const auto result = std::exchange(rebirth.result, nullptr);
  const auto old = FindSampleHero(rebirth.oldHero);
  // The old hero may have left the bag since the offer was made; then nothing is exchanged.
  if (!request.save || !result || !old) return {};
  server.Push(AwardPush{GiveBack(GetResetHeroReward(*old))});
  Remove({rebirth.oldHero});
  return {Add(*result)};
}

// ---- The slots of symbiosis ----

void OpenSlots(int playerLevel) {
  for (const auto& row : TD.getTable("ct_hero_symbiosis").m_rows) {
    const int slot = row->int32Value("id");
    // Slots that are already open are skipped, those bought earlier among them, so this can run at
    // each request for the info.
    if (row->intValue("unlock_level") > playerLevel || FindSlot(slot)) continue;
    symbiosis.slots.push_back(MakeRef(SymbiosisSlotRecord{.slot = slot}));
  }
}

SymbiosisSlotReply UnlockSlot(const SymbiosisUnlockRequest& request) {
  // Refuses a slot that is open already or that the table doesn't have, before any diamonds are
  // taken.
  if (FindSlot(request.slot) || !TD.getTable("ct_hero_symbiosis").row(request.slot)) throw LocalServer::Refused();
  if (!TakeSampleDiamonds(ToNumber(GetHeroCommonCfg(HeroCfg::kSymbiosisPrice)).value_or(0)))
    throw LocalServer::Refused();
  symbiosis.slots.push_back(MakeRef(SymbiosisSlotRecord{.slot = request.slot}));
  return {symbiosis.slots.back()};
}

SymbiosisSlotReply FillSlot(const SymbiosisSlotUpRequest& request) {
  const auto slot = FindSlot(request.slot);
  const auto hero = FindSampleHero(request.heroId);
  // The slot must be empty and rested, and the hero must not sit in another one.
  if (!slot || !hero || hero->symbiosis || slot->heroId != 0 || slot->endTime > host::clocks.serverTime)
    throw LocalServer::Refused();
  slot->heroId = request.heroId;
  hero->symbiosis = true;
  // His own values have to be saved before RaiseInSlot overwrites them; LeaveSlot gives them back.
  hero->originalLevel = hero->level;
  hero->originalStage = hero->stage;
  RaiseInSlot(*hero);
  // He no longer counts as a source, so the shared level may fall to that of the next hero, and
  // this corrects it for all slots.
  NoteGrowth();
  return {slot};
}

SymbiosisSlotReply EmptySlot(const SymbiosisSlotDownRequest& request) {
  const auto slot = FindSlot(request.slot);
  if (!slot || slot->heroId == 0) throw LocalServer::Refused();
  LeaveSlot(*slot);
  // The hero is a possible source again, with his own level.
  NoteGrowth();
  return {slot};
}

SymbiosisSlotReply SpeedUpSlot(const SymbiosisSpeedRequest& request) {
  const auto slot = FindSlot(request.slot);
  std::vector<ItemCount> cost;
  std::int64_t seconds = 0;
  for (const ItemRecord& item : request.items) {
    const auto row = GetItemById(item.itemId);
    if (!row || item.count <= 0) throw LocalServer::Refused();
    cost.push_back({item.itemId, item.count});
    // Seconds for each item: two items of 300 bring the end forward by 600 seconds, or 600'000
    // milliseconds.
    seconds += row->intValue("item_para3") * item.count;
  }
  if (!slot) throw LocalServer::Refused();
  const auto price = request.useDiamond ? DataPlayer.getDiamondForSpeedupCost(slot->endTime / 1000, 0) : 0;
  if (!TakeSampleCost(cost, LISTED_DIAMOND, static_cast<double>(price), false)) throw LocalServer::Refused();
  // An end of 0 lies in the past, so FillSlot accepts the slot at once.
  slot->endTime = request.useDiamond ? 0 : slot->endTime - seconds * 1000;
  return {slot};
}

// ---- The rest ----

HeroHealReply Heal(const HeroHealRequest& request) {
  std::int64_t seconds = 0;  // left of their wounds
  const auto add = [&seconds](const auto& wounded, const auto& ids) {
    for (const auto& wound : wounded) {
      // A wound whose time is up counts as 0, so it can't lower the price of the others.
      if (Holds(ids, wound->id)) seconds += std::max<std::int64_t>(0, SecondsUntil(wound->startAt + wound->duration));
    }
  };
  add(sampleHeroes.wounded, request.heroId);
  add(sampleElites.wounded, request.eliteId);
  // The price is worked out once, for the seconds of heroes and elites together. The request must
  // offer at least that much, and the amount offered is what is taken.
  const bool isPaid = request.diamond >= GetSLGHealCost(static_cast<double>(seconds)).diamonds &&
                      TakeSampleDiamonds(static_cast<double>(request.diamond));
  if (!isPaid) throw LocalServer::Refused();
  std::erase_if(sampleHeroes.wounded, [&](const auto& wound) { return Holds(request.heroId, wound->id); });
  std::erase_if(sampleElites.wounded, [&](const auto& wound) { return Holds(request.eliteId, wound->id); });
  return {request.heroId, request.eliteId};
}

void StoreSkin(const HeroSkinUpRequest& request) {
  const auto skin = GetHeroSkinCfgById(request.id),
             level = TD.getTable("ct_hero_skin_level").row(request.id, request.expectLvl);
  // The shards are those of the wanted level alone. Unknown skins and levels are refused before
  // anything is taken.
  if (!skin || !level || !TakeSampleItems({{skin->intValue("shard_id"), level->intValue("shard_num")}}))
    throw LocalServer::Refused();
  const auto found = std::ranges::find(sampleHeroes.skins, request.id, [](const auto& skin) { return skin->id; });
  if (found != sampleHeroes.skins.end()) {
    (*found)->level = request.expectLvl;
  } else {
    sampleHeroes.skins.push_back(MakeRef(HeroSkinRecord{request.id, request.expectLvl}));
  }
  TellSamplePower();
}

// Sets the state of this file to its start and ties each request to its handler. The empty
// symbiosis has no level yet, so NoteGrowth pushes nothing until the game first asks for the info.
const SampleWorldPart kHeroGrowth([] {
  // The first hero made here gets 80'001.
  lastId = 80'000;
  rebirth = {};
  sampleArenaFormations = {.attack = {{1, 4007}, {2, 4001}}, .defend = {{1, 3006}}};
  symbiosis = {};
  toldSymbiosis.clear();
  if (!isSamplePlayerNew) {  // he has paid for the second one
    symbiosis.slots = {MakeRef(SymbiosisSlotRecord{.slot = 1}), MakeRef(SymbiosisSlotRecord{.slot = 2})};
  }
  server.On<HeroLevelUpRequest>(RaiseLevel);
  server.On<HeroStarUpRequest>(RaiseStarWithCards);
  server.On<HeroShardStarUpRequest>(RaiseStarWithShards);
  server.On<HeroStageUpRequest>(RaiseStage);
  server.On<HeroShardAwakeRequest>(Awaken);
  server.On<HeroAwakeRequest>(AwakenWithCards);
  server.On<HeroFriendshipUpRequest>(RaiseFriendship);

  server.On<HeroDecomposeRequest>(Decompose);
  server.On<HeroComposeRequest>(Compose);
  server.On<HeroResetRequest>(Reset);
  server.On<HeroListRecruitRequest>(Recruit);
  server.On<HeroLockRequest>([](const HeroLockRequest& request) {
    if (const auto hero = FindSampleHero(request.heroId)) hero->isLock = request.lock;
  });

  server.On<HeroRebornInfoRequest>([](const HeroRebornInfoRequest& request) {
    if (request.garrisonInfo) StoreSampleGarrison(*request.garrisonInfo);
    return HeroRebornInfo{rebirth.target, rebirth.remainTimes};
  });
  server.On<HeroRebornTargetRequest>([](const HeroRebornTargetRequest& request) { rebirth.target = request.modelId; });
  server.On<HeroRebornRequest>(Reborn);
  server.On<HeroRebornSaveRequest>(SaveRebirth);

  server.On<SymbiosisInfoRequest>([](const auto&) {
    // The slots are opened and the sources chosen before the record is encoded. Remembering the
    // encoded text keeps NoteGrowth from pushing what this reply already says.
    OpenSlots(server.player.level.value_or(1));
    ChooseSources();
    toldSymbiosis = MessageCodec::Encode(symbiosis);
    return symbiosis;
  });
  server.On<SymbiosisUnlockRequest>(UnlockSlot);
  server.On<SymbiosisSlotUpRequest>(FillSlot);
  server.On<SymbiosisSlotDownRequest>(EmptySlot);
  server.On<SymbiosisSpeedRequest>(SpeedUpSlot);

  server.On<HeroBagRequest>([](const auto&) {
    const auto fields = split(GetHeroCommonCfg(HeroCfg::kRoom), "|");  // at first, how much is added, and the price
    int& capacity = *sampleHeroes.capacity;
    // Paid before the room grows, so a refusal leaves the capacity as it was.
    if (!TakeSampleDiamonds(ToNumber(fields.at(2)).value_or(0))) throw LocalServer::Refused();
    capacity += static_cast<int>(ToNumber(fields.at(1)).value_or(0));
    return HeroBagReply{.capacity = capacity};
  });
  server.On<HeroHealRequest>(Heal);
  server.On<ArenaFormationsRequest>([](const auto&) { return sampleArenaFormations; });
  server.On<SaveArenaFormationRequest>([](const SaveArenaFormationRequest& request) {
    (request.attack ? sampleArenaFormations.attack : sampleArenaFormations.defend) = request.heroes;
  });
  server.On<HeroSkinUpRequest>(StoreSkin);
  server.On<HeroSkinOpenRequest>([](const HeroSkinOpenRequest& request) {
    if (const auto hero = FindSampleHero(request.heroId)) hero->skinId = request.skinId;
  });
});

}  // namespace

// Takes no price, and gives a fresh id, so the bag can hold several heroes of one model.
Ref<HeroRecord> AddSampleHero(std::int64_t modelId, int star) {
  return Add({.heroId = ++lastId, .modelId = modelId, .star = star, .initStar = star});
}
