// All buildings that take heroes, kind by kind.
#include <algorithm>
#include <map>
#include <set>

#include "game/building/buildable.h"
#include "game/building/building_messages.h"
#include "game/building/data_building.h"
#include "game/building/garrison_heroes.h"
#include "game/building/windows/window_310_building_info.h"
#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/ui/node.h"

namespace {

// A building, or a place for a further one.
struct Cell {
  // Empty for a place where nothing has been built yet; needLevel has a meaning just in that case.
  std::optional<TRBBuilding> building;
  std::int64_t needLevel = 0;  // of the headquarters; 0: it can be built now
};

// Tabs are the kinds of building from the garrison table, and cells are the player's buildings of
// the chosen kind followed by places for more. Switching tabs or a garrison event runs UpdateCells
// and then refreshes the list; painting and clicks work on cells_ alone. The two buttons send one
// request for the whole tab.
class WindowBuildingGarrisonTotal : public WindowBase {
 public:
  void InitUI() override {
    InitModal("ui_build_hero_arraying_list.ani", Size{600, 310});
    root->At("choose_label")->setString(tr("loc_building_garrison_choose_building"));
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_building_garrison_quick_down"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_building_garrison_quick_up"));
    tabList_ = CreateList(
        root->At("slider_tag"),
        {.count = [this] { return Count(groups_); },
         .file = "tag_big_btn_common2.ani",
         .show = [this](int index, const Ref<Node>& tab) { ShowTab(index, tab); },
         .click = [this](int index, const Ref<Node>&) { ChooseTab(index); }});
    cellList_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(cells_); },
         .file = "ui_build_hero_arraying_list_res_line.ani",
         .columns = 5,
         .cell = "res_anim",
         .show = [this](int index, const Ref<Node>& cell) { ShowCell(index, cell); },
         .click = [this](int index, const Ref<Node>&) { Choose(cells_[index]); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // Button 1 empties the buildings of the current tab, and the other one fills them.
      if (button->buttonType() == "btn") GetButtonNumber(*button) == 1 ? OneKeyGarrisonOff() : OneKeyGarrisonOn();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    groups_.clear();
    // The table can have several rows for one building, and the first in "order" decides the tab's
    // place: models 7, 7, 3 give the tabs 7 and 3.
    for (const auto& row : SortRows(TD.getTable("ct_garrison").m_rows, "order")) {
      const std::int64_t group = row->intValue("model_id");
      if (std::ranges::count(groups_, group) == 0) groups_.push_back(group);
    }
    // The groups were just rebuilt, so the old tab number may no longer fit. It is reset before
    // anything calls GetGroup.
    tab_ = 0;
    tabList_->refresh(true);
    UpdateCells();
    cellList_->refresh(true);
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    // A garrison event changes who guards what, so the buildings are read again. A hero event
    // leaves the buildings alone, and a repaint is enough.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_building_garrison_update) UpdateCells();
    if (event.GetEvent() == EVENT_TYPE::e_event_type_building_garrison_update ||
        event.GetEvent() == EVENT_TYPE::e_event_type_hero_redpoint_upgrade) {
      cellList_->refresh();
    }
    return true;
  }

 private:
  // Model 0 stands for an empty table, which keeps groups_[tab_] from reading past the end.
  std::int64_t GetGroup() const { return groups_.empty() ? 0 : groups_[tab_]; }

  void ShowTab(int index, const Ref<Node>& tab) {
    const bool isSelected = index == tab_;
    SetButtonText(tab, GetBuildingGroupName(groups_[index]));
    tab->playLoop(isSelected ? "Push" : "Release");
    tab->setSkin(isSelected ? "select" : "ordinary");
  }

  void ChooseTab(int index) {
    tab_ = index;
    // Repaints the tabs so that the old one loses its selected look and the new one gets it.
    tabList_->refresh();
    UpdateCells();
    cellList_->refresh(true);
  }

  // ---- The buildings ----

  void UpdateCells() {
    cells_.clear();
    std::vector<TRBBuilding> buildings = GetBuildingsOfModel(GetGroup());
    // Highest level first, and by id among equals: level 3 with id 8, level 5 with id 9 and level
    // 5 with id 4 come out as ids 4, 9, 8. OneKeyGarrisonOn hands out heroes in this order.
    std::ranges::sort(buildings, {}, [](const TRBBuilding& building) {
      return std::pair(Descending(building.level.value_or(0)), building.id.value_or(0));
    });
    // The buildings are moved out, so `buildings` must not be used after this loop.
    for (TRBBuilding& building : buildings) cells_.push_back({.building = std::move(building)});
    const auto& levels = GetUnlockLevels(GetGroup());
    // Entry i is the headquarters level that the building number i + 1 needs. With 2 buildings,
    // levels 1, 5, 10, 20 and headquarters at 12, the loop adds a place with needLevel 0, which
    // can be built now, and one with 20. A player who has as many buildings as there are entries
    // gets no further place.
    for (std::size_t i = cells_.size(); i < levels.size(); ++i) {
      cells_.push_back({.needLevel = DataBuilding.GetPlayerHQLevel() >= levels[i] ? 0 : levels[i]});
    }
  }

  // A kind without an opening level takes no heroes. A missing building level counts as 0 here,
  // though ShowCell displays it as 1, so such a building stays closed.
  bool IsOpenFor(const TRBBuilding& building) const {
    const std::int64_t level = GetGarrisonOpenLevel(GetGroup());
    return level > 0 && building.level.value_or(0) >= level;
  }

  void ShowCell(int index, const Ref<Node>& node) {
    const Cell& cell = cells_[index];
    const TRBBuilding* building = cell.building ? &*cell.building : nullptr;
    node->playLoop("Push");
    // A free place shows the building as it looks at level 1, with a null pointer for the missing
    // record.
    ChangeBuildingAnim(node->At("build_anim"), GetGroup(), building, DataPlayer.GetNationType(),
                       building ? building->level.value_or(1) : 1);
    if (!building) {
      // The three kinds of cell are told apart in turn: a free place, a building still below the
      // opening level, and one that can take a hero. The first two return early, since their skins
      // need neither hero nor bonuses.
      node->setSkin(cell.needLevel == 0 ? "build" : "build_unlocked");
      node->At("unlock_label")->setString(cell.needLevel == 0 ? "" : tr("loc_upgradehq_unlock", {cell.needLevel}));
      return;
    }
    node->At("lv_label")->setString(tr("loc_hero_level", {building->level.value_or(1)}));
    if (!IsOpenFor(*building)) {
      node->setSkin("unlocked");
      node->At("unlock_label")->setString(tr("loc_building_garrison_unlock", {GetGarrisonOpenLevel(GetGroup())}));
      return;
    }
    const auto hero = GetGarrisonHero(*building);
    node->setSkin(hero ? "ordinary" : "arraying");
    if (hero) ShowHeroHeadIcon(node->At("hero_anim"), DescribeHero(*hero));
    // An open building without a hero shows "+0%" for both bonuses.
    for (const int attribute : {1, 2}) {
      node->At("number_label" + ToText(attribute))
          ->setString(hero ? GetGarrisonBonusText(*building, attribute) : "+0%");
    }
  }

  // Follows the same cases as ShowCell, so a click does what the cell's skin suggests: warn,
  // build, or open the choice of a hero. The two methods should be changed together.
  void Choose(const Cell& cell) {
    if (!cell.building) {
      if (cell.needLevel > 0) {
        // Gives the same text as the cell's label, with the same level.
        return WarnKey("loc_upgradehq_unlock", {cell.needLevel});
      }
      // Starts a new building of this kind at level 1, then closes the window.
      DataBuilding.AddPlayerBuilding(GetGroup(), DataPlayer.GetNationType(), 1);
      return GoBack();
    }
    if (!IsOpenFor(*cell.building)) {
      return WarnKey("loc_building_garrison_unlock", {GetGarrisonOpenLevel(GetGroup())});
    }
    OpenWindow(BuildingGarrisonParam{cell.building->id.value_or(0)});
  }

  // ---- All at once. The reply posts the event that repaints ----

  void OneKeyGarrisonOff() {
    std::map<std::int64_t, std::int64_t> heroes;
    for (const Cell& cell : cells_) {
      if (cell.building && cell.building->garrisonHero && cell.building->garrisonHero->heroId > 0) {
        heroes[cell.building->id.value_or(0)] = cell.building->garrisonHero->heroId;
      }
    }
    if (!heroes.empty()) RequestBuildingGarrison(GarrisonRequest::kRemove, heroes);
  }

  // Fills the open buildings of this tab in cell order with the candidates in their given order.
  // Heroes already in these buildings take part again, so they may change places.
  void OneKeyGarrisonOn() {
    std::set<std::int64_t> own;
    for (const Cell& cell : cells_) {
      if (cell.building) own.insert(cell.building->id.value_or(0));
    }
    auto candidates = GetGarrisonCandidates(GetGroup());
    // Drops heroes who guard a building of another kind, so that filling this tab doesn't empty
    // others. Free heroes have no positive bid and stay.
    std::erase_if(candidates, [&](const auto& entry) { return entry.hero->bid > 0 && !own.contains(entry.hero->bid); });
    std::map<std::int64_t, std::int64_t> heroes;
    for (const Cell& cell : cells_) {
      // Stops when the heroes run out, which also keeps the index below in range: with 3 open
      // buildings and 2 candidates, the third building isn't in the request.
      if (heroes.size() == candidates.size()) break;
      if (!cell.building || !IsOpenFor(*cell.building)) continue;
      // The number of pairs so far is the index of the next hero. The right side is evaluated
      // before the map grows, so the first building gets candidate 0.
      heroes[cell.building->id.value_or(0)] = candidates[heroes.size()].hero->heroId;
    }
    if (!heroes.empty()) RequestBuildingGarrison(GarrisonRequest::kPlace, heroes);
  }

  std::vector<std::int64_t> groups_;  // a tab each
  int tab_ = 0;
  // Rebuilt by UpdateCells for the current tab; the list's cell numbers are indexes into it.
  std::vector<Cell> cells_;
  Ref<GUIScrollSlider> tabList_, cellList_;
};

// Registered by the bare number, since this window takes no parameter record that could carry it.
const RegisterWindow<WindowBuildingGarrisonTotal> kGarrisonTotal(kGarrisonTotalWindow);

}  // namespace
