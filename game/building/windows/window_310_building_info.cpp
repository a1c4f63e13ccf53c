/*
 * Shows one building, or one troop type, with its picture, level, description, guarding hero and
 * list of values. Opening the window settles three things in UpdateUI, namely the building's id,
 * the model and the level, and the other methods draw from these members. UpdateGarrisonInfo is
 * kept apart because hero and garrison events repeat just that part while the window is open.
 * Texts and picture therefore stay as they were at opening.
 */
#include "game/building/windows/window_310_building_info.h"

#include "game/building/data_building.h"
#include "game/building/garrison_heroes.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/heroes/data_hero.h"
#include "game/icons/attribute_sheet.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/army.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"

namespace {

class WindowBuildingInfo : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_build_info_panel_new.ani", Size{452, 286});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "quit") GoBack();
      // Passes buildingId_, which for a troop type is the building that trains it.
      if (button->buttonType() == "hero") OpenWindow(BuildingGarrisonParam{buildingId_});
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<BuildingInfoParam>(param);
    UpdateUI();
  }

  // Both events can change the hero or his bonuses, so the garrison part is read and drawn again.
  // The result is true whether or not the event was one of these.
  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_building_garrison_update ||
        event.GetEvent() == EVENT_TYPE::e_event_type_hero_redpoint_upgrade) {
      UpdateGarrisonInfo();
    }
    return true;
  }

 private:
  // Bytes that can't be decoded give a default record. Its fields are then unset, and the value_or
  // calls below supply the fallbacks.
  static TRBBuilding Read(const std::string& bytes) {
    return MessageCodec::Decode<TRBBuilding>(bytes).value_or(TRBBuilding());
  }

  void UpdateUI() {
    // A building id outweighs the troop flag: with both set, the window shows the building.
    const bool isTroop = !param_.m_lBuildingId && param_.isFromSoldierUpgradeList;
    const bool hasBack = isTroop || param_.m_bNeedBack;
    buildingId_ = param_.m_lBuildingId.value_or(param_.buildId);
    const std::string own = DataBuilding.getBuildingDataByBuildingId(buildingId_);
    // A building at a resource point is looked up in a store of its own, not among the city's
    // buildings.
    building_ =
        Read(param_.m_bFromResourcePointBuilding ? DataPlayerResourcePoint.getBuildingDataById(buildingId_) : own);
    // For a troop, modelId_ names the soldier while building_ still describes the building behind
    // buildId. Code below must not assume that the two belong together.
    modelId_ = isTroop ? param_.m_iSoldierID : building_.modelId.value_or(0);
    level_ = isTroop ? param_.buildLevel : building_.level.value_or(1);
    // With a back button, the city's own data wins over what was passed or read before. A troop
    // opened with buildLevel 3 whose building is now at 5 gets level 5; if the building has no
    // level, 3 stays.
    if (hasBack && !own.empty()) {
      building_ = Read(own);
      level_ = building_.level.value_or(level_);
    }
    root->At("background")->setSkin(hasBack ? "F2" : "F1");
    root->playAnimation("buildingInfo");

    const int nation = DataPlayer.GetNationType();
    // The row of level 1 is enough here, as it is used for the sub-type, the name and the note,
    // not for values that depend on the level.
    const auto row = DataBuilding.GetBuildingDataByGroupID(modelId_, nation, 1);
    // A mine's level is that of its technology. This has to come before the picture, the label and
    // the value list, which use level_.
    if (row && row->intValue("sub_type") == ENUM_BUILDING_SUBTYPE::EBS_MINE) {
      level_ = DataArmyTechnology.getTechnologyLevelByGroupId(modelId_);
    }
    root->At("emblem_anim")->setSkin(GetNationName(nation));
    ChangeBuildingAnim(root->At("icon"), modelId_, &building_, nation, level_, param_.m_nShape);
    const bool isLandmine = modelId_ == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Landmine;
    root->At("lv_label")
        ->setString(
            tr("loc_level_num", {isLandmine ? DataArmyTechnology.getTechnologyLevelByGroupID(modelId_) : level_}));
    ShowTexts(row);
    UpdateGarrisonInfo();
  }

  // Without a row both texts stay empty, except for the army group's building, which takes them
  // from its shape and needs no row.
  void ShowTexts(const Ref<ConfigRow>& row) {
    std::string title = row ? GetBuildingName(row) : "", note = row ? tr(row->strValue("note")) : "";
    if (modelId_ == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Shelter && row) {
      const auto info = DataBuilding.getBuildingInfoData(
          modelId_, DataPlayer.GetNationType(), level_, param_.m_nShape, 0, buildingId_);
      // The shelter's note has a gap for its protection value, which is looked up for the current
      // level and filled in as a percentage: 20 becomes "20%".
      note = tr(row->strValue("note"), {ToText(FindRecord(info, ENUM_INFOTIP_TYPE::INFOTIP_BUILD_PROTECTED)) + "%"});
    } else if (modelId_ == ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup) {
      title = DataArmyGroup.GetShapeName(param_.m_nShape);
      note = DataArmyGroup.GetShapeDetailDesc(param_.m_nShape);
    }
    root->At("title/title_label")->setString(title);
    root->At("info_anim")->setSkin("info");
    root->At("info_anim/desc_label")->setString(note);
  }

  void UpdateGarrisonInfo() {
    // Reads the building anew, since an event may have changed its hero. Empty data keeps the
    // earlier record, as for a resource point's building that isn't among the city's own.
    if (const std::string own = DataBuilding.getBuildingDataByBuildingId(buildingId_); !own.empty()) {
      building_ = Read(own);
    }
    const std::int64_t openLevel = GetGarrisonOpenLevel(modelId_);
    const Ref<Node> panel = GroupAt(root, "hero");
    // An opening level of 0 means that this kind of building takes no hero, so the panel is
    // hidden.
    panel->setVisible(openLevel > 0);
    if (openLevel > 0) {
      // Despite its name, the skin "unlocked" shows the locked state: with an opening level of 5,
      // a building at 4 gets it and one at 5 doesn't.
      panel->setSkin(level_ < openLevel ? "unlocked" : "ordinary");
      panel->At("unlock_label")->setString(tr("loc_building_garrison_unlock", {openLevel}));
      const auto hero = GetGarrisonHero(building_);
      const Ref<Node> slot = FaceAt(root, "hero", 1);
      // Here the same skin name marks a slot without a hero.
      slot->setSkin(hero ? "ordinary" : "unlocked");
      if (hero) ShowHeroHeadIcon(slot, DescribeHero(*hero));
      panel->At("number_label1")->setString(GetGarrisonBonusText(building_, kHitPointBonus));
      panel->At("number_label2")->setString(GetGarrisonBonusText(building_, kDamageBonus));
    }
    // Drawn for buildings without a garrison too, and repeated on garrison events.
    ShowInfoItems3(
        root->At("info_list"), {.groupId = modelId_, .level = level_, .playerNation = DataPlayer.GetNationType()},
        ENUM_SHEET_ID::SHEET_ID_CT_INFO, param_.m_nShape, buildingId_);
  }

  BuildingInfoParam param_;
  std::int64_t buildingId_ = 0, modelId_ = 0;
  int level_ = 1;
  TRBBuilding building_;
};

// Nothing refers to this object by name; constructing it at start-up ties the class to the
// window's number.
const RegisterWindow<WindowBuildingInfo> kBuildingInfo(BuildingInfoParam::kWindow);

}  // namespace
