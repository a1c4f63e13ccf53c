/*
 * Tests the window in which heroes and items are picked as material for another hero. OpenPicker
 * fills in the growing hero and a callback that stores each confirmed choice in chosen, as an item
 * count and hero IDs. Cells and Counter read the window back. One test covers filling and changing
 * the slots, the other heroes who are listed but can't be used.
 */
#include "game/heroes/data_embattle.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/growth/window_412_hero_star_select_card.h"
#include "game/slg/data_slg.h"
#include "host/ui/scroll_slider.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

constexpr std::int64_t kItem = 140340401;

struct MaterialCardsTest : HeroDetailTest {
  // Tests give heroes different levels, since Cells tells them apart by level and the list is
  // sorted by it, lowest first.
  void Add(std::int64_t id, int level, std::int64_t modelId = kLearns, int star = 1) {
    Own({.heroId = id, .modelId = modelId, .level = level, .star = star});
  }
  void OpenPicker(MaterialCardPickerParam param) {
    param.heroId = 1;
    param.modelId = kLearns;
    param.cardInfo.cardStar = 1;
    // Runs when a choice is confirmed. Closing the window by a tap outside must leave chosen as it
    // is.
    param.callback = [this](std::int64_t items, const HeroIds& heroes) { chosen.emplace_back(items, heroes); };
    Open(param);
  }
  // Who is listed, by the level that he shows, and how.
  std::string Cells() const {
    const auto list = ListIn(Window("hero_star_select_card")->root->At("slider"));
    std::string text;
    for (int row = 0; row < list->GetRowCount(); ++row) {
      for (int i = 1; i <= 7; ++i) {
        const Ref<Node> cell = list->ShowRow(row)->At("card_anim" + std::to_string(i));
        if (!cell->isVisible()) continue;
        const std::string& label = cell->At("number_label")->getString();
        text += (text.empty() ? "" : " ") + (label.empty() ? "" : label + ":") + cell->getSkin();
      }
    }
    return text;
  }
  std::string Counter() const { return LabelOf(Window("hero_star_select_card"), "number_label"); }

  std::vector<std::pair<std::int64_t, HeroIds>> chosen;
};

using Choices = std::vector<std::pair<std::int64_t, HeroIds>>;

TEST_F(MaterialCardsTest, HeroesAndItemsFillTheSlots) {
  Text("loc_hero_level", "{0}");
  Text("loc_hero_selected", "");
  Add(1, 9);  // who grows
  Add(2, 5);
  Add(3, 3);
  Add(4, 4, kPlain);
  Add(5, 1, kLearns, 2);  // of another star
  Add(6, 2);              // chosen for something else
  ModifyItemNum(kItem, 1);
  // Hero 99 doesn't exist and drops out of the earlier choice. Hero 1 is the one who grows, 5 has
  // the wrong star and 6 is excluded, so heroes 3, 4 and 2 are listed behind the item.
  OpenPicker({.cardInfo = {"other", 0, 3}, .selectItemId = kItem, .excludeHeroIds = {6}, .selectCards = {2, 99}});
  EXPECT_EQ(Cells(), "0/1:prop 3:ordinary 4:ordinary 5:ordinary_select unlocked");
  // Filling keeps hero 2, then takes the item and the hero of the lowest level until the three
  // slots are full.
  Tap("tianjia");
  EXPECT_EQ(Cells(), "1/1:prop_select 3:ordinary_select 4:ordinary 5:ordinary_select unlocked");
  Tap("xuanze", "3");  // there is no place
  // Taking the item out frees a slot. The numbers count cells with the item as the first, so 3
  // adds hero 4 and 2 removes hero 3, which leaves 2 and 4.
  Tap("jian");
  Tap("xuanze", "3");
  Tap("xuanze", "2");
  EXPECT_EQ(Counter(), "2/3");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_full_material_tips"});
  Tap("queren");
  EXPECT_FALSE(IsOpen("hero_star_select_card"));
  EXPECT_EQ(chosen, (Choices{{0, {2, 4}}}));

  // Heroes of his own model: no item can replace them. The awakening has the same window under another ID.
  OpenPicker({.cardInfo = {"self", 0, 9}, .selectItemId = kItem});
  Tap("tianjia");
  Tap("queren");
  // Nine slots take all who fit, by rising level: 6, 3 and 2. Hero 4 is of another model.
  EXPECT_EQ(chosen.back(), (Choices::value_type{0, {6, 3, 2}}));
}

TEST_F(MaterialCardsTest, WhoIsNeededElsewhereIsNoMaterial) {
  for (int id = 2; id <= 6; ++id) Add(id, id);
  GetHeroDataByHeroId(2)->isLock = true;
  GetHeroDataByHeroId(3)->symbiosis = true;
  UpdateGarrisonHeroData(77, 1, 4, false);
  // The key alone marks hero 5 as a defender; the value stays empty.
  gEmbattleData.heroArenaDefendMap[5] = {};
  gSLGData.troopHeroIdMap.insert(6);
  Text("loc_hero_level", "{0}");
  Text("loc_chosen_hero_tips_deploied", "{0}");
  OpenPicker({.cardInfo = {"other", 0, 2}, .selectCards = {2}});
  EXPECT_EQ(Cells(), "2:consume_lock 3:consume_lock 4:consume_lock 5:consume_lock 6:consume_lock unlocked");
  Tap("tianjia");
  // Filling finds nobody free but stays silent, because there are heroes in the list. The message
  // is kept for an empty one, as below.
  EXPECT_EQ(Messages(), std::vector<std::string>{});
  for (int id = 2; id <= 6; ++id) Tap("xuanze", std::to_string(id - 1));
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_chosen_hero_tips_locked", "loc_chosen_hero_tips_in_symbiosis",
                                                  "loc_herobase", "loc_function_name_jjc", "loc_slg"}));
  Tap("queren");
  // Hero 2 was chosen before and is locked now. Neither filling nor tapping removes him.
  EXPECT_EQ(chosen, (Choices{{0, {2}}}));  // as it was

  gHeroData.heroes.clear();
  Forget();
  OpenPicker({.cardInfo = {"other", 0, 2}});
  Tap("tianjia");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_no_material_tips"});
  TapOutside();
  EXPECT_FALSE(IsOpen("hero_star_select_card"));
  EXPECT_EQ(chosen.size(), 1u);
}

}  // namespace
