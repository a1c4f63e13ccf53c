// The ways into the windows beside the map, and to a place on it.
#include <algorithm>
#include <cmath>

#include "game/chat/windows/window_321_chat_preview.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/corps/alliance_records.h"
#include "game/guide/scenes.h"
#include "game/hud/hud.h"
#include "game/hud/windows/window_900_player_info_hud.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/fronts/window_643_slg_build_occupy_time.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "game/slg/windows/troops/window_666_slg_share_chat_list.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/event.h"
#include "host/ui/window.h"

namespace {

// The window opens only with the server's answer. The callback holds copies of the unit and the
// state, so they last until then. The unit must not be empty.
void OpenWithSupport(int window, const Ref<SLGUnitData>& unit, int supportState) {
  RequestGetSupportList({unit->mapId, unit->id}, [=](const Ref<SLGSupportData>& reply) {
    OpenWindow(window, SLGSupportParam{reply, unit, supportState});
  });
}

// The server only counts completed periods, so add the time for which the alliance has now held the front.
std::vector<SLGOccupyTime> AddPresentHold(std::vector<SLGOccupyTime> times, const SLGFront& front,
                                          const Ref<AllianceSimpleRecord>& alliance) {
  constexpr double kLongest = 1e10;  // seconds; limited, because the server may say anything
  const double now = ExactServerSeconds();
  // Whole seconds only: a hold that began at 400 counts 600 at 1000.7.
  const double held = std::floor(now - static_cast<double>(front.occupiedStartAt));
  const auto add = [&](std::int64_t duration) {
    // Limited while still a double, since converting one that is too large to an integer is
    // undefined. A listed 3600 with 600 held gives 4200, and a sum below zero, from a start in the
    // future, gives 0.
    return static_cast<std::int64_t>(std::clamp(static_cast<double>(duration) + held, 0.0, kLongest));
  };
  // With no alliance holding the front, this starts as true so that nothing is appended. The loop
  // then skips each entry, and only the sorting is left.
  bool isListed = !alliance;
  for (SLGOccupyTime& time : times) {
    if (!alliance || !time.alliance || time.alliance->alliId != alliance->alliId) continue;
    time.duration = add(time.duration);
    time.occupyNow = isListed = true;
  }
  // An alliance in its first hold has no completed period in the list yet, so it gets an entry
  // with the present hold alone.
  if (!isListed) times.push_back({alliance, add(0), true});
  // Longest first. Equal times keep the order in which the server sent them.
  std::ranges::stable_sort(times, std::greater(), &SLGOccupyTime::duration);
  return times;
}

// Without a zoom the scale stays empty, so the jump only names a tile and a time.
JumpTileParam MakeJump(const TilePoint& pos, double seconds, std::optional<double> zoom = {}) {
  return {.tileX = static_cast<double>(pos.x), .tileY = static_cast<double>(pos.y), .moveTime = seconds, .scale = zoom};
}

void MoveCamera(const JumpTileParam& jump) {
  // The event carries no target, so the jump has to be stored before it is posted.
  gSLGData.jumpTileParam = jump;
  PostEvent(EVENT_TYPE::e_event_type_slg_move_camera_to_tile);
}

}  // namespace

// Swaps the search and the HUD: opening closes each HUD window, and closing brings them back
// before the search windows go. The search type matters only for opening.
void OpenSLGSearchView(bool open, int searchType) {
  constexpr int kHud[] = {
      kHudWindow, kTaskPreviewWindow, PlayerInfoHudParam::kWindow, ChatPreviewParam::kWindow, kLineUpEntranceWindow};
  auto& windows = WindowManager.GetCurrentWindowManager();
  if (open) {
    OpenWindow(SLGSearchParam{searchType});
    for (const int window : kHud) windows.CloseWindow(window);
    return;
  }
  for (const int window : kHud) {
    // The search was closed before its answer came: the HUD stays behind what the player has opened since.
    if (windows.IsWindowShow(window)) continue;
    if (window == ChatPreviewParam::kWindow) {  // where several servers meet, it is their channel
      const bool isKVK = GetCurSceneType() == SCENE_TYPE::SCENE_SLG_KVK;
      OpenWindow(ChatPreviewParam{.chatType = isKVK ? CHAT_TYPE::chatKVK : CHAT_TYPE::world});
    } else {
      OpenWindow(window);
    }
  }
  // Both are closed, as the player may have gone on from the search to its details.
  for (const int window : {SLGSearchParam::kWindow, SLGSearchDetailParam::kWindow}) windows.CloseWindow(window);
}

