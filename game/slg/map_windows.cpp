// The ways into the windows beside the map, and to a place on it.
#include <algorithm>
#include <cmath>

#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/alliance_records.h"
#include "game/guide/scenes.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/fronts/window_643_slg_build_occupy_time.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "game/slg/windows/troops/window_666_slg_share_chat_list.h"
#include "host/event.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

constexpr int kSearch = 638, kSearchDetail = 639;

void OpenWithSupport(int window, const Ref<SLGUnitData>& unit, int supportState) {
  RequestGetSupportList({unit->mapId, unit->id}, [=](const Ref<SLGSupportData>& reply) {
    OpenWindow(window, SLGSupportParam{reply, unit, supportState});
  });
}

// The server counts only what is over: adds the time that the alliance holds the front now.
std::vector<SLGOccupyTime> AddPresentHold(std::vector<SLGOccupyTime> times, const SLGFront& front,
                                          const Ref<AllianceSimpleRecord>& alliance) {
  constexpr double kLongest = 1e10;  // seconds: what the server says may be anything
  const double now = static_cast<double>(GameNetRequest.getServerTime()) / 1000;
  const double held = std::floor(now - static_cast<double>(front.occupiedStartAt));
  const auto add = [&](std::int64_t duration) {
    return static_cast<std::int64_t>(std::clamp(static_cast<double>(duration) + held, 0.0, kLongest));
  };
  bool isListed = !alliance;
  for (SLGOccupyTime& time : times) {
    if (!alliance || !time.alliance || time.alliance->alliId != alliance->alliId) continue;
    time.duration = add(time.duration);
    time.occupyNow = isListed = true;
  }
  if (!isListed) times.push_back({alliance, add(0), true});
  std::ranges::stable_sort(times, std::greater(), &SLGOccupyTime::duration);
  return times;
}

}  // namespace

void OpenSLGSearchView(bool open, int searchType) {
  constexpr int kHud[] = {200, 215, 900, 321, 898};  // with the task, the player, the chat and the troops
  auto& windows = WindowManager.GetCurrentWindowManager();
  if (open) {
    OpenWindow(kSearch, SLGSearchParam{searchType});
    for (const int window : kHud) windows.CloseWindow(window);
    return;
  }
  for (const int window : kHud) OpenWindow(window);
  for (const int window : {kSearch, kSearchDetail}) windows.CloseWindow(window);
}

void OpenSearchView(int searchType, const Point& pos) {
  OpenWindow(kSearchDetail, SLGSearchDetailParam{searchType, pos});
}

void OpenSLGSupportView(const Ref<SLGUnitData>& unit, int supportState) { OpenWithSupport(642, unit, supportState); }
void OpenSLGKVKSupportView(const Ref<SLGUnitData>& unit, int supportState) { OpenWithSupport(655, unit, supportState); }

void OpenSLGBuildOccupyTimeView(const Ref<SLGUnitData>& front, const Ref<AllianceSimpleRecord>& alliance) {
  RequestGetBuildOccupyTime({front->mapId, front->id}, [=](const SLGOccupyTimeReply& reply) {
    OpenWindow(643, SLGOccupyTimeParam{AddPresentHold(reply.line, *front->front, alliance), front->front->cfgId});
  });
}

void OpenShareViewByUnit(const Ref<SLGUnitData>& unit) { OpenWindow(666, SLGShareParam{unit}); }

void OpenCityFlyWindow(const std::string& name) {
  const auto showCity = [] { EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_slg_move_self_pos); };
  OpenWindow(201, ConfirmDialogParam{.title = tr("loc_activity_slg_king_war_dead_title"),
                                     .content = tr("loc_activity_slg_king_war_dead_content", {DisarmRichText(name)}),
                                     .buttons = {tr("loc_confirm")},
                                     .buttonSkins = {"blue_kc1"},
                                     .onOK = showCity,
                                     .onCancel = showCity});
}

void JumpSLGMapPos(const TilePoint& pos) {
  constexpr double kMoveTime = 0.5;
  gSLGData.jumpTileParam = {
      .tileX = static_cast<double>(pos.x), .tileY = static_cast<double>(pos.y), .moveTime = kMoveTime};
  const auto move = [] { EventManager.PushEvent_Immiditly(EVENT_TYPE::e_event_type_slg_move_camera_to_tile); };
  const int scene = GetCurSceneType();
  if (scene == SCENE_TYPE::SCENE_SLG_KVK || scene == SCENE_TYPE::SCENE_SLG_CAPITAL) return move();
  EnterSLGMap(move);
}
