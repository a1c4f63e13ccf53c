/*
 * Describes in words what the city draws at a building. Most parts begin with a comma, so the text
 * can follow the building's name, and it is empty when there is nothing to tell. Look, heroes and
 * troops come from the building's view, the guard from its stored record, and the sign ends the
 * line.
 */
#include "app/city_life.h"

#include "game/common/localization.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "host/call.h"
#include "host/city_signs.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/player.h"
#include "host/net/codec.h"
#include "host/net/records.h"
#include "host/script_handler.h"
#include "host/ui/node.h"

namespace {

// A head as the layer draws it for the city.
std::string PaintHead(std::int64_t modelId, int star, int level, bool isAwake) {
  // The game's own script draws the head into a fresh node, and the number is read back from its
  // label, so the text follows what a player would see.
  const Ref<Node> head = Node::create();
  host::Tell("head", GameScriptHandler.callbackUpdateHeroHead, head, modelId, star, level, isAwake, "");
  return Local::GetCommanderName(modelId) + " " + head->At("number_label")->getString();
}

// The hero stationed in the building, if the player wants to see him there.
std::string DescribeGuard(const SceneObject& building) {
  // The id falls back to 0 when the record can't be read, has no stationed hero, or the player has
  // turned the display off.
  const auto record = MessageCodec::Decode<TRBBuilding>(building.GetObjectData());
  const auto hero = GetHeroDataByHeroId(
      record && record->garrisonHero && DataPlayer.showGarrisonHero ? record->garrisonHero->heroId : 0);
  if (!hero) return "";
  return ", guarded by " + PaintHead(hero->modelId, hero->star, hero->level, GetHeroIsAwakeByHeroData(hero));
}

}  // namespace

std::string DescribeCityLife(const SceneObject& building) {
  const host::BuildingView view = host::GetBuildingView(building);
  std::string text = view.look.empty() ? "" : ", looks like " + view.look;
  for (const CampHeroRecord& hero : view.heroes) {
    text += ", " + PaintHead(hero.heroDataId, hero.heroStar, hero.heroLv, hero.isAwake) + " stands there";
  }
  for (const EliteArmyEntry& troop : view.troops) {
    const auto army = DataNation.GetConuntryDataByGroupId(troop.eliteArmyId, DataPlayer.GetNationType());
    text += ", " + (army ? tr(army->strValue("namekey")) : "an elite army") + " level " + std::to_string(troop.level) +
            " stands there";
  }
  text += DescribeGuard(building);
  if (const auto sign = host::GetSign(building)) text += " (" + sign->picture + ")";
  return text;
}
