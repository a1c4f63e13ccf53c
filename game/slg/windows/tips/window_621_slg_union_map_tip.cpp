#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "game/radar/data_radar.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_config.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/scene.h"
#include "host/ui/node.h"

namespace {

const RegisterWindow<WindowSLGUnionMapTip> kTip(621);

RewardEntry GetReward(const DropBagEntry& entry) {
  return {.rewardId = entry.itemId, .rewardCount = entry.itemNum, .skin = "reward"};
}

}  // namespace

std::string ColourName(std::int64_t playerId, const char* const (&colours)[3]) {
  const auto player = GetSLGPlayerById(playerId);
  return colours[GetTargetState(player) - 1] + (player ? player->name : "");
}

void WindowSLGUnionMapTip::InitUI() {
  constexpr double kTouchShare = 0.8;
  InitTip("slg_popup_all_state_details.ani", kTouchShare);
  Set("muster_btn_anim/btn_label", "");
  const auto times = GetBossAssembleTimeList();
  for (std::size_t i = 0; i < times.size() && i < 4; ++i) {
    Set("align/label" + ToText(i + 1) + "/sort_label", ToText(times[i]) + tr("loc_minute_long"));
  }
  root->callbackAnimEnd = [this, follow = root->callbackAnimEnd](const Ref<Node>& node, const std::string& name) {
    follow(node, name);
    if (node == root) {
      if (const auto shown = std::exchange(shown_, {})) shown();
    } else if (node == root->At("collect_num_anim")) {
      showsAmount_ = !showsAmount_;
      node->playAnimation(name);
    }
  };
  root->OnClick([this](const Ref<Node>& button) { Click(button); });
  callbackOnUpdate = [this](double) {
    if (const auto refresh = refresh_) refresh(ExactServerSeconds());
  };
}

void WindowSLGUnionMapTip::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  const auto opened = ReadParam<SLGMapTipParam>(param);
  viewType = opened->viewType;
  data = opened->data;
  marchId = opened->marchId;
  timeOpen = false;
  assembleTime = 5;
  assembleTimeType = 1;
  refresh_ = {};
  shown_ = {};
  root->At("align")->setVisible(false);
  Set("muster2_name", "");
  Set("fighting_label1", tr("loc_slg_power"));
  PlaceBoard(data.worldPos);
  Set("coordinate_label", tr("loc_slg_map_coordinate", {data.tilePos.x, data.tilePos.y}));
  Set("corps_label1", tr("loc_union"));
  ShowPanel(false);
}

void WindowSLGUnionMapTip::ShowPanel(bool isReturn) {
  if (viewType == SLGMapTipType::land) return UpdateLandView(isReturn);
  if (!data.unit) return;
  if (viewType == SLGMapTipType::player || viewType == SLGMapTipType::ally || viewType == SLGMapTipType::enemy) {
    return UpdateCityView(isReturn);
  }
  if (viewType == SLGMapTipType::resource) return UpdateResourceView(isReturn);
  if (viewType == SLGMapTipType::npc) return UpdateNpcView(isReturn);
  if (viewType == SLGMapTipType::assembleNpc) return UpdateAssembleView(isReturn);
  if (viewType == SLGMapTipType::rebelsBoss) return UpdateRebelsBossView(isReturn);
  if (viewType == SLGMapTipType::box) return UpdateBoxView(isReturn);
  if (viewType == SLGMapTipType::radar) return UpdateRadarCollectView(isReturn);
  if (viewType == SLGMapTipType::front) return UpdateBuildView(isReturn);
}

void WindowSLGUnionMapTip::Close() {
  if (IsOpen()) GoBack();
}

void WindowSLGUnionMapTip::GoBack() {
  MapTip::GoBack();
  refresh_ = {};
  if (viewType == SLGMapTipType::land) {
    PostEvent(EVENT_TYPE::e_event_type_slg_close_select_pos_effect);
  }
}

void WindowSLGUnionMapTip::OnTouchedOutside() {
  if (viewType != SLGMapTipType::npc || SceneManager.GetCurScene()->GetSceneType() != SCENE_TYPE::SCENE_SLG_KVK) return;
  PostEvent(EVENT_TYPE::e_event_trigger_event_close_slg_kvk_monster_ui);
}

// ---- The information text ----

void WindowSLGUnionMapTip::ShowInfoText(const std::string& animation, const std::string& area,
                                        const std::string& text) {
  constexpr double kMargin = 20, kTop = 4;
  Play(animation, false);
  ShowScrollText(root->At(area), "slg_popup_npc_state_info_word.ani", "npc_info_label", text, kMargin, kTop);
}

