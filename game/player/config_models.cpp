/*
 * Turns a model group, a nation and a level into a data row, and that row into names, looks and
 * values. For a look, GetEntityDataModelId finds the data row, its "outfit_rule" becomes an outfit
 * in GetOutfitByRule, GetAnimationSet picks that outfit's set from the show model, and
 * ApplyAnimationSet puts it on a node. The rest reads single rows or whole tables through TD. A
 * missing row is passed on as an empty Ref or turned into a fallback value, so callers have to
 * expect both.
 */
#include "game/player/config_models.h"

#include <algorithm>

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/stringutils.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

std::vector<std::string> SplitAtComma(const std::string& text) { return split(text, ","); }

Ref<ConfigRow> FindRow(const char* table, std::int64_t id) { return TD.getTable(table).row(id); }

std::string ValueOf(const char* table, std::int64_t id) {
  const Ref<ConfigRow> row = FindRow(table, id);
  return row ? row->strValue("value") : "";
}

// A missing row gives an empty list, so a caller must check the size before it takes an element,
// as GetRecruitScoreCfg does.
std::vector<std::string> ValuesOf(const char* table, std::int64_t id,
                                  std::vector<std::string> (*parse)(const std::string&)) {
  const Ref<ConfigRow> row = FindRow(table, id);
  return row ? row->Parsed("value", parse) : std::vector<std::string>();
}

// The caller must name the table that fits the group's kind: only the ID from GetEntityDataModelId
// is used here, its type isn't compared. Without a data row the look is "common_x", to which
// neither nation nor skin is added.
std::string OutfitOf(const char* table, std::int64_t modelGroupId, int nation, std::optional<int> level,
                     const std::string& skinSuffix) {
  const Ref<ConfigRow> row = FindRow(table, GetEntityDataModelId(modelGroupId, nation, level).id);
  return row ? GetOutfitByRule(row->strValue("outfit_rule"), nation, skinSuffix) : "common_x";
}

}  // namespace

// ---- Nations ----

std::string GetNationName(int nation) { return std::string(host::NationKey(nation)); }

std::string GetNationField(int nation) {
  const std::string name = GetNationName(nation);
  // An unknown nation stays an empty text instead of becoming a column name without a nation.
  return name.empty() ? "" : name + "_data_id";
}

// ---- Model groups ----

DataModelId GetEntityDataModelId(std::int64_t modelGroupId, int nation, std::optional<int> level) {
  const Ref<ConfigRow> model = FindRow("ct_country_model", modelGroupId);
  if (!model) return {};
  // The type comes from the group's own row, so it is filled in even if the nation has no data row
  // and the ID is 0. An unknown group has 0 for both.
  return {host::FindModelRowId(modelGroupId, nation, level.value_or(1)), model->int32Value("type")};
}

Ref<ConfigRow> GetEntityDataModel(std::int64_t modelGroupId, int nation, std::optional<int> level) {
  return host::FindModelRow(modelGroupId, nation, level.value_or(1));
}

std::int64_t GetEntityDataArmyCountryId(std::int64_t modelGroupId, int nation) {
  const Ref<ConfigRow> model = FindRow("ct_country_model", modelGroupId);
  return model ? model->intValue(GetNationName(nation) + "_army_country_id") : 0;
}

std::string GetEntityId(std::int64_t modelGroupId, int nation) {
  // In these groups the column lists one ID for each nation, split at "|", with nation 1 first: of
  // "a|b|c", nation 2 gets "b". The default nation 0, or a number past the list, gets an empty
  // text. Other groups ignore the nation.
  constexpr std::int64_t kFirstByNation = 510, kLastByNation = 512;
  const Ref<ConfigRow> model = FindRow("ct_country_model", modelGroupId);
  if (!model) return "";
  if (modelGroupId < kFirstByNation || modelGroupId > kLastByNation) return model->strValue("entity_id");
  const auto& ids = model->Parsed("entity_id", SplitAtBar);
  return nation >= 1 && nation <= static_cast<int>(ids.size()) ? ids[nation - 1] : "";
}

