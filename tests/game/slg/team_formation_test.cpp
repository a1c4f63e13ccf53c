/*
 * Checks the window that sets up a troop, from the overview of the buildings that feed it to the
 * slots where heroes are placed. Troops, buildings and heroes live in global data that the fixture
 * fills before the window opens. A tap or drag that changes the troop sends an
 * SLGCreateTeamRequest with the whole form, and the troop in the data changes when the answer
 * arrives, so a test settles before it reads the result. The number of camps limits the heroes,
 * the level of the base limits the buildings and troops, and the troop's state decides whether it
 * may be changed.
 */
#include "game/common/enums.h"
#include "game/common/layout_parts.h"
#include "game/heroes/data_hero.h"
#include "game/panels/formation_units.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_623_slg_team_formation.h"
#include "host/data/building.h"
#include "host/data/center.h"
#include "host/data/models.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

using namespace BUILDING_STATE;
using namespace ENUM_BUILDING_MODEL_ID;

class TeamFormationTest : public GameTest {
 protected:
  TeamFormationTest() {
    Config("ct_hero", "hero_id,quality\n1,3\n2,3\n3,3");
    // The base levels at which the first, second and third troop open. With the base at 10, the
    // third one stays closed.
    Config("ct_slg_config", "id,value\n301,\"0,10,15\"");
    Config("ct_info", "id,column\n28,size");
    Config("ct_country_model", "id,type,usa_data_id\n111,2,1\n1046,2,2\n103,2,3\n201,1,20101");
    // The unlock_level lists give a base level for each building of a kind. At level 10,
    // "1|1|1|10|20" allows four camps and "1|1|10|20" three armies; the last of each waits for 20.
    // The 30 in slg_population is the most soldiers an army sends.
    Config("ct_new_buildings",
           "id,unlock_level,levelup_time,unlock,unlock_para,slg_population\n"
           "1,1|1|1|10|20,100,0,0,0\n2,5,100,2,7,0\n3,1|1|10|20,100,0,0,30");
    Config("ct_new_army", "id,size\n20101,1");
    DataPlayer.nation = 1;
    GameScriptDataCenter.buildings = {{.id = 1, .modelId = BUILDING_MODEL_ID_Base, .level = 10}};
    EnterScene();
    // In milliseconds; the completion and healing times below are counted from here.
    host::clocks.serverTime = 1'000'000;
    for (const std::int64_t id : {1, 2, 3}) {
      const auto hero = MakeRef<HeroRecord>();
      hero->heroId = 500 + id;
      hero->modelId = id;
      UpdateOneHeroData(hero);
    }
    Store("idling");
    // Answers with the form that was asked for, so what the window sent is what ends up in the
    // stored troop.
    server.On<SLGCreateTeamRequest>([](const SLGCreateTeamRequest& request) {
      return SLGTroopReply{MakeRef(SLGTroopData{.troopId = request.troopId, .state = "idling", .form = request.form})};
    });
  }
  Point MiddleOf(int slot) const {
    const Rect box =
        ButtonAt(Window("slg_team_formation")->root, "xiazhen", std::to_string(slot))->GetWorldBoundingBox();
    return {box.x + box.width / 2, box.y + box.height / 2};
  }
  // Replaces troop 1 by one with hero 501 in slot 2 and elite army 510 in slot 3. The flag beside
  // the id tells the two apart. An open window follows the change.
  static void Store(const std::string& state, std::optional<SLGTreating> treating = {}) {
    UpdateOneSLGTroop(MakeRef(SLGTroopData{
        .troopId = 1,
        .state = state,
        .form = SLGTroopForm{.heroOrElite = {{2, {501, true}}, {3, {510, false}}}},
        .treating = treating}));
  }
  // The reference points into the list of buildings and may not survive the next Build, so it has
  // to be used at once.
  static TRBBuilding& Build(std::int64_t id, int model, int state = kBuildingState_Normal) {
    GameScriptDataCenter.buildings.push_back({.id = id, .modelId = model, .level = 1, .state = state});
    return GameScriptDataCenter.buildings.back();
  }
  // Joins the skins of the numbered cards, with a space after each one, the last included.
  std::string Looks(const std::string& row, int count) const {
    std::string text;
    for (int i = 1; i <= count; ++i) {
      text += Window("slg_team_formation")->root->At(row + "_anim" + std::to_string(i))->getSkin() + " ";
    }
    return text;
  }
  // Entries count from 0 and lie two in a row: entry 2 is the first item of row 1.
  void TapHero(int entry) {
    const Ref<Node> row = ListIn(Window("slg_team_formation")->root->At("slider"))->ShowRow(entry / 2);
    Tap(ButtonAt(row, "item", std::to_string(entry % 2 + 1)));
    Settle();
  }
};

