// Chooses the hero who guards a building.
#include <algorithm>

#include "game/building/building_messages.h"
#include "game/building/data_building.h"
#include "game/building/garrison_heroes.h"
#include "game/building/windows/window_310_building_info.h"
#include "game/common/controls/list.h"
#include "game/common/controls/pull_down.h"
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/common/register_window.h"
#include "game/common/windows/window_201_confirm_dialog.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/windows/detail/window_411_hero_detail.h"
#include "game/icons/hero_icons.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/records.h"

namespace {

// Filters count from 1, so 2 to 5 stand for the four qualities.
constexpr int kAll = 1, kFilters = 5;  // the others show one quality each, from A on

// The quality's letters are found at filter - 2: filter 2 gives "a" and filter 5 "sss". A further
// filter needs a further entry in this array. Qualities are shown as a picture embedded in rich
// text, not as words.
std::string GetFilterName(int filter) {
  static constexpr const char* kQualities[] = {"a", "s", "ss", "sss"};
  return filter == kAll ? tr("loc_building_garrison_filter")
                        : std::string("{T=rich/level_label_hero_") + kQualities[filter - 2] + "_11.png}";
}

// Opening the window reads the building and draws guard, filter and cards. A click on a card sends
// a request and changes nothing locally; the garrison event that follows the reply makes UpdateUI
// read the building again. building_, guardId_ and candidates_ are therefore copies that hold
// until the next UpdateUI.
class WindowBuildingGarrison : public WindowBase {
 public:
  void InitUI() override {
    InitPopup("ui_build_info_hero_arraying.ani", Size{522, 326});
    // The list asks for its count and cards through these callbacks, so candidates_ must be up to
    // date before refresh is called.
    list_ = CreateList(
        root->At("slider"),
        {.count = [this] { return Count(candidates_); },
         .file = "hero_small_card_1_4line_left.ani",
         .columns = 4,
         .cell = "card",
         .show = [this](int index, const Ref<Node>& card) { ShowCard(index, card); },
         .click =
             [this](int index, const Ref<Node>& button) {
               if (button->buttonType() == "hero") Choose(*candidates_[index].hero);
             }});
    root->At("pick_label")->setString(tr("loc_building_garrison_pick_commander"));
    root->OnClick([this](const Ref<Node>& button) {
      const std::string& type = button->buttonType();
      if (type == "guanbi") GoBack();
      if (type == "fanhui") Return();
      if (type == "dropdown") ShowSortTips();
      if (type == "xinxi") OpenWindow(BuildingGarrisonRuleParam{GetModel()});
      if (type == "hero") {
        // An empty slot has no hero to show, so a click on it does nothing.
        if (const auto hero = GetGarrisonHero(building_)) {
          OpenWindow(HeroDetailParam{.modelId = hero->modelId, .heroId = hero->heroId});
        }
      }
    });
  }

  void OnOpenWindow(const WindowParam& param) override {
    WindowBase::OnOpenWindow(param);
    buildingId_ = ReadParam<BuildingGarrisonParam>(param)->buildingId;
    // The window object can be opened again, so the filter of the last visit is reset before the
    // cards are chosen.
    filter_ = kAll;
    UpdateUI(false);
    root->playAnimation("Push");
  }

  bool OnDoEvent(const Event& event) override {
    if (event.GetEvent() == EVENT_TYPE::e_event_type_building_garrison_update) UpdateUI(false);
    // A hero can be improved in the detail window opened from here. The cards are then redrawn
    // behind it at the same scroll position, while a garrison change starts the list from the top.
    if (event.GetEvent() == EVENT_TYPE::e_event_type_hero_redpoint_upgrade &&
        WindowManager.GetCurrentWindowManager().IsWindowShow(HeroDetailParam::kWindow)) {
      UpdateUI(true);
    }
    return true;
  }

 private:
  std::int64_t GetModel() const { return building_.modelId.value_or(0); }

  void Return() {
    GoBack();
    // Checked after this window has closed: if the overview of all buildings is already showing,
    // going back was enough, and a second one isn't opened.
    if (!WindowManager.GetCurrentWindowManager().IsWindowShow(kGarrisonTotalWindow)) OpenWindow(kGarrisonTotalWindow);
  }

  // The order matters: guardId_ has to be set before UpdateCards, which sorts and paints the cards
  // by it.
  void UpdateUI(bool isKeepPosition) {
    building_ = GetBuildingById(buildingId_);
    // 0 stands for no guard.
    guardId_ = building_.garrisonHero ? building_.garrisonHero->heroId : 0;
    root->At("title/title_label")->setString(GetBuildingGroupName(GetModel()));
    ShowGuard();
    ShowFilter();
    UpdateCards(isKeepPosition);
  }

