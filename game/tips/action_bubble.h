// The bubble beside a player's head: a button for each thing that can be done about him.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/common/player_text.h"
#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

struct BubbleAction {
  std::string text;  // rich text
  std::function<void()> run;
  std::string skin = "blue_xc1";
};

struct ActionBubbleParam {
  Ref<Node> parent;
  PlayerText name;  // above the buttons; empty: they take its place
  std::vector<BubbleAction> actions;
  double margin = 14;       // of the background, above and below the buttons together
  bool isKeepOpen = false;  // a touch on the background doesn't close the bubble
  Point offsetPos;
};
// A tap on a button runs its action and closes the bubble.
void ShowActionBubble(const ActionBubbleParam& param);
