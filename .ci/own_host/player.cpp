// The player comes as the answer to a request.
#include "host/data/player.h"

#include "app/world.h"
#include "host/host.h"
#include "host/net/describe_record.h"
#include "host/net/network.h"
#include "host/platform.h"
#include "host/scheduler.h"

struct PlayerReply {
  TRBGamePlayer player;
  std::vector<TRBBuilding> buildings;
  std::vector<TRBTechnology> technologies;
};
struct PlayerRequest {
  static constexpr auto kMessage = "Protocol8998";
  using Reply = PlayerReply;
  std::optional<int> guideValue;  // the server keeps it
};
DESCRIBE_RECORD(PlayerReply, (), (player, buildings, technologies))
DESCRIBE_RECORD(PlayerRequest, (), (guideValue))

namespace {

const SampleWorldPart kPlayer([] {
  server.On<PlayerRequest>([](const PlayerRequest& request) {
    if (request.guideValue) server.player.guideValue = request.guideValue;
    return PlayerReply{server.player, server.buildings, server.technologies};
  });
});

}  // namespace

void host::LoadPlayerData(std::function<void()> done) {
  // He is asked for again when the answer gets lost, or is a refusal.
  const auto again = InThisSession([done] { LoadPlayerData(done); });
  const WaiterScope lost(std::make_shared<Waiter>([again] { timers.Once(1, again); }));
  SendRequestQuietly(PlayerRequest(), [done](const PlayerReply& reply) {
    TakePlayerData(reply.player, reply.buildings, reply.technologies);
    const auto finish = [done] { timers.Once(0, done); };  // what is asked for from then on may get lost alone
    if (!IsLoading()) return finish();
    server.onLogin();
    // Pushes and answers come in the order in which they were sent: this one tells that the pushes have come.
    SendRequestQuietly(PlayerRequest(), IfRead(finish));
  });
}

void host::SaveGuideValue(int value) { SendRequestQuietly(PlayerRequest{value}); }
