// Window 37, the campaign map: the points that the player conquers, the plants that an alliance can take together, and
// the way home. It lies below all other windows of its scene.
//
// A tap on a point selects it; a selected one that is within the radar's reach can be attacked. Bubbles of the layer
// float over the map: the rewards of two areas (windows 240, 241), the reward of the selected point (242) and, for an
// area beyond the radar's reach, the way to the radar (243).
#pragma once

#include "host/ui/window.h"

namespace host {

constexpr int kCampaignMap = 37;

Ref<WindowBase> CreateCampaignMap();
void ConnectCampaignMap();  // counts the areas that a higher radar opens, until the player looks at them

}  // namespace host
