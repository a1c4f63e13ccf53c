// The terminal program, used as a person does: what a line shows, and what it refuses.
#include "app/client.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>
#include <map>

#include "app/changes.h"
#include "app/world.h"
#include "game/common/localization.h"
#include "game/player/player_records.h"
#include "game/slg/enums.h"
#include "game/slg/windows/map/slg_map.h"
#include "game/startup/bootstrap.h"
#include "host/call.h"
#include "host/config_table.h"
#include "host/files.h"
#include "host/host.h"
#include "host/net/local_server.h"
#include "host/platform.h"
#include "host/ui/layout.h"

namespace {

class ClientTest : public testing::Test {
 protected:
  ClientTest() { EXPECT_EQ(StartSampleGame(), ""); }
  ~ClientTest() override {
    host::Reset();
    bootstrap::Exit();
  }

  std::string Do(const std::string& line) {
    const Client::Result result = client.Execute(line);
    EXPECT_TRUE(result.ok) << line << "\n" << result.text;
    return result.text;
  }

  Client client;
};

TEST(PictureTest, ClocksThatGoOnAreNoNews) {
  const auto tell = [](const std::string& before, const std::string& now) {
    const auto take = [](const std::string& line) {
      return Picture{.place = "here", .windows = {{.id = 1, .title = "1 one", .lines = {line}}}};
    };
    return PrintChanges(take(before), take(now));
  };
  EXPECT_EQ(tell("Ends in 3d 04:15:01, or 00:00:09", "Ends in 12d 23:00:00, or 11:22:33"), "");
  EXPECT_EQ(tell("Ends in 1d 00:00:00", "Ends in 23:59:59"), "");
  for (const auto& [before, now] :
       {std::pair{"at 12:30", "at 12:31"}, {"3 04:15:01", "4 04:15:01"}, {"1:2:3", "1:2:4"}}) {
    EXPECT_EQ(tell(before, now), "changed: 1 one\n  " + std::string(now) + "\n");
  }
}

TEST(PictureTest, MuchNewsIsToldWithAllThatStandsThere) {
  const auto take = [](int first, int count) {
    WindowPicture window{.id = 1, .title = "1 one"};
    for (int i = 0; i < count; ++i) window.lines.push_back("player " + std::to_string(first + i));
    return Picture{.place = "here", .windows = {window}};
  };
  EXPECT_EQ(PrintChanges(take(1, 3), take(3, 2)), "changed: 1 one\n  player 4\n");
  const std::string text = PrintChanges(take(1, 3), take(3, 30));
  EXPECT_EQ(text.substr(0, 25), "changed: 1 one\n  player 3") << "who stood elsewhere before";
}

TEST_F(ClientTest, EachCommandTellsWhatItChanged) {
  EXPECT_EQ(Do("open confirm_today \"title=Delete?\" content=007"),
            "--- 207 confirm_today_not_prompt ---\nDelete?\n007\n[xuanze]\nDon't ask again today\ntick_anim "
            "(not_activation)\n"
            "[confirm] Confirm\n[quxiao] Cancel\n[guanbi]\n");
  EXPECT_EQ(Do("tap xuanze"), "changed: 207 confirm_today_not_prompt\n  tick_anim (activation)\n");
  EXPECT_EQ(Do("tap Cancel"), "closed: 207 confirm_today_not_prompt\n");
  for (const char* which : {"one", "another like it"}) {
    EXPECT_EQ(Do("reward 110120001,3"),
              "--- 203 custom_reward ---\nYou have received\n[daoju 1]  3  1,000  {gold_1}  Gold pouch\n"
              "Tap to go on\n")
        << which;
  }
  const std::string map = Do("scene world map"),
                    changes =
                        "=== scene 5 world map ===\nclosed: buildings, 33 building_menu, 203 custom_reward\n"
                        "changed: 200 hud\n  Battle  (!)  [jingjichang]\n"
                        "--- 37 campaign_map ---\n[huicheng] Back to the city\n[dian 1] Outpost\n";
  EXPECT_EQ(map.substr(0, changes.size()), changes);
  EXPECT_NE(Do("show campaign_map").find("[dian 1] Outpost"), std::string::npos);
  EXPECT_NE(map.find("--- 452 air_command_entrance ---\nRepair the aircraft  1  {recruit_1}  (!)\n[queren]\n"),
            map.npos);
}

TEST_F(ClientTest, ThePictureTellsStates) {
  host::DefineLayouts(R"({"states.ani": {"nodes": {
      "progress_bar": {"size": [200, 10]},
      "tab": {"button": "tab", "id": "2", "skins": ["ordinary", "select"]},
      "tab/label": {"text": "Daily"},
      "buy": {"button": "buy"},
      "price": {"text": "{T=rich/gold.png}{C=#ff201a}500{C=#ffffff} each"},
      "lamp": {"skins": ["on", "off"]}}}})",
                      "test");
  const auto window = MakeRef<WindowBase>();
  window->LoadLayout("states.ani");
  window->root->At("progress_bar")->setContentSize({80, 10});
  window->root->At("tab")->setSkin("select");
  window->root->At("buy")->setEnabled(false);
  window->root->At("lamp")->setSkin("off");
  EXPECT_EQ(PrintWindow(window),
            "--- 0 ---\n####...... 40%\n[tab 2] Daily (select)\n[buy] (off)\n{gold}500 (red) each\nlamp (off)\n");
  host::ResetLayouts();
}

