/*
 * Opens the map tip, chooses a panel for the kind of thing tapped and passes clicks, frames and
 * animation ends on to it. OnOpenWindow stores the parameter first, because the constructor of a
 * panel copies it, and then calls the function that kKinds holds for the view type, which comes
 * back through Show with a new panel. Panels reach the window through tip_ and close. The second
 * half holds what panels share: handling of common buttons, orders to troops, the information text
 * and the list of rewards.
 */
#include <algorithm>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/controls/scroll_text.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/icons/hero_icons.h"
#include "game/icons/item_icon.h"
#include "game/icons/reward_box.h"
#include "game/items/award.h"
#include "game/player/player_records.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "game/slg/map_tips.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/fronts/window_642_slg_support.h"
#include "game/slg/windows/tips/union_map_tip.h"
#include "game/slg/windows/troops/window_622_slg_team_list.h"
#include "game/tips/hero_tips.h"
#include "game/tips/item_tips.h"
#include "game/tips/slg_tips.h"
#include "host/scene.h"
#include "host/ui/node.h"

namespace {

const RegisterWindow<WindowSLGUnionMapTip> kTip(kMapTipWindow);

struct Kind {
  std::string_view viewType;
  void (*show)(WindowSLGUnionMapTip& tip);
};
// Searched from the top by view type, so each type belongs here once. A type that is not listed
// opens the tip without a panel.
constexpr Kind kKinds[] = {
    {SLGMapTipType::player, UpdateCityView},
    {SLGMapTipType::ally, UpdateCityView},
    {SLGMapTipType::enemy, UpdateCityView},
    {SLGMapTipType::resource, UpdateResourceView},
    {SLGMapTipType::npc, UpdateNpcView},
    {SLGMapTipType::rebelsBoss, UpdateRebelsBossView},
    {SLGMapTipType::assembleNpc, UpdateAssembleView},
    {SLGMapTipType::front, UpdateBuildView},
    {SLGMapTipType::box, UpdateBoxView},
    {SLGMapTipType::radar, UpdateRadarCollectView},
    {SLGMapTipType::land, UpdateLandView},
};

RewardEntry GetReward(const DropBagEntry& entry) {
  return {.rewardId = entry.itemId, .rewardCount = entry.itemNum, .skin = "reward"};
}

}  // namespace

// ---- The window ----

void WindowSLGUnionMapTip::InitUI() {
  constexpr double kTouchShare = 0.8;
  InitTip("slg_popup_all_state_details.ani", kTouchShare);
  root->At("muster_btn_anim/btn_label")->setString("");  // until its panel has opened
  // A panel acts to the end, even if the tip opens for something else meanwhile.
  root->callbackAnimEnd = [this, follow = root->callbackAnimEnd](const Ref<Node>& node, const std::string& name) {
    // The assignment replaces the handler that the root had, so that one is kept and still run,
    // before the panel's.
    follow(node, name);
    if (const auto panel = panel_) panel->OnAnimationEnd(node);
  };
  root->OnClick([this](const Ref<Node>& button) {
    if (const auto panel = panel_) panel->Click(button);
  });
  // The frame's own argument is not used: OnUpdate asks for the server's time, so a slow or
  // skipped frame does not make the counts drift.
  callbackOnUpdate = [this](double) {
    if (const auto panel = panel_) panel->OnUpdate();
  };
}

void WindowSLGUnionMapTip::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  opened_ = *ReadParam<SLGMapTipParam>(param);
  // Dropped before the new choice, so that if no panel follows, taps and frames do not reach the
  // one for the previous thing.
  panel_ = {};
  const auto set = [this](const char* label, const std::string& text) { root->At(label)->setString(text); };
  root->At("align")->setVisible(false);
  set("muster2_name", "");
  set("fighting_label1", tr("loc_slg_power"));
  PlaceBoard(opened_.data.worldPos);
  set("coordinate_label", tr("loc_slg_map_coordinate", {opened_.data.tilePos.x, opened_.data.tilePos.y}));
  set("corps_label1", tr("loc_union"));
  const auto kind = std::ranges::find(kKinds, opened_.viewType, &Kind::viewType);
  // Panels read data.unit without a test, so a thing that has no unit gets no panel. Bare ground
  // is the exception, as it never needs one.
  const bool isThere = opened_.data.unit || opened_.viewType == SLGMapTipType::land;
  if (isThere && kind != std::end(kKinds)) kind->show(*this);
}

void WindowSLGUnionMapTip::Show(const Ref<MapTipPanel>& panel) {
  // Stored before it is shown, so that whatever the window receives while the panel draws itself
  // already goes to the new one.
  panel_ = panel;
  panel->Show(false);
}

void WindowSLGUnionMapTip::GoBack() {
  MapTip::GoBack();
  if (opened_.viewType == SLGMapTipType::land) PostEvent(EVENT_TYPE::e_event_type_slg_close_select_pos_effect);
}

void WindowSLGUnionMapTip::OnTouchedOutside() {
  if (opened_.viewType != SLGMapTipType::npc) return;
  if (SceneManager.GetCurScene()->GetSceneType() != SCENE_TYPE::SCENE_SLG_KVK) return;
  PostEvent(EVENT_TYPE::e_event_trigger_event_close_slg_kvk_monster_ui);
}

// ---- What the panels share ----

MapTipPanel::MapTipPanel(WindowSLGUnionMapTip& tip)
    : opened(tip.GetOpened()), root(tip.root), close(tip.WhileOpen([&tip] { tip.GoBack(); })), tip_(tip) {}

