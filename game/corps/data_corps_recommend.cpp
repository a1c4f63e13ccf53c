// A player who stays outside is shown an alliance from time to time.
#include <algorithm>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_717_corps_recommend.h"
#include "game/guide/scenes.h"
#include "game/player/data_player.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

// How many recommendations the player has had, or missed, when one is due now; 0 when none is. On the day on which the
// headquarters was rebuilt there is a single one; else they come at growing intervals.
int CountWithDue() {
  const std::int64_t now = ServerSeconds(), start = gPlayerData.corpsPushTime;
  if (start == 0) return 0;
  const double minutes = static_cast<double>(now - start) / 60;
  const int times = gCorpsData.corpsPushTimes;
  const std::string key = "ArmyGroupComplete_" + ToText(DataPlayer.GetPlayerID().value_or(0));
  const std::int64_t rebuiltAt = ToWholeNumber(PreferencesStore.getStringForKey(key, "0")).value_or(0);
  if (rebuiltAt != 0 && timeutils::isSameDay(rebuiltAt, now)) {
    return times == 0 && minutes > gCorpsData.corpsPushTime1 ? 1 : 0;
  }
  const double step = gCorpsData.corpsPushTime2, extra = gCorpsData.corpsPushTime3;
  if (step <= 0) return 0;  // there would be one in each frame
  if (!(times == 0 && minutes > step) && minutes <= times * step + extra) return 0;
  // Whoever comes home after hours isn't shown one after the other.
  return std::max(times, static_cast<int>((minutes - extra) / step)) + 1;
}

}  // namespace

void CorpsPushTime() { gPlayerData.corpsPushTime = ServerSeconds(); }

void HudCorpsRecommendCondition() {
  if (IsHasCorps() || GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY) return;
  const int times = CountWithDue();
  if (times == 0 || !IsSceneView() || GetArmyGroupState() == kRuinedHeadquarters) return;
  gCorpsData.corpsPushTimes = times;  // at once, for the next frame asks again
  RequestCorpsRecommend();
}

void RequestCorpsRecommend() {
  SendRequest(CorpsRecommendRequest{}, [](const CorpsRecommendReply* reply) {
    if (!reply || !reply->alliance || IsHasCorps()) return;
    OpenWindow(CorpsRecommendParam{reply->alliance});
  });
}
