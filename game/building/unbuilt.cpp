#include "game/common/unbuilt.h"

#include "game/building/data_attribute_buff.h"
#include "game/building/data_building.h"
#include "game/task/data_build_task.h"

// ---- data_attribute_buff.h ----

[[gnu::weak]] void AttributeHandler(int, int, std::string_view, int) { NotBuilt("AttributeHandler"); }
[[gnu::weak]] BubbleState GetTechEquipBubbleState() {
  NotBuilt("GetTechEquipBubbleState");
  return {};
}
// Passes the callback to NotBuilt as well, so that the caller's continuation isn't silently
// dropped here.
[[gnu::weak]] void RequestEquipChipUp(const EquipChipUpRequest&, std::function<void()> callback) {
  NotBuilt("RequestEquipChipUp", callback);
}
[[gnu::weak]] double GetVipBuffValue(double, int, int) {
  NotBuilt("GetVipBuffValue");
  return 0;
}
[[gnu::weak]] double GetHeroCollectionValue(double, int) {
  NotBuilt("GetHeroCollectionValue");
  return 0;
}
[[gnu::weak]] VipFunction GetVipFuncIsopen(int, bool, bool) {
  NotBuilt("GetVipFuncIsopen");
  return {};
}
// Returns a whole number where getBuildOrArmyInfoBuff2 returns a double, so the two can't share a
// body.
[[gnu::weak]] std::int64_t getBuildOrArmyInfoBuff(double, int, int) {
  NotBuilt("getBuildOrArmyInfoBuff");
  return 0;
}
[[gnu::weak]] double getBuildOrArmyInfoBuff2(double, int) {
  NotBuilt("getBuildOrArmyInfoBuff2");
  return 0;
}

// ---- data_building.h ----

[[gnu::weak]] void BuildingPushHandler(int, int, std::string_view, int) { NotBuilt("BuildingPushHandler"); }
// The garrison and info windows call this for their building picture; this body leaves the node
// untouched.
[[gnu::weak]] void ChangeBuildingAnim(const Ref<Node>&, std::int64_t, const TRBBuilding*, int, int,
                                      std::optional<int>) {
  NotBuilt("ChangeBuildingAnim");
}

// ---- task/data_build_task.h: the city's build queues ----

[[gnu::weak]] void BuildTaskPushHandler(int, int, std::string_view, int) { NotBuilt("BuildTaskPushHandler"); }
