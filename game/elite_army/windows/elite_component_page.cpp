/*
 * Runs the page on which the player wears, upgrades and researches elite components. Init ties the
 * page to its window and must come first; Open chooses a slot, and UpdateComponent then draws
 * everything from the player's data. Drawing also decides what the two buttons will do: each
 * layout stores an operation, and OnButton later carries it out. Requests redraw the page through
 * the window's update function once they are answered. The chosen research materials live only in
 * this page and survive a redraw, but not a change of slot.
 */
#include "game/elite_army/windows/elite_component_page.h"

#include <algorithm>
#include <array>
#include <utility>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/common/windows/window_208_custom_rule.h"
#include "game/guide/jump_func.h"
#include "game/icons/elite_component_icons.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/tips/item_tips.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/platform.h"

namespace {

using Operate_Type = Elite_Component_Operate_Type;

constexpr char kItemFile[] = "btn_elite_assembly_area_module_scaling9.ani";

// What the panel shows, by the number of its skin: items for a level, research without and with material, research that
// has ended, and a slot that nothing fits into.
constexpr char kItems = '1', kResearch = '2', kMaterials = '3', kComplete = '4', kEmpty = '5';

std::string GetPowerText(double power) {
  return "{T=rich/icon_fighting_capacity_12.png}" + GlobleFunc.FormatThousand(power);
}

// Takes the attribute at a progress of 0. A row without attributes gives a default one, so callers
// needn't check.
ComponentAttr GetFirstAttr(const Ref<ConfigRow>& row) {
  const auto attrs = GetComponentAddAttr(row, 0);
  return attrs.empty() ? ComponentAttr() : attrs.front();
}

void ShowItemCell(const Ref<Node>& cell, std::int64_t itemId, std::int64_t count) {
  ShowEliteComponentItemIcon(cell, {.itemId = itemId});
  cell->At("number_label")->setString("{C=#FFFFFF}" + ToText(count));
}

}  // namespace

