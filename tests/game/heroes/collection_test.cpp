/*
 * Checks the hero collection: the strip of cards, the overview of bonuses, the star list and the
 * window of a single book. Tests write books into the hero data through Own, which also works out
 * the bonuses again, then open a window and compare what it shows. Claims go through a button and
 * a request, and the answer has to appear in the window that is already open. The table of twelve
 * open heroes is small enough that a row is the hero's id minus 101.
 */
#include "game/common/enums.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_books.h"
#include "game/heroes/hero_messages.h"
#include "game/heroes/windows/roster/window_418_hero_collection_upgrade.h"
#include "tests/fixture.h"

using namespace EVENT_TYPE;

namespace {

using Stars = std::vector<HeroBookStar>;

// Each pair in states is a star and its state: 1 waits to be claimed, 0 has been claimed. An
// awakenState of 1 waits to be claimed too, and 2 means awakened.
Ref<HeroBookRecord> Book(std::int64_t modelId, Stars states, int awakenState = 0) {
  return MakeRef(HeroBookRecord{modelId, std::move(states), awakenState});
}

// Twelve heroes of one quality, 101 to 112; the even ones are attackers. Heroes 101 and 102 can awaken, and 103 can't
// rise. Nobody shows hero 113 yet.
struct CollectionTest : GameTest {
  CollectionTest() {
    std::string heroes = "id,hero_id,quality,type,nation,init_star,up_star,is_awake,open_condition,open_param,hp";
    std::string books = "id,hero_id,star";
    for (int id = 101; id <= 113; ++id) {
      const std::string text = std::to_string(id);
      // Writes one row per hero in the order of the columns above, so a new column needs a value
      // here as well.
      heroes += "\n" + text + "," + text + ",3," + (id % 2 == 0 ? "1" : "2") + ",1,2," + (id == 103 ? "0" : "1") + "," +
                (id <= 102 ? "1" : "0") + (id == 113 ? ",1,99" : ",-1,-1") + ",1";
      books += "\n" + text + "," + text + ",2";
    }
    Config("ct_hero", heroes);
    Config("ct_hero_collection", books);
    Config("ct_hero_config", "id,value\n14,4\n15,5\n16,1\n17,\"1006,1.5\"\n18,\"1031,2\"");
    for (const char* key : {"loc_collection_addition_effect", "loc_collection_addition_awake",
                            "loc_collection_addition_star_total", "loc_collection_awaken_hero_total"}) {
      // The texts are cut down to their parameter, so labels can be compared with bare numbers.
      Text(key, "{0}");
    }
    Text("loc_collection_levelup_tips", "{1} stars");
    EnterScene();
    Forget();
  }

