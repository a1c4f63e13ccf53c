// What several maps draw in the same way: players' marks, and the paths of marches.
#pragma once

#include <cstdint>
#include <string>

#include "game/common/player_text.h"
#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

// A mark that a player has set, with a text.
struct MapMarkRecord {
  int flag = 0;  // the symbol
  PlayerText msg;
};

// The skin that shows a mark's symbol on a map; the dialogs that choose one have names of their own.
std::string GetFlagSymbolSkin(int flag);

// A line of arrows between two places, to be added to the map. It can take the place of one that is no longer used.
Ref<Node> MakeMarchLine(const Point& from, const Point& to, std::uint32_t color, double opacity = 1,
                        const Ref<Node>& used = {});
