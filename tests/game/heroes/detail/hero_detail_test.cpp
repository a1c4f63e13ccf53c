/*
 * Tests the hero window as a whole: which tabs it offers, how the arrows walk through the list it
 * was opened with, what its buttons do, and what it tells other windows. Most tests store heroes
 * first, open the window with a HeroDetailParam and compare labels, skins, messages or posted
 * events. Several change a stored hero or the headquarters while the window is open, to check that
 * it works with the present data and not with what it saw on opening. Tables of cases run in order
 * and share state, so a row can depend on the rows before it.
 */
#include <algorithm>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/player/service_messages.h"
#include "tests/game/heroes/detail/hero_detail_fixture.h"

namespace {

TEST_F(HeroDetailTest, EachHeroHasTheTabsThatHeCanUse) {
  Own({.heroId = kLearns, .modelId = kLearns, .star = 1});
  Own({.heroId = kArmed, .modelId = kArmed, .star = 1});
  const struct {
    std::int64_t modelId, heroId;
    int pageType;
    const char *tabs, *look;
  } cases[] = {
      {kLearns, kLearns, 0, "[attribute] star equip awaken", "ordinary"},
      {kLearns, kLearns, Hero_Detail_Btn_Type::UpgradeStar, "attribute [star] equip awaken", "ordinary"},
      {kLearns, kLearns, Hero_Detail_Btn_Type::Awake, "attribute star equip [awaken]",
       "awaken"},  // the star isn't asked
      {kLearns, kLearns, Hero_Detail_Btn_Type::Friendship, "[attribute] star equip awaken", "ordinary"},
      {kLearns, 0, Hero_Detail_Btn_Type::HeroEquip, "[attribute] star awaken", "ordinary"},
      {kLearns, 99, 0, "[attribute] star awaken", "ordinary"},  // gone
      {kPlain, 0, Hero_Detail_Btn_Type::UpgradeStar, "[attribute]", "ordinary"},
      {kArmed, kArmed, Hero_Detail_Btn_Type::HeroSkin, "attribute star equip [skin] awaken plus", "skin"},
  };
  // A tab the hero lacks falls back to the first one. Equipment needs an owned hero, so it is
  // missing for ID 0 and for 99, which nobody has; the lock button follows the same rule.
  for (const auto& [modelId, heroId, pageType, tabs, look] : cases) {
    Open(HeroDetailParam{.modelId = modelId, .heroId = heroId, .pageType = pageType});
    EXPECT_EQ(Tabs(), tabs) << modelId << " " << pageType;
    EXPECT_EQ(Window("hero_detail")->root->getSkin(), look);
    EXPECT_EQ(Button("suoding")->isVisible(), GetHeroDataByHeroId(heroId) != nullptr);
    Tap("back_btn");
  }
  Settle();
  // Five of the eight cases open on the attributes; the others start on the star, awakening and
  // skin tabs.
  EXPECT_EQ(server.CountSent<ShownUIRequest>(), 5);  // the attributes were looked at
}

TEST_F(HeroDetailTest, AModelThatDoesNotExistOpensNothing) {
  // Without a parameter there is no model to look up, so the window must not appear at all.
  Open("hero_detail");
  EXPECT_FALSE(IsOpen("hero_detail"));
}

TEST_F(HeroDetailTest, SomeTabsNeedStars) {
  Own({.heroId = kArmed, .modelId = kArmed, .star = 1});
  OpenHero(kArmed);
  // Awakening needs star 3 and the weapon star 2 in the hero table. With one star both taps are
  // refused with a message, yet the tabs stay visible. Three stars satisfy both.
  Tap("tag_anim5");
  Tap("tag_anim6");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_hero_function_unlock_tips", "loc_hero_function_unlock_tips"}));
  EXPECT_EQ(Tabs(), "[attribute] star equip skin awaken plus");
  Own({.heroId = kArmed, .modelId = kArmed, .star = 3});
  Open(HeroDetailParam{.modelId = kArmed, .heroId = kArmed});
  Tap("tag_anim5");
  EXPECT_EQ(Tabs(), "attribute star equip skin [awaken] plus");
  Tap("tag_anim6");
  EXPECT_EQ(Tabs(), "attribute star equip skin awaken [plus]");
}

TEST_F(HeroDetailTest, TheArrowsLeadInACircle) {
  Own({.heroId = kLearns, .modelId = kLearns, .star = 1});
  // This hero's ID differs from his model's, so a mix-up of the two would show here.
  Own({.heroId = 7, .modelId = kArmed, .star = 1});
  const HeroDetailParam param{
      .modelId = kLearns,
      .heroId = kLearns,
      .heroDataList = {{kLearns, kLearns}, {kPlain}, {kArmed, 7}},
      .heroIdx = 1,
      .sourceType = "HeroList",
      .pageType = Hero_Detail_Btn_Type::UpgradeStar};
  Open(param);
  const auto shown = [&] { return Label("name_label"); };
  Tap("front_btn");
  EXPECT_EQ(shown(), "loc_hero_name_30+0");
  EXPECT_EQ(Tabs(), "attribute [star] equip skin awaken plus");
  // The star tab came from the parameter and not from a tap, so the model that can't rise isn't
  // skipped yet.
  Tap("front_btn");
  EXPECT_EQ(shown(), "loc_hero_name_20+3");  // a model, at the highest stage
  EXPECT_EQ(Tabs(), "[attribute]");

  // On the star tab, once it has been entered by a tap, they skip heroes who can't rise.
  Tap("next_btn");
  Tap("tag_anim2");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_hero_star_ui), 1);
  Tap("next_btn");
  EXPECT_EQ(shown(), "loc_hero_name_10+0");
  Tap("next_btn");
  EXPECT_EQ(shown(), "loc_hero_name_30+0");

  // The tab is kept by its kind, otherwise by its place; otherwise it is the first.
  Tap("tag_anim4");
  Tap("next_btn");
  EXPECT_EQ(Tabs(), "[attribute] star equip awaken");  // without other skins
  // Leaving the star tab ends the skipping, and the plain model can be reached again.
  Tap("tag_anim3");
  Tap("next_btn");
  EXPECT_EQ(Tabs(), "[attribute]");
  EXPECT_EQ(shown(), "loc_hero_name_20+3");
}

