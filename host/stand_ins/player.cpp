// Brings the player from the server: here at once.
//
// At a login, yours is done when he, his buildings and then the login's pushes have come, since the layer loads in the
// next frame. The pushes are 11101 and those of AtSampleLogin in app/world; the sample server sends them in onLogin,
// which is called once he is there. The answer to one more request, which comes after them, tells that they have come.
//
// Yours also brings him home from a battle, without these pushes (host::IsLoading() is false), under a picture that
// stays until it is done. So ask again for what gets lost: a WaiterScope hears of it (host/net/network.h). What is on
// its way when the session ends (LeaveServer) isn't for the next player: SendRequestQuietly sees to that.
#include "host/data/player.h"

#include "host/city.h"
#include "host/data/center.h"
#include "host/host.h"
#include "host/net/connection.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "host/scheduler.h"

namespace {

void WhenPushesHaveCome(const std::function<void()>& done) {
  host::timers.Once(0, [done] { host::HasPushes() ? WhenPushesHaveCome(done) : done(); });
}

}  // namespace

void host::LoadPlayerData(std::function<void()> done) {
  if (DataPlayer.GetPlayerID() && DataPlayer.GetPlayerID() != server.player.id) {
    // What the server leaves out isn't as the other player had it.
    DataPlayer = {};
    GameScriptDataCenter = {};
  }
  constexpr int kFinished = 40;
  MergePlayer(server.player);
  DataPlayer.guideValue = server.player.guideValue.value_or(kFinished);
  // The server doesn't know the building for which he is looking for a place. He has ordered one with a startTime:
  // if it comes, the server tells of it. At a login nothing of before stays.
  auto& buildings = GameScriptDataCenter.buildings;
  std::erase_if(buildings, [](const TRBBuilding& building) {
    return IsLoading() || IsKnownToServer(building) || building.startTime;
  });
  buildings.insert(buildings.begin(), server.buildings.begin(), server.buildings.end());
  GameScriptDataCenter.technologies = server.technologies;
  if (IsLoading() && server.onLogin) {
    server.onLogin();
    WhenPushesHaveCome(done);
  } else if (done) {
    done();
  }
}

void host::SaveGuideValue(int value) { server.player.guideValue = value; }
