/*
 * Fills the detail panel of one piece of hero equipment, and its icon. ShowBagEquip sets the
 * labels and the lock, then has PrepareEquipAttrData lay out the attribute list as one row kind
 * per line; the list calls ShowAttrRow for a row, which passes it to the function for its kind.
 * The closeBag callback travels along this path down to the two buttons at the list's end.
 */
#include "game/items/windows/bag_equip_panel.h"

#include <fmt/format.h>

#include <utility>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_attributes.h"
#include "game/equip/equip_quality.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/icons/equip_icons.h"
#include "game/items/bag.h"
#include "host/config_table.h"
#include "host/ui/window.h"

namespace {

// The rows of the attribute list.
enum AttrType { kBase, kAddTitle, kAddDesc, kButton };
struct EquipAttrRow {
  AttrType attrType;
  Ref<ConfigRow> additionCfg;  // of ct_hero_equipment_addition; empty when the piece has none
};

std::vector<EquipAttrRow> PrepareEquipAttrData(const HeroEquipRecord& equip) {
  std::vector<EquipAttrRow> rows = {{kBase, {}}, {kAddTitle, {}}};
  // An id without a config row is skipped. A piece with two known additions gives five rows: base,
  // title, two additions, buttons.
  for (const std::int64_t id : equip.addition) {
    if (const auto addition = TD.getTable("ct_hero_equipment_addition").row(id)) rows.push_back({kAddDesc, addition});
  }
  // With no known addition the title is still last here, so one empty row is added, which
  // ShowAddition shows as none.
  if (rows.back().attrType != kAddDesc) rows.push_back({kAddDesc, {}});
  rows.push_back({kButton, {}});
  return rows;
}

std::string GetValueText(const Ref<ConfigRow>& gear, double value, double raise) {
  // The raise goes behind the value in brackets and with three decimals, so 0.5 is passed on as
  // 0.500.
  const std::string remark = tr("loc_commander_levelup_addition", {fmt::format("{:.3f}", raise)});
  return "{W=0.8}" + GetEquipAttrText(gear, value, "  {W=0}{C=#603F28}(" + remark + ")");
}

void ShowBase(const HeroEquipRecord& equip, const Ref<Node>& row) {
  const EquipBaseAttrInfo base = GetEquipBaseAttrValue(equip);
  row->At("title_label")->setString(tr("loc_hero_equipment_attribute"));
  row->At("hp_label")->setString(tr("loc_commander_initial_hp"));
  row->At("hp_num")->setString(GetValueText(base.curHpGearCfg, base.curHp, base.hpRaise));
  row->At("atk_label")->setString(tr("loc_commander_initial_atk"));
  row->At("atk_num")->setString(GetValueText(base.curAtkGearCfg, base.curAtk, base.atkRaise));
}

void ShowAddition(const Ref<ConfigRow>& addition, const Ref<Node>& row) {
  if (addition) {
    ShowEquipAddition(row, *addition);
    row->At("desc_label")->setString(GetEquipAdditionDesc(*addition));
  } else {
    row->setSkin("empty");
    row->At("empty_label")->setString(tr("loc_guild_none"));
  }
}

// Either button leads away from the bag.
void ShowButtons(const Ref<Node>& row, const std::function<void()>& closeBag) {
  // leadOn is a plain function pointer, so the lambdas given below can't capture anything.
  const auto show = [&](const char* name, const char* text, void (*leadOn)()) {
    const Ref<Node> button = row->At(name);
    SetButtonText(button, tr(text));
    // The click comes after this function has returned, so the handler holds copies of closeBag
    // and leadOn. The bag closes before the next window opens.
    button->OnClick([closeBag, leadOn](const Ref<Node>&) {
      closeBag();
      leadOn();
    });
  };
  show("btn1", "loc_hero_equipment_upgrade", [] { RequestOpenEquipUradeUI(); });
  show("btn2", "loc_hero_equipment_wear", [] { OpenWindow(HeroListParam{}); });
}

void ShowAttrRow(const HeroEquipRecord& equip, const EquipAttrRow& attr, const Ref<Node>& row,
                 const std::function<void()>& closeBag) {
  switch (attr.attrType) {
    case kBase: ShowBase(equip, row); break;
    case kAddTitle: row->At("title_label")->setString(tr("loc_hero_equipment_addition")); break;
    case kAddDesc: ShowAddition(attr.additionCfg, row); break;
    case kButton: ShowButtons(row, closeBag); break;
  }
}

}  // namespace

void ShowBagEquipIcon(const Ref<Node>& icon, const BagEntry& entry, const std::string& skin) {
  EquipIconParam shown = DescribeEquip(*entry.equip);
  // The skin, type and hero override what DescribeEquip filled in, so they are set after it.
  shown.skinName = skin;
  shown.equipType = entry.row->int32Value("type");
  shown.heroId = entry.equip->heroId;
  ShowEquipIcon(icon, shown);
}

void ShowBagEquip(const Ref<Node>& panel, const BagEntry& entry, std::function<void()> closeBag) {
  const HeroEquipRecord& equip = *entry.equip;
  ShowBagEquipIcon(panel->At("prop_equip_anim"), entry, "ordinary");
  const Ref<Node> name = panel->At("name_label"), awake = panel->At("awaken_label");
  name->setString(tr(entry.row->strValue("name")));
  awake->setString(GetEquipForgeText(equip));
  for (const auto& label : {name, awake}) label->setTextColor(GetEquipNameQualityColor(equip.quality));
  panel->At("class_label")->setString(GetEquipScoreText(equip));
  // The type is part of the text's key: type 3 looks up loc_hero_equipment_type_3, so a new type
  // needs a text of its own.
  panel->At("type_label")
      ->setString(tr("loc_hero_equipment_type_show", {tr("loc_hero_equipment_type_" + entry.row->strValue("type"))}));
  SetButtonLook(ButtonAt(panel, "lock"), equip.lock ? "lock" : "open");

  const auto rows = PrepareEquipAttrData(equip);
  // The list may call these after this function has returned, so they keep their own copies of
  // rows and entry.equip rather than the local references. A row's kind indexes files and heights,
  // so both must follow the order of AttrType: kAddTitle is 1 and gets the second file and the
  // height 18.
  ShowList(panel->At("slider_attribute"),
           {.count = [rows] { return Count(rows); },
            .files = {"equip_package_attribute_initial.ani", "equip_package_attribute_add1.ani",
                      "equip_package_attribute_add2.ani", "equip_package_attribute_btn.ani"},
            .heights = {98, 18, 40, 40},
            .kind = [rows](int index) { return static_cast<int>(rows[index].attrType); },
            .show = [rows, held = entry.equip, closeBag = std::move(closeBag)](
                        int index, const Ref<Node>& row) { ShowAttrRow(*held, rows[index], row, closeBag); }})
      ->refresh(true);
}
