// What of the map window isn't written yet. The real bodies win without an edit here.
#include "game/common/unbuilt.h"

#include "game/slg/windows/map/slg_map.h"

// Weak, so a strong definition of the same function in another object file replaces it at link
// time, without a duplicate-symbol error. Each function is replaced on its own. A strong body in a
// static library counts only if its object file is pulled in for another reason, because the weak
// one already satisfies the linker.
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarch() { NotBuilt("UpdateMarch"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateOneMarch(const MarchKey& key, const Ref<SLGMarchData>& march) {
  NotBuilt("UpdateOneMarch");
}
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarchMove(const MarchKey& key, const Ref<SLGMarchData>& oldMarch) {
  NotBuilt("UpdateMarchMove");
}
[[gnu::weak]] void WindowSLGUnionMap::RemoveMarch(const MarchKey& key, bool isRemoveData) { NotBuilt("RemoveMarch"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarchAnims() { NotBuilt("UpdateMarchAnims"); }
[[gnu::weak]] Ref<Node> WindowSLGUnionMap::CreateOrUpdateMarchAnim(const MarchKey& key,
                                                                   const Ref<SLGMarchData>& oldMarch) {
  NotBuilt("CreateOrUpdateMarchAnim");
  // If NotBuilt returns, the caller gets an empty Ref, so it has to test the node before using it.
  return {};
}
[[gnu::weak]] Ref<Node> WindowSLGUnionMap::CreateOrUpdateMarchMapTip(const MarchKey& key) {
  NotBuilt("CreateOrUpdateMarchMapTip");
  return {};
}
[[gnu::weak]] Ref<Node> WindowSLGUnionMap::CreateMarchMapTip(const MarchKey& key) {
  NotBuilt("CreateMarchMapTip");
  return {};
}
[[gnu::weak]] void WindowSLGUnionMap::RemoveMarchAnim(const MarchKey& key) { NotBuilt("RemoveMarchAnim"); }
[[gnu::weak]] void WindowSLGUnionMap::RemoveMarchMapTip(const MarchKey& key) { NotBuilt("RemoveMarchMapTip"); }
[[gnu::weak]] void WindowSLGUnionMap::CreateMarchLine(const MarchKey& key,
                                                      const std::vector<MarchRouteSegment>& route) {
  NotBuilt("CreateMarchLine");
}
[[gnu::weak]] void WindowSLGUnionMap::ClearMarchLine(const MarchKey& key) { NotBuilt("ClearMarchLine"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarchLines() { NotBuilt("UpdateMarchLines"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarchAnim(const MarchKey& key) { NotBuilt("UpdateMarchAnim"); }
[[gnu::weak]] void WindowSLGUnionMap::virtualMarchLine(const RadarTaskRecord& task) { NotBuilt("virtualMarchLine"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarchSelect(std::int64_t marchId) { NotBuilt("UpdateMarchSelect"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarchBattle(const MarchKey& key) { NotBuilt("UpdateMarchBattle"); }
[[gnu::weak]] void WindowSLGUnionMap::AddUnitBattleHead(const SLGUnitData& unit) { NotBuilt("AddUnitBattleHead"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateHeadVisible() { NotBuilt("UpdateHeadVisible"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateBattleEvents() { NotBuilt("UpdateBattleEvents"); }
[[gnu::weak]] void WindowSLGUnionMap::UpdateMarchResult() { NotBuilt("UpdateMarchResult"); }
// A free function, so no class declaration checks the signature: a body that takes the angle as a
// float would be a separate overload, and this one would stay in use for a double. One in an
// unnamed namespace wouldn't replace it either.
[[gnu::weak]] std::string GetSkinNameByAngle(double angle, int skinCount) {
  NotBuilt("GetSkinNameByAngle");
  // Whatever the angle and the count, the name is empty here, so it can't be taken for a skin's.
  return {};
}
