// Requests that raise, trade and reshape heroes, and previews of what such a step would give.
//
// A reply stores the hero, and takes away the heroes and items that were spent, whatever else it says. Resources and
// diamonds are booked by the caller, and so are the awards that a callback gets, unless it is said otherwise. A refused
// request doesn't call back.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/heroes/data_hero.h"

struct Award;
struct HeroRebornReply;
struct HeroReply;
struct ItemRecord;

using HeroIds = std::vector<std::int64_t>;
using HeroItems = std::map<std::int64_t, std::int64_t>;                  // item to count
using HeroAwardCallback = std::function<void(const Ref<Award>& award)>;  // empty when nothing was granted

// What is used up for another hero.
struct HeroMaterial {
  HeroIds selfCards, otherCards;                 // heroes of the same model, and of any
  std::int64_t selectItemId = 0, itemCount = 0;  // items in place of missing heroes
};

// ---- Growth ----

// Level with items, star with heroes, stage with an item or a hero. These requests show no busy overlay.
void RequestHeroLevelUp(std::int64_t heroId, const std::vector<ItemRecord>& items,
                        std::function<void(int oldLevel)> callback = {});
// The items of all level-ups that the server hasn't answered yet: they are still in the bag, and don't count for the
// hero yet.
std::vector<ItemRecord> GetLevelUpItemsUnderWay(std::int64_t heroId);  // 0: of all heroes
void RequestHeroStarUp(std::int64_t heroId, const HeroMaterial& material, bool useDiamond,
                       HeroAwardCallback callback = {});
// With an item or a hero; 0: none. `result`: the stage rose.
void RequestHeroStageUp(std::int64_t heroId, std::int64_t selectItemId, std::int64_t selectCardId, bool isUseDiamond,
                        int upCount, std::function<void(bool result, const Ref<Award>& returnAward)> callback = {});

// Star and awakening with fragments. awakeType: talent line 1 to 3, or the awakening skill: 4.
void RequestHeroStarUpNew(std::int64_t heroId, const HeroItems& costItemMap, HeroAwardCallback callback = {});
void RequestHeroAwakeNew(std::int64_t heroId, int awakeType, const HeroItems& costItemMap,
                         HeroAwardCallback callback = {});

void RequestUpgradeFriendship(std::int64_t heroId, std::int64_t friendshipId, const HeroIds& friendHeroIds,
                              bool useDiamond, std::function<void(const HeroReply& reply)> callback = {});

// ---- Trades ----

// diamondDouble: pays in diamonds, for a multiple of the reward. diamondConvert: pays missing resources in diamonds.
void RequestHeroDecompose(const HeroIds& heroIds, bool diamondDouble, bool diamondConvert,
                          HeroAwardCallback callback = {});
void RequestHeroCompose(const HeroIds& heroIds, bool isUseDiamond,
                        std::function<void(const Ref<HeroRecord>& hero, const Ref<Award>& award)> callback = {});
void RequestHeroLock(std::int64_t heroId, bool lock, std::function<void()> callback = {});
// Back to level 1; the award is booked.
void RequestHeroReset(std::int64_t heroId, HeroAwardCallback callback = {});

// Gets a hero who isn't owned, in exchange for his fragments.
struct HeroListRecruitRequest;
void RequestHeroListRecruit(const HeroListRecruitRequest& param,
                            std::function<void(const HeroReply& reply)> callback = {});

// ---- Reborn: a hero becomes one of the chosen model ----

void RequestHeroRebortInfo();
void RequestSelectRebortTarget(std::int64_t modelId);
// The award is booked, but the caller books the item that this costs. A result that isn't final waits for
// RequestSaveRebortResult, and the hero stays until then.
void RequestHeroRebort(std::int64_t consumeHeroId, std::function<void(const HeroRebornReply& reply)> callback = {});
// When the result is kept, the caller removes the old hero.
void RequestSaveRebortResult(bool save, std::function<void(const HeroReply& reply)> callback = {});

// ---- What a step would give ----

struct HeroRefund {
  HeroItems items;
  std::map<int, std::int64_t> resources;  // the rest, too little for an item; by resource code
};
HeroRefund GetResetHeroReward(std::int64_t heroId);
HeroRefund GetResetHeroReward(const HeroRecord& hero);

struct HeroDecomposeValue {
  HeroItems items;
  int costType = 1;  // resource code
  std::int64_t costNum = 0;
};
HeroDecomposeValue GetHeroDecomposeRewards(std::int64_t heroId, bool useDiamond);

struct MaterialCard {
  std::string cardType;  // "self": of the same model, "other": of any
  int cardStar = 0;
  int cardNum = 1;  // that the step takes
};

// Why a hero can't rise in stage or be reset now, in the words of the button's warning; empty when he can.
std::string DescribeStageHindrance(const HeroRecord& hero);
std::string DescribeResetHindrance(const HeroRecord& hero);

bool GetHeroIsNurturance(std::int64_t heroId);                 // has grown at all
double GetHeroResetPrice(int star);                            // in diamonds
double GetHeroStagePrice(const HeroRecord& hero, int stages);  // in gold, for the next ones together

// ---- Items that serve as material ----

std::optional<std::int64_t> GetHeroStarItem(int star);  // in place of a hero of that star, from 4 on
std::vector<std::int64_t> GetHeroStageItem(int stage);  // those that raise heroes of that stage
std::vector<std::int64_t> GetHeroStageItemTotal();

// ---- Given by the game's interfaces; nothing here calls them yet ----

// Awakening with heroes as material, without a busy overlay. RequestHeroAwakeNew explains the awakeType.
void RequestHeroAwake(std::int64_t heroId, int awakeType, const HeroMaterial& material, bool useDiamond,
                      HeroAwardCallback callback = {});

// Whether the card of a wished hero is shown as selected, in the recruitment.
bool RecruitIsChangHero(std::int64_t modelId);

int GetStarUpMaterialCardNum(const Ref<HeroRecord>& hero, const MaterialCard& card);  // how many there are
