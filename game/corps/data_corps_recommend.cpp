// A player without an alliance is shown one from time to time.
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
#include "host/enums.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

// On the day the headquarters were rebuilt there is only one recommendation; otherwise they come at growing intervals.
bool IsRecommendationDue() {
  const std::int64_t now = ServerSeconds(), start = gPlayerData.corpsPushTime;
  if (start == 0) return false;
  const double minutes = static_cast<double>(SecondsSince(start)) / 60;
  const int times = gCorpsData.corpsPushTimes;
  const std::string key = "ArmyGroupComplete_" + ToText(DataPlayer.GetPlayerID().value_or(0));
  const std::int64_t rebuiltAt = ToWholeNumber(PreferencesStore.getStringForKey(key, "0")).value_or(0);
  if (rebuiltAt != 0 && timeutils::isSameDay(rebuiltAt, now)) return times == 0 && minutes > gCorpsData.corpsPushTime1;
  const double step = gCorpsData.corpsPushTime2, extra = gCorpsData.corpsPushTime3;
  if (step <= 0) return false;  // there would be one in each frame
  return (times == 0 && minutes > step) || minutes > times * step + extra;
}

}  // namespace

void CorpsPushTime() { gPlayerData.corpsPushTime = ServerSeconds(); }

void HudCorpsRecommendCondition() {
  if (IsHasCorps() || GetCurSceneType() != SCENE_TYPE::SCENE_MAIN_CITY) return;
  if (!IsRecommendationDue() || !IsSceneView() || GetArmyGroupState() == kRuinedHeadquarters) return;
  if (IsUnderWay(CorpsRecommendRequest{})) return;  // several may be due
  ++gCorpsData.corpsPushTimes;
  RequestCorpsRecommend();
}

void RequestCorpsRecommend() {
  SendRequest(CorpsRecommendRequest{}, [](const CorpsRecommendReply* reply) {
    if (!reply || !reply->alliance || IsHasCorps()) return;
    OpenWindow(CorpsRecommendParam{reply->alliance});
  });
}
