// A piece of hero equipment in the bag, window 300.
#pragma once

#include <functional>
#include <string>

#include "host/ref.h"

class Node;
struct BagEntry;

void ShowBagEquipIcon(const Ref<Node>& icon, const BagEntry& entry, const std::string& skin);
// The detail panel. closeBag runs before a button leads to another window.
void ShowBagEquip(const Ref<Node>& panel, const BagEntry& entry, std::function<void()> closeBag);
