// The tips of resources and of the air command's weapons.
#pragma once

#include <cstdint>

#include "host/ref.h"

class Node;

void ShowResourceTips(const Ref<Node>& anchor, int resourceType, double count = 0);  // 0: no count on the icon
void ShowWeaponTips(const Ref<Node>& anchor, std::int64_t weaponModelId, bool isUnlock = false);