TEST_F(TeamFormationTest, ATroopKeepsItsLastHeroAndItsEliteArmyStaysOne) {
  Open(SLGFormationParam{});
  Tap("zhanwei");
  // Tapping a filled slot empties it. Hero 501 is the troop's one hero, and an elite army can't
  // lead, so the tap is turned down.
  Tap("xiazhen", "2");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troops_setting_no_hero"});
  // Moving the last hero to a free slot is allowed. The elite army has to stay in slot 3.
  host::Drag(MiddleOf(2), MiddleOf(5));
  Settle();
  ASSERT_EQ(server.Sent<SLGCreateTeamRequest>().size(), 1u);
  const auto slots = server.Sent<SLGCreateTeamRequest>().back().form.heroOrElite;
  EXPECT_EQ(slots.count(2), 0u);
  EXPECT_EQ(slots.at(5).id, 501);
  EXPECT_FALSE(slots.at(3).hero);
}

TEST_F(TeamFormationTest, ATroopThatIsAwayStaysAsItIs) {
  Store("marching");
  Open(SLGFormationParam{});
  Tap("zhanwei");
  Tap("xiazhen", "3");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troop_in_march"});
  EXPECT_EQ(server.Sent<SLGCreateTeamRequest>().size(), 0u);
}

TEST_F(TeamFormationTest, TheOverviewTellsWhatFeedsTheTroop) {
  // Added in the order 13, 12, 11, while the cards go by id: 11 holds the hero, 12 is free, 13 is
  // being built.
  Build(13, BUILDING_MODEL_ID_MarshalCenter, kBuildingState_Build).completeTime = 1'050'000;
  Build(12, BUILDING_MODEL_ID_MarshalCenter, kBuildingState_Levelup);
  Build(11, BUILDING_MODEL_ID_MarshalCenter);
  Build(40, BUILDING_MODEL_ID_ELITE_ARMY);
  Build(31, BUILDING_MODEL_ID_AttackArmy, kBuildingState_Levelup).completeTime = 1'070'000;
  const auto window = Open(SLGFormationParam{});
  // A camp that is levelled up still has room, so card 2 is free. Card 4 may be built at base
  // level 10, and card 5 needs level 20.
  EXPECT_EQ(Looks("hero", 5), "ordinary activation under_build build unlocked ");
  EXPECT_EQ(LabelOf(window, "hero_label"), "loc_troops_setting_hero_num1/3");
  EXPECT_EQ(LabelOf(window, "hero_anim3/time_panel/time_label"), "00:00:50");
  // 50 of the 100 seconds in levelup_time are left, so the bar is half full.
  EXPECT_EQ(window->root->At("hero_anim3/time_panel/progress_bar")->getContentSize(), (Size{35, 10}));
  EXPECT_EQ(window->root->At("elite_anim")->getSkin(), "ordinary");
  // Unlike a camp, an army that is levelled up shows as under_build.
  EXPECT_EQ(Looks("army", 4), "under_build build build unlocked ");

  for (const auto& [type, id] : {std::pair("hero", "5"), {"hero", "3"}, {"army", "4"}, {"army", "1"}}) Tap(type, id);
  EXPECT_EQ(Messages(),
            (std::vector<std::string>{"loc_instance_warlord_mission_unlock", "loc_troops_setting_in_build_tips",
                                      "loc_instance_warlord_mission_unlock", "loc_troops_setting_in_levelup_tips"}));
  // The times left tell which building was picked: camp 13 has 50 seconds to go and army 31 has
  // 70.
  for (const auto& [code, left] : {std::pair("103", "00:00:50"), {"201", "00:01:10"}}) {
    Tap("jiasu", code);
    EXPECT_EQ(LabelOf(Window("item_speedup"), "exp_label"), left);
    Close("item_speedup");
  }

  // Army 31 was added last, so it is the one at the back. The update of the progress pipe makes
  // the open window show its new state.
  GameScriptDataCenter.buildings.back().state = kBuildingState_Normal;  // it was speeded up
  DataBuilding.updateBuildingProgressPipe();
  EXPECT_EQ(Looks("army", 1), "activation ");
  // Runs past the 50 seconds of camp 13, which must become free by itself and post the red point
  // event once.
  Run(52);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_embattle_red_point_refresh), 1);
  EXPECT_EQ(Looks("hero", 5), "ordinary activation activation build unlocked ");
  Tap("hero", "2");
  EXPECT_EQ(window->root->getSkin(), "position");

  Open(SLGFormationParam{});
  // Starts as true, so that the check also fails if the event is not posted. The window has to
  // close before the event, or it would lie over the button.
  bool isCovered = true;  // the button that the guide points at
  const int listening =
      EventManager.Listen(EVENT_TYPE::e_event_type_task_focus_building_list_button, [&](const Event&) {
        isCovered = IsOpen("slg_team_formation");
      });
  Tap("hero", "4");
  EventManager.StopListening(listening);
  EXPECT_FALSE(isCovered);

  // The cards have names of their own here, and a button names its card through "face" or lies
  // inside it. The window must find cards and their parts from the buttons, not from names such as
  // hero_anim1.
  Layout(R"({"slg_popup_team_formation.ani": {"nodes": {
      "camp": {}, "b1": {"button": "hero", "face": "camp"}, "camp/wound/heal": {"button": "huifu", "skins": ["green"]},
      "camp2/b": {"button": "hero"}, "camp2/fast": {"button": "jiasu"},
      "camp2/heal": {"button": "huifu", "face": "camp2/wound"}, "camp2/wound": {},
      "tower": {}, "b2": {"button": "elite", "face": "tower"},
      "yard1/b": {"button": "army"}, "yard1/fast": {"button": "jiasu"}, "yard2/b": {"button": "army"},
      "yard2/job/fast": {"button": "jiasu"},
      "ground1/b": {"button": "xiazhen"}, "ground2/b": {"button": "xiazhen"}, "go": {"button": "zhanwei"}}}})");
  const auto root = Open(SLGFormationParam{})->root;
  EXPECT_EQ(root->At("camp")->getSkin() + " " + root->At("tower")->getSkin() + " " + root->At("yard1")->getSkin() +
                " " + root->At("yard2")->getSkin(),
            "ordinary ordinary activation build");
  // Nobody is wounded, so the healing parts stay hidden, whether they lie inside the card or are
  // tied to it by "face".
  for (const char* part : {"camp/wound", "camp2/wound", "camp2/heal"})
    EXPECT_FALSE(root->At(part)->isVisible()) << part;
  Tap("zhanwei");
  EXPECT_EQ(root->At("ground1")->getSkin() + " " + root->At("ground2")->getSkin(), "activation ordinary");
}

