/*
 * Checks the main window of an alliance, its tabs, and the bubbles and questions that open from
 * it. The fixture makes the player a member of alliance 500, and Belong then sets his title and
 * his fellow members in gCorpsData. OpenTab shows the window with that data, and ReadRows turns
 * the member list into text that can be compared. Actions go from a member's button to the bubble,
 * often on to a confirmation, and then to the server; the data and the open window change when
 * Settle brings the reply. Belong has to come before OpenTab, since the window is filled from what
 * it sets.
 */
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/layout_parts.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/windows/window_705_corps_member.h"
#include "game/corps/windows/window_710_corps_bubble.h"
#include "host/data/player.h"
#include "host/platform.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kMe = 7, kOwn = 500, kLeader = 1;
constexpr std::int64_t kNow = 1'767'268'800;  // seconds
using Texts = std::vector<std::string>;

class CorpsMainWindowTest : public GameTest {
 protected:
  // In the first table rows 10 and 11 limit the assistants to 4 and the elites to 10, row 24 is
  // the price in diamonds for replacing a leader, and row 27 the minutes he may be away. The ids
  // of the authority table are the titles, from 1 for the leader to 4 for a plain member.
  CorpsMainWindowTest() {
    Config("ct_corps_config", "id,value\n10,4\n11,10\n24,500\n27,60");
    Config("ct_corps_authority", "id,verify,promote,dismiss\n1,1,1,1\n2,1,1,0\n3,0,0,0\n4,0,0,0");
    Config("ct_corps_nation", "ID,nation,pic\n1,UN,un.png\n3,DE,de.png");
    Config("ct_local_title", "id,type,name\n1,de,Deutsch");
    // This is the word a leader has to type before he can dissolve the alliance, so it needs a
    // known text.
    Text("loc_guild_dismiss", "Dissolve");
    host::clocks.serverTime = kNow * 1000;
    DataPlayer.id = kMe;
    EnterScene();
    ClearCorpsData();
    SetCorpsInfo(MakeRef(AllianceRecord{.id = kOwn, .name = "Wolves", .curNum = 3, .maxNum = 30}));
    // Details and members are answered from the client's own data. A window that asks for them
    // again gets back what the test has put there, instead of losing it.
    server.On<CorpsInfoRequest>([](const CorpsInfoRequest&) {
      return CorpsInfoReply{gCorpsData.corpsInfo, CorpsMembership{gCorpsData.selfTitle}};
    });
    server.On<CorpsMembersRequest>([](const CorpsMembersRequest&) { return CorpsMembersReply{gCorpsData.memberList}; });
    server.Reply<CorpsRedPointRequest>({.redPoints = {{CORPS_RED_POINT_TYPE::apply, 2}}});
    Forget();
  }

