/*
 * Keeps the sample player's bag, alliance gifts and munition, and carries out what he pays and
 * receives. Payments go through TakeSampleItems and TakeSampleResource, which check before they
 * take. Grants are gathered in an Award, mostly by AddSampleRewards, and booked by
 * GiveSampleAward; heroes are the exception, since AddSampleHero supplies them while the award is
 * being built and GiveSampleAward books none. While CollectSampleAwards runs, the shared pointer
 * `collected` diverts items and resources into its own award instead of the bag. The part at
 * kItems resets the shared state and registers the handlers for the client's requests.
 */
#include "app/world/items.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "app/world.h"
#include "app/world/corps.h"
#include "app/world/equipment.h"
#include "app/world/heroes.h"
#include "app/world/maps.h"
#include "app/world/tasks.h"
#include "game/common/enums.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/icons/hero_icons.h"
#include "game/icons/reward_box.h"
#include "game/items/bag.h"
#include "game/items/item_messages.h"
#include "game/player/config_models.h"
#include "game/player/player_pushes.h"
#include "game/player/resources.h"
#include "game/startup/debug_commands.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/config_table.h"
#include "host/console.h"

std::map<std::int64_t, std::int64_t> sampleItems;
std::vector<CorpsItemRecord> sampleCorpsItems;
std::optional<double> sampleMunition;

