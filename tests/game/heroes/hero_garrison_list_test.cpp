/*
 * Drives the window in which the player puts a hero into a camp, for the camps themselves and for
 * the line-ups of the different wars. The fixture gives him six heroes and three finished camps.
 * Tests open the window with Pick, tap cards, tabs and arrows, and read the shown list back as
 * text through Listed. They compare it with the global tables and with the requests that reached
 * the test server. Since saves are answered later, Settle has to run before a result that depends
 * on the reply is checked.
 */
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/corps_battle/corps_battle_messages.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/corps_battle4/data_corps_battle4.h"
#include "game/corps_card/data_corps_card.h"
#include "game/expedition/data_expedition.h"
#include "game/guide/focus.h"
#include "game/heroes/camp_messages.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/heroes/windows/window_430_hero_garrison_list.h"
#include "game/maze/data_ore.h"
#include "game/maze/ore_messages.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/ui/focus_layer.h"
#include "tests/fixture.h"

namespace {

using namespace BUILDING_STATE;

// Consecutive on purpose, as SetCamps counts up from kFirst.
constexpr std::int64_t kFirst = 11, kSecond = 12, kThird = 13;  // camps

// Heroes 1 to 6: the second and third are of one model.
class HeroGarrisonListTest : public GameTest {
 protected:
  HeroGarrisonListTest() {
    // In milliseconds, so a wound that starts at second 1000 starts now.
    host::clocks.serverTime = 1'000'000;
    Config("ct_hero",
           "id,hero_id,quality,icon\n1001,1001,3,1001\n1002,1002,4,1002\n1005,1005,3,1005\n1006,1006,3,1006\n"
           "1007,1007,3,1007");
    // The level comes before the star. Heroes 4, 5 and 6 share level and quality, so stars and
    // then models decide their order; hero 3 comes last through his level 2.
    Add(1, 1001, 31, 1);
    Add(2, 1002, 30, 1);
    Add(3, 1002, 2, 1);
    Add(4, 1005, 30, 4);
    Add(5, 1006, 30, 2);
    Add(6, 1007, 30, 2);
    SetCamps({kBuildingState_Normal, kBuildingState_Normal, kBuildingState_Normal});
    EnterScene();
  }