TEST_F(HeroDetailTest, WhoGoesLeavesTheArrows) {
  for (const std::int64_t id : {kLearns, kPlain, kArmed}) Own({.heroId = id, .modelId = id, .star = 1});
  Open(HeroDetailParam{.modelId = kLearns,
                       .heroId = kLearns,
                       .heroDataList = {{kArmed, kArmed}, {kLearns, kLearns}, {kPlain, kPlain}},
                       .heroIdx = 2});
  // The deleted hero stood before the shown one. If the position stayed 2 in the shortened list,
  // it would mean the plain hero, and the next step would lead back to the one already shown.
  DeleteOneHero(kArmed);
  Tap("next_btn");
  EXPECT_EQ(Label("name_label"), "loc_hero_name_20+0");
  // One entry remains, so there is nowhere for the arrows to lead.
  DeleteOneHero(kLearns);
  EXPECT_FALSE(At("next_btn")->isVisible());
  DeleteOneHero(kPlain);  // the one who is shown: his model stays
  EXPECT_EQ(Tabs(), "[attribute]");
  EXPECT_FALSE(Button("suoding")->isVisible());
  EXPECT_EQ(Button("qianwang")->At("btn_label")->getString(), "loc_how_to_get_hero");
}

TEST_F(HeroDetailTest, TheHeroListHearsOfTheEnd) {
  const struct {
    const char* sourceType;
    bool isCloseHeroList;
    int returned, listOpen;
  } cases[] = {{"HeroList", false, 1, true}, {"HeroList", true, 1, false}, {"CollectionList", true, 0, true}};
  // The count in the third column serves two events: entering from the hero list and returning to
  // it. Both belong to that source alone. The wish to close the list is also ignored for another
  // source, so the collection case leaves it open.
  for (const auto& [sourceType, isCloseHeroList, returned, listOpen] : cases) {
    Forget();
    Open("hero_list");
    Open(HeroDetailParam{.modelId = kLearns, .sourceType = sourceType, .isCloseHeroList = isCloseHeroList});
    Run(1);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_hero_detail_ui), returned);
    Tap("back_btn");
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_hero_close_detail), 1);
    EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_return_hero_list_ui), returned);
    EXPECT_EQ(IsOpen("hero_list"), listOpen);
  }
}

TEST_F(HeroDetailTest, TheGoButtonLeadsToTheNextStep) {
  const struct {
    const char* what;
    std::int64_t modelId;
    std::optional<int> stage;  // of an owned hero
    int baseLevel;
    const char *button, *hint;
  } cases[] = {{"a model", kLearns, {}, 3, "loc_how_to_get_hero", ""},
               {"below the stage's cap", kLearns, 1, 3, "loc_hero_stage_up", ""},
               {"at the cap", kLearns, 2, 3, "loc_goto_base", "loc_base_limited_stage_tips"},
               {"at the last cap", kLearns, 3, 4, "", "loc_server_hero_stage_max"},
               {"without stages", kPlain, 0, 3, "", ""}};
  for (const auto& [what, modelId, stage, baseLevel, button, hint] : cases) {
    SCOPED_TRACE(what);
    SetBaseLevel(baseLevel);
    // The first row needs a model nobody owns, so it has to run before the rows that store the
    // same hero. An empty stage means that nothing is stored.
    if (stage) Own({.heroId = modelId, .modelId = modelId, .star = 1, .stage = *stage});
    OpenHero(modelId);
    const Ref<Node> go = Button("qianwang");
    EXPECT_EQ(go->isVisible() ? go->At("btn_label")->getString() : "", button);
    EXPECT_EQ(Label("tips_label"), hint);
    Tap("back_btn");
  }

  const auto hero = Own({.heroId = kLearns, .modelId = kLearns, .star = 1, .symbiosis = true});
  Forget();
  // Two obstacles hold at once, and symbiosis is reported first. With it gone, the same open
  // window tells of the low headquarters.
  SetBaseLevel(1);
  OpenHero(kLearns);
  EXPECT_EQ(Button("qianwang")->getSkin(), "grey");
  Tap("qianwang");
  hero->symbiosis = false;
  Tap("qianwang");
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_error_hero_in_symbiosis_tips", "loc_task_button_unlock_2"}));
  // The window isn't opened again, so the tap itself must look at the new headquarters level.
  SetBaseLevel(3);
  Tap("qianwang");
  EXPECT_TRUE(IsOpen("hero_stage"));
  Close("hero_stage");
  hero->stage = 2;
  // Stage 2 is the cap at this headquarters. The event makes the window draw itself again, and the
  // button now leads to the base.
  PostEvent(EVENT_TYPE::e_event_type_hero_stage_success);
  Open("hero_list")->setVisible(false);  // it waits behind this window
  Tap("qianwang");
  EXPECT_FALSE(IsOpen("hero_detail"));
  // A list that is merely hidden must close too, or it would remain over the city.
  EXPECT_FALSE(IsOpen("hero_list"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_action_move_and_select_building), 1);
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  OpenHero(kLearns);
  Tap("qianwang");
  // From the world map the city has to be entered first; the building is selected after the change
  // of scene.
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_action_move_and_select_building), 2);
}

