/*
 * Holds the player's resources, guide progress and limits, and takes them over from the server's
 * records. The resource methods share one mapping from type code to member, and spending through
 * AddResourceByType also tells the screen's counters. Guide steps pass through
 * saveGuideValueToServer, which sets the step locally before saving it. MergePlayer lays a partial
 * record over what is held, while TakePlayerData takes a full state and replaces buildings and
 * technologies as well.
 */
#include "host/data/player.h"

#include <algorithm>

#include "host/call.h"
#include "host/city.h"
#include "host/clock.h"
#include "host/data/center.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/host.h"
#include "host/platform.h"
#include "host/script_handler.h"
#include "host/ui/window.h"

HostDataPlayer DataPlayer;

namespace {

// EventOfCost has no case for it, so spending badges pushes no event.
constexpr int kBadge = 21;

// The event that tells the counters on the screen that a resource was spent; 0 for a resource without a counter.
int EventOfCost(int type) {
  switch (type) {
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_GOLD: return EVENT_TYPE::e_event_resource_gold_reduce;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_WOOD: return EVENT_TYPE::e_event_resource_wood_reduce;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_OIL: return EVENT_TYPE::e_event_resource_oil_reduce;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_IRON: return EVENT_TYPE::e_e_event_resource_iron_reduce;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_DIAMOND: return EVENT_TYPE::e_event_resource_diamond_reduce;
    default: return 0;
  }
}

// The member that holds a resource; null for a code that doesn't belong to one.
double HostDataPlayer::* HeldOf(int type) {
  // A pointer to member lets adding, setting and reading share this one switch.
  switch (type) {
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_GOLD: return &HostDataPlayer::gold;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_WOOD: return &HostDataPlayer::wood;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_OIL: return &HostDataPlayer::oil;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_IRON: return &HostDataPlayer::iron;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_DIAMOND: return &HostDataPlayer::diamond;
    case kBadge: return &HostDataPlayer::badge;
    default: return nullptr;
  }
}

}  // namespace

void HostDataPlayer::AddResourceByType(int type, double diff) {
  const auto held = HeldOf(type);
  if (!held) return;
  // Spending more than is held stops at 0: 100 with a diff of -150 leaves 0. There is no upper cap
  // here; GetMaxResourceByType isn't consulted.
  this->*held = std::max(0.0, this->*held + diff);
  // Pushed after the change, so that a listener reads the new amount.
  if (const int event = EventOfCost(type); event != 0 && diff < 0) EventManager.PushEvent_Immiditly(event);
}

// Sets the amount silently: unlike AddResourceByType, a lower value pushes no event.
void HostDataPlayer::SetResourceByType(int type, double value) {
  if (const auto held = HeldOf(type)) this->*held = std::max(0.0, value);
}

double HostDataPlayer::GetResourceByType(int type) const {
  const auto held = HeldOf(type);
  return held ? this->*held : 0;
}

double HostDataPlayer::GetMaxResourceByType(int type) const {
  switch (type) {
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_GOLD: return maxGold;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_WOOD: return maxWood;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_OIL: return maxOil;
    case ENUM_RSOURCE_PROP_TYPE::RESOURCE_PROP_TYPE_IRON: return maxIron;
    case kBadge: return maxBadge;
    // Diamonds end here too, so 0 can mean that no limit is kept, not that the store is full.
    default: return 0;
  }
}

bool HostDataPlayer::IsResouceUnlock(int code) const {
  return std::find(unlockedResources.begin(), unlockedResources.end(), code) != unlockedResources.end();
}

void HostDataPlayer::askPlayerWhetherBuyDiamond() {
  constexpr int kPayShop = 930;
  ++askedToBuyDiamond;
  GlobleFunc.ShowWarningMessageOnMessageLayer(GameScriptHandler.translate("loc_diamond_not_enough"));
  WindowManager.GetCurrentWindowManager().OpenWindow(kPayShop);
}

std::int64_t HostDataPlayer::getDiamondForSpeedupCost(std::int64_t endTime, std::int64_t, int) const {
  // endTime is in seconds and the server's clock in milliseconds: an endTime of 100 at a
  // serverTime of 40000 prices 60000 ms. The other two arguments have no influence.
  return host::PriceOfTime(endTime * 1000 - host::clocks.serverTime);
}

bool HostDataPlayer::IsLevelUpSth() const {
  return std::ranges::any_of(GameScriptDataCenter.buildings, [](const TRBBuilding& building) {
    return building.state == BUILDING_STATE::kBuildingState_Levelup;
  });
}

