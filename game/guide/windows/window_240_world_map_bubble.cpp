/*
 * Shows small bubbles over the campaign map. A shared base moves and scales its layout with each
 * map event, and the derived windows fill it when they open. Two of them look up a reward text
 * through the config tables, turn it into a vector and read that by index whenever an icon is
 * drawn or tapped. The last one has a button that leads to the radar, changing the scene first
 * when needed.
 */
#include "game/guide/windows/window_240_world_map_bubble.h"

#include "game/building/data_building.h"
#include "game/common/controls/list.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/guide/focus.h"
#include "game/guide/scenes.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/task/data_task.h"
#include "game/tips/item_tips.h"
#include "host/commands.h"
#include "host/config_table.h"
#include "host/data/world_map.h"
#include "host/enums.h"
#include "host/net/records.h"
#include "host/scene.h"

namespace {

using Place = Point event_world_map_scale_pos::*;  // which of the map's anchors a bubble follows

// Takes two steps: the place's map_entity_id selects a row of ct_map_entity, and that row's
// show_item is the text. A missing row at either step gives an empty text, so callers needn't
// check the place first.
std::string GetRewardText(const Ref<ConfigRow>& place) {
  const auto entity = place ? TD.getTable("ct_map_entity").row(place->intValue("map_entity_id")) : Ref<ConfigRow>();
  return entity ? entity->strValue("show_item") : "";
}

std::vector<RewardEntry> ReadRewards(const std::string& text) {
  std::vector<RewardEntry> rewards;
  for (const ItemCount& reward : SplitItemRewards(text)) {
    // The id is optional and is dereferenced here, so entries without one are left out. The result
    // can therefore be shorter than the list in the text.
    if (reward.id) rewards.push_back({.rewardId = *reward.id, .rewardCount = reward.count});
  }
  return rewards;
}

// Follows the map and lets every touch through to it; only its buttons answer.
class Bubble : public WindowBase {
 public:
  // Only the pointer to the file name is kept, and InitUI reads it later, so it must outlive the
  // window, as a string literal does.
  Bubble(const char* file, Place place) : file_(file), place_(place) {}

  void InitUI() override {
    AlignCenter();
    SetNeedMask(false);
    SetCloseableMask(false);
    SetClickBoundBoxSizeCenter({0, 0});
    SetAcceptBackKey(false);  // the host closes it
    LoadLayout(file_);
  }

  bool OnDoEvent(const Event& event) override {
    if (const auto* map = event.As<event_world_map_scale_pos>()) {
      // The pointer to member picks the anchor out of the event: m_areaPos2 for window 241,
      // m_pointPos for 242. The point is converted to the window's own space before root takes it.
      root->setPosition(convertToNodeSpace(map->*place_));
      root->setScale(map->m_fZoom);
    }
    return true;
  }

  bool OnTouchBegan(const Touch&) override { return false; }

 private:
  const char* file_;
  Place place_;
};

// ---- The rewards of an area ----

template <Place place> class WindowWorldMapBubble : public Bubble {
 public:
  // The anchor is a template argument because a registration names only a type and an id. Each
  // area thus gets a type of its own.
  WindowWorldMapBubble() : Bubble("WM_special_reward_bubble1.ani", place) {}

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->At("desc_label")->setString(tr("loc_pve_rewards_tips"));
    rewards_ = ReadRewards(GetRewardText(DataWorldMap.GetArea(ReadParam<WorldMapBubbleParam>(param)->areaId)));
    // The list is built at the first opening and kept. Its callbacks read rewards_ when they run,
    // so later openings only replace the vector and refresh.
    if (!list_) {
      list_ = CreateList(
          root->At("slider"),
          {.count = [this] { return Count(rewards_); },
           .file = "btn_package_prop_scaling7.ani",
           .heights = {35},
           .show = [this](int index, const Ref<Node>& row) { UpdateRewardIcon(row->At("item1"), rewards_[index]); },
           .click =
               [this](int index, const Ref<Node>& button) {
                 if (button->buttonType() != "item") return;
                 ShowRewardItemView(list_->GetItem(index)->At("item1"), rewards_[index]);
               },
           .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
      list_->setSwallowTouches(false);  // a drag beside the buttons moves the map
    }
    list_->refresh();
  }

 private:
  std::vector<RewardEntry> rewards_;
  Ref<GUIScrollSlider> list_;
};

// ---- The reward of a point ----

class WindowWorldMapPointBubble : public Bubble {
 public:
  WindowWorldMapPointBubble() : Bubble("WM_special_reward_bubble2.ani", &event_world_map_scale_pos::m_pointPos) {}

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    rewards_ = ReadRewards(
        GetRewardText(TD.getTable("ct_worldmap_point").row(ReadParam<WorldMapBubbleParam>(param)->pointId)));
    const Ref<Node> icon = root->At("prop_anim/item1");
    // Only the first reward has a place in this layout. Without any, the icon is left as it was.
    if (!rewards_.empty()) UpdateRewardIcon(icon, rewards_[0]);
    root->OnClick([this](const Ref<Node>& button) {
      // Checked again at the tap, because the handler is installed even when there is no reward to
      // index.
      if (button->buttonType() == "item" && !rewards_.empty()) {
        ShowRewardItemView(root->At("prop_anim/item1"), rewards_[0]);
      }
    });
  }

 private:
  std::vector<RewardEntry> rewards_;
};

// ---- The way to the radar ----

void GoToRadar() {
  constexpr std::int64_t kRadar = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Radar;
  // With several radars the first one's menu opens. With none, the task navigation takes over,
  // given the radar's model as its target.
  if (const auto radars = GetBuildingsOfModel(kRadar); !radars.empty()) {
    OpenOneBuildingMenuByBuildingId(radars.front().id.value_or(0));
  } else {
    TaskGoToSpecial({.task_type = 1, .para1 = kRadar, .para2 = "1"});
  }
}

class WindowWorldMapAreaBtn : public Bubble {
 public:
  WindowWorldMapAreaBtn() : Bubble("unlockLevelTip.ani", &event_world_map_scale_pos::m_areaBtnPos) {}

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    root->At("unlockLabel")->setString("");
    root->At("btn_anim")->setVisible(true);
    root->At("btn_anim/btn_label")->setString(tr("loc_goto_base"));
    root->OnClick([](const Ref<Node>& button) {
      if (button->buttonType() != "confirm") return;
      if (GetCurSceneType() == SCENE_TYPE::SCENE_MAIN_CITY) {
        GoToRadar();
      } else {
        // GoToRadar needs the city, so it is handed over to run after the change. It is a free
        // function and the handler captures nothing, so neither depends on this window still being
        // there.
        SceneManager.ReplaceScene(SCENE_TYPE::SCENE_MAIN_CITY, ThenInScene(GoToRadar));
      }
    });
  }
};

const RegisterWindow<WindowWorldMapBubble<&event_world_map_scale_pos::m_areaPos1>> kFirstArea(240);
const RegisterWindow<WindowWorldMapBubble<&event_world_map_scale_pos::m_areaPos2>> kSecondArea(241);
const RegisterWindow<WindowWorldMapPointBubble> kPoint(242);
const RegisterWindow<WindowWorldMapAreaBtn> kAreaButton(243);

}  // namespace