TEST_F(ClientTest, AMapShowsWhatIsNearestFirst) {
  Do("scene \"alliance map\"");
  const auto map = RefCast<WindowSLGUnionMap>(GetSLGUnionMap());
  const TilePoint middle = gSLGData.centerTile.value();
  const auto put = [&](std::int64_t id, int aside) {
    SLGUnitData unit;
    unit.id = id;
    unit.type = SLGObjectType::city;
    unit.point = {middle.x + aside, middle.y};
    unit.city = MakeRef(SLGCity{.pid = id});
    map->units.UpdatePartUnits({MakeRef<SLGUnitData>(unit)});
    map->units.ShowPendingUnits();
    gSLGData.player[id] = MakeRef(PlayerSimpleRecord{.name = "P" + ToText(id), .baseLevel = 9});
    return ToText(unit.point.x) + "," + ToText(unit.point.y);
  };
  put(1, 4);
  const std::string near = put(2, 1), far = put(3, 60), shown = Do("show 620");
  EXPECT_NE(shown.find(near + "  city of P2, level 9\n"), shown.npos) << shown;
  EXPECT_LT(shown.find("P2"), shown.find("P1"));
  EXPECT_EQ(Do("tap " + near).substr(0, 17), "the scene took it");
  EXPECT_EQ(client.Execute("tap " + far).text, "that is beyond the screen; see: go " + far + "\n");
}