  static void Add(std::int64_t id, std::int64_t modelId, int level, int star) {
    UpdateOneHeroData(MakeRef(HeroRecord{.heroId = id, .modelId = modelId, .level = level, .star = star}));
  }
  static void SetCamps(std::vector<int> states) {
    GameScriptDataCenter.buildings.clear();
    for (int i = 0; i < std::ssize(states); ++i) {
      GameScriptDataCenter.buildings.push_back(
          {.id = kFirst + i, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_MarshalCenter, .state = states[i]});
    }
    // The window reads the camp list, which has to be built again after the buildings are
    // replaced.
    UpdateAllHeroCampList();
  }
  Ref<WindowBase> Pick(HeroGarrisonListParam param) { return Open(param); }
  // Positions start at 1, with three cards to a row: position 5 is row 4 / 3 = 1, card 4 % 3 + 1 =
  // 2. The row is shown first so that its nodes hold the right hero.
  Ref<Node> Card(int position) {
    const auto row = ListIn(Window("hero_garrison_list")->root->At("slider"))->ShowRow((position - 1) / 3);
    return row->At("card_anim" + std::to_string((position - 1) % 3 + 1));
  }
  void TapCard(int position) { Tap(Card(position)->At("card_button")); }
  // The models as they are listed, the chosen one with a star.
  std::string Listed() {
    std::string text;
    for (int i = 1; i <= 6; ++i) {
      const auto card = Card(i);
      if (!card->isVisible()) break;
      text += card->At("head_card_icon")->getTextureName();
      // Matches both card_select and healing_select.
      text += card->getSkin().ends_with("_select") ? "* " : " ";
    }
    return text;
  }
};

TEST_F(HeroGarrisonListTest, AHeroStandsInOneCamp) {
  const auto window = Pick({.buildId = kSecond, .emBattleType = HERO_FORMATION::LEGION_WAR});
  EXPECT_EQ(LabelOf(window, "title/title_label"), "loc_hero_base_title");
  EXPECT_EQ(window->root->getSkin(), "unselected");
  EXPECT_EQ(Listed(), "1001 1002 1005 1006 1007 1002 ");  // level, quality, stars, model
  TapCard(2);
  Settle();
  EXPECT_EQ(gCorpsBattleData.attackList, (std::map<std::int64_t, std::int64_t>{{kSecond, 2}}));
  EXPECT_EQ(window->root->getSkin(), "ordinary");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_corps_battle_red_point_refresh), 1);
  TapCard(2);
  // A second tap on the same card sends no second save.
  EXPECT_EQ(server.CountSent<CorpsBattleSaveFormationRequest>(), 1);
  Tap("xia");
  // Hero 2 stands in the camp just left, which bars hero 3 as well, since both are of model 1002.
  EXPECT_EQ(Listed(), "1001 1005 1006 1007 ");  // without the other one of his model
  Tap("shang");
  // In his own camp he comes first, and the other hero of his model is listed again.
  EXPECT_EQ(Listed(), "1002* 1001 1005 1006 1007 1002 ");
  Tap("zhenrong", "2");
  // Attackers don't bar anyone from the defence tab.
  EXPECT_EQ(Listed(), "1001 1002 1005 1006 1007 1002 ");
  DeleteOneHero(1);
  // The window still shows the deleted hero. The tap finds him gone, lists the rest anew and sends
  // nothing.
  TapCard(1);  // he has left since
  EXPECT_EQ(Listed(), "1002 1005 1006 1007 1002 ");
  EXPECT_EQ(server.CountSent<CorpsBattleSaveFormationRequest>(), 1);
}

TEST_F(HeroGarrisonListTest, ADefenderWhoHasLeftShowsNothingOfTheAttacker) {
  Config("ct_hero", "id,hero_id,skill1_id\n1008,1008,71");
  Add(7, 1008, 1, 1);
  gCorpsBattleData.attackList = {{kFirst, 7}};
  // Hero 99 isn't owned, so the defence tab has nobody to show and must clear what it took from
  // hero 7.
  gCorpsBattleData.defendList = {{kFirst, 99}};
  const auto root = Pick({.buildId = kFirst, .emBattleType = HERO_FORMATION::LEGION_WAR})->root;
  const Ref<Node> skill = root->At("skill_anim/skill_anim1"), value = root->At("number_label1");
  EXPECT_TRUE(skill->isVisible());
  EXPECT_NE(value->getString(), "");
  Tap("zhenrong", "2");
  EXPECT_FALSE(skill->isVisible());
  EXPECT_EQ(value->getString() + root->At("attribute_label5")->getString(), "");
}

TEST_F(HeroGarrisonListTest, TwoQuickChoicesBothCountAndARefusedOneGoesBack) {
  gCorpsBattleData.attackList = {{kSecond, 4}};
  Pick({.buildId = kFirst, .emBattleType = HERO_FORMATION::LEGION_WAR});
  TapCard(1);
  Tap("shang");
  // The first choice has been sent but not answered yet; from here on the replies wait.
  server.Hold<CorpsBattleSaveFormationRequest>();
  TapCard(2);
  using Heroes = std::map<std::int64_t, std::int64_t>;
  // A save carries the whole line-up, so the second has to include the first choice or it would
  // undo it.
  EXPECT_EQ(server.Sent<CorpsBattleSaveFormationRequest>().at(1).heroes, (Heroes{{kFirst, 1}, {kSecond, 2}}));
  server.Refuse<CorpsBattleSaveFormationRequest>();
  server.Release<CorpsBattleSaveFormationRequest>();
  Settle();
  // Both saves are refused, so the line-up from before the first tap returns, and hero 1 is free
  // again.
  EXPECT_EQ(gCorpsBattleData.attackList, (Heroes{{kSecond, 4}}));
  EXPECT_EQ(Listed(), "1005* 1001 1002 1006 1007 1002 ");
}

