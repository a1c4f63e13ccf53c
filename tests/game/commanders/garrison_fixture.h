// Commanders 1 to 3 are of the attack, 4 of the defence, 5 of the economy; 9 is unknown. The attack has three slots, of
// which the third opens with 500 trophies; the others have one each.
#pragma once

#include "game/commanders/garrison.h"
#include "game/player/data_player.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

// Starts the derived tests with a finished level 1 Commander Center, which is what the default
// tables ask for, and with nobody posted.
class CommanderGarrisonTest : public GameTest {
 protected:
  CommanderGarrisonTest() {
    Define();
    Text("loc_commander_garrison_unlock_5", "{0} trophies");
    Text("loc_commander_garrison_unlock_6", "never: {0}");
    Build(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Commander_Center, 1);
    EnterScene();
    // 9 has no row in ct_new_commander, so tests also meet an owned record without a definition.
    Own({1, 2, 3, 4, 5, 9});
    // Clears what the set-up itself posted, so that tests count just their own events.
    Forget();
  }

  // Replaces all tables.
  void Define(int neededLevel = 1, const std::string& slots = "11,1,1,1\n12,1,1,1\n13,1,5,500\n21,2,1,1\n31,3,6,1") {
    // Reset drops tables that a derived class has added as well, so these have to be configured
    // again after Define.
    TD.Reset(false);
    Config("ct_battle_config", "id,value\n218," + std::to_string(neededLevel));
    Config("ct_new_commander",
           "commander_id,type,nation,quality,star,friendship_skill,friendship_member\n1,1,1,3,2,70,2\n2,1,7,4,1,0,\n"
           "3,1,3,3,5,0,\n4,2,5,2,2,0,\n5,3,6,1,1,0,");
    Config("ct_commander_garrison", "id,type,unlock,unlock_para\n" + slots);
  }

  // Treat the reference as good only until the next Build, as a growing list may move its
  // elements.
  static TRBBuilding& Build(std::int64_t modelId, int level) {
    TRBBuilding building;
    building.id = std::ssize(GameScriptDataCenter.buildings) + 1;
    building.modelId = modelId;
    building.level = level;
    building.state = BUILDING_STATE::kBuildingState_Normal;
    building.x = building.y = 100;
    GameScriptDataCenter.buildings.push_back(building);
    return GameScriptDataCenter.buildings.back();
  }
  static void Own(const std::vector<std::int64_t>& heroIds) {
    std::vector<Ref<CommanderRecord>> list;
    for (const std::int64_t id : heroIds) {
      list.push_back(MakeRef(CommanderRecord{.heroId = id, .level = 1}));
    }
    UpdatePlayerHeroes(std::move(list));
  }
};