TEST_F(ClientTest, ANewPlayerChoosesANationAndIsThenLedByTheTutorial) {
  ASSERT_EQ(StartSampleGame(true), "");
  Client newcomer;
  EXPECT_EQ(newcomer.Execute("home").text, "choose your nation first; see: show\n");
  for (const char* early : {"attack 1", "city upgrade 1"}) EXPECT_FALSE(newcomer.Execute(early).ok) << early;
  const std::pair<const char*, const char*> steps[] = {
      {"tap nation 2", "[nation 2] Soviet Union (Selected)"},
      {"tap normalBtn", "--- 125 nation_box ---"},
      {"server delay 5", ""},
      {"server delay 5", ""},
      {"!tap yes", "busy"},
      {"login", "Welcome, commander!"},  // the server knows his choice, though its answer got lost
      {"home", "--- 231 guide_dialog ---\nWelcome, commander!"},  // another window with the same words
      {"touch 10 10", "Touch the screen to go on"},
      {"touch 10 10", "scene 4 battle"},
      {"tap chetui", "There is no retreat"},
      {"battle", "enemy squad, Riflemen, 8 strong"},
      {"wait 10", "This is your headquarters"},
      {"touch 10 300", "closed: 232 guide_arrow"},
      {"login", ""},
      {"heroes", "Marshal Orlov"},  // of this nation
      {"wait 500", ""},
      {"reports", "nothing to report"},  // nobody has raided him
  };
  for (const auto& [line, shown] : steps) {
    const Client::Result result = newcomer.Execute(line);
    EXPECT_TRUE(result.ok) << line << "\n" << result.text;
    EXPECT_NE(result.text.find(shown), std::string::npos) << line << "\n" << result.text;
  }
  EXPECT_FALSE(WindowManager.IsWindowShow(231)) << "it leads a player once";
  const std::pair<const char*, const char*> closed[] = {
      {"arena 1", "player level 10"},
      {"expedition fight 1001", "player level 11"},
      {"mines take 112", "player level 12"},
      {"maze", "player level 12"},
      {"warlord 1", "player level 6"},
      {"alliance join 501", "headquarters level 2"},
      {"tasks claim 5003", "player level 5"},
      {"tasks go 5003", "player level 5"},
      {"raid camp", "player level 6"},
      {"place", "headquarters level 7"},
      {"equipment wear 1 1 1", "headquarters level 8"},
      {"city build", "nothing more"}};  // all that is open from the first level stands already: see MakeCity
  for (const auto& [line, reason] : closed) {
    const Client::Result result = newcomer.Execute(line);
    EXPECT_FALSE(result.ok) << line;
    EXPECT_NE(result.text.find(reason), std::string::npos)
        << line << " doesn't tell \"" << reason << "\", but: " << result.text;
  }
}

TEST_F(ClientTest, WhatThePlayerSwitchesOffStaysOffAtTheNextStart) {
  const std::string file = host::WritablePath() / "preferences.json", key = "Is_Open_Horse_Msg";
  ASSERT_EQ(StartSampleGame(false, file), "");
  PreferencesStore.setBoolForKey(key, false);
  ASSERT_EQ(StartSampleGame(false, file), "");
  EXPECT_FALSE(PreferencesStore.getBoolForKey(key, true));
  ASSERT_EQ(StartSampleGame(), "");
  EXPECT_TRUE(PreferencesStore.getBoolForKey(key, true));
}

TEST_F(ClientTest, AMissingTableEndsOnlyItsPartOfTheWorld) {
  TD.Define("ct_maze_map", "");
  SetUpSampleWorld();
  EXPECT_EQ(host::failures.size(), 1u);
  Do("login");
  Do("mail");
}

TEST_F(ClientTest, ColumnsThatATableLacksEndNothing) {
  TD.Define("ct_radar", "id\n1\n2\n3\n");
  TD.Define("ct_item", "id\n130110001\n130120001\n130130001\n130140001\n");
  TD.Define("ct_slg_map_3", "id\n1\n");
  SetUpSampleWorld();
  Do("login");
  Do("radar");
  EXPECT_EQ(client.Execute("heroes level 3006").text, "you have no experience items\n");
}

TEST_F(ClientTest, AWrongNumberInATableEndsNothing) {
  constexpr struct {
    const char *table, *right, *wrong, *lines[3];
  } kCells[] = {
      {"ct_slg_map_3", "0|0,9|9", "2147483648|0,14949|9", {"scene 15", "home"}},
      {"ct_corps_config", "\n33,5", "\n33,2147483647", {"open 734", "tap chakan", "home"}},  // members of a rally
      {"ct_corps_config", "\n42,60", "\n42,6000", {"city upgrade 5", "wait 61"}},  // more than a help takes off at most
      {"ct_new_buildings", "38,42,49", "38,-42,49", {}},                           // soldiers of an assembly area
      {"ct_new_buildings", "40|42|44", "40|2147483646|44", {"open 411 heroId=4007", "tap jingyan", "tap daoju 1"}},
      {"ct_activity_challenge_rank", "\"2,3\"", "\"2,2147483648\"", {"popup boss-rank", "home"}},
      {"ct_activity_corps_scrum_map", "\n12,", "\n2147483648,", {}}};
  std::map<std::string, std::string> texts;
  for (const auto& cell : kCells) {
    std::string& text = texts[cell.table];
    if (text.empty()) text = host::ReadFile(host::FindDataFiles(cell.table, ".csv").at(0));
    ASSERT_NE(text.find(cell.right), text.npos) << cell.right;
    text.replace(text.find(cell.right), std::strlen(cell.right), cell.wrong);
  }
  for (const auto& [table, text] : texts) TD.Define(table, text);
  SetUpSampleWorld();
  Do("login");
  for (const auto& cell : kCells) {
    for (const char* line : cell.lines) {
      if (line) Do(line);
    }
  }
  EXPECT_TRUE(
      std::ranges::any_of(host::consoleLines, [](const auto& line) { return line.find("14949|9") != line.npos; }));
}

