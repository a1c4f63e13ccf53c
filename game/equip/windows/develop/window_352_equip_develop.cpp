/*
 * Runs the window with the upgrade and forge tabs. Each opening resets the choices, draws the page
 * that was asked for and plays the opening animation, whose end starts a guide if one is due.
 * Clicks that concern the whole window are handled here, the rest goes to the tab in view.
 * curPageIdx_ and sortIdx_ steer what UpdateUI draws, and the upgrade tab asks back for the
 * filtered pieces through ListEquips. Game events and a timed update keep the upgrade queues
 * current between redraws.
 */
#include "game/equip/windows/develop/window_352_equip_develop.h"

#include "game/common/controls/pull_down.h"
#include "game/common/controls/tabs.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/utils.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_guides.h"
#include "game/equip/windows/develop/develop.h"
#include "game/guide/guide.h"
#include "game/player/services.h"
#include "game/tips/equip_sort_tips.h"
#include "host/config_table.h"
#include "host/event.h"
#include "host/ui/node.h"

namespace {

using namespace Equip_Develop_Page;

// Indexed with page - 1, since the pages count from 1: Forge, which is 2, uses kTabs[1].
struct TabKind {
  const char *name, *iconSkin, *ruleTitle, *ruleContent;
};
constexpr TabKind kTabs[] = {
    {"loc_hero_equipment_levelup", "skin1", "loc_hero_equipment_awake_levelup_title",
     "loc_hero_equipment_awake_levelup_content"},
    {"loc_hero_equipment_awake", "skin2", "loc_hero_equipment_awake_help_title",
     "loc_hero_equipment_awake_help_content"},
};

const RegisterWindow<WindowEquipDevelop> kEquipDevelop(EquipDevelopParam::kWindow);

}  // namespace

void WindowEquipDevelop::InitUI() {
  InitScreen("ui_equip_upgrade_forge.ani");
  root->At("title_label")->setString(tr("loc_function_name_hero_equipment"));
  AdjustNodePos(root->At("title_label"), ButtonAt(root, "xinxi"), 20);
  // The upgrade tab looks up its list node in root at once, so InitScreen has to come first.
  upgradeTab_.emplace(*this);
  forgeTab_.emplace(*this);
  root->OnClick([this](const Ref<Node>& button) { OnClick(button); });
  root->callbackAnimEnd = [this](const Ref<Node>& node, const std::string& name) {
    // The guide waits for the end of the opening animation; ChangeTab starts it for a later switch
    // to the forge.
    if (node == root && name == "Push") CheckTriggerGuide();
    forgeTab_->OnAnimEnd(node, name);
  };
  callbackOnUpdate = [this](double) { UpdateProgress(); };
}

void WindowEquipDevelop::OnOpenWindow(const WindowParam& param) {
  WindowBase::OnOpenWindow(param);
  curPageIdx_ = ReadParam<EquipDevelopParam>(param)->pageIdx == Forge ? Forge : Upgrade;
  sortIdx_ = 1;
  // 0 lets the UpdateProgress call below pass its half-second pause.
  lastUpdateTime_ = 0;
  isReported_ = false;
  // Must precede UpdateUI, which collects the slot and the button for the guide.
  upgradeTab_->Reset();
  forgeTab_->SelectFirst();
  root->playAnimation("Push");
  UpdateUI();
  UpdateProgress();
  PostEvent(EVENT_TYPE::e_event_type_open_equip_develop);
}

bool WindowEquipDevelop::OnDoEvent(const Event& event) {
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_equip_upgrade_change:
    case EVENT_TYPE::e_event_type_update_one_equip_data: upgradeTab_->OnEquipChange(); break;
    case EVENT_TYPE::e_event_focus_hero_equip_urgrade_first_equip: upgradeTab_->FocusFirstEquip(); break;
  }
  WindowBase::OnDoEvent(event);
  return true;
}

void WindowEquipDevelop::UpdateProgress() {
  constexpr std::int64_t kPause = 500;  // ms
  // Called on each update; all but about two calls a second end here.
  if (MillisecondsSince(lastUpdateTime_) < kPause) return;
  lastUpdateTime_ = ServerMilliseconds();
  upgradeTab_->UpdateProgress();
}

std::vector<Ref<HeroEquipRecord>> WindowEquipDevelop::ListEquips() const {
  std::vector<Ref<HeroEquipRecord>> equips;
  for (const auto& equip : gEquipData.equips) {
    const auto design = TD.getTable("ct_hero_equipment").row(equip->cfgId);
    // Pieces without a config row are left out. The order is that of gEquipData; sorting is up to
    // the tab.
    if (design && PassesEquipSort(*design, sortIdx_)) equips.push_back(equip);
  }
  return equips;
}

// ---- The tabs ----

void WindowEquipDevelop::UpdateUI() {
  UpdateTabs();
  ShowPullDownChoice(root, GetEquipSortName(sortIdx_));
  // The forge tab ends here; the skin and the report below belong to the upgrade tab.
  if (curPageIdx_ == Forge) return forgeTab_->UpdateUI();
  root->setSkin("upgrade");
  upgradeTab_->UpdateUI();
  // Reported once per opening, however often the sort or the tab changes.
  if (isReported_) return;
  isReported_ = true;
  RequestUIParam(OnGetWindowType(), "Upgrade");
}

void WindowEquipDevelop::UpdateTabs() {
  ShowTabs(root, "tag", {tr(kTabs[0].name), tr(kTabs[1].name)}, curPageIdx_);
  for (const int page : {Upgrade, Forge}) FaceAt(root, "tag", page)->At("icon_anim")->setSkin(kTabs[page - 1].iconSkin);
}

void WindowEquipDevelop::ChangeTab(int page) {
  if (page != Upgrade && page != Forge) return;
  if (page == curPageIdx_) return UpdateTabs();
  curPageIdx_ = page;
  forgeTab_->SelectFirst();
  UpdateUI();
  if (page == Forge) CheckTriggerGuide();
}

void WindowEquipDevelop::ChangeSort(int sortIdx) {
  // Choosing the same sort again leaves the list alone, as a redraw would send it back to its
  // start.
  if (sortIdx == sortIdx_) return;
  sortIdx_ = sortIdx;
  UpdateUI();
}

void WindowEquipDevelop::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "back") return GoBack();
  if (type == "tag") return ChangeTab(GetButtonNumber(*button));
  if (type == "dropdown") {
    return ShowEquipSortTips(root->At("align"), WhileOpen([this](int sort) { ChangeSort(sort); }));
  }
  if (type == "xinxi") {
    const TabKind& kind = kTabs[curPageIdx_ - 1];
    OpenWindow(RuleTextParam{.title = tr(kind.ruleTitle), .content = tr(kind.ruleContent)});
  } else if (curPageIdx_ == Upgrade) {
    upgradeTab_->OnClick(button);
  } else {
    forgeTab_->OnClick(button);
  }
}

void WindowEquipDevelop::CheckTriggerGuide() {
  // The forge guide is called without a condition here; the upgrade guide only runs while the
  // guide for the first made piece is on.
  if (curPageIdx_ == Forge) return ShowHeroEquipForgeGuide();
  if (GetIsTriggerGuide() && GetTriggerGuideId() == TRIGGER_GUIDE::First_Make_Hero_Equip) ShowHeroEquipUpgradeGuide3();
}
