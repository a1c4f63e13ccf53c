// The open windows as a person reads them: texts without their tags, lists row by row, buttons by their names.
#pragma once

#include <string>

#include "host/ui/window.h"

std::string PrintWindow(const Ref<WindowBase>& window);
std::string PrintScreen();  // all visible windows, the uppermost last
std::string PrintPlayer();  // who the player is, and what the player has and may use
