/*
 * Gives the node the building's own file first, so that the animation then plays on that one.
 */
#include "game/icons/map_building.h"

#include "host/config_table.h"
#include "host/ui/node.h"

void ShowMapBuilding(const Ref<Node>& picture, const Ref<ConfigRow>& building, const std::string& animation) {
  if (!building) return;
  picture->changeFile(building->strValue("res_ui"));
  picture->playAnimation(animation);
}
