// What a hero wears in his six slots, and all pieces that he could wear.
#include <algorithm>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/controls/pull_down.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/warnings.h"
#include "game/equip/data_equip.h"
#include "game/guide/jump_func.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_attributes.h"
#include "game/heroes/windows/detail/hero_detail.h"
#include "game/icons/equip_icons.h"
#include "game/tips/equip_attr_tips.h"
#include "game/tips/equip_sort_tips.h"
#include "game/tips/equip_tips.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Indexed directly by the resonance level, so the level must lie between 0 and 6, and a new level
// needs an entry here.
constexpr const char* kResonances[] = {"initial", "green", "blue", "purple", "orange", "red", "gold"};

struct ListedEquip {
  Ref<HeroEquipRecord> data;
  bool isFirst = false;     // worn in the selected slot
  bool isSameHero = false;  // worn in another of his
};

// curEquipIdx_ and equipSortIdx_ steer everything: UpdateMiddle draws the slots, and UpdateRight
// rebuilds equipList_ and idleNum_ from them. A change of slot needs both methods, a change of
// filter just the right side.
class EquipTab : public HeroDetailTab {
 public:
  explicit EquipTab(WindowHeroDetail& window) : HeroDetailTab(window) {
    // The callbacks read equipList_ by index whenever a cell is drawn or tapped, so the list must
    // be refreshed after each rebuild, as UpdateRight does.
    list_ = CreateList(
        At("slider_equip"),
        {.count = [this] { return Count(equipList_); },
         .file = "ui_specifics_right_equip_4line_left.ani",
         .heights = {52},
         .columns = 4,
         .cell = "prop_equip_anim",
         .show = [this](int i, const Ref<Node>& cell) { ShowPiece(i, cell); },
         .click = [this](int i, const Ref<Node>& cell) { TapPiece(i, cell); }});
  }

  void OnOpenWindow() override { curEquipIdx_ = equipSortIdx_ = 1; }

  void UpdateMiddle() override {
    SetButtonText(ButtonAt(window.root, "jiacheng"), tr("loc_hero_equipment_total"));
    for (int slot = 1; slot <= kHeroEquipSlots; ++slot) {
      const Ref<Node> node = GetSlot(slot);
      const std::int64_t worn = GetWorn(slot);
      node->At("select_anim")->setVisible(slot == curEquipIdx_);
      node->setSkin(worn > 0 ? "ordinary" : "empty");
      // The skin above follows the ID alone, while icon and level need the record. An ID without a
      // record leaves the slot marked as filled, but with no icon and an empty level.
      const auto equip = GetEquipDataById(worn);
      node->At("equip_anim")->setVisible(static_cast<bool>(equip));
      node->At("lv_label")->setString(equip ? "Lv." + ToText(equip->lvl) : "");
      if (!equip) continue;
      ShowEquipIcon2(node->At("equip_anim"), DescribeEquip(*equip));
    }
    SetButtonLook(ButtonAt(window.root, "resonate"), kResonances[GetHeroEquipResonanceLevel(window.heroData)]);
  }

  void UpdateRight(bool isKeepPosition) override {
    // Comes first: the list reads equipList_, and both buttons below depend on idleNum_.
    SortEquipData();
    list_->refresh(!isKeepPosition);
    ShowPullDownChoice(window.root, GetEquipSortName(equipSortIdx_));
    const Ref<Node> off = ButtonAt(window.root, "equip", "1"), on = ButtonAt(window.root, "equip", "2");
    ShowButton(off, idleNum_ > 0 || IsWearing());
    SetButtonText(off, tr("loc_hero_equipment_quick_take_off"));
    // One button with two uses. OnClick decides by the same idleNum_, so text and action stay
    // together.
    SetButtonText(on, tr(idleNum_ > 0 ? "loc_hero_equipment_quick_take_on" : "loc_elite_comp_source_route"));
  }

  void OnClick(const Ref<Node>& button) override {
    const std::string& type = button->buttonType();
    const int number = GetButtonNumber(*button);
    if (type == "zhuangbei" && number >= 1 && number <= kHeroEquipSlots) SelectSlot(number);
    if (type == "jiacheng") {
      ShowHeroEquipTotalAttrTips(
          {.parent = button, .heroData = window.heroData, .anchorPoint = Point{0.5, 1}, .offsetPos = {44, 4}});
    }
    if (type == "resonate") {
      ShowEquipResonanceTips({.parent = button, .heroData = window.heroData, .offsetPos = {0, 16}});
    }
    if (type == "dropdown") {
      ShowEquipSortTips(At("align"), window.WhileOpen([this](int sortIdx) { ChangeSort(sortIdx); }));
    }
    if (type == "equip" && number == 1) HeroEquipAutoOff();
    if (type == "equip" && number == 2) {
      if (idleNum_ > 0) {
        HeroEquipAutoOn();
      } else {
        OpenSourceJumpView(SourceCfgType::item, kEquipParts);
      }
    }
  }

 private:
  Ref<Node> GetSlot(int slot) const { return FaceAt(window.root, "zhuangbei", slot); }
  // The ID of the piece in a slot; 0 without one.
  std::int64_t GetWorn(int slot) const {
    if (!window.heroData) return 0;
    return FindRecord(window.heroData->equips, slot);
  }
  bool IsWearing() const {
    for (int slot = 1; slot <= kHeroEquipSlots; ++slot) {
      if (GetWorn(slot) > 0) return true;
    }
    return false;
  }

