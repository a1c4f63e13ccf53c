// Brings the player from the server: here at once. TakePlayerData stores him and his city.
//
// At a login, yours is done when he, his buildings and then the login's pushes have come, since the layer loads in the
// next frame. The pushes are 11101 and those of AtSampleLogin in app/world; the sample server sends them in onLogin,
// which is called once he is there. The answer to one more request, which comes after them, tells that they have come.
//
// Yours also brings him home from a battle, without these pushes (host::IsLoading() is false), under a picture that
// stays until it is done. So ask again for what gets lost: a WaiterScope hears of it (host/net/network.h). What is on
// its way when the session ends (LeaveServer) isn't for the next player: SendRequestQuietly sees to that.
#include "host/data/player.h"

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
  TakePlayerData(server.player, server.buildings, server.technologies);
  if (IsLoading() && server.onLogin) {
    server.onLogin();
    WhenPushesHaveCome(done);
  } else if (done) {
    done();
  }
}

void host::SaveGuideValue(int value) { server.player.guideValue = value; }