TEST_F(HeroGarrisonListTest, WhatTheServerHasAcceptedLastComesBack) {
  using Heroes = std::map<std::int64_t, std::int64_t>;
  gOreData.attackList = {{kFirst, 4}};
  Pick({.buildId = kFirst, .emBattleType = HERO_FORMATION::MINE_WAR});
  server.Hold<OreSaveFormationRequest>();
  TapCard(2);
  TapCard(3);
  server.Refuse<OreSaveFormationRequest>();
  server.Release<OreSaveFormationRequest>();
  Settle();
  // Going back just one step would leave the first tapped hero, whom the server never accepted.
  EXPECT_EQ(gOreData.attackList, (Heroes{{kFirst, 4}}));

  // Asked for before the save.
  server.Reply<OreSaveFormationRequest>({});
  server.Reply<OreFormationRequest>({.attack = {{kFirst, 4}}});
  // This reply still names hero 4 and arrives after the tap. It must not overwrite the newer
  // choice of hero 1.
  RequestOreBattleFormaiton();
  TapCard(2);
  Settle();
  EXPECT_EQ(gOreData.attackList.at(kFirst), 1);
}

TEST_F(HeroGarrisonListTest, EachWarHasItsLineUps) {
  using Heroes = std::map<std::int64_t, std::int64_t>;
  // Takes a pointer to a member and gives the camps in the same form as the other line-ups,
  // leaving out empty slots.
  const auto camps = [](auto hero) {
    return [hero] {
      Heroes heroes;
      for (const auto& [id, camp] : gPlayerData.garrisonListCache) {
        if ((*camp).*hero != 0) heroes[id] = (*camp).*hero;
      }
      return heroes;
    };
  };
  const auto attackers = camps(&HeroCampRecord::attackHeroId), defenders = camps(&HeroCampRecord::defenseHeroId);
  // Tab 1 holds the attackers and tab 2 the defenders. The same hero is put into the same camp
  // each time, so a case would fail if another line-up barred him or took the save.
  const struct {
    int kind, tab;
    std::function<Heroes()> heroes;
  } cases[] = {
      {HERO_FORMATION::CAMPS, 1, attackers},
      {HERO_FORMATION::CAMPS, 2, defenders},
      {HERO_FORMATION::LEGION_WAR, 2, [] { return gCorpsBattleData.defendList; }},
      {HERO_FORMATION::MINE_WAR, 1, [] { return gOreData.attackList; }},
      {HERO_FORMATION::MINE_WAR, 2, [] { return gOreData.defendList; }},
      {HERO_FORMATION::BOSS, 1, [] { return gActivityData.bossHeroFormationList; }},
      {HERO_FORMATION::EXPEDITION, 1, [] { return gExpeditionData.formData.soldier.hero; }},
      {HERO_FORMATION::EXPEDITION, 2, [] { return gExpeditionData.formData.defend.hero; }},
      {HERO_FORMATION::TABLE_WAR, 1, [] { return gCorpsCard.joinHeroes; }},
      {HERO_FORMATION::SCRUM_WAR, 1, [] { return gCorpsBattle4Data.attackList; }},
      {HERO_FORMATION::SCRUM_WAR, 2, [] { return gCorpsBattle4Data.defendList; }}};
  for (const auto& [kind, tab, heroes] : cases) {
    Pick({.buildId = kThird, .selectTabIndex = tab, .emBattleType = kind});
    TapCard(1);
    Settle();
    EXPECT_EQ(heroes(), (Heroes{{kThird, 1}})) << kind << ", " << tab;
    EXPECT_EQ(Window("hero_garrison_list")->root->getSkin(), "ordinary") << kind << ", " << tab;
  }
  // The defenders of the table war are those of the camps.
  Pick({.buildId = kThird, .selectTabIndex = 2, .emBattleType = HERO_FORMATION::TABLE_WAR});
  // Hero 1 was put there by the second case, through the camps' own defence tab.
  EXPECT_EQ(Listed().substr(0, 6), "1001* ");
  TapCard(2);
  Settle();
  EXPECT_EQ(defenders(), (Heroes{{kThird, 2}}));
}

