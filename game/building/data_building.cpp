/*
 * Reads and writes the player's buildings through the host, which holds the records and exchanges
 * them as encoded bytes. Lookups therefore return decoded copies, and a changed copy counts only
 * once UpdateBuilding has sent it back. Garrison replies and pushes both end in UpdateGarrisons,
 * which stores buildings, then heroes, and posts its events last. The remaining functions dress a
 * scene node: first its animation or outfit, then badge, flag and hidden parts.
 */
#include "game/building/data_building.h"

#include <set>
#include <utility>

#include "game/building/building_messages.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/network.h"

namespace {

// Any quality outside 3 to 6 gets 1, which leaves the base bonus unchanged.
double GetQualityFactor(const ConfigRow& row, int quality) {
  switch (quality) {
    case 3: return row.doubleValue("a_class_para");
    case 4: return row.doubleValue("s_class_para");
    case 5: return row.doubleValue("ss_class_para");
    case 6: return row.doubleValue("sss_class_para");
    default: return 1;
  }
}

// ---- Looks ----

constexpr auto kAnimation = "ui_build_ui1";

// No building and a building without this extra both read as shape 0, for which ShowArmyGroup
// hides the tower.
int ReadShape(const TRBBuilding* building) {
  return building ? building->GetExtra("armyGroupBuildingShapeType").value_or(0) : 0;
}

// Parts that the node doesn't have are skipped, so callers can list names that only some
// animations contain.
void Hide(const Ref<Node>& node, std::initializer_list<std::string_view> parts) {
  for (const std::string_view part : parts) {
    if (const Ref<Node> found = node->Find(part)) found->setVisible(false);
  }
}

// The file is changed first, so that the animation, the skin and the hidden parts apply to the new
// one.
void ShowArmyGroup(const Ref<Node>& node, int shape, int nation) {
  node->changeFile(DataArmyGroup.GetShapeAnimName(shape, nation));
  node->playAnimation(kAnimation);
  if (const Ref<Node> body = node->Find("pBody")) body->setSkin("F8");
  if (shape == 0) Hide(node, {"body/jiqiangta", "body/yinying"});  // the tower and its shadow
}

}  // namespace

void ClearBuildingData() {}

std::vector<TRBBuilding> GetBuildingsOfModel(std::int64_t modelId) {
  auto list = MessageCodec::Decode<TRBBuildingList>(GameScriptDataCenter.GetBuidlingsByModelID(modelId));
  return list ? std::move(list->allBuildings) : std::vector<TRBBuilding>();
}

TRBBuilding GetBuildingById(std::int64_t buildingId) {
  const std::string bytes = DataBuilding.getBuildingDataByBuildingId(buildingId);
  return MessageCodec::Decode<TRBBuilding>(bytes).value_or(TRBBuilding());
}

int GetBuildingState(const TRBBuilding& building) {
  return building.state.value_or(BUILDING_STATE::kBuildingState_Normal);
}

void UpdateBuilding(const TRBBuilding& building) {
  GameScriptDataCenter.UpdateBuilding(MessageCodec::Encode(building), true);
}

// ---- Garrisons ----

void UpdateGarrisons(const GarrisonReply& changed) {
  // A copy, because the reply is const and the next line may fill in a field.
  for (TRBBuilding building : changed.buildings) {
    if (!building.garrisonHero) building.garrisonHero.emplace();  // nobody guards it; missing, it would stay as it was
    UpdateBuilding(building);
  }
  for (const auto& hero : changed.heroes) UpdateOneHeroData(hero, true);
  // Posted after all records are stored, so that listeners find the new ones; the garrison event
  // below goes out even when no hero changed.
  if (!changed.heroes.empty()) PostEvent(EVENT_TYPE::e_event_type_hero_redpoint_upgrade);
  PostEvent(EVENT_TYPE::e_event_type_building_garrison_update);
}

// An awakened hero of star 7 is looked up under star -1, not 7. The index on star is added before
// the lookup by model and star.
Ref<ConfigRow> GetGarrisonCfgByStar(std::int64_t modelId, int star, bool isAwake) {
  constexpr int kAwakened = -1;
  TD.addSubIdIndex("ct_garrison", "star");
  return TD.getTable("ct_garrison").row(modelId, isAwake ? kAwakened : star);
}

