/*
 * Carries out the use of an item from the bag, chosen by the label and effect in its config row.
 * UseBagItem either sends a request through useItemLogic, asks first in another window, or closes
 * the bag and leads elsewhere. A reply runs through HandleRewardData, ApplyUse and Pay in that
 * order, so this code charges the items only after the server has answered.
 */
#include "game/items/windows/bag_item_use.h"

#include <vector>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/corps/data_corps.h"
#include "game/guide/jump_func.h"
#include "game/heroes/recruit.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/items/award.h"
#include "game/items/item_messages.h"
#include "game/items/price.h"
#include "game/items/resource_check.h"
#include "game/items/windows/window_302_item_use_fragment.h"
#include "game/items/windows/window_933_box_select_window.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// What an item does besides giving its award.
void ApplyUse(const BagItemUse& use, const UseItemReply& reply) {
  const ConfigRow& row = *use.entry.row;
  switch (row.intValue("item_effect")) {
    case ItemUseType::kChoiceBox:
    case ItemUseType::kRandomBox:
      // A reply may come without an award, so it is tested before its goods.
      if (reply.award && reply.award->HasGoods()) ShowReward(reply.award);
      break;
    case ItemUseType::kEnergy:
      // Raises the local energy at once: an item_para1 of 50 used three times gives 150. The event
      // is posted even when there is no energy data.
      if (gSLGData.energyData) gSLGData.energyData->Gain(row.intValue("item_para1") * use.useItemNum);
      PostEvent(EVENT_TYPE::e_event_type_slg_update_energy);
      break;
    case ItemUseType::kMoveCity:
      if (reply.mapPoint) JumpSLGMapPos(*reply.mapPoint);
      use.closeBag();
      break;
    default: break;
  }
}

// index: the entries chosen from a box.
void useItemLogic(const BagItemUse& use, const std::vector<int>& index = {}) {
  const std::int64_t itemId = use.entry.GetItemId();
  // The handler runs later, so it copies use and itemId instead of referring to the caller's.
  SendRequest(UseItemRequest{itemId, use.useItemNum, index}, [=](const UseItemReply& reply) {
    HandleRewardData(reply.award);
    ApplyUse(use, reply);
    Pay({.items = {{itemId, use.useItemNum}}});
  });
}

void ChooseFromBox(const BagItemUse& use) {
  OpenWindow(ChoiceBoxParam{
      .itemdata = use.entry, .suretCallBack = [use](const std::vector<int>& itemIndexList, std::int64_t useNum) {
        // The count is picked in the box window, so the caller is told of it, and a copy of use
        // carries it to the request.
        use.chooseNum(useNum);
        BagItemUse chosen = use;
        chosen.useItemNum = useNum;
        useItemLogic(chosen, itemIndexList);
      }});
}

void UseResource(const BagItemUse& use) {
  const ConfigRow& row = *use.entry.row;
  const int code = row.int32Value("item_effect");
  // A smaller count is sent at once; only one that reaches the usable maximum goes through the
  // unlock check and the overflow question.
  if (use.useItemNum < GetMaxUsableNum(use.entry)) return useItemLogic(use);
  if (!IsPlayerResourceUnlocked(code)) {
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_res_unlocked_tips", {Local::GetResourceTypeName(code)}));
    return;
  }
  // The gain is that of all the pieces together: 5 packs of 1000 add 5000. Without overflow the
  // lambda runs immediately.
  AskBeforeOverflow(code, row.doubleValue("item_para1") * static_cast<double>(use.useItemNum), [use] {
    useItemLogic(use);
  });
}

void OpenRecruitment(std::int64_t itemId) {
  int pool = RecruitPool::kOrdinary;
  // An item that is neither of these two opens the ordinary pool.
  if (itemId == ITEM_TYPES::item_commander_recruit_rare) pool = RecruitPool::kSenior;
  if (itemId == SS_Recruit_ItemId) pool = RecruitPool::kSSEvent;
  OpenWindow(HeroesRecruitParam{});
  OpenWindow(HeroesRecruitParam{pool});
}

void OpenHeroList() {
  OpenWindow(HeroListParam{});
  OpenWindow(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = HeroListParam::kWindow});
}

void ComposeHero(std::int64_t itemId, const ConfigRow& row) {
  // Here item_para2 is the number of pieces needed to compose; for a random_box, UseBagItem reads
  // the same column as a player level.
  if (GetItemNum(itemId) < row.intValue("item_para2")) return WarnKey("loc_shard_compose_item_not_enough");
  OpenWindow(ItemUseFragmentParam{itemId});
}

}  // namespace

void UseBagItem(const BagItemUse& use) {
  const ConfigRow& row = *use.entry.row;
  const std::int64_t itemId = use.entry.GetItemId(), effect = row.intValue("item_effect");
  // Items with the resource label are settled here and never reach the level check or the switch.
  if (row.intValue("item_label") == Bag_Type::Resources) {
    return effect == ItemUseType::kChoiceBox ? ChooseFromBox(use) : UseResource(use);
  }
  // Level 0 lets the other types through.
  const std::int64_t level = row.strValue("item_type") == "random_box" ? row.intValue("item_para2") : 0;
  if (DataPlayer.GetPlayerLevel() < level) return WarnKey("loc_rice_noodle_player_level", {level});
  const auto jump = [&](std::int64_t jumpId) {
    use.closeBag();
    JumpToManager(jumpId);
  };
  switch (effect) {
    case ItemUseType::kHeroGrowth: OpenHeroList(); break;
    case ItemUseType::kRecruit: OpenRecruitment(itemId); break;
    case ItemUseType::kChoiceBox: ChooseFromBox(use); break;
    case ItemUseType::kRandomBox:
    case ItemUseType::kGift:
    case ItemUseType::kHead:
    case ItemUseType::kHeadFrame:
    case ItemUseType::kEnergy: useItemLogic(use); break;
    case ItemUseType::kHeroFragments: jump(17); break;
    case ItemUseType::kOneHeroFragments: jump(4); break;
    case ItemUseType::kHeroCompose: ComposeHero(itemId, row); break;
    case ItemUseType::kEquipRemake: jump(48); break;
    case ItemUseType::kEquipAwake: jump(49); break;
    case ItemUseType::kEquipShop: jump(50); break;
    case ItemUseType::kEquipFragments: jump(51); break;
    case ItemUseType::kMoveCity:
      // Moving needs a corps; without one the request isn't sent.
      if (!IsHasCorps()) return WarnKey("loc_slg_unlock_union");
      useItemLogic(use);
      break;
    case ItemUseType::kCityShield:
      use.closeBag();
      UserCoverItem(itemId, use.entry.GetCount());
      break;
    // An effect not named above does nothing when used.
    default: break;
  }
}
