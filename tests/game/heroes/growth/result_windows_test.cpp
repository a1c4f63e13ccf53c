/*
 * Checks the windows that announce a hero's new star, new stage or raised skill. The fixture owns
 * one hero at star 2 and stage 2 and counts the calls of the closing callback. One test takes all
 * three windows through the same taps, while the others set up config rows, open a window and read
 * its nodes by path.
 */
#include "game/heroes/windows/growth/window_413_hero_star_success.h"
#include "game/heroes/windows/growth/window_415_hero_stage_success.h"
#include "game/heroes/windows/growth/window_422_hero_skill_upgrade.h"
#include "game/player/config_models.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

struct HeroResultTest : HeroDetailTest {
  HeroResultTest() {
    Config("ct_hero_skill", "id,icon\n71,s71.png\n72,s72.png\n73,s73.png");
    Own({.heroId = kLearns, .modelId = kLearns, .star = 2, .stage = 2});
  }
  int told = 0;
  // The lambda points at the fixture, so it must not be called after the test has ended.
  std::function<void()> Tell() {
    return [this] { ++told; };
  }
};

// The player always sees what he has won, and the caller is told of the end once.
TEST_F(HeroResultTest, AResultIsSeenBeforeItCloses) {
  const auto hero = GetHeroDataByHeroId(kLearns);
  const std::pair<int, std::function<void()>> windows[] = {
      {413, [&] { Open(HeroStarSuccessParam{kLearns, Tell()}); }},
      {415, [&] { Open(HeroStageSuccessParam{kLearns, 1, Tell()}); }},
      {422, [&] { Open(HeroSkillUpgradeParam{{71, 1, 1, 3}, GetHeroCfgById(kLearns), hero, Tell()}); }}};
  for (const auto& [id, open] : windows) {
    SCOPED_TRACE(id);
    told = 0;
    open();
    TapOutside();
    if (id == 413) WindowManager.PressBack();
    EXPECT_TRUE(IsOpen(id));
    EXPECT_EQ(told, 0);
    // Until this time has passed, neither a tap outside nor Back, which is tried on 413, closes
    // the window.
    Run(2);
    if (id == 413) {
      TapOutside();
      EXPECT_TRUE(IsOpen(id));  // it has a button
      Tap("quit");
    } else {
      TapOutside();
    }
    EXPECT_FALSE(IsOpen(id));
    EXPECT_EQ(told, 1);

    open();
    open();  // the next result comes before the player has closed this one
    WindowManager.CloseWindow(id);
    // The first close made one call. Two opens and a single close add two more, so the callback of
    // the replaced result isn't lost.
    EXPECT_EQ(told, 3);
  }
}

TEST_F(HeroResultTest, AStarShowsTheSkillsThatItBrings) {
  Config("ct_hero", "id,hero_id,quality,skill2_id,skill3_id,skill2_unlock_star,skill3_unlock_star\n50,50,2,72,73,2,3");
  Config("ct_hero_star", "id,star,skill3_level\n2,1,1\n2,2,1\n2,3,1\n2,4,2\n2,5,4\n2,6,4");
  // Stars 2 and 3 unlock skills 72 and 73. At star 4 the level of 73 goes from 1 to 2 and it is
  // shown again. At 5 it goes from 2 to 4, at 6 it stays at 4, and nothing is shown.
  const struct {
    int star;
    const char* skills;
  } cases[] = {{1, ""}, {2, "72"}, {3, "73"}, {4, "73"}, {5, ""}, {6, ""}};
  for (const auto& [star, skills] : cases) {
    SCOPED_TRACE(star);
    Own({.heroId = 50, .modelId = 50, .star = star});
    const auto root = Open(HeroStarSuccessParam{50})->root;
    for (const char* part : {"skill_star", "skill_star_anim"}) EXPECT_EQ(root->At(part)->isVisible(), *skills != 0);
    if (*skills)
      EXPECT_EQ(root->At("skill_star_anim/skill1/skill_icon")->getTextureName(), "s" + std::string(skills) + ".png");
  }
}

TEST_F(HeroResultTest, AStageShowsWhatItHasRaised) {
  Text("loc_hero_hp", "Health ");
  // The second value is the stage before the rise: 1 here, with the hero now at 2, hence +1 and
  // +2.
  const auto window = Open(HeroStageSuccessParam{kLearns, 1});
  EXPECT_EQ(LabelOf(window, "card_anim/name_label"), "+1{T=rich/arrow_left_yellow_13.png}{C=#83f735}+2");
  EXPECT_EQ(LabelOf(window, "hp_label1"), "Health 1,000");
  EXPECT_TRUE(window->root->At("skill_star_anim")->isVisible());
  Open(HeroStageSuccessParam{kLearns, 2});  // the level hasn't changed
  EXPECT_FALSE(window->root->At("skill_star_anim")->isVisible());
  Own({.heroId = kLearns, .modelId = kLearns, .star = 1, .stage = 2});
  Open(HeroStageSuccessParam{kLearns, 1});  // he hasn't the skill yet
  EXPECT_FALSE(window->root->At("skill_star_anim")->isVisible());
}

}  // namespace
