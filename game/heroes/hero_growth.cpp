/*
 * Sends the player's deeds on heroes to the server and brings the local data in line once the
 * answer is there. The replies don't repeat what was spent, so each callback captures the heroes
 * and items of its request and takes them away itself. The caller's callback runs after these
 * changes and can read the new state. Two things are shared between calls: the list of level-ups
 * without an answer, which lets windows reckon in advance, and gHeroData.rebornInfo, which the
 * reborn requests fill in step by step.
 */
#include "game/heroes/hero_growth.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_weapon.h"
#include "game/heroes/recruit.h"
#include "game/items/price.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/network.h"

namespace {

void RemoveHeroes(const HeroIds& heroIds) {
  for (const std::int64_t heroId : heroIds) DeleteOneHero(heroId);
}

void Remove(const HeroMaterial& material) {
  RemoveHeroes(material.selfCards);
  RemoveHeroes(material.otherCards);
  // The star and awakening requests send only the number of items, so selectItemId matters just
  // here, for taking them out of the bag.
  if (material.itemCount > 0) Pay({.items = {{material.selectItemId, material.itemCount}}});
}

// Each lives as long as its request.
std::vector<std::weak_ptr<const HeroLevelUpRequest>>& GetLevelUps() {
  // Holds weak pointers, so nobody has to take an entry out: the next call drops those whose
  // request is gone.
  static std::vector<std::weak_ptr<const HeroLevelUpRequest>> underWay;
  std::erase_if(underWay, [](const auto& levelUp) { return levelUp.expired(); });
  return underWay;
}

}  // namespace

// ---- Growth ----

void RequestHeroLevelUp(std::int64_t heroId, const std::vector<ItemRecord>& items,
                        std::function<void(int oldLevel)> callback) {
  // The reply's callback is meant to be the lasting owner. The entry thus also ends when the
  // callback is thrown away without having been called.
  auto underWay = std::make_shared<const HeroLevelUpRequest>(HeroLevelUpRequest{heroId, items});
  GetLevelUps().push_back(underWay);
  SendRequestQuietly(HeroLevelUpRequest{heroId, items}, [=](const HeroReply* reply) mutable {
    // Comes before the event and the updates. Otherwise whoever reacts to them could still count
    // these items as under way, although they are paid or free again.
    underWay.reset();
    // Windows go back from what they have shown in advance.
    if (!reply) return PostEvent(EVENT_TYPE::e_event_type_items_updated);
    const auto hero = GetHeroDataByHeroId(heroId);
    // Has to be read before UpdateOneHeroData stores the new level. It is 0 when the hero isn't
    // known.
    const int oldLevel = hero ? hero->level : 0;
    UpdateOneHeroData(reply->hero);
    for (const ItemRecord& item : items) Pay({.items = {{item.itemId, item.count}}});
    if (callback) callback(oldLevel);
  });
}

std::vector<ItemRecord> GetLevelUpItemsUnderWay(std::int64_t heroId) {
  std::vector<ItemRecord> items;
  for (const auto& weak : GetLevelUps()) {
    const auto levelUp = weak.lock();
    if (levelUp && (heroId == 0 || levelUp->heroId == heroId)) {
      // Entries are appended, not merged: two level-ups with 2 and 3 of the same item give two
      // records, and the caller has to add them up to 5.
      items.insert(items.end(), levelUp->items.begin(), levelUp->items.end());
    }
  }
  return items;
}

void RequestHeroStarUp(std::int64_t heroId, const HeroMaterial& material, bool useDiamond, HeroAwardCallback callback) {
  // The request's last field, heroId, is left out on purpose: when set, the same message recruits
  // a commander.
  SendRequestQuietly(HeroStarUpRequest{heroId, material.selfCards, material.otherCards, material.itemCount, useDiamond},
                     [material, callback](const HeroGrownReply& reply) {
                       UpdateOneHeroData(reply.hero);
                       Remove(material);
                       if (callback) callback(reply.returnAward);
                       RequestHeroCollection();
                     });
}

