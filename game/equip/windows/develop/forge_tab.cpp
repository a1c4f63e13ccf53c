// The forge tab of the develop window. The server rolls the result; the tab shows its possible range.
#include <fmt/format.h>

#include <algorithm>
#include <tuple>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/warnings.h"
#include "game/common/while_shown.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_messages.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/develop/develop.h"
#include "game/equip/windows/window_351_equip_get.h"
#include "game/guide/jump_func.h"
#include "game/icons/cost_text.h"
#include "game/icons/equip_icons.h"
#include "game/icons/item_icon.h"
#include "game/player/config_models.h"
#include "game/tips/equip_attr_tips.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/platform.h"

namespace {

// UpdateUI takes the window's filtered pieces, drops those that can't be forged, sorts the rest
// and describes the selected one; a tap on a cell changes only the selection. Forging runs in
// three stages: EquipForge sends the request, ShowForged keeps the piece before and after and
// starts the animation, and OnAnimEnd rebuilds the tab and opens the result. While forged_ is set,
// no other forging can start. The list holds pieces as they were when it was made, so whatever
// acts on the selection fetches the current piece by its ID.
constexpr auto kLookAt = "chakan";  // the buttons 1 to 3 explain the hit points, the attack and the new addition

// Rows of ct_hero_equipment_config.
constexpr int kLeastGear = 1, kLeastLevel = 2;

// The row may be missing, so callers test it.
Ref<ConfigRow> GetConfig(int row) { return TD.getTable("ct_hero_equipment_config").row(row); }
std::int64_t GetLeast(int row) {
  const auto config = GetConfig(row);
  // A missing row gives a limit of 0.
  return config ? config->intValue("para") : 0;
}

// The quality that the piece would have with `step` more on both gears.
int GetQualityWith(const HeroEquipRecord& equip, int step) {
  // Only the gears matter here, so a temporary record with nothing else set is enough. Gears 3 and
  // 4 with a step of 2 are rated as 5 and 6.
  return GetEquipQuality(GetEquipTotalGear({.hpGear = equip.hpGear + step, .atkGear = equip.atkGear + step}).totalGear);
}

std::string GetQualityPicture(int quality) { return "{T=" + GetEquipGearQualityBigIconPath(quality) + "}"; }

}  // namespace

