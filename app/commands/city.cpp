#include "app/command.h"
#include "host/scene.h"

namespace {

Ref<SceneGame> GetGame() {
  const auto scene = SceneManager.GetCurScene();
  const auto game = scene ? scene->GetGame() : Ref<SceneGame>();
  if (!game || game->GetObjectList(1).empty()) throw Refusal("there is no city here");
  return game;
}

std::string Select(const CommandLine& line) {
  const auto game = GetGame();
  const int id = line.Whole(1, "which building? Give the number that stands before it");
  const auto building = game->GetBuildingByGid(1, id);
  if (!building) throw Refusal("the city has no building " + line.words[1]);
  game->SelectBuildingByObjId(building->GetObjID());
  LetGameAnswer();
  return {};
}

const RegisterCommand kSelect({
    .usage = "select BUILDING",
    .purpose = "touch a building of the city",
    .run = Select,
    .any = [](Dice& dice) { return "select " + std::to_string(dice.Roll(10)); },
    .often = 2,
});

}  // namespace
