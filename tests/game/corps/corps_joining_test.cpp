/*
 * Plays a player's way into an alliance through the game's windows, with a scripted server behind
 * them. A test opens a window by name, taps buttons by name, then reads labels, skins and the
 * number of requests sent. Replies set with On or Reply reach the client during Settle, so checks
 * before and after that call separate what a tap does at once from what waits for the server.
 * Membership lives in the shared gCorpsData, where corpsId is -1 or 0 without an alliance and the
 * alliance's id with one. Further tests move the server clock to see when an alliance is
 * recommended.
 */
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/common/localization.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_703_corps_join.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "tests/fixture.h"

namespace {

using Texts = std::vector<std::string>;
constexpr std::int64_t kMe = 7;
// The server clock counts milliseconds, so this value is multiplied by 1000 wherever it is put
// there. Noon leaves room for a rebuilding one hour earlier on the same day.
constexpr std::int64_t kMorning = 1'767'268'800;  // seconds; 12:00 UTC

class CorpsJoiningTest : public GameTest {
 protected:
  // Row 7 of the first table is a list from which an alliance's medalLimitIndex picks: index 1
  // demands 500 badges. Mail 102 holds two rewards parted by a bar, 5 pieces of item 1002 and 2 of
  // item 1001, which become the two rows of the reward list.
  CorpsJoiningTest() {
    Config("ct_corps_config", "id,value\n7,\"0,500,1000\"\n64,5\n65,10\n66,10");
    Config("ct_corps_nation", "ID,nation,pic\n1,UN,un.png\n3,DE,de.png");
    Config("ct_local_title", "id,type,name\n1,de,Deutsch");
    Config("ct_item", "id,item_quality\n1001,3\n1002,4");
    Config("ct_mail", "id,item_reward\n102,\"1002,5|1001,2\"");
    host::clocks.serverTime = kMorning * 1000;
    DataPlayer.id = kMe;
    EnterScene();
    ClearCorpsData();
    // -1 marks a player who has never had an alliance, 0 one who had one before; the first reward
    // is shown for -1 alone. The line has to follow ClearCorpsData, which resets the same data.
    gCorpsData.corpsId = -1;
    CorpsPushTime();
    server.On<CorpsInfoRequest>([](const CorpsInfoRequest& request) {
      return CorpsInfoReply{Alliance(request.allianceId, "Wolves"), CorpsMembership{4}};
    });
    // Drops what the set-up itself has sent, posted and shown, so that the counts in a test start
    // at zero.
    Forget();
  }

