// The tab for making a piece: what the selected design costs, and its possible results.
#include <fmt/format.h>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/stringutils.h"
#include "game/common/while_shown.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_quality.h"
#include "game/equip/windows/window_351_equip_get.h"
#include "game/equip/windows/workshop/workshop.h"
#include "game/icons/cost_text.h"
#include "game/icons/equip_icons.h"
#include "game/items/price.h"
#include "game/items/resource_check.h"
#include "game/player/resources.h"
#include "game/tips/equip_attr_tips.h"
#include "host/config_table.h"
#include "host/platform.h"

namespace {

// Leaves out entries without an ID and takes a missing count as 0. The count on display and the
// price that is paid both come from this list, so they agree.
std::vector<ItemCost> GetMaterials(const ConfigRow& equipCfg) {
  std::vector<ItemCost> materials;
  for (const ItemCount& item : equipCfg.Parsed("materials", SplitItemRewards)) {
    if (item.id) materials.push_back({*item.id, item.count.value_or(0)});
  }
  return materials;
}

// Having exactly enough isn't short: 5 of 5 gives false, 4 of 5 true.
bool IsShort(const ItemCost& material) { return GetItemNum(material.itemId) < material.itemNum; }

// Looks at the first entry alone, so the parsed list must have at least one, if only one without
// an ID. The caller gets a reference into that list, not a copy.
const ItemCount& GetResourceCost(const ConfigRow& equipCfg) {  // without an ID there is none
  return equipCfg.Parsed("res", SplitItemRewards).front();
}

// From 1.5 and 12.25 comes "+ 1.500% ~ 12.250%", each end in the quality colour of its gear and
// the sign between them in white. A gear without a row is coloured as quality 0. The doubled
// braces are how fmt writes a single one.
std::string GetRangeText(double lowest, double highest) {
  constexpr int kLowestGear = 1;
  const auto color = [](int gear) {
    const auto row = GetEquipGearCfg(gear);
    return GetEquipNameQualityRichColor(row ? row->int32Value("quality") : 0);
  };
  return color(kLowestGear) + fmt::format("+ {:.3f}%{{C=#FFFFFF}} ~ ", lowest) + color(kHighestGear) +
         fmt::format("{:.3f}%", highest);
}

class MakeTab final : public WorkshopTab {
 public:
  MakeTab(WindowEquipMake& window, const Ref<Node>& panel) : WorkshopTab(window, panel) {
    // The list is made once, and its callbacks read additions_ through this tab, so another design
    // needs just a new vector and a refresh. Row 0 is the title, which makes four rows for three
    // additions; the kind picks the matching file and height, 24 for the title and 20 for the
    // rest.
    equipAttrList_ = CreateList(
        panel->At("slider_add"),
        {.count = [this] { return 1 + Count(additions_); },
         .files = {"ui_commander_equip_right_add_word1.ani", "tips_commander_equip_addition_word_btn.ani"},
         .heights = {24, 20},
         .kind = [](int index) { return index == 0 ? 0 : 1; },
         .show = [this](int index, const Ref<Node>& row) { ShowAdditionRow(index, row); }});
  }

  void UpdateEquipInfo() override;
  void OnClick(const Ref<Node>& button) override;
  void OnDoEvent(const Event& event) override;

 private:
  void ShowCosts(const ConfigRow& equipCfg);
  void ShowAdditionRow(int index, const Ref<Node>& row) const;
  void EquipMake(bool isUseDiamond = false);

