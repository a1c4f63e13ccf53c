// The player's city may move next to a building of the capital's map for free. The server finds the place.
#include "game/capital/windows/window_664_capital_building_remind.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/guide/scenes.h"
#include "game/icons/map_building.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "host/config_table.h"

namespace {

// Shows the result of the move. Away from the map it enters the map and leaves the reply's
// position unused; on the map it sets the camera there with a time of 0, or does nothing if the
// reply has no position.
void ShowMovedCity(const SLGMoveCityReply& reply) {
  if (!IsOnSLGMap()) {
    EnterSLGMap();
  } else if (reply.position) {
    MoveSLGCamera(*reply.position, 0);
  }
}

class WindowSLGCapitalMoveCity : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_capital_war_declarewar_notice.ani", Size{290, 200});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") Move();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    building_ = ReadParam<CapitalReminderParam>(param)->buildingCfg;
    // The texts and the later request read the row without a check, so a missing one closes the
    // window at once.
    if (!building_) return GoBack();
    root->At("title/title_label")->setString(tr("loc_kvk2_move_city_tips_title"));
    ShowMapBuilding(root->At("building_anim"), building_, "ui_build_ui2");
    const std::string name =
        tr("loc_hero_level", {building_->intValue("building_level")}) + tr(building_->strValue("name"));
    root->At("desc_label")->setString(tr("loc_kvk2_move_city_tips", {name}));
    root->At("free_label")->setString(tr("loc_kvk2_move_city_tips_free"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_slg_map_button_relocation"));
  }

 private:
  // The window closes before the answer is known. ShowMovedCity is a free function, so the reply
  // needs nothing from the window.
  void Move() {
    GoBack();
    RequestSLGMoveCity(
        {.mapId = gSLGData.mapId, .mapCapitalMigrateCfgId = building_->intValue("id")}, 0, ShowMovedCity);
  }

  Ref<ConfigRow> building_;
};

const RegisterWindow<WindowSLGCapitalMoveCity> kMoveCity(kCapitalMoveCityWindow);

}  // namespace
