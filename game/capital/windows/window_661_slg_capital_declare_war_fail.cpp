/*
 * Lists the conditions for declaring war, green when met and red when not, in rows of two kinds: a
 * line of text, or a text above a sideways list of buildings. The outer list is built once and
 * reads `conditions_` through its callbacks, so opening the window stores the new conditions
 * before refreshing it. Tapping a building's button moves the map's camera there and closes the
 * window.
 */
#include "game/capital/windows/window_661_slg_capital_declare_war_fail.h"

#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/timeutils.h"
#include "game/icons/map_building.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "host/config_table.h"

namespace {

constexpr int kHeldNeighbour = 1;  // the `condType` that lists buildings

// The numbers in each text come from the condition itself. An unknown type gives an empty text, so
// its row still appears with its colour.
std::string Describe(const DeclareWarCondition& condition) {
  switch (condition.condType) {
    case kHeldNeighbour: return tr("loc_kvk_2_tips1");
    case 2: return tr("loc_kvk_2_tips2", {condition.occupiedNum, condition.occupiedMax});
    case 3: return tr("loc_kvk_2_tips3", {timeutils::FormatTimePeriod5(condition.corpsCreateSeconds)});
    case 4: return tr("loc_kvk_2_tips4", {condition.needCorpsMemberNum});
    case 5: return tr("loc_kvk_2_tips5", {condition.declareWarMax});
    default: return "";
  }
}

class WindowSLGCapitalDeclareWarFail : public WindowBase {
 public:
  void InitUI() override {
    constexpr double kLine = 28, kBuildings = 138;
    InitPopup("slg_popup_capital_war_declarewar_fail.ani", Size{460, 326});
    // The kind is an index into the heights: a condition of type 1 gives kind 1 and a row of 138,
    // while type 3 gives kind 0 and 28.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(conditions_); },
         .file = "slg_popup_capital_war_declarewar_fail_res.ani",
         .heights = {kLine, kBuildings},
         .kind = [this](int index) { return conditions_[index].condType == kHeldNeighbour ? 1 : 0; },
         .show = [this](int index, const Ref<Node>& row) { ShowCondition(conditions_[index], row); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi" || button->buttonType() == "confirm") GoBack();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    conditions_ = ReadParam<CapitalDeclareWarFailParam>(param)->declareWarCondData;
    root->At("title/title_label")->setString(tr("loc_kvk_2_declarewar_fail"));
    root->At("confirm_btn/btn_label")->setString(tr("loc_kvk_2_sure"));
    list_->refresh(true);
  }

 private:
  void ShowCondition(const DeclareWarCondition& condition, const Ref<Node>& row) {
    const bool isList = condition.condType == kHeldNeighbour;
    row->setSkin(condition.isSatisfy ? "green" : "red");
    // The animation has to match the row's kind chosen in InitUI, since the height was picked by
    // the same test.
    row->playLoop(isList ? "building" : "word");
    row->At("name_label")->setString(Describe(condition));
    if (isList) ShowNeighbours(row->At("slider_building"), condition.buildings);
  }

  void ShowNeighbours(const Ref<Node>& area, const std::vector<CapitalNeighbour>& buildings) {
    constexpr double kWidth = 150;
    // The callbacks keep their own copy of the buildings, because they can run after this call,
    // when the reference might no longer hold. The list scrolls to the right, so its single
    // "height" is the width of an item.
    ShowList(area,
             {.count = [count = Count(buildings)] { return count; },
              .file = "popup_capital_war_stronghold_build.ani",
              .heights = {kWidth},
              .show = [buildings](int index, const Ref<Node>& item) { ShowNeighbour(buildings[index], item); },
              .click =
                  [this, buildings](int index, const Ref<Node>& button) {
                    if (button->buttonType() == "go") GoTo(buildings[index]);
                  },
              .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  }

  static void ShowNeighbour(const CapitalNeighbour& neighbour, const Ref<Node>& item) {
    const auto row = GetSLGBuildingCfgById(neighbour.buildingId);
    // A building without a place gets a default point merely to fill the text, which is hidden
    // below together with the distance and the button.
    const TilePoint point = neighbour.point.value_or(TilePoint());
    item->setSkin("go");
    item->At("lv_label")->setString(row ? tr("loc_hero_level", {row->intValue("building_level")}) : "");
    ShowMapBuilding(item->At("build_anim"), row);
    item->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {point.x, point.y}));
    item->At("distance_label")->setString(tr("loc_kvk_2_distance", {neighbour.distance}));
    item->At("go_anim/btn_label")->setString(tr("loc_kvk_2_goto"));
    // Config may name a building that the map doesn't have.
    for (const char* part : {"coordinate_label", "distance_label", "go_anim"}) {
      item->At(part)->setVisible(neighbour.point.has_value());
    }
  }

  void GoTo(const CapitalNeighbour& neighbour) {
    // Without a place there is nowhere to go, and the window stays open.
    if (!neighbour.point) return;
    MoveSLGCamera(*neighbour.point, JumpTileParam::kSeconds);
    GoBack();
  }

  std::vector<DeclareWarCondition> conditions_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGCapitalDeclareWarFail> kFail(CapitalDeclareWarFailParam::kWindow);

}  // namespace