TEST_F(HeroGarrisonListTest, WhoHasFoughtIsLeftOut) {
  // Those who have fought are kept by model, not by hero id, so model 1002 below takes both heroes
  // 2 and 3 off the list.
  gCorpsCard.upHeroId = {1001};
  Pick({.buildId = kFirst, .emBattleType = HERO_FORMATION::TABLE_WAR});
  EXPECT_EQ(Listed(), "1002 1005 1006 1007 1002 ");
  const auto challenge = MakeRef<ActivityRecord>();
  challenge->bossChallenge = MakeRef(BossChallengeRecord{.heroModelId = {1002}});
  gActivityData.activities[1701] = challenge;
  Pick({.buildId = kFirst, .emBattleType = HERO_FORMATION::BOSS, .isBossBattle = true, .actId = 1701});
  EXPECT_EQ(Listed(), "1001 1005 1006 1007 ");
}

TEST_F(HeroGarrisonListTest, OnlyAShownTabIsTapped) {
  // The touch nodes name the node that is their face. When the second tab is hidden, its touch
  // node must go with it, or it could still be tapped.
  Layout(R"({"ui_hero_garrison_list.ani": {"nodes": {
      "side1": {}, "touch1": {"button": "zhenrong", "id": "1", "face": "side1"},
      "side2": {}, "touch2": {"button": "zhenrong", "id": "2", "face": "side2"}}}})");
  const auto window = Pick({.buildId = kFirst, .onlyShowDefend = true});
  EXPECT_FALSE(window->root->At("side2")->IsShown());
  EXPECT_FALSE(window->root->At("touch2")->IsShown());
  Pick({.buildId = kFirst});
  Tap("zhenrong", "2");
  EXPECT_EQ(window->root->At("side2")->getSkin(), "select");
}

TEST_F(HeroGarrisonListTest, TheCitysCampHasADefender) {
  const auto window = Pick({.buildId = kFirst, .onlyShowDefend = true});
  EXPECT_EQ(LabelOf(window, "tag1_anim/tag_label"), "loc_player_hero_in_def");
  EXPECT_FALSE(window->root->At("tag2_anim")->isVisible());
  TapCard(3);
  Settle();
  // The single tab shown here is the defence, so the save goes out as type 1 even though no tab
  // was chosen.
  EXPECT_EQ(server.Sent<SaveCampHeroRequest>().at(0).type, 1);
  EXPECT_EQ(gPlayerData.garrisonListCache[kFirst]->defenseHeroId, 4);
  EXPECT_EQ(Listed().substr(0, 6), "1005* ");
  EXPECT_EQ(CountPosted(event_change_hero::kEvent), 1);  // the city draws him
  server.Refuse<SaveCampHeroRequest>();
  TapCard(2);
  Settle();
  // The refused choice is taken back and hero 4 is first again.
  EXPECT_EQ(Listed().substr(0, 6), "1005* ");
}

