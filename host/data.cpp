/*
 * Holds the host's copy of the player's state in global objects and answers questions about it,
 * often by joining it with the config tables in TD. Encoded records come in through the data
 * center, which merges buildings and research into its vectors and hands the player to
 * MergePlayer. Questions about owned buildings read those vectors. Rows of a model group are found
 * by FindModelRow from group, nation and level, and InfoOfRow turns a row into numbers by info ID.
 * After ResetData, LoadGameLibrary has to run again before show models can be found.
 */
#include "host/data.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "host/clock.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/net/record.h"
#include "host/scene.h"

DESCRIBE_RECORD(EmptyReply, (), ())
DESCRIBE_RECORD(TRBBuilding, (), (id, modelId, level, state, completeTime, unknown))
DESCRIBE_RECORD(TRBBuildingList, (), (allBuildings))
DESCRIBE_RECORD(TRBTechnology, (), (type, modelId, level, completeTime, unknown))
DESCRIBE_RECORD(TRBGamePlayer, (),
                (id, name, level, nation, changeNationNum, guideValue, gold, wood, oil, iron, diamond, badge, maxGold,
                 maxWood, maxOil, maxIron, maxBadge, unlockedResources, unknown))

HostDataPlayer DataPlayer;
HostDataCenter GameScriptDataCenter;
HostDataBuilding DataBuilding;
HostDataArmy DataArmy;
HostDataSupportWeapon DataSupportWeapon;
HostDataNation DataNation;
HostDataWorldMap DataWorldMap;
HostDataEnemyCity DataEnemyCity;
HostDataCountRecord DataCountRecord;
HostDataPlayerCity DataPlayerCity;
GameLibrary gGameLibrary;

namespace {

// Points into the given player, so that callers can read and write the amount in place. Unknown
// types give null, which the callers take as nothing to do.
double* ResourceOf(HostDataPlayer& player, int type) {
  switch (type) {
    case 1: return &player.gold;
    case 2: return &player.wood;
    case 3: return &player.oil;
    case 4: return &player.iron;
    case 11: return &player.diamond;
    case 21: return &player.badge;
    default: return nullptr;
  }
}

// The attributes of a data row, by the info IDs of ct_info.
std::map<int, double> InfoOfRow(const Ref<ConfigRow>& row) {
  // Goes through ct_info rather than through the row's own columns: an attribute appears only if
  // ct_info names a column and this row has it. Without a row the map stays empty.
  std::map<int, double> values;
  if (!row) return values;
  for (const auto& info : TD.getTable("ct_info").m_rows) {
    const std::string& column = info->strValue("column");
    if (!column.empty() && row->HasColumn(column)) {
      values[static_cast<int>(info->intValue("id"))] = row->doubleValue(column);
    }
  }
  return values;
}

// Decodes the bytes once to learn which record they mean. A record not held yet is added as
// decoded; for a held one the bytes are merged into it, so that fields they lack keep their
// values. Replacing it with the decoded record would lose those. Bytes that cannot be decoded
// change nothing.
template <class Record, class Same> void MergeInto(std::vector<Record>& records, std::string_view bytes, Same same) {
  const auto update = MessageCodec::Decode<Record>(bytes);
  if (!update) return;
  const auto held = std::find_if(records.begin(), records.end(), [&](const Record& r) { return same(r, *update); });
  if (held == records.end()) {
    records.push_back(*update);
  } else {
    MessageCodec::Merge(bytes, *held);
  }
}

}  // namespace

// ---- The player ----

void HostDataPlayer::AddResourceByType(int type, double diff) {
  // The sum stops at 0: with 30 gold, a diff of -50 leaves 0, not -20. There is no upper bound
  // here; the max fields are not looked at.
  if (double* resource = ResourceOf(*this, type)) *resource = std::max(0.0, *resource + diff);
}

void HostDataPlayer::SetResourceByType(int type, double value) {
  if (double* resource = ResourceOf(*this, type)) *resource = std::max(0.0, value);
}

bool HostDataPlayer::IsResouceUnlock(int code) const {
  return std::find(unlockedResources.begin(), unlockedResources.end(), code) != unlockedResources.end();
}