  void ShowGuard() {
    const auto hero = GetGarrisonHero(building_);
    const Ref<Node> slot = GetButtonFace(ButtonAt(root, "hero"));
    root->setSkin(hero ? "ordinary" : "empty");
    root->At("desc_label")
        ->setString(tr(hero ? "loc_building_garrison_addition" : "loc_building_garrison_pick_commander"));
    slot->setSkin(hero ? "ordinary" : "unlocked");
    if (hero) ShowHeroHeadIcon(slot, DescribeHero(*hero));
    // Without a hero there is no row, and without a row the quality is 0.
    const auto row = hero ? GetHeroCfgById(hero->modelId) : Ref<ConfigRow>();
    const int quality = row ? row->int32Value("quality") : 0;
    for (const int attribute : {kHitPointBonus, kDamageBonus}) {
      const Ref<Node> bonus = root->At("attribute_anim" + ToText(attribute));
      bonus->setSkin(attribute == kHitPointBonus ? "hp" : "damage");
      // The skin is set even for an empty slot, so that the two bonuses keep their symbols; just
      // the number needs a hero.
      if (!hero) continue;
      // By the same quality as the cards below.
      bonus->At("number_label")
          ->setString(GetGarrisonBonusText(
              GetGarrisonAttrAdd(GetModel(), hero->star, GetHeroIsAwake(hero->heroId), quality, attribute)));
    }
    ChangeBuildingAnim(
        root->At("build_anim"), GetModel(), &building_, DataPlayer.GetNationType(), building_.level.value_or(1));
  }

  // ---- The heroes ----

  int GroupOf(const HeroRecord& hero) const { return hero.heroId == guardId_ ? 1 : hero.bid <= 0 ? 2 : 3; }

  // Builds the list from scratch, so widening the filter brings back cards that a narrower one had
  // removed.
  void UpdateCards(bool isKeepPosition) {
    candidates_ = GetGarrisonCandidates(GetModel());
    // Filter and quality number differ by one: filter 2 keeps quality 3, and filter 5 keeps
    // quality 6.
    std::erase_if(candidates_, [this](const auto& entry) { return filter_ != kAll && entry.quality != filter_ + 1; });
    // The present guard comes first, then free heroes, then those who guard another building. The
    // sort is stable, so within a group the order of GetGarrisonCandidates stays.
    std::ranges::stable_sort(candidates_, {}, [this](const auto& entry) { return GroupOf(*entry.hero); });
    list_->refresh(!isKeepPosition);
  }

  void ShowCard(int index, const Ref<Node>& card) {
    // In the order of GroupOf, which counts from 1: a free hero is in group 2 and gets kSkins[1],
    // "ordinary". A new group needs a skin here as well.
    static constexpr const char* kSkins[] = {"ordinary_select", "ordinary", "arraying_build"};
    const HeroRecord& hero = *candidates_[index].hero;
    card->playLoop("Push");
    ShowHeroHeadIcon(card, DescribeHero(hero, kSkins[GroupOf(hero) - 1]));
  }

  // The reply posts the event that repaints.
  void Choose(const HeroRecord& hero) {
    // Maps the building to the hero, in the form that the request takes for one building or many.
    const std::map<std::int64_t, std::int64_t> change = {{buildingId_, hero.heroId}};
    // A click on the present guard removes him, and a click on a free hero places him at once. A
    // hero who guards elsewhere leaves that building without him, so the player is asked first.
    switch (GroupOf(hero)) {
      case 1: return RequestBuildingGarrison(GarrisonRequest::kRemove, change);
      case 2: return RequestBuildingGarrison(GarrisonRequest::kPlace, change);
    }
    const TRBBuilding other = GetBuildingById(hero.bid);
    AskToConfirm(tr("loc_building_garrison_change_tips",
                    {other.level.value_or(1), GetBuildingGroupName(other.modelId.value_or(0))}),
                 [change] { RequestBuildingGarrison(GarrisonRequest::kPlace, change); });
  }

  // ---- The filter ----

  void ShowFilter() { ShowPullDownChoice(root, GetFilterName(filter_)); }

  void ShowSortTips() {
    PullDownParam menu{.file = "ui_build_info_hero_arraying_sort_pulldown.ani",
                       .choose = WhileOpen([this](int chosen) {
                         // The chosen entry is used as the filter directly, so the names below
                         // must be added in filter order, beginning with kAll.
                         filter_ = chosen;
                         ShowFilter();
                         UpdateCards(false);
                       })};
    for (int i = 1; i <= kFilters; ++i) menu.names.push_back(GetFilterName(i));
    ShowPullDown(root->At("align"), menu);
  }

  std::int64_t buildingId_ = 0, guardId_ = 0;
  int filter_ = kAll;
  TRBBuilding building_;
  // Indexed by card number; filtering and sorting therefore happen here and not in the list
  // control.
  std::vector<GarrisonCandidate> candidates_;
  Ref<GUIScrollSlider> list_;
};

const RegisterWindow<WindowBuildingGarrison> kBuildingGarrison(BuildingGarrisonParam::kWindow);

}  // namespace
