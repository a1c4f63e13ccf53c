#include "game/capital/windows/window_1011_capital_war_hold.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "game/activity/activity_pages.h"
#include "game/capital/data_capital.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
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

enum Tab { kHeld = 1, kToBeTaken = 2, kDeclared = 3 };

// A cell shows its stronghold's state, or what it brings.
struct Face {
  const char *state, *info;
  bool isLooped;
};
constexpr Face kOccupied{"occupy", "info1", true}, kForeign{"unlocked", "info2", false}, kFree{"go", "info3", false},
    kWar{"declarewar", "info4", true};

void ShowState(const Ref<Node>& cell, const Face& face) {
  face.isLooped ? cell->playLoop(face.state) : cell->playAnimation(face.state);
  cell->setSkin(face.state);
}

void TurnOver(const Ref<Node>& cell) {
  for (const Face& face : {kOccupied, kForeign, kFree, kWar}) {
    if (cell->getCurrentAnimation() == face.info) return ShowState(cell, face);
    if (cell->getCurrentAnimation() != face.state) continue;
    cell->playAnimation(face.info);
    return cell->setSkin("info");
  }
}

void ShowGoButton(const Ref<Node>& cell, bool isCancel) {
  const Ref<Node> button = cell->At("go_anim");
  button->setSkin(isCancel ? "red0_xc1" : "blue0_xc1");
  button->At("btn_label")->setString(tr(isCancel ? "loc_kvk2_declare_war_cancel" : "loc_task_button_goto"));
}

void ShowBuilding(const CapitalStrongholdRecord& stronghold, const Ref<Node>& cell) {
  cell->At("lv_label")->setString(tr("loc_hero_level", {stronghold.level}));
  const Ref<Node> picture = cell->At("build_anim");
  ShowMapBuilding(picture, GetSLGBuildingCfgById(stronghold.cfgId));
  picture->setSkin("ui_build_ui1");
}

// From the player's city, in whole tiles; nothing before he has seen the map.
std::optional<double> GetDistance(const TilePoint& point) {
  const auto map = gSLGData.mapDesc.find(gSLGData.mapId);
  if (map == gSLGData.mapDesc.end() || !map->second.coord) return {};
  return std::floor(GetTileDistance(point, *map->second.coord));
}