// The window and this object must outlive the handlers set here, which keep plain pointers to
// them.
void EliteComponentPage::Init(WindowBase& window, std::function<void()> updateUI) {
  window_ = &window;
  updateUI_ = std::move(updateUI);
  root_ = window.root;
  upgrade_ = root_->At("module_upgrade");
  panel_ = root_->At("upgrade_anim");
  // The tag carries the slot's number, which OnButton reads to tell the slots apart.
  for (int pos = 1; pos <= kEliteComponents; ++pos) root_->At("module_anim" + ToText(pos) + "/item_btn")->setTag(pos);
  // The lists read the page's vectors through these functions when they are refreshed. Fill the
  // vector first, then call refresh.
  attrList_ = CreateList(
      root_->At("attribute_slider"),
      {.count = [this] { return Count(componentAttrList_); },
       .file = "popup_elite_assembly_area_attribute.ani",
       .heights = {16},
       .show =
           [this](int i, const Ref<Node>& row) {
             ShowComponentAttr(row->At("name_label"), row->At("num_label"), componentAttrList_[i]);
           }});
  itemList_ = CreateList(
      panel_->At("slider"),
      {.count = [this] { return Count(componentItemList_); },
       .file = kItemFile,
       .heights = {45},
       .show =
           [this](int i, const Ref<Node>& cell) {
             ShowItemCell(cell, componentItemList_[i].itemId, componentItemList_[i].itemNum);
           },
       .click =
           [this](int i, const Ref<Node>& button) {
             ShowItemTips(button, componentItemList_[i].itemId, componentItemList_[i].itemNum);
           },
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  materialList_ = CreateList(
      panel_->At("slider_res"),
      {.count = [this] { return Count(selectItems_); },
       .file = kItemFile,
       .heights = {45},
       .show = [this](int i,
                      const Ref<Node>& cell) { ShowItemCell(cell, selectItems_[i].itemId, selectItems_[i].selectNum); },
       .click = [](int, const Ref<Node>&) {},
       .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
  // The item is looked up at the click, not here, because ShowCost changes it with each layout.
  panel_->At("module_anim/item_anim")->OnClick([this](const Ref<Node>& button) {
    ShowItemTips(button, costItem_, GetItemNum(costItem_));
  });
  // ComponentLevelUp starts "eff" on this cell. When it ends, the cell goes back to its usual skin
  // and its repeated animation; the end of other animations changes nothing.
  upgrade_->At("module_upgrade_anim2/item_anim")->callbackAnimEnd = [](const Ref<Node>& cell, const std::string& name) {
    if (name != "eff") return;
    cell->playAnimation("Push", 0, true);
    cell->setSkin("ordinary");
  };
}

void EliteComponentPage::Open(std::optional<int> slot) {
  // A missing slot or one out of range becomes the first. Nothing is drawn yet, so UpdateComponent
  // has to follow.
  curComponentIdx_ = slot && *slot >= 1 && *slot <= kEliteComponents ? *slot : 1;
  selectItems_.clear();
}

void EliteComponentPage::UpdateComponent() {
  // Cleared before drawing because some layouts set no right button. Otherwise a press could run
  // the operation of the slot shown before.
  leftOperateType_ = rightOperateType_ = Operate_Type::None;
  isCanCompose_ = false;
  levelUpCostItemMap_.clear();
  root_->At("equip_pic")
      ->changeTextureName(
          "elite_module_popup_pic/elite_module_popup_pic_" + GetNationName(DataPlayer.GetNationType()) + ".png");
  UpdateSlots();
  root_->At("fight_label1")->setString(GetPowerText(GetComponentTotalFight()));
  root_->At("attribute_label")->setString(tr("loc_hero_attribute"));
  PrepareComponentAttrData();
  attrList_->refresh(true);
  const auto component = GetEliteArmyComponentDataByIdx(curComponentIdx_);
  // An empty slot has level 0 but is described by the row of level 1. UpdatePanel relies on this
  // check and reads that row without another.
  const bool isKnown = component && GetComponentCfg(curComponentIdx_, std::max(component->level, 1));
  for (const auto& part : {upgrade_, panel_}) part->setVisible(isKnown);
  if (isKnown) UpdatePanel(*component);
}

void EliteComponentPage::OnButton(const Node& button) {
  const std::string& type = button.buttonType();
  // Read anew at each press, since a reply from the server may have changed the record since the
  // last drawing.
  const auto component = GetEliteArmyComponentDataByIdx(curComponentIdx_);
  if (type == "item" && button.getTag() >= 1 && button.getTag() <= kEliteComponents) {
    curComponentIdx_ = button.getTag();
    // Chosen materials belong to one slot, so they are dropped with the change.
    selectItems_.clear();
    updateUI_();
  }
  if (type == "info") {
    OpenWindow(
        RuleTextParam{.title = tr("loc_elite_component_button"), .content = tr("loc_elite_component_help_tips")});
  }
  if (type == "chakan" && component) {
    OpenWindow(EliteComponentPreviewParam{.componentPos = curComponentIdx_, .componentLevel = component->level});
  }
  if (type == "jia" && component) ChooseMaterials();
  // Which operation runs was decided by the last drawing.
  if (type == "btn" && GetButtonNumber(button) == 1) Operate(leftOperateType_);
  if (type == "btn" && GetButtonNumber(button) == 2) Operate(rightOperateType_);
}

// ---- All slots ----

void EliteComponentPage::UpdateSlots() {
  for (int pos = 1; pos <= kEliteComponents; ++pos) {
    const auto component = GetEliteArmyComponentDataByIdx(pos);
    // A slot without a record keeps its cell as it is.
    if (!component) continue;
    const Ref<Node> cell = root_->At("module_anim" + ToText(pos));
    const auto row = GetComponentCfg(pos, std::max(component->level, 1));
    ComponentIconParam icon{.componentCfg = row, .isSelected = pos == curComponentIdx_, .level = component->level};
    // Only a research level has progress to show; other levels leave expPro unset.
    if (row && IsResearchLevel(*row)) icon.expPro = GetComponentProgress(*component);
    ShowEliteComponentIcon(cell, icon);
    // Compares by order, so values that offer something must stay above ComponentOffer::nothing.
    cell->At("reddot")->setVisible(IsShowOneEliteComponentRedPoint(pos) > ComponentOffer::nothing);
  }
}

// Attack and health come first.
void EliteComponentPage::PrepareComponentAttrData() {
  componentAttrList_.clear();
  // A copy of the totals, from which extract takes the two leading types. The loop after it then
  // lists the rest without repeating them.
  auto total = SumComponentAttrs();
  for (const int type : {ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_ATTACK, ENUM_BUFFER_TYPE::BUFFER_TYPE_ELITE_HP}) {
    if (const auto found = total.extract(type)) componentAttrList_.push_back({found.key(), found.mapped()});
  }
  for (const auto& [type, value] : total) componentAttrList_.push_back({type, value});
}

// ---- The chosen slot ----

void EliteComponentPage::UpdatePanel(const EliteComponentRecord& component) {
  const auto row = GetComponentCfg(curComponentIdx_, std::max(component.level, 1));
  upgrade_->At("upgrade_label")->setString(tr("loc_elite_comp_upgrade_title", {tr(row->strValue("name"))}));
  upgrade_->At("fight_label2")->setString(GetPowerText(GetOneComponentFight(component, true)));
  componentItemList_ = GetOwnedComponentItems(curComponentIdx_);
  // The offer comes before the component's own level. With a row it is a component that can be put
  // on, without one the slot is empty and nothing fits; only when there is no offer do research or
  // the next level show.
  const ReplaceComponent offer = IsShowReplaceComponent(curComponentIdx_);
  if (offer.isShow && offer.cfg) {
    ShowReplace(component, row, offer.cfg);
  } else if (offer.isShow) {
    ShowEmpty(row);
  } else if (IsResearchLevel(*row)) {
    ShowResearch(component, row);
  } else {
    ShowLevelUp(component, row);
  }
}

// The slot's first component is shown as a preview at level 0, and "get more" leads to the sources
// of that component's item.
void EliteComponentPage::ShowEmpty(const Ref<ConfigRow>& row) {
  SetSkins("max", kEmpty);
  ShowCell("module_upgrade_anim2", row, 0);
  ShowOwnedItems();
  panel_->At("name_label3")->setString(tr("loc_elite_compoent_title_wearable"));
  panel_->At("module_empty_label")->setString(tr("loc_elite_comp_empty_desc"));
  levelUpCostItemMap_ = {{GetComponentCfg(curComponentIdx_, 1)->intValue("item_id"), 1}};
  SetLeftButton(Operate_Type::GetMore, "loc_elite_comp_source_route");
  // Not_Replace makes a press do nothing; the grey skin alone wouldn't stop it.
  SetRightButton(Operate_Type::Not_Replace, "loc_elite_compoent_button_wearable", false, false);
}

void EliteComponentPage::ShowReplace(const EliteComponentRecord& component, const Ref<ConfigRow>& row,
                                     const Ref<ConfigRow>& candidate) {
  const bool isWorn = component.level > 0;
  SetSkins("upgrade", kItems);
  ShowCell("module_upgrade_anim1", row, component.level);
  ShowCell("module_upgrade_anim2", candidate, candidate->int32Value("level"));
  ComponentAttr present = GetFirstAttr(row);
  // For an empty slot the row is that of level 1, which the player doesn't have. Setting the value
  // to 0 makes the comparison start from nothing.
  if (!isWorn) present.attrValue = 0;
  ShowComparison(present, GetFirstAttr(candidate));
  ShowOwnedItems();
  panel_->At("name_label3")
      ->setString(tr(isWorn ? "loc_elite_compoent_title_replace" : "loc_elite_compoent_title_wearable"));
  // Wearing takes one item of the candidate's own level, while the source button below leads to
  // the item of level 1.
  ShowCost(candidate->intValue("item_id"), 1);
  levelUpCostItemMap_ = {{GetComponentCfg(curComponentIdx_, 1)->intValue("item_id"), 1}};
  SetLeftButton(Operate_Type::GetMore, "loc_elite_comp_source_route");
  SetRightButton(Operate_Type::Replace,
                 isWorn ? "loc_elite_compoent_button_replace" : "loc_elite_compoent_button_wearable", true, true);
}

void EliteComponentPage::ShowLevelUp(const EliteComponentRecord& component, const Ref<ConfigRow>& row) {
  const auto next = GetComponentCfg(curComponentIdx_, component.level + 1);
  SetSkins("upgrade", kItems);
  ShowCell("module_upgrade_anim1", row, component.level);
  // At the last level both cells and both numbers show the present row.
  ShowCell("module_upgrade_anim2", next ? next : row, next ? component.level + 1 : component.level);
  ShowComparison(GetFirstAttr(row), GetFirstAttr(next ? next : row));
  ShowOwnedItems();
  panel_->At("name_label3")->setString(tr("loc_elite_comp_upgrade_condition"));
  // The price of the next level stands in the present level's row, and only its first item counts.
  const auto& cost = row->Parsed("cost_item", SplitItemRewards);
  const std::int64_t itemId = cost.empty() ? 0 : cost[0].id.value_or(0);
  const std::int64_t count = cost.empty() ? 0 : cost[0].count.value_or(0);
  ShowCost(itemId, count);
  levelUpCostItemMap_ = {{itemId, count}};
  SetLeftButton(Operate_Type::GetMore, "loc_elite_comp_source_route");
  // Enough items allow the upgrade. Otherwise the button offers composing, which is green only if
  // the items owned suffice for it according to the slot's offer.
  if (GetItemNum(itemId) >= count) {
    return SetRightButton(Operate_Type::LevelUp, "loc_elite_comp_upgrade_button", true, true);
  }
  isCanCompose_ = IsShowOneEliteComponentRedPoint(curComponentIdx_) == ComponentOffer::compose;
  SetRightButton(Operate_Type::Compose, "loc_elite_comp_quick_synthesis", isCanCompose_, isCanCompose_);
}

void EliteComponentPage::ShowResearch(const EliteComponentRecord& component, const Ref<ConfigRow>& row) {
  const auto next = GetComponentCfg(curComponentIdx_, component.level + 1);
  // In a research row "cost_item" is a plain amount of experience, not a list of items as in
  // ShowLevelUp.
  const std::int64_t needed = row->intValue("cost_item");
  // Research is over only when there is no further level and the last one's experience is full.
  const bool isComplete = !next && component.exp >= needed;
  // The panel depends on the selection too: before materials are chosen it shows research without
  // them, afterwards research with them.
  SetSkins(next ? "upgrade" : "max", isComplete ? kComplete : selectItems_.empty() ? kResearch : kMaterials);
  if (next) ShowCell("module_upgrade_anim1", row, component.level);
  ShowCell("module_upgrade_anim2", next ? next : row, next ? component.level + 1 : component.level);

  const int progress = GetComponentProgress(component);
  panel_->At("progress_label")->setString(tr("loc_elite_comp_research_title", {ToText(progress) + "%"}));
  ShowBar(panel_->At("progress_bar"), 250,
          GetShare(static_cast<double>(component.exp), static_cast<double>(needed), 1));
  constexpr int kMarks = 6, kStep = 20;
  // Writes the scale of the bar: 0, 20, 40, 60, 80 and 100.
  for (int i = 0; i < kMarks; ++i) panel_->At("progress_num" + ToText(i + 1))->setString(ToText(i * kStep));
  const auto attrs = GetComponentAddAttr(row, progress);
  constexpr std::array kLabels = {std::pair("hp_label", "hp_num"), std::pair("hurt_label", "hurt_num")};
  for (int i = 0; i < Count(kLabels); ++i) {
    const Ref<Node> name = panel_->At(kLabels[i].first), number = panel_->At(kLabels[i].second);
    // Both labels are emptied first, so a row with fewer attributes keeps no text of the slot
    // shown before. Attributes beyond the two pairs aren't shown.
    for (const auto& label : {name, number}) label->setString("");
    if (i < Count(attrs)) ShowComponentAttr(name, number, attrs[i]);
  }

  SetLeftButton(Operate_Type::SpeedAdd, "loc_elite_comp_quick_add");
  if (isComplete) {
    // Shows the full amount on both sides, even if the experience has gone past it. The early
    // return leaves the right button without an operation.
    panel_->At("name_label4")->setString(tr("loc_elite_comp_research_value", {needed, needed}));
    panel_->At("desc_label2")->setString(tr("loc_elite_comp_max_lv"));
    return;
  }
  SetRightButton(Operate_Type::Research, "loc_elite_comp_resarch", true, false);
  ShowMaterials(component, needed);
}

void EliteComponentPage::ShowMaterials(const EliteComponentRecord& component, std::int64_t needed) {
  materialList_->refresh(true);
  const bool isChosen = !selectItems_.empty();
  panel_->At("desc_label1")->setString(tr("loc_elite_comp_add_tips"));
  // The dot invites the player to choose materials and goes away once some are chosen.
  panel_->At("plus_anim/reddot")
      ->setVisible(!isChosen && IsShowOneEliteComponentRedPoint(curComponentIdx_) == ComponentOffer::research);
  std::int64_t added = 0;
  // Three items worth 10 and two worth 50 add 3 * 10 + 2 * 50 = 130.
  for (const ResearchItem& item : selectItems_) added += GetResearchGain(item.itemId) * item.selectNum;
  panel_->At("name_label4")
      ->setString(isChosen ? tr("loc_elite_comp_research_value_add", {component.exp, added, needed})
                           : tr("loc_elite_comp_research_value", {component.exp, needed}));
}

// The panel's number becomes part of the skin's name, so kMaterials gives "skin3".
void EliteComponentPage::SetSkins(const char* upgradeSkin, char panelSkin) {
  upgrade_->setSkin(upgradeSkin);
  panel_->setSkin(std::string("skin") + panelSkin);
}

void EliteComponentPage::ShowCell(const char* cell, const Ref<ConfigRow>& row, int level) {
  ShowEliteComponentIcon(upgrade_->At(cell)->At("item_anim"), {.componentCfg = row, .level = level});
}

void EliteComponentPage::ShowComparison(const ComponentAttr& before, const ComponentAttr& after) {
  const Ref<Node> name = panel_->At("name_label1");
  // Both calls get the same name label, so whatever the second writes there is what stays.
  ShowComponentAttr(name, panel_->At("number_label2"), after);
  ShowComponentAttr(name, panel_->At("number_label1"), before);
}

void EliteComponentPage::ShowCost(std::int64_t itemId, std::int64_t count) {
  // Kept for the click handler from Init, which shows tips about this item.
  costItem_ = itemId;
  const std::int64_t owned = GetItemNum(itemId);
  const Ref<Node> cell = panel_->At("module_anim/item_anim");
  ShowEliteComponentItemIcon(cell, {.itemId = itemId});
  // Shows the number owned against the number needed, such as 2/3, the first in green when it
  // suffices and in red when it doesn't.
  cell->At("number_label")
      ->setString((owned >= count ? "{C=#97FF32}" : "{C=#FF8888}") + ToText(owned) + "{C=#FFFFFF}/" + ToText(count));
}

void EliteComponentPage::ShowOwnedItems() {
  const bool isEmpty = componentItemList_.empty();
  panel_->At("name_label2")->setString(tr("loc_elite_comp_remaining_title"));
  panel_->At("slider_label")->setString(tr("loc_elite_comp_empty_desc"));
  panel_->At("slider_label")->setVisible(isEmpty);
  panel_->At("slider")->setVisible(!isEmpty);
  itemList_->refresh(true);
}

void EliteComponentPage::SetLeftButton(Operate_Type type, const char* textKey) {
  leftOperateType_ = type;
  SetButtonText(panel_->At("btn_anim1"), tr(textKey));
}

// The grey skin only changes the look. A press still reaches Operate, so an operation that isn't
// possible must be refused there or by its own check.
void EliteComponentPage::SetRightButton(Operate_Type type, const char* textKey, bool isGreen, bool isRed) {
  rightOperateType_ = type;
  const Ref<Node> button = panel_->At("btn_anim2");
  button->setSkin(isGreen ? "green_xc1" : "grey_xc1");
  SetButtonText(button, tr(textKey));
  button->At("reddot")->setVisible(isRed);
}

// ---- What the buttons do ----

void EliteComponentPage::Operate(Operate_Type type) {
  // There is no default case, so a compiler that warns about unhandled enumerators points here
  // when an operation is added.
  switch (type) {
    case Operate_Type::None:
    case Operate_Type::Not_Replace: return;
    case Operate_Type::Replace: return ComponentReplace();
    case Operate_Type::GetMore: return GetMoreComponentItem();
    case Operate_Type::SpeedAdd: return SpeedAddResearchMaterials();
    case Operate_Type::Compose: return ComponentCompose();
    case Operate_Type::LevelUp: return ComponentLevelUp();
    case Operate_Type::Research: return ComponentResearch();
  }
}

void EliteComponentPage::ComponentReplace() { RequestEliteComponentWear(curComponentIdx_, updateUI_); }

void EliteComponentPage::ComponentLevelUp() {
  // The reply comes later, so the part that touches this page is wrapped by WhileOpen, while the
  // update function is copied into the callback.
  auto shine = window_->WhileOpen([this] {
    const Ref<Node> cell = upgrade_->At("module_upgrade_anim2/item_anim");
    cell->setSkin("ordinary_eff");
    cell->playAnimation("eff");
  });
  RequestEliteComponentUpgrade(curComponentIdx_, [updateUI = updateUI_, shine] {
    // The redraw comes first because it sets up the same cell again; the effect has to start on
    // the finished cell.
    updateUI();
    shine();
  });
}

void EliteComponentPage::ComponentCompose() {
  // The button can be pressed while it is grey, so the result of the last drawing is checked again
  // here.
  if (!isCanCompose_) return;
  auto tell = window_->WhileOpen([](const ItemCounts& costItems, const ItemCounts& gainedItems) {
    // A reply without gained items opens no result window.
    if (!gainedItems.empty()) OpenWindow(EliteComposeResultParam{costItems, gainedItems});
  });
  RequestEliteComponentCompose(
      curComponentIdx_, [updateUI = updateUI_, tell](const ItemCounts& cost, const ItemCounts& gained) {
        updateUI();
        tell(cost, gained);
      });
}

void EliteComponentPage::ComponentResearch() {
  if (selectItems_.empty()) return WarnKey("loc_elite_comp_resarch_tips");
  ItemCounts costItems;
  // Expects each item once in the selection; a second entry for the same item would replace the
  // first number, not add to it.
  for (const ResearchItem& item : selectItems_) costItems[item.itemId] = item.selectNum;
  auto forget = window_->WhileOpen([this] { selectItems_.clear(); });
  RequestEliteComponentResearch(curComponentIdx_, costItems, [updateUI = updateUI_, forget] {
    // The spent materials are dropped before the redraw, which would otherwise still show them as
    // chosen and count their gain.
    forget();
    updateUI();
  });
}

void EliteComponentPage::GetMoreComponentItem() const {
  // The layouts put one item in this map, and the first entry is the one used. Research leaves it
  // empty, and then nothing opens.
  if (!levelUpCostItemMap_.empty()) OpenSourceJumpView(SourceCfgType::item, levelUpCostItemMap_.begin()->first);
}

// Takes the items of the lowest levels first, and no more than all levels of research need.
void EliteComponentPage::SpeedAddResearchMaterials() {
  const auto component = GetEliteArmyComponentDataByIdx(curComponentIdx_);
  const auto missing = component ? GetMissingResearch(*component) : std::nullopt;
  // Without a record or a missing amount the selection stays as it was.
  if (!missing) return;
  selectItems_.clear();
  std::int64_t left = *missing;
  for (const ComponentItem& owned : GetOwnedComponentItems(curComponentIdx_)) {
    const std::int64_t gain = GetResearchGain(owned.itemId);
    // The last item may bring more than was needed and leave a negative rest, which ends the loop
    // as well.
    if (left <= 0) break;
    // Items that add nothing are skipped, which also keeps the division below from dividing by
    // zero.
    if (gain <= 0) continue;
    // Rounds the number up so that the rest is covered: 25 missing at a gain of 10 needs (25 + 9)
    // / 10 = 3 items. If only 2 are owned, 5 remain for the next item.
    const std::int64_t count = std::min(owned.itemNum, (left + gain - 1) / gain);
    left -= count * gain;
    selectItems_.push_back({owned.itemId, count});
  }
  // Sorted only after the choice, so the order of the list doesn't affect which items are taken.
  std::ranges::sort(selectItems_, {}, &ResearchItem::itemId);
  updateUI_();
}

void EliteComponentPage::ChooseMaterials() {
  // The window starts from the present selection. What it returns replaces that selection whole,
  // and the redraw then picks the matching panel and sums.
  OpenWindow(EliteResearchMaterialsParam{
      .componentPos = curComponentIdx_,
      .oldSelectItems = selectItems_,
      .callback = window_->WhileOpen([this](const std::vector<ResearchItem>& items) {
        selectItems_ = items;
        updateUI_();
      })});
}
