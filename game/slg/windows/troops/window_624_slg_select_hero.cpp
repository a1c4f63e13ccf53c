/*
 * Lets the player pick up to a given number of heroes and hands their IDs to the caller's
 * callback. Opening the window reduces his heroes to one card per model in cards_ and restores the
 * earlier choice in selected_. Taps change selected_ and repaint, and confirming reads it back in
 * the order of the cards. Closing without confirming calls nothing.
 */
#include "game/slg/windows/troops/window_624_slg_select_hero.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "game/common/controls/list.h"
#include "game/common/descending.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

class WindowSLGSelectHero : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_consume_material_hero.ani", Size{460, 266});
    root->At("empty_label")->setString(tr("loc_slg_map_formation_desc_5"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_button_confirm"));
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(cards_); },
         .file = "popup_consume_material_hero_small_card_item_line.ani",
         .heights = {58},
         .columns = 7,
         .cell = "card_anim",
         .show = [this](int i, const Ref<Node>& card) { ShowCard(i, card); },
         .click = [this](int i, const Ref<Node>&) { TapCard(i); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") ConfrimCard();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    param_ = *ReadParam<SLGHeroPickParam>(param);
    PrePareCardData();
    // Depends on the cards prepared just above; without any hero to offer, the window shows its
    // empty look.
    root->setSkin(cards_.empty() ? "empty" : "btn1");
    root->At("title/title_label")
        ->setString(tr(param_.isMainHero ? "loc_slg_map_select_hero_1" : "loc_slg_map_select_hero_2"));
    list_->refresh(true);
    UpdateSelectCardNum();
  }

 private:
  struct Card {
    Ref<HeroRecord> hero;
    std::int64_t quality = 0, fight = 0;
  };

  // ---- The offered heroes ----

  static Card MakeCard(const Ref<HeroRecord>& hero) {
    const auto model = GetHeroCfgById(hero->modelId);
    // A hero without a config row keeps quality and fight at 0, so he sorts behind the known ones.
    if (!model) return {hero};
    return {hero, model->intValue("quality"), GetHeroFight(hero)};
  }

  void PrePareCardData() {
    std::map<std::int64_t, Card> best;  // by model
    for (const auto& hero : gHeroData.heroes) {
      // An excluded model is passed over, except for a hero who was himself chosen before;
      // otherwise the player couldn't deselect him.
      if (Holds(param_.excludeHeroModelIds, hero->modelId) && !Holds(param_.selectCards, hero->heroId)) continue;
      const Card card = MakeCard(hero);
      const auto [held, isNew] = best.try_emplace(hero->modelId, card);
      const Card& other = held->second;
      // Stars decide first and fight only breaks a tie: 5 stars with 900 beat 4 stars with 2000.
      // On a full tie the hero met first stays.
      if (!isNew && std::tie(hero->star, card.fight) > std::tie(other.hero->star, other.fight)) held->second = card;
    }
    cards_.clear();
    selected_.clear();
    for (const auto& [modelId, card] : best) {
      cards_.push_back(card);
      // An earlier choice is restored if its hero is the one offered for the model, so selected_
      // holds just heroes who have a card.
      if (Holds(param_.selectCards, card.hero->heroId)) selected_.push_back(card.hero->heroId);
    }
    std::ranges::stable_sort(cards_, {}, [](const Card& card) {  // equal ones stay in the order of their models
      return std::tuple(Descending(card.quality), Descending(card.hero->star), Descending(card.fight));
    });
  }

  void ShowCard(int index, const Ref<Node>& card) const {
    const HeroRecord& hero = *cards_[index].hero;
    ShowHeroHeadIcon(card, DescribeHero(hero, Holds(selected_, hero.heroId) ? "ordinary_select" : "ordinary"));
  }

  // ---- The choice ----

  void UpdateSelectCardNum() {
    root->At("number_label")
        ->setString(tr("loc_hero_selected") + ToText(Count(selected_)) + "/" + ToText(param_.selectHeroNum));
  }

  // A second tap deselects. When the limit is reached, a main hero's window drops the whole choice
  // for the new hero, while the other warns and changes nothing. With a limit of 1, tapping A and
  // then B leaves B in the first and A in the second.
  void TapCard(int index) {
    const std::int64_t heroId = cards_[index].hero->heroId;
    bool isReplaced = false;
    if (Holds(selected_, heroId)) {
      std::erase(selected_, heroId);
    } else if (Count(selected_) < param_.selectHeroNum) {
      selected_.push_back(heroId);
    } else if (param_.isMainHero) {
      selected_ = {heroId};
      isReplaced = true;
    } else {
      WarnKey("loc_slg_map_formation_desc_6");
      return;
    }
    list_->refresh(isReplaced);
    UpdateSelectCardNum();
  }

  // The IDs follow the order of the cards, not that of the taps. Confirming with nothing selected
  // passes an empty list.
  void ConfrimCard() {
    std::vector<std::int64_t> heroIds;
    for (const Card& card : cards_) {
      if (Holds(selected_, card.hero->heroId)) heroIds.push_back(card.hero->heroId);
    }
    // Captures copies instead of this, so the callback doesn't rely on the window's members while
    // it closes.
    CloseAfter([callback = param_.callback, heroIds] {
      if (callback) callback(heroIds);
    });
  }

  SLGHeroPickParam param_;
  std::vector<Card> cards_;
  std::vector<std::int64_t> selected_;  // by hero ID
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowSLGSelectHero> kSelectHero(SLGHeroPickParam::kWindow);

}  // namespace
