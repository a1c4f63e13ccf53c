/*
 * Shows what a rally marches against as a picture and a name. The target's keyword decides between
 * a monster, a player's city and a building, and each kind switches the head to its own skin
 * before its picture is filled in. The name is cleared first, so a target whose data isn't found
 * shows no name.
 */
#include "game/icons/rally_target.h"

#include <optional>

#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/texture_pool.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg_create_unit.h"
#include "game/slg/map_names.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_records.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

constexpr auto kPose = "ui_build_ui1";

// A target that is absent or has no row still gets the "npc" skin, but neither picture nor name is
// set.
void ShowMonster(const Ref<Node>& head, const Ref<Node>& nameLabel, const std::optional<SLGTarget>& target) {
  const auto row = target ? GetAssembleMonsterById(target->cfgId) : Ref<ConfigRow>();
  head->setSkin("npc");
  if (!row) return;
  CommanderTexPool.ShowFrame(head->At("initiate_npc/npc_icon"), row->strValue("ui_model"));
  // The level is passed as an argument for the translated name.
  nameLabel->setString(tr(row->strValue("name"), {row->intValue("level")}));
}

void ShowCity(const Ref<Node>& head, const Ref<Node>& nameLabel, const Ref<PlayerSimpleRecord>& owner) {
  const Ref<Node> city = head->At("initiate_building");
  head->setSkin("building");
  // Without an owner the name stays empty, yet the city is still drawn below.
  if (owner) nameLabel->setString(GetNameAddServerID(owner->serverId, owner->name));
  DataSLGCreateUnit::ShowCityLook(city, owner);
  city->playAnimation(kPose);
}

void ShowBuilding(const Ref<Node>& head, const Ref<Node>& nameLabel, const Ref<ConfigRow>& row) {
  const Ref<Node> building = head->At("struggle_building");
  head->setSkin("capital");
  // The file is changed first, so that the loop plays on the new building.
  building->changeFile(row->strValue("res_ui"));
  building->playLoop(kPose);
  nameLabel->setString(tr(row->strValue("name")));
}

}  // namespace

void UpdateMilitaryTargetHead(const Ref<Node>& head, const Ref<Node>& nameLabel, const SLGMilitaryData& military) {
  const std::string& target = military.target;
  nameLabel->setString("");  // of the rally that the row has shown before
  if (target == "assembleMonster") {
    ShowMonster(head, nameLabel, military.assembleMonster);
  } else if (target == "placementBoss") {
    ShowMonster(head, nameLabel, military.placementBoss);
  } else if (target == "pid") {
    ShowCity(head, nameLabel, FindRecord(military.player, military.pid));
  } else if (const auto building = GetTargetBuilding(military)) {
    ShowBuilding(head, nameLabel, building);
  }
}