TEST_F(ClientTest, AGameLeavesNothingToTheNextOne) {
  constexpr const char* kLines[] = {
      "open player_bag",
      "tap tab 5",
      "tap item4 @1",
      "tap confirm",
      "home",  // a box
      "chat 2001 Hello",
      "chat 2001",
      "chat block 2002",
      "chat",
      "mail claim 2",
      "home",
      "mail",
      "shop 1 102",
      "home",
      "shop 1",
      "buy 3501 4",
      "tap money",
      "home",
      "page 3501",
      "home",
      "alliance gift",
      "home",
      "alliance help",
      "alliance",
      "equipment",
      "mines gather 111",
      "mines",
      "scene 14",
      "home",
      "scene 12",
      "home",
      "player",
      "alliance expel",
      "alliance join 502",
      "alliance",
      "chat alliance"};
  std::vector<std::string> told;
  for (const char* line : kLines) told.push_back(Do(line));
  ASSERT_EQ(StartSampleGame(), "");
  client = {};
  for (std::size_t i = 0; i < told.size(); ++i) EXPECT_EQ(Do(kLines[i]), told[i]) << kLines[i];
}

TEST_F(ClientTest, TheFingerMovesTheScene) {
  EXPECT_EQ(Do("drag 100 -50"), "the camera looks at 205, 212, zoom 1.00\n");
  EXPECT_EQ(Do("zoom 0.5"), "the camera looks at 205, 212, zoom 0.50\n");
  Do("open confirm_today");
  EXPECT_EQ(Do("drag 100 0"), "the scene doesn't move\n");
  EXPECT_FALSE(client.Execute("zoom 1").ok);
}

TEST_F(ClientTest, WhatCannotBeDoneIsRefusedWithItsReason) {
  const std::pair<const char*, const char*> cases[] = {
      {"tapp x", "\"tapp\" isn't a command"},
      {"open", "open what?"},
      {"open nothing_like_it", "no window is called \"nothing_like_it\""},
      {"open confirm", "may be 201 confirm_dialog, 207"},
      {"open 0", "there is no window 0"},
      {"open 201 titel=x", "takes no value \"titel\", but title, content"},
      {"open 955 id=soon", "as its \"id\""},
      {"close 201", "window 201 confirm_dialog isn't open"},
      {"show 205 @x-3", "doesn't name any rows"},
      {"tap nowhere", "no open window has a button \"nowhere\""},
      {"tap Shop", "see: city select 14"},
      {"tap huodong #40", "there are only 18 \"huodong\" in 200 hud"},
      {"tap Tasks #2", "there is only one \"Tasks\""},
      {"tap huodong 40", "no open window has a button \"huodong 40\""},
      {"language de", "there are no texts in \"de\""},
      {"city build Headquarters", "that can't be built"},
      {"city build shop", "that can't be built: Shop"},
      {"city train 8 riflemen 4", "no troops are trained there: Refinery"},
      {"city train 5 riflemen 38", "there is room to train 37"},
      {"city upgrade 2 4", "\"4\" is too much: city upgrade which building?"},
      {"heroes level 3006 5", "\"5\" is too much"},
      {"back 2", "back takes no more words"},
      {"elite attack 512", "opens with 511"},
      {"elite fit 1", "headquarters level 14"},
      {"event 4101 login 99", "nothing comes of it"},
      {"event 4101 draw 5", "draw 1, or 10"},
      {"page 3901 claim 3", "not reached"},
      {"page 1201 trade 3", "for 20 Senior recruitment order: too expensive"},
      {"type abc", "there is no edit box"},
      {"battle", "there is no battle"},
      {"wait soon", "\"soon\" isn't a number"},
      {"scene 6", "there is no scene called \"6\""},
      {"reward 110120001,0", "\"0\" isn't a count"},
      {"reward 110120001,many", "\"many\" isn't a count"},
      {"reward 5", "there is no such resource"},
      {"heroes weapon 1", "there is no hero 1"},
      {"shop 1 104 99", "it has only 3 left"},
      {"shop 1 104 0", "buy at least one"},
      {"shop 1 105 2", "it has only 1 left"},
      {"mines leave", "you hold no mine"},
      {"defence claim", "you haven't won this level"},
      {"buildings chip 1", "headquarters level 15"},
      {"heroes star 70007", "other heroes raise him"},
      {"chat 99999 Hi", "there is no player 99999"},
      {"chat 1001 Hi", "that is you"},
      {"mail link 1", "it has no link"},
      {"page 2401 claim 1", "it has to be bought first"},
      {"order 1701 round", "all tasks of the round have to be claimed first"},
      {"equipment set 4", "a set has 3 or 6 pieces"},
      {"maze use 7 0", "open its slab first"},
      {"boss 3", "there is no boss 3"},
      {"tasks box weekly 1", "the week 6 to 10"},
  };
  for (const auto& [line, reason] : cases) {
    const Client::Result result = client.Execute(line);
    EXPECT_FALSE(result.ok) << line;
    EXPECT_NE(result.text.find(reason), std::string::npos) << line << "\n" << result.text;
  }
  EXPECT_EQ(Do("show").find("confirm"), std::string::npos) << "a refused window stays closed";
}

