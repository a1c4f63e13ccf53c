/*
 * Carries what the server sends unasked into the client's state. The handlers at the end give
 * ReadPush a table that ties push types to functions, mostly overloads of Take, which write to
 * gPlayerData and the other stores, then post events or open windows for the UI. The login push
 * fills most of the player's fields, and later pushes change single ones. A new kind of push needs
 * its function and an entry in a handler's table. Refused requests take a separate way, through
 * PlayerResponseErrorHandler.
 */
#include "game/player/pushes.h"

#include <algorithm>
#include <utility>

#include "game/building/data_building.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/push_rows.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/guide/guide.h"
#include "game/heroes/recruit.h"
#include "game/items/item_messages.h"
#include "game/items/price.h"
#include "game/maze/maze_messages.h"
#include "game/player/config_models.h"
#include "game/player/cosmetics.h"
#include "game/player/data_player.h"
#include "game/player/func_unlock.h"
#include "game/player/player_pushes.h"
#include "game/player/resources.h"
#include "game/player/windows/window_1002_addiction.h"
#include "game/player/windows/window_948_update_player_fight.h"
#include "game/radar/data_radar.h"
#include "host/config_table.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "host/scheduler.h"
#include "host/ui/window.h"

namespace {

// ---- The login ----

CosmeticRecord OrDefault(const CosmeticRecord& record, std::int64_t cfgId) {
  // A cfgId of 0 means that nothing is worn. The replacement has an expireAt of 0, so the default
  // never runs out.
  return record.cfgId == 0 ? CosmeticRecord{.cfgId = cfgId} : record;
}

// Functions that have opened since the last login wait to be announced.
void QueueUnlockedFunctions() {
  struct Unlock {
    int function, guide;
    bool isAnnouncedOnce;  // the others wait until the player has opened them
  };
  constexpr Unlock kUnlocks[] = {
      {FUNC_UNLOCK_TYPE::eliteComponent, TRIGGER_GUIDE::Elite_Component_Unlock, true},
      {FUNC_UNLOCK_TYPE::maze, TRIGGER_GUIDE::Maze_Unlock, false},
      {FUNC_UNLOCK_TYPE::ore, TRIGGER_GUIDE::Ore_Unlock, false},
      {FUNC_UNLOCK_TYPE::CorpsBattle, TRIGGER_GUIDE::Corps_Battle_Unlock, false},
      {FUNC_UNLOCK_TYPE::heroWeapon, TRIGGER_GUIDE::Hero_Weapon_Unlock, false},
  };
  for (const Unlock& unlock : kUnlocks) {
    // Skips functions that are still closed and those whose guide value is no longer 0. A value
    // that was never stored counts as 0, so such a function is announced.
    if (!IsFuncOpen(unlock.function) || GetTriggerGuideValue(unlock.guide).value_or(0) != 0) continue;
    gPlayerData.funcUnlockNew.push_back(GetFuncUnlockCfg(unlock.function));
    // The stored 1 makes the check above skip this function at the next login. The other functions
    // are queued again at each login until their value is set elsewhere.
    if (unlock.isAnnouncedOnce) RequestSetTriggerGuideValue(unlock.guide, 1);
  }
}

// Replaces the player's data as a whole. The unlocked functions are queued once: isCheckFuncGuide
// turns true with the first login push, and a further one finds it set and queues nothing while it
// stays so.
void Take(const PlayerLoginPush& push) {
  const PlayerInfoRecord& info = push.playerInfo;
  // Comes before the first field is written, so that forgetting the former account can't take away
  // what this push brings. A push without an ID forgets nothing.
  if (info.playerId != 0) ForgetOtherAccount(info.playerId);
  gPlayerData.playerInfo = info;
  // Heads and frames have separate defaults, hence the argument; castles, name boards and marches
  // get theirs from CurSkinsRecord::Get.
  gPlayerData.useHead = OrDefault(info.headIcon, kDefaultHead);
  gPlayerData.useFrame = OrDefault(info.headFrame, kDefaultSkin);
  gPlayerData.useCastleSkin = info.curSkins.Get(SKIN_TYPE::CASTLE);
  gPlayerData.useNameBoardSkin = info.curSkins.Get(SKIN_TYPE::NAME_BOARD);
  gPlayerData.useMarchSkin = info.curSkins.Get(SKIN_TYPE::MARCH);
  gPlayerData.townsNum = info.townsNum;
  // A negative power is stored as 0 here, whereas a later PowerPush with a negative value is
  // dropped. The copy in playerInfo keeps the number as sent.
  gPlayerData.power = std::max<std::int64_t>(0, info.power);
  gPlayerData.zoneId = info.zoneId;
  gPlayerData.maxPower = info.maxPower;
  gPlayerData.zoneDay = info.zoneDay;
  gPlayerData.zoneDayEnd = timeutils::GetSpanDayTimeStamp(ServerSeconds());
  gPlayerData.createTime = info.createTime;
  gPlayerData.munitionNum = info.ammo;
  gPlayerData.tokenCoin = info.tokenCoin;
  gPlayerData.maxTokenCoin = info.maxTokenCoin;
  gPlayerData.vipLv = info.vipLv;
  gPlayerData.guideValue = info.guideValue;
  // Level 0 is what the record holds when no level was sent; it counts as level 1.
  gPlayerData.oldLevel = info.level == 0 ? 1 : info.level;
  gPlayerData.dispatchTroops = push.dispatchTroops;
  gPlayerData.triggerGuides = push.triggerGuides;
  // An empty list doesn't clear the garrison; it leaves it as it was.
  if (!push.garrisonList.empty()) GetPlayerGarrisonHeroList(push.garrisonList);

  // The gates read what was set above.
  if (!std::exchange(gPlayerData.isCheckFuncGuide, true)) QueueUnlockedFunctions();
  if (const auto id = DataPlayer.GetPlayerID(); id && PlatformHelper.IsPhone()) CrashReporter.setUserId(ToText(*id));
}

// ---- The city ----

void OnPower(std::int64_t power) {
  // The window needs an old value to compare with, so the first known power opens none. Going from
  // 1200 to 1500 passes 1200 and 300; going back passes 1500 and -300. This has to happen before
  // the old value is overwritten below.
  if (gPlayerData.power) {
    OpenWindow(PowerChangeParam{*gPlayerData.power, power - *gPlayerData.power});
  }
  gPlayerData.power = power;
  // The maximum only rises here: a loss of power lowers the current value alone.
  gPlayerData.maxPower = std::max(gPlayerData.maxPower, power);
  PostEvent(EVENT_TYPE::e_event_type_combat_update_push);
}

// Serves both building pushes, as BuildingFinishedPush derives from BuildingStartedPush. Buildings
// of other models, and pushes without a building, change nothing.
void OnBuilding(const BuildingStartedPush& push) {
  const bool isHeroCamp =
      push.building && push.building->modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter;
  if (isHeroCamp) UpdateAllHeroCampList();
}

void Take(const SoldiersTrainedPush& push) {
  if (!push.armyBuildings.empty()) {
    PostEvent(EVENT_TYPE::e_event_attack_barracks_full_ok);
    // The buildings are updated a moment after the event is posted, not together with it. By then
    // the push is gone, so the lambda holds its own copy of them.
    host::timers.Once(0.01, [buildings = push.armyBuildings] {
      for (const TRBBuilding& building : buildings) UpdateBuilding(building);
    });
  }
  // Merges by barracks: those that the push doesn't name keep their count. The login push, in
  // contrast, replaces the whole map.
  for (const auto& [barracks, count] : push.dispatchTroops) gPlayerData.dispatchTroops[barracks] = count;
  PostEvent(EVENT_TYPE::e_event_type_attack_barracks_formation_update);
}

// A support weapon's level is paid with an item as well, which the server doesn't book.
void BookSupportWeapon(const TRBTechnology& weapon, int optType) {
  // An immediate upgrade reports the level already reached, the other operations the level before
  // it. Either way the cost is in the row of the level aimed at: a start or a cancel at level 4
  // reads row 5, and so does an immediate upgrade that reports 5.
  const bool isReached = optType == TechnologyOptType::TECHNOLOGY_LEVEL_UP_IMMEDIATELY;
  // Computed in 64 bits, so that adding 1 to the largest int can't overflow before the range
  // check. The cast to int further down is lossless for the same reason: the level is then between
  // 1 and 100,000.
  const std::int64_t level = std::int64_t{weapon.level.value_or(0)} + (isReached ? 0 : 1);
  constexpr int kHighestLevel = 100'000;
  if (level < 1 || level > kHighestLevel) return;
  const auto row = GetEntityDataModel(weapon.modelId.value_or(0), DataPlayer.GetNationType(), static_cast<int>(level));
  if (!row) return;
  // Just the first entry of the cost is booked. If its ID or its count is missing or 0, nothing
  // is.
  const ItemCount cost = row->Parsed("cost_item", SplitItemRewards).at(0);
  if (!cost.id || !cost.count) return;
  switch (optType) {
    case TechnologyOptType::TECHNOLOGY_LEVEL_UP_START:
    case TechnologyOptType::TECHNOLOGY_LEVEL_UP_IMMEDIATELY: Pay({.items = {{*cost.id, *cost.count}}}); break;
    // A cancelled upgrade gives back what its start took, from the same row, as long as the
    // reported level is the same.
    case TechnologyOptType::TECHNOLOGY_LEVEL_UP_CANCEL: ModifyItemNum(*cost.id, *cost.count); break;
    default: break;
  }
}

void Take(const ResearchPush& push) {
  if (!push.techObject) return;
  const TRBTechnology& technology = *push.techObject;
  constexpr int kSupportWeapon = 3;
  if (technology.type == kSupportWeapon) BookSupportWeapon(technology, push.optType);

  constexpr auto kLandmine = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Landmine;
  // A landmine's level comes from its technology, not from the single building: the loop below
  // gives the new level to all buildings of the model.
  if (technology.modelId != kLandmine) return;
  for (TRBBuilding& building : GetBuildingsOfModel(kLandmine)) {
    building.level = technology.level.value_or(0);
    UpdateBuilding(building);
  }
}

// ---- Goods ----

void OnAward(const Ref<Award>& award) {
  // An award without goods is dropped here, so that no empty reward window appears.
  if (!award || !award->HasGoods()) return;
  HandleRewardData(award);
  ShowReward(award);
}

// Unlike OnAward, books the goods without the reward window and shows a short message for each
// item instead.
void Take(const ItemsCollectedPush& push) {
  const auto award = MakeRef<Award>(push);
  HandleRewardData(award);
  for (const ItemRecord& item : award->items) {
    GlobleFunc.ShowNormalMessageOnMessageLayer(
        tr("loc_collect_item_get_tips", {item.count, Local::GetItemName(item.itemId)}));
  }
}

// The push's type is translated to a resource code; a type without a translation is used as the
// code itself. The value is the new total, not a difference.
void Take(const ResourcePush& push) { SetPlayerResource(GetResourceCode(push.type).value_or(push.type), push.value); }

// ---- What the HUD shows ----

void Take(const FunctionReminderPush& push) {
  // An unknown guideType changes no reminder, but the HUD is still told to refresh.
  switch (push.guideType) {
    case 1: gOreData.beAttackedReminder = push.minePlundered; break;
    case 2: gOreData.isHasDoubleReminder = true; break;
    case 3: gCorpsBattleData.isHasReadyStageReminder = true; break;
    case 4: gCorpsBattleData.fightStageReminderData = push.ava; break;
    case 5: gCorpsBattleData.matchEndReminderData = push.ava; break;
    default: break;
  }
  PostEvent(EVENT_TYPE::e_event_type_refresh_hud_func_reminder);
}

void QueueMarquee(const MarqueePush& push) {
  // Uses the row without a check, so an entry's broadId must be in ct_broadcast. Take looks that
  // up before it calls QueueMarquee.
  const auto typeOf = [](const HorseRaceLampRecord& entry) {
    return TD.getTable("ct_broadcast").row(entry.broadId)->intValue("type");
  };
  constexpr std::size_t kFull = 100;
  constexpr int kNeverDropped = 1;
  auto& queue = gPlayerData.hoserRaceLamp;
  // Makes room by dropping the first entry that isn't of type 1. As the queue is sorted by type,
  // that is the oldest one of the lowest such type: of 1, 1, 2, 2, 3 the first 2 goes. If all 100
  // are of type 1 nothing is dropped, and the queue grows to 101.
  if (queue.size() >= kFull) {
    const auto dropped =
        std::find_if(queue.begin(), queue.end(), [&](const auto& entry) { return typeOf(entry) != kNeverDropped; });
    if (dropped != queue.end()) queue.erase(dropped);
  }
  queue.push_back({push.broadId, push.param});
  // The sort has to be stable: messages of the same type keep their order of arrival. A new type 1
  // added to 1, 3 lands between the two.
  std::stable_sort(queue.begin(), queue.end(), [&](const auto& a, const auto& b) { return typeOf(a) < typeOf(b); });
}

void Take(const MarqueePush& push) {
  // A message that this version doesn't know has no text to show.
  if (TD.getTable("ct_broadcast").row(push.broadId)) QueueMarquee(push);
  PostEvent(EVENT_TYPE::e_event_type_horse_race_lamp_refresh);
  constexpr int kWishGrandPrize = 11;
  if (push.broadId == kWishGrandPrize) PostEvent(EVENT_TYPE::e_event_activity_reward_update);
}

void Take(const PlayerSettingsPush& push) { gPlayerData.openCrossRank = push.openCrossRank; }

void Take(const PowerPush& push) {
  // Power is optional in the push: an absent or negative one neither changes the stored value nor
  // opens the window.
  if (push.power && *push.power >= 0) OnPower(*push.power);
}

void Take(const SupportWeaponPush& push) {
  // The data center is given the technology in encoded form, so the decoded record is encoded
  // again.
  if (push.technology) GameScriptDataCenter.InsertOneTechnology(MessageCodec::Encode(*push.technology));
}

void Take(const HeroExpPeriodPush& push) {
  gPlayerData.firstReciveMsg12601 = true;
  DataPlayer.SetHeroExpEndTime(push.endTime);
}

void Take(const AwardPush& push) { OnAward(push.award); }

void Take(const PayRebatePush& push) {
  gPlayerData.payRebatDiamond = push.amount;
  gPlayerData.commonClaimed = push.commonClaimed;
  // The arrival of the push is itself what opens the rebate, whatever the amount; no push handled
  // here closes it again.
  gPlayerData.isPayRebatOpen = true;
}

void Take(const FunctionsUnlockedPush& push) {
  for (const int function : push.funcIds) {
    // The radar needs its data requested once it opens. Other functions in the list need nothing
    // here.
    if (function == FUNC_UNLOCK_TYPE::radae) RequestRadarInfo();
  }
}

void Take(const CorpsItemPush& push) {
  if (push.corpsItems) AddOneCorpsItem(push.corpsItems);
}

void Take(const ItemsPush& push) {
  for (const auto& item : push.items) UpdateOneItem(item);
}

void Take(const PurchasePush& push) {
  // Books the first resource entry, as diamonds. Without an award, or with one that has no
  // resources, nothing changes.
  if (push.award && !push.award->resources.empty()) {
    AddPlayerResource(RESOURCE_CODE::DIAMOND, static_cast<double>(push.award->resources.front().count));
  }
}

}  // namespace

