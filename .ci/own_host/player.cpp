// The player comes as the answer to a request.
#include "host/data/player.h"

#include "app/world.h"
#include "host/city.h"
#include "host/data/center.h"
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
    if (DataPlayer.GetPlayerID() != reply.player.id) {
      // What the server leaves out isn't as the other player had it.
      DataPlayer = {};
      GameScriptDataCenter = {};
    }
    MergePlayer(reply.player);
    DataPlayer.guideValue = reply.player.guideValue.value_or(40);  // he has finished the tutorial
    // The server doesn't know the building for which he is looking for a place. He has ordered one with a startTime:
    // if it comes, the server tells of it. At a login nothing of before stays.
    auto& buildings = GameScriptDataCenter.buildings;
    std::erase_if(buildings, [](const TRBBuilding& building) {
      return IsLoading() || IsKnownToServer(building) || building.startTime;
    });
    buildings.insert(buildings.begin(), reply.buildings.begin(), reply.buildings.end());
    GameScriptDataCenter.technologies = reply.technologies;
    const auto finish = [done] { timers.Once(0, done); };  // what is asked for from then on may get lost alone
    if (!IsLoading()) return finish();
    server.onLogin();
    // Pushes and answers come in the order in which they were sent: this one tells that the pushes have come.
    SendRequestQuietly(PlayerRequest(), IfRead(finish));
  });
}

void host::SaveGuideValue(int value) { SendRequestQuietly(PlayerRequest{value}); }