std::string WindowSLGUnionMapTip::GetNpcInfo() const {
  if (viewType != SLGMapTipType::assembleNpc) {
    const auto row = GetMonsterById(data.cfgId);
    return row ? tr(row->strValue("ui_des")) : "";
  }
  constexpr const char* kTexts[] = {"loc_slg_monster_assemble_help", "loc_activity_slg_boss_help_1",
                                    "loc_activity_slg_boss_help_2", "loc_activity_slg_upgrade_monster_help_2"};
  const auto row = GetAssembleMonsterById(data.cfgId);
  const std::int64_t type = row ? row->intValue("type") : 0;
  return type >= 1 && type <= std::ssize(kTexts) ? tr(kTexts[type - 1]) : "";
}

void WindowSLGUnionMapTip::ShowInfo() {
  constexpr int kInnerFront = 2;  // `type` of the building
  timeOpen = false;
  root->At("align")->setVisible(false);
  if (viewType == SLGMapTipType::resource || viewType == SLGMapTipType::radar) {
    ShowInfoText("collect_info", "collect_info", tr("loc_slg_resource_help"));
  } else if (viewType == SLGMapTipType::front) {
    const auto row = GetSLGBuildingCfgById(data.cfgId);
    const bool isInner = row && row->intValue("type") == kInnerFront;
    ShowInfoText("fortrees_info", "fortrees_info",
                 tr(isInner ? "loc_slg_building_name_200_help" : "loc_slg_building_name_100_help"));
  } else if (viewType == SLGMapTipType::box) {
    const auto row = RadarGetBoxCfg(data.cfgId);
    ShowInfoText("box_info", "box_info", row ? tr(row->strValue("box_desc")) : "");
  } else if (viewType == SLGMapTipType::npc) {
    ShowInfoText("npc_info", "npc_info", GetNpcInfo());
  } else if (viewType == SLGMapTipType::rebelsBoss) {
    ShowInfoText("npc_boss1_info", "npc_info", GetNpcInfo());
  } else if (viewType == SLGMapTipType::assembleNpc) {
    ShowInfoText(IsAutoRally() ? "muster_info3" : "muster_info", "npc_info", GetNpcInfo());
  }
}

// ---- The rewards ----

void WindowSLGUnionMapTip::ShowConfigRewards(const std::string& rewardText) {
  std::vector<DropBagEntry> rewards;
  for (const ItemCount& item : SplitItemRewards(rewardText)) {
    if (!item.id) continue;  // an empty text has one entry
    rewards.push_back({.rewardType = "item", .itemId = *item.id, .itemNum = item.count.value_or(0)});
  }
  ShowRewards(std::move(rewards));
}

void WindowSLGUnionMapTip::ShowRewards(std::vector<DropBagEntry> rewards) {
  constexpr double kWidth = 30;
  const Ref<Node> area = root->At("slider_reward");
  const int count = Count(rewards);
  const double room = area->getContentSize().width - count * kWidth;
  const auto get = [shown = MakeRef<std::vector<DropBagEntry>>(std::move(rewards))](int index) -> const DropBagEntry& {
    return shown->at(index);
  };
  const auto list = ShowList(
      area,
      {.count = [count] { return count; },
       .file = "prop_hero_scaling6_btn.ani",
       .heights = {kWidth},
       .show =
           [get](int index, const Ref<Node>& cell) {
             const DropBagEntry& entry = get(index);
             const bool isHero = entry.rewardType == "hero";
             cell->setSkin(isHero ? "hero" : "prop");
             if (isHero) {
               ShowHeroHeadIcon(
                   cell->At("item_hero"), {.heroModelId = entry.heroModelId, .star = entry.star, .level = 1});
             } else {
               UpdateRewardIcon(cell->At("item_prop"), GetReward(entry));
             }
             cell->OnClick([cell = cell.get(), entry](const Ref<Node>& button) {
               if (button->buttonType() == "hero") {
                 ShowHeroTips(cell->At("item_hero"), entry.heroModelId);
               } else if (button->buttonType() == "prop") {
                 ShowRewardItemView(cell->At("item_prop"), GetReward(entry));
               }
             });
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  list->setScrollEnabled(room < 0);
  list->setPosition(std::max(room, 0.0) / 2, 0);
  list->jumpToRow(0);
}
