// A drop-down menu: a few ways to sort or filter, of which the player chooses one.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "host/ref.h"

class Node;

struct PullDownParam {
  std::string file;
  std::vector<std::string> names;         // rich text
  std::function<void(int index)> choose;  // from 1; the window that opens the menu wraps it in WhileOpen
};

// Opens it at a place in the window's layout. A touch outside closes it without a choice.
void ShowPullDown(const Ref<Node>& place, const PullDownParam& param);
// The present choice, on the button that opens the menu.
void ShowPullDownChoice(const Ref<Node>& root, const std::string& name);