namespace {

using namespace RESOURCE_CODE;

std::map<std::int64_t, int> itemMarks;  // what the player hasn't looked at yet: 1 a red point, 2 new
// All random boxes share this counter, so what a box gives depends on how many were opened before
// it. The same openings after a reset bring the same entries.
std::size_t luck = 0;                   // each box gives the next item
// Set only while CollectSampleAwards runs, and then it points to a local variable there.
Award* collected = nullptr;             // takes what would be given

const std::map<std::int64_t, std::int64_t> kFirstItems = {
    {110120001, 12}, {161340036, 120}, {110130001, 3},   {110220001, 8},  {110320001, 5},  {110420001, 4},
    {120120001, 10}, {120130001, 2},   {120220001, 6},   {130110001, 60}, {130120001, 25}, {130130001, 4},
    {140410001, 30}, {140420001, 12},  {140740102, 40},  {140750001, 20}, {140750002, 2},  {140760001, 200},
    {140760002, 60}, {140770001, 10},  {140780001, 120}, {140780002, 4},  {150130001, 14}, {150240001, 11},
    {180140000, 4},  {171000001, 25},  {171300601, 60},  {171400701, 35}, {171500101, 40}, {172000001, 12},
    {172400101, 22}, {172400701, 4},   {173400702, 70},  {190010001, 60}, {191001003, 4},  {191002006, 2},
    {191003001, 7},  {180150001, 5},   {180140009, 2},   {190210001, 6},  {190210002, 1},  {190220001, 5},
    {190220002, 2},  {110540002, 3},   {180470001, 30},  {180480001, 12}, {160240001, 3},  {150350001, 12},
    {150360001, 3},  {180140001, 30},  {180350001, 45},  {180140101, 2},  {180140102, 1},  {171400801, 55},
    {161340006, 20}, {174100001, 12},  {181008101, 60},  {181008102, 50}, {181008105, 35}, {180460002, 3},
    {180460003, 3}};

const std::map<std::int64_t, std::int64_t> kItemsOfANewPlayer = {{110120001, 3}, {120120001, 3}, {150130001, 2}};

// The result points to the live balance, so writing through it pays or grants. Null means that no
// balance is kept here for the code; callers must check. TakeSampleResource turns LISTED_DIAMOND
// into DIAMOND before it asks.
std::optional<double>* FindResource(std::int64_t code) {
  switch (code) {
    case 1: return &server.player.gold;
    case 2: return &server.player.wood;
    case 3: return &server.player.oil;
    case 4: return &server.player.iron;
    case 5: return &server.player.diamond;
    case ResourceType::Munition: return &sampleMunition;
    default: return nullptr;
  }
}

int GetMark(std::int64_t itemId) { return FindRecord(itemMarks, itemId); }

BackpackReply ListItems() {
  BackpackReply reply;
  for (const auto& [id, count] : sampleItems) {
    // Items that were used up stay in the map with a count of 0, and mere lookups add such entries
    // too, so they are left out here.
    if (count > 0) reply.items.push_back(MakeRef(ItemRecord{id, count, GetMark(id)}));
  }
  // Gifts that have ended are dropped when the bag is read, without a timer. One that ends at this
  // very moment is already gone.
  std::erase_if(sampleCorpsItems, [](const auto& gift) { return gift.expireTime <= host::clocks.serverTime; });
  for (const auto& gift : sampleCorpsItems) reply.corpsItems.push_back(MakeRef<CorpsItemRecord>(gift));
  reply.heroEquips = ListSampleEquips();
  return reply;
}

// ---- What using an item brings ----

void AddBoxEntry(const RewardBoxEntry& entry, std::int64_t count, Award& award) {
  // A reward's count can simply be multiplied, but every hero is a record of its own and has to be
  // made one by one. The other branch relies on an entry without a reward having a hero.
  if (entry.reward) {
    AddSampleRewards({{entry.reward->rewardId, entry.reward->rewardCount.value_or(0) * count}}, award);
  } else {
    for (; count > 0; --count) {
      award.heroes.push_back(AddSampleHero(entry.hero->heroModelId.value_or(0), entry.hero->star));
    }
  }
}

void OpenBoxes(const ConfigRow& box, const UseItemRequest& request, Award& award) {
  const int effect = box.int32Value("item_effect");
  const auto entries = GetRewardBoxCfg(effect, box.intValue("item_para1"));
  // One entry for each use, in turn: with 3 entries and luck at 4, three boxes give places 1, 2
  // and 0. The check for an empty list also keeps the remainder from dividing by zero.
  for (std::int64_t i = 0; effect == ItemUseType::kRandomBox && !entries.empty() && i < request.useCount; ++i) {
    AddBoxEntry(entries[luck++ % entries.size()], 1, award);
  }
  for (const int chosen : request.index) {
    // The client counts places from 1. A choice of 0 wraps round to the largest size_t, and
    // negative ones become huge as well, so the single comparison below rejects whatever lies
    // outside the list.
    const auto place = static_cast<std::size_t>(chosen) - 1;
    if (place < entries.size()) AddBoxEntry(entries[place], request.useCount, award);
  }
}

void ComposeHeroes(const ConfigRow& fragments, std::int64_t used, Award& award) {
  const auto model = GetHeroCfgById(fragments.intValue("item_para1"));
  const std::int64_t each = fragments.intValue("item_para2");
  // Every `each` fragments make one hero: 100 used at 50 each give two. Without the check that
  // `each` is positive, a 0 in the config would keep the loop running for ever.
  for (; model && each > 0 && used >= each; used -= each) {
    award.heroes.push_back(AddSampleHero(model->intValue("hero_id"), model->int32Value("init_star")));
  }
}

UseItemReply Use(const UseItemRequest& request) {
  const Ref<ConfigRow> item = GetItemById(request.itemId);
  if (!item || request.useCount <= 0) throw LocalServer::Refused();
  // Payment comes before any effect, so a refused request changes nothing. In diamonds the player
  // pays the price of one item and his bag isn't touched.
  const bool isPaid = request.useDiamond ? TakeSampleDiamonds(item->doubleValue("item_price"))
                                         : TakeSampleItems({{request.itemId, request.useCount}});
  if (!isPaid) throw LocalServer::Refused();
  // Three items with an item_para1 of 1,000 make an amount of 3,000.
  const std::int64_t used = request.useDiamond ? 1 : request.useCount, effect = item->intValue("item_effect"),
                     amount = used * item->intValue("item_para1");
  Award award;
  std::optional<TilePoint> place;
  // For this type item_effect is itself the resource code, while the branches further down compare
  // it with ItemUseType. That is why the type has to be tested first.
  if (item->strValue("item_type") == "resource") {
    AddSampleRewards({{effect, amount}}, award);
  } else if (item->strValue("item_type") == "diamond") {
    AddSampleRewards({{LISTED_DIAMOND, amount}}, award);
  } else if (effect == ItemUseType::kChoiceBox || effect == ItemUseType::kRandomBox) {
    OpenBoxes(*item, request, award);
  } else if (effect == ItemUseType::kHeroCompose) {
    ComposeHeroes(*item, used, award);
  } else if (effect == ItemUseType::kEnergy) {
    AddSampleEnergy(static_cast<int>(amount));
  } else if (effect == ItemUseType::kMoveCity) {
    place = MoveSampleCity();
  } else if (effect == ItemUseType::kCityShield) {
    ProtectSampleCity(item->intValue("item_para3"));
  }
  // Uses that only bring energy, move the city or shield it leave the award empty; the answer
  // still carries one. The map point is set only when the city has moved.
  return {.award = GiveSampleAward(std::move(award)), .mapPoint = place};
}

ItemAwardReply UseSeveral(const UseItemsRequest& request) {
  for (const auto& [itemId, count] : request.useItems) {
    // Use throws when it can't take an item, and by then the earlier ones would be spent. So all
    // counts are checked before the first is used.
    if (sampleItems[itemId] < count) throw LocalServer::Refused();  // all or none
  }
  const ItemAwardReply all{MakeRef<Award>()};
  for (const auto& [itemId, count] : request.useItems) {
    const auto one = Use({.itemId = itemId, .useCount = count}).award;
    // Use has already booked these; here they are only joined for the answer. Entries are
    // appended, not merged, so two items that bring gold give two gold entries.
    std::ranges::copy(one->resources, std::back_inserter(all.award->resources));
    std::ranges::copy(one->items, std::back_inserter(all.award->items));
    std::ranges::copy(one->heroes, std::back_inserter(all.award->heroes));
  }
  return all;
}

// The player has seen these tabs of the bag.
void ClearMarks(const std::vector<int>& tabs) {
  // Marks of items that the config doesn't know are dropped as well, whatever tabs were seen,
  // since no tab could ever clear them.
  std::erase_if(itemMarks, [&](const auto& mark) {
    const Ref<ConfigRow> item = GetItemById(mark.first);
    return !item || Holds(tabs, item->intValue("item_label"));
  });
}

// The state is assigned here rather than where it is declared, so each run of this function begins
// with the same bag, marks and luck.
const SampleWorldPart kItems([] {
  sampleItems = isSamplePlayerNew ? kItemsOfANewPlayer : kFirstItems;
  constexpr std::int64_t kThreeDays = 3 * kDay * kMs;  // ms
  sampleCorpsItems = {{.id = 1, .itemId = 190140001, .count = 1, .expireTime = host::clocks.serverTime + kThreeDays}};
  sampleMunition = isSamplePlayerNew ? 0 : 2'000;
  itemMarks = {{110130001, 1}, {110220001, 2}, {150240001, 2}, {190210001, 2}};
  luck = 0;
  server.On<BackpackRequest>([](const BackpackRequest&) { return ListItems(); });
  server.On<UseItemRequest>(Use);
  server.On<UseItemsRequest>(UseSeveral);
  server.On<ClearItemFlagsRequest>([](const ClearItemFlagsRequest& request) { ClearMarks(request.label); });
  server.On<BuyItemRequest>([](const BuyItemRequest& request) {
    const Ref<ConfigRow> item = GetItemById(request.itemId);
    if (!item || !TakeSampleDiamonds(item->doubleValue("item_price"))) throw LocalServer::Refused();
    return ItemAwardReply{GiveSampleAward({.items = {{request.itemId, 1}}})};
  });
  server.On<GmAddItemRequest>([](const GmAddItemRequest& request) {
    // Grants first and lists afterwards, so the reply shows the bag with the new items in it.
    GiveSampleAward({.items = {{request.itemId, request.addCount}}});
    BackpackReply held = ListItems();
    return GmAddItemReply{std::move(held.items), std::move(held.corpsItems)};
  });
  server.On<GiftCodeRequest>([isUsed = false](const GiftCodeRequest& request) mutable {
    // The order matters: the flag is set only once the code matches, so a wrong code doesn't use
    // up the gift. The flag lives in the handler and starts afresh when the handler is registered
    // again.
    if (request.cdKey != "WELCOME" || std::exchange(isUsed, true)) {
      host::Console("nobody knows this gift code, or you have used it");
      throw LocalServer::Refused();
    }
    return ItemAwardReply{GiveSampleDiamonds(100)};
  });
});

}  // namespace

