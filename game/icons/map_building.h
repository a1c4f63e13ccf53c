// The buildings of the shared maps, as tips and dialogs show them.
#pragma once

#include <string>

#include "host/ref.h"

class ConfigRow;
class Node;

// The picture of a row of ct_slg_map_building. It stays as it is when there is no such row.
void ShowMapBuilding(const Ref<Node>& picture, const Ref<ConfigRow>& building,
                     const std::string& animation = "ui_build_ui1");
