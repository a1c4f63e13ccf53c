/*
 * Tests the tab where a hero of five stars is given up for another one, and the window that
 * presents a new hero. An attempt costs items and brings a result that stays open until it is
 * saved or dropped, unless the server calls it final. Answer() sets the replies for the next
 * attempt and must come before Try(), which taps, confirms the question if there is one, and
 * waits. The last two tests open the presenting window directly and check when it may be closed
 * and what its callback does.
 */
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/windows/window_405_heroes_show.h"
#include "tests/game/heroes/roster/hero_list_fixture.h"

namespace {

constexpr auto kMaterials = "slider_reborn";

struct RebornTest : HeroListTest {
  RebornTest() {
    // An attempt costs 2 of item 700. The 7 given below pay for three attempts and leave 1, too
    // few for a fourth.
    Config("ct_hero_reborn", "id,cost_item,reborn_goal\n1,\"700,2\",41|31|21|12|11|51");
    server.Reply<HeroRebornInfoRequest>({.modelId = 41, .remainTimes = 3});
    UpdatePlayerItems({MakeRef(ItemRecord{700, 7})});
    // Heroes 1 to 3 have five stars and are listed, though 3 is locked. The other three must not
    // appear: four stars, six stars, and one in symbiosis.
    Own({.heroId = 1, .modelId = 11, .level = 2, .star = 5});
    Own({.heroId = 2, .modelId = 21, .level = 2, .star = 5});
    Own({.heroId = 3, .modelId = 31, .level = 1, .star = 5, .isLock = true});
    Own({.heroId = 4, .modelId = 11, .star = 4});
    Own({.heroId = 5, .modelId = 11, .star = 6});
    Own({.heroId = 6, .modelId = 11, .star = 5, .symbiosis = true});
  }
  void OpenTab() {
    Open(HeroListParam{Hero_List_Btn_Type::HeroReborn});
    Settle();
  }
  // What the next attempt brings. Unless it is final, the hero isn't saved yet.
  void Answer(std::int64_t heroId, std::int64_t modelId, bool isFinal = false) {
    // The same hero goes into the reply to the attempt and the reply to saving, so that saving
    // brings the very hero that was shown.
    const auto hero = MakeRef(HeroRecord{.heroId = heroId, .modelId = modelId, .star = 5});
    server.Reply<HeroRebornRequest>({.result = isFinal, .hero = hero, .remainTimes = 2});
    server.Reply<HeroRebornSaveRequest>({hero});
  }
  void Try() {
    Tap("chongsheng");
    // The question may have been switched off for the day, so it is confirmed only if it is there.
    if (IsOpen("confirm_today_not_prompt")) Tap("confirm");
    Settle();
  }
  std::string Material() const { return Label("material_anim/name_label"); }
};

TEST_F(RebornTest, AnAttemptNeedsAFreeHeroOfFiveStars) {
  // Replaces the constructor's reply: model 0 means that no target is chosen yet, so even with a
  // material there is no button for the attempt.
  server.Reply<HeroRebornInfoRequest>({.modelId = 0});
  OpenTab();
  EXPECT_EQ(Cells(kMaterials, "name_label"), "loc_hero_name_11 +0 loc_hero_name_21 +0 loc_hero_name_31 +0");
  // The third cell is the locked hero: tapping him gives a message and doesn't pick him.
  TapCell(kMaterials, 2);
  TapCell(kMaterials, 0);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_reborn_unlock_first_tips"});
  EXPECT_FALSE(At("chongsheng_button")->isVisible());
  EXPECT_EQ(Label("tips_label"), "loc_hero_reborn_tips2");
  Tap("qiehuan");
  const auto targets = ListIn(Window("hero_reborn_select_hero")->root->At("slider"));
  EXPECT_EQ(targets->ShowRow(0)->At("card_anim/name_label")->getString(), "loc_hero_name_11");
  // The targets are sorted from the lowest quality up, not as in reborn_goal, so row 4 is model
  // 41.
  Tap(targets->ShowRow(4)->At("card_anim/hero_button"));
  EXPECT_FALSE(IsOpen("hero_reborn_select_hero"));
  Settle();
  EXPECT_EQ(Label("target_anim/name_label"), "loc_hero_name_41");
  EXPECT_TRUE(At("chongsheng_button")->isVisible());
  Tap("qiehuan");  // scrolled to him, as the third card
  const auto again = ListIn(Window("hero_reborn_select_hero")->root->At("slider"));
  EXPECT_TRUE(again->GetItem(4));
  // Row 0 has no item because the list opened further down.
  EXPECT_FALSE(again->GetItem(0));
  Tap("fanhui");
  // A second tap takes the material back, and the button goes with it.
  TapCell(kMaterials, 0);
  EXPECT_FALSE(At("chongsheng_button")->isVisible());
}

TEST_F(RebornTest, AResultIsKeptOrDroppedBeforeTheHeroListIsLeft) {
  OpenTab();
  TapCell(kMaterials, 0);
  Answer(90, 21);
  Try();
  EXPECT_EQ(GetItemNum(700), 5);
  EXPECT_EQ(Material(), "loc_hero_name_21");
  Forget();
  // Closing, changing the tab and picking another hero are each refused with the same message
  // while the result is open.
  Tap("guanbi");
  Tap("xuanze", "1");
  TapCell(kMaterials, 1);
  EXPECT_EQ(Messages(), std::vector<std::string>(3, "loc_hero_reborn_choose_first_tips"));
  EXPECT_EQ(Tabs(), "list symbiosis compose decompose [reborn]");

  // An empty reply to saving means that the result was dropped: hero 1 stays, but the 2 items are
  // spent.
  server.Reply<HeroRebornSaveRequest>({});
  Tap("quxiao");
  Settle();
  EXPECT_EQ(Material(), "loc_hero_name_11");
  EXPECT_TRUE(GetHeroDataByHeroId(1));

  // All heroes are loaded anew in between: still the one that was given up leaves.
  Answer(90, 21);
  Try();
  PostEvent(EVENT_TYPE::e_event_type_update_hero_all_data);
  Tap("baocun");
  Settle();
  EXPECT_FALSE(GetHeroDataByHeroId(1));
  EXPECT_TRUE(GetHeroDataByHeroId(90));
  EXPECT_TRUE(GetHeroDataByHeroId(2));
  // The saved hero 90 takes over the pick from hero 1, so the next attempt starts from him.
  EXPECT_EQ(Cells(kMaterials, ""), "card card_select card");

  // A final result needs no saving: 90 is replaced at once and the new hero is presented.
  Answer(91, 41, true);
  Try();
  EXPECT_FALSE(GetHeroDataByHeroId(90));
  EXPECT_TRUE(IsOpen("heroes_show"));
  EXPECT_EQ(Material(), "loc_hero_name_41");
  Run(2);
  Tap("close_btn");
  Try();
  // Three attempts have used 6 of the 7 items.
  EXPECT_EQ(Messages().back(), "loc_hero_reborn_item_not_enough");
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("hero_list"));
}

