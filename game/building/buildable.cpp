/*
 * Works out what the player's nation can build and how many of each kind the headquarters level
 * allows. A kind's config row holds a list of headquarters levels, one for each building: Describe
 * counts the levels reached, and IsBuildingUnlocked looks at the entry of one building.
 */
#include "game/building/buildable.h"

#include <algorithm>

#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"

namespace {

// Levels of the headquarters, one for each building of the kind.
std::vector<std::int64_t> ReadLevels(const std::string& text) {
  std::vector<std::int64_t> levels;
  for (const std::string& part : split(text, "|")) {
    // A part that gives no number is skipped and leaves no gap, so the later levels move up one
    // place.
    if (const auto level = ToWholeNumber(part)) levels.push_back(*level);
  }
  return levels;
}

BuildableKind Describe(std::int64_t group, int nation) {
  constexpr int kLockedByDay = 2;
  BuildableKind kind{.modelGroupId = group, .dataModelId = GetEntityDataModelId(group, nation).id};
  const Ref<ConfigRow> row = GetBuildingEntityDataModel(kind.dataModelId);
  const auto& levels = row->Parsed("unlock_level", ReadLevels);
  kind.type = row->int32Value("type");
  kind.num = DataBuilding.GetBuildingNum(group);
  kind.limit = static_cast<int>(levels.size());
  const int reached = DataBuilding.GetPlayerHQLevel();
  // With unlock_para 10 and zoneDay 7, three days are left: lockStr is set and maxNum stays 0
  // whatever the headquarters level. From day 10 on, the levels decide.
  const std::int64_t daysLeft =
      row->intValue("unlock") == kLockedByDay ? row->intValue("unlock_para") - gPlayerData.zoneDay : 0;
  if (daysLeft > 0) {
    kind.lockStr = tr("loc_elite_unlock", {daysLeft});
  } else {
    kind.maxNum = static_cast<int>(std::ranges::count_if(levels, [=](std::int64_t level) { return level <= reached; }));
  }
  // num is also the index of the next building's level. With three levels and three buildings, the
  // index is held at 2, the last entry.
  if (!levels.empty()) kind.needBaseLevel = ToText(levels[std::min(kind.num, kind.limit - 1)]);
  return kind;
}

}  // namespace

std::vector<BuildableKind> GetBuildableKinds() {
  const int nation = DataPlayer.GetNationType();
  std::vector<BuildableKind> kinds;
  for (const std::int64_t group : GetCraftableBuildingModelGroupIds(nation)) kinds.push_back(Describe(group, nation));
  return kinds;
}

const std::vector<std::int64_t>& GetUnlockLevels(std::int64_t modelGroupId) {
  // Static, because the function returns a reference that must outlive the call.
  static const std::vector<std::int64_t> kNone;
  const Ref<ConfigRow> row = GetEntityDataModel(modelGroupId, DataPlayer.GetNationType());
  return row ? row->Parsed("unlock_level", ReadLevels) : kNone;
}

bool IsBuildingUnlocked(std::int64_t modelGroupId, int number) {
  const auto& levels = GetUnlockLevels(modelGroupId);
  // The range is tested first, so levels[number - 1] is read only for an existing entry.
  return number >= 1 && number <= std::ssize(levels) && DataBuilding.GetPlayerHQLevel() >= levels[number - 1];
}
