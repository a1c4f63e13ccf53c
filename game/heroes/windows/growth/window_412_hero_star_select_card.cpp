/*
 * Lets the player choose heroes, and in some cases an item, as material for a hero, up to a
 * required number. Opening copies the parameters, lists the fitting heroes with the reason that
 * bars each one, and restores the earlier choice. Taps and the quick selection change
 * selectItemNum and selectCards_, and Show then redraws the cells and the counter from them. The
 * choice reaches the caller through the callback of the confirm button; the close button leaves
 * without it.
 */
#include "game/heroes/windows/growth/window_412_hero_star_select_card.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "game/common/controls/list.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/register_window.h"
#include "game/common/texture_pool.h"
#include "game/common/warnings.h"
#include "game/guide/jump_func.h"
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/icons/hero_icons.h"
#include "game/icons/hero_parts.h"
#include "game/items/items.h"
#include "game/player/config_models.h"
#include "game/slg/data_slg.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// Why an owned hero can't serve as material.
enum class Hero_Disabled_Type { None, lock, symbiosis, heroCamp, heroArena, slg };

// The first match wins, so a locked hero who is also in symbiosis counts as locked. The reason
// that is shown and the corner mark both follow from this order.
Hero_Disabled_Type GetDisabledType(const HeroRecord& hero) {
  if (hero.isLock) return Hero_Disabled_Type::lock;
  if (hero.symbiosis) return Hero_Disabled_Type::symbiosis;
  if (CheckHeroIsGarrisonInCamp(hero.heroId) != CAMP_GARRISON::NONE) return Hero_Disabled_Type::heroCamp;
  if (HeroIsOnHeroArenaDefend(hero.heroId)) return Hero_Disabled_Type::heroArena;
  if (HeroIsInSLGTroop(hero.heroId)) return Hero_Disabled_Type::slg;
  return Hero_Disabled_Type::None;
}

// The three kinds of deployment share one sentence, into which the translated name of the place is
// put.
std::string GetReason(Hero_Disabled_Type type) {
  const auto deployed = [](const char* place) { return tr("loc_chosen_hero_tips_deploied", {tr(place)}); };
  switch (type) {
    case Hero_Disabled_Type::None: break;
    case Hero_Disabled_Type::lock: return tr("loc_chosen_hero_tips_locked");
    case Hero_Disabled_Type::symbiosis: return tr("loc_chosen_hero_tips_in_symbiosis");
    case Hero_Disabled_Type::heroCamp: return deployed("loc_herobase");
    case Hero_Disabled_Type::heroArena: return deployed("loc_function_name_jjc");
    case Hero_Disabled_Type::slg: return deployed("loc_slg");
  }
  return "";
}

// The camp, the arena and SLG share "arraying". None ends up there too, but ShowHero hides the
// corner for it.
const char* GetCornerLook(Hero_Disabled_Type type) {
  if (type == Hero_Disabled_Type::lock) return "lock";
  if (type == Hero_Disabled_Type::symbiosis) return "symbiosis";
  return "arraying";
}

// One cell of the list. An item has no hero and keeps the type None, so code that needs a hero
// must test heroData before IsEnabled.
struct Material {
  Ref<HeroRecord> heroData;  // empty: the item
  Hero_Disabled_Type disabledType = Hero_Disabled_Type::None;
  bool IsEnabled() const { return disabledType == Hero_Disabled_Type::None; }
};

