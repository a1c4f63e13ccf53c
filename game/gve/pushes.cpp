/*
 * Turns the server's rally pushes into changes of gGVEData and into events and tips for the
 * windows. CorpsRallyPushHandler hands the data to the Take overload of the push's type. Changed
 * rallies go on to OnRallyChanged, deleted ones to OnRallyEnded, and both compare the stored state
 * with the news before they overwrite or delete it, so the order of their steps matters. Ids that
 * an event is about sit in gGVEData only while that event is posted.
 */
#include <algorithm>
#include <utility>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/push_rows.h"
#include "game/common/warnings.h"
#include "game/guide/scenes.h"
#include "game/gve/data_gve.h"
#include "game/gve/gve_messages.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

constexpr int kNone = -1;  // no rally, and so no state

// An event about one rally, which the windows read while it is posted.
void PostAbout(std::optional<std::int64_t>& subject, std::int64_t rallyId, int event) {
  // A handler has to read the id during PostEvent: afterwards it is empty again, so a later,
  // unrelated event can't match an old rally.
  subject = rallyId;
  PostEvent(event);
  subject.reset();
}

struct Membership {
  bool isMember = false;
  int state = kNone;
};
// An unknown rally, or a detail without its rally, gives the defaults: not a member, state -1.
// That state equals neither kForming nor kStarted in the comparisons of OnRallyChanged.
Membership FindMembership(const Ref<RallyDetail>& detail) {
  if (!detail || !detail->rally) return {};
  const auto isPlayer = [](const RallyMemberRecord& member) {
    return member.player.playerId == DataPlayer.GetPlayerID();
  };
  return {std::ranges::any_of(detail->member, isPlayer), detail->rally->state};
}

// The server's list of the player's rallies may come after the news of this one.
void ForgetOwnRally(std::int64_t rallyId) {
  // Works on a copy because UpdateMyJoinRallyId takes a whole list, and calls it only if the id
  // was really in there.
  std::vector<std::int64_t> left = gGVEData.myJoinRallyIds;
  if (std::erase(left, rallyId) > 0) UpdateMyJoinRallyId(std::move(left));
}

void OnRallyChanged(const Ref<RallyDetail>& detail) {
  const std::int64_t rallyId = detail->rally->rallyId;
  // The stored detail must be read before UpdateOneRallyDetailData replaces it, or before and now
  // would be the same and no change would be noticed.
  const Membership before = FindMembership(GetRallyDetailDataById(rallyId)), now = FindMembership(detail);
  if (!now.isMember) ForgetOwnRally(rallyId);
  UpdateOneRallyDetailData(detail, true);
  if (now.state == RallyRecord::kForming && before.isMember && !now.isMember) {
    // The mark is taken away even where no tip can be shown; otherwise a later kick from this
    // rally would pass for the player's own leaving.
    const bool leftItself = gGVEData.leavingRallyIds.erase(rallyId) > 0;
    if (!leftItself && Utils::GetCurSceneIsCanShowTips()) {
      WarnKey("loc_gve_tips_kicked_out");
      PostAbout(gGVEData.beKickOutRallyId, rallyId, EVENT_TYPE::e_event_type_gve_rally_be_kick_out);
    }
  }
  // A rally that is first heard of when it has already started has -1 as its earlier state, so it
  // isn't announced as a fresh success.
  if (GetIsJoinRally(rallyId) && before.state == RallyRecord::kForming && now.state == RallyRecord::kStarted &&
      Utils::GetCurSceneIsCanShowTips()) {
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_gve_tips_team_succ"));
    PostAbout(gGVEData.successRallyId, rallyId, EVENT_TYPE::e_event_type_gve_rally_team_success);
  }
}

void OnRallyEnded(std::int64_t rallyId, bool victory) {
  auto& notRead = gGVEData.notReadRallyIdList;
  if (const auto found = std::ranges::find(notRead, rallyId); found != notRead.end()) {
    notRead.erase(found);
    PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_not_read_rally_num);
  }
  // The state has to be read before DeleteOneRally, since the warning below depends on whether the
  // rally was still forming.
  const auto rally = GetRallyDataById(rallyId);
  const int state = rally ? rally->state : kNone;
  DeleteOneRally(rallyId);
  gGVEData.leavingRallyIds.erase(rallyId);
  if (!GetIsJoinRally(rallyId)) return PostEvent(EVENT_TYPE::e_event_type_gve_rally_delete_rally);
  // Posted while the rally still counts as joined; the id is dropped last, because GetIsJoinRally
  // is asked just above. The event goes out for a victory too, and only the warning depends on
  // that.
  PostAbout(gGVEData.failRallyId, rallyId, EVENT_TYPE::e_event_type_gve_rally_team_fail);
  if (!victory && state == RallyRecord::kForming && Utils::GetCurSceneIsCanShowTips()) {
    WarnKey("loc_gve_tips_team_failed");
  }
  ForgetOwnRally(rallyId);
}

void Take(const RallyMapPush& push) {
  RallyMapData& map = gGVEData.rallyMapData;
  const bool isOpen = map.rallyId == push.rallyId;
  if (isOpen && push.point) {
    // Points are matched by level, and one whose level isn't on the map is ignored, not added.
    const auto point = std::ranges::find(map.point, push.point->level, &RallyMapPoint::level);
    if (point != map.point.end()) {
      *point = *push.point;
      PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_map_point);
    }
  }
  // Records of a joined rally are kept even if another rally's map is loaded. Only the loaded
  // map's own list, further down, needs isOpen.
  if (!push.record || !GetIsJoinRally(push.rallyId)) return;
  AddOneRecrodByRallyId(push.rallyId, *push.record);
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_update_hud_record);
  if (!isOpen) return;
  map.record.push_back(*push.record);
  PostEvent(EVENT_TYPE::e_event_type_gve_rally_add_new_record);
}

void Take(const RallyPointsPush& push) {
  if (push.points) UpdateRallyPointList(*push.points);
  if (push.rallyIds) UpdateMyJoinRallyId(*push.rallyIds);
}

// The change comes before the deletion: if both name the same rally, the other order would store
// it again after it was deleted.
void Take(const RallyChangedPush& push) {
  if (push.rally && push.rally->rally) OnRallyChanged(push.rally);
  if (push.deletedRallyId) OnRallyEnded(*push.deletedRallyId, push.victory);
}

}  // namespace

void CorpsRallyPushHandler(int type, int, std::string_view data, int) {
  ReadPush(type, data, {On<RallyPointsPush>(Take), On<RallyChangedPush>(Take), On<RallyMapPush>(Take)});
}
