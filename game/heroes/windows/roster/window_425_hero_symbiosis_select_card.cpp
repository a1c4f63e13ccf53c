/*
 * Lets the player pick one hero from those who can enter a symbiosis slot, and hands his id to the
 * caller's callback. Opening clears the old pick, gathers and sorts the candidates, and refreshes
 * the list; tapping a cell sets or clears the pick, and the confirm button passes it on. The
 * window sends no request itself. When nobody qualifies, the one cell closes this window and the
 * hero list and opens the recruitment instead.
 */
#include "game/heroes/windows/roster/window_425_hero_symbiosis_select_card.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/warnings.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/heroes/windows/roster/window_410_hero_list.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/ui/node.h"

namespace {

class WindowHeroSymbiosisSelectCard : public WindowBase {
 public:
  void InitUI() override {
    InitModal("confirm_window_select_hero.ani", Size{460, 266});
    root->At("title/title_label")->setString(tr("loc_hero_symbiosis_choose_hero"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_choose"));
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "queren") Confirm();
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    callback_ = ReadParam<SymbiosisPickParam>(param)->callback;
    // A pick left from an earlier opening could otherwise be confirmed without being among the
    // present candidates.
    curSelectHeroId_ = 0;
    FindHeroes();
    // The list is made at the first opening and kept. Its callbacks read the fields through this,
    // so later openings need no more than a refresh.
    if (!list_) {
      // Without candidates there is one cell, which leads to the recruitment.
      list_ = CreateList(
          root->At("slider"),
          {.count = [this] { return std::max(1, Count(heroList_)); },
           .file = "popup_consume_material_hero_small_card_item_line.ani",
           .heights = {58},
           .columns = 7,
           .cell = "card_anim",
           .show = [this](int i, const Ref<Node>& cell) { ShowCell(i, cell); },
           .click = [this](int i, const Ref<Node>&) { TapCell(i); }});
    }
    list_->refresh(true);
  }

 private:
  // Heroes who are neither in a slot nor on their way into one, and don't give level and stage themselves.
  void FindHeroes() {
    const auto& sources = GetHeroSymbiosisHeroIdList();
    heroList_.clear();
    std::ranges::copy_if(gHeroData.heroes, std::back_inserter(heroList_), [&](const Ref<HeroRecord>& hero) {
      // The request under way is looked up by its hero id, which keeps a hero from being offered
      // again before the server's answer has changed his record.
      return !hero->symbiosis && !Holds(sources, hero->heroId) &&
             !IsUnderWay(SymbiosisSlotUpRequest{.heroId = hero->heroId});
    });
    // Descending by quality, then star, level and model: a hero of quality 4 with 1 star comes
    // before one of quality 3 with 5 stars. A model without a config row counts as quality 0. Full
    // ties keep their order in gHeroData.
    std::ranges::stable_sort(heroList_, std::greater(), [](const Ref<HeroRecord>& hero) {
      const auto model = GetHeroCfgById(hero->modelId);
      return std::tuple(model ? model->intValue("quality") : 0, hero->star, hero->level, hero->modelId);
    });
  }

  void ShowCell(int index, const Ref<Node>& cell) {
    // The list still asks for cell 0 here, and heroList_ has no such element.
    if (heroList_.empty()) return ShowMaterialCell(cell, {});
    const Ref<HeroRecord>& hero = heroList_[index];
    ShowMaterialCell(cell, hero, hero->heroId == curSelectHeroId_ ? "ordinary_select" : "ordinary");
  }

  void TapCell(int index) {
    if (heroList_.empty()) {
      GoBack();
      WindowManager.GetCurrentWindowManager().CloseWindow(HeroListParam::kWindow);
      OpenWindow(HeroesRecruitParam{});
      return;
    }
    const std::int64_t heroId = heroList_[index]->heroId;
    // A second tap on the same hero takes the pick back. The refresh then redraws both the old and
    // the new cell.
    curSelectHeroId_ = heroId == curSelectHeroId_ ? 0 : heroId;
    list_->refresh();
  }

  void Confirm() {
    // Without a pick the window stays open; id 0 never reaches the callback.
    if (curSelectHeroId_ == 0) return Warn("请先选择指挥官");
    CloseAfter([this] {
      if (callback_) callback_(curSelectHeroId_);
    });
  }

  std::function<void(std::int64_t heroId)> callback_;
  std::vector<Ref<HeroRecord>> heroList_;
  std::int64_t curSelectHeroId_ = 0;  // 0: none
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroSymbiosisSelectCard> kSelectCard(SymbiosisPickParam::kWindow);

}  // namespace