void HostDataPlayer::askPlayerWhetherBuyDiamond() { ++askedToBuyDiamond; }

// ---- Buildings and research ----

std::string HostDataCenter::GetBuidlingsByModelID(std::int64_t modelId) const {
  // A building without a model ID is left out, since an empty optional equals no number.
  TRBBuildingList list;
  std::copy_if(buildings.begin(), buildings.end(), std::back_inserter(list.allBuildings),
               [modelId](const TRBBuilding& building) { return building.modelId == modelId; });
  return MessageCodec::Encode(list);
}

std::string HostDataCenter::GetAllBuildings() const { return MessageCodec::Encode(TRBBuildingList{buildings}); }

void HostDataCenter::UpdateBuilding(std::string_view building, bool) {
  MergeInto(buildings, building, [](const TRBBuilding& a, const TRBBuilding& b) { return a.id == b.id; });
}

void HostDataCenter::InsertOneTechnology(std::string_view technology) {
  // Research is told apart by type and model together, so the same model under two types makes two
  // records.
  MergeInto(technologies, technology,
            [](const TRBTechnology& a, const TRBTechnology& b) { return a.type == b.type && a.modelId == b.modelId; });
}

void HostDataCenter::UpdatePlayer(std::string_view player) {
  if (const auto update = MessageCodec::Decode<TRBGamePlayer>(player)) host::MergePlayer(*update);
}

std::string HostDataCenter::GetCurrentTechnology() const {
  const TRBTechnology* current = nullptr;
  for (const TRBTechnology& technology : technologies) {
    // Research counts as running while its end lies after the server's time; a missing end counts
    // as 0. If several are running, the last in the vector is returned.
    if (technology.completeTime.value_or(0) > host::clocks.serverTime) current = &technology;
  }
  return current ? MessageCodec::Encode(*current) : "";
}

int HostDataBuilding::GetBuildingNum(std::int64_t group) const {
  return static_cast<int>(std::count_if(GameScriptDataCenter.buildings.begin(), GameScriptDataCenter.buildings.end(),
                                        [group](const TRBBuilding& building) { return building.modelId == group; }));
}

int HostDataBuilding::GetPlayerHQLevel() const {
  // The highest level among the player's bases, or 0 when there is none.
  int level = 0;
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (building.modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base) {
      level = std::max(level, building.level.value_or(0));
    }
  }
  return level;
}

Ref<ConfigRow> HostDataBuilding::GetBuildingDataByGroupID(std::int64_t group, int nation,
                                                          std::optional<int> level) const {
  // The first building found turns the empty level into at least 1, and further ones can only
  // raise it: buildings at levels 2 and 5 give 5. If the level is still empty after the loop, the
  // player has none of the group and there is no row to return.
  if (!level) {
    for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
      if (building.modelId == group) level = std::max(level.value_or(1), building.level.value_or(1));
    }
    if (!level) return {};
  }
  return host::FindModelRow(group, nation, *level);
}

std::string HostDataBuilding::getBuildingDataByBuildingId(std::int64_t buildingId) const {
  for (const TRBBuilding& building : GameScriptDataCenter.buildings) {
    if (building.id == buildingId) return MessageCodec::Encode(building);
  }
  return "";
}

std::map<int, double> HostDataBuilding::getBuildingInfoData(std::int64_t group, int nation, int level, int,
                                                            std::int64_t superWeaponId, std::int64_t) const {
  // A positive super weapon ID takes precedence; group, nation and level are then ignored.
  return InfoOfRow(superWeaponId > 0 ? getSuperWeaponSetById(superWeaponId)
                                     : GetBuildingDataByGroupID(group, nation, level));
}

Ref<ConfigRow> HostDataBuilding::getSuperWeaponSetById(std::int64_t id) const {
  return TD.getTable("ct_superweapon").row(id);
}

// ---- Armies, weapons, nations ----

Ref<ConfigRow> HostDataArmy::GetArmyDataByGroupID(std::int64_t group, int nation, int level) const {
  return host::FindModelRow(group, nation, level);
}

