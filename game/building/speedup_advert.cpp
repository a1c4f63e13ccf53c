/*
 * Works out whether the player can still use a speed-up advert today, how many minutes one is
 * worth, and whether a click spends a watched advert or starts the next. The daily limit comes
 * from the config table and the counts of watched and claimed adverts from the shop data, so
 * nothing is stored here. The window that asked is kept in gShopData, and IsSpeedupAdvertWatched
 * compares it later, so that other windows ignore the event.
 */
#include "game/building/speedup_advert.h"

#include <algorithm>
#include <cmath>

#include "game/shop/data_shop.h"
#include "game/shop/windows/window_224_advertisment.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// 0 while the advert isn't available to the player.
int GetDailyLimit() {
  const Ref<ConfigRow> row = TD.getTable("ct_advertisment_config").row(kSpeedupAdvert);
  return row && AdvertismentIsShow(row) ? row->int32Value("daily_limited") : 0;
}

}  // namespace

// The offer ends by claimed adverts, while `left` counts by watched ones. With a limit of 3, 3
// watched and 2 claimed, the offer still stands with 0 left, so the last watched advert can be
// spent.
std::optional<SpeedupAdvert> GetSpeedupAdvert() {
  const int limit = GetDailyLimit();
  const AdvertCounts today = GetFuncAdvertismentById(kSpeedupAdvert);
  if (limit <= 0 || today.claimed >= limit) return {};
  return SpeedupAdvert{.limit = limit, .left = limit - today.watched};
}

// A tenth of the job, at most 30 minutes, rounded down to whole minutes and raised to at least 10.
// A job of 7200 s gives 720 s, so 12 minutes; 3000 s gives 5, raised to 10; 36000 s is cut to 1800
// s, so 30.
std::int64_t GetSpeedupAdvertMinutes(double jobSeconds) {
  constexpr double kShare = 10, kLongest = 1800;
  constexpr std::int64_t kShortest = 10;
  return std::max(kShortest, static_cast<std::int64_t>(std::floor(std::min(jobSeconds / kShare, kLongest) / 60)));
}

void UseSpeedupAdvert(int windowId, std::int64_t minutes, const std::function<void()>& spend) {
  const int limit = GetDailyLimit();
  if (limit <= 0) return;
  const auto [watched, claimed] = GetFuncAdvertismentById(kSpeedupAdvert);
  // An advert that was watched but not spent goes first: 2 watched and 1 claimed calls `spend` at
  // once.
  if (claimed < watched || (gShopData.adFree && watched >= limit)) return spend();
  if (gShopData.adFree) {
    // Set before the request, because IsSpeedupAdvertWatched compares this id once the advert
    // counts as watched. The other path hands the id to the advert window instead.
    gShopData.advertismentWindowId = windowId;
    RequestWatchFuncAdvertisment(kSpeedupAdvert);
    return;
  }
  OpenWindow(AdvertWindowParam{
      .advertismentId = kSpeedupAdvert,
      .lastAdvertismentCount = limit - watched,
      .maxAdvertismentCount = limit,
      .advertismentSpeedTime = minutes,
      .advertismentWindowId = windowId});
}

bool IsSpeedupAdvertWatched(int windowId) {
  return gShopData.watchedFuncId == kSpeedupAdvert && gShopData.advertismentWindowId == windowId;
}