void PlayerPushHandler(int type, int, std::string_view data, int state) {
  if (state != 0) return;
  // The type given to On also picks the overload of Take. BuildingFinishedPush goes through a
  // lambda, which passes it on as its base type. HeadUnlockedPush has no fields to tell what was
  // unlocked, so the whole list is requested again.
  ReadPush(
      type, data,
      {
          On<PlayerSettingsPush>(Take),
          On<PlayerLoginPush>(Take),
          On<HeadUnlockedPush>([] { RequestHeadAndFrameList(); }),
          On<PowerPush>(Take),
          On<BuildingStartedPush>(OnBuilding),
          On<BuildingFinishedPush>([](const BuildingFinishedPush& push) { OnBuilding(push); }),
          On<SoldiersTrainedPush>(Take),
          On<ResearchPush>(Take),
          On<SupportWeaponPush>(Take),
          On<HeroExpPeriodPush>(Take),
          On<AwardPush>(Take),
          On<PayRebatePush>(Take),
          On<ResourcePush>(Take),
          On<FunctionReminderPush>(Take),
          On<FunctionsUnlockedPush>(Take),
          On<MarqueePush>(Take),
          On<CorpsItemPush>(Take),
          On<ItemsPush>(Take),
          On<ItemsCollectedPush>(Take),
      });
}

