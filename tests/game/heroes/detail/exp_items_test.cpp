/*
 * Tests how experience items raise a hero, by a tap or a held finger, and when the use is reported
 * to the server. The fixture plays the server: it adds what each request brings to a running total
 * and answers with a hero worked out from that total. Labels that run ahead of an answer can thus
 * be compared with a consistent record. A test opens the items through OpenItems, presses a slot,
 * lets time pass or answers settle, and then compares the counts sent with the labels and the bag.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/player/service_messages.h"
#include "host/commands.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

constexpr std::int64_t kSmall = 130110001, kLarge = 130120001;

// The levels up to the cap of 5 cost 100, 100, 200 and 300. An item of the first slot holds 100, one of the second
// 1000.
struct ExpItemsTest : HeroDetailTest {
  ExpItemsTest() {
    Own(GetHero());
    server.On<HeroLevelUpRequest>([this](const HeroLevelUpRequest& request) {
      // Just the first entry is read, so a request is expected to carry one kind of item.
      exp += request.items[0].count * (request.items[0].itemId == kSmall ? 100 : 1000);
      return HeroReply{MakeRef<HeroRecord>(GetHero())};
    });
  }
  // Spends the total on one level after another and leaves the rest as progress. A total of 400
  // pays 100, 100 and 200, which gives level 4 with 0 left; 1000 pays all four costs and leaves
  // 300 at level 5.
  HeroRecord GetHero() const {
    HeroRecord hero{.heroId = kLearns, .modelId = kLearns, .exp = exp, .star = 1};
    for (const int cost : {100, 100, 200, 300}) {
      if (hero.exp < cost) break;
      hero.exp -= cost;
      ++hero.level;
    }
    return hero;
  }
  // The items must be in the bag before the window opens. Forget comes last, so that Sent,
  // Messages and CountPosted tell only of what the test does afterwards.
  void OpenItems(std::int64_t small, std::int64_t large = 0) {
    if (small > 0) ModifyItemNum(kSmall, small);
    if (large > 0) ModifyItemNum(kLarge, large);
    OpenHero(kLearns);
    Tap("jingyan");
    Forget();
  }
  Ref<Node> Slot(int slot) const { return ButtonAt(Window("floating_window")->root, "daoju", std::to_string(slot)); }
  // The finger stays down when this returns; the caller has to end the press.
  void Hold(int slot, double seconds) {
    host::TouchDown({}, Slot(slot));
    Run(seconds);
  }
  std::vector<std::int64_t> Sent() const {
    std::vector<std::int64_t> counts;
    for (const auto& request : server.Sent<HeroLevelUpRequest>()) counts.push_back(request.items[0].count);
    return counts;
  }
  std::string Level() const { return Label("lv_label"); }
  std::string Exp() const { return Label("exp_label"); }

  std::int64_t exp = 0;  // all that the hero has ever got
};

using Counts = std::vector<std::int64_t>;

TEST_F(ExpItemsTest, ATapUsesOneItem) {
  Text("loc_hero_level_ui", "{0}/{1}");
  OpenItems(2);
  EXPECT_FALSE(Slot(2)->getParent()->At("amount")->isVisible());  // the bag has none
  Tap(Slot(1));
  EXPECT_EQ(Level(), "2/5");  // ahead of the answer
  Settle();
  EXPECT_EQ(Sent(), Counts{1});
  EXPECT_EQ(GetItemNum(kSmall), 1);
  EXPECT_EQ(Exp(), "0/100");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_items_updated), 1);
  // The second hundred makes level 3, where skill1_level in the level table goes from 1 to 2. That
  // is what opens the skill window.
  Tap(Slot(1));
  Settle();
  EXPECT_TRUE(IsOpen("hero_skill_upgrade"));         // his first skill has risen
  EXPECT_EQ(server.CountSent<ShownUIRequest>(), 1);  // no experience is left
  Close("hero_skill_upgrade");
  Tap(Slot(1));
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(Sent(), (Counts{1, 1}));
}

TEST_F(ExpItemsTest, AHeldFingerBringsALevelEveryTenthOfASecond) {
  Text("loc_hero_level_ui", "{0}/{1}");
  OpenItems(20);
  Hold(1, 0.05);
  EXPECT_EQ(Level(), "1/5");
  // 0.15 s have passed in all, so one step is done; at 0.35 s it is three. Level 4 costs 100 + 100
  // + 200, hence four items and 16 left of 20, though nothing is sent until the finger rises.
  Run(0.1);
  EXPECT_EQ(Level(), "2/5");
  Run(0.2);
  EXPECT_EQ(Level(), "4/5");
  EXPECT_EQ(Slot(1)->getParent()->At("amount")->getString(), "{C=#ffffff}16");
  EXPECT_EQ(Sent(), Counts{});
  host::TouchUp();
  Settle();
  EXPECT_EQ(Sent(), Counts{4});
  Close("hero_skill_upgrade");

  // At his cap the press ends on its own.
  Hold(1, 0.35);
  // Level 5 costs 300, three items in one step. The next step finds the cap, so the request leaves
  // while the finger is still down, and lifting it adds no second one. The bag keeps 20 - 4 - 3 =
  // 13.
  EXPECT_EQ(Sent(), (Counts{4, 3}));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_base_limited_level_tips"});
  host::TouchUp();
  Settle();
  EXPECT_EQ(Sent().size(), 2u);
  EXPECT_EQ(GetItemNum(kSmall), 13);
}

TEST_F(ExpItemsTest, ExperienceIsLostOnlyWhenThePlayerAgrees) {
  Text("loc_hero_level_ui", "{0}/{1}");
  Text("loc_hero_exp_full_content", "{0} lost");
  OpenItems(0, 2);
  // The way from level 1 to the cap takes 700, so 300 of the item's 1000 would be lost. Nothing
  // may be sent before the player confirms.
  Tap(Slot(2));
  EXPECT_EQ(Sent(), Counts{});
  EXPECT_EQ(LabelOf(Window("confirm_dialog"), "replace_label"), "300 lost");
  Tap(Window("confirm_dialog")->root->At("confirm_btn"));
  Settle();
  EXPECT_EQ(Sent(), Counts{1});
  EXPECT_EQ(Level(), "5/5");
}

// Presses go on while answers are under way, and no item counts twice.
TEST_F(ExpItemsTest, AnswersMayBeLateOrRefuse) {
  Text("loc_hero_level_ui", "{0}/{1}");
  OpenItems(3);
  server.Hold<HeroLevelUpRequest>();
  Tap(Slot(1));
  Tap(Slot(1));
  EXPECT_EQ(Level(), "3/5");
  EXPECT_EQ(Slot(1)->getParent()->At("amount")->getString(), "{C=#ffffff}1");
  server.Release<HeroLevelUpRequest>();
  Settle();
  EXPECT_EQ(Level(), "3/5");
  EXPECT_EQ(GetItemNum(kSmall), 1);
  Close("hero_skill_upgrade");

  // The labels show the 100 at once, then go back when the server refuses, and the item returns to
  // the slot. An answer that can't be read must have the same effect.
  server.Refuse<HeroLevelUpRequest>();
  Tap(Slot(1));
  EXPECT_EQ(Exp(), "100/200");
  Settle();
  EXPECT_EQ(Exp(), "0/200");
  EXPECT_EQ(Slot(1)->getParent()->At("amount")->getString(), "{C=#ffffff}1");
  server.Garble<HeroLevelUpRequest>();
  Tap(Slot(1));
  Settle();
  EXPECT_EQ(Exp(), "0/200");
  EXPECT_EQ(Slot(1)->getParent()->At("amount")->getString(), "{C=#ffffff}1");
  server.Refuse<HeroLevelUpRequest>();
  Tap(Slot(1));
  // The refusal comes after the item window has gone, but the hero window behind it must still
  // take back the experience.
  Close("floating_window");
  Settle();
  EXPECT_EQ(Exp(), "0/200");
}

TEST_F(ExpItemsTest, TheGuideFindsTheFirstItem) {
  OpenItems(1);
  event_trigger_action_focus_ui_node command;
  command.m_windowId = 411;
  command.m_nodePathName = "prop1";
  PostEvent(command.Make());
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_layer_focus_button), 1);
  Close("floating_window");
  PostEvent(command.Make());
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_layer_focus_button), 1);
}

TEST_F(ExpItemsTest, TheWindowMayCloseBeforeTheAnswer) {
  OpenItems(3);
  server.Hold<HeroLevelUpRequest>();
  // Two steps fit into 0.25 s, so two of the three items are used and the hero reaches level 3.
  Hold(1, 0.25);
  host::TouchUp();
  Close("floating_window");
  Close("hero_detail");
  server.Release<HeroLevelUpRequest>();
  Settle();
  EXPECT_EQ(GetHeroDataByHeroId(kLearns)->level, 3);
  EXPECT_EQ(GetItemNum(kSmall), 1);
  EXPECT_TRUE(IsOpen("hero_skill_upgrade"));  // his first skill has risen all the same
}

TEST_F(ExpItemsTest, WhatIsOnItsWayCountsAfterASecondOpening) {
  OpenItems(1);
  server.Hold<HeroLevelUpRequest>();
  Tap(Slot(1));
  Close("floating_window");
  Close("hero_detail");
  // Adds no item. The single one is already promised to the waiting request, so the reopened
  // window must not offer it again.
  OpenItems(0);
  Tap(Slot(1));
  EXPECT_EQ(Sent(), Counts{});
  server.Release<HeroLevelUpRequest>();
  Settle();
  EXPECT_EQ(GetItemNum(kSmall), 0);
}

TEST_F(ExpItemsTest, WhatAPressHasUsedCountsHoweverItEnds) {
  Text("loc_hero_level_ui", "{0}/{1}");
  OpenItems(20, 1);
  Hold(1, 0.15);
  // A touch on another slot ends the first press and sends its one item. At level 2 the cap is 600
  // away, so the large item would waste 400 and asks first.
  host::TouchDown({}, Slot(2));  // another finger
  EXPECT_EQ(Sent(), Counts{1});
  host::TouchUp();
  Settle();
  Close("confirm_dialog");  // the large item would be wasted

  Hold(1, 0.15);
  // Leaving by the back key ends a press as well, so its item is sent and not dropped.
  WindowManager.PressBack();
  Settle();
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(Sent(), (Counts{1, 1}));
  EXPECT_EQ(Level(), "3/5");
}

TEST_F(ExpItemsTest, WhoCannotRiseIsTold) {
  const auto tap = [&](const HeroRecord& hero) {
    Forget();
    Own(hero);
    OpenHero(kLearns);
    Tap("jingyan");
    EXPECT_FALSE(IsOpen("floating_window"));
    return Messages();
  };
  using Texts = std::vector<std::string>;
  // Headquarters of level 3 cap heroes at level 5, which a better base can lift. Level 4 allows 6,
  // the last level in the table, so the text is a different one.
  EXPECT_EQ(tap({.heroId = kLearns, .modelId = kLearns, .level = 5}), Texts{"loc_base_limited_level_tips"});
  SetBaseLevel(4);
  EXPECT_EQ(tap({.heroId = kLearns, .modelId = kLearns, .level = 6}), Texts{"loc_hero_level_max_tips"});
  EXPECT_EQ(tap({.heroId = kLearns, .modelId = kLearns, .symbiosis = true}), Texts{"loc_error_hero_in_symbiosis_tips"});
}

}  // namespace
