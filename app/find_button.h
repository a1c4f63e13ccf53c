// Which button a player means:
//
//   guanbi            by its name
//   item 2 @3 #2      with its ID, in row 3 of a list, the second of several that are alike
//   Use               by the text on it, or beside it if it has none, or how that begins, or by its picture
//   Build 18          by the text and the number on it
#pragma once

#include <span>
#include <string>

#include "host/ui/node.h"

struct FoundButton {
  Ref<Node> button = {};    // empty when there is none
  bool isAnywhere = false;  // in that case: a window says "Tap to go on", and this is what the player does
  std::string reason = {};  // ... otherwise why there is none
};

// Looks first among what a finger can reach. Lists turn to the row.
FoundButton FindMeantButton(std::span<const std::string> words);

// The words that mean this button: "item 2 @3 #2".
std::string GetButtonWords(const Ref<Node>& button);
