/*
 * Sends the equipment requests and brings the shared equipment data up to date when the answer
 * arrives. Where the answer carries a piece of the player's, it goes through UpdateOneEquipData;
 * where it carries nothing, as for wearing or stopping a queue, the change is booked from the
 * arguments of the request. The local data is changed first, events follow, and the caller's
 * callback runs last, so it sees the finished state.
 */
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/equip/windows/develop/window_352_equip_develop.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/items/price.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// The piece of a reply; empty when none came.
template <class Reply> Ref<HeroEquipRecord> GetEquip(const Reply* reply) {
  return reply ? reply->equip : Ref<HeroEquipRecord>();
}

// An answer without a slot leaves the queue as it was and posts no event.
void StoreSlot(const EquipUpgradeReply* reply) {
  if (reply && reply->upgrade) UpdateOneEquipUpgradeData(*reply->upgrade);
}

// Empties the slots of a hero that hold a piece.
void TakeOff(std::int64_t heroId, std::int64_t equipId) {
  // Changes the hero's side alone. Whoever calls this sets the heroId of the piece.
  const Ref<HeroRecord> hero = GetHeroDataByHeroId(heroId);
  if (!hero) return;
  for (auto& [slot, worn] : hero->equips) {
    if (worn == equipId) worn = 0;
  }
}

// Keeps both sides of the link in step: heroId on the piece and the slot on the hero. If A in slot
// 1 and B in slot 2 change places, both lose their heroId first and then get it back. In a single
// pass, slot 2 would clear B's heroId just after slot 1 had set it.
void Wear(std::int64_t heroId, const EquipWearChange& change) {
  // All come off before any is put on: two pieces may change places.
  for (const auto& [slot, pieces] : change) {
    if (const auto before = GetEquipDataById(pieces.prevId)) before->heroId = 0;
  }
  const Ref<HeroRecord> hero = GetHeroDataByHeroId(heroId);
  for (const auto& [slot, pieces] : change) {
    if (const auto equip = GetEquipDataById(pieces.equipId)) {
      // Still has a wearer after the first pass, so it comes from a slot outside this change. That
      // slot is emptied before heroId is overwritten, as the old wearer is known only from there,
      // and before the new slot is filled, as it may be the same hero.
      if (equip->heroId > 0) TakeOff(equip->heroId, equip->id);
      equip->heroId = heroId;
    }
    // An equipId of 0 empties the slot.
    if (hero) hero->equips[slot] = pieces.equipId;
  }
}

}  // namespace

void RequestEquipInfo(std::function<void()> callback) {
  SendRequestQuietly(EquipInfoRequest{}, [callback = std::move(callback)](EquipInfoReply* reply) {
    if (reply) {
      // Offers are merged one by one because each needs its computed fields. The counts and queues
      // below replace the held ones as a whole and are moved out of the reply, which must not be
      // read for them afterwards.
      UpdateEquipRemakeRecord(reply->refresh);
      gEquipData.equipsRemakeCountMap = std::move(reply->refreshGoodCount);
      gEquipData.equipsUpgradeMap = std::move(reply->upgrade);
      gEquipData.capacity = reply->capacity;
    }
    // No event is posted here, so the callback is the sign that the data has arrived.
    if (callback) callback();
  });
}

void RequestOpenEquipUradeUI() {
  RequestEquipInfo([] { OpenWindow(EquipDevelopParam{}); });
}

void RequestEquipMake(std::int64_t cfgId, bool useDiamond, EquipCallback callback) {
  SendRequestQuietly(EquipMakeRequest{cfgId, useDiamond}, [=](const EquipReply* reply) {
    // Without a piece in the reply nothing is stored or posted, and the callback gets an empty
    // reference.
    const Ref<HeroEquipRecord> equip = UpdateOneEquipData(GetEquip(reply));
    if (callback) callback(equip);
  });
}

void RequestEquipRemake(std::int64_t equipId, bool combo, bool useDiamond, EquipCallback callback) {
  SendRequestQuietly(EquipRemakeRequest{equipId, combo, useDiamond}, [=](const EquipRemakeReply* reply) {
    const Ref<HeroEquipRecord> result = GetEquip(reply);
    if (result) {
      // Filed under the ID of the piece it would replace, which itself stays unchanged. The fields
      // are computed in place, so the callback gets them too.
      gEquipData.equipsRemakeMap[result->id] = ExtendEquipData(result);
      gEquipData.equipsRemakeCountMap[result->id] = reply->goodCount;
    }
    if (callback) callback(result);
  });
}

