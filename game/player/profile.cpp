/*
 * Asks the server for the account's roles and for players' profiles, and leads into other players'
 * cities and back. Replies land in gPlayerData. Its otherPlayerInfo ties the profile and visit
 * functions together: RequestProfile empties it, FetchOtherPlayer fills it, RequestVisitOtherCity
 * skips the request when it already holds the right player, and LeaveVisitedCity reads it to
 * choose the way back before clearing it. The rank lookup at the end stands apart and reads a
 * config table.
 */
#include "game/player/profile.h"

#include <algorithm>
#include <utility>

#include "game/building/data_attribute_buff.h"
#include "game/common/while_here.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/equip/data_chief_equip.h"
#include "game/player/data_player.h"
#include "game/player/windows/window_901_playerInfo_main.h"
#include "host/config_table.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/handles.h"
#include "host/net/network.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

// The request does two jobs: with roleId set it switches, with zoneId set it creates. Callers fill
// one of the two and leave the other absent.
void ChangeRole(const ChangeRoleRequest& request, std::function<void()> callback) {
  SendRequest(request, std::move(callback));
}

// The profile is then the one looked at.
void FetchOtherPlayer(std::int64_t playerId, std::function<void(const Ref<OtherPlayerInfoRecord>& player)> callback) {
  RequestProfile(playerId, [callback = std::move(callback)](const Ref<OtherPlayerInfoRecord>& player) {
    // Stored before the callback runs, so that whatever the callback starts already finds the
    // profile here.
    gPlayerData.otherPlayerInfo = player;
    callback(player);
  });
}

}  // namespace

// ---- Roles ----

void RequestPlayerRoleList(std::function<void()> callback) {
  SendRequest(RoleListRequest{}, [callback = std::move(callback)](RoleListReply* reply) {
    // Without a reply the old lists and limits stay, and the callback still runs; it can't tell a
    // failure from a success.
    if (reply) {
      gPlayerData.roleList = std::move(reply->role);
      gPlayerData.zoneList = std::move(reply->zone);
      std::ranges::stable_sort(gPlayerData.zoneList, {}, &ServerZoneRecord::id);  // a zone's number is its place here
      // The fallbacks, 5 and 1, stand in for limits that the reply leaves out. A 0 that is sent
      // stays 0.
      gPlayerData.maxRoles = reply->maxRoles.value_or(5);
      gPlayerData.maxZoneRoles = reply->maxZoneRoles.value_or(1);
    }
    // The default argument is an empty function, and calling that would throw.
    if (callback) callback();
  });
}

// Looks at the list from the last RequestPlayerRoleList, so the answer is false while that list is
// empty. The number has to be the role's own serverId; the zones' mergedId isn't consulted.
bool CheckHaveRoleInZone(std::int64_t zoneId) {
  return std::any_of(gPlayerData.roleList.begin(), gPlayerData.roleList.end(), [zoneId](const PlayerRoleRecord& role) {
    return role.serverId == zoneId;
  });
}

void RequestSwitchRole(std::int64_t roleId, std::function<void()> callback) {
  ChangeRole({.roleId = roleId}, std::move(callback));
}

void RequestNewRole(std::int64_t zoneId, std::function<void()> callback) {
  ChangeRole({.zoneId = zoneId}, std::move(callback));
}

// ---- Profiles ----

void RequestSelfPlayerInfo(std::function<void()> callback) {
  // Of the reply only the chief equipment is kept. otherPlayerInfo isn't touched, so a player
  // being looked at stays in place. An unknown own ID is sent as 0.
  SendRequest(OtherPlayerInfoRequest{DataPlayer.GetPlayerID().value_or(0)},
              [callback = std::move(callback)](const OtherPlayerInfoRecord* reply) {
                if (reply) UpdateChiefEquips(reply->chiefEquips);
                if (callback) callback();
              });
}