TEST_F(HeroDetailTest, AFigureOrAPortrait) {
  Own({.heroId = kArmed, .modelId = kArmed, .star = 3, .weaponLvl = 51});
  const auto window = Open(HeroDetailParam{.modelId = kArmed, .heroId = kArmed});
  const Ref<Node> middle = window->root->At("middle"), portrait = middle->At("commander_role");
  // Counts the children with tag 1000, which marks the animated figure. Drawing again must replace
  // the figure and not add a second.
  const auto figures = [&] {
    return std::ranges::count(middle->getChildren(), 1000, [](const auto& node) { return node->getTag(); });
  };
  PostEvent(EVENT_TYPE::e_event_type_hero_reset_success);  // drawn again
  EXPECT_EQ(figures(), 1);
  EXPECT_TRUE(middle->getChildByTag(1000)->isVisible());
  EXPECT_FALSE(portrait->isVisible());
  EXPECT_EQ(middle->At("plus_lv_anim")->isVisible(), true);
  Tap("tag_anim4");
  EXPECT_FALSE(middle->getChildByTag(1000)->isVisible());  // the skin stands there

  // The window is already open and takes the new parameter, so the nodes fetched above remain
  // valid. This model has no bones in the hero table, so the old figure has to go and the portrait
  // takes over.
  Open(HeroDetailParam{.modelId = kPlain});
  EXPECT_EQ(figures(), 0);
  EXPECT_TRUE(portrait->isVisible());
  EXPECT_EQ(portrait->At("commander_portrait")->getTextureName(), "p20.png");
  EXPECT_FALSE(middle->At("plus_lv_anim")->isVisible());
}

TEST_F(HeroDetailTest, AHeroIsLockedAndReset) {
  const auto hero = Own({.heroId = kLearns, .modelId = kLearns, .star = 1, .initStar = 1});
  OpenHero(kLearns);
  // Forgets first and settles last, so each call returns the messages of its own tap, including
  // those that come with the answer.
  const auto tap = [&](const char* button) {
    Forget();
    Tap(button);
    Settle();
    return Messages();
  };
  using Texts = std::vector<std::string>;
  EXPECT_EQ(tap("suoding"), Texts{"loc_hero_lock_tips"});
  EXPECT_EQ(Button("suoding")->getSkin(), "lock");
  EXPECT_EQ(tap("chongzhi"), Texts{"loc_hero_reset_tips1"});
  EXPECT_EQ(tap("suoding"), Texts{"loc_hero_unlock_tips"});
  EXPECT_EQ(Button("suoding")->getSkin(), "open");
  EXPECT_EQ(tap("chongzhi"), Texts{"loc_hero_reset_tips2"});  // he hasn't grown
  // One level above the start is enough to count as grown. Symbiosis then becomes the next reason
  // to refuse, and without it the reset window opens.
  hero->level = 2;
  hero->symbiosis = true;
  EXPECT_EQ(tap("chongzhi"), Texts{"loc_error_hero_in_symbiosis_tips"});
  hero->symbiosis = false;
  EXPECT_EQ(tap("chongzhi"), Texts{});
  EXPECT_TRUE(IsOpen("hero_reset"));

  Close("hero_reset");

  // A copy takes the place of the old record. The window must lock and check the stored one; with
  // a record kept from opening, the next reset would not find him locked.
  UpdateOneHeroData(MakeRef<HeroRecord>(*hero));  // the server tells of him anew
  tap("suoding");
  EXPECT_EQ(tap("chongzhi"), Texts{"loc_hero_reset_tips1"});
  tap("suoding");

  server.Refuse<HeroLockRequest>();
  EXPECT_EQ(tap("suoding"), Texts{});
  // A refused lock leaves the button as it was and gives no message of success.
  EXPECT_EQ(Button("suoding")->getSkin(), "open");
}

}  // namespace