void RequestHeroStageUp(std::int64_t heroId, std::int64_t selectItemId, std::int64_t selectCardId, bool isUseDiamond,
                        int upCount, std::function<void(bool result, const Ref<Award>& returnAward)> callback) {
  enum UpType { kWithItem = 1, kWithCard = 2 };
  // With neither an item nor a hero, upType stays empty and the request goes out without material.
  HeroStageUpRequest request{.upHeroId = heroId, .useDiamond = isUseDiamond, .upCount = upCount};
  if (selectItemId != 0) {
    request.upType = kWithItem;
    request.consumeItemId = selectItemId;
  }
  if (selectCardId != 0) {
    request.upType = kWithCard;
    request.consumeHeroId = selectCardId;
  }
  SendRequestQuietly(request, [=](const HeroStageUpReply& reply) {
    UpdateOneHeroData(reply.hero);
    if (selectCardId != 0) DeleteOneHero(selectCardId);
    // One item goes for each stage, so an upCount of 3 takes 3 of them, whereas a hero is used up
    // once, whatever upCount is.
    if (selectItemId != 0) Pay({.items = {{selectItemId, upCount}}});
    if (callback) callback(reply.result, reply.returnAward);
    PostEvent(EVENT_TYPE::e_event_type_hero_stage_success);
  });
}

void RequestHeroAwake(std::int64_t heroId, int awakeType, const HeroMaterial& material, bool useDiamond,
                      HeroAwardCallback callback) {
  // The same course as in RequestHeroStarUp, but the collection isn't asked for again afterwards.
  SendRequestQuietly(
      HeroAwakeRequest{heroId, awakeType, material.selfCards, material.otherCards, material.itemCount, useDiamond},
      [material, callback](const HeroGrownReply& reply) {
        UpdateOneHeroData(reply.hero);
        Remove(material);
        if (callback) callback(reply.returnAward);
      });
}

void RequestHeroStarUpNew(std::int64_t heroId, const HeroItems& costItemMap, HeroAwardCallback callback) {
  SendRequest(HeroShardStarUpRequest{heroId, costItemMap}, [costItemMap, callback](const HeroGrownReply& reply) {
    UpdateOneHeroData(reply.hero);
    Pay(Price().Add(costItemMap));
    if (const auto hero = reply.hero) {
      // Takes the star from the reply, which is the one after the rise. A reply without a hero
      // leaves both unlock states alone.
      UpdatetHeroAwakeFirstUnlockState(hero->modelId, hero->star);
      UpdatetHeroWeaponFirstUnlockState(hero->modelId, hero->star);
    }
    if (callback) callback(reply.returnAward);
    RequestHeroCollection();
  });
}

void RequestHeroAwakeNew(std::int64_t heroId, int awakeType, const HeroItems& costItemMap, HeroAwardCallback callback) {
  SendRequest(
      HeroShardAwakeRequest{heroId, awakeType, costItemMap}, [costItemMap, callback](const HeroGrownReply& reply) {
        UpdateOneHeroData(reply.hero);
        Pay(Price().Add(costItemMap));
        if (callback) callback(reply.returnAward);
      });
}

void RequestUpgradeFriendship(std::int64_t heroId, std::int64_t friendshipId, const HeroIds& friendHeroIds,
                              bool useDiamond, std::function<void(const HeroReply& reply)> callback) {
  // The friends are only named in the request: none of them is removed when the answer comes.
  SendRequest(
      HeroFriendshipUpRequest{heroId, friendshipId, friendHeroIds, useDiamond}, [callback](const HeroReply& reply) {
        UpdateOneHeroData(reply.hero);
        PostEvent(EVENT_TYPE::e_event_type_hero_friendship_upgrade_success);
        PostEvent(EVENT_TYPE::e_event_type_hero_redpoint_upgrade);
        if (callback) callback(reply);
      });
}

// ---- Trades ----

void RequestHeroDecompose(const HeroIds& heroIds, bool diamondDouble, bool diamondConvert, HeroAwardCallback callback) {
  SendRequestQuietly(HeroDecomposeRequest{heroIds, diamondDouble, diamondConvert},
                     [heroIds, callback](const HeroDecomposeReply& reply) {
                       // The heroes go before the callback runs, so a list that it redraws no
                       // longer shows them. The award is only handed on, not booked.
                       RemoveHeroes(heroIds);
                       if (callback) callback(reply.award);
                     });
}

void RequestHeroCompose(const HeroIds& heroIds, bool isUseDiamond,
                        std::function<void(const Ref<HeroRecord>& hero, const Ref<Award>& award)> callback) {
  SendRequestQuietly(HeroComposeRequest{heroIds, isUseDiamond}, [heroIds, callback](const HeroAwardReply& reply) {
    UpdateOneHeroData(reply.hero);
    RemoveHeroes(heroIds);
    if (callback) callback(reply.hero, reply.award);
  });
}