TEST_F(RebornTest, TheQuestionCanRestForADay) {
  OpenTab();
  TapCell(kMaterials, 0);
  const auto isAsked = [&](bool tick) {
    Answer(90, 21);
    Tap("chongsheng");
    const bool asked = IsOpen("confirm_today_not_prompt");
    if (asked && tick) Tap("xuanze");
    if (asked) Tap("confirm");
    Settle();
    // Drops the open result, so that the next round can start again from the same hero.
    Tap("quxiao");
    Settle();
    return asked;
  };
  EXPECT_TRUE(isAsked(false));
  EXPECT_TRUE(isAsked(true));
  EXPECT_FALSE(isAsked(false));
  // Three rounds have left 1 item. Without new ones the last attempt would fail for want of items
  // and no question would come.
  UpdatePlayerItems({MakeRef(ItemRecord{700, 7})});
  // 24 hours in milliseconds: the tick counts for one day only.
  host::clocks.serverTime += 86'400'000;
  EXPECT_TRUE(isAsked(false));
}

// ---- The new hero ----

TEST_F(RebornTest, ANewHeroIsSeenBeforeHeIsTappedAway) {
  Own({.heroId = 8, .modelId = 11, .star = 3});
  int shown = 0;
  const auto window = Open(HeroesShowParam{.modelId = 11, .heroId = 8, .callback = [&shown] { ++shown; }});
  // The child with tag 1000 is there for model 11, which has a spine, and gone for model 12, which
  // shows its portrait.
  EXPECT_TRUE(window->root->getChildByTag(1000));
  // Too early: until the window has run for a while, neither this button nor going back closes it.
  Tap("close_btn");
  EXPECT_TRUE(IsOpen("heroes_show"));
  EXPECT_FALSE(WindowManager.PressBack());
  Tap("skill", "1");
  EXPECT_TRUE(IsOpen("floating_window"));
  TapOutside();
  Run(2);
  // The sound is played once for each of the hero's three stars.
  EXPECT_EQ(std::ranges::count(SoundManager.played, ENUM_SOUND_INDEX::MUSIC_STAR_SHOW), 3);
  Open(HeroesShowParam{.modelId = 12, .callback = [&shown] { ++shown; }});
  EXPECT_FALSE(window->root->getChildByTag(1000));
  EXPECT_EQ(window->root->At("commander_role/commander_portrait")->getTextureName(), "p12.png");
  // Opening the window again for another hero starts the waiting time anew, so this tap does
  // nothing either.
  Tap("close_btn");  // shown anew
  EXPECT_EQ(shown, 0);
  Run(2);
  Tap("close_btn");
  // Only the second callback has run; the first hero was replaced without the window being closed.
  EXPECT_EQ(shown, 1);
  EXPECT_FALSE(IsOpen("heroes_show"));
  Open(HeroesShowParam{.heroId = 1});  // without a model
  EXPECT_FALSE(IsOpen("heroes_show"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_commander_recruit_shown), 2);
}

TEST_F(RebornTest, SeveralNewHeroesAreShownOneAfterAnother) {
  // The callback opens the same window again while it is being closed. The closing must not take
  // the second hero away with the first.
  Open(HeroesShowParam{.modelId = 11, .callback = [] { OpenWindow(HeroesShowParam{.modelId = 21}); }});
  Run(2);
  Tap("close_btn");
  ASSERT_TRUE(IsOpen("heroes_show"));
  EXPECT_EQ(LabelOf(Window("heroes_show"), "right/name_label"), "loc_hero_name_21");
}

}  // namespace
