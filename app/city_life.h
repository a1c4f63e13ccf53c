// What the city shows at a building: its look, who stands there or guards it, and the sign above it.
#pragma once

#include <string>

class SceneObject;

std::string DescribeCityLife(const SceneObject& building);  // ", Anna defends"; empty when there is nothing
