/*
 * Lists the player's heroes and carries out one action on one of them. DoWithHeroes sends "show",
 * "cards" and "book" their own ways and looks the rest up in kActions. FindHero vouches for the
 * record and its config row, so the actions read both without checks. Refusals come before a
 * request goes out, and the hero is looked up again to be printed afterwards. Stage and reset book
 * their payment only in the callback that brings the answer.
 */
#include <algorithm>

#include "app/command.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_skins.h"
#include "game/heroes/hero_stats.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/growth/window_412_hero_star_select_card.h"
#include "game/items/award.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/ui/window.h"

namespace {

// What his next level takes; empty when he can't rise any further with these headquarters.
Ref<ConfigRow> GetNextLevel(const HeroRecord& hero) {
  const auto model = GetHeroCfgById(hero.modelId);
  const std::int64_t quality = model ? model->intValue("quality") : 0;
  // Without a model the quality is unknown, so there is no row to look for.
  if (!model || hero.level >= GetHeroLimitLevel(static_cast<int>(quality))) return {};
  return TD.getTable("ct_hero_level").row(quality, hero.level + 1);
}

// On the shared maps, where "heal" helps. Other wounds are kept apart.
bool IsHurtInTroop(std::int64_t heroId) {
  for (const auto& [troopId, troop] : gSLGData.troop) {
    if (!troop->form) continue;
    for (const auto& [slot, unit] : troop->form->heroOrElite) {
      if (unit.id == heroId && CheckSLGIsWoundHero(troopId, slot)) return true;
    }
  }
  return false;
}

// A hero whose model is unknown is still listed, without rank, limit and power.
std::string PrintHero(const HeroRecord& hero) {
  const auto model = GetHeroCfgById(hero.modelId);
  std::string text = "  " + ToText(hero.heroId) + " " + Local::GetCommanderName(hero.modelId);
  if (model) text += ", rank " + GetHeroQualityName(model->int32Value("quality"));
  text += ", level " + ToText(hero.level);
  if (const auto next = GetNextLevel(hero)) text += ", " + ToText(hero.exp) + " of " + next->strValue("exp") + " exp.";
  text += ", star " + ToText(hero.star) + ", stage " + ToText(hero.stage);
  if (model) {
    text += " (up to level " + ToText(GetHeroLimitLevel(model->int32Value("quality"))) + "), power " +
            ToText(GetHeroFight(GetHeroDataByHeroId(hero.heroId)));
  }
  if (hero.weaponLvl > 0) text += ", weapon " + ToText(hero.weaponLvl);
  if (const auto skin = GetHeroSkinCfgById(hero.skinId)) text += ", wears " + tr(skin->strValue("name"));
  // A wound from 1000 that lasts 600 seconds counts until 1599; at 1600 it is over, even if its
  // record remains.
  if (const auto wound = GetWoundHeroDataByHeroId(hero.heroId);
      wound && wound->startAt + wound->duration > ServerSeconds()) {
    text += ", wounded";
  }
  if (IsHurtInTroop(hero.heroId)) text += ", recovering in his troop";
  if (hero.isLock) text += ", locked";
  return text + "\n";
}

std::string PrintBooks() {
  return "Books: " + ToText(GetCurHeroCollectionStarNum()) + " stars, health +" + ToText(GetHeroCollectionAddHpPro()) +
         "%, attack +" + ToText(GetHeroCollectionAddAtkPro()) + "%\n";
}

std::string PrintHeroes() {
  std::string text = ToText(gHeroData.heroes.size()) + " of at most " + ToText(gHeroData.capacity) + " heroes:\n";
  for (const auto& hero : gHeroData.heroes) text += PrintHero(*hero);
  return text + PrintBooks();
}

std::string RaiseBook(const CommandLine& line) {
  std::string books;
  for (const auto& book : gHeroData.books) {
    books += (books.empty() ? "" : ", ") + ToText(book->modelId) + " " + Local::GetCommanderName(book->modelId);
  }
  const int modelId = line.LastWhole(2, "book which model? " + books);
  if (!GetOneCollectionDataByModelId(modelId)) {
    throw Refusal("there is no book of model " + ToText(modelId) + "; see: heroes book");
  }
  return DoAndList([modelId] { RequestUpgradeCollection(modelId); }, PrintBooks, "no hero has a new star for it");
}

// Also makes sure of the config row: the actions below dereference it without a check, so they
// must be given a hero from here.
Ref<HeroRecord> FindHero(int heroId) {
  const auto hero = GetHeroDataByHeroId(heroId);
  if (!hero) throw Refusal("there is no hero " + ToText(heroId) + "; see: heroes");
  if (!GetHeroCfgById(hero->modelId)) throw Refusal("this version doesn't know who that is");
  return hero;
}

// ---- What heroes can do ----

void RefuseWith(const std::string& hindrance) {
  if (!hindrance.empty()) throw Refusal(hindrance);
}

// Why he is at his limit: the text, of his window, asks for headquarters of a level.
std::string DescribeLimit(int reached, int highest, const char* text) {
  // Below the highest value it is the headquarters that hold him back: at headquarters 7 the text
  // asks for 8.
  return reached < highest ? tr(text, {DataBuilding.GetPlayerHQLevel() + 1}) : "he can't rise any further";
}

void RaiseWeapon(const HeroRecord& hero) {
  if (!IsHeroWeapon(hero.modelId, hero.star)) throw Refusal("he can't use an exclusive weapon");
  RequestHeroWeaponUp(GetHeroDataByHeroId(hero.heroId), hero.weaponLvl > 0 ? 2 : 1);
}

// To the next level, as far as the bag's experience items go, the smallest first.
void RaiseLevel(const HeroRecord& hero) {
  if (hero.symbiosis) throw Refusal(tr("loc_error_hero_in_symbiosis_tips"));
  const auto next = GetNextLevel(hero);
  if (!next) {
    const int highest = GetHeroMaxLevel(GetHeroCfgById(hero.modelId)->int32Value("quality"));
    throw Refusal(DescribeLimit(hero.level, highest, "loc_base_limited_level_tips"));
  }
  // If he already has more than the next level takes, say 500 of 400, this is 1 and not -100, so
  // there is still an item to send.
  std::int64_t missing = std::max<std::int64_t>(next->intValue("exp") - hero.exp, 1);
  std::vector<ItemRecord> used;
  for (const std::int64_t item : kExpBooks) {
    const std::int64_t size = GetItemById(item)->intValue("item_para1");
    // Rounds up: for 250 missing, items of 100 give 349 / 100 = 3. With only 2 in the bag, 50 stay
    // missing for the next size. A size of 0 would divide by zero, so it counts as none.
    const std::int64_t count = size > 0 ? std::min((missing + size - 1) / size, GetItemNum(item)) : 0;
    // Once enough is taken, missing is 0 or less and so is the count: -50 with a size of 100 gives
    // 49 / 100 = 0.
    if (count <= 0) continue;
    missing -= count * size;
    used.push_back({item, count});
  }
  // Items that don't reach the next level are sent all the same; only an empty list is refused.
  if (used.empty()) throw Refusal("you have no experience items");
  RequestHeroLevelUp(hero.heroId, used);
}

// His own fragments first, then the universal ones.
HeroItems ChooseShards(const HeroRecord& hero, const Ref<ConfigRow>& next) {
  // RaiseStar and Learn may pass an empty next and rely on this refusal.
  if (!next) throw Refusal("he can't rise any further");
  const auto model = GetHeroCfgById(hero.modelId);
  const std::int64_t own = model->intValue("shard_exchange_1"), universal = model->intValue("shard_universal");
  const std::int64_t need = next->intValue("self_fragment_num"), ownNum = std::min(need, GetItemNum(own));
  // For 30 fragments with 12 of his own, 18 universal ones are needed: 20 in the bag will do, 17
  // won't.
  if (ownNum + GetItemNum(universal) < need) throw Refusal("he needs " + ToText(need) + " fragments");
  HeroItems cost;
  if (ownNum > 0) cost[own] = ownNum;
  if (need > ownNum) cost[universal] = need - ownNum;
  return cost;
}

void RaiseStar(const HeroRecord& hero) {
  const auto model = GetHeroCfgById(hero.modelId);
  const bool canRise = model->intValue("up_star") == 1;
  const auto next =
      canRise ? TD.getTable("ct_hero_star").row(model->intValue("quality"), hero.star + 1) : Ref<ConfigRow>();
  // Below the top star, a missing row means that fragments don't help him. At the top a missing
  // row passes here and ChooseShards refuses it, so next is set from there on.
  if (!next && hero.star < GetHeroMaxStar())
    throw Refusal("only other heroes raise him: heroes cards " + ToText(hero.heroId));
  const HeroItems cost = ChooseShards(hero, next);
  if (const std::int64_t level = next->intValue("base_level"); DataBuilding.GetPlayerHQLevel() < level) {
    throw Refusal(tr("loc_goto_base_tips", {level}));
  }
  RequestHeroStarUpNew(hero.heroId, cost);
}

void RaiseStage(const HeroRecord& hero) {
  RefuseWith(DescribeStageHindrance(hero));
  const auto model = GetHeroCfgById(hero.modelId);
  if (model->intValue("up_stage") != 1) throw Refusal("he can't rise any further");
  const int quality = model->int32Value("quality");
  if (hero.stage >= GetHeroLimitStage(quality)) {
    throw Refusal(DescribeLimit(hero.stage, GetHeroMaxStage(quality), "loc_base_limited_stage_tips"));
  }
  // Takes the first of the stage's items that the bag holds and returns with the request; the
  // refusal below is reached only when it holds none.
  for (const std::int64_t item : GetHeroStageItem(hero.stage)) {
    if (GetItemNum(item) <= 0) continue;
    const std::vector<ItemCount> cost = {{RESOURCE_CODE::GOLD, static_cast<std::int64_t>(GetHeroStagePrice(hero, 1))}};
    RequireToPay(cost);
    // The callback gets a copy of the payment and books it when the answer comes; until then
    // nothing is booked.
    const Payment payment(Price().Add(cost));
    return RequestHeroStageUp(hero.heroId, item, 0, false, 1, [payment](bool, const Ref<Award>& returned) {
      payment.Book();
      HandleRewardData(returned);
    });
  }
  throw Refusal("you have no item for his stage");
}

// The next node of the lowest talent line; if there is none, the awakening skill.
void Learn(const HeroRecord& hero) {
  const auto model = GetHeroCfgById(hero.modelId);
  if (model->intValue("is_awake") != 1) throw Refusal("there is nothing he could learn");
  if (hero.star < model->intValue("awake_star")) {
    throw Refusal("he learns from star " + ToText(model->intValue("awake_star")) + " on");
  }
  int best = 0, lowest = 0;
  Ref<ConfigRow> next;
  for (const auto& [line, nodes] : GetHeroAwakeCfg(model)) {
    const int level = GetHeroAwakeLevelByType(hero.heroId, line);
    const auto node = nodes.find(level + 1);
    // A finished line has no node at level + 1 and drops out. A later line has to be strictly
    // lower, so among lines at levels 2, 1 and 1 the second wins.
    if (node == nodes.end() || (next && level >= lowest)) continue;
    best = line;
    lowest = level;
    next = node->second;
  }
  // ChooseShards runs before the request is sent, so with no node found it refuses and the 0 in
  // best never goes out.
  RequestHeroAwakeNew(hero.heroId, best, ChooseShards(hero, next));
}

// Uses up heroes of the lowest star for him, or the items that replace them.
void ChooseCards(const HeroRecord& hero) {
  constexpr int kFirstItemStar = 4;
  const std::int64_t item = GetHeroStarItem(kFirstItemStar).value_or(0);
  // The callback keeps the ID and the item by value, as the window may call it after this function
  // has returned and the reference is gone.
  OpenWindow(MaterialCardPickerParam{
      .heroId = hero.heroId,
      .modelId = hero.modelId,
      .cardInfo = {"other", 1, 2},
      .selectItemId = item,
      .callback = [heroId = hero.heroId, item](std::int64_t itemCount, const HeroIds& cards) {
        // Two are needed in all: two cards, one card and one item, or two items. Any other choice
        // sends nothing.
        if (itemCount + std::ssize(cards) == 2) {
          RequestHeroStarUp(heroId, {{}, cards, item, itemCount}, false);
        }
      }});
}

void Lock(const HeroRecord& hero) { RequestHeroLock(hero.heroId, !hero.isLock); }

void Reset(const HeroRecord& hero) {
  RefuseWith(DescribeResetHindrance(hero));
  const auto payment = Cover({.diamonds = GetHeroResetPrice(hero.star)});
  if (!payment) return;
  RequestHeroReset(hero.heroId, [payment](const Ref<Award>& returned) {
    payment->Book();
    if (returned && returned->HasGoods()) ShowReward(returned);
  });
}

// An entry in kActions is enough for a new action: DoWithHeroes finds it by name and DoAnything
// picks from the same table.
struct Action {
  const char* name;
  void (*run)(const HeroRecord& hero);
};
constexpr Action kActions[] = {{"level", RaiseLevel}, {"star", RaiseStar},     {"stage", RaiseStage}, {"learn", Learn},
                               {"lock", Lock},        {"weapon", RaiseWeapon}, {"reset", Reset}};

// The hero's window. Its arrows lead through the player's heroes, and then the models that he doesn't have.
void Show(int id) {
  HeroDetailParam param{.sourceType = "HeroList"};
  for (const auto& hero : gHeroData.heroes) param.heroDataList.push_back({hero->modelId, hero->heroId});
  for (const auto& model : TD.getTable("ct_hero").m_rows) {
    const std::int64_t modelId = model->intValue("id");
    if (GetMaxStarHeroData(modelId).heroId) continue;
    param.heroDataList.push_back({modelId});
  }
  for (const auto& [modelId, heroId] : param.heroDataList) {
    ++param.heroIdx;
    // Owned heroes answer to their hero ID and the others to their model ID. With hero 17 of model
    // 3006 in the list, 17 finds him and 3006 doesn't.
    if (id != (heroId != 0 ? heroId : modelId)) continue;
    param.modelId = modelId;
    param.heroId = heroId;
    OpenWindow(param);
    return;
  }
  throw Refusal("there is no hero " + ToText(id) + "; see: heroes");
}

std::string DoWithHeroes(const CommandLine& line) {
  if (line.words.size() < 2) return PrintHeroes();
  const std::string& action = line.words[1];
  if (action == "show" || action == "cards") {
    const int id = line.LastWhole(2, "which hero? See: heroes");
    // Show gets the bare ID, as it may be that of a model he doesn't own; cards need a hero.
    action == "show" ? Show(id) : ChooseCards(*FindHero(id));
    LetGameAnswer();
    return "";
  }
  if (action == "book") return RaiseBook(line);
  for (const Action& known : kActions) {
    if (action != known.name) continue;
    const int heroId = line.LastWhole(2, "of which hero? See: heroes");
    // The hero is looked up again for printing, so the text comes from the record as it is after
    // the action.
    return DoAndList([&] { known.run(*FindHero(heroId)); }, [&] { return PrintHero(*FindHero(heroId)); },
                     "he can't do that now, or you can't pay for it");
  }
  throw Refusal("\"" + action + "\" isn't something you can do with heroes; see: help heroes");
}

std::string DoAnything(Dice& dice) {
  if (gHeroData.heroes.empty()) return "";
  // A third of the lines are for a window; of the rest one in nine raises a book, which makes 2 in
  // 27 overall.
  if (dice.OneIn(3))
    return std::string("heroes ") + dice.Pick({"show ", "cards "}) + ToText(dice.Pick(gHeroData.heroes)->heroId);
  if (dice.OneIn(9)) return "heroes book " + ToText(dice.Pick(gHeroData.heroes)->modelId);
  return std::string("heroes ") + dice.Pick(kActions).name + " " + ToText(dice.Pick(gHeroData.heroes)->heroId);
}

const RegisterCommand kHeroes({
    .usage = "heroes [show|level|star|stage|learn|weapon|cards|lock|reset|book ID]",
    .purpose = "your heroes; show opens one's window, level, star and stage raise him, learn and weapon make him\n"
               "stronger, and cards gives other heroes for his next star; reset takes him back to level 1, for\n"
               "diamonds from his second star on; book raises the book of a model",
    .run = DoWithHeroes,
    .any = DoAnything,
});

}  // namespace