TEST_F(ClientTest, AButtonIsFoundByWhatStandsOnItOrBesideIt) {
  for (const char* line : {"tap Build 18", "home", "tap \"Build 18\"", "home"}) Do(line);  // as it is printed
  EXPECT_NE(Do("tap Bag").find("--- 300 player_bag ---"), std::string::npos);
  EXPECT_NE(Do("tap Use").find("You have 11"), std::string::npos) << "one of twelve gold pouches";
  EXPECT_NE(Do("tap item2 @1").find("Gold crate"), std::string::npos);
  Do("tap Others");
  EXPECT_NE(Do("tap City shield (8 hours)").find("Protects your city"), std::string::npos)
      << "only its picture says so";
  Do("back");
  Do("tap Alliance");
  Do("tap Donate");
  EXPECT_NE(Do("tap Donate").find("Contribution +5"), std::string::npos) << "not the button below, of that very name";
  Do("home");
  Do("city select 8");
  EXPECT_NE(Do("tap Upgrade").find("8. Refinery, level 5, at work: 00:17:"), std::string::npos);
  EXPECT_NE(Do("show buildings").find("8. Refinery, level 5, at work: 00:17:"), std::string::npos);
  EXPECT_NE(Do("tap huodong #3").find("990 activity_main\nThe events' pages aren't drawn"), std::string::npos);
  Do("home");
  EXPECT_NE(Do("tap res @4").find("--- 460 arena ---"), std::string::npos) << "the banner turns to its fourth page";
  EXPECT_NE(Do("home").find("closed: 460 arena"), std::string::npos);
  EXPECT_NE(Do("tap jinbi").find("tip: Gold comes from"), std::string::npos);
  EXPECT_NE(Do("tap Help allies").find("[kuaijierukou 1] Gift"), std::string::npos) << "a picture beside the city";
  Do("chat alliance hi");
  Do("tap liaotian");
  EXPECT_NE(Do("tap tag 2").find("[tag 2]  Notice  (select)"), std::string::npos) << "not a list's second row";
  Do("tap tag 1");
  EXPECT_NE(Do("tap Challenge").find("899 playerInfo_embattle"), std::string::npos) << "in a row that was out of sight";
  Do("home");
  for (const char* line : {"tap private", "tap Ben", "home", "tap Mail", "tap A gift for you"}) Do(line);
  Do("home");
  Do("city select 14");
  EXPECT_FALSE(client.Execute("tap Gold pouch").ok) << "several buttons stand beside it";
  EXPECT_FALSE(client.Execute("tap 4").ok);
  EXPECT_NE(Do("tap 4,000").find("5-minute speed-up"), std::string::npos) << "a price, with the picture of gold";
  Do("tap guanbi");
  EXPECT_NE(Do("tap \"queren @1 #2\"").find("5-minute speed-up"), std::string::npos) << "a name as it is printed";
  Do("home");
  Do("tap Recruit");
  EXPECT_FALSE(client.Execute("tap X1").ok) << "that isn't \"X10\"";
  EXPECT_NE(Do("tap X10").find("404 heroes_reward"), std::string::npos) << "a word behind a picture";
  Do("home");
  Do("heroes show 4007");
  Do("tap \"Raise his star\"");
  EXPECT_NE(Do("tap Raise his star #2").find("955 source_jump"), std::string::npos) << "the first one is the tab";
}