void IAPPushHandler(int type, int, std::string_view data) {
  // Both entries are for the same push. The first doesn't read its content, so the loading window
  // is closed even if the purchase brought no award; the second books the diamonds.
  ReadPush(type, data, {On<PurchasePush>([] { GlobleFunc.RemoveWindowLoding(); }), On<PurchasePush>(Take)});
}

void AddictionPushHandler(int type, int, std::string_view data, int state) {
  if (state != 0) return;
  ReadPush(type, data,
           {On<AddictionPush>([](const AddictionPush& push) { OpenWindow(AddictionParam{push.warning}); })});
}

// ---- Refused requests ----

void PlayerResponseErrorHandler(int msgType, int, const std::string&) {
  // The cases compare with numbers already raised by 10000: a refused 1160 arrives as 11160.
  // Recruiting has an event of its own, a refused maze request posts none, and the rest share the
  // general event.
  switch (msgType) {
    case kRefusalOf<RecruitRequest>: return PostEvent(EVENT_TYPE::e_event_type_hero_recruit_error);
    case kRefusalOf<MazeRequest>:
      // The guide would wait for the maze for ever.
      if (GetIsTriggerGuide() && GetTriggerGuideFunctionId() == FUNC_UNLOCK_TYPE::maze) ClearTriggerGuideData();
      return;
    // The number is stored before the event is posted, because the event doesn't carry it and
    // listeners have to read it from gPlayerData.
    default: gPlayerData.errorMsgType = msgType; return PostEvent(EVENT_TYPE::e_event_type_request_msg_error);
  }
}