// The callbacks of the list keep `this`, so the tab must not be moved or copied after it is built.
EquipForgeTab::EquipForgeTab(WindowEquipDevelop& window) : window_(window), panel_(PanelAt(window.root, "forge")) {
  list_ = CreateList(
      window.root->At("slider_forge"),
      {.count = [this] { return Count(forgeEquipList_); },
       .file = "ui_package_prop_equip_btn.ani",
       .heights = {52},
       .show = [this](int index, const Ref<Node>& cell) { ShowEquip(index, cell); },
       .click =
           [this](int index, const Ref<Node>&) {
             selectEquipIdx_ = index;
             // Redraws the cells, since both the old and the new selection change their skin.
             list_->refresh();
             UpdateForgeEquipInfo();
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
}

void EquipForgeTab::UpdateUI() {
  const std::int64_t leastGear = GetLeast(kLeastGear), leastLevel = GetLeast(kLeastLevel);
  forgeEquipList_ = window_.ListEquips();
  std::erase_if(forgeEquipList_, [&](const Ref<HeroEquipRecord>& equip) {
    // A piece exactly at a limit stays: with a least level of 10, level 10 is listed and level 9
    // is not.
    return equip->forge || equip->totalGear < leastGear || equip->lvl < leastLevel;
  });
  // The highest score comes first, and equal scores go by the lower cfgId: (90, 2), (90, 1), (95,
  // 7) become (95, 7), (90, 1), (90, 2). Full ties keep the order of ListEquips.
  std::ranges::stable_sort(forgeEquipList_, {}, [](const Ref<HeroEquipRecord>& equip) {
    return std::tuple(Descending(equip->score), equip->cfgId);
  });
  list_->refresh(true);
  // The selection is an index and survives the rebuild, so it may now mean another piece; callers
  // who want the first one call SelectFirst before.
  UpdateForgeEquipInfo();
}

Ref<HeroEquipRecord> EquipForgeTab::GetSelectedEquip() const {
  if (selectEquipIdx_ >= Count(forgeEquipList_)) return {};
  // Looked up again by ID, because the entry in the list may be out of date.
  return GetEquipDataById(forgeEquipList_[selectEquipIdx_]->id);
}

void EquipForgeTab::ShowEquip(int index, const Ref<Node>& cell) const {
  // Cells draw the piece as listed, not as it is now.
  const HeroEquipRecord& equip = *forgeEquipList_[index];
  EquipIconParam icon = DescribeEquip(equip);
  icon.skinName = index == selectEquipIdx_ ? "select" : "ordinary";
  icon.heroId = equip.heroId;
  ShowEquipIcon(cell, icon);
}

// ---- The selected piece ----

void EquipForgeTab::UpdateForgeEquipInfo() {
  const bool isEmpty = forgeEquipList_.empty();
  const Ref<Node>& root = window_.root;
  // The skin is switched before any label is set, as the empty tab shows other nodes than the
  // filled one.
  root->setSkin(isEmpty ? "forge_empty" : "forge");
  if (isEmpty) {
    root->At("empty_label")->setString(tr("loc_hero_equipment_none_to_awake"));
    for (int hint = 1; hint <= 3; ++hint) {
      root->At("tips_label" + ToText(hint))->setString(tr("loc_hero_equipment_awake_tips" + ToText(hint)));
    }
    return;
  }
  const Ref<HeroEquipRecord> equip = GetSelectedEquip();
  const auto design = equip ? TD.getTable("ct_hero_equipment").row(equip->cfgId) : Ref<ConfigRow>();
  // Without a piece or its config row there is nothing to describe, and the panel isn't touched.
  if (!design) return;
  panel_->At("title_anim")->setSkin(GetEquipNameQualitySkin(equip->quality));
  panel_->At("name_label")->setString(tr(design->strValue("name")));
  panel_->At("forge_label")->setString(GetEquipForgeText(*equip));
  ShowQualities(*equip);
  ShowEquipIcon2(panel_->At("icon_anim/equip_anim"), DescribeEquip(*equip));
  panel_->At("preview_label")->setString(tr("loc_hero_equipment_awake_preview"));
  ShowAttributes(*equip);
  panel_->At("addition_label")->setString(tr("loc_hero_equipment_addition"));
  ShowEquipAdditions(panel_, *equip, {}, 2);
  FaceAt(panel_, kLookAt, 3)->At("name_label")->setString(tr("loc_hero_equipment_awake_addition_info"));
  ShowMaterial();
  SetButtonText(ButtonAt(window_.root, "forge"), tr("loc_hero_equipment_awake"));
}

void EquipForgeTab::ShowQualities(const HeroEquipRecord& equip) {
  // When the piece can't be forged both steps are 0, and the two pictures show its present
  // quality.
  const EquipForgeSteps steps = GetEquipForgeSteps(equip).value_or(EquipForgeSteps());
  panel_->At("quality_title_label")->setString(tr("loc_hero_equipment_evolution_quality"));
  panel_->At("quality_label")
      ->setString(tr("loc_hero_equipment_evolution_quality_icon",
                     {GetQualityPicture(GetQualityWith(equip, steps.least)),
                      GetQualityPicture(GetQualityWith(equip, steps.greatest))}));
}

// Now and after forging, at the first level and at the highest.
void EquipForgeTab::ShowAttributes(const HeroEquipRecord& equip) {
  const std::pair<const char*, int> levels[] = {
      {"loc_hero_equipment_init_attribute", 1},
      {"loc_hero_equipment_max_level", GetEquipUpgradeExpSpeedAndMaxLevel().maxLevel}};
  // The blocks belong to buttons 1 and 2, the same numbers that ShowEquipAttrTips passes on as
  // attrIdx.
  const Ref<Node> hp = FaceAt(panel_, kLookAt, 1), atk = FaceAt(panel_, kLookAt, 2);
  hp->At("title_label")->setString(tr("loc_commander_initial_hp"));
  atk->At("title_label")->setString(tr("loc_commander_initial_atk"));
  int row = 0;
  for (const auto& level : levels) {
    // The level is given explicitly, so curHp and curAtk are the values at level 1 or at the
    // highest level, not at the piece's own.
    const EquipBaseAttrInfo now = GetEquipBaseAttrValue(equip, level.second);
    const EquipAttrRange forged = GetEquipAfterForgeAttrValue(equip, level.second);
    // Fills two rows of a block, the present value and the range after forging. It refers to
    // `level` and `row` of the current turn, so it must be called within it.
    const auto show = [&](const Ref<Node>& block, const Ref<ConfigRow>& gear, double value, double low, double high) {
      // Row 0 fills row_anim1 and row_anim2; row 2 fills row_anim3 and row_anim4.
      const Ref<Node> first = block->At("row_anim" + ToText(row + 1)), second = block->At("row_anim" + ToText(row + 2));
      const Ref<Node> number = first->At("number_label");
      first->At("name_label")->setString(tr(level.first));
      number->setString(fmt::format("{:.3f}%", value));
      // Without a gear row the quality is 0, which gets the colour of the first quality.
      number->setTextColor(GetEquipNameQualityColor(gear ? gear->int32Value("quality") : 0));
      second->At("name_label")->setString(tr("loc_hero_equipment_awake_up"));
      // A range from 12.5 to 15 reads "12.500%~15.000%" after the mark.
      second->At("number_label")->setString(kBetterMark + fmt::format("{:.3f}%~{:.3f}%", low, high));
    };
    show(hp, now.curHpGearCfg, now.curHp, forged.minHp, forged.maxHp);
    show(atk, now.curAtkGearCfg, now.curAtk, forged.minAtk, forged.maxAtk);
    // Moved on only after both blocks are filled, as they share the row numbers.
    row += 2;
  }
}

void EquipForgeTab::ShowMaterial() {
  panel_->At("material_label")->setString(tr("loc_hero_equipment_awake_item"));
  const auto config = GetConfig(kForgeCost);
  // Only the first item of the row counts as the cost.
  const ItemCount cost = config ? config->Parsed("para", SplitItemRewards).front() : ItemCount();
  // Emptied before the check, so that without a cost no earlier material is left for the tips or
  // for EquipForge, which then asks for no item.
  material_.reset();
  if (!cost.id) return;
  material_ = ItemCost{*cost.id, cost.count.value_or(0)};
  const auto& [itemId, needed] = *material_;
  UpdateItemIcon(
      GetButtonFace(ButtonAt(window_.root, "xiaohao")), {.row = GetItemById(itemId), .count = needed}, false, "reward");
  const std::int64_t owned = GetItemNum(itemId);
  // Having 3 of 5 colours the 5 as short; having exactly 5 is enough.
  panel_->At("number_label")
      ->setString(ToText(owned) + "/" + (owned < needed ? kIconShortColor : kEnoughColor) + ToText(needed));
}

// ---- What the player does ----

void EquipForgeTab::OnClick(const Ref<Node>& button) {
  const std::string& type = button->buttonType();
  if (type == "forge") EquipForge();
  if (type == kLookAt) ShowEquipAttrTips(button);
  if (type == "xiaohao" && material_) ShowItemTips(GetButtonFace(button), material_->itemId, material_->itemNum);
  if (type == "pingfen") {
    ShowEquipAttrQualityTips({.parent = button, .file = "tips_equip_upgrade_forge_quality.ani", .offsetPos = {4, 4}});
  }
}

void EquipForgeTab::EquipForge() {
  const Ref<HeroEquipRecord> equip = GetSelectedEquip();
  // Nothing is sent for a piece that is gone or already forged, while the last result is still
  // being animated, or while a request for this piece is under way.
  if (!equip || equip->forge || forged_ || IsUnderWay(EquipForgeRequest{equip->id})) return;
  if (material_ && GetItemNum(material_->itemId) < material_->itemNum) {
    // The warning appears only when no source of the item could be opened.
    if (!OpenSourceJumpView(SourceCfgType::item, material_->itemId)) {
      Warn("觉醒材料不足");
    }
    return;
  }
  RequestEquipForge(
      equip->id, material_, WhileShown(&window_, [equip](WindowEquipDevelop& shown, const Ref<HeroEquipRecord>& after) {
        // An empty answer starts no animation and leaves forged_ unset, so the button keeps
        // working.
        if (after) shown.GetForgeTab().ShowForged(equip, after);
      }));
}

void EquipForgeTab::ShowForged(const Ref<HeroEquipRecord>& before, const Ref<HeroEquipRecord>& after) {
  // Set before the animation starts, because OnAnimEnd ignores an end that finds nothing here.
  forged_ = {before, after};
  SoundManager.PlayEffect(ENUM_SOUND_INDEX::sound_hero_equip_forge);
  panel_->At("icon_anim")->playAnimation("eff");
}

// The forged piece has been seen; it leaves the list.
void EquipForgeTab::OnAnimEnd(const Ref<Node>& node, const std::string& name) {
  // Ends of other animations or of other nodes arrive here too, and are passed over.
  if (!forged_ || name != "eff" || node != panel_->At("icon_anim")) return;
  // Takes the result out and empties forged_ in one step, so a second end does nothing and forging
  // is possible again.
  const Forged forged = *std::exchange(forged_, std::nullopt);
  node->playAnimation("idle");
  // The forged piece drops out of the list, so the old index would point at its neighbour or past
  // the end.
  SelectFirst();
  window_.UpdateUI();
  OpenWindow(EquipGetParam{.equip = forged.after, .oldEquipData = forged.before, .isForge = true});
}

void EquipForgeTab::ShowEquipAttrTips(const Ref<Node>& button) {
  constexpr int kForgeAddition = 3;
  const Ref<HeroEquipRecord> equip = GetSelectedEquip();
  const auto design = equip ? TD.getTable("ct_hero_equipment").row(equip->cfgId) : Ref<ConfigRow>();
  if (!design) return;
  const int number = GetButtonNumber(*button);
  // Buttons 1 and 2 explain an attribute from the piece itself; button 3 lists what its design can
  // add.
  if (number != kForgeAddition) {
    return ShowEquipForgeAttrTips(
        {.parent = button,
         .equipData = equip,
         .maxLevel = GetEquipUpgradeExpSpeedAndMaxLevel().maxLevel,
         .attrIdx = number});
  }
  const auto& bag = design->Parsed("forge_addition", SplitNumberArray);
  // Only the first bag is listed; with none, the ID is 0.
  ShowEquipTotalAdditionAttrTips(
      {.parent = button,
       .additionBagId = bag.empty() ? 0 : static_cast<std::int64_t>(bag.front()),
       .title = tr("loc_hero_equipment_addition_list")});
}