  // An absence of 0 minutes becomes a login time of 0, which stands for a member who is online.
  // Other values become a moment in milliseconds before kNow.
  static Ref<AllianceMemberRecord> Member(std::int64_t id, int title, std::int64_t minutesAway, std::int64_t power) {
    return MakeRef(AllianceMemberRecord{
        .memberId = id,
        .memberName = "M" + std::to_string(id),
        .title = title,
        .power = power,
        .lastLoginTime = minutesAway == 0 ? 0 : (kNow - minutesAway * 60) * 1000});
  }
  // Callers name just the others: the player is added with power 10, and unless he leads himself,
  // M1 as leader with power 99. The count of members follows the list, so Belong(elite, five
  // others) gives seven.
  void Belong(int title, std::vector<Ref<AllianceMemberRecord>> others, std::int64_t leaderAway = 0) {
    gCorpsData.selfTitle = title;
    gCorpsData.memberList = std::move(others);
    gCorpsData.memberList.push_back(Member(kMe, title, 0, 10));
    if (title != CORPS_JOB_TYPE::leader) gCorpsData.memberList.push_back(Member(kLeader, 1, leaderAway, 99));
    gCorpsData.corpsInfo->curNum = static_cast<int>(gCorpsData.memberList.size());
  }
  // The window opens on its first tab, so only the others need a tap. Settle then waits for the
  // members the window asks for.
  Ref<WindowBase> OpenTab(int tab) {
    const auto window = Open("corps_main");
    if (tab > 1) Tap("tga", std::to_string(tab));
    Settle();
    return window;
  }
  // "bar count" and names of the members, row by row.
  static Texts ReadRows(const Ref<WindowBase>& window) {
    // A row is either the bar of a group or holds up to two members. Each name ends in a space, so
    // "M5 M4 " is one full row and "M2 " a row with an empty second place.
    Texts rows;
    const auto list = ListIn(window->root->At("slider_member"));
    for (int i = 0; i < list->GetRowCount(); ++i) {
      const auto row = list->ShowRow(i);
      std::string text;
      if (row->At("title_anim")->isVisible()) text = row->At("title_anim/number_label")->getString();
      for (const char* slot : {"res_anim1", "res_anim2"}) {
        if (row->At(slot)->isVisible()) text += row->At(slot)->At("name_label")->getString() + " ";
      }
      rows.push_back(text);
    }
    return rows;
  }
  // Bars count as rows too, and a group without members keeps its bar. With a leader and one plain
  // member, that member is in row 3, below three bars.
  static Ref<Node> ButtonOf(const Ref<WindowBase>& window, int row, const std::string& path) {
    return ListIn(window->root->At("slider_member"))->ShowRow(row)->At(path);
  }
};

TEST_F(CorpsMainWindowTest, MembersStandByTitleAndPresence) {
  Belong(CORPS_JOB_TYPE::elite,
         {Member(2, 2, 5, 1), Member(3, 4, 30, 900), Member(4, 4, 0, 5), Member(5, 4, 0, 50), Member(6, 4, 10, 1)});
  const auto window = OpenTab(2);
  EXPECT_EQ(LabelOf(window, "title/title_label"), "loc_guild_member_list");
  EXPECT_EQ(LabelOf(window, "player_name_label"), "M1");
  // The leader M1 stands above the list and not in it. Among the plain members those online come
  // first, the stronger ahead (M5 with 50, M4 with 5), then the others by how recently they were
  // seen: M6 after 10 minutes, M3 after 30.
  EXPECT_EQ(ReadRows(window), (Texts{"1/4", "M2 ", "1/10", "M7 ", "4", "M5 M4 ", "M6 M3 "}));

  // A closed group keeps its bar until the window is opened again.
  Tap(ButtonOf(window, 4, "title_button"));
  EXPECT_EQ(ReadRows(window), (Texts{"1/4", "M2 ", "1/10", "M7 ", "4"}));
  EXPECT_EQ(ReadRows(OpenTab(2)).size(), 7u);

  // Another alliance lists the strongest first, and tells how many there can be.
  const auto alliance = MakeRef(AllianceRecord{.id = 600, .maxNum = 30});
  // Here power alone decides: 900, 50, 5, 1 gives M3, M5, M4, M6. The places for plain members are
  // what the other titles leave of 30: 30 - 1 - 4 - 10 = 15.
  const auto other = Open(AllianceMemberListParam{gCorpsData.memberList, alliance});
  EXPECT_EQ(ReadRows(other), (Texts{"1/4", "M2 ", "1/10", "M7 ", "4/15", "M3 M5 ", "M4 M6 "}));
  Tap(ButtonOf(other, 3, "res_anim1/res_button"));  // the player himself
  EXPECT_EQ(Window("corps_bubble")->root->getSkin(), "btn2");
}

// The window must find a member's place through the button "res" with its id, and not through the
// name of the node. This layout therefore calls the nodes "one" and "two" where the other tests
// have res_anim1 and res_anim2.
TEST_F(CorpsMainWindowTest, AMemberStandsWhereHisButtonLies) {
  Layout(R"({"popup_member_corps_res_btn.ani": {"nodes": {"one/btn": {"button": "res", "id": "1"},
                                                          "two/btn": {"button": "res", "id": "2"}}}})");
  Belong(CORPS_JOB_TYPE::leader, {Member(3, 4, 5, 1)});
  const auto window = OpenTab(2);
  EXPECT_EQ(ButtonOf(window, 3, "one/name_label")->getString(), "M3");
  EXPECT_FALSE(ButtonOf(window, 3, "two")->isVisible());
}