Ref<ConfigRow> HostDataArmy::GetArmyCountryData(std::int64_t group, int nation) const {
  const Ref<ConfigRow> row = TD.getTable("ct_country_model").row(group);
  // The key is the start of the column's name: nation 1 reads "usa_army_country_id". An empty key
  // would name a column that belongs to no nation, so it ends the lookup.
  const std::string key(host::NationKey(nation));
  if (!row || key.empty()) return {};
  return TD.getTable("ct_new_army_country").row(row->intValue(key + "_army_country_id"));
}

double HostDataArmy::getArmyDataByInfoIndex(std::int64_t group, int level, int infoId) const {
  const auto values = InfoOfRow(GetArmyDataByGroupID(group, DataPlayer.GetNationType(), level));
  const auto found = values.find(infoId);
  // 0 stands both for an attribute that is 0 and for one that the row does not have.
  return found == values.end() ? 0 : found->second;
}

std::string HostDataArmy::getInfoKeyByID(int infoId) const {
  const Ref<ConfigRow> row = TD.getTable("ct_info").row(infoId);
  return row ? row->strValue("name_key") : "";
}

std::string HostDataArmy::GetSpeedStr(double speed) const {
  // Rounds to one decimal; the g format then drops a trailing zero and the noise of binary
  // fractions: 2.46 becomes "2.5" and 3.04 becomes "3".
  return fmt::format("{:.14g}", std::round(speed * 10) / 10);
}

std::string HostDataArmy::GetGunRangeStr(double range) const {
  return fmt::format("{:.14g}", std::round(range * 10) / 10);
}

Ref<ConfigRow> HostDataSupportWeapon::GetWeaponDataByGroupID(std::int64_t group, int nation, int level) const {
  return host::FindModelRow(group, nation, level);
}

std::map<int, double> HostDataSupportWeapon::getWeaponInfoData(std::int64_t group, int nation, int level) const {
  return InfoOfRow(GetWeaponDataByGroupID(group, nation, level));
}

int HostDataNation::GetTypeByGroupID(std::int64_t group) const {
  const Ref<ConfigRow> row = GetGroupDataByGroupID(group);
  // An unknown group gives 0, which is not a key in FindModelRow's list of tables either.
  return row ? static_cast<int>(row->intValue("type")) : 0;
}

std::vector<std::int64_t> HostDataNation::GetGroupDataIDsByType(int kind) const {
  std::vector<std::int64_t> ids;
  for (const auto& row : TD.getTable("ct_country_model").rowsInt("type", kind)) ids.push_back(row->intValue("id"));
  return ids;
}

Ref<ConfigRow> HostDataNation::GetGroupDataByGroupID(std::int64_t group) const {
  return TD.getTable("ct_country_model").row(group);
}

// ---- Maps and guides ----

void HostDataPlayer::saveGuideValueToServer(int value) {
  constexpr int kSkipped = 200;
  guideValue = value;
  if (value != kSkipped) return;
  // Cleared before the event is pushed, so that a listener asking IsInGuideStatus already hears
  // false. Other values are only stored.
  inGuide = false;
  EventManager.PushEvent(EVENT_TYPE::e_event_type_skip_guide);
}

void HostDataWorldMap::DoShowWorldMap() { SceneManager.ReplaceScene(SCENE_TYPE::SCENE_WORLD_MAP); }

void HostDataEnemyCity::VisitPlayerCityById(std::int64_t playerId) {
  // Set before the scene is replaced, so that the new scene finds the right player.
  visited = playerId;
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_VISIT_CITY);
}

void HostDataCountRecord::saveGuideStepValue(std::optional<int> value) {
  // Without a value, the step after the last one is recorded: 1 on an empty list, 8 after a 7.
  steps.push_back(value.value_or(steps.empty() ? 1 : steps.back() + 1));
}

// ---- Shared ----