  // The tip stands left of a piece in the list.
  EquipTipParam GetTip(const Ref<Node>& parent, const Ref<HeroEquipRecord>& equip, const char* operatorType) const {
    return {.parent = parent,
            .equipData = equip,
            .operatorType = operatorType,
            .heroId = window.heroId,
            .slot = curEquipIdx_,
            .anchorPoint = Point{1, 1},
            .offsetPos = {-4, 10}};
  }

  // The slot is set before anything is drawn, because the frame, the order of the list and the tip
  // all depend on it.
  void SelectSlot(int slot) {
    curEquipIdx_ = slot;
    UpdateMiddle();
    window.UpdateRight();
    EquipTipParam tip = GetTip(GetSlot(slot), GetEquipDataById(GetWorn(slot)), "off");
    tip.anchorPoint = Point{0, 1};
    tip.offsetPos = {40, 20};
    ShowEquipTips(tip);  // nothing opens without a piece
  }

  // ---- The list ----

  void SortEquipData() {
    equipList_.clear();
    // Counts the idle pieces that pass the filter, not all that the player owns, so a narrow
    // filter can turn the button into the way to the sources.
    idleNum_ = 0;
    const std::int64_t selected = GetWorn(curEquipIdx_);
    for (const auto& equip : gEquipData.equips) {
      const auto row = TD.getTable("ct_hero_equipment").row(equip->cfgId);
      if (!row || !PassesEquipSort(*row, equipSortIdx_)) continue;
      // A heroId of 0 means that nobody wears the piece; the first test keeps such pieces from
      // matching a window whose own heroId is 0.
      const bool isHis = equip->heroId != 0 && equip->heroId == window.heroId;
      const bool isFirst = isHis && equip->id == selected;
      equipList_.push_back({equip, isFirst, isHis && !isFirst});
      if (equip->heroId == 0) ++idleNum_;
    }
    // False sorts before true, so the negated flags put the piece of the selected slot first, then
    // the hero's others, then idle ones, then those of other heroes. Within a group the minus
    // signs put high levels and scores first: idle pieces of level 10 and 8 come in that order,
    // and both before a level 20 piece that another hero wears. Full ties keep their order in
    // gEquipData.
    std::ranges::stable_sort(equipList_, std::less(), [](const ListedEquip& entry) {
      const HeroEquipRecord& equip = *entry.data;
      return std::tuple(!entry.isFirst, !entry.isSameHero, equip.heroId != 0, -equip.lvl, -equip.score, equip.cfgId);
    });
  }

  void ShowPiece(int index, const Ref<Node>& cell) const {
    EquipIconParam icon = DescribeEquip(*equipList_[index].data);
    icon.heroId = equipList_[index].data->heroId;
    ShowEquipIcon(cell, icon);
  }

  void TapPiece(int index, const Ref<Node>& cell) {
    const auto& equip = equipList_[index].data;
    const std::int64_t worn = GetWorn(curEquipIdx_);
    // The piece in the selected slot can just be taken off. Any other is offered for wearing,
    // beside the current piece if there is one.
    if (equip->id == worn) return ShowEquipTips(GetTip(cell, equip, "off"));
    EquipTipParam tip = GetTip(cell, equip, "on");
    tip.compareEquipData = GetEquipDataById(worn);
    if (tip.compareEquipData) {
      ShowEquipCompareTips(tip);
    } else {
      ShowEquipTips(tip);
    }
  }

  void ChangeSort(int sortIdx) {
    if (sortIdx == equipSortIdx_) return;
    equipSortIdx_ = sortIdx;
    window.UpdateRight();
  }

  // ---- All slots at once ----

  // Fills the empty slots with the best pieces that nobody wears.
  void HeroEquipAutoOn() {
    EquipWearChange change;
    auto next = equipList_.begin();
    bool isFull = true;
    for (int slot = 1; slot <= kHeroEquipSlots; ++slot) {
      if (GetWorn(slot) > 0) continue;
      isFull = false;
      next = std::find_if(next, equipList_.end(), [](const auto& entry) { return entry.data->heroId == 0; });
      if (next == equipList_.end()) break;
      // The pair holds the piece that leaves the slot and the one that comes, with 0 for none;
      // HeroEquipAutoOff fills it the other way round.
      change[slot] = {0, next->data->id};
      ++next;
    }
    // Tested before the empty change, since full slots leave the change empty too and would get
    // the wrong warning.
    if (isFull) return WarnKey("loc_hero_equipment_full_tips");
    if (change.empty()) return WarnKey("loc_hero_equipment_none_to_wear_tips");
    Wear(change);
  }

  void HeroEquipAutoOff() {
    EquipWearChange change;
    for (int slot = 1; slot <= kHeroEquipSlots; ++slot) {
      if (GetWorn(slot) > 0) change[slot] = {GetWorn(slot), 0};
    }
    if (change.empty()) return WarnKey("loc_hero_equipment_none_to_take_off_tips");
    Wear(change);
  }

  void Wear(const EquipWearChange& change) { RequestEquipWear(window.heroId, change); }

  int curEquipIdx_ = 1, equipSortIdx_ = 1;  // the selected slot, and the filter
  std::vector<ListedEquip> equipList_;
  int idleNum_ = 0;  // listed ones that nobody wears
  Ref<GUIScrollSlider> list_;
};

}  // namespace

std::unique_ptr<HeroDetailTab> CreateEquipTab(WindowHeroDetail& window) { return std::make_unique<EquipTab>(window); }
