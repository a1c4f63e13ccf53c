// The boxes in which players type: they cover an area of a window's layout and write like one of its labels.
//
// A tap outside the window puts the keyboard away, but must not close the window as well: its closeable mask is off
// while the player types, and until a moment later.
#pragma once

#include <functional>

#include "host/ui/widgets.h"

class WindowBase;

// Without suggestions, and with a key that ends the typing: for words and for numbers.
inline constexpr Keyboard kPlainKeyboard{.suggestsWords = false, .hasDoneKey = true};
inline constexpr Keyboard kNumberKeyboard{.isDecimal = true, .suggestsWords = false, .hasDoneKey = true};

// The functions run while the window is open and may capture it.
struct EditBoxParam {
  int maxLength = 0;  // in characters
  Keyboard keyboard;
  std::function<void()> began;     // the player taps into the box
  std::function<void()> changed;   // at each change, and at the end
  std::function<void()> returned;  // the player has finished
  std::function<void()> ended;     // when a touch closes the window again
};

Ref<EditBox> CreateEditBox(WindowBase& window, const Ref<Node>& area, const Ref<Node>& style, EditBoxParam param);