// The layout depends on both titles. A leader can promote an elite, but an assistant can't, as
// this would lift him to the assistant's own rank; towards an equal or a higher title only the
// plain "btn2" is left.
TEST_F(CorpsMainWindowTest, TheBubbleOffersWhatTheTitlesAllow) {
  const struct {
    int own, other;
    const char* layout;
  } cases[] = {
      {1, 2, "btn5_demote"}, {1, 3, "btn6_transfer"},  {1, 4, "btn5_promotion"}, {2, 2, "btn2"},
      {2, 3, "btn4_demote"}, {2, 4, "btn4_promotion"}, {3, 4, "btn2"},
  };
  for (const auto& [own, other, layout] : cases) {
    Belong(own, {Member(20, other, 5, 1'000)});
    const auto window = OpenTab(2);
    const auto list = ListIn(window->root->At("slider_member"));
    // The row of M20 changes with his title and with the player's, so he is looked for by name in
    // both places of each row.
    for (int row = 0; row < list->GetRowCount(); ++row) {
      for (const char* slot : {"res_anim1", "res_anim2"}) {
        const auto cell = list->ShowRow(row)->At(slot);
        if (cell->isVisible() && cell->At("name_label")->getString() == "M20") Tap(cell->At("res_button"));
      }
    }
    ASSERT_TRUE(IsOpen("corps_bubble")) << own << other;
    EXPECT_EQ(Window("corps_bubble")->root->getSkin(), layout) << own << other;
    // Promotion is offered in the layouts named after it and also in the one for transferring the
    // leadership, whose name doesn't tell.
    EXPECT_EQ(ButtonAt(Window("corps_bubble")->root, "jinsheng")->isVisible(),
              std::string(layout).find("promotion") != std::string::npos || std::string(layout) == "btn6_transfer");
    // A bubble left open would satisfy the check for an open bubble in the next round, even if no
    // button had been found there.
    Window("corps_bubble")->GoBack();
  }
}

// The bubble closes as soon as an action is chosen, and nothing is sent before the question is
// confirmed. M3 starts in row 4, under the bar of the plain members, and moves to row 3 when the
// server has made him an elite.
TEST_F(CorpsMainWindowTest, TitlesChangeAndMembersGoAfterAQuestion) {
  Belong(CORPS_JOB_TYPE::assistant, {Member(3, 4, 5, 1)});
  const auto window = OpenTab(2);
  Tap(ButtonOf(window, 4, "res_anim1/res_button"));
  Tap("jinsheng");
  EXPECT_FALSE(IsOpen("corps_bubble"));
  server.Reply<CorpsTitleRequest>({CORPS_JOB_TYPE::elite});
  Tap("quxiao");
  EXPECT_EQ(server.Sent<CorpsTitleRequest>().size(), 0u);
  Tap(ButtonOf(window, 4, "res_anim1/res_button"));
  Tap("jinsheng");
  Tap("confirm");
  EXPECT_FALSE(IsOpen("corps_confirm"));
  Settle();
  EXPECT_EQ(ReadRows(window), (Texts{"1/4", "M7 ", "1/10", "M3 ", "0"}));

  Tap(ButtonOf(window, 3, "res_anim1/res_button"));
  Tap("tichu");
  server.Refuse<CorpsKickRequest>();
  Tap("confirm");
  Settle();
  // A refused dismissal leaves the list as it was: M3, the player and the leader.
  EXPECT_EQ(gCorpsData.memberList.size(), 3u);
  Tap(ButtonOf(window, 3, "res_anim1/res_button"));
  Tap("tichu");
  server.Reply<CorpsKickRequest>({});
  Tap("confirm");
  Settle();
  EXPECT_EQ(ReadRows(window), (Texts{"1/4", "M7 ", "0/10", "0"}));
  EXPECT_EQ(gCorpsData.corpsInfo->curNum, 3);
}

// The leader can be replaced only when he has been away for longer than the 60 minutes in the
// table: 60 still gives the plain bubble, 61 the one with the offer.
TEST_F(CorpsMainWindowTest, AnAbsentLeaderIsReplacedForDiamonds) {
  const struct {
    std::int64_t away;
    const char* layout;
  } cases[] = {{0, "btn2"}, {60, "btn2"}, {61, "btn3"}};
  for (const auto& [away, layout] : cases) {
    Belong(CORPS_JOB_TYPE::member, {}, away);
    OpenTab(2);
    Tap("chakan");
    EXPECT_EQ(Window("corps_bubble")->root->getSkin(), layout) << away;
    // The bubble of the last round stays open, because the steps after the loop go on from it.
    if (away < 61) Window("corps_bubble")->GoBack();
  }
  DataPlayer.diamond = 499;
  Tap("qudai");
  // The price is red while the player can't pay it. With 499 of 500 diamonds the tap leads to the
  // offer to buy more, and no request is sent.
  EXPECT_NE(LabelOf(Window("corps_confirm"), "shiyong_button/btn_label").find("{C=#FF6D5A}500"), std::string::npos);
  Tap("shiyong");
  EXPECT_FALSE(IsOpen("corps_confirm"));
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_EQ(server.Sent<CorpsReplaceLeaderRequest>().size(), 0u);

  DataPlayer.diamond = 500;
  // The reply carries the whole alliance with the titles exchanged. The player's own title is
  // taken from his record in that list, and the open main window changes its leader to M7.
  server.Reply<CorpsReplaceLeaderRequest>(
      {MakeRef(AllianceRecord{.id = kOwn, .name = "Wolves"}), {Member(kMe, 1, 0, 10), Member(kLeader, 4, 61, 99)}});
  Tap("chakan");
  Tap("qudai");
  EXPECT_NE(LabelOf(Window("corps_confirm"), "shiyong_button/btn_label").find("{C=#FFFFFF}500"), std::string::npos);
  Tap("shiyong");
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 0);
  EXPECT_EQ(gCorpsData.selfTitle, CORPS_JOB_TYPE::leader);
  EXPECT_EQ(LabelOf(Window("corps_main"), "player_name_label"), "M7");
  EXPECT_EQ(Messages().back(), "loc_guild_manage_new_leader_massage");

  // The server takes them although he has been thrown out meanwhile.
  Belong(CORPS_JOB_TYPE::member, {}, 61);
  DataPlayer.diamond = 500;
  OpenTab(2);
  Tap("chakan");
  Tap("qudai");
  Tap("shiyong");
  // The alliance is gone between the request and its reply. The late reply must still take the 500
  // diamonds, but must not make him a member again.
  ClearCorpsData();
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 0);
  EXPECT_FALSE(IsHasCorps());
}

// Handing over uses the general confirm_dialog and not corps_confirm. The answer swaps the titles
// of both, and the window that is already open has to show M3 as leader.
TEST_F(CorpsMainWindowTest, ALeaderHandsOver) {
  Belong(CORPS_JOB_TYPE::leader, {Member(3, CORPS_JOB_TYPE::elite, 5, 1)});
  const auto window = OpenTab(2);
  server.Reply<CorpsTransferRequest>({MakeRef(AllianceRecord{.id = kOwn, .name = "Wolves"}),
                                      {Member(kMe, CORPS_JOB_TYPE::elite, 0, 10), Member(3, 1, 5, 1)}});
  Tap(ButtonOf(window, 2, "res_anim1/res_button"));
  Tap("zhuanrang");
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_TRUE(server.Sent<CorpsTransferRequest>().empty());
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.Sent<CorpsTransferRequest>().at(0).targetId, 3);
  EXPECT_EQ(gCorpsData.selfTitle, CORPS_JOB_TYPE::elite);
  EXPECT_EQ(LabelOf(window, "player_name_label"), "M3");
  Tap("chakan");
  EXPECT_EQ(Window("corps_bubble")->root->getSkin(), "btn2");  // the player can't dismiss him
}