// The common types are handled here first, so a panel's own OnClick never sees them. A new button
// type must not reuse one of these names unless it means the same.
void MapTipPanel::Click(const Ref<Node>& button) {
  const std::string type = button->buttonType();
  if (type == "gongji" || type == "jingong") {
    March(SLGAtkType::attack);
  } else if (type == "zengyuan" || type == "queue") {
    OpenSupport();
  } else if (type == "fenxiang") {
    if (data.unit) OpenShareViewByUnit(data.unit);
    close();
  } else if (type == "morale") {  // of a city or a front
    ShowSLGDefTips(button->getParent());
  } else if (type == "xinxi") {
    ShowInfo();
  } else if (type == "fanhui") {
    Show(true);
  } else {
    OnClick(button);
  }
}

void MapTipPanel::OnUpdate() const {
  if (refresh) refresh(ExactServerSeconds());
}

void MapTipPanel::Play(const std::string& animation, bool isReturn) const { tip_.Play(animation, isReturn); }

void MapTipPanel::March(std::string_view attackType) const {
  // Here close is handed on to be called later, whereas RallyOnPlace closes the tip before it
  // opens anything.
  OpenSLGBattleCoverTip({.unit = data.unit, .attackType = std::string(attackType)}, close);
}

void MapTipPanel::RallyOnPlace() const {
  constexpr std::int64_t kSeconds = 300;
  // The unit is still read after this. That works because the panel has its own copy of the
  // parameter and the window's click handler holds a reference to the panel until it returns.
  close();
  gSLGData.assembleTime = kSeconds;
  OpenSLGBattleCoverTip({.unit = data.unit, .attackType = std::string(SLGAtkType::rally)});
}

void MapTipPanel::Recall(std::int64_t marchId) const {
  // Only the march's id is captured, not the panel, since the tip closes at once and the player
  // may answer after the panel is gone.
  AskToConfirm(tr("loc_slg_march_recall"), [marchId] { RequestSLGRetreat(marchId, 0, true); });
  close();
}

void MapTipPanel::OpenSupport() const {
  // Stands for each view type not named below, such as a front.
  int state = SLGSupportState::building;
  if (opened.viewType == SLGMapTipType::player) state = SLGSupportState::ownCity;
  if (opened.viewType == SLGMapTipType::ally) state = SLGSupportState::allyCity;
  if (opened.viewType == SLGMapTipType::enemy) state = SLGSupportState::enemyCity;
  if (data.unit) OpenSLGSupportView(data.unit, state);
  close();
}

std::string MapTipPanel::ColourName(std::int64_t playerId, const char* const (&colours)[3]) {
  const auto player = GetSLGPlayerById(playerId);
  // Relations start at 1 and the colours at 0, hence the step down: an ally, 2, takes colours[1].
  // A relation of 0 has no colour and must not get here. A player without a record leaves only the
  // colour code.
  return colours[GetTargetState(player) - 1] + (player ? player->name : "");
}

void MapTipPanel::TellMonsterGuide() {
  const int scene = SceneManager.GetCurScene()->GetSceneType();
  if (scene == SCENE_TYPE::SCENE_SLG_UNION) {
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_monster_ui);
  } else if (scene == SCENE_TYPE::SCENE_SLG_KVK) {
    PostEvent(EVENT_TYPE::e_event_trigger_event_enter_slg_kvk_monster_ui);
  }
}

void MapTipPanel::ShowInfoText(const std::string& animation, const std::string& area, const std::string& text) const {
  constexpr double kMargin = 20, kTop = 4;
  // Only the layout changes; refresh stays set, so a panel's clock goes on behind the text.
  Play(animation, false);
  ShowScrollText(root->At(area), "slg_popup_npc_state_info_word.ani", "npc_info_label", text, kMargin, kTop);
}

void MapTipPanel::ShowConfigRewards(const std::string& rewardText) const {
  std::vector<DropBagEntry> rewards;
  for (const ItemCount& item : SplitItemRewards(rewardText)) {
    if (!item.id) continue;  // an empty text has one entry
    rewards.push_back({.rewardType = "item", .itemId = *item.id, .itemNum = item.count.value_or(0)});
  }
  ShowRewards(std::move(rewards));
}

void MapTipPanel::ShowRewards(std::vector<DropBagEntry> rewards) const {
  constexpr double kWidth = 30;
  const Ref<Node> area = root->At("slider_reward");
  // Counted before the vector is moved from below.
  const int count = Count(rewards);
  // What the cells leave free, negative if they do not fit. In an area 150 wide, 3 rewards leave
  // 60, so the list starts at 30 and does not scroll; 7 rewards leave -60, so it starts at 0 and
  // scrolls.
  const double room = area->getContentSize().width - count * kWidth;
  // Shared with the callback that fills the cells, which can then outlive this call.
  const auto shown = MakeRef<std::vector<DropBagEntry>>(std::move(rewards));
  const auto list = ShowList(
      area,
      {.count = [count] { return count; },
       .file = "prop_hero_scaling6_btn.ani",
       .heights = {kWidth},
       .show =
           [shown](int index, const Ref<Node>& cell) {
             const DropBagEntry& entry = shown->at(index);
             const bool isHero = entry.rewardType == "hero";
             cell->setSkin(isHero ? "hero" : "prop");
             if (isHero) {
               ShowHeroHeadIcon(
                   cell->At("item_hero"), {.heroModelId = entry.heroModelId, .star = entry.star, .level = 1});
             } else {
               UpdateRewardIcon(cell->At("item_prop"), GetReward(entry));
             }
             // The cell stores this handler, so it is captured as a plain pointer; a Ref would
             // make the cell keep itself alive. The entry is copied.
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
