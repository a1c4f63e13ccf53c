/*
 * Shows the heroes of one troop who are being healed, with the time left, and lets the player
 * finish the healing for diamonds or medical kits. Show takes over a troop and fixes the list and
 * the total time; OnUpdate then recomputes the rest and the price each second. The buttons pay the
 * price last stored in cost_. The window closes when no time is left or when the healing request
 * is answered.
 */
#include "game/slg/windows/troops/window_626_slg_healing.h"

#include <algorithm>
#include <string>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/common/utils.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/icons/cost_text.h"
#include "game/icons/hero_icons.h"
#include "game/items/items.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/heal_cost.h"
#include "game/slg/slg_records.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"

namespace {

std::int64_t GetRestSeconds(const SLGTreatingHero& hero) {
  // Never below 0, so a hero who is done doesn't reduce the sum of the others: an end at 1000
  // gives 60 at second 940 and 0 at 1010.
  return std::max<std::int64_t>(hero.GetHealing().EndSecond() - ServerSeconds(), 0);
}

class WindowSLGHealing : public WindowBase {
 public:
  void InitUI() override {
    InitModal("slg_popup_troop_healing.ani", Size{366, 248});
    root->setSkin("treatment");
    root->At("slider_buy")->setVisible(false);
    root->At("slider_treatment")->setVisible(true);
    root->At("title/title_label")->setString(tr("loc_slg_heal_desc_1"));
    root->At("desc_label1")->setString(tr("loc_slg_heal_desc_2"));
    root->At("desc_label2")->setString(tr("loc_slg_heal_desc_3"));
    list_ = CreateList(
        root->At("slider_treatment"),
        {.count = [this] { return Count(heroIds_); },
         .file = "popup_consume_material_hero_small_card_item.ani",
         .show = [this](int index, const Ref<Node>& icon) { ShowHero(heroIds_[index], icon); },
         .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() != "btn") return;
      if (button->buttonID() == "1") UseDiamondRecover();
      if (button->buttonID() == "2") UseItemRecover();
    });
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    Show(ReadParam<SLGTroopHealParam>(param)->troop);
  }

  bool OnDoEvent(const Event& event) override {
    const bool isHealed = event.GetEvent() == EVENT_TYPE::e_event_type_slg_team_healing_success;
    // The record is fetched anew by its ID, as troop_ may be the one from before the healing. If
    // the troop can't be found, the window stays as it is.
    if (const auto troop = isHealed && troop_ ? GetSLGTroopById(troop_->troopId) : Ref<SLGTroopData>()) Show(troop);
    return true;
  }

 private:
  void Show(const Ref<SLGTroopData>& troop) {
    troop_ = troop;
    heroIds_.clear();
    total_ = 0;
    // A last repaint at 0 lies far in the past, so the OnUpdate at the end of Show paints without
    // waiting a second.
    rest_ = shownAt_ = 0;
    if (!troop_ || !troop_->treating) return GoBack();
    for (const auto& [slot, hero] : troop_->treating->heroes) {
      // Heroes who are already done stay out of both the list and the total, so the bar starts
      // from those still being healed.
      if (GetRestSeconds(hero) == 0) continue;
      total_ += static_cast<double>(hero.duration);
      heroIds_.push_back(GetHeroIn(slot));
    }
    list_->refresh();
    OnUpdate();
  }

  // The treatment knows just the slot, and the troop's form tells who stands there. The result is
  // 0 without a form or when the slot isn't in it.
  std::int64_t GetHeroIn(int slot) const {
    if (!troop_->form) return 0;
    const auto found = troop_->form->heroOrElite.find(slot);
    return found == troop_->form->heroOrElite.end() ? 0 : found->second.id;
  }

  static void ShowHero(std::int64_t heroId, const Ref<Node>& icon) {
    if (const auto hero = GetHeroDataByHeroId(heroId)) ShowHeroHeadIcon(icon, DescribeHero(*hero));
  }

  // Once a second.
  void OnUpdate() {
    if (!troop_ || !troop_->treating || SecondsSince(shownAt_) < 1) return;
    shownAt_ = ServerSeconds();
    rest_ = 0;
    for (const auto& [slot, hero] : troop_->treating->heroes) rest_ += GetRestSeconds(hero);
    // Closes before painting, so the player sees no finished bar with a price for nothing.
    if (rest_ <= 0) return GoBack();
    // The total stays fixed while the rest shrinks. Two heroes of 600 and 300 seconds with 400 and
    // 200 left make 300 of 900, a third of the bar.
    ShowBar(root->At("progress_bar"), 280, GetShare(total_ - static_cast<double>(rest_), total_));
    root->At("time_label")->setString(timeutils::FormatTimePeriod2(rest_));
    // Kept in a field so that a click pays the amount that was painted last.
    cost_ = GetSLGHealCost(static_cast<double>(rest_));
    // Each text starts with the brace that closes the icon's tag opened before it, then sets white
    // if the player has enough or red if not.
    const auto colour = [](bool isEnough) { return isEnough ? "}{C=#FFFFFF} " : "}{C=#FF6D5A} "; };
    SetButtonText(
        ButtonAt(root, "btn", "1"),
        "{T=" + GetResourcesIconPathByIdx(RESOURCE_CODE::DIAMOND) +
            colour(DataPlayer.IsEnoughtDiamond(static_cast<double>(cost_.diamonds))) + ToText(cost_.diamonds));
    SetButtonText(
        ButtonAt(root, "btn", "2"),
        std::string("{T=rich/btn_consume_11_medkit.png") + colour(HasMedicalKits()) + ToText(cost_.medicalKits));
  }

  bool HasMedicalKits() const { return GetItemNum(kMedicalKit) >= cost_.medicalKits; }

  void UseDiamondRecover() { Heal(true, cost_.diamonds); }

  void UseItemRecover() {
    // Checked again at the click, since the number of kits may have changed after the button was
    // painted.
    if (!HasMedicalKits()) return WarnKey("loc_slg_heal_desc_4");
    Heal(false, cost_.medicalKits);
  }

  // Sends one request for the whole troop rather than for a single hero. The window closes when
  // the reply comes, provided that it is still open.
  void Heal(bool isDiamond, std::int64_t count) {
    constexpr int kWholeTroop = 0;
    HealSLGTroop({.diamond = isDiamond, .troopId = troop_->troopId, .bid = kWholeTroop, .count = count},
                 WhileOpen([this] { GoBack(); }));
  }

  Ref<SLGTroopData> troop_;            // as it was at the opening, or at the last healing
  std::vector<std::int64_t> heroIds_;  // who are being healed
  // Counts the full duration of each listed hero, including the part that had passed before the
  // opening.
  double total_ = 0;                   // seconds of all of them
  std::int64_t rest_ = 0;              // those still to come
  std::int64_t shownAt_ = 0;
  SLGHealCost cost_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGHealing> kSLGHealing(SLGTroopHealParam::kWindow);

}  // namespace