std::string HostDataPlayer::getModelSkin(std::int64_t armyModelId) const {
  const auto found = modelSkins.find(armyModelId);
  return found == modelSkins.end() ? "" : found->second;
}

void HostDataPlayer::saveGuideValueToServer(int value) {
  constexpr int kSkipped = 200;
  // An equal value still passes: it restarts the sub-steps and is saved again, but
  // SetGuideValueForTrigger then tells nobody.
  if (value < guideValue) return;  // a later change of nation reports its step again, but nobody plays it twice
  SetGuideValueForTrigger(value);
  host::SaveGuideValue(value);
  if (value != kSkipped) return;
  // Cleared only after SetGuideValueForTrigger, so the script still hears of step 200 with the
  // guide flagged as running, if it was.
  inGuide = false;
  EventManager.PushEvent(EVENT_TYPE::e_event_type_skip_guide);
}

void HostDataPlayer::SetGuideValueForTrigger(int value) {
  const bool isNext = value != guideValue;
  guideValue = value;
  // Both restart at 1 even if the step is the same; only the event and the call to the script need
  // a change.
  guideSubStep = guideSubDialog = 1;
  if (!isNext) return;
  EventManager.PushEvent(EVENT_TYPE::e_event_trigger_event_guide_value_change);
  host::Tell("step of the tutorial", GameScriptHandler.callbackPushTutorialState, guideValue, guideSubStep,
             guideSubDialog, inGuide ? 1 : 0);
}

namespace host {

// Fields that are absent keep their values, whereas a 0 that was sent does overwrite. The guide
// step is written directly, without the event or script call of SetGuideValueForTrigger.
void MergePlayer(const TRBGamePlayer& player) {
  const auto take = [](auto& held, const auto& update) {
    if (update) held = *update;
  };
  if (player.id) DataPlayer.id = player.id;
  take(DataPlayer.name, player.name);
  take(DataPlayer.level, player.level);
  take(DataPlayer.nation, player.nation);
  take(DataPlayer.changeNationNum, player.changeNationNum);
  take(DataPlayer.guideValue, player.guideValue);
  take(DataPlayer.gold, player.gold);
  take(DataPlayer.wood, player.wood);
  take(DataPlayer.oil, player.oil);
  take(DataPlayer.iron, player.iron);
  take(DataPlayer.diamond, player.diamond);
  take(DataPlayer.badge, player.badge);
  take(DataPlayer.maxGold, player.maxGold);
  take(DataPlayer.maxWood, player.maxWood);
  take(DataPlayer.maxOil, player.maxOil);
  take(DataPlayer.maxIron, player.maxIron);
  take(DataPlayer.maxBadge, player.maxBadge);
  // An empty list is taken as not sent, so a merge can replace the unlocked codes but not clear
  // them.
  if (!player.unlockedResources.empty()) DataPlayer.unlockedResources = player.unlockedResources;
}

void TakePlayerData(const TRBGamePlayer& player, const std::vector<TRBBuilding>& buildings,
                    const std::vector<TRBTechnology>& technologies) {
  // Has to precede the merge, which would keep the other player's values wherever the new record
  // is silent. With no ID held yet, nothing is reset.
  if (DataPlayer.GetPlayerID() && DataPlayer.GetPlayerID() != player.id) {
    // What the server leaves out isn't as the other player had it.
    DataPlayer = {};
    GameScriptDataCenter = {};
    ResetCity();
  }
  constexpr int kFinished = 40;
  MergePlayer(player);
  // Overrides the merge, which would leave the earlier step in place if the record has none: then
  // the step becomes 40.
  DataPlayer.guideValue = player.guideValue.value_or(kFinished);
  // The server doesn't know the building for which he is looking for a place. He has ordered one with a startTime: if
  // it comes, the server tells of it. At a login nothing of before stays.
  auto& held = GameScriptDataCenter.buildings;
  // Outside of loading, what survives is a building unknown to the server that has no startTime.
  std::erase_if(held, [](const TRBBuilding& building) {
    return IsLoading() || IsKnownToServer(building) || building.startTime;
  });
  // The server's buildings go in front and a surviving one stays behind them. The lists are
  // replaced without the end-of-job handling of UpdateBuilding.
  held.insert(held.begin(), buildings.begin(), buildings.end());
  GameScriptDataCenter.technologies = technologies;
}

}  // namespace host
