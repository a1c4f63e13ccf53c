// Right-to-left layout.
//
// A window mirrors its root with a negative horizontal scale, and mirrors back whatever must be readable. The functions
// remember the state that a node had before its first adaptation and always start from it, so they can be applied again
// at any time. A missing node is ignored.
//
// isForceNotFlipX: true forbids mirroring; absent or false leaves it to the language.
#pragma once

#include <optional>

#include "host/ui/node.h"

extern bool Is_FlipX;  // the language reads from right to left

void UpdateIsFlipX();  // from the language; one without a row in ct_local_title changes nothing

// Turns back texts, and pictures that painters choose, where they would be drawn mirrored. A window needs to mirror its
// parts only to place them. Runs at the end of each frame.
void TurnUpright();

void NodeFlipXAdaptation(const Ref<Node>& node, std::optional<bool> isForceNotFlipX = {});
// Also swaps a left or right anchor and alignment.
void LabelFlipXAdaptation(const Ref<Node>& label, std::optional<bool> isForceNotFlipX = {},
                          bool isNotHAlignment = false);
// Swaps the alignment only.
void LabelFliptHAlignmentAdaptation(const Ref<Node>& label, std::optional<bool> isForceNotFlipX = {},
                                    bool isNotHAlignment = false);
void ButtonFlipXAdaptation(const Ref<Node>& button, std::optional<bool> isForceNotFlipX = {});