// The row's base value times the quality factor: a base of 10 and a factor of 1.5 give 15. An
// attrIdx of 1 reads the first column, any other value the second.
double GetGarrisonAttrAdd(std::int64_t modelId, int star, bool isAwake, int quality, int attrIdx) {
  const Ref<ConfigRow> row = GetGarrisonCfgByStar(modelId, star, isAwake);
  if (!row) return 0;
  return row->doubleValue(attrIdx == 1 ? "addition_para_1" : "addition_para_2") * GetQualityFactor(*row, quality);
}

bool GetIsShowGarrisonTotal() {
  std::set<std::int64_t> asked;
  for (const auto& row : TD.getTable("ct_garrison").m_rows) {
    const std::int64_t group = row->intValue("model_id");
    // ct_garrison can hold several rows for a model, one per star; the set makes sure the host is
    // asked for its buildings once.
    if (!asked.insert(group).second) continue;
    const Ref<ConfigRow> model = TD.getTable("ct_country_model").row(group);
    const std::int64_t firstLevel = model ? model->intValue("garrison_on") : 0;
    // Without this, a building of level 0 would pass for a model that never takes a hero.
    if (firstLevel <= 0) continue;
    for (const TRBBuilding& building : GetBuildingsOfModel(group)) {
      if (building.level.value_or(0) >= firstLevel) return true;
    }
  }
  return false;
}

void RequestBuildingGarrison(int type, const std::map<std::int64_t, std::int64_t>& details,
                             std::function<void()> callback) {
  // The callback runs after the reply is stored, so it can already read the new garrisons.
  SendRequestQuietly(GarrisonRequest{type, details}, [callback = std::move(callback)](const GarrisonReply& reply) {
    UpdateGarrisons(reply);
    if (callback) callback();
  });
}

// ---- Looks ----

void ChangeBuildingAnim(const Ref<Node>& buildAnim, std::int64_t modelId, const TRBBuilding* buildingData,
                        int playerNation, int buildingLevel, std::optional<int> armyGroupShape) {
  if (modelId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup) {
    // A given shape wins over the record, even when it is 0.
    ShowArmyGroup(buildAnim, armyGroupShape ? *armyGroupShape : ReadShape(buildingData), playerNation);
  } else {
    const std::string outfit = GetBuildingOutfit(modelId, playerNation, buildingLevel);
    ApplyAnimationSet(buildAnim, GetAnimationSet(GetEntityShowModel(modelId), outfit));
    buildAnim->playAnimation(kAnimation);
    UpdatePopNum(buildAnim, modelId, buildingLevel, buildingData);
  }
  ShowBuildingFlag(buildAnim, playerNation);
  // The parts are searched under "body" where there is one, otherwise directly under the node.
  const Ref<Node> body = buildAnim->Find("body");
  Hide(body ? body : buildAnim, {"notice_arrow", "tile"});
}

Ref<Node> ShowBuildingFlag(const Ref<Node>& buildAnim, int nation) {
  const Ref<Node> flag = buildAnim->Find("qizi");
  if (!flag) return {};
  const std::string name = GetNationName(nation);
  flag->changeFile("bu_flag_" + name + ".ani");
  flag->setSkin(name);
  return flag;
}

void UpdatePopNum(const Ref<Node>& anim, std::int64_t buildingModeId, int level, const TRBBuilding* buildingData) {
  const Ref<Node> badge = anim->Find("num");
  // The row is taken for the player's own nation, whatever nation the building is shown in;
  // without one the badge stays as it is, for the barracks too.
  const Ref<ConfigRow> row = DataBuilding.GetBuildingDataByGroupID(buildingModeId, DataPlayer.GetNationType(), level);
  if (!badge || !row) return;
  if (buildingModeId == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_AttackArmy) {
    badge->playAnimation("Animation_0");
    // Index 0 gives skin F2; F1 is what shows without a record.
    const int number = buildingData ? DataBuilding.GetAttackBarracksIndexByUID(buildingData->id.value_or(0)) + 2 : 1;
    badge->setSkin("F" + ToText(number));
  } else {
    // Skins start at F1 for the digit 0: a population of 37 gives 7 + 1, so F8.
    badge->setSkin("F" + ToText(row->intValue("population") % 10 + 1));
  }
}