TEST_F(TeamFormationTest, AWoundedHeroHealsBeforeThePlayersEyes) {
  Build(11, BUILDING_MODEL_ID_MarshalCenter);
  // A treatment for the hero in slot 2 that takes 10 seconds. A startAt of 0 means that it has not
  // begun.
  const auto wound = [](std::int64_t startAt, double remain, bool isBadly) {
    return SLGTreating{{{2, {.bid = 2, .startAt = startAt, .duration = 10, .remain = remain, .isBadly = isBadly}}}};
  };
  const auto window = Open(SLGFormationParam{});
  const Ref<Node> card = window->root->At("hero_anim1");
  const struct {
    std::int64_t startAt;
    double remain;
    bool isBadly;
    const char *colour, *hurt;
    double width;
  } cases[] = {{0, 0.4, true, "red", "serious_hurt", 23.2},
               {0, 0.6, false, "green", "minor_hurt", 34.8},
               {995'000, 0.2, false, "green", "minor_hurt", 34.8},
               {999'000, 0.2, true, "red", "serious_hurt", 16.24}};
  for (const auto& [startAt, remain, isBadly, colour, hurt, width] : cases) {
    Store("treating", wound(startAt, remain, isBadly));
    EXPECT_TRUE(card->At("heal_panel")->isVisible());
    EXPECT_EQ(card->At("hp_hero")->getSkin(), colour);
    EXPECT_EQ(card->getSkin(), hurt);
    EXPECT_NEAR(card->At("hp_hero/hpbar_hero_hud")->getContentSize().width, width, 0.01);
    EXPECT_EQ(ButtonAt(window->root, "zhiliao")->isVisible(), startAt > 0);
    // A wounded hero does not count as ready, however light the wound.
    EXPECT_EQ(LabelOf(window, "hero_label"), "loc_troops_setting_hero_num0/4");
  }
  Tap("huifu", "2");
  EXPECT_TRUE(IsOpen("slg_heroheal"));
  Close("slg_heroheal");
  // The last case has 9 seconds to go, so 11 are enough to end the healing without a new message
  // from the server.
  Run(11);
  EXPECT_FALSE(card->At("heal_panel")->isVisible());
  EXPECT_FALSE(ButtonAt(window->root, "zhiliao")->isVisible());
  EXPECT_EQ(LabelOf(window, "hero_label"), "loc_troops_setting_hero_num1/4");
}

TEST_F(TeamFormationTest, TheCampsLimitHowManyHeroesAreSent) {
  Build(11, BUILDING_MODEL_ID_MarshalCenter);
  Open(SLGFormationParam{});
  Tap("zhanwei");
  // One camp gives room for one hero, and 501 takes it.
  TapHero(0);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troops_setting_no_space"});
  Window("slg_team_formation")->GoBack();
  Build(12, BUILDING_MODEL_ID_MarshalCenter);
  Open(SLGFormationParam{});
  Tap("zhanwei");
  TapHero(0);
  // With a second camp the tapped hero goes to slot 1, the first free one.
  EXPECT_TRUE(GetSLGTroopById(1)->form->heroOrElite.at(1).hero);
  Tap("xiazhen", "2");  // another one is left to lead
  Settle();
  EXPECT_EQ(GetSLGTroopById(1)->form->heroOrElite.count(2), 0u);
}

TEST_F(TeamFormationTest, EachTabSetsUpATroopOfItsOwn) {
  Build(11, BUILDING_MODEL_ID_MarshalCenter);
  Open(SLGFormationParam{});
  Tap("zhanwei");
  // The third troop needs a base of level 15 and the base has 10, so this gives the first of the
  // two messages below. The second troop opens at 10.
  Tap("tag", "3");
  Tap("tag", "2");
  TapHero(2);  // he stands in the first troop
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_upgradehq_unlock", "loc_troops_setting_same_hero"}));
  TapHero(0);
  ASSERT_EQ(server.Sent<SLGCreateTeamRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<SLGCreateTeamRequest>().back().troopId, 2);
  // Troop 1 keeps its hero and its elite army; the order for troop 2 must not touch them.
  EXPECT_EQ(GetSLGTroopById(1)->form->heroOrElite.size(), 2u);
  Tap("fanhui");
  EXPECT_EQ(Looks("hero", 1), "ordinary ");
}

TEST_F(TeamFormationTest, WhereAHeroIsDroppedDecidesWhatHeReplaces) {
  Build(11, BUILDING_MODEL_ID_MarshalCenter);  // room for one
  Open(SLGFormationParam{});
  Tap("zhanwei");
  const Ref<Node> list = Window("slg_team_formation")->root->At("slider");
  const Rect area = list->GetWorldBoundingBox();
  // Picks up the first hero near the top left of the list and drops him at the given point. While
  // he is held, slot 1 is marked as prohibited, since the single camp is taken; the mark has to go
  // after the drop, wherever that was.
  const auto drag = [&](const Point& to) {
    host::TouchDown({area.x + 20, area.y + area.height - 20}, ButtonAt(ListIn(list)->GetItem(0), "item"));
    host::TouchMove(to);
    EXPECT_EQ(Window("slg_team_formation")->root->At("base_own1")->getSkin(), "prohibit");
    host::TouchUp();
    Settle();
    EXPECT_EQ(Window("slg_team_formation")->root->At("base_own1")->getSkin(), "activation");
  };
  // A drop beside the slots is no order: neither a message nor a request follows.
  drag({area.x + area.width + 20, area.y});
  EXPECT_TRUE(Messages().empty());
  drag(MiddleOf(1));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_troops_setting_no_space"});
  EXPECT_TRUE(server.Sent<SLGCreateTeamRequest>().empty());
  // Slot 2 is taken, so the new hero replaces 501 and needs no further camp. The form still has
  // two entries, him and the elite army.
  drag(MiddleOf(2));
  EXPECT_EQ(server.Sent<SLGCreateTeamRequest>().size(), 1u);
  EXPECT_NE(GetSLGTroopById(1)->form->heroOrElite.at(2).id, 501);
  EXPECT_EQ(GetSLGTroopById(1)->form->heroOrElite.size(), 2u);
}

TEST_F(TeamFormationTest, AnAnswerMayBeRefusedOrLate) {
  Build(11, BUILDING_MODEL_ID_MarshalCenter);
  Build(12, BUILDING_MODEL_ID_MarshalCenter);
  bool isBack = false;
  Open(SLGFormationParam{.callback = [&isBack] { isBack = true; }});
  Tap("zhanwei");
  Forget();
  server.Refuse<SLGCreateTeamRequest>();
  // A refusal leaves the stored troop as it was, and slot 1 has to look free again.
  TapHero(0);
  EXPECT_EQ(GetSLGTroopById(1)->form->heroOrElite.size(), 2u);
  EXPECT_EQ(Window("slg_team_formation")->root->At("base_own1")->getSkin(), "activation");
  server.On<SLGCreateTeamRequest>([](const SLGCreateTeamRequest& request) {
    return SLGTroopReply{MakeRef(SLGTroopData{.troopId = request.troopId, .state = "idling", .form = request.form})};
  });
  // Keeps the answer back until the window has closed. TapHero can't be used meanwhile, because it
  // settles.
  server.Hold<SLGCreateTeamRequest>();
  const Ref<Node> row = ListIn(Window("slg_team_formation")->root->At("slider"))->GetItem(0);
  Tap(ButtonAt(row, "item"));
  Window("slg_team_formation")->GoBack();
  EXPECT_TRUE(isBack);
  server.Release<SLGCreateTeamRequest>();
  Settle();
  // The late answer still reaches the stored troop, which then has 501, the elite army and the new
  // hero.
  EXPECT_EQ(GetSLGTroopById(1)->form->heroOrElite.size(), 3u);
}

TEST_F(TeamFormationTest, AnArmyAimsIfItsBodyCan) {
  Layout(
      R"({"tank.ani": {"animations": {"idle": 1}, "nodes": {"body": {"skins": ["F4", "F8"], "animations": {"aim": 1}}}},
             "truck.ani": {"animations": {"idle": 1}, "nodes": {"body": {"skins": ["F4", "F8"]}}}})");
  // The tank's body has "aim": it keeps the wanted F0 and plays it. The truck's body has no such
  // animation, so it turns to F8 and plays nothing.
  for (const auto& [file, skin, animation] : {std::tuple("tank", "F0", "aim"), {"truck", "F8", ""}}) {
    const Ref<Node> model = Node::create();
    ShowUnitModel(model, MakeRef(AnimationSet{.fileBaseName = file}), "F0");
    EXPECT_EQ(model->At("body")->getSkin(), skin);
    EXPECT_EQ(model->At("body")->getCurrentAnimation(), animation);
  }
}

TEST_F(TeamFormationTest, SoldiersFillUpAsFarAsTheyAreThere) {
  const struct {
    int home, sent, filled;
  } cases[] = {{100, 5, 30}, {20, 5, 20}, {3, 5, 5}};
  Build(30, BUILDING_MODEL_ID_AttackArmy).armyModelId = 201;
  for (const auto& [home, sent, filled] : cases) {
    GameScriptDataCenter.buildings.back().armyCount = home;
    Store("idling");
    GetSLGTroopById(1)->form->armies[30] = {.bid = 30, .modelId = 201, .count = sent};
    const auto window = Open(SLGFormationParam{});
    EXPECT_EQ(ButtonAt(window->root, "bubing")->isVisible(), filled > sent);
    // The label counts soldiers who are there: with 3 at home and 5 in the form it says 3/30.
    EXPECT_EQ(LabelOf(window, "army_anim1/lv_label"),
              "loc_hero_level ({C=#ff201a}" + std::to_string(std::min(home, sent)) + "/30{C=#ffffff})");
    if (filled > sent) Tap("bubing");
    Settle();
    EXPECT_EQ(GetSLGTroopById(1)->form->armies.at(30).count, filled);
    EXPECT_EQ(GetSLGTroopById(1)->form->heroOrElite.size(), 2u);
  }
}

}  // namespace