void ShowStronghold(const CapitalStrongholdRecord& stronghold, const Ref<Node>& cell) {
  ShowGoButton(cell, false);
  ShowBuilding(stronghold, cell);
  const bool isForeign = stronghold.alliance && !stronghold.alliance->name.empty();
  cell->At("corps_label")->setString(!stronghold.isOccupied && isForeign ? stronghold.alliance->name : "");
  for (const char* label : {"name_label", "time_label"}) cell->At(label)->setString("");  // they show a declared war
  ShowState(cell, stronghold.isOccupied ? kOccupied : isForeign ? kForeign : kFree);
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
    static constexpr std::pair<const char*, const char*> kTexts[] = {
        {"title/title_label", "loc_activity_capital_war_base_list"},
        {"tag_anim1/tag_label", "loc_armoury_occupy"},
        {"tag_anim2/tag_label", "loc_activity_capital_war_occupyable"},
        {"tag_anim3/tag_label", "loc_kvk2_declared"},
        {"gain_anim/btn_label", "loc_activity_capital_war_city_buff"}};
    for (const auto& [path, key] : kTexts) root->At(path)->setString(tr(key));
    list_ =
        CreateList(root->At("slider"), {.count = [this] { return Count(GetShown()); },
                                        .file = "popup_capital_war_stronghold_list_res.ani",
                                        .heights = {155},
                                        .columns = 2,
                                        .cell = "res_anim",
                                        .show =
                                            [this](int index, const Ref<Node>& cell) {
                                              const auto& stronghold = *GetShown()[index];
                                              if (tab_ == kDeclared) return ShowDeclared(stronghold, cell);
                                              ShowStronghold(stronghold, cell);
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

  int OnGetWindowType() const override { return 1011; }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<CapitalWarHoldParam>(param);
    Take(opened->buildingPoints1, opened->buildingPoints2, opened->markBuilding);
    ShowTab(opened->tabIndex);
  }

 private:
  // The countdown of the declared war: to its beginning, then to its end.
  struct War {
    bool isRunning = false;
    std::int64_t end = 0;  // of the current countdown, in seconds
    Ref<Node> name, time;  // the cell's labels
    bool hasEnded = false;
  };

  void Take(Strongholds held, Strongholds toBeTaken, const Ref<CapitalStrongholdRecord>& declared) {
    const auto sort = [](Strongholds& strongholds) {
      std::ranges::stable_sort(strongholds, std::greater(), [](const auto& stronghold) { return stronghold->level; });
    };
    held_ = std::move(held);
    toBeTaken_ = std::move(toBeTaken);
    sort(held_);
    sort(toBeTaken_);
    declared_.clear();
    if (declared) declared_ = {declared};
    root->At("tag_anim3")->setVisible(!declared_.empty());
    war_.reset();
    tab_ = 0;
  }

  const Strongholds& GetShown() const { return tab_ == kHeld ? held_ : tab_ == kToBeTaken ? toBeTaken_ : declared_; }

  void ShowTab(int tab) {
    if (tab == tab_) return;
    tab_ = tab;
    for (int i = kHeld; i <= kDeclared; ++i) {
      root->At("tag_anim" + ToText(i))->setSkin(i == tab ? "select" : "ordinary");
    }
    if (tab != kDeclared) {
      root->At("empty_label")
          ->setString(tr(tab == kHeld ? "loc_activity_kvk2_occupy_building_1" : "loc_activity_kvk2_occupy_building_2"));
    }
    root->setSkin(GetShown().empty() ? "empty" : "ordinary");
    root->At("empty_label")->setVisible(GetShown().empty());
    const std::string held = ToText(held_.size()) + "/" + ToText(held_.size() + toBeTaken_.size());
    root->At("number_label")->setString(tr("loc_activity_capital_war_city_num", {held}));
    list_->refresh(true);
  }

  // ---- The declared war ----

  void ShowDeclared(const CapitalStrongholdRecord& stronghold, const Ref<Node>& cell) {
    ShowStronghold(stronghold, cell);
    ShowState(cell, kWar);
    const ServerTiming timing = stronghold.markTiming.value_or(ServerTiming());
    const std::int64_t start = timing.startTime / 1000;
    const bool isRunning = ServerSeconds() > start;
    ShowGoButton(cell, !isRunning);
    war_ = {isRunning, isRunning ? start + timing.duration : start, cell->At("name_label"), cell->At("time_label")};
  }

  void CountDown() {
    if (!war_ || war_->hasEnded) return;
    const double left = std::floor(static_cast<double>(war_->end) - ExactServerSeconds());
    if (left <= 0) {
      war_->hasEnded = true;
      return Refresh();
    }
    if (tab_ != kDeclared) return;  // the cell shows another stronghold
    war_->name->setString(tr(war_->isRunning ? "loc_kvk2_declare_war_countdown" : "loc_kvk2_declare_war_begin_time"));
    war_->time->setString(war_->isRunning ? timeutils::FormatTimePeriod2(ToWholeSeconds(left))
                                          : timeutils::FormatDateAndTime(timeutils::TimeStampToUTCDate(war_->end)));
  }

  void Refresh() {
    RequestGetCapitalBuildList(WhileOpen([this](const CapitalBuildListReply& reply) {
      Take(reply.points1, reply.points2, reply.markBuilding);
      ShowTab(kHeld);
    }));
  }

  void AskToCancelWar(std::int64_t unitId) {
    ::OpenWindow(ConfirmDialogParam{.title = tr("loc_kvk2_declare_war_cancel"),
                                    .content = tr("loc_kvk2_declare_war_cancel_confirm"),
                                    .buttons = {tr("loc_login_error_ok_2"), tr("loc_cancel")},
                                    .onOK = [unitId, refresh = WhileOpen([this] { Refresh(); })] {
                                      RequestCapitallCancelDeclareWar(unitId, refresh);
                                    }});
  }

  // ---- Cells ----

  void OnCell(int index, const Ref<Node>& button) {
    const Ref<CapitalStrongholdRecord> stronghold = GetShown()[index];
    if (button->buttonType() == "res") {
      for (Ref<Node> node = button; node; node = node->getParent()) {
        if (node->getName().starts_with("res_anim")) return TurnOver(node);
      }
    }
    if (button->buttonType() != "go") return;
    if (tab_ == kDeclared && war_ && !war_->isRunning) return AskToCancelWar(stronghold->unitId);
    GoTo(stronghold->point);
  }

  void GoTo(const TilePoint& point) {
    const auto look = [point] { MoveSLGCamera(point, 0); };
    GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY ? EnterSLGMap(look) : look();
    WindowManager.GetCurrentWindowManager().CloseWindow(kActivityHubWindow);
    GoBack();
  }

  Strongholds held_, toBeTaken_, declared_;  // the last has at most one
  int tab_ = 0;
  std::optional<War> war_;  // once its cell has been shown
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowActivityCapitalWarHold> kCapitalWarHold(1011);

}  // namespace
