/*
 * Lets the player mark heroes as composition material in a modal grid and hands the chosen ids
 * back through a callback. OnOpenWindow takes over the earlier picks, drops those that are no
 * longer eligible and fills the grid. Taps and the quick select then change selectCards_, and both
 * the cells and the counter have to be redrawn after each change, as neither watches it. The
 * opener hears of the picks only through Confirm; the close button leaves without calling it.
 */
#include "game/heroes/windows/roster/window_416_hero_compose_select_card.h"

#include <algorithm>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/heroes/windows/roster/compose_materials.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/icons/hero_icons.h"
#include "host/enums.h"
#include "host/ui/node.h"

namespace {

class WindowHeroComposeSelectCard : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_consume_material_hero.ani", Size{460, 266});
    root->At("title/title_label")->setString(tr("loc_hero_add_material_star"));
    SetButtonText(ButtonAt(root, "tianjia"), tr("loc_hero_quick_select"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_confirm"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "tianjia") AutoAddCard();
      if (type == "queren") Confirm();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    const ComposePickParam opened = *ReadParam<ComposePickParam>(param);
    callback_ = opened.callback;
    root->setSkin("btn2");
    PrePareCardData(opened.selectCards);
    UpdateCardList(false);
    UpdateSelectCardNum();
  }

 private:
  // Earlier picks that can still be material are kept.
  void PrePareCardData(const HeroIds& oldSelectCards) {
    // The materials have to be read first, because the filter below tests the old picks against
    // them. Old picks 11, 12, 13 with only 11 and 13 in the materials become 11, 13, in the same
    // order.
    materials_ = GetComposeHeroes();
    selectCards_ = oldSelectCards;
    std::erase_if(selectCards_, [this](std::int64_t heroId) {
      return std::ranges::find(materials_.heroes, heroId, &HeroRecord::heroId) == materials_.heroes.end();
    });
  }

  // After the last hero, a cell leads to the recruitment.
  void UpdateCardList(bool isKeepPosition) {
    if (!list_) {
      // Created once; the callbacks read materials_ at each call, so a later opening needs only a
      // refresh. The count is one more than the heroes: with 9 heroes, index 9 is the extra cell.
      list_ = CreateList(
          root->At("slider"),
          {.count = [this] { return Count(materials_.heroes) + 1; },
           .file = "popup_consume_material_hero_small_card_item_line.ani",
           .heights = {58},
           .columns = 7,
           .cell = "card_anim",
           .show = [this](int i, const Ref<Node>& cell) { ShowCell(i, cell); },
           .click = [this](int i, const Ref<Node>&) { TapCell(i); }});
    }
    // The list's flag is the reverse of this one: a tap keeps the scroll position, while an
    // opening or a quick select starts again from the top.
    list_->refresh(!isKeepPosition);
  }

  void UpdateSelectCardNum() {
    root->At("number_label")
        ->setString(tr("loc_hero_selected") + ToText(selectCards_.size()) + "/" + ToText(Compose_Material_MAX));
  }

  bool IsPicked(std::int64_t heroId) const { return Holds(selectCards_, heroId); }

  void ShowCell(int index, const Ref<Node>& cell) {
    // The extra cell has no hero behind it, so this test must come before the heroes are indexed.
    // TapCell does the same.
    if (index >= Count(materials_.heroes)) return ShowMaterialCell(cell, {});
    const Ref<HeroRecord>& hero = materials_.heroes[index];
    ShowMaterialCell(cell, hero, IsPicked(hero->heroId) ? "ordinary_select" : "ordinary");
  }

  void TapCell(int index) {
    if (index >= Count(materials_.heroes)) return GotoRecruit();
    const std::int64_t heroId = materials_.heroes[index]->heroId;
    // Unpicking comes before the checks on quality and number, so a full selection can still be
    // reduced.
    if (IsPicked(heroId)) {
      std::erase(selectCards_, heroId);
    } else {
      // The first pick sets the quality for later taps. Once the selection is empty again, a hero
      // of another quality can start it.
      if (!selectCards_.empty() && GetComposeQuality(selectCards_.front()) != GetComposeQuality(heroId)) {
        return WarnKey("loc_hero_compose_select_same_quality_tips");
      }
      if (Count(selectCards_) >= Compose_Material_MAX) return WarnKey("loc_hero_compose_full_tips");
      selectCards_.push_back(heroId);
    }
    UpdateCardList(true);
    UpdateSelectCardNum();
  }

  void AutoAddCard() {
    if (!AutoAddComposeHeroes(materials_, selectCards_)) return;
    UpdateCardList(false);
    UpdateSelectCardNum();
  }

  void Confirm() {
    CloseAfter([this] {
      // An empty std::function throws when called, hence the test.
      if (callback_) callback_(selectCards_);
    });
  }

  void GotoRecruit() {
    // Leaves without calling callback_, so the picks are dropped. The detail and list windows are
    // closed as well before the recruitment opens.
    GoBack();
    for (const int window : {HeroDetailParam::kWindow, HeroListParam::kWindow})
      WindowManager.GetCurrentWindowManager().CloseWindow(window);
    OpenWindow(HeroesRecruitParam{});
  }

  std::function<void(const HeroIds&)> callback_;
  ComposeHeroes materials_;  // as of the opening
  HeroIds selectCards_;      // in the order of picking
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroComposeSelectCard> kSelectCard(ComposePickParam::kWindow);

}  // namespace
