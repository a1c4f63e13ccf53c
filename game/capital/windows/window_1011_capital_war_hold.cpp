/*
 * Shows the strongholds of the capital war in three tabs, and leads the player to one of them on
 * the map. Take replaces the lists, ShowTab chooses one, and the list's callbacks draw whatever
 * GetShown returns at that moment. Drawing the declared stronghold also fills war_, which
 * CountDown reads on each update. When a countdown runs out, or a declaration is cancelled,
 * Refresh asks for new lists, which pass through Take and ShowTab again.
 */
#include "game/capital/windows/window_1011_capital_war_hold.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

#include "game/activity/activity_pages.h"
#include "game/capital/data_capital.h"
#include "game/common/controls/list.h"
#include "game/common/controls/tabs.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/guide/scenes.h"
#include "game/icons/map_building.h"
#include "game/slg/data_slg.h"
#include "game/slg/march_way.h"
#include "game/slg/slg_config.h"
#include "game/slg/stronghold_buff.h"
#include "game/tips/capital_tips.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

using Strongholds = std::vector<Ref<CapitalStrongholdRecord>>;

using enum CapitalWarHoldParam::Tab;

// A cell shows its stronghold's state, or what it brings.
struct Face {
  // Both are animation names; the state is the name of the cell's skin as well.
  const char *state, *info;
  bool isLooped;
};
constexpr Face kOccupied{"occupy", "info1", true}, kForeign{"unlocked", "info2", false}, kFree{"go", "info3", false},
    kWar{"declarewar", "info4", true};

// A turned cell has one skin, "info", whatever its state, and the animation alone tells the states
// apart. An unturned cell uses the state's name for both.
void ShowFace(const Ref<Node>& cell, const Face& face, bool isTurned) {
  if (isTurned) {
    cell->playAnimation(face.info);
    return cell->setSkin("info");
  }
  face.isLooped ? cell->playLoop(face.state) : cell->playAnimation(face.state);
  cell->setSkin(face.state);
}

// The alliance's own stronghold is not foreign even when its alliance record is filled in, and an
// alliance with an empty name counts as none.
bool IsForeign(const CapitalStrongholdRecord& stronghold) {
  return !stronghold.isOccupied && stronghold.alliance && !stronghold.alliance->name.empty();
}

const Face& GetFace(const CapitalStrongholdRecord& stronghold) {
  if (stronghold.isOccupied) return kOccupied;
  return IsForeign(stronghold) ? kForeign : kFree;
}

void ShowGoButton(const Ref<Node>& cell, bool isCancel) {
  const Ref<Node> button = ButtonAt(cell, "go");
  SetButtonLook(button, isCancel ? "red0_xc1" : "blue0_xc1");
  SetButtonText(button, tr(isCancel ? "loc_kvk2_declare_war_cancel" : "loc_task_button_goto"));
}

void ShowBuilding(const CapitalStrongholdRecord& stronghold, const Ref<Node>& cell) {
  cell->At("lv_label")->setString(tr("loc_hero_level", {stronghold.level}));
  const Ref<Node> picture = cell->At("build_anim");
  ShowMapBuilding(picture, GetSLGBuildingCfgById(stronghold.cfgId));
  picture->setSkin("ui_build_ui1");
}

// From the player's city, in whole tiles; nothing while another map than the capital's is known.
std::optional<double> GetDistance(const TilePoint& point) {
  // There is no distance either when the current map has no entry, or its entry has no city
  // coordinate.
  const auto map = gSLGData.mapDesc.find(gSLGData.mapId);
  if (map == gSLGData.mapDesc.end() || !map->second.coord) return {};
  if (map->second.type == "union" || map->second.type == "kvk") return {};
  // Rounds down, so 12.8 tiles are shown as 12.
  return std::floor(GetTileDistance(point, *map->second.coord));
}

// Draws what the three tabs have in common. It must run before ShowDeclared, which replaces the
// look of the "go" button set here.
void ShowStronghold(const CapitalStrongholdRecord& stronghold, const Ref<Node>& cell) {
  ShowGoButton(cell, false);
  ShowBuilding(stronghold, cell);
  cell->At("corps_label")->setString(IsForeign(stronghold) ? stronghold.alliance->name : "");
  for (const char* label : {"name_label", "time_label"}) cell->At(label)->setString("");  // they show a declared war
  cell->At("coordinate_label")->setString(tr("loc_slg_map_coordinate", {stronghold.point.x, stronghold.point.y}));
  const auto distance = GetDistance(stronghold.point);
  cell->At("distance_label")->setVisible(distance.has_value());
  if (distance) cell->At("distance_label")->setString(tr("loc_kvk_2_distance", {*distance}));
  cell->At("occupy_label")->setString(tr("loc_armoury_occupy"));
  const auto buff = GetStrongholdBuff(stronghold.cfgId);
  cell->At("buff_name_label")->setString(buff ? buff->GetName() : "");
  cell->At("buff_num_label")->setString(buff ? buff->GetAmount() : "");
}