bool TakeSampleItems(const std::vector<ItemCount>& cost) {
  const auto isHeld = [](const ItemCount& item) { return !item.id || sampleItems[*item.id] >= item.count.value_or(0); };
  // All entries are checked before any is taken, so a false result means that the bag is
  // unchanged. An entry without an ID counts as held and costs nothing.
  if (!std::ranges::all_of(cost, isHeld)) return false;
  for (const ItemCount& item : cost) {
    if (item.id) sampleItems[*item.id] -= item.count.value_or(0);
  }
  return true;
}

bool TakeSampleResource(std::int64_t code, double count, bool useDiamond) {
  std::optional<double>* held = FindResource(code == LISTED_DIAMOND ? DIAMOND : code);
  if (!held) return false;
  // Asked for 500 with 300 held, 200 are lacking. If diamonds may pay, they cover the price of
  // those 200, and the balance becomes 300 + 200 - 500 = 0.
  const double lacking = std::max(0.0, count - held->value_or(0));
  if (lacking > 0) {
    const auto price = static_cast<double>(CalcResourceCostDiamond(static_cast<int>(code), lacking));
    // Diamonds can't stand in for themselves. That also ends the recursion: TakeSampleDiamonds
    // comes back here with LISTED_DIAMOND, and if those are lacking too, it fails before anything
    // is taken.
    if (!useDiamond || code == LISTED_DIAMOND || !TakeSampleDiamonds(price)) return false;
  }
  *held = held->value_or(0) + lacking - count;
  // Only the part paid from the resource itself is noted, 300 in the example above. The diamonds
  // were noted by the nested call.
  NoteSampleDeed(SampleDeed::spend, static_cast<std::int64_t>(count - lacking), code);
  return true;
}