void RequestProfile(std::int64_t playerId, std::function<void(const Ref<OtherPlayerInfoRecord>& player)> callback) {
  ForgetVisitedBuffs();
  // Emptied before the request goes out: while the answer is under way, RequestVisitOtherCity
  // can't take the former profile for a current one.
  gPlayerData.otherPlayerInfo = {};  // without its bonuses, a visit has to ask for it anew
  SendRequest(
      OtherPlayerInfoRequest{playerId}, [playerId, callback = std::move(callback)](OtherPlayerInfoRecord& reply) {
        const auto player = MakeRef<OtherPlayerInfoRecord>(std::move(reply));
        // The codec's description leaves requestedId out, so it has to be set by hand.
        // RequestVisitOtherCity compares it with the player to visit, and LeaveVisitedCity takes
        // its absence for a war's inspection.
        player->requestedId = playerId;
        callback(player);
      });
}

void OpenOtherPlayerInfoWindow(std::int64_t playerId) {
  // While the own ID is unknown this comparison is false for any playerId, and the profile is
  // requested.
  if (playerId == DataPlayer.GetPlayerID()) return;
  FetchOtherPlayer(playerId, WhileHere([](const Ref<OtherPlayerInfoRecord>& player) {
                     // The equipment is handed over before the window opens, so that the window
                     // finds that of the new player.
                     UpdateOtherChiefEquips(player->chiefEquips);
                     OpenWindow(PlayerCardParam{player});
                   }));
}

void RequestVisitOtherCity(std::int64_t playerId, std::optional<int> windowId, const std::string& skinName) {
  // Captures copies, because it may run when the reply arrives, long after the caller's skinName
  // is gone.
  const auto visit = [playerId, windowId, skinName] {
    gPlayerData.visitBackOpenWindowId = windowId;
    gPlayerData.otherSkinName = skinName;
    DataEnemyCity.VisitPlayerCityById(playerId);
  };
  // Example: after the card of player 42 was opened, a visit to 42 starts at once, while a visit
  // to 43 fetches that profile first.
  if (gPlayerData.otherPlayerInfo && gPlayerData.otherPlayerInfo->requestedId == playerId) {
    visit();
  } else {
    FetchOtherPlayer(playerId, WhileHere([visit](const auto&) { visit(); }));
  }
}

void LeaveVisitedCity() {
  // Must be read before otherPlayerInfo is cleared below. What counts is whether requestedId is
  // present, not its value; without any profile the visit is an ordinary one.
  const bool isOfScrumWar = gPlayerData.otherPlayerInfo && !gPlayerData.otherPlayerInfo->requestedId;
  // Takes the window and empties the field in one step, so that a later return doesn't open it
  // again.
  const auto window = std::exchange(gPlayerData.visitBackOpenWindowId, {});
  gPlayerData.otherPlayerInfo = nullptr;
  gPlayerData.otherSkinName.clear();
  // A city scouted in a war is on that war's map. If the map doesn't load, the next tap leads home.
  if (isOfScrumWar) return gCorpsBattle4Data.EnterCorpBattle4Map(GetScrumWarRegion());
  if (window == kCardMapWindow) return OpenCorpsCardScene();
  event_cache_script back;
  back.m_Event = EVENT_TYPE::e_event_type_visit_back_open_window;
  // The event is sent even if no window was given; windowId is then empty.
  back.tableAddress = GetAddressFromTable(VisitBackParam{window});
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, back);
}

// ---- Military ranks ----

MilitaryRank GetPlayerRankData(double badgeNum) {
  // Rows are numbered from 1 and need rising `badge` values, since the search stops at the first
  // one not reached. With thresholds of 0, 100 and 300, 250 trophies give rank 2 and exactly 300
  // give rank 3. Row 1 is the floor: its own threshold isn't checked. A gap in the numbering also
  // ends the search.
  const ConfigTable& ranks = TD.getTable("ct_new_rank");
  MilitaryRank reached{ranks.row(1), 1};
  for (int rank = 2; rank <= static_cast<int>(ranks.count()); ++rank) {
    const auto row = ranks.row(rank);
    if (!row || badgeNum < row->doubleValue("badge")) break;
    reached = {row, rank};
  }
  return reached;
}
