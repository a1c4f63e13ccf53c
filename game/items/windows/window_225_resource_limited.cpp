/*
 * Lists storages that would make room for given resources and leads the player to the one tapped.
 * Opening the window reads the nation, collects the entries and refreshes the list. A type of
 * resource can add a new storage, if the headquarters allows one more, and those existing ones
 * whose next level it permits. A tap goes on in the main city, after a change of scene if the
 * player is elsewhere.
 */
#include "game/items/windows/window_225_resource_limited.h"

#include <algorithm>
#include <optional>

#include "game/building/data_building.h"
#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/scene.h"
#include "host/ui/window.h"

namespace {

// A storage that would help: a new one, or one that can be upgraded.
struct StorageEntry {
  std::int64_t modelId = 0;                 // the model group
  std::optional<TRBBuilding> buildingData;  // absent for a new one
};

// Of resource 1 to 4; 0 for others.
std::int64_t GetStorageGroup(int resType) {
  switch (resType) {
    case 1: return ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Gold_Storage;
    case 2: return ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Wood_Storage;
    case 3: return ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Oil_Storage;
    case 4: return ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Iron_Storage;
    default: return 0;
  }
}

// How many of them the headquarters allows.
std::int64_t CountUnlocked(std::int64_t group, int nation) {
  const auto row = GetEntityDataModel(group, nation);
  if (!row) return 0;
  // The column holds one headquarters level for each storage: with "1|4|8" and a headquarters of
  // level 5, two are allowed. A part that isn't a number counts as 1e9 and so stays locked.
  return std::ranges::count_if(split(row->strValue("unlock_level"), "|"), [](const std::string& level) {
    return ToNumber(level).value_or(1e9) <= DataBuilding.GetPlayerHQLevel();
  });
}

bool IsUpgradable(std::int64_t group, int nation, const TRBBuilding& building) {
  // At the highest level there is no next row, so the building is left out. A building without a
  // level counts as level 0.
  const auto next = GetEntityDataModel(group, nation, building.level.value_or(0) + 1);
  return next && next->intValue("hq_level") <= DataBuilding.GetPlayerHQLevel();
}

std::vector<TRBBuilding> GetUpgradable(std::int64_t group, int nation) {
  std::vector<TRBBuilding> buildings = GetBuildingsOfModel(group);
  std::erase_if(buildings, [&](const auto& building) { return !IsUpgradable(group, nation, building); });
  // Lowest level first; buildings of equal level keep the order in which they were found.
  std::ranges::stable_sort(buildings, {}, [](const auto& building) { return building.level.value_or(0); });
  return buildings;
}

class WindowResourcesLimited : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("popup_warehouse_limit_lack.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_title_tips"));
    root->At("tips_label")->setString(tr("loc_warehouse_deficiency_tips"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(resBuildingList_); },
         .file = "popup_warehouse_limit_lack_res.ani",
         .heights = {85},
         .columns = 4,
         .cell = "res_anim",
         .show = [this](int i, const Ref<Node>& cell) { ShowBuilding(resBuildingList_[i], cell); },
         .click = [this](int i, const Ref<Node>&) { JumpToBuilding(resBuildingList_[i]); }});
    root->OnClick(GoBackOn("guanbi"));
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // Has to be set before PrepareBuildingData, which looks up the config rows by nation.
    nation_ = DataPlayer.GetNationType();
    PrepareBuildingData(ReadParam<ResourcesLimitedParam>(param)->resTypeList);
    list_->refresh(true);
  }

 private:
  // The list is taken by value, so sorting leaves the caller's parameter alone.
  void PrepareBuildingData(std::vector<int> resTypeList) {
    std::ranges::sort(resTypeList);
    std::vector<StorageEntry> upgrades;
    resBuildingList_.clear();
    for (const int resType : resTypeList) {
      const std::int64_t group = GetStorageGroup(resType);
      if (group == 0) continue;
      // One entry per type even if several could be built: with 3 allowed and 1 standing, a single
      // new storage is offered.
      if (DataBuilding.GetBuildingNum(group) < CountUnlocked(group, nation_)) resBuildingList_.push_back({group, {}});
      for (const TRBBuilding& building : GetUpgradable(group, nation_)) upgrades.push_back({group, building});
    }
    // Upgrades are held back until here so that new storages of all types come first. After them
    // the order is by type, then by level: gold at level 7 comes before wood at level 2.
    resBuildingList_.insert(resBuildingList_.end(), upgrades.begin(), upgrades.end());
  }

  void ShowBuilding(const StorageEntry& entry, const Ref<Node>& cell) {
    const auto& building = entry.buildingData;
    const Ref<Node> picture = cell->At("build_anim");
    ApplyAnimationSet(
        picture, GetAnimationSet(GetEntityShowModel(entry.modelId), GetBuildingOutfit(entry.modelId, nation_, 1)));
    picture->playAnimation("ui_build_ui1");
    cell->At("number_label")->setString("x1");
    // A new storage has no building data and is shown at the level it will start with, 1.
    cell->At("lv_label")->setString("Lv." + ToText(building ? building->level.value_or(0) : 1));
    SetButtonText(
        ButtonAt(cell, "xinjian"), tr(building ? "loc_base_levelup_button_goto" : "loc_base_levelup_button_new"));
  }

  void JumpToBuilding(const StorageEntry& entry) {
    // Copies the entry's values, because the jump may run after the change of scene, when this
    // window and its list may be gone.
    const auto jump = [modelId = entry.modelId, building = entry.buildingData] {
      if (building) {
        OpenOneBuildingMenuByBuildingId(building->id.value_or(0));
      } else {
        GuideToNewBuilding(modelId);
      }
    };
    if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
      jump();
    } else {
      // The jump needs the city, so elsewhere it is handed to the scene change instead of being
      // run at once.
      SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, ThenInScene(jump));
    }
    GoBack();
  }

  int nation_ = 0;
  std::vector<StorageEntry> resBuildingList_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowResourcesLimited> kResourcesLimited(ResourcesLimitedParam::kWindow);

}  // namespace