bool TakeSampleResources(const std::vector<ItemCount>& cost, bool useDiamond) {
  // Parts are taken one after another, so a later one can fail when earlier ones are already paid.
  // Putting this copy back returns the balances in server.player, including diamonds that filled a
  // gap.
  const TRBGamePlayer before = server.player;
  for (const ItemCount& part : cost) {
    if (TakeSampleResource(part.id.value_or(0), static_cast<double>(part.count.value_or(0)), useDiamond)) continue;
    server.player = before;
    return false;
  }
  return true;
}

bool TakeSampleCost(const std::vector<ItemCount>& items, std::int64_t code, double count, bool useDiamond) {
  // The resource comes last because it takes nothing when it fails. Then only the items have to be
  // put back, and this copy is enough for that.
  const auto before = sampleItems;
  if (!TakeSampleItems(items)) return false;
  if (TakeSampleResource(code, count, useDiamond)) return true;
  sampleItems = before;
  return false;
}

bool TakeSampleDiamonds(double price) { return TakeSampleResource(LISTED_DIAMOND, price); }

bool ChargeSampleDiamonds(double price) {
  if (!TakeSampleDiamonds(price)) return false;
  // The push carries the new balance, not the price.
  server.Push(ResourcePush{TRBResourceType::DIAMOND, server.player.diamond.value_or(0)});
  return true;
}

bool TakeSampleItem(std::int64_t itemId, bool useDiamond) {
  if (!useDiamond) return TakeSampleItems({{itemId, 1}});
  const Ref<ConfigRow> item = GetItemById(itemId);
  return item && TakeSampleDiamonds(item->doubleValue("item_price"));
}

