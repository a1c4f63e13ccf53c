// The server's side of a nation: the first choice is free, a change costs diamonds.
#include <algorithm>

#include "app/world.h"
#include "game/startup/windows/window_70_select_nation.h"

namespace {

const SampleWorldPart kNation([](LocalServer& server) {
  server.On<SelectNationRequest>([&server](const SelectNationRequest& request) {
    TRBGamePlayer& player = server.player;
    const int count = player.changeNationNum.value_or(0);
    player.diamond = std::max(0.0, player.diamond.value_or(0) - GetChangeNationCost(count));
    player.nation = request.nationType;
    player.changeNationNum = count + 1;
    return SelectNationReply{request.nationType, count + 1};
  });
});

}  // namespace