TEST_F(ClientTest, NoOtherButtonIsTappedThanTheOneThatIsMeant) {
  Do("open mail");
  EXPECT_FALSE(client.Execute("tap Claim #2").ok) << "that isn't \"Claim all\"";
  Do("open transfer_zone");
  for (const char* line : {"tap Mov", "tap Colonel Lund"}) {
    EXPECT_FALSE(client.Execute(line).ok) << line << ": he would leave for another server";
  }
  for (const char* line : {"home", "tap Tasks"}) Do(line);
  EXPECT_EQ(client.Execute("tap Campaign").text, "\"Campaign\" is no button; see: show\n")
      << "not the button of that name behind the tasks";
  EXPECT_EQ(client.Execute("tap Leader").text, "no open window has a button \"Leader\"; see: show\n")
      << "the leaderboards behind the tasks have nothing to do with it";
  EXPECT_NE(Do("tap Go @5").find("=== scene 5 world map ==="), std::string::npos) << "the tasks are still open";
  for (const char* line : {"home", "tap Alliance", "tap shezhi", "type New text"}) Do(line);
  EXPECT_FALSE(client.Execute("tap Notice").ok);
  EXPECT_NE(Do("show 701").find("<New text>"), std::string::npos) << "the settings are still open";
  for (const char* line : {"home", "popup capital-gifts"}) Do(line);
  EXPECT_FALSE(client.Execute("tap fenpei 2").ok) << "nobody sees how the game counts the rows";
}

TEST_F(ClientTest, TheGuideNamesTheRow) {
  EXPECT_NE(Do("wait 61").find("(the guide points at \"A new home @1\")"), std::string::npos)
      << "of several such tasks";
  EXPECT_EQ(Do("log").find("the guide"), std::string::npos) << "it would fill the log";
  Do("tap Tasks");
  Do("tasks go 6005");
  Do("tap Build");  // no window lies above it
  EXPECT_NE(Do("tap 2").find("(the guide points at \"btn @3\", Elite barracks)"), std::string::npos);
  EXPECT_NE(Do("tap btn @3").find("Elite barracks, level 1"), std::string::npos);
}

TEST_F(ClientTest, TheGuideGoesOnAtTheFirstTouch) {
  for (const char* line : {"city build Workshop", "wait 130", "city select 91", "tap Make equipment"}) Do(line);
  EXPECT_NE(Do("touch 9 9").find("What a piece can do is a matter of luck"), std::string::npos);
}

TEST_F(ClientTest, TheGuideEndsWithWhatItPointedAt) {
  for (const char* line : {"equipment guide", "touch 5 5", "home"}) Do(line);
  EXPECT_EQ(Do("tap Build").find("guide_arrow"), std::string::npos) << "he has left it";
  for (const char* line : {"home", "tasks go 1002", "city upgrade 2"}) Do(line);
  EXPECT_EQ(Do("city select 5").find("the guide points"), std::string::npos) << "he has followed it";
}