namespace host {

std::string_view NationKey(int nation) {
  static constexpr std::array<std::string_view, 9> kKeys = {"",    "usa", "deu", "eng",  "jap",
                                                            "sov", "chn", "me",  "other"};
  // Index 0 is a filler, so that nation numbers can be used as they are; the check keeps 0,
  // negative numbers and those from 9 up from reaching the array. The views refer to string
  // literals and stay valid.
  return nation >= 1 && nation < static_cast<int>(kKeys.size()) ? kKeys[nation] : "";
}

std::int64_t FindModelRowId(std::int64_t group, int nation, int level) {
  const Ref<ConfigRow> model = TD.getTable("ct_country_model").row(group);
  if (!model) return 0;
  // Only the row of level 1 is named; the others are reached by counting on. With a first row of
  // 100, level 3 is row 102. So the rows of a group and nation must have consecutive IDs in order
  // of level.
  const std::int64_t first = model->intValue(std::string(NationKey(nation)) + "_data_id");
  return first == 0 ? 0 : first + level - 1;
}

Ref<ConfigRow> FindModelRow(std::int64_t group, int nation, int level) {
  // The group's type selects the table that its rows are in. A type that is not listed here gives
  // an empty result, even if the group has a first row.
  static const std::map<int, std::string> kTables = {
      {1, "ct_new_army"}, {2, "ct_new_buildings"}, {3, "ct_new_weapon"}, {5, "ct_new_elite_army"}};
  const Ref<ConfigRow> model = TD.getTable("ct_country_model").row(group);
  if (!model) return {};
  const auto table = kTables.find(static_cast<int>(model->intValue("type")));
  const std::int64_t id = FindModelRowId(group, nation, level);
  return table == kTables.end() || id == 0 ? Ref<ConfigRow>() : TD.getTable(table->second).row(id);
}

void MergePlayer(const TRBGamePlayer& player) {
  // Copies a field only if the update has it, so that a partial record leaves the rest of the
  // player alone.
  const auto take = [](auto& held, const auto& update) {
    if (update) held = *update;
  };
  // The ID is optional on both sides, so it is assigned whole instead of being unpacked by take.
  if (player.id) DataPlayer.id = player.id;
  take(DataPlayer.name, player.name);
  take(DataPlayer.level, player.level);
  take(DataPlayer.nation, player.nation);
  take(DataPlayer.changeNationNum, player.changeNationNum);
  take(DataPlayer.guideValue, player.guideValue);
  take(DataPlayer.gold, player.gold);
  take(DataPlayer.wood, player.wood);
  take(DataPlayer.oil, player.oil);
  take(DataPlayer.iron, player.iron);
  take(DataPlayer.diamond, player.diamond);
  take(DataPlayer.badge, player.badge);
  take(DataPlayer.maxGold, player.maxGold);
  take(DataPlayer.maxWood, player.maxWood);
  take(DataPlayer.maxOil, player.maxOil);
  take(DataPlayer.maxIron, player.maxIron);
  take(DataPlayer.maxBadge, player.maxBadge);
  // A list cannot show whether it was sent, so an empty one counts as absent. A merge can
  // therefore replace the unlocked resources but not clear them.
  if (!player.unlockedResources.empty()) DataPlayer.unlockedResources = player.unlockedResources;
}

void ResetData() {
  // Assigning fresh objects also restores the defaults in data.h, such as level 1 and an absent
  // player ID. The objects not listed here have no fields there.
  DataPlayer = {};
  GameScriptDataCenter = {};
  DataWorldMap = {};
  DataEnemyCity = {};
  DataCountRecord = {};
  DataPlayerCity = {};
  gGameLibrary = {};
}

}  // namespace host

void LoadSchemas() {}

void LoadGameLibrary() {
  gGameLibrary = {};
  for (const auto& row : TD.getTable("ct_show_model").m_rows) {
    // A model can have several rows, one for each outfit. The first creates an empty entry that is
    // filled below; later rows add to the same model. If an outfit is repeated, the last row wins.
    Ref<ShowModel>& model = gGameLibrary.models[row->intValue("model_id")];
    if (!model) model = MakeRef<ShowModel>();
    model->anims[row->strValue("outfit")] = {row->strValue("file"), row->strValue("animation"), row->strValue("skin")};
  }
}
