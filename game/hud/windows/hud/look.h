// How the HUD's buttons look, for its window and its parts. A button is known by its type; its picture is a node with
// these parts, as far as it has them, and the button lies in it or beside it:
//
//   icon        reddot
//   name_label  its caption, see GetHudCaption
//   notify      a badge with "num"
#pragma once

#include <cstdint>
#include <optional>

#include "host/ref.h"

class Node;

// The label that shows a caption. In right-to-left layout newer clients draw captions with a font of their own, in a
// label beside the layout's one. Without a font size, it takes that of the layout's label.
Ref<Node> GetHudCaption(const Ref<Node>& label, std::optional<double> fontSize = {});
// The number on a button; 0 shows none.
void ShowHudBadge(const Ref<Node>& button, std::int64_t count);
// Mirrors the HUD's layout for right-to-left texts, but not its pictures.
void FlipHud(const Ref<Node>& root);
