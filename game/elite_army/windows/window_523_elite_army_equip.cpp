/*
 * Shows the six pieces of elite army equipment, with the details of the selected one and a button
 * that raises it by a level. What is drawn comes from GetPiece, which joins the stored record with
 * the config rows of the current and the next level. pos_ holds the selection. Selecting a piece
 * or finishing an upgrade redraws the six icons and then the details, while an item update redraws
 * just the details. The upgrade reads the piece afresh, covers its price, sends the request, and
 * books the payment when the answer arrives.
 */
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/stringutils.h"
#include "game/common/while_shown.h"
#include "game/elite_army/data_elite_army.h"
#include "game/icons/item_icon.h"
#include "game/items/items.h"
#include "game/items/price.h"
#include "host/config_table.h"
#include "host/data/building.h"
#include "host/enums.h"

namespace {

// Positions run from 1 to 6, here and in the config table.
constexpr int kPieces = 6;
// Read with pos - 1: position 2 is drawn in the node "prop4", position 5 in "prop3".
constexpr std::array<int, kPieces> kSlots = {1, 4, 2, 5, 3, 6};  // of the layout, by position

struct EquipAttr {
  std::string type;
  double value = 0;
  std::optional<double> next;  // at the next level
};

// Pairs types and values by index and stops at the shorter list, so three types with two values
// give two attributes. An empty type is skipped together with its value, which keeps the later
// pairs aligned. A value that isn't a number counts as 0.
std::vector<EquipAttr> ReadAttrs(const ConfigRow& row) {
  const auto types = split(row.strValue("attribute_type"), "|"), values = split(row.strValue("attribute_value"), "|");
  std::vector<EquipAttr> attrs;
  for (std::size_t i = 0; i < std::min(types.size(), values.size()); ++i) {
    if (!types[i].empty()) attrs.push_back({types[i], ToNumber(values[i]).value_or(0), {}});
  }
  return attrs;
}

// A piece as it stands: its row, and that of its next level.
struct Piece {
  std::int64_t firstId = 0;
  int level = 1;
  Ref<ConfigRow> row, next;
  std::optional<ItemCount> cost;