  // The bonuses are derived from the books and don't follow by themselves, so both calls are
  // needed, in this order.
  void Own(std::vector<Ref<HeroBookRecord>> books) {
    UpdateHeroCollectionData(std::move(books));
    UpdateHeroCollectionAddAttr();
  }
  Ref<GUIScrollSlider> Strip() const { return ListIn(Window("hero_collection")->root->At("slider")); }
  bool IsShown(const char* path) const { return Window("hero_collection")->root->At(path)->isVisible(); }
  // All rows of a list, with their labels.
  static std::string Read(const Ref<GUIScrollSlider>& list, std::initializer_list<const char*> labels) {
    std::string text;
    for (int row = 0; row < list->GetRowCount(); ++row) {
      for (const char* label : labels) text += list->ShowRow(row)->At(label)->getString() + " ";
      text.back() = '|';
    }
    return text;
  }
};

TEST_F(CollectionTest, ACardTellsWhatItsBookWaitsFor) {
  // Two rows differ by hero alone: with four stars hero 101 can go on to awaken, while 104 is at
  // the end. Hero 103 can't rise and is at the end with two.
  const struct {
    int hero;
    Stars states;
    int awakenState;
    const char *skin, *label, *told;  // "": the step is claimed
  } cases[] = {
      {101, {}, -1, "grey", "loc_handbook_have_not", "loc_collection_activate_tips"},
      {101, {{2, 1}}, 0, "blue", "loc_collection_activate", ""},
      {101, {{2, 0}, {3, 1}}, 0, "blue", "loc_collection_levelup", ""},
      {101, {{2, 0}, {3, 0}}, 0, "grey", "loc_collection_levelup", "4 stars"},
      {101, {{2, 0}, {4, 0}}, 0, "grey", "loc_hero_waken", "loc_collection_awaken_tips"},
      {101, {{2, 0}, {4, 0}}, 1, "blue", "loc_hero_waken", ""},
      {101, {{2, 0}, {4, 0}}, 2, "max", "loc_hero_awakened", "loc_collection_level_max"},
      {104, {{2, 0}, {4, 0}}, 0, "max", "loc_collection_level_max", "loc_collection_level_max"},
      {103, {{2, 0}}, 0, "max", "loc_collection_level_max", "loc_collection_level_max"},
  };
  for (const auto& [hero, states, awakenState, skin, label, told] : cases) {
    // Books of the case before would otherwise remain. An awakenState of -1 means that the player
    // has no book at all.
    gHeroData.booksCache.clear();
    if (awakenState >= 0) Own({Book(hero, states, awakenState)});
    Open("hero_collection");
    Forget();
    const auto row = Strip()->ShowRow(hero - 101);
    const auto button = row->At("queren_button");
    EXPECT_EQ(button->getSkin(), skin);
    EXPECT_EQ(button->At(std::string(skin) == "max" ? "max_label" : "btn_label")->getString(), label);
    EXPECT_EQ(button->At("reddot")->isVisible(), *told == 0);
    EXPECT_EQ(row->At("card_anim")->getSkin(), awakenState < 0 ? "unlocked" : "ordinary");
    // A tap either sends exactly one claim or tells what is still needed, never both.
    Tap(button);
    EXPECT_EQ(server.Sent<HeroBookUpRequest>().size(), *told == 0 ? 1u : 0u) << label;
    EXPECT_EQ(Messages(), *told == 0 ? std::vector<std::string>() : std::vector<std::string>{told});
    // Lets the answer to a claim come in before the next case changes the books.
    Settle();
  }
}

TEST_F(CollectionTest, AClaimIsShownAtOnceAndTheStripStays) {
  Own({Book(110, {{2, 1}})});
  server.On<HeroBookUpRequest>([](const auto&) { return HeroBookUpReply{Book(110, {{2, 0}})}; });
  // The full list also holds a book for hero 111 that can be claimed, which the client learns of
  // only by asking for all books anew.
  server.Reply<HeroBooksRequest>({{Book(110, {{2, 0}}), Book(111, {{2, 1}})}});
  Open("hero_collection");
  const auto card = Strip()->ShowRow(9);
  Tap(card->At("queren_button"));
  Settle();
  // The very same node must still be there. A rebuilt strip would lose its place and the card
  // under the player's finger.
  EXPECT_EQ(Strip()->GetItem(9), card);
  EXPECT_EQ(card->At("queren_button/btn_label")->getString(), "loc_collection_levelup");
  EXPECT_EQ(server.Sent<HeroBooksRequest>().size(), 1u);  // all books anew, and no second time
  EXPECT_TRUE(IsShown("yulan_button/reddot"));
  // Looking at the overview is what takes its red dot away.
  Tap("yulan");
  EXPECT_FALSE(IsShown("yulan_button/reddot"));
  Close("hero_collection_attribute");
  Tap("fanhui");
  EXPECT_FALSE(IsOpen("hero_collection"));
  EXPECT_EQ(CountPosted(e_event_type_return_hero_list_ui), 1);
}

TEST_F(CollectionTest, TheArrowsLeadToWhatCanBeClaimed) {
  // Hero 102 is in row 1, within view, and hero 109 in row 8, below it. So at first only the lower
  // arrow has something to lead to.
  Own({Book(102, {{2, 1}}), Book(109, {{2, 1}})});
  Open("hero_collection");
  // Four cards are in view, and the first one beyond them waits at place 9.
  EXPECT_FALSE(IsShown("shang_button"));
  EXPECT_TRUE(IsShown("xia_button/reddot"));
  Tap("xia");
  // GetItem finds a row only while it is in view, so these lines tell how far the strip has moved.
  EXPECT_TRUE(Strip()->GetItem(8));
  EXPECT_TRUE(Strip()->GetItem(7));
  EXPECT_FALSE(Strip()->GetItem(6));
  // Hero 102 has now left the view at the top, so the upper arrow appears with a red dot.
  EXPECT_TRUE(IsShown("shang_button/reddot"));
  Tap("shang");
  EXPECT_TRUE(Strip()->GetItem(0));
  EXPECT_TRUE(Strip()->GetItem(1));
  EXPECT_FALSE(IsShown("shang_button"));
}

TEST_F(CollectionTest, TabsChooseATypeOfHeroes) {
  Open("hero_collection");
  EXPECT_EQ(Strip()->GetRowCount(), 12);
  Strip()->jumpToRow(8);
  // This tab is already chosen, and choosing it again must not move the strip away from row 8.
  Tap("tga", "1");
  EXPECT_TRUE(Strip()->GetItem(8));
  // Another type brings a shorter list of 6 rows, so the strip has to go back to its start; row 8
  // no longer exists.
  Tap("tga", "2");
  EXPECT_EQ(Strip()->GetRowCount(), 6);
  EXPECT_TRUE(Strip()->GetItem(0));
  Tap("tga", "4");
  EXPECT_EQ(Strip()->GetRowCount(), 0);
  Tap("tga", "3");
  Tap(Strip()->ShowRow(1)->At("card_anim/hero_button"));
  EXPECT_TRUE(IsOpen("hero_detail"));
  EXPECT_TRUE(IsOpen("resources_bar"));
}

TEST_F(CollectionTest, TheOverviewTellsThisStepAndTheNext) {
  Config("ct_hero_handbook", "id,star_level,hp_addition:float,atk_addition:float\n1,4,0,1.25\n2,6,3,0");
  // Closes the window first so that it is filled anew from the current books.
  const auto overview = [&] {
    Close("hero_collection_attribute");
    return Read(ListIn(Open("hero_collection_attribute")->root->At("slider")), {"name_label", "number_label"});
  };
  // The star that waits isn't counted, so the total is 2 and stays below the first step at 4.
  Own({Book(101, {{2, 0}, {3, 1}})});
  EXPECT_EQ(overview(), "");  // no bonus for two stars
  // Hero 101 brings 4 stars and an awakening; hero 102 adds nothing, as his star is unclaimed. The
  // total of 4 reaches the first step, and the next is at 6.
  Own({Book(101, {{4, 0}}, 2), Book(102, {{2, 1}})});
  const std::string stars =
      "4 loc_collection_addition_now|loc_collection_all_hero_hp_addition 0.00%|"
      "loc_collection_all_hero_dps_addition 1.25%|6 loc_collection_addition_next|"
      "loc_collection_all_hero_hp_addition 3.00%|";
  // The values grow with the number of awakened heroes: one gives 5, 1, 1.50% and 2.00%, and two
  // give twice as much.
  const std::string one =
      "1 loc_collection_addition_now|loc_collection_hero_level_limited 5|loc_collection_hero_stage_limited 1|"
      "loc_guild_tech_building_atk 1.50%|loc_elite_equip_1031 2.00%|";
  const std::string two =
      "2 loc_collection_addition_next|loc_collection_hero_level_limited 10|loc_collection_hero_stage_limited 2|"
      "loc_guild_tech_building_atk 3.00%|loc_elite_equip_1031 4.00%|";
  EXPECT_EQ(overview(), stars + one + two);
  // Eight stars lie beyond the last step at 6, and no third hero can awaken, so neither part has a
  // next step.
  Own({Book(101, {{4, 0}}, 2), Book(102, {{4, 0}}, 2)});
  EXPECT_EQ(overview().find("loc_collection_addition_next"), std::string::npos);  // nobody is left
}

TEST_F(CollectionTest, TheStarListShowsOpenHeroesAlone) {
  Own({Book(105, {{2, 0}, {3, 0}}), Book(113, {{4, 0}}, 2)});
  const auto root = Open("hero_collection_star")->root;
  // 3 stars of hero 105 and 4 of hero 113 make 7. Hero 113 counts here but gets no row and isn't
  // among the awakened.
  EXPECT_EQ(root->At("total_star_label")->getString(), "7");
  EXPECT_EQ(root->At("total_awake_label")->getString(), "0");
  const auto list = ListIn(root->At("slider"));
  ASSERT_EQ(list->GetRowCount(), 12);
  EXPECT_EQ(list->ShowRow(4)->At("star_label")->getString(), "3");
  EXPECT_EQ(list->ShowRow(5)->At("star_label")->getString(), "0");
}

TEST_F(CollectionTest, ABookTellsWhatItsNextStarIsWorth) {
  Config("ct_hero_handbook",
         "id,star_level,hp_addition:float,atk_addition:float\n2,2,2,20\n3,3,3,30\n4,4,4,30\n15,15,15,150");
  const struct {
    Stars states;
    const char *now, *then, *label, *skin;
    bool isGreen;
  } cases[] = {
      {{}, "0.00%", "2.00%", "loc_collection_activate", "grey_kc1", true},
      {{{2, 1}}, "0.00%", "2.00%", "loc_collection_activate", "blue_kc1", true},
      {{{2, 0}, {3, 1}, {4, 1}}, "2.00%", "3.00%", "loc_collection_levelup", "blue_kc1", true},
      {{{2, 0}, {3, 0}}, "3.00%", "4.00%", "loc_collection_levelup", "grey_kc1", true},
      {{{2, 0}, {15, 0}}, "15.00%", "15.00%", "loc_collection_level_max", "grey_kc1", false},
  };
  const auto row = TD.getTable("ct_hero_collection").row(101);
  for (const auto& [states, now, then, label, skin, isGreen] : cases) {
    gHeroData.booksCache.clear();
    if (!states.empty()) Own({Book(101, states, 1)});
    const auto root = Open(HeroCollectionUpgradeParam{row})->root;
    EXPECT_EQ(root->At("attribute_anim1/number_label1")->getString(), now);
    EXPECT_EQ(root->At("attribute_anim1/number_label2")->getString(), then);
    EXPECT_EQ(root->At("attribute_anim1/number_label2")->getTextColor(), isGreen ? 0x83f735ffu : 0xffffffffu);
    EXPECT_EQ(root->At("queren_button/btn_label")->getString(), label);
    EXPECT_EQ(root->At("queren_button")->getSkin(), skin);
  }
  Own({Book(101, {{2, 1}})});
  server.On<HeroBookUpRequest>([](const auto&) { return HeroBookUpReply{Book(101, {{2, 0}})}; });
  const auto root = Open(HeroCollectionUpgradeParam{row})->root;
  Tap("queren");
  Settle();
  // The window stays open and takes the new book over: the claimed star is worth 2.00%, and the
  // hint moves on to star 3.
  EXPECT_EQ(root->At("attribute_anim1/number_label1")->getString(), "2.00%");
  EXPECT_EQ(root->At("tips_label")->getString(), "3 stars");
  Forget();
  // Star 3 isn't reached yet, so the same button now gives the hint instead of claiming.
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"3 stars"});
}

}  // namespace
