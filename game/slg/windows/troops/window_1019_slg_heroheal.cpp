/*
 * Counts down the treatment of a troop's wounded heroes and lets the player pay to end the first
 * one's at once. The window works on its own copy of the heroes, taken when it opens. OnUpdate
 * keeps that copy current: it drops those whose time has run out, rewrites the countdowns, prices
 * the rest of the first hero's treatment and closes the window when the last one goes. A
 * successful healing refreshes the copy from the troop's record and then takes the same path. The
 * price on the buttons is the one sent with the order.
 */
#include "game/slg/windows/troops/window_1019_slg_heroheal.h"

#include <string>

#include "game/common/controls/list.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/server_timing.h"
#include "game/common/timeutils.h"
#include "game/heroes/data_hero.h"
#include "game/icons/cost_text.h"
#include "game/icons/hero_icons.h"
#include "game/items/items.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/heal_cost.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"

namespace {

// Measured against the server's clock, and zero or less once the treatment is over. With 1500 ms
// to go it gives 1.5.
double GetRestSeconds(const SLGHealEntry& hero) {
  return static_cast<double>(hero.GetHealing().EndMillisecond() - ServerMilliseconds()) / 1000;
}

class WindowSLGHeroHeal : public WindowBase {
 public:
  void InitUI() override {
    InitScreen("confirm_window_hero_healing.ani");
    root->At("title/title_label")->setString(tr("loc_troops_setting_heal_hero_all_tital"));
    root->At("tips_label")->setString(tr("loc_troops_setting_hero_hurt"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "zuanshi") Heal(true, cost_.diamonds);
      if (type == "yiliaobao") Heal(false, cost_.medicalKits);
    });
    callbackOnUpdate = [this](double) { OnUpdate(); };
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const auto opened = ReadParam<SLGHeroHealParam>(param);
    heroes_ = opened->treatingHeroes;
    troopId_ = opened->troopId;
    // Cleared so that the price of the last opening isn't drawn again. Draw has to paint the costs
    // once, because OnUpdate repaints them only when they differ from cost_.
    cost_ = {};
    Draw();
    OnUpdate();
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_hero_wound_refresh) Draw();
    if (event.GetEvent() == EVENT_TYPE::e_event_type_slg_team_healing_success) DropHealed();
    return true;
  }

 private:
  void Draw() {
    ShowCards();
    ShowCosts();
  }

  // ---- The heroes: one or two stand in the area, more of them scroll ----

  void ShowCards() {
    // Both layouts are torn down first, since the number of heroes decides which one is built.
    // This must run whenever heroes_ changes size: GetCard uses a hero's place in heroes_ as the
    // index into cards_.
    constexpr double kCardWidth = 113;
    const Ref<Node> area = root->At("hero_area");
    if (list_) list_->removeFromParent();
    for (const Ref<Node>& card : cards_) card->removeFromParent();
    cards_.clear();
    list_ = nullptr;
    const int count = Count(heroes_);
    if (count > 2) {
      list_ = CreateList(
          area, {.count = [this] { return Count(heroes_); },
                 .file = "popup_consume_material_hero_card_item.ani",
                 .heights = {kCardWidth},
                 .show = [this](int i, const Ref<Node>& card) { ShowHero(heroes_[i], card); },
                 .direction = GUI_SCROLL_DIRECTION::SCROLL_DIRECTION_RIGHT});
      list_->refresh(true);
      return;
    }
    const Size size = area->getContentSize();
    for (int i = 0; i < count; ++i) {
      const Ref<Node> card = Node::createNodeFromFile("popup_consume_material_hero_card_item.ani");
      // Centres each card in an equal share of the width: a single one stands at 1/2, two stand at
      // 1/4 and 3/4.
      card->setPosition(size.width * (2 * i + 1) / (2 * count), size.height / 2);
      area->addChild(card);
      ShowHero(heroes_[i], card);
      cards_.push_back(card);
    }
  }

  static void ShowHero(const SLGHealEntry& entry, const Ref<Node>& card) {
    const auto hero = GetHeroDataByHeroId(entry.id);
    card->setVisible(static_cast<bool>(hero));
    if (!hero) return;
    HeroIconParam icon = DescribeHero(*hero, "healing");
    icon.stage = hero->stage;
    ShowHeroCardIcon(card, icon);
  }

  Ref<Node> GetCard(int index) const { return list_ ? list_->GetItem(index) : cards_[index]; }

  // ---- The time ----

  void OnUpdate() {
    if (heroes_.empty()) return;
    // The finished ones go first, so that the countdowns below stay above zero and front() is a
    // hero still in treatment. When none is left there is nothing to price, hence the early
    // return.
    if (std::erase_if(heroes_, [](const SLGHealEntry& hero) { return GetRestSeconds(hero) <= 0; }) > 0) {
      if (heroes_.empty()) return GoBack();
      ShowCards();
    }
    for (int i = 0; i < Count(heroes_); ++i) {
      const Ref<Node> card = GetCard(i);
      if (!card) continue;
      card->At("healing_label2")
          ->setString(timeutils::FormatTimePeriod2(static_cast<std::int64_t>(GetRestSeconds(heroes_[i]))));
    }
    const SLGHealCost cost = GetSLGHealCost(GetRestSeconds(heroes_.front()));
    if (cost.diamonds == cost_.diamonds && cost.medicalKits == cost_.medicalKits) return;
    cost_ = cost;
    ShowCosts();
  }

  // Somebody was healed, perhaps from another window.
  void DropHealed() {
    const auto troop = GetSLGTroopById(troopId_);
    if (!troop) return;
    const SLGTreating treating = troop->treating.value_or(SLGTreating());
    // The reference is to the base part of SLGHealEntry, so the assignment replaces the treatment
    // and leaves the hero's id, which the cards need. A hero no longer among the troop's
    // treatments gets a record with nothing but its bid, and OnUpdate then judges it by its end
    // time.
    for (SLGTreatingHero& hero : heroes_) {
      const auto treated = treating.heroes.find(hero.bid);
      hero = treated == treating.heroes.end() ? SLGTreatingHero{.bid = hero.bid} : treated->second;
    }
    OnUpdate();
  }

  // ---- Paying ----

  void ShowCosts() {
    const auto colour = [](bool isEnough) { return isEnough ? "{C=#ffffff}" : "{C=#ec5555}"; };
    SetButtonText(
        ButtonAt(root, "zuanshi"),
        "{T=" + GetResourcesIconPathByIdx(RESOURCE_CODE::DIAMOND) + "}" +
            colour(DataPlayer.IsEnoughtDiamond(static_cast<double>(cost_.diamonds))) + ToText(cost_.diamonds));
    SetButtonText(ButtonAt(root, "yiliaobao"),
                  std::string("{T=rich/btn_consume_11_medkit.png}") +
                      colour(GetItemNum(kMedicalKit) >= cost_.medicalKits) + ToText(cost_.medicalKits));
  }

  void Heal(bool isDiamond, std::int64_t count) {
    if (heroes_.empty()) return GoBack();  // nobody is wounded any more
    // The bid and the count must belong to the same hero: cost_ is worked out from the first one's
    // remaining time.
    HealSLGTroop({.diamond = isDiamond, .troopId = troopId_, .bid = heroes_.front().bid, .count = count},
                 WhileOpen([this] { GoBack(); }));
  }

  std::vector<SLGHealEntry> heroes_;
  int troopId_ = 0;
  SLGHealCost cost_;
  std::vector<Ref<Node>> cards_;
  Ref<GUIScrollSlider> list_;  // in place of the cards
};

const RegisterWindow<WindowSLGHeroHeal> kHeroHeal(SLGHeroHealParam::kWindow);

}  // namespace