void OpenSearchView(int searchType, const Point& pos) { OpenWindow(SLGSearchDetailParam{searchType, pos}); }

void OpenSLGSupportView(const Ref<SLGUnitData>& unit, int supportState) {
  OpenWithSupport(kSLGSupportWindow, unit, supportState);
}
void OpenSLGKVKSupportView(const Ref<SLGUnitData>& unit, int supportState) {
  OpenWithSupport(kSLGKVKSupportWindow, unit, supportState);
}

// Needs a unit that has a front, as the answer reads its start time and its config row. The
// present hold is reckoned when the answer comes, not when the player asks.
void OpenSLGBuildOccupyTimeView(const Ref<SLGUnitData>& front, const Ref<AllianceSimpleRecord>& alliance) {
  RequestGetBuildOccupyTime({front->mapId, front->id}, [=](const SLGOccupyTimeReply& reply) {
    OpenWindow(SLGOccupyTimeParam{AddPresentHold(reply.line, *front->front, alliance), front->front->cfgId});
  });
}

void OpenShareViewByUnit(const Ref<SLGUnitData>& unit) { OpenWindow(SLGShareChatListParam{unit}); }

void OpenCityFlyWindow(const PlayerText& name) {
  // Serves both ways out of the dialog, so the player is taken to his city whether he confirms or
  // cancels.
  const auto showCity = [] { PostEvent(EVENT_TYPE::e_event_type_slg_move_self_pos); };
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_activity_slg_king_war_dead_title"),
      .content = tr("loc_activity_slg_king_war_dead_content", {name}),
      .buttons = {tr("loc_confirm")},
      .buttonSkins = {"blue_kc1"},
      .onOK = showCity,
      .onCancel = showCity});
}

void MoveSLGCamera(const TilePoint& pos, double seconds) { MoveCamera(MakeJump(pos, seconds)); }

void ZoomToSLGTile(const TilePoint& tile) {
  // The zoom is configured in ten-thousandths: 20000 gives a scale of 2.
  MoveCamera(MakeJump(tile, JumpTileParam::kSeconds, GetBattelCfgNumberById(BattleCfg::kMapZoom) / 10'000));
}

void PointAtSLGTile(const TilePoint& tile) {
  MoveSLGCamera(tile);
  // The event takes a number, so the tile is put into the address table and the event carries its
  // place there.
  const int place = GetAddressFromTable(SLGSearchGuildParam{tile});
  PostEvent(event_script{EVENT_TYPE::e_event_type_slg_search_guild, place}.Make());
}

// On a shared map the camera moves at once. From elsewhere the map has to be entered first, and
// the move is posted from the callback.
void JumpSLGMapPos(const TilePoint& pos) {
  const int scene = GetCurSceneType();
  if (scene == SCENE_TYPE::SCENE_SLG_KVK || scene == SCENE_TYPE::SCENE_SLG_CAPITAL) return MoveSLGCamera(pos);
  gSLGData.jumpTileParam = MakeJump(pos, 0.5);  // also for the next map that the player sees, should this one be locked
  EnterSLGMap([] { PostEvent(EVENT_TYPE::e_event_type_slg_move_camera_to_tile); });
}

// Does nothing unless the player's own city is known on the map and has a shadow to return to.
void SLGReturnShadow() {
  const auto city = GetSLGUnitById(gSLGData.selfUnitId.value_or(0));
  if (!city || !city->city || !city->city->shadowPoint) return;
  const auto move = [] {
    // Built only on confirming, so it takes the map and the prepared position as they are then,
    // not as they were when the dialog opened.
    const SLGMoveCityRequest request{
        .mapId = gSLGData.mapId, .position = gSLGData.prepareMoveCityPos, .returnShadow = true};
    RequestSLGMoveCity(request, 0, [](const SLGMoveCityReply& reply) {
      // The camera follows only if the answer names a position. Without one it stays where it is.
      if (reply.position) ZoomToSLGTile(*reply.position);
    });
  };
  // The question shows the shadow's coordinates as they were when it was asked.
  const auto [x, y] = *city->city->shadowPoint;
  OpenWindow(ConfirmDialogParam{
      .title = tr("loc_slg_go_back_to_shadow"),
      .content = tr("loc_slg_go_back_to_shadow_confirm", {x, y}),
      .buttons = {tr("loc_confirm"), tr("loc_cancel")},
      .buttonSkins = {"blue_kc1"},
      .onOK = move});
}
