// A player without an alliance is shown one from time to time.
#include <algorithm>
#include <cmath>

#include "game/common/localization.h"
#include "game/common/rounding.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_717_corps_recommend.h"
#include "game/guide/scenes.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// How many have come due by now. On the day the headquarters were rebuilt there is only one; otherwise they go on, at
// equal intervals.
std::int64_t CountDueRecommendations() {
  const std::int64_t now = ServerSeconds(), start = gPlayerData.corpsPushTime;
  if (start == 0) return 0;
  const double minutes = static_cast<double>(SecondsSince(start)) / 60;
  const std::string key = "ArmyGroupComplete_" + ToText(DataPlayer.GetPlayerID().value_or(0));
  const std::int64_t rebuiltAt = ToWholeNumber(PreferencesStore.getStringForKey(key, "0")).value_or(0);
  if (rebuiltAt != 0 && timeutils::isSameDay(rebuiltAt, now)) return minutes > gCorpsData.corpsPushTime1 ? 1 : 0;
  const double step = gCorpsData.corpsPushTime2, extra = gCorpsData.corpsPushTime3;
  if (step <= 0) return 0;  // the table has none
  return std::max<std::int64_t>(minutes > step ? 1 : 0, ToCount(std::ceil((minutes - extra) / step)));
}

}  // namespace

void CorpsPushTime() { gPlayerData.corpsPushTime = ServerSeconds(); }

void HudCorpsRecommendCondition() {
  if (IsHasCorps() || GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY) return;
  const std::int64_t due = CountDueRecommendations();
  if (due <= gCorpsData.corpsPushTimes || !IsSceneView() || GetArmyGroupState() == kRuinedHeadquarters) return;
  gCorpsData.corpsPushTimes = due;  // one stands for all that were missed, as while the game slept
  RequestCorpsRecommend();
}

void RequestCorpsRecommend() {
  SendRequest(CorpsRecommendRequest{}, [](const CorpsRecommendReply* reply) {
    if (!reply || !reply->alliance || IsHasCorps()) return;
    OpenWindow(CorpsRecommendParam{reply->alliance});
  });
}