class WindowActivityCapitalWarHold : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_capital_war_stronghold_list.ani");
    root->At("title/title_label")->setString(tr("loc_activity_capital_war_base_list"));
    SetButtonText(ButtonAt(root, "gain"), tr("loc_activity_capital_war_city_buff"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(GetShown()); },
         .file = "popup_capital_war_stronghold_list_res.ani",
         .heights = {155},
         .columns = 2,
         .cell = "res_anim",
         .show =
             [this](int index, const Ref<Node>& cell) {
               // The list is looked up on each call, so the callbacks follow tab_ without being
               // created again.
               const auto& stronghold = *GetShown()[index];
               ShowStronghold(stronghold, cell);
               if (tab_ == kDeclared) ShowDeclared(stronghold, cell);
               ShowSide(stronghold, cell);
             },
         .click = [this](int index, const Ref<Node>& button) { OnCell(index, button); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "tag") ShowTab(GetButtonNumber(*button));
      if (type == "gain") ShowCapitalBuildBuff({.parent = button->getParent(), .holdData = held_});
    });
    callbackOnUpdate = [this](double) { CountDown(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CapitalWarHoldParam>(param);
    // Take has to come first: it leaves tab_ at 0, and so ShowTab does its work even for the tab
    // that was open before.
    Take(opened->buildingPoints1, opened->buildingPoints2, opened->markBuilding);
    ShowTab(opened->tabIndex);
  }

 private:
  // The countdown of the declared war: to its beginning, then to its end.
  struct War {
    // False while counting to the beginning, true while counting to the end.
    bool isRunning = false;
    std::int64_t end = 0;   // of the current countdown, in seconds
    Ref<Node> name, time;   // the cell's labels
    bool hasEnded = false;  // new lists are asked for, and until they come nothing counts down
  };

  void Take(Strongholds held, Strongholds toBeTaken, const Ref<CapitalStrongholdRecord>& declared) {
    const auto sort = [](Strongholds& strongholds) {
      // Highest level first; equal levels keep the order in which they came. Levels 3, 5, 4 become
      // 5, 4, 3.
      std::ranges::stable_sort(strongholds, std::greater(), [](const auto& stronghold) { return stronghold->level; });
    };
    held_ = std::move(held);
    toBeTaken_ = std::move(toBeTaken);
    sort(held_);
    sort(toBeTaken_);
    declared_.clear();
    if (declared) declared_ = {declared};
    // Without a declared war the third tab has nothing to show, so its button is hidden.
    ShowButton(ButtonAt(root, "tag", kDeclared), !declared_.empty());
    // Drops the labels of the old cell together with hasEnded, which would otherwise keep the next
    // countdown from running.
    war_.reset();
    // No tab has the number 0, so the ShowTab that follows cannot take its early return.
    tab_ = 0;
  }

  const Strongholds& GetShown() const { return tab_ == kHeld ? held_ : tab_ == kToBeTaken ? toBeTaken_ : declared_; }

  void ShowTab(int tab) {
    // Pressing the current tab again changes nothing, so cells that are turned stay turned.
    if (tab == tab_) return;
    tab_ = tab;
    turned_.clear();
    ShowTabs(root, "tag",
             {tr("loc_armoury_occupy"), tr("loc_activity_capital_war_occupyable"), tr("loc_kvk2_declared")}, tab);
    if (tab != kDeclared) {
      root->At("empty_label")
          ->setString(tr(tab == kHeld ? "loc_activity_kvk2_occupy_building_1" : "loc_activity_kvk2_occupy_building_2"));
    }
    root->setSkin(GetShown().empty() ? "empty" : "ordinary");
    // The count is the same on each tab: with 3 held and 5 to be taken it reads 3/8.
    const std::string held = ToText(held_.size()) + "/" + ToText(held_.size() + toBeTaken_.size());
    root->At("number_label")->setString(tr("loc_activity_capital_war_city_num", {held}));
    list_->refresh(true);
  }

  // ---- The declared war ----

  void ShowDeclared(const CapitalStrongholdRecord& stronghold, const Ref<Node>& cell) {
    const ServerTiming timing = stronghold.markTiming.value_or(ServerTiming());
    // The timing is in milliseconds and war_ counts in seconds, so a start at 90500 becomes 90.
    const std::int64_t start = timing.startTime / 1000;
    const bool isRunning = ServerSeconds() > start;
    // Until the war begins the button cancels it, and afterwards it leads to the stronghold.
    // OnCell makes the same choice from war_->isRunning.
    ShowGoButton(cell, !isRunning);
    // The old war_ is read before it is replaced. Carrying hasEnded over keeps a mere redraw of
    // the cell from starting a countdown that has already asked for new lists.
    war_ = {isRunning, isRunning ? timing.EndSecond() : start, cell->At("name_label"), cell->At("time_label"),
            war_ && war_->hasEnded};
  }

  void CountDown() {
    if (!war_ || war_->hasEnded) return;
    // The end is a whole second but the clock has fractions: with an end at 100, a clock at 97.4
    // leaves 2, and one at 99.2 leaves 0, which already counts as over.
    const double left = std::floor(static_cast<double>(war_->end) - ExactServerSeconds());
    if (left <= 0) {
      // Must be set before the request, or each update until the reply would send another one.
      war_->hasEnded = true;
      return Refresh();
    }
    // Comes after the check for the end, so that a countdown that runs out while another tab is
    // open still renews the lists.
    if (tab_ != kDeclared) return;  // the cell shows another stronghold
    war_->name->setString(tr(war_->isRunning ? "loc_kvk2_declare_war_countdown" : "loc_kvk2_declare_war_begin_time"));
    // Only a running war shows the time left; before it, the label gives the date and time in UTC
    // at which it begins.
    war_->time->setString(war_->isRunning ? timeutils::FormatTimePeriod2(ToWholeSeconds(left))
                                          : timeutils::FormatDateAndTime(timeutils::TimeStampToUTCDate(war_->end)));
  }

  void Refresh() {
    RequestGetCapitalBuildList(WhileOpen([this](const CapitalBuildListReply& reply) {
      Take(reply.points1, reply.points2, reply.markBuilding);
      // The reply leads back to the first tab whichever one was open, since the declared war may
      // be gone and its tab hidden.
      ShowTab(kHeld);
    }));
  }

  void AskToCancelWar(std::int64_t unitId) {
    OpenWindow(ConfirmDialogParam{
        .title = tr("loc_kvk2_declare_war_cancel"),
        .content = tr("loc_kvk2_declare_war_cancel_confirm"),
        .buttons = {tr("loc_login_error_ok_2"), tr("loc_cancel")},
        .onOK = [unitId, refresh = WhileOpen([this] { Refresh(); })] {
          RequestCapitallCancelDeclareWar(unitId, refresh);
        }});
  }

  // ---- Cells ----

  void ShowSide(const CapitalStrongholdRecord& stronghold, const Ref<Node>& cell) const {
    // On the third tab the war decides the face, whoever holds the stronghold.
    const Face& face = tab_ == kDeclared ? kWar : GetFace(stronghold);
    // Turned cells are remembered by unit and not by node, so a redrawn cell shows the right side
    // again.
    ShowFace(cell, face, turned_.contains(stronghold.unitId));
  }

  void OnCell(int index, const Ref<Node>& button) {
    const Ref<CapitalStrongholdRecord> stronghold = GetShown()[index];
    if (button->buttonType() == "res") {
      // The pressed button lies somewhere inside the cell, while ShowSide needs the cell itself,
      // so this climbs the parents until a name begins with "res_anim".
      for (Ref<Node> node = button; node; node = node->getParent()) {
        if (!node->getName().starts_with("res_anim")) continue;
        // Toggles: the first press erases nothing and so inserts the unit, the second erases it
        // and inserts nothing.
        if (turned_.erase(stronghold->unitId) == 0) turned_.insert(stronghold->unitId);
        return ShowSide(*stronghold, node);
      }
    }
    if (button->buttonType() != "go") return;
    if (tab_ == kDeclared && war_ && !war_->isRunning) return AskToCancelWar(stronghold->unitId);
    GoTo(stronghold->point);
  }

  void GoTo(const TilePoint& point) {
    // Holds its own copy of the point, since EnterSLGMap takes it as a callback that may run after
    // GoTo has returned.
    const auto look = [point] { MoveSLGCamera(point, 0); };
    GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY ? EnterSLGMap(look) : look();
    // The hub of activities is closed along with this window, so that neither covers the map.
    WindowManager.GetCurrentWindowManager().CloseWindow(kActivityHubWindow);
    GoBack();
  }

  Strongholds held_, toBeTaken_, declared_;  // the last has at most one
  // 0 until ShowTab has chosen one.
  int tab_ = 0;
  std::set<std::int64_t> turned_;  // units whose cells show what they bring
  std::optional<War> war_;         // once its cell has been shown
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowActivityCapitalWarHold> kCapitalWarHold(CapitalWarHoldParam::kWindow);

}  // namespace