TEST_F(ClientTest, AnInvitationToTapIsFollowed) {
  for (const char* line : {"heroes show 3006", "tap tag_anim2", "tap consume"}) Do(line);
  EXPECT_NE(Do("tap \"Tap to go on\"").find("closed: 413 hero_star_success"), std::string::npos) << "by its button";
  Do("reward 110120001,3");
  EXPECT_NE(Do("tap Alliance").find("closed: 203 custom_reward"), std::string::npos) << "anywhere";
  Do("open 405 modelId=4007");
  EXPECT_NE(Do("tap OK").find("closed: 405 heroes_show"), std::string::npos);
  Do("equipment guide");
  EXPECT_NE(Do("tap Tap to go on").find("closed: 231 guide_dialog"), std::string::npos);
}

TEST_F(ClientTest, AHeroIsDraggedToAPlace) {
  for (const char* line : {"tap World", "place attack 100129", "tap shezhi", "tap hero 1"}) Do(line);
  EXPECT_NE(Do("drag item 1 @1 to xiazhen 1").find("{General Lin}  {frame_10000}"), std::string::npos)
      << "the only hero is replaced";
  EXPECT_NE(Do("drag xiazhen 1 to xiazhen 4").find("Free  [xiazhen 1]"), std::string::npos);
  EXPECT_FALSE(client.Execute("drag item 1 @1 to nobody").ok);
  Do("open 201");
  EXPECT_EQ(client.Execute("drag item 1 @1 to xiazhen 4").text, "201 confirm_dialog lies above that\n");
  EXPECT_EQ(client.Execute("tap xiazhen 4").text, "window 201 lies above \"xiazhen\" and took the tap; see: back\n");
  for (const char* line : {"home", "tap Recruit"}) Do(line);
  EXPECT_EQ(client.Execute("tap Tasks").text, "window 402 lies above \"task\" and took the tap\n")
      << "that window doesn't take the back key";
}

TEST_F(ClientTest, OtherBuildsOfTheGameCanBePlayed) {
  Do("device abroad");
  EXPECT_NE(Do("tap Alliance").find("[fanyi] (translate)"), std::string::npos);
  Do("home");
  Do("device audit");
  EXPECT_NE(Do("login").find("--- 1090 maze_main ---"), std::string::npos);
  Do("back");  // the guide
  Do("touch 5 5");
  EXPECT_NE(Do("tap detonator").find("--- 764 "), std::string::npos) << "energy is for sale";
}

TEST_F(ClientTest, WhoComesBackReadsWhatHasChanged) {
  Do("tap World");
  const std::string text = Do("home");
  EXPECT_NE(text.find("open as before: buildings, 33 building_menu\n"), text.npos) << text;
  EXPECT_EQ(text.find("[cangku]"), text.npos) << text;
}

TEST_F(ClientTest, WhatACommandPaysIsGoneAtOnce) {
  EXPECT_NE(Do("event 4101 draw 10").find("taken from your bag: 10 "), std::string::npos);
  for (const char* line : {"event 4201 draw 1", "hangar build 3", "page 1201 trade 2"}) Do(line);
  const std::string before = Do("player");
  Do("login");
  EXPECT_EQ(Do("player"), before);
}

TEST_F(ClientTest, WhatIsPrintedStaysTrue) {
  Do("city select 9");
  EXPECT_NE(Do("tap \"Gather wood\"").find("[mucai]  81,8"), std::string::npos);
  EXPECT_EQ(Do("wait 3").find("[mucai]"), std::string::npos) << "the counter has stopped";
  Do("go 50,50");
  const std::string seen = Do("show 620");
  EXPECT_NE(Do("place").find("city of Alex (you), level 8"), std::string::npos);
  EXPECT_EQ(Do("show 620").substr(0, 200), seen.substr(0, 200)) << "a list changes nothing";
  Do("tap slg");
  Do("place attack 100215");
  Do("home");
  Do("attack 1");
  EXPECT_EQ(client.Execute("raid camp").text, "you are in a battle; see: battle\n");
  Do("home");
}

