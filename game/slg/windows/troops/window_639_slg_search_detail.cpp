// The level of the target that the player searches for, and what it yields. Each kind remembers its level, on this
// device and for each player.
#include <algorithm>

#include "game/activity/config/config_activity_model.h"
#include "game/common/controls/count_slider.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/guide/scenes.h"
#include "game/panels/reward_strip.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_638_slg_search.h"
#include "game/slg/windows/window_620_slg_union_map.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/ui/window.h"

namespace {

constexpr double kTrack = 110;  // the length of the slider

bool IsMonster(int kind) { return kind < SLGSearchType::Gold; }

// The levels of a kind on the map that the player sees, in the order of their table.
std::vector<Ref<ConfigRow>> ListLevels(int kind) {
  if (!IsMonster(kind)) return TD.getTable("ct_slg_resource").rowsInt("resource", GetSearchedResource(kind));
  if (kind == SLGSearchType::AssembleMonster) return TD.getTable("ct_slg_monster_assemble").rowsInt("map", 1);
  const int scene = GetCurSceneType();
  const int map = scene == SCENE_TYPE::SCENE_SLG_KVK ? 4 : scene == SCENE_TYPE::SCENE_SLG_CAPITAL ? 5 : -1;
  std::vector<Ref<ConfigRow>> rows = TD.getTable("ct_slg_monster").rowsInt("map", map);
  std::erase_if(rows, [](const auto& row) { return row->intValue("type") != 0; });
  return rows;
}

std::string GetLevelKey(int kind) {
  return "SearchType_" + ToText(DataPlayer.GetPlayerID().value_or(0)) + "_" + ToText(kind);
}

class WindowSLGSearchDetial : public WindowBase {
 public:
  void InitUI() override {
    SetZOrderLayer(2);
    LoadLayout("slg_popup_search_details.ani");
    SetCloseableMask(true);
    SetButtonText(ButtonAt(root, "sousuo"), tr("loc_slg_searcher_desc_3"));
    root->At("reward_label")->setString(tr("loc_slg_searcher_desc_1"));
    root->At("time_label")->setVisible(false);
    root->callbackButton = [this](const Ref<Node>& button, YXButtonEvent event) {
      const std::string& type = button->buttonType();
      if (type == "tuodong") return slider_.OnButton(event);
      if (event != YXButtonEventClick) return;
      if (type == "sousuo") Search();
      if (type == "jian") Step(-1);
      if (type == "jia") Step(1);
    };
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto detail = ReadParam<SLGSearchDetailParam>(param);
    constexpr double kAboveIcon = 30, kWidth = 190, kHeight = 180;
    const auto [x, y] = detail->pos;
    root->setPosition(x, y + kAboveIcon);
    SetClickBoundBox({x - kWidth / 2, y + kAboveIcon, kWidth, kHeight});
    curSearchType = detail->searchType;
    curLevel =
        static_cast<int>(std::max<std::int64_t>(PreferencesStore.getIntegerForKey(GetLevelKey(curSearchType), 1), 1));
    GetMaxLevel();
    UpdateLevel();
    UpdateReward();
  }

  // The same touch may choose another kind, or end the search.
  bool OnTouchBegan(const Touch& touch) override {
    if (RectUtils::containsPoint(ClickBoundBox, touch.startLocation)) return true;
    GoBack();
    return false;
  }

 private:
  // Monsters become stronger with the days of the server, resources richer with the player's headquarters.
  void GetMaxLevel() {
    unlock_day.reset();
    maxLevel = 1;
    for (const auto& row : ListLevels(curSearchType)) {
      if (IsMonster(curSearchType) && gPlayerData.zoneDay < row->intValue("day")) {
        unlock_day = row->intValue("day");
        return;
      }
      if (!IsMonster(curSearchType) && DataBuilding.GetPlayerHQLevel() < row->intValue("unlock")) return;
      maxLevel = row->int32Value("level");
    }
  }

  // ---- The level ----

  // A level remembered from another map may be above this map's highest: the knob then stands beyond the end.
  void UpdateLevel() {
    const Ref<Node> knob = ButtonAt(root, "tuodong");
    slider_.Set({.knob = knob,
                 .bar = knob->getParent()->At("progress_bar"),
                 .length = kTrack,
                 .max = maxLevel,
                 .changed = [this](int level) { TakeLevel(level); }},
                curLevel);
    knob->setPositionX(kTrack * curLevel / maxLevel);
    ShowLevel();
  }
  void ShowLevel() { root->At("lv_label")->setString(tr("loc_elite_equip_level", {curLevel})); }

  void Step(int difference) {
    slider_.Step(difference);
    UpdateLevel();
  }

  void TakeLevel(int level) {
    curLevel = level;
    PreferencesStore.setIntegerForKey(GetLevelKey(curSearchType), level);
    gSLGData.searchLevel[curSearchType] = level;
    ShowLevel();
    UpdateReward();
  }

  void UpdateReward() {
    const auto rows = ListLevels(curSearchType);
    const auto row =
        std::ranges::find_if(rows, [this](const auto& each) { return each->intValue("level") == curLevel; });
    std::vector<RewardEntry> rewards;
    if (row != rows.end() && IsMonster(curSearchType)) {
      rewards = GetRewardListByCfg2((*row)->strValue("reward"));
    } else if (row != rows.end()) {
      rewards = {{.rewardId = GetSearchedResource(curSearchType), .rewardCount = (*row)->intValue("resource_num")}};
    }
    ShowRewardStrip(root->At("slider_reward"),
                    {.rewards = rewards, .file = "btn_package_prop_scaling7.ani", .isKeepPosition = true});
  }

  // ---- The next level that opens ----

  void OnUpdate() {
    if (unlock_day && gPlayerData.zoneDay >= *unlock_day) {
      GetMaxLevel();
      TakeLevel(std::min(curLevel + 1, maxLevel));
      UpdateLevel();
    }
    const Ref<Node> label = root->At("time_label");
    label->setVisible(unlock_day.has_value());
    if (!unlock_day) return;
    const std::int64_t now = ServerSeconds();
    const std::int64_t left =
        kDay * (*unlock_day - gPlayerData.zoneDay - 1) + timeutils::GetSpanDayTimeStamp(now) - now;
    label->setString(tr("loc_slg_searcher_desc_2", {timeutils::FormatTimePeriod2(left)}));
  }

  // ---- The search ----

  // Each answer applies to the map it was requested for, even if the player has closed the search.
  void Search() {
    RequestSLGSearch(curSearchType, curLevel, [](const std::optional<TilePoint>& pos) {
      if (!host::IsAskedHere()) return;
      if (!pos) return WarnKey("loc_slg_searcher_none");
      PointAtSLGTile(*pos);
      OpenSLGSearchView(false);
    });
  }

  int curSearchType = 0;  // of SLGSearchType
  int curLevel = 1, maxLevel = 1;
  std::optional<std::int64_t> unlock_day;  // of the server, on which the next level of a monster opens
  CountSlider slider_;
};

const RegisterWindow<WindowSLGSearchDetial> kSearchDetail(SLGSearchDetailParam::kWindow);

}  // namespace