  // A piece without a config row counts as locked. Otherwise the total level of the elite armies
  // decides, not the level of the piece.
  bool IsUnlocked() const { return row && GetEliteArmyTotalLevel() >= row->intValue("unlock_level"); }
  // A piece without a cost can always be paid, so callers that need a real cost must test `cost`
  // as well.
  bool CanPay() const { return !cost || GetItemNum(cost->id.value_or(0)) >= cost->count.value_or(0); }
};

// Levels of a piece have consecutive row IDs: with firstId 101 and level 3, the row is 103 and the
// next one 104. Without a record, or with a level below 1, the piece is taken as level 1.
Piece GetPiece(int pos) {
  const auto record = GetEliteArmyEquipDataByIdx(pos);
  Piece piece{.firstId = GetEliteArmyEquipIdByIdx(pos).value_or(0), .level = record ? std::max(record->level, 1) : 1};
  const auto& table = TD.getTable("ct_equip_elite");
  piece.row = table.row(piece.firstId + piece.level - 1);
  if (!piece.row) return piece;
  const auto next = table.row(piece.firstId + piece.level);
  // The ID after the highest level may belong to another piece. Comparing the position keeps that
  // row out, so an empty `next` means that the piece is at its highest level.
  if (next && next->intValue("position") == pos) piece.next = next;
  // front() needs an element, so an empty text is passed over. Only the first item of the cost is
  // used.
  if (!piece.row->strValue("cost_item").empty()) {
    piece.cost = piece.row->Parsed("cost_item", SplitItemRewards).front();
  }
  return piece;
}

class WindowEliteArmyEquip : public WindowBase {
 public:
  void InitUI() override {
    InitModal("elite_army_base_equip_specifics_popup.ani", Size{522, 322});
    // The list asks for its rows through these callbacks, so attrs_ must be up to date before each
    // refresh.
    attrList_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(attrs_); },
         .file = "elite_army_base_equip_specifics_popup_attribute_word.ani",
         .heights = {18},
         .show = [this](int i, const Ref<Node>& row) { ShowAttr(attrs_[i], row); }});
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "queren") EliteArmyEquipUpgrade();
    });
    // Each handler captures its own position by value, as the loop variable is gone when the click
    // comes.
    for (int pos = 1; pos <= kPieces; ++pos) GetSlot(pos)->OnClick([this, pos](const Ref<Node>&) { Select(pos); });
    root->OnAnimationEnd("Push", [] { PostEvent(EVENT_TYPE::e_event_trigger_event_enter_elite_equip_ui); });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    pos_ = 1;
    root->playAnimation("Push");
    root->At("title/title_label")
        ->setString(DataBuilding.GetBuildingName(ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ELITE_ARMY));
    UpdateEquips();
    UpdateEquipInfo();
  }

  bool OnDoEvent(const Event& event) override {
    // The details contain the owned number of the cost item and its colour, which change with the
    // bag.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_items_updated) UpdateEquipInfo();
    return true;
  }

 private:
  Ref<Node> GetSlot(int pos) const { return root->At("prop" + ToText(kSlots[pos - 1])); }

  void Select(int pos) {
    if (pos == pos_) return;
    // Set before the redraws, because both of them read pos_.
    pos_ = pos;
    UpdateEquips();
    UpdateEquipInfo();
  }

  void UpdateEquips() {
    for (int pos = 1; pos <= kPieces; ++pos) {
      const Piece piece = GetPiece(pos);
      const bool isUnlocked = piece.IsUnlocked(), isSelected = pos == pos_;
      // Four skins from two conditions: "effects" and "reward" for an unlocked piece,
      // "lock_select" and "lock" for a locked one, the first of each pair when selected.
      const char* skin = isUnlocked ? isSelected ? "effects" : "reward" : isSelected ? "lock_select" : "lock";
      UpdateEliteArmyEquipIcon(
          GetSlot(pos), piece.firstId, piece.level, isUnlocked && piece.next && piece.cost && piece.CanPay(), skin);
    }
  }

  void UpdateEquipInfo() {
    const Piece piece = GetPiece(pos_);
    if (!piece.row) return;
    const bool isUnlocked = piece.IsUnlocked();
    UpdateEliteArmyEquipIcon(root->At("prop_anim"), piece.firstId, piece.level, false, isUnlocked ? "reward" : "lock");
    root->At("name_label")->setString(tr(piece.row->strValue("name")));
    root->At("lv_label")->setString(tr("loc_elite_equip_level", {piece.level}));
    root->At("position_label")
        ->setString(tr(
            "loc_elite_equip_position", {tr("loc_elite_equip_position_" + ToText(piece.row->intValue("position")))}));
    root->At("attribute_label")->setString(tr("loc_hero_attribute_info"));
    // The skin "unlocked" is the one for a piece that is still locked, and it goes with the tip
    // about the level needed. "max" stands for an unlocked piece without a next level.
    root->setSkin(!isUnlocked ? "unlocked" : piece.next ? "specifics" : "max");
    if (!isUnlocked) {
      root->At("unlocked_label")->setString(tr("loc_elite_equip_unlock_tips", {piece.row->intValue("unlock_level")}));
    } else if (piece.next) {
      ShowCost(piece);
    } else {
      root->At("max_label")->setString(tr("loc_level_up_to_roof"));
    }
    // Fills attrs_ first, since the refresh reads it through the callbacks of the list.
    PrePareEquipAttrData(piece, isUnlocked);
    attrList_->refresh();
  }

  void ShowCost(const Piece& piece) {
    root->At("cost_label")->setString(tr("loc_hero_star_up_cost"));
    SetButtonText(
        ButtonAt(root, "queren"), tr(piece.row->intValue("type") == 1 ? "loc_hero_level_up" : "loc_hero_stage_up"));
    // The owned number is green if it suffices and red if not, followed by the needed one in
    // white: 30 owned of 50 gives a red "30" and a white "/50". Without a cost the text stays
    // empty and clears the label.
    std::string text;
    if (piece.cost) {
      const std::int64_t itemId = piece.cost->id.value_or(0);
      text = "{T=rich/btn_consume_12_" + ToText(itemId) + ".png} " + (piece.CanPay() ? "{C=#79f61d}" : "{C=#ff5454}") +
             ToText(GetItemNum(itemId)) + "{C=#ffffff}/" + ToText(piece.cost->count.value_or(0));
    }
    root->At("number_label")->setString(text);
  }

  void PrePareEquipAttrData(const Piece& piece, bool isUnlocked) {
    // A locked piece gets no attributes, which leaves the list empty.
    attrs_ = isUnlocked ? ReadAttrs(*piece.row) : std::vector<EquipAttr>();
    if (!piece.next) return;
    const auto next = ReadAttrs(*piece.next);
    for (EquipAttr& attr : attrs_) {
      // Matched by type and not by index, as the next row may list its attributes in another
      // order. An attribute that the next level lacks keeps an empty `next`, and one that only the
      // next level has isn't listed.
      const auto same = std::ranges::find(next, attr.type, &EquipAttr::type);
      if (same != next.end()) attr.next = same->value;
    }
  }

  static void ShowAttr(const EquipAttr& attr, const Ref<Node>& row) {
    row->At("name_label")->setString(tr("loc_elite_equip_attribute_" + attr.type));
    // The values are already percentages: 7.5 becomes "7.50%".
    row->At("number_label")->setString(fmt::format("{:.2f}%", attr.value));
    row->At("next_label")->setString(attr.next ? fmt::format("{:.2f}%", *attr.next) : "");
  }

  void EliteArmyEquipUpgrade() {
    const Piece piece = GetPiece(pos_);
    // Checked again here, so a click on a locked or fully raised piece sends nothing.
    if (!piece.IsUnlocked() || !piece.next) return;
    Price price;
    if (piece.cost) price.items = {{piece.cost->id.value_or(0), piece.cost->count.value_or(0)}};
    const auto payment = Cover(price);
    if (!payment) return;
    // Redraws whichever piece is selected when the answer arrives, which may differ from the one
    // that was upgraded.
    const std::function<void()> show = WhileShown(this, [](auto& window) {
      window.UpdateEquips();
      window.UpdateEquipInfo();
    });
    RequestEliteArmyEquipUpgrade(pos_, [payment, show] {
      // Booked before the redraw, so that the owned numbers shown are those after the payment.
      payment->Book();
      show();
    });
  }

  int pos_ = 1;
  std::vector<EquipAttr> attrs_;
  Ref<GUIScrollSlider> attrList_;
};

const RegisterWindow<WindowEliteArmyEquip> kEliteEquip(kEliteEquipWindow);

}  // namespace