void RequestSaveRemakeResult(std::int64_t equipId, bool replace, std::function<void()> callback) {
  SendRequestQuietly(EquipRemakeSaveRequest{equipId, replace}, [=](const EquipReply* reply) {
    // The event is held back here and posted after the offer has been deleted.
    const Ref<HeroEquipRecord> equip = UpdateOneEquipData(GetEquip(reply), true);
    // Runs whether the result was taken or not: either way the decision has been made.
    DeleteEquipRemakeRecord(equipId);
    if (equip) PostEvent(EVENT_TYPE::e_event_type_update_one_equip_data);  // listeners no longer find the offer
    if (callback) callback();
  });
}

void RequestEquipDecompose(std::int64_t equipId, std::function<void(const EquipDecomposeReply& reply)> callback) {
  SendRequestQuietly(EquipDecomposeRequest{equipId}, [=](const EquipDecomposeReply* reply) {
    // A missing reply is treated as an empty one, so the steps below need no check and the
    // callback can take a reference.
    const EquipDecomposeReply given = reply ? *reply : EquipDecomposeReply();
    DeleteOneEquip(equipId);
    HandleRewardData(given.reward);
    if (callback) callback(given);
  });
}

void RequestEquipForge(std::int64_t equipId, const std::optional<ItemCost>& material, EquipCallback callback) {
  SendRequestQuietly(EquipForgeRequest{equipId}, [=](const EquipReply* reply) {
    // Paid before the piece is stored, because storing posts an event and its listeners should
    // find the material already gone.
    if (material) Pay({.items = {*material}});
    const Ref<HeroEquipRecord> equip = UpdateOneEquipData(GetEquip(reply));
    if (callback) callback(equip);
  });
}

void RequestEquipLock(std::int64_t equipId, bool lock, EquipCallback callback) {
  SendRequestQuietly(EquipLockRequest{equipId, lock}, [=](const EquipReply* reply) {
    const Ref<HeroEquipRecord> equip = UpdateOneEquipData(GetEquip(reply));
    // Posted in addition to the general update event, and also when the reply held no piece.
    PostEvent(EVENT_TYPE::e_event_type_equip_lock_change);
    if (callback) callback(equip);
  });
}

void RequestEquipBagAdd(int num, std::function<void()> callback) {
  SendRequestQuietly(EquipBagRequest{num}, [=](const EquipBagReply* reply) {
    // The reply holds the capacity to keep, not an amount to add to the present one.
    if (reply) gEquipData.capacity = reply->num;
    if (callback) callback();
  });
}

void RequestEquipWear(std::int64_t heroId, const EquipWearChange& change, std::function<void()> callback) {
  // The change is captured as a copy, since the caller's map may be gone when the answer comes.
  SendRequestQuietly(EquipWearRequest{heroId, change}, [=] {
    Wear(heroId, change);
    UpdateGarrisonHeroListData();  // also of a hero who has lost a piece to him
    PostEvent(EVENT_TYPE::e_event_ctype_garrison_herodata_to_player);
    PostEvent(EVENT_TYPE::e_event_type_hero_equip_change);
    if (callback) callback();
  });
}

void RequestEquipShare(std::int64_t equipId, int channelType, std::function<void()> callback) {
  SendRequestQuietly(EquipShareRequest{equipId, channelType}, [=] {
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_share_equipment_succ"));
    if (callback) callback();
  });
}

// ---- The upgrade queues ----

void RequestEquipUpgrade(std::int64_t equipId, int slot, std::function<void()> callback) {
  SendRequestQuietly(EquipUpgradeRequest{equipId, slot}, [=](const EquipUpgradeReply* reply) {
    StoreSlot(reply);
    if (callback) callback();
  });
}

void RequestEquipUpgradeSpeed(std::int64_t equipId, int slot, const std::map<std::int64_t, std::int64_t>& useItems,
                              std::function<void()> callback) {
  SendRequestQuietly(EquipSpeedUpRequest{equipId, slot, useItems}, [=](const EquipUpgradeReply* reply) {
    // Booked before the slot is stored, whose event would otherwise reach listeners with the old
    // item counts.
    Pay(Price().Add(useItems));
    StoreSlot(reply);
    if (callback) callback();
  });
}

void RequestEquipStopUpgrade(std::int64_t equipId, int slot, std::function<void()> callback) {
  SendRequestQuietly(EquipStopRequest{equipId, slot}, [=] {
    // The answer brings no slot, so an empty one is stored: equipId 0 with fresh timing. That
    // makes the queue count as idle again.
    UpdateOneEquipUpgradeData({.slot = slot});
    if (callback) callback();
  });
}
