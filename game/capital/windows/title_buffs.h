// What a title gives its holder, as listed in the windows of the capital's titles.
#pragma once

#include <string>

#include "host/ref.h"

class Node;

void ShowTitleBuffs(const Ref<Node>& area, const std::string& rowFile, int jobIndex);