void RequestHeroLock(std::int64_t heroId, bool lock, std::function<void()> callback) {
  SendRequest(HeroLockRequest{heroId, lock}, [=] {
    // The answer is empty, so the flag is set here from the request. The hero is looked up only
    // now, since he may have gone in the meantime; the callback runs even then.
    if (const auto hero = GetHeroDataByHeroId(heroId)) {
      hero->isLock = lock;
      UpdateOneHeroData(hero);
    }
    if (callback) callback();
  });
}

void RequestHeroReset(std::int64_t heroId, HeroAwardCallback callback) {
  SendRequest(HeroResetRequest{heroId}, [callback](const HeroAwardReply& reply) {
    UpdateOneHeroData(reply.hero);
    // Booked before the event and the callback. The callback gets the award for display and must
    // not book it again.
    HandleRewardData(reply.award);
    PostEvent(EVENT_TYPE::e_event_type_hero_reset_success);
    if (callback) callback(reply.award);
  });
}

void RequestHeroListRecruit(const HeroListRecruitRequest& param, std::function<void(const HeroReply& reply)> callback) {
  // param.heroId is a model, not an owned hero. It is copied because param is a reference that may
  // not outlive the call.
  SendRequest(param, [modelId = param.heroId, callback](const HeroReply& reply) {
    UpdateOneHeroData(reply.hero);
    const auto model = GetHeroCfgById(modelId);
    const auto shard = model ? GetItemById(model->intValue("shard_exchange_1")) : nullptr;
    if (shard) {
      // The price comes from two tables: the model names its fragment, and the fragment's own row
      // says how many make a hero. A value of 30.5 takes 30. If either row is missing, nothing is
      // taken.
      Pay(Price().Add(shard->intValue("ID"), std::floor(shard->doubleValue("item_para2"))));
    }
    if (callback) callback(reply);
  });
}

bool RecruitIsChangHero(std::int64_t modelId) {
  const auto pool = GetRecruitInfo(RecruitPool::kSenior);
  if (!pool || !pool->wish) return false;
  const RecruitWish& wish = *pool->wish;
  const auto place = std::ranges::find(wish.wishHero, modelId) - wish.wishHero.begin();
  // With the wishes 11, 12 and 13, model 12 reads getDetail[1], and model 99 reads getDetail[0].
  // The answers may be fewer than the wishes; a missing one counts as not selected.
  const std::size_t index = place < std::ssize(wish.wishHero) ? place : 0;  // without a wish, the first answer
  return index < wish.getDetail.size() && wish.getDetail[index] != 0;
}

// ---- Reborn ----

void RequestHeroRebortInfo() {
  SendRequest(HeroRebornInfoRequest{}, [](const HeroRebornInfo& reply) {
    gHeroData.rebornInfo = {reply.modelId.value_or(0), reply.remainTimes};  // without a target, 0: it is known
    PostEvent(EVENT_TYPE::e_event_type_hero_request_reborn_info_success);
  });
}

void RequestSelectRebortTarget(std::int64_t modelId) {
  SendRequest(HeroRebornTargetRequest{modelId}, [modelId] {
    // The reply carries nothing, so the target comes from the request. The remaining times stay as
    // they were.
    gHeroData.rebornInfo.modelId = modelId;
    PostEvent(EVENT_TYPE::e_event_type_hero_reborn_select_target);
  });
}

void RequestHeroRebort(std::int64_t consumeHeroId, std::function<void(const HeroRebornReply& reply)> callback) {
  SendRequest(HeroRebornRequest{consumeHeroId}, [=](const HeroRebornReply& reply) {
    // Only a final result swaps the heroes. The award and the remaining times below are booked in
    // either case.
    if (reply.result && reply.hero) {
      DeleteOneHero(consumeHeroId);
      UpdateOneHeroData(reply.hero);
    }
    HandleRewardData(reply.award);
    gHeroData.rebornInfo.remainTimes = reply.remainTimes;
    if (callback) callback(reply);
  });
}

void RequestSaveRebortResult(bool save, std::function<void(const HeroReply& reply)> callback) {
  // The callback isn't told the value of save, so a caller that has to remove the old hero must
  // remember it.
  SendRequest(HeroRebornSaveRequest{save}, [callback](const HeroReply& reply) {
    UpdateOneHeroData(reply.hero);
    if (callback) callback(reply);
  });
}
