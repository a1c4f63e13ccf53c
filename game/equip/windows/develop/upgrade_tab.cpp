// The upgrade tab of the develop window: the player's pieces, and the queues in which three of them grow.
#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/develop/develop.h"
#include "game/equip/windows/window_353_equip_upgrade_speed.h"
#include "game/guide/guide.h"
#include "game/guide/windows/window_232_guide_arrow.h"
#include "game/icons/equip_icons.h"
#include "game/tips/equip_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

constexpr int kColumns = 4;

std::string GetQueueName(int slot) { return "queue_anim" + ToText(slot); }

// Empty when the slot has no queue or the piece isn't found; ShowQueue, ShowProgress and
// EquipUpgradeSpeed test for that.
Ref<HeroEquipRecord> GetEquipInQueue(int slot) {
  const auto queue = GetEquipUpgradeInfoByIdx(slot);
  return queue ? GetEquipDataById(queue->equipId) : Ref<HeroEquipRecord>();
}

bool IsGrowing(std::int64_t equipId) {
  return std::ranges::any_of(gEquipData.equipsUpgradeMap, [&](const auto& queue) {
    return queue.second.equipId == equipId;
  });
}

}  // namespace

// The list pulls its rows from equipList_ through these callbacks, so a change of equipList_ needs
// a refresh. They capture this, so the tab must stay where it was built.
EquipUpgradeTab::EquipUpgradeTab(WindowEquipDevelop& window) : window_(window) {
  list_ = CreateList(
      window.root->At("slider_equip"),
      {.count = [this] { return Count(equipList_); },
       .file = "ui_package_prop_equip_4line_left.ani",
       .heights = {52},
       .columns = kColumns,
       .cell = "prop_equip_anim",
       .show = [this](int index, const Ref<Node>& cell) { ShowEquip(index, cell); }});
}

// Runs at each opening, before the first UpdateUI. ShowQueue and ShowEquip fill the two guide
// fields only while they are unset, so without this the guide would use what the previous opening
// found.
void EquipUpgradeTab::Reset() {
  equipList_.clear();
  emptySlotIdx_ = 0;
  guideEquipBtn_ = {};
}

void EquipUpgradeTab::UpdateUI() {
  // Those in use first, then the most grown.
  equipList_ = window_.ListEquips();
  // The tuple sorts ascending: false comes before true, and the minus signs turn level and score
  // into descending order. A worn piece of level 3 gives (false, -3, ...) and precedes an unworn
  // one of level 9 with (true, -9, ...).
  std::ranges::stable_sort(equipList_, {}, [](const Ref<HeroEquipRecord>& equip) {
    return std::tuple(equip->heroId <= 0, -equip->lvl, -equip->score, equip->cfgId);
  });
  list_->refresh(true);
  for (int slot = 1; slot <= kEquipUpgradeQueues; ++slot) ShowQueue(slot);
}

// Keeps the order: equipList_ is not rebuilt or sorted, and ShowEquip fetches each piece anew by
// its id, so the levels are current all the same.
void EquipUpgradeTab::OnEquipChange() {
  list_->refresh();
  for (int slot = 1; slot <= kEquipUpgradeQueues; ++slot) ShowQueue(slot);
}

// ---- The list ----

void EquipUpgradeTab::ShowEquip(int index, const Ref<Node>& cell) {
  constexpr int kInSight = 20;
  // The listed record may be outdated, so only its id is used; a piece that has gone meanwhile
  // hides its cell.
  const Ref<HeroEquipRecord> equip = GetEquipDataById(equipList_[index]->id);
  if (!equip) return cell->setVisible(false);
  const bool isGrowing = IsGrowing(equip->id);
  EquipIconParam icon = DescribeEquip(*equip);
  icon.skinName = isGrowing ? "select" : "ordinary";
  icon.heroId = equip->heroId;
  ShowEquipIcon(cell, icon);
  // The buttons belong to the row and are numbered by column from 1: index 6 gives 6 % 4 + 1 = 3.
  const Ref<Node> button = cell->getParent()->At("prop_equip_btn" + ToText(index % kColumns + 1));
  button->OnClick([this, index](const Ref<Node>&) { ShowEquipInfo(index); });
  // Keeps the first button among the first 20 cells, five rows of four, whose piece isn't growing
  // yet but still can. FocusFirstEquip points at it.
  if (!guideEquipBtn_ && index < kInSight && !isGrowing && !IsFullyGrown(*equip)) guideEquipBtn_ = button;
}

void EquipUpgradeTab::ShowEquipInfo(int index) {
  ShowEquipTips(
      {.parent = ButtonAt(window_.root, "dropdown"),
       .equipData = GetEquipDataById(equipList_[index]->id),
       .skinName = "btn1",
       .operatorType = "upgrade_on",
       .anchorPoint = Point{1, 1},
       .offsetPos = {-6, 28}});
}

// ---- The queues ----