  // Each call makes a new record, so a test can change the limit or the approval flag of one
  // alliance without touching another. The leader is derived from the arguments: id 2 and name B
  // give owner 1002, "Leader of B".
  static Ref<AllianceRecord> Alliance(std::int64_t id, const std::string& name, const std::string& language = "") {
    AllianceRecord alliance;
    alliance.id = id;
    alliance.name = name;
    alliance.languageCode = language;
    alliance.ownerId = id + 1000;
    alliance.ownerName = "Leader of " + name;
    alliance.curNum = 12;
    alliance.maxNum = 50;
    alliance.totalPower = 1'234'567;
    return MakeRef<AllianceRecord>(alliance);
  }
  // Keeps the order of the rows, so that comparing the result checks the sorting too.
  static Texts NamesIn(const Ref<WindowBase>& window) {
    Texts names;
    const auto list = ListIn(window->root->At("slider"));
    for (int i = 0; i < list->GetRowCount(); ++i) {
      names.push_back(list->ShowRow(i)->At("res_anim/name_label")->getString());
    }
    return names;
  }
  // Forget comes first, so that requests from earlier steps don't count. It also drops the
  // messages and events noted so far; a test that needs those must read them before this call.
  int CountRecommendations() {  // that the city asks for in the next frames
    Forget();
    Step(5);
    return server.CountSent<CorpsRecommendRequest>();
  }
  // The edit box is reached as the last child of its background. Settle lets the reply arrive, so
  // the caller can read the new list at once.
  void Search(const Ref<WindowBase>& window, const std::string& name) {
    Type(RefCast<EditBox>(window->root->At("search_bg")->getChildren().back()), name);
    Tap("sousuo");
    Settle();
  }
};

TEST_F(CorpsJoiningTest, TheFirstAllianceBringsAReward) {
  const auto window = Open("corps_join_or_create");
  EXPECT_TRUE(window->root->At("reward")->isVisible());
  const auto list = ListIn(window->root->At("reward/slider_reward"));
  ASSERT_EQ(list->GetRowCount(), 2);
  const Ref<Node> cell = list->ShowRow(0), icon = cell->At("item1");
  EXPECT_EQ(icon->At("amount")->getString(), "{C=#ffffff}5");
  // Puts the button at another height than the icon, because the floating window has to take its y
  // from the icon and not from the button that was tapped.
  cell->At("item_btn")->setPosition(0, 30);
  Tap(cell->At("item_btn"));
  EXPECT_EQ(Window("floating_window")->root->getPosition().y, icon->convertToWorldSpace({0, 0}).y);
  Close("floating_window");
  server.Reply<CorpsListRequest>({{Alliance(501, "Wolves")}});
  Tap("jiaru");
  // The tap closes this window at once, but the list of alliances opens only when the reply has
  // come. Between the two neither window is open.
  EXPECT_FALSE(IsOpen("corps_join_or_create"));
  EXPECT_FALSE(IsOpen("corps_join"));
  Settle();
  EXPECT_EQ(NamesIn(Window("corps_join")), Texts{"Wolves"});

  gCorpsData.corpsId = 0;  // he had one before
  EXPECT_FALSE(Open("corps_join_or_create")->root->At("reward")->isVisible());
  Tap("chuangjian");
  EXPECT_FALSE(IsOpen("corps_join_or_create"));
  EXPECT_TRUE(IsOpen("corps_create"));
}

TEST_F(CorpsJoiningTest, AlliancesAreFoundAndChosen) {
  const auto own = GetLanguageCode();
  const auto window =
      Open("corps_join", AllianceListParam{{Alliance(1, "A", "xx"), Alliance(2, "B", own), Alliance(3, "C", own)}});
  // Alliances in the player's own language come first and otherwise keep the order they were given
  // in: B and C move ahead of A. The first row is chosen from the start, so the leader shown is
  // B's.
  EXPECT_EQ(NamesIn(window), (Texts{"B", "C", "A"}));
  EXPECT_EQ(LabelOf(window, "leader_name_label"), "Leader of B");
  const auto list = ListIn(window->root->At("slider"));
  EXPECT_EQ(list->ShowRow(0)->At("res_anim/icon_flag/icon")->getTextureName(), "un.png");
  Tap(list->ShowRow(2)->At("res_anim/confirm_button"));
  EXPECT_EQ(LabelOf(window, "leader_name_label"), "Leader of A");
  EXPECT_EQ(list->ShowRow(2)->At("res_anim")->getSkin(), "select");
  EXPECT_EQ(list->ShowRow(0)->At("res_anim")->getSkin(), "normal");

  // Nothing is found; without a name the recommended ones come back.
  server.On<CorpsSearchRequest>([](const CorpsSearchRequest& request) {
    return request.allianceName == "D" ? CorpsListReply{{Alliance(4, "D")}} : CorpsListReply();
  });
  Search(window, "nobody");
  // In this window the skin called "found" is the one for an empty result; corps_list uses
  // "no_result" for that.
  EXPECT_EQ(window->root->getSkin(), "found");
  Search(window, "");
  EXPECT_EQ(NamesIn(window), (Texts{"B", "C", "A"}));
  Search(window, "D");
  EXPECT_EQ(NamesIn(window), Texts{"D"});
  EXPECT_EQ(LabelOf(window, "leader_name_label"), "Leader of D");
  Search(window, "");
  // Four searches were made, but only "nobody" and "D" went to the server. An empty name brings
  // back the list the window was opened with, without a request.
  EXPECT_EQ(server.CountSent<CorpsSearchRequest>(), 2);
  // With the recommended list the choice has gone back to its first row, so the details are B's
  // and no longer D's.
  Tap("chakan");
  EXPECT_EQ(LabelOf(Window("corps_info"), "corps_name_label"), "B");
  Window("corps_info")->GoBack();

  Search(window, "nobody");
  Tap("chuangjian");
  EXPECT_FALSE(IsOpen("corps_join"));
  EXPECT_TRUE(IsOpen("corps_create"));
}

// The same button applies to an alliance with examine set and joins one without it. The badge
// limit is checked on the client first: with 499 of 500 badges a message appears and no request is
// sent.
TEST_F(CorpsJoiningTest, AnAllianceIsJoinedOrAppliedTo) {
  const auto alliance = Alliance(501, "Wolves");
  alliance->medalLimitIndex = 1;
  alliance->examine = true;
  Open("corps_join", AllianceListParam{{alliance}});
  DataPlayer.badge = 499;
  Tap("jiaru");
  EXPECT_EQ(Messages(), Texts{"loc_guild_join_tips_lackofmedal"});
  EXPECT_EQ(server.CountSent<CorpsApplyRequest>(), 0);

  DataPlayer.badge = 500;
  Forget();
  // No approval comes back here, so the application just waits: the list stays open and the player
  // still has no alliance. Once the reply holds true, the same tap makes him a member.
  Tap("jiaru");
  Settle();
  EXPECT_EQ(Messages(), Texts{"loc_guild_join_request"});
  EXPECT_TRUE(IsOpen("corps_join"));
  EXPECT_FALSE(IsHasCorps());

  server.Reply<CorpsApplyRequest>({true});
  Forget();
  Tap("jiaru");
  Settle();
  EXPECT_EQ(gCorpsData.corpsId, 501);
  EXPECT_FALSE(IsOpen("corps_join"));
  EXPECT_TRUE(IsOpen("corps_main"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 1);

  ClearCorpsInfo();
  Window("corps_main")->GoBack();
  // Membership must not depend on the details: JoinCorps still counts him as a member when they
  // are refused, only the main window stays closed.
  server.Refuse<CorpsInfoRequest>();
  JoinCorps(alliance, {});
  Settle();
  EXPECT_TRUE(IsHasCorps());
  EXPECT_FALSE(IsOpen("corps_main")) << "there is nothing to show";
  ClearCorpsInfo();
  alliance->examine = false;
  // "yijian" names no alliance and sends id 0, upon which this server picks 502. The name in the
  // reply differs on purpose, to show where the message takes its name from: "jiaru" uses the
  // record in the list, "yijian" the reply.
  server.On<CorpsJoinRequest>([](const CorpsJoinRequest& request) {
    return CorpsJoinReply{Alliance(request.allianceId == 0 ? 502 : request.allianceId, "Renamed")};
  });
  for (const auto& [button, id, name] : {std::tuple("jiaru", 501, "Wolves"), std::tuple("yijian", 502, "Renamed")}) {
    Text("loc_guild_join_successful_tips", "Joined {0}");
    Open("corps_join", AllianceListParam{{alliance}});
    Forget();
    Tap(button);
    Settle();
    EXPECT_EQ(gCorpsData.corpsId, id);
    EXPECT_EQ(Messages(), Texts{"Joined " + std::string(name)});
    EXPECT_FALSE(IsOpen("corps_join"));
    EXPECT_TRUE(IsOpen("corps_main"));
    ClearCorpsInfo();
    Window("corps_main")->GoBack();
  }
}

// The skin of a row tells how its limit compares with the player's badges: skin2 for 499 against
// 500, skin3 once he has 500, skin1 for an alliance open to anyone.
TEST_F(CorpsJoiningTest, AMemberLooksAtOtherAlliances) {
  const auto hard = Alliance(2, "Hard"), open = Alliance(3, "Open");
  hard->medalLimitIndex = 1;
  hard->examine = true;
  DataPlayer.badge = 499;
  const auto window = Open("corps_list", AllianceListParam{{hard, open}});
  // Looks the list and the row up anew at each use, so that a check after a search reads what is
  // shown then.
  const auto row = [&](int index) { return ListIn(window->root->At("slider"))->ShowRow(index)->At("res_anim"); };
  EXPECT_EQ(row(0)->At("condition_anim")->getSkin(), "skin2");
  EXPECT_EQ(row(0)->At("condition_anim/cup_label")->getString(), "500");
  EXPECT_EQ(row(0)->At("condition_anim/condition_label")->getString(), "loc_corps_join_approval");
  EXPECT_EQ(row(1)->At("condition_anim")->getSkin(), "skin1");
  EXPECT_EQ(row(1)->At("condition_anim/condition_label")->getString(), "loc_corps_join_anyone");
  Search(window, "nobody");
  EXPECT_EQ(window->root->getSkin(), "no_result");
  EXPECT_EQ(LabelOf(window, "no_guild_label"), "loc_guild_recommended_no_guild");
  DataPlayer.badge = 500;
  Search(window, "");
  EXPECT_EQ(row(0)->At("condition_anim")->getSkin(), "skin3");
  Tap(row(1)->At("join_anim"));
  EXPECT_EQ(LabelOf(Window("corps_info"), "corps_name_label"), "Open");
  EXPECT_TRUE(IsOpen("corps_list"));
}

// ---- Recommendations ----

TEST_F(CorpsJoiningTest, AnAllianceIsRecommendedAtEqualIntervals) {
  // Two days after the rebuilding, the first recommendation comes after "extra" minutes and the
  // next ones "step" minutes apart: 3 and 10 give 3, 13, 23, 33, 43. On the day itself there is
  // just one, after 5 minutes.
  const struct {
    double onDayOfRebuilding, step, extra;  // minutes
    bool isRebuiltToday;
    std::vector<int> minutes;  // after which there is one
  } cases[] = {{5, 10, 10, false, {10, 20, 30, 40}}, {5, 10, 10, true, {5}}, {5, 10, 3, false, {3, 13, 23, 33, 43}}};
  for (const auto& test : cases) {
    host::clocks.serverTime = kMorning * 1000;
    const std::int64_t rebuiltAt = kMorning - (test.isRebuiltToday ? 3600 : 2 * kDay);
    // The time of rebuilding is stored under a key that ends in the player's id, here 7. It has to
    // be there, like the three intervals, before CorpsPushTime plans from them.
    PreferencesStore.setStringForKey("ArmyGroupComplete_7", std::to_string(rebuiltAt));
    ClearCorpsData();
    gCorpsData.corpsPushTime1 = test.onDayOfRebuilding;
    gCorpsData.corpsPushTime2 = test.step;
    gCorpsData.corpsPushTime3 = test.extra;
    CorpsPushTime();
    std::vector<int> asked;
    for (int minute = 0; minute < 45; ++minute) {
      // One second past the full minute, so that a recommendation due at minute 10 is already due
      // when the clock shows 601 seconds.
      host::clocks.serverTime = (kMorning + minute * 60 + 1) * 1000;
      if (CountRecommendations() > 0) asked.push_back(minute);
    }
    EXPECT_EQ(asked, test.minutes) << test.extra;
  }
}

// Lifts one obstacle after another: an open window, an alliance of his own, ruined headquarters.
// The three hours hold eighteen intervals of ten minutes, yet a single request follows when the
// last obstacle is gone.
TEST_F(CorpsJoiningTest, ARecommendationDisturbsNobody) {
  const auto other = Open("corps_join_or_create");
  host::clocks.serverTime += 3 * 3'600'000;
  EXPECT_EQ(CountRecommendations(), 0);
  gCorpsData.corpsId = 500;
  other->GoBack();
  EXPECT_EQ(CountRecommendations(), 0);
  gCorpsData.state = kRuinedHeadquarters;
  gCorpsData.corpsId = 0;
  EXPECT_EQ(CountRecommendations(), 0);
  gCorpsData.state = 2;
  EXPECT_EQ(CountRecommendations(), 1);  // for all that he has missed
  host::clocks.serverTime += 600'000;
  EXPECT_EQ(CountRecommendations(), 1);  // the next one comes when it is due
}

TEST_F(CorpsJoiningTest, ARecommendedAllianceIsJoined) {
  RequestCorpsRecommend();
  Settle();
  EXPECT_FALSE(IsOpen("corps_recommend"));  // the server has none
  server.Reply<CorpsRecommendRequest>({Alliance(501, "Wolves")});
  RequestCorpsRecommend();
  Settle();
  EXPECT_EQ(LabelOf(Window("corps_recommend"), "corps_name_label"), "Wolves");
  EXPECT_EQ(Window("corps_recommend")->root->At("icon_flag/icon")->getTextureName(), "un.png");
  Tap("btn", "2");
  EXPECT_FALSE(IsOpen("corps_recommend"));
  EXPECT_TRUE(IsOpen("corps_info"));
  Window("corps_info")->GoBack();

  server.Reply<CorpsApplyRequest>({true});
  RequestCorpsRecommend();
  Settle();
  Forget();
  Tap("btn", "1");
  EXPECT_FALSE(IsOpen("corps_recommend"));
  // Counted before Settle, so that it covers the tap alone and not the windows that open with the
  // reply.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_lua_view_goback), 1);
  Settle();
  EXPECT_EQ(gCorpsData.corpsId, 501);
  EXPECT_TRUE(IsOpen("corps_main"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 1);
}

}  // namespace