TEST_F(CorpsMainWindowTest, ApplicationsAreDecidedOneByOne) {
  Belong(CORPS_JOB_TYPE::assistant, {});
  // Asked for before the window opens; the Settle in OpenTab then brings the number 2 to the third
  // tab.
  RequestCorpsRedPointInfo();
  const auto window = OpenTab(1);
  EXPECT_EQ(LabelOf(window, "tga3/reddot/num_label"), "2");
  const auto applicant = [](std::int64_t id) { return MakeRef(AllianceApplicationRecord{.applicantId = id}); };
  server.Reply<CorpsApplicationsRequest>({{applicant(30), applicant(31)}});
  Tap("tga", "3");
  const auto settings = ListIn(window->root->At("slider_set"));
  Tap(settings->ShowRow(0)->At("res_anim1/res_button"));
  Settle();
  EXPECT_EQ(window->root->getSkin(), "apply_list");
  // Looking at the applications clears their red point, although none has been decided yet.
  EXPECT_EQ(GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::apply), 0);
  const auto list = ListIn(window->root->At("slider_apply"));
  // The second place in the row belongs to the second applicant, 31. When he has been admitted, 30
  // is left in the first place, and the second one has to be hidden.
  Tap(list->ShowRow(0)->At("res_anim2/shenqing_button"));
  Tap("tongyi");
  EXPECT_FALSE(IsOpen("corps_bubble"));
  EXPECT_EQ(gCorpsData.applyList.size(), 2u);  // until the server agrees
  Settle();
  ASSERT_EQ(gCorpsData.applyList.size(), 1u);
  EXPECT_FALSE(list->ShowRow(0)->At("res_anim2")->isVisible());
  Tap(list->ShowRow(0)->At("res_anim1/shenqing_button"));
  Tap("jujue");
  Settle();
  // Belong counted two members, the player and the leader. Admitting 31 makes three, and turning
  // 30 down changes nothing.
  EXPECT_EQ(gCorpsData.corpsInfo->curNum, 3);  // one has been admitted
  EXPECT_EQ(window->root->getSkin(), "apply_list_no");
  const auto verdicts = server.Sent<CorpsVerdictRequest>();
  EXPECT_EQ(verdicts.at(0).applicantId, 31);
  EXPECT_TRUE(verdicts.at(0).join);
  EXPECT_EQ(verdicts.at(1).applicantId, 30);
  EXPECT_FALSE(verdicts.at(1).join);

  // A member who loses his title loses the page with it.
  gCorpsData.selfTitle = CORPS_JOB_TYPE::member;
  // Opens a bubble for the push to close. A bubble that stayed would offer actions the player has
  // lost with his title.
  Open(MemberOperationParam{});
  PostEvent(EVENT_TYPE::e_event_type_corps_title_down_push);
  EXPECT_EQ(window->root->getSkin(), "list_entrance");
  EXPECT_FALSE(IsOpen("corps_bubble"));
  Tap("tga", "3");
  // Whoever may decide on applications finds them in the first place of this list; for a plain
  // member the settings stand there instead.
  EXPECT_EQ(settings->GetRowCount(), 2);
  EXPECT_EQ(settings->ShowRow(0)->At("res_anim1/name_label")->getString(), "loc_guild_setting");
}

