// What `tap` takes: see kTapRule. Where several buttons fit,
//
//   - what a finger can reach comes first, and a text there, such as a heading, leads to no button behind it,
//   - then a name comes before a text, a whole text before one that only begins so, and pictures come last, in all rows
//     of lists,
//   - then the window in front comes first, and in it the button that is printed first.
#pragma once

#include <string>

#include "host/ui/node.h"

// The help, the greeting and README.md tell it in these words.
inline constexpr char kTapRule[] =
    "Tap a button by its name in [brackets], or by its text: what stands on it or, if nothing does, beside it alone.\n"
    "The first words will do, and so will a {picture} on it. \"@3\" means the third row of a list, \"#2\" the second\n"
    "of several that are alike.\n";

// The button, to whose row the list has turned; something may lie above it. Refuses words that mean none. Empty when
// the window in front says "Tap to go on", but has no button for that: the player taps anywhere.
Ref<Node> FindMeantButton(const std::string& words);

std::string GetButtonName(const Node& button);        // "item 2"
std::string GetButtonWords(const Ref<Node>& button);  // those that mean this very button: "item 2 @3 #2"

inline constexpr char kTapToGoOn[] = "loc_commander_recruit_show_close";  // the key of that text