void AddSampleRewards(const std::vector<ItemCount>& rewards, Award& award) {
  constexpr std::int64_t kFirstItem = 100;
  for (const ItemCount& reward : rewards) {
    const std::int64_t id = reward.id.value_or(0), count = reward.count.value_or(0);
    if (id >= kFirstItem) {
      // The same item listed twice, with 2 and 3, becomes one entry of 5.
      const auto held = std::ranges::find(award.items, id, &ItemRecord::itemId);
      (held == award.items.end() ? award.items.emplace_back(ItemRecord{.itemId = id}) : *held).count += count;
    } else if (id > 0) {
      // Award types run one below the config's codes: wood, code 2, is type 1. GiveSampleAward
      // adds the 1 again. Diamonds and contribution are mapped by name instead.
      const int type =
          id == LISTED_DIAMOND ? TRBResourceType::DIAMOND
          : id == CONTRIBUTION ? TRBResourceType::CONTRIBUTE
                               : static_cast<int>(id) - 1;
      const auto held = std::ranges::find(award.resources, type, &AwardResource::type);
      (held == award.resources.end() ? award.resources.emplace_back(AwardResource{type}) : *held).count += count;
    }
  }
}

Award CollectSampleAwards(const std::function<void()>& claim) {
  Award award;
  collected = &award;
  host::Guarded("rewards for a mail", claim);
  // The pointer must be cleared before `award` goes out of scope, or the next grant would write
  // into a dead variable. For the same reason calls can't be nested: the inner one would end the
  // collecting of the outer.
  collected = nullptr;
  return award;
}

Ref<Award> GiveSampleAward(Award award) {
  constexpr int kNew = 2;
  if (collected) {
    for (const ItemRecord& item : award.items) AddSampleRewards({{item.itemId, item.count}}, *collected);
    for (const AwardResource& part : award.resources) AddSampleRewards({{part.type + 1, part.count}}, *collected);
    return MakeRef<Award>(std::move(award));
  }
  for (const ItemRecord& item : award.items) {
    std::int64_t& held = sampleItems[item.itemId];
    // This has to look at the count before the new items are added: an item is new only when he
    // had none of it.
    if (held <= 0) itemMarks[item.itemId] = kNew;
    held += item.count;
  }
  for (const AwardResource& resource : award.resources) {
    // The award's type plus 1 is the resource code. Kinds without a balance here are passed over.
    if (auto* held = FindResource(resource.type + 1)) *held = held->value_or(0) + static_cast<double>(resource.count);
    // Contribution belongs to the player's membership, so without an alliance there is nothing to
    // add it to.
    if (const auto own = FindOwnMember(); own && resource.type == TRBResourceType::CONTRIBUTE) {
      own->contributionNum += resource.count;
    }
  }
  return MakeRef<Award>(std::move(award));
}

Ref<Award> GiveSampleRewards(const std::vector<ItemCount>& rewards) {
  Award award;
  AddSampleRewards(rewards, award);
  return GiveSampleAward(std::move(award));
}

Ref<Award> GiveSampleRewards(const std::vector<RewardEntry>& rewards) {
  std::vector<ItemCount> counts;
  for (const RewardEntry& reward : rewards) counts.push_back({reward.rewardId, reward.rewardCount.value_or(0)});
  return GiveSampleRewards(counts);
}

Ref<Award> GiveSampleDiamonds(std::int64_t count) {
  return GiveSampleAward({.resources = {{TRBResourceType::DIAMOND, count}}});
}

void BringSampleAward(const Award& award) {
  GiveSampleAward(award);
  ItemsPush push;
  for (const ItemRecord& item : award.items) {
    // The client gets totals, not what was added: with 3 held and 2 awarded it hears 5. So the
    // award has to be given before the push is filled.
    push.items.push_back(MakeRef(ItemRecord{item.itemId, sampleItems[item.itemId], GetMark(item.itemId)}));
  }
  if (!push.items.empty()) server.Push(push);
  for (const AwardResource& resource : award.resources) {
    // Types above DIAMOND aren't pushed, even when a balance is kept for them.
    const auto* held = resource.type <= TRBResourceType::DIAMOND ? FindResource(resource.type + 1) : nullptr;
    if (held) server.Push(ResourcePush{resource.type, held->value_or(0)});
  }
}
