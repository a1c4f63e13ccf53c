#include "game/slg/windows/map/slg_map.h"

// The first of the virtual functions: the class's table stands where it does.
WindowSLGUnionMap::~WindowSLGUnionMap() = default;