std::vector<std::int64_t> GetCraftableBuildingModelGroupIds(int nation) {
  constexpr int kFirstOtherType = 4;  // below: resource, military and research buildings
  std::vector<std::int64_t> ids;
  for (const auto& model :
       TD.getTable("ct_country_model").rowsInt("type", ENUM_COUNTRY_GID_GROUP::COUNTRY_GID_GROUP_BUILDING)) {
    const std::int64_t id = model->intValue("id");
    // Read without a level, so the first level's row decides. A nation that lacks the building has
    // no row and is passed over, as is a building with a negative sequence.
    const Ref<ConfigRow> building = GetEntityDataModel(id, nation);
    if (building && building->intValue("type") < kFirstOtherType && building->intValue("sequence") >= 0) {
      ids.push_back(id);
    }
  }
  return ids;
}

// ---- Looks ----

std::string GetOutfitByRule(std::string outfit, int nation, const std::string& skin) {
  const std::string name = GetNationName(nation);
  // The search goes on behind the inserted name, so inserted text is never searched again. With
  // nation "usa" and skin "gold", "*_tank_*" becomes "usa_tank_usa_gold". For an unknown nation
  // the name is empty and the stars are just removed.
  for (std::size_t at = outfit.find('*'); at != outfit.npos; at = outfit.find('*', at + name.size())) {
    outfit.replace(at, 1, name);
  }
  return skin.empty() ? outfit : outfit + "_" + skin;
}

std::string GetBuildingOutfit(std::int64_t modelGroupId, int nation, std::optional<int> level,
                              const std::string& skinSuffix) {
  return OutfitOf("ct_new_buildings", modelGroupId, nation, level, skinSuffix);
}
std::string GetArmyOutfit(std::int64_t modelGroupId, int nation, std::optional<int> level,
                          const std::string& skinSuffix) {
  return OutfitOf("ct_new_army", modelGroupId, nation, level, skinSuffix);
}
std::string GetEliteArmyOutfit(std::int64_t modelGroupId, int nation, std::optional<int> level,
                               const std::string& skinSuffix) {
  return OutfitOf("ct_new_elite_army", modelGroupId, nation, level, skinSuffix);
}

Ref<ShowModel> GetEntityShowModel(std::int64_t modelGroupId) { return FindRecord(gGameLibrary.models, modelGroupId); }

Ref<AnimationSet> GetAnimationSet(const Ref<ShowModel>& entityModel, const std::string& outfit) {
  if (!entityModel || entityModel->anims.empty()) return {};
  auto& sets = entityModel->anims;
  const auto found = sets.find(outfit);
  // An outfit that the model lacks falls back to the first set in the container; the check above
  // ensures that there is one.
  AnimationSet& set = found == sets.end() ? sets.begin()->second : found->second;
  // Points at the set inside the model but shares ownership of the whole model, so the model lives
  // as long as somebody holds the set. No copy is made.
  return std::shared_ptr<AnimationSet>(entityModel.shared(), &set);
}

void ApplyAnimationSet(const Ref<Node>& animNode, const Ref<AnimationSet>& set) {
  if (!set) return;
  // The file comes first, because the animation and the skin are looked up by name in the file
  // that the node has loaded.
  animNode->changeFile(set->fileBaseName + ".ani");
  animNode->playAnimation(set->animationName);
  if (!set->skinName.empty()) animNode->setSkin(set->skinName);
}

// ---- Rows ----

std::vector<Ref<ConfigRow>> SortRows(std::vector<Ref<ConfigRow>> rows, std::string_view column) {
  // Works on its own copy of the list, so the caller's rows, or a table's, keep their order.
  std::ranges::stable_sort(rows, {}, [column](const Ref<ConfigRow>& row) { return row->intValue(column); });
  return rows;
}