TEST_F(ClientTest, ATapWaitsForWhatItBrings) {
  for (const char* line : {"scene 15", "tap Search", "tap Gold"}) Do(line);
  EXPECT_NE(Do("tap Search").find("14,32  Gold mine 1"), std::string::npos) << "where the camera has gone";
  for (const char* line : {"home", "city select 14", "tap zhekou"}) Do(line);
  EXPECT_NE(Do("tap mai").find("  [zuanshi]  452\n"), std::string::npos) << "the balance has rolled";
}

TEST_F(ClientTest, ASpoiledAnswerIsNamed) {
  const std::pair<const char*, const char*> cases[] = {
      {"refuse", "(refused: ChatSendRequest)"},
      {"garble", "(garbled: ChatSendRequest)"},
      {"lose", "(no answer: ChatSendRequest)"}};
  for (const auto& [trouble, told] : cases) {
    Do(std::string("server ") + trouble);
    EXPECT_NE(Do("chat alliance Hello").find(told), std::string::npos) << trouble;
  }
}

TEST_F(ClientTest, ALoginInAnotherLanguageSurvivesLostAnswers) {
  server.troubles.resize(60, {LocalServer::Trouble::kLose});
  Do("language ar");
}

TEST_F(ClientTest, AHurriedPlayerDoesntWaitForALateAnswer) {
  Do("heroes show 3006");
  Do("tap tag_anim2");
  Do("server delay 10");
  Do("!tap consume 1");
  EXPECT_EQ(Do("!back"), "closed: 411 hero_detail\n");
  EXPECT_NE(Do("wait 11").find("(answered late: HeroShardStarUpRequest)"), std::string::npos);
  Do("server delay 10");
  EXPECT_NE(client.Execute("!alliance help").text.find("(the server hasn't answered yet)"), std::string::npos);
  EXPECT_NE(Do("!buildings queue 9").find("(the server hasn't answered yet)"), std::string::npos)
      << "it may have an effect";
  Do("server delay 10");
  EXPECT_NE(Do("!heroes level 3006").find("(the server hasn't answered yet)"), std::string::npos);
}

TEST_F(ClientTest, ALoginEndsBeforeTheNextCommand) {
  server.troubles.resize(60, {LocalServer::Trouble::kDelay, 5});
  Do("!login");
  EXPECT_NE(Do("heroes").find("4007 General Lin"), std::string::npos);
}

TEST_F(ClientTest, TheFirstCommandFetchesWhatItNeeds) {
  EXPECT_NE(Do("arena 1").find("hero_arena_battle_ready"), std::string::npos);
  Do("close 468");
  Do("reports read 6");
  EXPECT_NE(Do("activities").find("4601 VIP, no page here\n"), std::string::npos);
  EXPECT_NE(Do("radar start 3").find("4 Wolves around the city\n"), std::string::npos) << "packs stand anywhere";
  Do("login");
  EXPECT_NE(Do("show 200").find("Radar  1"), std::string::npos);
}

TEST_F(ClientTest, TheCityIsAtWork) {
  EXPECT_NE(Do("city").find("  9  Sawmill, level 4, "), std::string::npos);
  EXPECT_TRUE(Do("city upgrade 9").starts_with("  9  Sawmill, level 4, being upgraded: 00:12:2"));
  EXPECT_FALSE(client.Execute("city upgrade 9").ok);
  Do("wait 751");
  EXPECT_TRUE(Do("city gather 9").starts_with("  9  Sawmill, level 5"));
  EXPECT_NE(Do("city train 5 rifle 3").find("12 Riflemen, training 3: 00:00:1"), std::string::npos);
  EXPECT_NE(Do("city build steel").find("Steel mill, level 1, being built"), std::string::npos);
  EXPECT_NE(client.Execute("city train 6 machine gunners 2.5").text.find("isn't a whole number"), std::string::npos);
  EXPECT_FALSE(client.Execute("city build castle").ok);
  EXPECT_NE(Do("city build steel store").find("Steel store, level 1, being built"), std::string::npos);
  EXPECT_NE(client.Execute("city build vault").text.find("no builder is free"), std::string::npos);
  EXPECT_EQ(Do("city").find("to be placed"), std::string::npos);
}

}  // namespace
