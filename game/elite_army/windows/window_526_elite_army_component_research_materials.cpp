/*
 * Lets the player choose how many of the owned items go into the research of one component.
 * Opening the window builds materials_ from the bag and the earlier choice. Each click on a cell
 * changes one number, after which Update redraws the list and recomputes addExp_, the research
 * that the choice adds. That sum feeds the label and also stops further adding once it covers what
 * is missing. Confirming hands the chosen items to the callback of the parameter, and until then
 * nothing outside the window changes.
 */
#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/elite_army/data_elite_army.h"
#include "game/elite_army/elite_components.h"
#include "game/elite_army/windows/window_524_elite_army_compose.h"
#include "game/guide/jump_func.h"
#include "game/icons/elite_component_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// An owned item with its number in the bag and the part of it that is chosen.
struct Material {
  std::int64_t itemId = 0, hasNum = 0, selectNum = 0;
};

class WindowEliteArmyComponentResearchMaterials : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_elite_assembly_area_module_addition.ani", Size{366, 248});
    root->At("title/title_label")->setString(tr("loc_elite_comp_add_title"));
    SetButtonText(ButtonAt(root, "btn", "1"), tr("loc_elite_comp_source_route"));
    SetButtonText(ButtonAt(root, "btn", "2"), tr("loc_elite_comp_add_button"));
    list_ = CreateList(
        root->At("slider"),
        // There is always room after the last one: seven fill a row, and the next one starts another
        // row.
        {.count = [this] { return materials_.empty() ? 0 : Count(materials_) + 1; },
         .file = "btn_elite_module_1_6line_left.ani",
         .heights = {45},
         .columns = 7,
         .cell = "item",
         .show =
             [this](int i, const Ref<Node>& cell) {
               // The count is one higher than the number of materials, so the last index has no
               // material behind it. With seven materials, cell 7 is hidden and must not be used
               // to read the vector.
               cell->setVisible(i < Count(materials_));
               if (i < Count(materials_)) ShowMaterial(materials_[i], cell);
             },
         .click =
             [this](int i, const Ref<Node>& button) {
               // The same bound as in `show`, since the extra cell has no material to change.
               if (i < Count(materials_)) Change(materials_[i], button->buttonType());
             }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      // Only buttons of the type "btn" carry the numbers tested below.
      if (button->buttonType() != "btn") return;
      if (GetButtonNumber(*button) == 1) GetMoreComponentItem();
      if (GetButtonNumber(*button) == 2) ConfirmItem();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<EliteResearchMaterialsParam>(param);
    UpdateUI();
  }

 private:
  void UpdateUI() {
    // Must come first, as the skin depends on whether there are any materials.
    PrePareItemData();
    root->setSkin(materials_.empty() ? "empty" : "btn2");
    root->At("empty_label")->setString(tr("loc_elite_comp_empty_desc"));
    root->At("desc_label")->setString(tr("loc_elite_comp_add_desc"));
    Update();
  }

  void PrePareItemData() {
    materials_.clear();
    for (const ComponentItem& owned : GetOwnedComponentItems(param_.componentPos)) {
      // The earlier choice is matched by item ID. An item that is no longer owned drops out, and
      // one that wasn't chosen before starts at 0.
      const auto old = std::ranges::find(param_.oldSelectItems, owned.itemId, &ResearchItem::itemId);
      materials_.push_back({owned.itemId, owned.itemNum, old == param_.oldSelectItems.end() ? 0 : old->selectNum});
    }
  }

  // Needed after each change of materials_, because addExp_ is derived from it and IsAddToMaxLevel
  // relies on the sum.
  void Update() {
    list_->refresh();
    UpdateSelectItemAddExp();
  }

  static void ShowMaterial(const Material& material, const Ref<Node>& cell) {
    ShowEliteComponentItemIcon(cell, {.itemId = material.itemId});
    cell->At("number_label")->setString("{C=#FFFFFF}" + ToText(material.selectNum) + "/" + ToText(material.hasNum));
    // Only a cell with something chosen offers the button that takes one away.
    ShowButton(ButtonAt(cell, "jian"), material.selectNum > 0);
  }

  // "jian" takes one away, and a click on the item itself adds one, within what is owned.
  void Change(Material& material, const std::string& type) {
    if (type == "jian" && material.selectNum > 0) {
      --material.selectNum;
    } else if (type == "item" && material.selectNum < material.hasNum) {
      // Tests the sum before this item is added, so the last item may exceed the need. With 100
      // missing and 30 per item, a fourth is accepted at 90 and makes 120, and a fifth is refused.
      if (IsAddToMaxLevel()) return WarnKey("loc_elite_comp_exp_max_tips");
      ++material.selectNum;
    }
    Update();
  }

  static std::int64_t GetNeeded(const Ref<ConfigRow>& level) { return level ? level->intValue("cost_item") : 0; }

  void UpdateSelectItemAddExp() {
    const auto component = GetEliteArmyComponentDataByIdx(param_.componentPos);
    if (!component) return;
    addExp_ = 0;
    for (const Material& material : materials_) {
      // Three items worth 10 and two worth 50 add 130.
      addExp_ += GetResearchGain(material.itemId) * material.selectNum;
    }
    // The research needed is read from the row of the current level, not from that of the next
    // one. Without a row it is 0.
    const std::int64_t needed = GetNeeded(GetComponentCfg(param_.componentPos, component->level));
    root->At("exp_label")
        ->setString(addExp_ <= 0 ? tr("loc_elite_comp_research_value", {component->exp, needed})
                                 : tr("loc_elite_comp_research_value_add", {component->exp, addExp_, needed}));
  }

  // Whether the choice covers all that is still ahead.
  bool IsAddToMaxLevel() const {
    const auto component = GetEliteArmyComponentDataByIdx(param_.componentPos);
    // Empty without a component, and then nothing limits the choice except the number owned.
    const auto missing = component ? GetMissingResearch(*component) : std::nullopt;
    return missing && addExp_ >= *missing;
  }

  void GetMoreComponentItem() const {
    // The row of level 1 names the item whose sources are opened, whatever level the component
    // has.
    if (const auto first = GetComponentCfg(param_.componentPos, 1))
      OpenSourceJumpView(SourceCfgType::item, first->intValue("item_id"));
  }

  std::vector<ResearchItem> GetChosen() const {
    std::vector<ResearchItem> chosen;
    for (const Material& material : materials_) {
      // Items with nothing chosen are left out, so the result may be empty. It is handed over even
      // then.
      if (material.selectNum > 0) chosen.push_back({material.itemId, material.selectNum});
    }
    return chosen;
  }

  void ConfirmItem() {
    // The choice is copied when the lambda is made, so it no longer depends on materials_.
    CloseAfter([this, chosen = GetChosen()] {
      if (param_.callback) param_.callback(chosen);
    });
  }

  EliteResearchMaterialsParam param_;
  std::vector<Material> materials_;
  std::int64_t addExp_ = 0;  // of the choice
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowEliteArmyComponentResearchMaterials> kResearchMaterials(
    EliteResearchMaterialsParam::kWindow);

}  // namespace