// These take the ID of a row in the table. For buildings and armies that is DataModelId::id, which
// depends on nation and level, not the model group's ID.
Ref<ConfigRow> GetBuildingEntityDataModel(std::int64_t id) { return FindRow("ct_new_buildings", id); }
Ref<ConfigRow> GetArmyEntityDataModel(std::int64_t id) { return FindRow("ct_new_army", id); }
Ref<ConfigRow> GetEliteArmyEntityDataModel(std::int64_t id) { return FindRow("ct_new_elite_army", id); }
Ref<ConfigRow> GetSupportWeaponEntityDataModel(std::int64_t id) { return FindRow("ct_new_weapon", id); }
Ref<ConfigRow> GetArmyCountryConfig(std::int64_t id) { return FindRow("ct_new_army_country", id); }
Ref<ConfigRow> GetInstanceConfig(std::int64_t key) { return FindRow("ct_instance_config", key); }
Ref<ConfigRow> GetItemById(std::int64_t id) { return FindRow("ct_item", id); }
Ref<ConfigRow> GetHeroCfgById(std::int64_t id) { return FindRow("ct_hero", id); }
Ref<ConfigRow> GetBCorpsBattle4SkillById(std::int64_t id) { return FindRow("ct_activity_corps_scrum_skill", id); }
Ref<ConfigRow> GetSLGInvasionWave(std::int64_t id) { return FindRow("ct_slg_invasion_wave", id); }
Ref<ConfigRow> GetActLoopGift(std::int64_t id) { return FindRow("ct_activity_loop_gift", id); }

Ref<ConfigRow> GetCountryGiftCfg(int nation) {
  const auto& rows = TD.getTable("ct_country_gift").rowsInt("country_id", nation);
  // If several rows name the nation, the first one counts.
  return rows.empty() ? Ref<ConfigRow>() : rows.front();
}

std::string GetBuildingName(const Ref<ConfigRow>& row) { return row ? tr(row->strValue("namekey")) : "#Error#"; }
std::string GetBuildingNote(const Ref<ConfigRow>& row) { return row ? tr(row->strValue("function_note")) : "#Error#"; }

std::string GetArmyName(std::int64_t modelGroupId) {
  const Ref<ConfigRow> row = DataArmy.GetArmyCountryData(modelGroupId, DataPlayer.GetNationType());
  return row ? tr(row->strValue("namekey")) : "";
}

// ---- Tunables ----

std::string GetBattelCfgValueById(std::int64_t id) { return ValueOf("ct_battle_config", id); }

double GetBattelCfgNumberById(std::int64_t id) {
  const Ref<ConfigRow> row = FindRow("ct_battle_config", id);
  // A missing row reads as 0, so a caller that divides by the value has to check it.
  return row ? row->doubleValue("value") : 0;
}

std::string GetHeroCommonCfg(std::int64_t id) { return ValueOf("ct_hero_config", id); }
std::vector<std::string> GetHeroCommonCfg2(std::int64_t id) { return ValuesOf("ct_hero_config", id, SplitAtComma); }
std::vector<std::string> GetCountryGiftValue(std::int64_t buffId) {
  return ValuesOf("ct_new_buff", buffId, SplitAtBar);
}

std::optional<std::string> GetRecruitScoreCfg() {
  constexpr std::int64_t kScoreCycles = 9;
  const auto cycles = ValuesOf("ct_hero_config", kScoreCycles, SplitAtBar);
  const int cycle = gPlayerData.scoreInfo.cycle;
  // Cycles count from 0: with "100,5|200,6", cycle 1 gives "200,6" and cycle 2 gives nothing. A
  // missing row leaves the list empty and ends here, too.
  if (cycle < 0 || cycle >= static_cast<int>(cycles.size())) return {};
  return cycles[cycle];
}

// ---- Whole tables ----

const std::map<std::string, Ref<ConfigRow>>& GetEquipChipCfg() {
  // The plus turns the lambda into a plain function pointer, so it can't capture anything and must
  // build the map from the table alone.
  return TD.getTable("ct_equip_chip").Derived(+[](const ConfigTable& table) {
    std::map<std::string, Ref<ConfigRow>> rows;
    // The "_" keeps keys apart that would otherwise run together, such as 1 with 11 and 11 with 1.
    // Of two rows with the same position and level, the later one stays.
    for (const auto& row : table.m_rows) rows[row->strValue("position") + "_" + row->strValue("level")] = row;
    return rows;
  });
}

const std::map<std::int64_t, Ref<ConfigRow>>& GetInstanceBossScore() {
  return TD.getTable("ct_instance_boss_score").Derived(+[](const ConfigTable& table) {
    std::map<std::int64_t, Ref<ConfigRow>> rows;
    for (const auto& row : table.m_rows) rows[row->intValue("id")] = row;
    return rows;
  });
}

std::vector<Ref<ConfigRow>> GetStrongerGoto() { return SortRows(TD.getTable("ct_stronger").m_rows, "id"); }
