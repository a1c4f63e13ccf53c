// What a title brings its holder, as the windows of the capital's titles list it.
#pragma once

#include <string>

#include "host/ref.h"

class Node;

void ShowTitleBuffs(const Ref<Node>& area, const std::string& rowFile, int jobIndex);
