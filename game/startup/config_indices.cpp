/*
 * Registers the columns by which rows of the config tables can be looked up. Three constant lists
 * name them: single fields, sub-ids of one column, and sub-ids made of two. BuildConfigIndices
 * goes through the lists in turn, then has the bag's items indexed and loads two unit tables by
 * entity_id. A new lookup of these kinds needs only a new line in the list that fits it.
 */
#include "game/items/bag.h"
#include "game/startup/gameinit.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

struct FieldIndex {
  const char *table, *column;
};

// One line stands for one column, so a table with several indices appears several times, as
// ct_item does for item_effect and item_type.
constexpr FieldIndex kFieldIndices[] = {
    {"ct_country_model", "type"},
    {"ct_worldmap_area", "map_entity_id"},
    {"ct_seasons_active_reward", "season_id"},
    {"ct_seasons_rank_reward", "season_id"},
    {"ct_daily_weekly_task", "type"},
    {"ct_daily_weekly_activation", "type"},
    {"ct_corps", "Type"},
    {"ct_corps_tech", "level"},
    {"ct_hero_collection", "star"},
    {"ct_hero_handbook", "star_level"},
    {"ct_hero_awake", "hero_id"},
    {"ct_hero_equipment_addition", "addition_bag_id"},
    {"ct_worldmap_area", "order"},
    {"ct_item", "item_effect"},
    {"ct_item", "item_type"},
    {"ct_instance_warlord", "type"},
    {"ct_shop_goods", "shop_id"},
    {"ct_wrestle_rank_reward", "rank_type"},
    {"ct_push", "type_team"},
    {"ct_rank", "rank_range"},
    {"ct_rank", "rank_type"},
    {"ct_rank_reward", "condition"},
    {"ct_mine_rank", "rank_type"},
    {"ct_equip_elite", "position"},
    {"ct_expedition_star_reward", "type"},
    {"ct_expedition_information", "type"},
    {"ct_map_entity", "name"},
    {"ct_h3o_levels", "name"},
    {"ct_instance_warlord", "name"},
    {"ct_activity_corps_scrum_level", "name"},
    {"ct_activity_corps_scrum_map", "id"},
    {"ct_slg_resource", "resource"},
    {"ct_slg_monster", "map"},
    {"ct_slg_monster_assemble", "map"},
    {"ct_activity_battle_pass_level", "level"},
    {"ct_activity_battle_pass_level", "activity_id"},
    {"ct_activity_battle_pass_shop", "activity_id"},
    {"ct_hero_exclusive_weapon", "hero_id"},
};

// These are registered apart from the field indices. ct_rank with rank_type and ct_hero_collection
// with star stand in both lists, and a line in one doesn't replace the line in the other.
constexpr FieldIndex kSubIdIndices[] = {
    {"ct_hero_star", "star"},        {"ct_hero_level", "level"},     {"ct_hero_stage", "stage"},
    {"ct_hero_friendship", "level"}, {"ct_hero_collection", "star"}, {"ct_hero_skill_level", "level"},
    {"ct_air_command", "stage_id"},  {"ct_rank", "rank_type"},       {"ct_mine_craze", "page"},
};

// The order of the two columns matters, as they are passed on in this order: for ct_chief_equip,
// position comes first and level second.
struct PairIndex {
  const char *table, *first, *second;
};

constexpr PairIndex kPairIndices[] = {
    {"ct_chief_equip", "position", "level"},
    {"ct_chief_equip_resonance", "quality", "num"},
    {"ct_chief_gems", "type", "level"},
    {"ct_elite_component", "position", "level"},
    {"ct_entity_level_common", "entity_id", "level"},
    {"ct_slg_kvk_door", "door_id", "level"},
    {"ct_recharge_goods_product", "goods_type", "goods_id"},
};

}  // namespace

void BuildConfigIndices() {
  for (const auto& [table, column] : kFieldIndices) TD.addFieldIndex(table, column);
  for (const auto& [table, column] : kSubIdIndices) TD.addSubIdIndex(table, column);
  for (const auto& [table, first, second] : kPairIndices) TD.addSubIdIndex(table, first, second);
  IndexBagItems();
  TD.loadTable("ct_entity_unit", "entity_id");
  TD.loadTable("ct_entity_elite_unit", "entity_id");
  // Lookups by area or publisher can count on these two indices only in an overseas client.
  if (ClientVersion.getIsOverSeas()) {
    TD.addFieldIndex("ct_activity_community", "area");
    TD.addFieldIndex("ct_activity_community", "publisher");
  }
}
