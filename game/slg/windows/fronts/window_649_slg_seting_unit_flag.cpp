/*
 * Lets the player put a mark on one building of the map. ShowPlace keeps the unit, shows its name
 * and picture and tells the dialog whether the building was found; SetMark then sends the chosen
 * mark with the unit's map and id. SetMark uses unit_ without a test, so ShowPlace must have found
 * a unit first.
 */
#include "game/slg/windows/fronts/window_649_slg_seting_unit_flag.h"

#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/icons/map_building.h"
#include "game/panels/flag_dialog.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_requests.h"
#include "host/config_table.h"

namespace {

class WindowSLGSetingUnitFlag : public FlagDialog {
 public:
  WindowSLGSetingUnitFlag() : FlagDialog("slg_kvv_popup_all_building_symbol.ani") {}

 private:
  bool ShowPlace(const WindowParam& param) override {
    unit_ = ReadParam<SLGUnitFlagParam>(param)->unit;
    const auto building = unit_ ? GetSLGKVKBuildingData(*unit_) : nullptr;
    const auto row = building ? GetSLGBuildingCfgById(building->cfgId) : nullptr;
    root->At("name_label")->setString(row ? tr(row->strValue("name")) : "");
    ShowMapBuilding(root->At("build_anim"), row);
    // A building without a configuration row still counts as found; it just has no name.
    return building != nullptr;
  }

  void SetMark(const MapMarkRecord& mark) override {
    RequestSetPointFlag({.mapId = unit_->mapId, .objId = unit_->id, .mark = mark});
  }

  Ref<SLGUnitData> unit_;
};

const RegisterWindow<WindowSLGSetingUnitFlag> kFlag(SLGUnitFlagParam::kWindow);

}  // namespace