// A leader can't dissolve the alliance while others belong to it, so M3 has to be dismissed first.
// Only then does the same button open the dialog with the input box.
TEST_F(CorpsMainWindowTest, TheLastMemberTypesAWordToDissolveTheAlliance) {
  Belong(CORPS_JOB_TYPE::leader, {Member(3, 4, 5, 1)});
  const auto window = OpenTab(1);
  Tap("tuichu");
  EXPECT_EQ(Messages(), Texts{"loc_guild_cant_dismiss_tips"});
  EXPECT_FALSE(IsOpen("corps_confirm"));

  server.Reply<CorpsKickRequest>({});
  Tap("tga", "2");
  Settle();
  Tap(ButtonOf(window, 3, "res_anim1/res_button"));
  Tap("tichu");
  Tap("confirm");
  Settle();
  Tap("tga", "1");
  Settle();
  Tap("tuichu");
  const auto dialog = Window("corps_confirm");
  const auto box = RefCast<EditBox>(dialog->root->At("input_bg")->getChildren().back());
  // The word has to match exactly: nothing, a small first letter and a space at the end are each
  // refused. The dialog stays open after a wrong word, so the same box serves for the next one.
  for (const char* word : {"", "dissolve", "Dissolve "}) {
    Forget();
    Type(box, word);
    EXPECT_EQ(dialog->root->At("confirm_button")->getSkin(), "grey") << word;
    Tap("confirm");
    EXPECT_EQ(Messages(), Texts{"loc_guild_dismiss_tips"}) << word;
  }
  Type(box, "Dissolve");
  EXPECT_EQ(dialog->root->At("confirm_button")->getSkin(), "active");
  Tap("confirm");
  EXPECT_FALSE(IsOpen("corps_confirm"));
  Settle();
  EXPECT_EQ(server.Sent<CorpsDismissRequest>().size(), 1u);
  EXPECT_FALSE(IsOpen("corps_main"));
  EXPECT_FALSE(IsHasCorps());
}

