// What the menu over a building offers, and how its buttons look. Operations are those of BUILDING_MENU_OPERATION.
#pragma once

#include <string>
#include <vector>

class SceneGame;
class SceneObject;
struct TRBBuilding;

// In the order of the buttons. `building` is the object's record.
std::vector<int> GetBuildingOperations(SceneGame& game, const SceneObject& object, const TRBBuilding& building);

struct OperationButton {
  std::string skin, label;  // the label is translated; empty without one
};
OperationButton GetButtonSkin(int operation, const SceneObject& object);
std::string GetResourceGatherButtonSkin(const SceneObject& object);  // tells how much there is to gather