class WindowHeroSelectCard : public WindowBase {
 public:
  void InitUI() override {
    InitModal("popup_consume_material_hero.ani", Size{460, 266});
    root->At("title/title_label")->setString(tr("loc_hero_add_material_star"));
    SetButtonText(ButtonAt(root, "tianjia"), tr("loc_hero_quick_select"));
    SetButtonText(ButtonAt(root, "queren"), tr("loc_confirm"));
    // The extra cell at the end exists even with no material: 7 materials fill the first line of 7
    // columns, and the extra cell starts a second.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(materialList_) + 1; },  // behind them: where to get more
         .file = "popup_consume_material_hero_small_card_item_line.ani",
         .heights = {58},
         .columns = 7,
         .cell = "card_anim",
         .show = [this](int index, const Ref<Node>& cell) { ShowCell(index, cell); },
         .click = [this](int index, const Ref<Node>& button) { TapCell(index, button->buttonType()); }});
    root->OnClick([this](const Ref<Node>& button) {
      if (button->buttonType() == "guanbi") GoBack();
      if (button->buttonType() == "tianjia") QuickSelect();
      // The number chosen isn't compared with the required one here, so the callback can receive
      // an incomplete choice.
      if (button->buttonType() == "queren") {
        CloseAfter([this] {
          if (param_.callback) param_.callback(param_.selectItemNum, selectCards_);
        });
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    // A copy, because the window counts the chosen items in its selectItemNum. The caller learns
    // the new number from the callback.
    param_ = *ReadParam<MaterialCardPickerParam>(param);
    root->setSkin("btn2");
    ListMaterials();
    Show(true);
  }

 private:
  // ---- The materials: as they are when it opens ----

  bool IsSelf() const { return param_.cardInfo.cardType == "self"; }

  // The star must match exactly, and the hero being raised can't be his own material. The card
  // type "self" also demands his model; other types accept any model.
  bool Fits(const HeroRecord& hero) const {
    return hero.star == param_.cardInfo.cardStar && hero.heroId != param_.heroId &&
           (!IsSelf() || hero.modelId == param_.modelId) && !Holds(param_.excludeHeroIds, hero.heroId);
  }

  // Earlier choices are rebuilt from the heroes who still fit, so an id that has gone or no longer
  // fits drops out. They come back in the order of gHeroData.heroes, not in that of the
  // parameters.
  void ListMaterials() {
    materialList_.clear();
    selectCards_.clear();
    for (const auto& hero : gHeroData.heroes) {
      if (!Fits(*hero)) continue;
      materialList_.push_back({hero, GetDisabledType(*hero)});
      // Including heroes who have been given another task since they were chosen.
      if (Holds(param_.selectCards, hero->heroId)) selectCards_.push_back(hero->heroId);
    }
    // Available heroes come first, since false sorts before true, and then the lowest quality,
    // level and model. A hero of quality 3 at level 20 precedes one of quality 4 at level 1.
    // QuickSelect goes through the list in this order and so uses up the lesser heroes first. Ties
    // keep their order in gHeroData.heroes.
    std::ranges::stable_sort(materialList_, {}, [](const Material& material) {
      const HeroRecord& hero = *material.heroData;
      const auto model = GetHeroCfgById(hero.modelId);
      return std::tuple(!material.IsEnabled(), model ? model->intValue("quality") : 0, hero.level, hero.modelId);
    });
    // Has to follow the sort, which reads the hero of each entry. HasItem relies on the item being
    // at the front.
    if (!IsSelf() && param_.selectItemId != 0 && CountOwnedItems() > 0)
      materialList_.insert(materialList_.begin(), {{}});
  }

  bool HasItem() const { return !materialList_.empty() && !materialList_.front().heroData; }
  std::int64_t CountOwnedItems() const { return GetItemNum(param_.selectItemId); }

  // ---- The choice ----

  std::int64_t CountChosen() const { return param_.selectItemNum + Count(selectCards_); }
  // Items and heroes count alike: with 5 required, 2 items and 3 heroes are full.
  bool IsFull() const { return CountChosen() >= param_.cardInfo.cardNum; }
  bool IsChosen(const HeroRecord& hero) const { return Holds(selectCards_, hero.heroId); }

  // Adds to the present choice instead of replacing it, items before heroes. With 5 required, 1
  // hero chosen and 2 items owned, it takes both items and then up to 2 more heroes. If the
  // materials run out first, the choice stays short.
  void QuickSelect() {
    if (materialList_.empty()) return WarnKey("loc_hero_no_material_tips");
    if (IsFull()) return WarnKey("loc_hero_full_material_tips");
    while (HasItem() && !IsFull() && param_.selectItemNum < CountOwnedItems()) ++param_.selectItemNum;
    for (const Material& material : materialList_) {
      if (IsFull()) break;
      if (material.heroData && material.IsEnabled() && !IsChosen(*material.heroData)) {
        selectCards_.push_back(material.heroData->heroId);
      }
    }
    Show(true);
  }

  // The index is tested first because the last cell lies beyond materialList_ and leads to the
  // sources of heroes. On the item, "jian" takes one away and any other button adds one. When all
  // owned items are chosen, a further tap does nothing; the warning about a full choice comes only
  // while some are left.
  void TapCell(int index, const std::string& type) {
    if (index >= Count(materialList_)) {
      OpenSourceJumpView(SourceCfgType::hero, param_.modelId);
    } else if (const Material& material = materialList_[index]; material.heroData) {
      TapHero(material);
    } else if (type == "jian") {
      if (param_.selectItemNum > 0) --param_.selectItemNum;
      Show();
    } else if (param_.selectItemNum < CountOwnedItems()) {
      if (IsFull()) return WarnKey("loc_hero_full_material_tips");
      ++param_.selectItemNum;
      Show();
    }
  }

  void TapHero(const Material& material) {
    const HeroRecord& hero = *material.heroData;
    if (!material.IsEnabled()) return Warn(GetReason(material.disabledType));
    // Tested before IsFull, so that a chosen hero can be taken out again when the choice is full.
    if (IsChosen(hero)) {
      std::erase(selectCards_, hero.heroId);
    } else if (IsFull()) {
      return WarnKey("loc_hero_full_material_tips");
    } else {
      selectCards_.push_back(hero.heroId);
    }
    Show();
  }

  // ---- What it shows ----

  void Show(bool fromTop = false) {
    list_->refresh(fromTop);
    // Items and heroes together against the required number, such as "3/5".
    root->At("number_label")
        ->setString(tr("loc_hero_selected") + ToText(CountChosen()) + "/" + ToText(param_.cardInfo.cardNum));
  }

  // The cell is first drawn empty, and ShowItem then puts its own look over that, so the order
  // matters. The last cell stays empty.
  void ShowCell(int index, const Ref<Node>& cell) const {
    const bool isMaterial = index < Count(materialList_);
    if (isMaterial && materialList_[index].heroData) return ShowHero(materialList_[index], cell);
    ShowMaterialCell(cell, {});
    if (isMaterial) ShowItem(cell);
  }

  // Being unavailable outweighs being chosen: a restored hero who has since been deployed looks
  // locked, although he still counts in the choice.
  void ShowHero(const Material& material, const Ref<Node>& cell) const {
    ShowMaterialCell(cell, material.heroData,
                     !material.IsEnabled()          ? "consume_lock"
                     : IsChosen(*material.heroData) ? "ordinary_select"
                                                    : "ordinary");
    const Ref<Node> corner = cell->At("icon_corner_anim");
    corner->setVisible(!material.IsEnabled());
    corner->setSkin(GetCornerLook(material.disabledType));
  }

  // Shows chosen against owned, such as "2/6", and offers the reducing button once something is
  // chosen. The stars are those required of the material, as the item stands in for such a hero.
  // An item without a row gets quality 0 and an empty icon name.
  void ShowItem(const Ref<Node>& cell) const {
    const std::int64_t chosen = param_.selectItemNum;
    const auto row = GetItemById(param_.selectItemId);
    cell->setSkin(chosen > 0 ? "prop_select" : "prop");
    const int quality = row ? row->int32Value("item_quality") : 0;
    cell->At("frame_bottom")->setSkin(GetHeroQualityBgSkinName(quality));
    CommanderBGTexPool.ShowFrame(cell->At("head_card_icon"), row ? row->strValue("item_icon") : "");
    cell->At("number_label")->setString(ToText(chosen) + "/" + ToText(CountOwnedItems()));
    cell->At("reduce_anim")->setVisible(chosen > 0);
    UpdateHeroStars(cell, 1, param_.cardInfo.cardStar);
  }

  MaterialCardPickerParam param_;  // with the items chosen by now
  std::vector<Material> materialList_;
  HeroIds selectCards_;  // in the order of choosing
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowHeroSelectCard> kForStarAndAwakening(MaterialCardPickerParam::kWindow, 428);

}  // namespace