  std::vector<Ref<ConfigRow>> additions_;  // that the design can roll; in the list they stand below a title
  Ref<GUIScrollSlider> equipAttrList_;
};

void MakeTab::UpdateEquipInfo() {
  const EquipMakeEntry* entry = window.GetSelected();
  if (!entry) return window.ShowEmpty(tr("loc_guild_none"));
  const ConfigRow& design = *entry->equipCfg;
  const std::int64_t id = design.intValue("id");
  // There is no piece yet, so the icon is described by the design's ID alone.
  ShowEquipIcon2(panel->At("icon_anim"), {.equipModelId = id});
  ShowCosts(design);

  const Ref<Node> info = panel->At("info_anim");
  window.UpdateEquipBaseInfo(info);
  // Asked about a design instead of a piece, the function returns the limits between which the
  // values can fall, not the values themselves.
  const EquipAttrRange range = GetEquipBaseAttrValue({.cfgId = id});
  info->At("name_label")->setString("{C=#ffffff}" + tr(design.strValue("name")));
  info->At("lv_label")->setString(tr("loc_hero_level", {1}));
  ShowEquipAttributes(info, "loc_hero_equipment_init_attribute", GetRangeText(range.minHp, range.maxHp),
                      GetRangeText(range.minAtk, range.maxAtk));

  const std::int64_t bag = GetAdditionBag(design);
  // Emptied before the test, so a design without a bag shows the title alone and not the additions
  // of the one selected before. The refresh comes last because the list counts its rows from this
  // vector.
  additions_.clear();
  if (bag > 0) additions_ = TD.getTable("ct_hero_equipment_addition").rowsInt("addition_bag_id", bag);
  equipAttrList_->refresh(true);
}

void MakeTab::ShowCosts(const ConfigRow& equipCfg) {
  panel->At("material_label")->setString(tr("loc_hero_equipment_build_item"));
  const Ref<Node> area = window.ShowMaterials(equipCfg.Parsed("materials", SplitItemRewards), false);
  std::string count;  // there is only one label: it shows the last material
  for (const ItemCost& material : GetMaterials(equipCfg)) {
    count = (IsShort(material) ? kIconShortColor : kEnoughColor) + ToText(GetItemNum(material.itemId)) + kEnoughColor +
            "/" + ToText(material.itemNum);
  }
  // Written even when there is no material, as the label would otherwise keep the count of the
  // last design.
  area->At("number_label")->setString(count);

  std::string label = tr("loc_hero_equipment_build");
  // The condition tests whether the cost names a resource at all; without one the label stays
  // plain. Inside, count is the amount of the cost and hides the text of the same name above. An
  // amount the player can't pay changes colour: owning 999 of 1000 gives the second one.
  if (const auto& [resource, count] = GetResourceCost(equipCfg); resource) {
    const int type = static_cast<int>(*resource);
    const auto amount = static_cast<double>(count.value_or(0));
    label += "{N}{T=" + GetResourcesIconPathByIdx(type) + "}" +
             (GetPlayerResource(type) >= amount ? "{C=#ffffff} " : "{C=#ec5555} ") + GlobleFunc.FormatThousand(amount);
  }
  const Ref<Node> confirm = ButtonAt(panel, "queren");
  SetButtonLook(confirm, "blue_kc1");
  SetButtonText(confirm, label);
}

// ---- What it may get ----

void MakeTab::ShowAdditionRow(int index, const Ref<Node>& row) const {
  if (index == 0) return row->At("word_label")->setString(tr("loc_hero_equipment_addition_info"));
  // The title takes index 0, so row 1 shows additions_[0].
  const Ref<ConfigRow>& addition = additions_[index - 1];
  ShowEquipAddition(row->At("word_anim"), *addition);
  // The handler keeps its own reference to the addition, which therefore outlives a change of
  // additions_. The row is held as a bare pointer, because a handler that belongs to the row and
  // also owned it would keep it alive for good.
  row->OnClick([row = row.get(), addition](const Ref<Node>& button) {
    if (button->buttonType() != "word") return;
    ShowEquipAdditionAttrTips({.parent = row->At("word_anim"), .additionCfg = addition, .offsetPos = {-15, 10}});
  });
}

// ---- Making ----

void MakeTab::OnClick(const Ref<Node>& button) {
  if (button->buttonType() == "queren") EquipMake();
}

void MakeTab::OnDoEvent(const Event& event) {
  // These are the two events that EquipMake names in its price for resuming after a shortage. The
  // making then starts again from the top, with the design that is selected now and the amounts as
  // they are now.
  switch (event.GetEvent()) {
    case EVENT_TYPE::e_event_type_use_item_continue_equip_make: EquipMake(); break;
    case EVENT_TYPE::e_event_type_use_diamond_continue_equip_make: EquipMake(true); break;
  }
}

void MakeTab::EquipMake(bool isUseDiamond) {
  const EquipMakeEntry* entry = window.GetSelected();
  if (!entry) return;
  const Ref<ConfigRow> design = entry->equipCfg;
  // The price carries the events along, so that whatever settles a shortage can lead back to
  // OnDoEvent.
  Price price{.items = GetMaterials(*design),
              .resume = {.useDiamond = EVENT_TYPE::e_event_type_use_diamond_continue_equip_make,
                         .useItem = EVENT_TYPE::e_event_type_use_item_continue_equip_make},
              .noSourceText = "打造材料不足"};
  // Added just for a design that costs a resource; the materials are already in the price.
  if (const auto& [resource, count] = GetResourceCost(*design); resource) {
    AddResourceCost(price, *resource, static_cast<double>(count.value_or(0)));
  }
  // Without a payment nothing is requested. The making may still go on later through one of the
  // resume events.
  const auto payment = Cover(price, isUseDiamond);
  if (!payment) return;
  auto show = WhileShown(&window, [](WindowEquipMake& shown) { shown.UpdateTab(Equip_Make_Page::Make); });
  // The payment is captured by value, so it lasts until the reply. It is booked then and not at
  // the tap, and before show(), so the tab is drawn after the booking. A reply without a piece
  // opens no window.
  RequestEquipMake(design->intValue("id"), isUseDiamond, [=](const Ref<HeroEquipRecord>& equip) {
    payment->Book();
    show();
    if (equip) OpenWindow(EquipGetParam{.equip = equip});
  });
}

}  // namespace

std::unique_ptr<WorkshopTab> CreateMakeTab(WindowEquipMake& window, const Ref<Node>& panel) {
  return std::make_unique<MakeTab>(window, panel);
}
