// The server's side of a nation: the first choice is free, a change costs diamonds.
#include "app/world.h"
#include "app/world/heroes.h"
#include "app/world/items.h"
#include "game/items/item_messages.h"
#include "game/player/config_models.h"
#include "game/startup/windows/window_70_select_nation.h"
#include "host/config_table.h"

namespace {

// The nation has promised him to the new player.
void WelcomeHero(std::int64_t modelId) {
  const auto model = GetHeroCfgById(modelId);
  if (!model) return;
  ItemsCollectedPush push;
  push.heroes = {AddSampleHero(modelId, model->int32Value("init_star"))};
  server.Push(push);
}

const SampleWorldPart kNation([] {
  server.On<SelectNationRequest>([](const SelectNationRequest& request) {
    TRBGamePlayer& player = server.player;
    const int count = player.changeNationNum.value_or(0);
    if (!TakeSampleDiamonds(GetChangeNationCost(count))) throw LocalServer::Refused();
    player.nation = request.nationType;
    player.changeNationNum = count + 1;
    if (isSamplePlayerNew && count == 0) WelcomeHero(GetNationHero(request.nationType));
    return SelectNationReply{request.nationType, count + 1};
  });
});

}  // namespace
