/*
 * Reads, changes and prices the player's resources by numeric code. Each function switches on that
 * code: munition and token coins sit in gPlayerData, the other amounts behind DataPlayer. Diamonds
 * have two codes, 5 and 11, and which of them a function accepts differs, so check the switch
 * before passing one on. Adding ends with a fly event and setting with a refresh of the main city,
 * while reducing posts nothing from here.
 */
#include "game/player/resources.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/guide/scenes.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

using namespace RESOURCE_CODE;

// Needs more than 32 bits, but a double holds it exactly.
constexpr double kNoCap = 9'999'999'999;

// Turns 5 into 11 for the host's by-type calls; any other code passes unchanged, so 2 stays 2.
int HostCode(int code) { return code == DIAMOND ? LISTED_DIAMOND : code; }

// Adding and setting both end here, so the maximum is kept in one place. It takes the first
// positive amount seen while it is still 0: after 50 and then 80, tokenCoin is 80 and maxTokenCoin
// stays 50.
void SetTokenCoin(double value) {
  gPlayerData.tokenCoin = value;
  if (value > 0 && gPlayerData.maxTokenCoin == 0) gPlayerData.maxTokenCoin = value;
}

void FlyResource(int code, double diff) {
  event_fly_resource_item command;
  command.m_resourceType = HostCode(code);
  command.m_resourceNum = diff;
  command.m_StartPoint = {host::screen.size.width / 2, host::screen.size.height / 2};
  // In the main city the start point is converted by the current game and the event flagged as
  // flying in the scene; elsewhere it stays the middle of the screen.
  if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
    command.m_bFlyAtScene = true;
    command.m_StartPoint = GetCurGame()->WorldToRenderPosition(command.m_StartPoint);
  }
  PostEvent(command.Make());
}

}  // namespace

std::optional<int> GetResourceCode(int serverKind) {
  // The server numbers these kinds one lower than the codes here, in the same order, so adding 1
  // is enough. Token lies outside that run and is mapped by name.
  if (serverKind >= TRBResourceType::GOLD && serverKind <= TRBResourceType::DIAMOND) return serverKind + 1;
  if (serverKind == TRBResourceType::TOKEN) return ResourceType::Token;
  return {};
}

double GetPlayerResource(int code) {
  switch (code) {
    case GOLD: return DataPlayer.gold;
    case WOOD: return DataPlayer.wood;
    case OIL: return DataPlayer.oil;
    case IRON: return DataPlayer.iron;
    case DIAMOND: return DataPlayer.diamond;
    case ResourceType::Munition: return gPlayerData.munitionNum;
    case ResourceType::Token: return gPlayerData.tokenCoin;
    default: return 0;
  }
}

// Codes without a cap get a huge number instead of 0, so an "amount below maximum" test works for
// them without a special case.
double GetPlayerMaxResource(int code) {
  switch (code) {
    case GOLD: return DataPlayer.maxGold;
    case WOOD: return DataPlayer.maxWood;
    case OIL: return DataPlayer.maxOil;
    case IRON: return DataPlayer.maxIron;
    default: return kNoCap;
  }
}

// Diamonds are tested under 11 here, while ReducePlayerResource deducts them under 5. A code
// without a case, 5 included, counts as not enough.
bool IsEnoughByResType(int code, double need) {
  switch (code) {
    case GOLD: return DataPlayer.IsEnoughtGold(need);
    case WOOD: return DataPlayer.IsEnoughtWood(need);
    case OIL: return DataPlayer.IsEnoughtOil(need);
    case IRON: return DataPlayer.IsEnoughtIron(need);
    case LISTED_DIAMOND: return DataPlayer.IsEnoughtDiamond(need);
    case TROPHY: return DataPlayer.IsEnoughtBadge(need);
    default: return false;
  }
}

bool IsPlayerResourceUnlocked(int code) { return DataPlayer.IsResouceUnlock(code); }

void AddPlayerResource(int code, double diff) {
  switch (code) {
    case ResourceType::Munition: gPlayerData.munitionNum += diff; break;
    case ResourceType::Token: SetTokenCoin(gPlayerData.tokenCoin + diff); break;
    // Codes without a case of their own go to the host too, after the mapping of 5 to 11.
    default: DataPlayer.AddResourceByType(HostCode(code), diff);
  }
  FlyResource(code, diff);
}

void SetPlayerResource(int code, double value) {
  switch (code) {
    case GOLD:
    case WOOD:
    case OIL:
    case IRON:
    // Both diamond codes reach the host as 11, so they set the same amount.
    case DIAMOND:
    case LISTED_DIAMOND:
    case TROPHY: DataPlayer.SetResourceByType(HostCode(code), value); break;
    case ResourceType::Munition: gPlayerData.munitionNum = value; break;
    case ResourceType::Token: SetTokenCoin(value); break;
    default: break;
  }
  PostEvent(EVENT_TYPE::e_event_ctype_refresh_maincity_ui);
}

// Doesn't test whether the amount suffices; that is up to the caller.
void ReducePlayerResource(int code, double diff) {
  switch (code) {
    case GOLD: DataPlayer.reduceGold(diff); break;
    case WOOD: DataPlayer.reduceWood(diff); break;
    case OIL: DataPlayer.reduceOil(diff); break;
    case IRON: DataPlayer.reduceIron(diff); break;
    case DIAMOND: DataPlayer.useDiamond(diff); break;
    default: break;
  }
}

std::int64_t CalcResourceCostDiamond(int code, double buyNum, double) {
  constexpr std::int64_t kRates = 221;  // the rows after this one: what a diamond buys
  // Written as a negation so that NaN also ends here, along with zero and negative amounts.
  if (!(buyNum > 0)) return 0;
  // The row is 221 plus the code, so wood (2) reads row 223. At a rate of 100, 250 units cost
  // ceil(2.5) = 3 diamonds.
  const double rate = GetBattelCfgNumberById(kRates + code);
  // Without a rate a diamond buys a single unit: better too expensive than free.
  const double cost = std::ceil(buyNum / (rate > 0 ? rate : 1));
  // Converting a double beyond the range of int64 is undefined, so the price is cut to 9e18, just
  // below the limit of about 9.22e18.
  return static_cast<std::int64_t>(std::min(cost, 9e18));
}

const std::vector<std::int64_t>& GetResourceItems(int code) {
  static const std::map<int, std::vector<std::int64_t>> kItems = {
      {GOLD, {110120001, 110130001, 110130002, 110140001, 110140002, 110140003}},
      {WOOD, {110220001, 110230001, 110230002, 110240001, 110240002, 110240003}},
      {OIL, {110320001, 110330001, 110330002, 110340001, 110340002, 110340003}},
      {IRON, {110420001, 110430001, 110430002, 110440001, 110440002, 110440003}},
      {LISTED_DIAMOND, {110540001, 110540002, 110540003, 110540004, 110540005}},
  };
  // Gives unknown codes something lasting to refer to. Both statics live until the program ends,
  // so callers may keep the returned reference.
  static const std::vector<std::int64_t> kNone;
  const auto found = kItems.find(code);
  return found == kItems.end() ? kNone : found->second;
}
