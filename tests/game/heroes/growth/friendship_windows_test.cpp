/*
 * Plays the raising of a hero's friendships from the button to the result window, with a scripted
 * server that lifts the requested friendship by one level. The fixture sets two friendships, their
 * star demands and prices and the player's purse. One test climbs friendship 7 to its top, once
 * with gold and once with diamonds for the missing part, and the other checks who must have how
 * many stars.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/windows/growth/window_423_hero_friendship.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

// The first friendship has a partner and two levels, the second one two partners.
struct FriendshipTest : HeroDetailTest {
  FriendshipTest() {
    Config("ct_hero", "id,hero_id,quality,up_star,init_star,friendship1_id,friendship2_id\n50,50,1,1,1,7,8");
    Config("ct_hero_friendship",
           "id,level,star,other1_star,other2_star,addition,res\n7,1,2,\"10,2\",,\"1,1000\",\"1,300\"\n"
           "7,2,3,\"10,2\",,\"1,2500\",\"1,400\"\n8,1,1,\"10,1\",\"20,4\",\"2,5\",\"1,1\"");
    // The diamond price rests on this 100: 300 missing gold cost 3 diamonds, so 50 become 47.
    Config("ct_battle_config", "id,value\n222,100");
    Text("loc_friendship_star_not_enough", "{0}: {1}");
    Text("loc_friendship_hp_addition", "hp {0}");
    DataPlayer.gold = 1000;
    DataPlayer.maxGold = 5000;
    DataPlayer.diamond = 50;
    // The handler changes a copy and sends that back, so the stored record rises only if the
    // client takes over the answer. The hero must exist when it runs.
    server.On<HeroFriendshipUpRequest>([](const HeroFriendshipUpRequest& request) {
      HeroRecord hero = *GetHeroDataByHeroId(request.heroId);
      ++hero.friendships[request.friendshipId];
      return HeroReply{MakeRef<HeroRecord>(hero)};
    });
  }
  void OpenFriendship(int idx) { Open("hero_friendship", HeroFriendshipParam{"", 50, 50, idx}); }
  // Gives the skin and the label, or an empty text when the button is hidden, which is how a
  // friendship without a further level shows.
  std::string Button() const {
    const Ref<Node> button = Window("hero_friendship")->root->At("queren_button");
    return button->isVisible() ? button->getSkin() + " " + button->At("btn_label")->getString() : "";
  }
};

TEST_F(FriendshipTest, AFriendshipRisesToItsTop) {
  Own({.heroId = 50, .modelId = 50, .star = 3});
  Own({.heroId = 1, .modelId = kLearns, .star = 2});
  Own({.heroId = 2, .modelId = kLearns, .star = 2});
  OpenFriendship(1);
  EXPECT_EQ(Button(), "blue_kc1 loc_collection_activate{N}{T=rich/btn_consume_11_gold.png}{C=#FFFFFF}300");
  Tap("queren");
  Settle();
  // Heroes 1 and 2 both fit as partner, but one is needed and so one is named.
  EXPECT_EQ(server.Sent<HeroFriendshipUpRequest>()[0].friendHeroIds, std::vector<std::int64_t>{1});
  EXPECT_EQ(DataPlayer.gold, 700);
  ASSERT_TRUE(IsOpen("hero_friendship_upgrade"));
  EXPECT_EQ(LabelOf(Window("hero_friendship_upgrade"), "old_label"), "hp 0");
  EXPECT_EQ(LabelOf(Window("hero_friendship_upgrade"), "new_label"), "1000");
  TapOutside();
  EXPECT_TRUE(IsOpen("hero_friendship_upgrade"));  // it is still appearing
  Run(1);
  TapOutside();
  EXPECT_FALSE(IsOpen("hero_friendship_upgrade"));
  EXPECT_EQ(Window("hero_friendship")->root->At("star_rating1")->getSkin(), "select");

  // The next one costs 400: 300 of them are bought.
  DataPlayer.gold = 100;
  Tap("queren");
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  Close("resource_not_enough");
  // The dialog is closed without buying, and this event takes the place of the player's consent.
  // The window is then closed before the answer comes; payment and result window must not depend
  // on it.
  PostEvent(EVENT_TYPE::e_event_type_use_diamond_continue_hero_friendship);
  Close("hero_friendship");
  Settle();
  EXPECT_EQ(DataPlayer.gold, 0);
  EXPECT_EQ(DataPlayer.diamond, 47);
  EXPECT_EQ(LabelOf(Window("hero_friendship_upgrade"), "old_label"), "hp 1,000");
  OpenFriendship(1);
  EXPECT_EQ(Button(), "");
  EXPECT_EQ(LabelOf(Window("hero_friendship"), "max"), "loc_friendship_star_max");

  // A new record without friendships brings the button back, which was gone at the top level.
  Own({.heroId = 50, .modelId = 50, .star = 3});
  OpenFriendship(1);
  DeleteOneHero(50);  // by an answer that has come late
  Tap("queren");
  Settle();
  // These are the two successful upgrades from above. The tap for the deleted hero has added none.
  EXPECT_EQ(server.Sent<HeroFriendshipUpRequest>().size(), 2u);
}

// In each case one demand fails while the others are met, and the warning names that hero and the
// stars he needs. The grey button must still react, since the tap is what explains the problem.
TEST_F(FriendshipTest, EverybodyNeedsHisStars) {
  const struct {
    const char* what;
    int own, partner, idx;
    const char* warning;
  } cases[] = {{"the hero himself", 1, 2, 1, "loc_hero_name_50: 2"},
               {"his partner", 2, 1, 1, "loc_hero_name_10: 2"},
               {"a partner who isn't owned", 2, 2, 2, "loc_hero_name_20: 4"}};
  for (const auto& [what, own, partner, idx, warning] : cases) {
    SCOPED_TRACE(what);
    Own({.heroId = 50, .modelId = 50, .star = own});
    Own({.heroId = 1, .modelId = kLearns, .star = partner});
    OpenFriendship(idx);
    EXPECT_EQ(Button().substr(0, 8), "grey_kc1");
    Forget();
    Tap("queren");
    EXPECT_EQ(Messages(), std::vector<std::string>{warning});
  }
  // The window of the last case is still open: two partners, of whom the first fits and the second
  // isn't owned.
  const Ref<Node> root = Window("hero_friendship")->root;
  EXPECT_EQ(root->getSkin(), "card2");
  EXPECT_EQ(root->At("line1")->getSkin(), "activation");
  EXPECT_FALSE(root->At("card2_icon")->isVisible());
  EXPECT_EQ(root->At("line3")->getSkin(), "ordinary");
  EXPECT_EQ(server.CountSent<HeroFriendshipUpRequest>(), 0);

  // The hero ID is 0 here and just the model is given.
  Open("hero_friendship", HeroFriendshipParam{"", 0, 50, 2});  // a model has all that it can reach
  EXPECT_EQ(Button(), "");
}

}  // namespace