TEST_F(HeroGarrisonListTest, CampsThatAreBuiltHaveNoPage) {
  // The second camp is being upgraded and has no page, so asking for it opens the first. The arrow
  // goes round from 1 to 3 and back to 1, and the titles keep the camps' own numbers.
  SetCamps({kBuildingState_Normal, kBuildingState_Levelup, kBuildingState_Normal});
  Text("loc_hero_base_title", "Camp {0}");
  const auto window = Pick({.buildId = kSecond});
  for (const char* const title : {"Camp 1", "Camp 3", "Camp 1"}) {
    EXPECT_EQ(LabelOf(window, "title/title_label"), title);
    Tap("shang");
  }
  SetCamps({kBuildingState_Build});
  Pick({});
  EXPECT_EQ(window->root->getSkin(), "empty");
  // With no page at all the arrow has nowhere to go and the empty window has to stay.
  Tap("xia");
  EXPECT_TRUE(window->root->At("empty_label")->isVisible());
}

TEST_F(HeroGarrisonListTest, TheWoundedHealWhileTheyAreShown) {
  const auto wound = [](std::int64_t id, std::int64_t seconds) {
    UpdateWoundHeroData(MakeRef(WoundedHeroRecord{.id = id, .startAt = 1000, .duration = seconds}));
  };
  wound(1, 3);
  wound(2, 60);
  Pick({.buildId = kFirst});
  EXPECT_EQ(Card(1)->getSkin(), "healing");
  // Hero 1 heals for 3 seconds, and a part of the first has already gone by.
  EXPECT_EQ(Card(1)->At("healing_label2")->getString(), "00:00:02");
  TapCard(1);  // he may stand there all the same
  Settle();
  EXPECT_EQ(Card(1)->getSkin(), "healing_select");
  Tap("zhenrong", "2");
  // Hero 1 is first on the defence tab too, but wounds aren't shown there.
  EXPECT_EQ(Card(1)->getSkin(), "card");
  Tap("zhenrong", "1");
  Run(4);
  EXPECT_FALSE(CheckIsWoundHero(1));
  // His card changes by itself while the window is open and keeps its selection.
  EXPECT_EQ(Card(1)->getSkin(), "card_select");
  EXPECT_EQ(Card(2)->getSkin(), "healing");
  const std::string before = Card(2)->At("healing_label2")->getString();
  Run(2);
  // The countdown of hero 2 must go on after the first hero has healed.
  EXPECT_NE(Card(2)->At("healing_label2")->getString(), before);
}

TEST_F(HeroGarrisonListTest, TheTutorialPointsAtOneCard) {
  Pick({.buildId = kFirst});
  Run(1);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_hero_garrison_ui), 1);
  event_trigger_action_focus_garrison_hero focus;
  focus.m_heroIdx = 2;
  PostEvent(focus.Make());
  // While card 2 has the focus, another card, the close button and a tap outside are without
  // effect.
  TapCard(1);
  Tap("guanbi");
  TapOutside();
  EXPECT_TRUE(IsOpen("hero_garrison_list"));
  EXPECT_EQ(server.CountSent<SaveCampHeroRequest>(), 0);
  TapCard(2);
  Settle();
  EXPECT_EQ(gPlayerData.garrisonListCache[kFirst]->attackHeroId, 2);
  focus.m_heroIdx = 1;
  PostEvent(focus.Make());
  // The chosen hero has moved to the front. Tapping him saves nothing, and the focus stays until
  // the tutorial moves it.
  TapCard(1);  // he stands there already
  EXPECT_TRUE(RefCast<FocusLayer>(Window(FocusLayer::kWindowId))->getFocusButtonNode());
  PostEvent(EVENT_TYPE::e_event_trigger_action_focus_garrison_close_button);
  // Now the close button has the focus, so the cards are blocked and the count of saves stays at
  // 1.
  TapCard(3);
  EXPECT_EQ(server.CountSent<SaveCampHeroRequest>(), 1);
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("hero_garrison_list"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_hero_garrison_close), 1);

  Pick({.buildId = kFirst});
  PostEvent(focus.Make());
  // Once another node takes the focus, the window must stop blocking its own buttons, or it
  // couldn't be closed.
  FocusOneButton2(Node::create());  // the tutorial goes on elsewhere
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("hero_garrison_list"));
}

}  // namespace
