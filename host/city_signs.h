// What the city shows beside its buildings: a sign over one of them, and who stands there.
//
// The host knows the buildings, but only the layer knows that a shop gives something away, or that nobody defends a
// camp. The layer is asked whenever the city is drawn, so there is nothing to keep up to date.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "host/city_records.h"
#include "host/scene.h"

namespace ENUM_OBJECT_TYPE {  // buildings without a menu: a tap on them leads on at once
inline constexpr int OBJECT_BUILDING_SHOP = 12;
inline constexpr int OBJECT_BUILDING_MAIL = 13;
inline constexpr int OBJECT_BUILDING_INSTANCE = 14;
inline constexpr int OBJECT_BUILDING_AIR_COMMAND = 15;
}  // namespace ENUM_OBJECT_TYPE

namespace host {

struct BuildingSign {
  std::string picture;        // "free goods"
  std::function<void()> tap;  // where it leads
};
std::optional<BuildingSign> GetSign(const SceneObject& building);  // nothing when it has nothing to tell

// Opens what a tap on the building opens instead of a menu; false for buildings with a menu.
bool EnterBuilding(const SceneObject& building);

struct BuildingView {
  std::string look;                    // a skin or an animation file; empty: the usual one
  std::vector<CampHeroRecord> heroes;  // the attacker and the defender of a camp
  std::vector<EliteArmyEntry> troops;  // the same of the elite barracks
};
BuildingView GetBuildingView(const SceneObject& building);

}  // namespace host