TEST_F(CorpsMainWindowTest, WhoeverQuitsInAWarIsWarned) {
  Belong(CORPS_JOB_TYPE::member, {});
  // Gives activity 900 the module by which the war is looked up. The activity itself is added
  // further down, so the first question is still the ordinary one.
  Config("ct_activity", "id,module_id\n900,28");
  OpenTab(1);
  Tap("tuichu");
  EXPECT_EQ(LabelOf(Window("corps_confirm"), "desc_label"), "loc_guild_leave_content");
  TapOutside();
  EXPECT_FALSE(IsOpen("corps_confirm"));

  const auto war = MakeRef<ActivityRecord>();
  war->activityId = 900;
  war->endTime = -1;
  war->duration = -1;
  war->slgKvk = MakeRef(SLGKvkRecord{.stage = "FIGHTING", .matched = true});
  gActivityData.activities[900] = war;
  // Makes sure that the record and the table fit together. Otherwise the warning below would fail
  // to appear for a reason that has nothing to do with the window.
  ASSERT_TRUE(GetActivityByModuleId(ActivityType::kvkSLG));
  server.Refuse<CorpsQuitRequest>();
  Tap("tuichu");
  Settle();
  EXPECT_EQ(LabelOf(Window("corps_confirm"), "desc_label"), "loc_kvk_quit_corps_tips");
  Tap("confirm");
  Settle();
  EXPECT_TRUE(IsOpen("corps_main"));  // refused
  EXPECT_TRUE(IsHasCorps());

  server.Reply<CorpsQuitRequest>({});
  Tap("tuichu");
  Settle();
  Tap("confirm");
  Settle();
  EXPECT_FALSE(IsOpen("corps_main"));
  EXPECT_FALSE(IsHasCorps());
}

TEST_F(CorpsMainWindowTest, AbroadAnAllianceHasALanguageAndACountry) {
  ClientVersion.isOverSeas = true;
  const struct {
    const char *code, *shown;
  } cases[] = {{"", "loc_corps_language_not_set"},
               {"all", "loc_corps_language_all"},
               {"de", "Deutsch"},
               {"xx", "loc_corps_language_not_set"}};
  const auto window = OpenTab(1);
  for (const auto& [code, shown] : cases) {
    // The record is changed behind the window's back; the event makes the open window read it
    // again. A code that the title table doesn't hold, such as "xx", is shown like an empty one.
    gCorpsData.corpsInfo->languageCode = code;
    PostEvent(EVENT_TYPE::e_event_type_corps_info_update);
    EXPECT_EQ(LabelOf(window, "badge/language_label_2"), shown);
  }
  // The record names no nation, and the picture shown is that of row 1.
  EXPECT_EQ(window->root->At("badge/icon_flag/icon")->getTextureName(), "un.png");
  // The flag is shared with the other tests and has to be set back. A failed EXPECT doesn't end
  // the test, so this line is still reached after one.
  ClientVersion.isOverSeas = false;
}

}  // namespace