void EquipUpgradeTab::ShowQueue(int slot) {
  const Ref<Node> panel = window_.root->At(GetQueueName(slot));
  const auto [isUnlock, desc] = GetEquipUpgradeSlotIsUnlock(slot);
  const auto queue = GetEquipUpgradeInfoByIdx(slot);
  // A record with an equipId of 0 counts as an empty queue, not as a busy one.
  const bool isBusy = isUnlock && queue && queue->equipId > 0;
  panel->setSkin(!isUnlock ? "unlocked" : isBusy ? "ordinary" : "empty");
  panel->At("unlocked_label")->setString(desc);
  // OnClick reads the slot back from this tag.
  for (const char* button : {"speed_up_btn", "delete_btn", "prop_equip_btn"}) panel->At(button)->setTag(slot);
  // The first free slot is enough for the guide; 0 means that none was found.
  if (isUnlock && !isBusy && emptySlotIdx_ == 0) emptySlotIdx_ = slot;
  const Ref<HeroEquipRecord> equip = isBusy ? GetEquipInQueue(slot) : Ref<HeroEquipRecord>();
  // Stays empty for an idle slot, a missing piece or a piece without a config row; each of these
  // hides the parts below and ends the method.
  const auto design = equip ? TD.getTable("ct_hero_equipment").row(equip->cfgId) : Ref<ConfigRow>();
  for (const char* part : {"icon_anim", "hero_anim", "lv_label", "name_label", "forge_label", "tips_label",
                           "time_label", "exp_label", "progress_bar"}) {
    panel->At(part)->setVisible(static_cast<bool>(design));
  }
  if (!design) return;
  ShowEquipIcon2(panel->At("icon_anim"), DescribeEquip(*equip));
  ShowEquipWearer(panel->At("hero_anim"), equip->heroId);
  const std::string level = tr("loc_hero_level", {equip->lvl});
  const std::string color = GetEquipNameQualityRichColor(equip->quality);
  panel->At("lv_label")->setString(level);
  panel->At("name_label")->setString(color + tr(design->strValue("name")) + "  " + level);
  panel->At("forge_label")->setString(color + GetEquipForgeText(*equip));
  panel->At("tips_label")->setString(tr("loc_hero_equipment_levelup_time"));
}

void EquipUpgradeTab::UpdateProgress() {
  for (int slot = 1; slot <= kEquipUpgradeQueues; ++slot) ShowProgress(slot);
}

void EquipUpgradeTab::ShowProgress(int slot) {
  constexpr double kBarWidth = 133;
  const Ref<HeroEquipRecord> equip = GetEquipInQueue(slot);
  if (!equip) return;
  // GetEquipInQueue has just found a piece, so there is a record to dereference.
  const EquipUpgradeSlotRecord queue = *GetEquipUpgradeInfoByIdx(slot);
  const EquipLevelExp exp = GetShownUpgradeExp(queue);
  const bool isFullyGrown = IsFullyGrown(*equip);
  const std::int64_t speed = isFullyGrown ? 0 : GetEquipUpgradeExpSpeedAndMaxLevel().expSpeed;
  std::string time = isFullyGrown ? tr("loc_hero_skin_levelup_max") : "";
  double share = 0;
  if (exp.isGrowing) {
    const std::int64_t endTime = queue.timing.EndMillisecond();
    const std::int64_t left = (endTime - ServerMilliseconds()) / 1000;
    // Speed is experience per minute, so this is the number of seconds a whole level takes: 1200 *
    // 60 / 40 = 1800. With 450 seconds left, the share is computed from 450 and 1800, that is from
    // time and not from experience. A speed of 0 is kept out of the division.
    const std::int64_t needTime = speed > 0 ? exp.maxExp * 60 / speed : 0;
    time = timeutils::FormatTimePeriod2(left);
    share = GetShare(static_cast<double>(left), static_cast<double>(needTime));
  }
  const Ref<Node> panel = window_.root->At(GetQueueName(slot));
  panel->At("time_label")->setString(time);
  panel->At("exp_label")->setString(tr("loc_hero_equipment_levelup_speed", {exp.exp, exp.maxExp, speed}));
  ShowBar(panel->At("progress_bar"), kBarWidth, share);
}

// ---- What the player does with them ----

void EquipUpgradeTab::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  const int slot = button->getTag();
  if (type == "jiasu") EquipUpgradeSpeed(slot);
  if (type == "shanchu") StopEquipUpgrade(slot);
  if (type == "equip") ShowUpardeEquipTips(slot);
}

// Refuses a fully grown piece before the window opens. The window gets its own copy of the queue
// record.
void EquipUpgradeTab::EquipUpgradeSpeed(int slot) {
  const Ref<HeroEquipRecord> equip = GetEquipInQueue(slot);
  if (!equip) return;
  if (IsFullyGrown(*equip)) {
    return WarnKey("loc_hero_equipment_max_level_tips");
  }
  OpenWindow(EquipUpgradeSpeedParam{*GetEquipUpgradeInfoByIdx(slot)});
}

// Only sends the request; the panel changes when the queue's event reaches OnEquipChange.
void EquipUpgradeTab::StopEquipUpgrade(int slot) {
  const auto queue = GetEquipUpgradeInfoByIdx(slot);
  if (queue && queue->equipId > 0) RequestEquipStopUpgrade(queue->equipId, slot);
}

// Opens at the first queue's panel for any slot; upgradeSlotIdx tells which queue is meant.
void EquipUpgradeTab::ShowUpardeEquipTips(int slot) {
  ShowEquipTips(
      {.parent = window_.root->At(GetQueueName(1)),
       .equipData = GetEquipInQueue(slot),
       .skinName = "btn1",
       .operatorType = "upgrade_off",
       .upgradeSlotIdx = slot,
       .anchorPoint = Point{0, 1},
       .offsetPos = {-71, 56}});
}

// ---- The guide ----

void EquipUpgradeTab::FocusFirstEquip() {
  // Without a free queue or a piece to put in, there is nothing to point at, so the guide is
  // dropped.
  if (emptySlotIdx_ == 0 || !guideEquipBtn_) return ClearTriggerGuideData();
  OpenWindow(GuideArrowParam{
      .focusNode = guideEquipBtn_, .arrowDirection = 7, .arrowText = tr("loc_guide_tactics_click_8"), .isForce = true});
}
