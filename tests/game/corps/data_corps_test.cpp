/*
 * Runs the client's alliance data against a scripted server: each test prepares replies or sends
 * pushes, calls the request functions, lets the traffic settle and then reads the shared globals,
 * posted events, messages and open windows. The fixture lays down the config rows, texts, clock
 * and player that the expected numbers are derived from, and clears the alliance state so that
 * nothing leaks from one test to the next. A reply has to be scripted before the traffic is
 * settled. Several tests leave the alliance between a request and its answer, because answers are
 * judged by the membership at the moment they arrive.
 */
#include "game/corps/data_corps.h"

#include "game/building/data_attribute_buff.h"
#include "game/chat/chat_messages.h"
#include "game/chat/data_chat.h"
#include "game/common/enums.h"
#include "game/corps/corps_messages.h"
#include "game/corps/corps_services.h"
#include "game/corps/enums.h"
#include "game/gve/data_gve.h"
#include "game/items/award.h"
#include "game/player/data_player.h"
#include "game/slg/data_slg.h"
#include "game/slg/enums.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

// The player's id also stands as a literal in some expectations, such as the preference key
// "ArmyGroupComplete_7" and the claim log "7,Me,0,5", so a change here has to be carried there.
constexpr std::int64_t kSelf = 7, kOwn = 500;
// The clock and the expiry times count milliseconds. kNoon * 1000 is therefore the present moment
// in the tests, and kNoon * 2000 lies so far ahead that nothing dated by it runs out.
constexpr std::int64_t kNoon = 1'767'268'800;  // seconds, 1 January 2026 12:00 UTC

struct CorpsTest : GameTest {
  CorpsTest() {
    // Row 7 is the list that the trophy tiers in TheConfigAnswers are read from.
    Config("ct_corps_config", "id,value\n2,5\n7,\"0,500,1000\"\n12,5\n22,3\n40,10\n64,5\n65,10\n66,10");
    // Title 1 has both rights, title 2 may verify but not promote, and titles 3 and 4 have
    // neither. The checks on rights below follow from these rows.
    Config("ct_corps_authority", "id,verify,promote\n1,1,1\n2,1,0\n3,0,0\n4,0,0");
    // Activities 1 and 2 belong to type 1 and activity 5 to type 2. Id 9 has no row here, which
    // the test of the activities relies on.
    Config("ct_corps_activity", "ID,type\n1,1\n2,1\n5,2");
    // A gift of item 1001 is used up after three claims: with two logs it can still be claimed,
    // with three it can't.
    Config("ct_item", "ID,item_para2\n1001,3");
    // Cutting the ten characters of "loc_guild_" leaves a short readable text. The three
    // placeholders show how many arguments the code filled in: "tips_kick Bob {1} {2}" had one.
    for (const char* key :
         {"loc_guild_join_successful_tips", "loc_guild_join_successful", "loc_guild_tips_refuse", "loc_guild_tips_kick",
          "loc_guild_tech_update_tips", "loc_guild_tips_build", "loc_guild_tips_update", "loc_guild_tips_study",
          "loc_guild_tips_level_up", "loc_guild_create_tip_level_not_enough"}) {
      Text(key, std::string(key).substr(10) + " {0} {1} {2}");
    }
    host::clocks.serverTime = kNoon * 1000;
    DataPlayer.id = kSelf;
    EnterScene();
    // The alliance data is cleared after the scene has been entered, and Forget comes last so that
    // events and messages from this preparation don't count in the tests.
    ClearCorpsData();
    Forget();
  }

  static Ref<AllianceRecord> Alliance(std::int64_t id, const std::string& name = "Wolves") {
    return MakeRef(AllianceRecord{.id = id, .name = name});
  }
  // A last login of 0 marks a member who is online now, so the default of 1000 makes one who is
  // offline.
  static Ref<AllianceMemberRecord> Member(std::int64_t id, int title, std::int64_t lastLogin = 1000) {
    return MakeRef(AllianceMemberRecord{
        .memberId = id, .memberName = "M" + std::to_string(id), .title = title, .lastLoginTime = lastLogin});
  }
  // Makes the player a member without the join, so no success message and no follow-up requests
  // get in the way. The scripted reply names the same alliance, so a later request for its record
  // confirms the membership instead of ending it.
  void Belong() {
    SetCorpsInfo(Alliance(kOwn));
    server.Reply<CorpsInfoRequest>({.alliance = Alliance(kOwn), .mine = CorpsMembership{CORPS_JOB_TYPE::member}});
    Forget();
  }
  // Settles after the push, because many pushes send requests of their own whose answers belong to
  // the result.
  void Push(const auto& push) {
    server.Push(push);
    Settle();
  }
};

// ---- Membership ----

TEST_F(CorpsTest, JoiningFetchesAllThatAMemberNeedsBeforeTheWindowOpens) {
  // Id 0 names no alliance: the server chooses one, and only the reply tells which. The stored id
  // must therefore come from the answer and not from the request.
  server.On<CorpsJoinRequest>([](const CorpsJoinRequest& request) {
    EXPECT_EQ(request.allianceId, 0);
    return CorpsJoinReply{Alliance(kOwn)};
  });
  server.Reply<CorpsInfoRequest>({.alliance = Alliance(kOwn), .mine = CorpsMembership{CORPS_JOB_TYPE::member}});
  // Holding this one answer stops the join half way. The id, the message and the callback are due
  // before it, the window only after it.
  server.Hold<CorpsRedPointRequest>();
  int called = 0;
  RequestJoinCorps(0, [&] { ++called; });
  // A fixed second is enough for the join itself while the answer about the red points is still
  // held back.
  host::Run(1);
  EXPECT_EQ(called, 1);
  EXPECT_EQ(gCorpsData.corpsId, kOwn);
  EXPECT_EQ(DataPlayer.allianceId, kOwn);
  EXPECT_EQ(Messages(), std::vector<std::string>{"join_successful_tips Wolves {1} {2}"});
  EXPECT_FALSE(IsOpen("corps_main"));  // the red points aren't there yet
  server.Release<CorpsRedPointRequest>();
  Settle();
  EXPECT_TRUE(IsOpen("corps_main"));
  EXPECT_EQ(gCorpsData.selfTitle, CORPS_JOB_TYPE::member);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 1);
  EXPECT_EQ(server.Sent<CorpsNoticeListRequest>().size(), 1u);

  // A refused request along the way doesn't keep the player out.
  ClearCorpsInfo();
  // The window from the first round has to go, or the check below would pass without the second
  // join opening anything.
  Close("corps_main");
  Forget();
  server.Refuse<CorpsRedPointRequest>();
  RequestJoinCorps(0);
  Settle();
  EXPECT_TRUE(IsOpen("corps_main"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 1);

  // When the server finds none, no success is reported.
  ClearCorpsInfo();
  Forget();
  server.Reply<CorpsJoinRequest>({});
  // The counter stays at 1 from the first round: without an alliance in the reply the callback
  // isn't called either.
  RequestJoinCorps(0, [&] { ++called; });
  Settle();
  EXPECT_EQ(called, 1);
  EXPECT_TRUE(Messages().empty());
  EXPECT_FALSE(IsHasCorps());
}

TEST_F(CorpsTest, OnlyTheOwnAllianceIsStored) {
  Belong();
  std::string shown;
  server.Reply<CorpsInfoRequest>({.alliance = Alliance(600, "Eagles"), .mine = CorpsMembership{1}});
  // This one member would show up in memberList if the answer for alliance 600 were taken for the
  // player's own.
  server.Reply<CorpsMembersRequest>({{Member(1, 1)}});
  // The caller gets the foreign record through his callback, while the shared data keeps "Wolves"
  // and no update event is posted.
  RequestCorpsInfo(600, [&](const auto& alliance) { shown = alliance->name; });
  RequestCorpsMemberList(600);
  Settle();
  EXPECT_EQ(shown, "Eagles");
  EXPECT_EQ(gCorpsData.corpsInfo->name, "Wolves");
  EXPECT_TRUE(gCorpsData.memberList.empty());
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_corps_info_update), 0);

  // Thrown out while his own record was on its way: it comes for an alliance that isn't his any more.
  server.Reply<CorpsInfoRequest>({.alliance = Alliance(kOwn)});
  // The id matches when the request goes out and no longer when the answer arrives. Storing it
  // then would make him a member again.
  RequestCorpsInfo(kOwn);
  ClearCorpsInfo();
  Settle();
  EXPECT_EQ(gCorpsData.corpsId, 0);
}

// What hangs on a membership is spread over several modules: rallies, contributions, alliance
// benefits, marches and windows. One push has to reset all that is prepared here, so a new field
// of this kind needs a line in both halves of the test.
TEST_F(CorpsTest, APlayerWhoIsThrownOutKeepsNothing) {
  Belong();
  Open("corps_main");
  Open("corps_donate");
  Open("corps_gift");
  Open("corps_gve_team_info");
  // This window is meant for players without an alliance, so it is the one that stays open.
  Open("corps_join_or_create");
  gCorpsData.noticeList = {MakeRef<AllianceNoticeRecord>()};
  gGVEData.notReadRallyIdList = {5};
  UpdateMyJoinRallyId({5});
  gPlayerData.contributionNum = 1'000;
  gAttributeBuff.alncBenefits = {{1007, 0, 30}};
  const auto attack = [](std::int64_t id, std::int64_t cityOf) {
    SLGMarchData march{.id = id, .player = MakeRef<PlayerSimpleRecord>()};
    march.action = SLGAtkType::attack;
    march.city = SLGTarget{.pid = cityOf};
    return MakeRef(SLGMilitaryData{.march = MakeRef<SLGMarchData>(march)});
  };
  // Three entries go in and one is left. Attack 1 on the city of player 55 and the entry with bid
  // 9 were only of interest to a member, while attack 2 is aimed at the player himself and still
  // threatens him.
  UpdateSLGMilitary({{attack(1, 55), attack(2, kSelf)}, {}, {{.bid = 9}}});
  Push(CorpsKickedPush{"Bob"});
  for (const char* window : {"corps_main", "corps_donate", "corps_gift", "corps_gve_team_info"}) {
    EXPECT_FALSE(IsOpen(window)) << window;
  }
  EXPECT_TRUE(IsOpen("corps_join_or_create"));
  EXPECT_EQ(gCorpsData.corpsId, 0);
  EXPECT_EQ(DataPlayer.allianceId, 0);
  EXPECT_TRUE(gCorpsData.noticeList.empty());
  EXPECT_TRUE(GetNotReadRallyIdList().empty());
  EXPECT_TRUE(GetMyJoinRallys().empty());
  EXPECT_EQ(gPlayerData.contributionNum, 0);
  EXPECT_TRUE(gAttributeBuff.alncBenefits.empty());
  EXPECT_TRUE(GetSLGMilitary().empty());
  EXPECT_EQ(GetSLGMilitary2().size(), 1u);  // the attack on his own city
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 1);
  // The time of the push is kept in seconds, the clock runs in milliseconds.
  EXPECT_EQ(gPlayerData.corpsPushTime, host::clocks.serverTime / 1000);
  EXPECT_EQ(Messages(), std::vector<std::string>{"tips_kick Bob {1} {2}"});

  // On the map of a war he reads no note there: he is led home.
  Belong();
  EnterScene(SCENE_TYPE::SCENE_CORPS_BATTLE);
  Forget();
  Push(CorpsKickedPush{"Bob"});
  EXPECT_FALSE(IsHasCorps());
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_TRUE(Messages().empty());

  Belong();
  // These bytes can't be decoded, so the membership has to end on the arrival of the push alone,
  // whatever its content.
  server.PushBytes("Protocol13760", "\xff");  // nobody can read who has dissolved it
  Settle();
  EXPECT_FALSE(IsHasCorps());
}

// Four requests are under way when the membership ends. Each answer has to be split: the
// alliance's part is dropped, the callback is still called, and what belongs to the player himself
// is kept.
TEST_F(CorpsTest, AnswersThatComeTooLateBringNothingBack) {
  Belong();
  const auto notice = MakeRef<AllianceNoticeRecord>();
  notice->id = 3;
  const auto message = MakeRef<ChatMessageRecord>();
  message->baseChat.id = 8;
  server.Reply<CorpsNoticeListRequest>({{notice}});
  server.Reply<CorpsRedPointRequest>({.redPoints = {{CORPS_RED_POINT_TYPE::help, 2}}, .alliGiftIds = {1}});
  server.Reply<ChatHistoryRequest>({{message}});
  server.Reply<CorpsGiftClaimRequest>({.isSuccess = true, .award = MakeRef(Award{.items = {{1001, 3}}})});
  int called = 0;
  const auto count = [&] { ++called; };
  RequestCorpsNoticeList(true, count);
  RequestCorpsRedPointInfo(count);
  RequestChatData({.channel = ChatType::alliance}, count);
  // Adds 1 only for a success, so the total of 4 also proves that the claim was reported as
  // successful and not merely answered.
  RequestReceiveCorpsGift(1, [&](bool isSuccess, const auto&) { called += isSuccess; });
  ClearCorpsInfo();
  Settle();
  EXPECT_EQ(called, 4);  // whoever waits for an answer has it
  EXPECT_TRUE(gCorpsData.noticeList.empty());
  EXPECT_EQ(GetCorpsRedPointNum(), 0);
  EXPECT_TRUE(gChatData.chatMsgList[CHAT_TYPE::alliance].empty());
  EXPECT_FALSE(IsOpen("corps_gift_detail"));
  EXPECT_EQ(GetItemNum(1001), 3);  // the gift is his
}

TEST_F(CorpsTest, TheLoginTellsTheAllianceWithoutAJoin) {
  // The ids are stored as they come, -1 and 0 included. Unlike a join, the login posts no change
  // event, since it only tells what was already so.
  for (const std::int64_t id : {kOwn, std::int64_t{-1}, std::int64_t{0}}) {
    Push(CorpsLoginPush{CorpsLoginInfo{id}});
    EXPECT_EQ(gCorpsData.corpsId, id);
  }
  gCorpsData.corpsId = kOwn;
  // A push without the login info says nothing about the alliance, so the id set just before has
  // to survive it. After the loop it was 0, which would have hidden a reset.
  Push(CorpsLoginPush{});
  EXPECT_EQ(gCorpsData.corpsId, kOwn);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_is_has_corps_change), 0);
}

TEST_F(CorpsTest, AnApplicationIsDecided) {
  Push(CorpsVerdictPush{false, Alliance(kOwn)});
  EXPECT_FALSE(IsHasCorps());
  // Being accepted ends like a join, with the id stored and the red points asked for, but it uses
  // another text than the direct join does.
  Push(CorpsVerdictPush{true, Alliance(kOwn)});
  EXPECT_EQ(gCorpsData.corpsId, kOwn);
  EXPECT_EQ(Messages(), (std::vector<std::string>{"tips_refuse Wolves {1} {2}", "join_successful Wolves {1} {2}"}));
  EXPECT_EQ(server.Sent<CorpsRedPointRequest>().size(), 1u);
}

// ---- Members and rights ----

TEST_F(CorpsTest, TheMemberListTellsWhoIsOnlineAndWhatThePlayerMayDo) {
  Belong();
  // Two of the three have a last login of 0, so two are online, and the head count of the alliance
  // becomes the length of the list.
  server.Reply<CorpsMembersRequest>({{Member(1, 1, 0), Member(2, 2), Member(kSelf, 4, 0)}});
  RequestCorpsMemberList(kOwn, {}, true);
  // Has to be read before Settle, while the request is still out. The last argument of the call
  // above asks for this silence.
  EXPECT_EQ(host::CountRequestOverlays(), 0);
  Settle();
  EXPECT_EQ(gCorpsData.onlineMemberNum, 2);
  EXPECT_EQ(gCorpsData.corpsInfo->curNum, 3);
  EXPECT_FALSE(GetAuthorityByType(CORPS_AUTHORITY_TYPE::verify));

  // Title 2 brings the right to verify but not to promote. The push changes the entry in the list
  // as well as the player's own rights, and a newly won right makes the client ask for the red
  // points again.
  Push(CorpsTitlePush{*Member(kSelf, CORPS_JOB_TYPE::assistant), true, "Bob"});
  EXPECT_TRUE(GetAuthorityByType(CORPS_AUTHORITY_TYPE::verify));
  EXPECT_FALSE(GetAuthorityByType(CORPS_AUTHORITY_TYPE::promote));
  EXPECT_EQ(gCorpsData.memberList[2]->title, CORPS_JOB_TYPE::assistant);
  EXPECT_EQ(server.Sent<CorpsRedPointRequest>().size(), 1u);  // the applications are in view now
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_corps_title_up_push), 1);

  // The first record is the new leader, the second the old one with the title left to him. Member
  // 1 stands first in the list, so memberList[0] drops from title 1 to 4.
  Push(CorpsLeaderPush{Member(kSelf, 1), Member(1, 4)});
  EXPECT_EQ(gCorpsData.corpsInfo->ownerId, kSelf);
  EXPECT_EQ(gCorpsData.memberList[0]->title, 4);
  EXPECT_TRUE(GetAuthorityByType(CORPS_AUTHORITY_TYPE::promote));
  EXPECT_EQ(server.Sent<CorpsRedPointRequest>().size(), 2u);
  // A record for somebody outside the list is neither added nor believed: title 1 doesn't make 99
  // the owner here. The leader push below is different, as it names the owner itself.
  UpdateCorpsMember({Member(99, 1)});  // nobody's member
  EXPECT_EQ(gCorpsData.memberList.size(), 3u);
  EXPECT_EQ(gCorpsData.corpsInfo->ownerId, kSelf);

  // The owner is taken from the push and not looked up in the list, where 99 is unknown.
  Push(CorpsLeaderPush{Member(99, 1), Member(kSelf, 4)});  // he has joined since the list came
  EXPECT_EQ(gCorpsData.corpsInfo->ownerId, 99);

  // A player who has never opened the list has his rights, too.
  gCorpsData.memberList.clear();
  // With an empty list the title can only come from the push. The right to verify, won as leader
  // above, is gone again with this one.
  Push(CorpsTitlePush{*Member(kSelf, CORPS_JOB_TYPE::elite), false, "Bob"});
  EXPECT_FALSE(GetAuthorityByType(CORPS_AUTHORITY_TYPE::verify));
  Push(CorpsLeaderPush{Member(1, 1), Member(kSelf, 4)});
  EXPECT_EQ(gCorpsData.corpsInfo->ownerId, 1);
}

TEST_F(CorpsTest, TheConfigAnswers) {
  // The index counts from 1 into "0,500,1000": 2 gives "500" and 3 gives "1000". Both 0 and 4 lie
  // outside the list and give "0" instead of reading past its ends.
  const std::pair<int, const char*> tiers[] = {{0, "0"}, {1, "0"}, {2, "500"}, {3, "1000"}, {4, "0"}};
  for (const auto& [index, trophies] : tiers) EXPECT_EQ(GetCupNeedNumByIdx(index), trophies) << index;
  Config("ct_corps_nation", "ID,nation\n1,UN\n2,DE");
  // The code is compared without regard to case: "de" finds the row of "DE".
  EXPECT_EQ(GetCorpsCountryConfigByIp("de")->intValue("ID"), 2);
  EXPECT_EQ(GetCorpsCountryConfigByIp("")->intValue("ID"), 1);
  gCorpsData.corpsInfo->materialNum = 200;
  // Taking 300 from 200 stops at 0 and doesn't go below.
  ReduceCorpsGoods(300);
  EXPECT_EQ(gCorpsData.corpsInfo->materialNum, 0);
}

TEST_F(CorpsTest, AnEmblemIsPaintedFromItsParts) {
  Config("ct_corps", "ID,SWF\n1,back.png\n101,front.png");
  const Ref<Node> emblem = Node::createNodeFromFile("badge.ani");
  // Without an alliance the parts are hidden. The next call on the same node must therefore show
  // them again and not just change their pictures.
  UpdateCorpsFlag(emblem, {});
  EXPECT_FALSE(emblem->At("emblem_front")->isVisible());
  // The emblem of an alliance that has no name yet, on a node that showed none.
  UpdateCorpsFlag(emblem, MakeRef(AllianceRecord{.flagBack = 1, .flagFront = 101}));
  EXPECT_EQ(emblem->At("emblem_mid")->getTextureName(), "back.png");
  EXPECT_EQ(emblem->At("emblem_front")->getTextureName(), "front.png");
  EXPECT_TRUE(emblem->At("emblem_front")->isVisible());
}

// ---- The headquarters ----

TEST_F(CorpsTest, ARuinIsRebuiltBeforeTheAllianceOpens) {
  // The extra data is set only for a text that isn't empty, so the first case of the loop below is
  // a building that lacks the field altogether.
  const auto build = [](std::int64_t id, std::int64_t model, int level, const std::string& json = "") {
    TRBBuilding building;
    building.id = id;
    building.modelId = model;
    building.level = level;
    if (!json.empty()) building.jsonExtData = json;
    return building;
  };
  constexpr std::int64_t kBase = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
  constexpr std::int64_t kHeadquarters = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_ArmyGroup;
  // The base is one level short of the 5 that the message asks for.
  GameScriptDataCenter.buildings = {build(1, kBase, 4)};
  EXPECT_FALSE(TryOpenCorps());
  EXPECT_EQ(Messages(), std::vector<std::string>{"create_tip_level_not_enough 5 {1} {2}"});
  GameScriptDataCenter.buildings[0].level = 5;
  EXPECT_TRUE(TryOpenCorps());  // a city without one
  // The field is absent, cut off, an array where an object belongs, or holds text where a number
  // belongs. A state that can't be read must not lock the player out of his alliance.
  for (const char* broken : {"", "{", "[1]", R"({"armyGroupBuildingState":"x"})"}) {
    GameScriptDataCenter.buildings = {build(1, kBase, 5), build(2, kHeadquarters, 1, broken)};
    EXPECT_TRUE(TryOpenCorps()) << broken;
  }

  // State 1 is the ruin: the alliance stays shut, and the event points to the repair icon.
  GameScriptDataCenter.buildings[1].jsonExtData = R"({"armyGroupBuildingState":1})";
  EXPECT_FALSE(TryOpenCorps());
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_click_repair_army_group_icon), 1);

  server.Reply<CorpsRebuildRequest>({build(2, kHeadquarters, 1, R"({"armyGroupBuildingState":2})")});
  std::optional<int> heard;
  // Reads the state from inside the event. Hearing 2 there proves that the rebuilt building was
  // stored before the event was posted, so listeners may rely on it.
  const auto listener = EventManager.Listen(EVENT_TYPE::e_event_army_group_change_shape_success, [&](const Event&) {
    heard = GetArmyGroupState();
  });
  RequestRebuildCorpsBuilding();
  Settle();
  // The listener holds references to local variables, so it has to go before they do.
  EventManager.StopListening(listener);
  EXPECT_EQ(heard, 2);
  EXPECT_TRUE(TryOpenCorps());
  // The key ends in the player's id, so players on one device keep separate marks. The value is in
  // seconds.
  EXPECT_EQ(PreferencesStore.getStringForKey("ArmyGroupComplete_7"), std::to_string(host::clocks.serverTime / 1000));
}

TEST_F(CorpsTest, TheAllianceOpensForWhoeverStillBelongsToIt) {
  TRBBuilding base;
  base.modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Base;
  base.level = 5;
  // A base of level 5 and no headquarters passes TryOpenCorps, so what opens below depends on the
  // membership alone.
  GameScriptDataCenter.buildings = {base};
  OpenCorps();
  EXPECT_TRUE(IsOpen("corps_join_or_create"));  // he has none yet

  Belong();
  server.Hold<CorpsInfoRequest>();
  OpenCorps();
  // OpenCorps asks for the record first and opens the window on the answer. The membership has to
  // be checked once more at that point, since it can end in between.
  ClearCorpsInfo();  // he is removed before the answer comes
  server.Release<CorpsInfoRequest>();
  Settle();
  EXPECT_FALSE(IsOpen("corps_main"));

  // The same call without the removal does open the window, which shows that the removal was what
  // kept it shut above.
  Belong();
  OpenCorps();
  Settle();
  EXPECT_TRUE(IsOpen("corps_main"));
}

// ---- Red points and notices ----

TEST_F(CorpsTest, TheBadgeAddsWhatWaits) {
  Belong();
  // The alliance has gathered 150 today, so box 1 at 100 is full and box 2 at 300 isn't.
  Config("ct_corps_donate", "id,res\n1,100\n2,300");
  server.Reply<CorpsRedPointRequest>(
      {.redPoints = {{CORPS_RED_POINT_TYPE::help, 2}, {CORPS_RED_POINT_TYPE::donate, 1}},
       .alliGiftIds = {1, 2, 3, 4},
       .alncGiftClaim = 9});
  // Four gifts wait, but 9 of the 10 claims allowed are spent, so they count as one. With 2 for
  // help, 1 for donations and 1 for the item that hasn't expired the badge shows 5.
  RequestCorpsRedPointInfo();
  Settle();
  gPlayerData.corpsItems = {MakeRef(CorpsItemRecord{.id = 1, .expireTime = kNoon * 2000}),
                            MakeRef(CorpsItemRecord{.id = 2, .expireTime = 1000})};
  EXPECT_EQ(GetCanReceiveCorpsGiftNum(), 1);
  EXPECT_EQ(GetCorpsRedPointNum(), 2 + 1 + 1 + 1);
  UpdateCorpsOneRedPoint({CORPS_RED_POINT_TYPE::apply, 5});  // the server counts none for this title
  EXPECT_EQ(GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::apply), 0);

  // Gold donations left today, and one box that is full.
  server.Reply<CorpsDonateInfoRequest>({AllianceDonateRecord{.totalMaterialNum = 900, .todayMaterialNum = 150},
                                        MemberDonateRecord{.ordinaryDonate = 2}});
  RequestCorpsDonate();
  Settle();
  EXPECT_EQ(gCorpsData.corpsInfo->materialNum, 900);
  CalculateCorpsDonateRedPoint();
  EXPECT_EQ(GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::donate), 4);
  AddCorpsDonateBoxId(1);
  // The box has been taken, so 3 remain. The push carries just the alliance's record, and the
  // player's own 2 donations must stay as they were.
  Push(CorpsDonatePush{AllianceDonateRecord{.todayMaterialNum = 150}});
  EXPECT_EQ(GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::donate), 3);
}

TEST_F(CorpsTest, NoticesAreCountedPinnedAndKeepTheirTranslation) {
  const auto notice = [](std::int64_t id, std::int64_t sender) {
    const auto record = MakeRef<AllianceNoticeRecord>();
    record->id = id;
    record->sender.playerId = sender;
    return record;
  };
  server.Reply<CorpsNoticeListRequest>({{notice(5, 1), notice(7, 1), notice(9, kSelf)}, 7, 5});
  RequestCorpsNoticeList(false);
  Settle();
  EXPECT_EQ(GetUnReadCorpsNoticeNum(), 1);
  EXPECT_EQ(GetTopCorpsNoticeData()->id, 9);
  EXPECT_EQ(server.Sent<CorpsOperationRequest>().size(), 0u);
  // The translation lives in the client's record and isn't part of the list from the server, so a
  // fresh list has to take it over from the old record with the same id.
  gCorpsData.noticeList[1]->content2 = "translated";

  // With true the list counts as read: the client reports the highest id, 9, and nothing is unread
  // any more. The call with false above sent no such report.
  RequestCorpsNoticeList(true);
  Settle();
  EXPECT_EQ(gCorpsData.noticeList[1]->content2, "translated");
  ASSERT_EQ(server.Sent<CorpsOperationRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<CorpsOperationRequest>()[0].read, 9);
  EXPECT_EQ(GetUnReadCorpsNoticeNum(), 0);

  Forget();
  // Taking down the pin at 9 leaves none, although older notices are still there. Only a newer
  // one, 10 below, is pinned again.
  RequestCorpsOperation({.untop = 9});
  RequestCorpsOperation({.send = "Hello"});  // a push brings it
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_update_corps_notice), 0);
  EXPECT_FALSE(GetTopCorpsNoticeData());
  Push(CorpsNoticePush{.delete_ = 7, .announce = notice(10, 1)});
  // The same id a second time replaces and doesn't add: of 5, 7 and 9 the push removed 7, and with
  // 10 there are three.
  Push(CorpsNoticePush{.announce = notice(10, 1)});  // a list has brought it before the push
  EXPECT_EQ(GetTopCorpsNoticeData()->id, 10);
  EXPECT_EQ(gCorpsData.noticeList.size(), 3u);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_delete_corps_notice), 1);
}

// ---- Services ----

TEST_F(CorpsTest, HelpIsForOthersWhoStillNeedIt) {
  Belong();
  const auto help = [](std::int64_t id, std::int64_t sender, std::vector<std::int64_t> helped) {
    return MakeRef(AllianceHelpRecord{.helpId = id, .sender = {.senderId = sender}, .helped = std::move(helped)});
  };
  // Only help 4 counts: 1 is his own, 2 already has its three helpers, and he has helped with 3
  // himself.
  const std::vector helps = {help(1, kSelf, {}), help(2, 1, {2, 3, 4}), help(3, 1, {kSelf}), help(4, 2, {3})};
  // An entry for this type has to exist first, as updates to a type that the server doesn't count
  // are ignored.
  SetCorpsRedPointInfo({{CORPS_RED_POINT_TYPE::help, 0}});
  // The pushed number 8 gives way to a count of the list that comes with it, which is 1.
  Push(CorpsOneRedPointPush{AllianceRedPointRecord{CORPS_RED_POINT_TYPE::help, 8}, helps});
  EXPECT_EQ(GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::help), 1);
  server.Reply<CorpsHelpRequest>({helps});
  RequestCorpsHelp();
  Settle();
  EXPECT_EQ(GetCorpsHelpExceptSelfNum(), 3);
  // All requests of others leave the list, also those that he could add nothing to, and his own
  // stays.
  RequestCorpsHelpAll();
  Settle();
  ASSERT_EQ(gCorpsData.helpInfo.size(), 1u);
  EXPECT_EQ(gCorpsData.helpInfo[0]->helpId, 1);
  EXPECT_EQ(GetCorpsRedPointByType(CORPS_RED_POINT_TYPE::help), 0);
  server.Reply<CorpsHelpRequest>({});  // all jobs are done
  RequestCorpsHelp();
  Settle();
  EXPECT_TRUE(gCorpsData.helpInfo.empty());
}

TEST_F(CorpsTest, ReceivedHelpReachesTheCity) {
  // Nation 2 chooses the second half of "Rifle|Gewehr". A name without a bar, such as "Radar",
  // serves every nation.
  Config("ct_country_model", "id,type,usa_data_id,deu_data_id\n113,2,11301,11301\n201,1,20101,20101");
  Config("ct_new_buildings", "id,namekey\n11301,Radar");
  Config("ct_new_army", "id,namekey\n20101,Rifle|Gewehr");
  CorpsHelpedPush push{.help = MakeRef<AllianceHelpRecord>(), .helperName = "Bob"};
  AllianceHelpRecord& help = *push.help;
  help.sender.nation = 2;
  help.helpType = "ALLIANCE_HELP_BUILDING";
  help.helpModel = 113;
  help.tgtLvl = 1;
  // A building that comes along is stored even though the city didn't hold it before, and its new
  // completion time is what the help was for.
  push.building.emplace();
  push.building->id = 4;
  push.building->completeTime = 5000;
  Push(push);
  ASSERT_EQ(GameScriptDataCenter.buildings.size(), 1u);
  EXPECT_EQ(GameScriptDataCenter.buildings[0].completeTime, 5000);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_gm_auto_build_success), 1);
  // The message depends on the level alone: 1 is a new building and needs no number, 5 is an
  // upgrade and names it. Without a building in the push just the message is left.
  push.building.reset();
  help.tgtLvl = 5;
  Push(push);
  help.helpType = "ALLIANCE_HELP_TECHNOLOGY";
  help.helpModel = 201;
  Push(push);
  EXPECT_EQ(
      Messages(),
      (std::vector<std::string>{"tips_build Bob Radar {2}", "tips_update Bob 5 Radar", "tips_study Bob 5 Gewehr"}));
}

TEST_F(CorpsTest, TheFirstTechWithTheMostVotesLeads) {
  const auto tech = [](std::int64_t id, std::vector<std::int64_t> votes) {
    return MakeRef(AllianceTechRecord{.techId = id, .memberIds = std::move(votes)});
  };
  EXPECT_FALSE(GetVoteMaxTechId().techId);
  // Techs 200 and 300 both have two votes, and the earlier one leads, so a later tech needs more
  // votes and not as many. The third vote then puts 300 ahead.
  SetCorpsTechList({tech(100, {1}), tech(200, {1, kSelf}), tech(300, {1, 2})});
  EXPECT_EQ(GetVoteMaxTechId().techId, 200);
  EXPECT_TRUE(GetIsHasVoteByTechId(200));
  UpdateOneTech(tech(300, {1, 2, 3}));
  // Four votes would win, but an update only changes techs that the list holds.
  UpdateOneTech(tech(400, {1, 2, 3, 4}));  // not unlocked
  EXPECT_EQ(GetVoteMaxTechId().techId, 300);
  EXPECT_FALSE(GetTechById(400));
}

TEST_F(CorpsTest, GiftsCanBeClaimedOnceAndInTime) {
  const auto gift = [](std::int64_t id, std::vector<std::string> logs, std::int64_t expireTime = kNoon * 2000) {
    return MakeRef(AllianceGiftRecord{
        .giftId = id, .isSend = true, .itemId = 1001, .expireTime = expireTime, .logs = std::move(logs)});
  };
  // Not sent out yet: member 3 still holds these two, each known by its sender and its item id, 33
  // and 34.
  const auto held = MakeRef(AllianceGiftRecord{.giftId = 6, .senderId = 3, .corpsItemId = 33});
  const auto kept = MakeRef(AllianceGiftRecord{.giftId = 7, .senderId = 3, .corpsItemId = 34});
  // Only gift 1 can be claimed: 2 has its three claims, 3 was claimed by player 7 himself, 4 has
  // no time left, 5 runs out at this very moment, which is already too late, and the last two
  // aren't sent.
  SetCorpsGiftList({gift(1, {"1,A,0,5", "2,B,0,5"}), gift(2, {"1,A,0,5", "2,B,0,5", "3,C,0,5"}), gift(3, {"7,Me,0,5"}),
                    gift(4, {}, 0), gift(5, {}, kNoon * 1000), kept, held});
  EXPECT_EQ(gCorpsData.canReceiveGiftIdList, std::vector<std::int64_t>{1});

  // One of the gifts that a member held is handed out now.
  const auto sent = gift(8, {});
  sent->senderId = 3;
  sent->corpsItemId = 33;
  // Sender 3 and item 33 match the held gift, so gift 8 takes its place and the list stays at
  // seven. Matching by the sender alone would have removed the other one, too.
  Push(CorpsGiftPush{sent});
  EXPECT_EQ(gCorpsData.giftList.size(), 7u);
  EXPECT_EQ(std::ranges::count(gCorpsData.giftList, kept), 1);
  EXPECT_EQ(gCorpsData.canReceiveGiftIdList, (std::vector<std::int64_t>{1, 8}));

  // The reply reports no success but brings the gift with its third claim. The record is replaced
  // and the gift can't be claimed any more, yet it doesn't count among today's claims.
  server.Reply<CorpsGiftClaimRequest>({.gift = gift(1, {"1,A,0,5", "2,B,0,5", "4,D,0,5"})});
  std::optional<bool> isSuccess;
  RequestReceiveCorpsGift(1, [&](bool success, const auto&) { isSuccess = success; });
  Settle();
  EXPECT_EQ(isSuccess, false);
  EXPECT_TRUE(IsOpen("corps_gift_detail"));  // shows who was faster
  EXPECT_EQ(gCorpsData.todayHasReceiveGiftNum, 0);
  EXPECT_EQ(gCorpsData.canReceiveGiftIdList, std::vector<std::int64_t>{8});
  EXPECT_EQ(GetCorpsGiftDataByGiftId(1)->logs.size(), 3u);
  EXPECT_EQ(ReadGiftClaim("12,Bob,0,50").diamonds, 50);
  // The id is read from the front and the last two fields from the back. What lies between is the
  // name, however many commas it has.
  const GiftClaim claim = ReadGiftClaim("12,Bob, a, b,7,50");  // the name holds commas
  EXPECT_EQ(claim.name, "Bob, a, b");
  EXPECT_EQ(claim.diamonds, 50);
}

TEST_F(CorpsTest, TheActivitiesAnsweredLastAreHeldAndAllKeepTheirMarks) {
  const auto activity = [](std::int64_t id, std::int64_t start) {
    const auto record = MakeRef<AllianceActivityRecord>();
    record->id = id;
    record->openTiming = ServerTiming{.startTime = start * 1000};
    return record;
  };
  // One of the three of type 1 earns a mark: a start a minute ago is news, one two days ago isn't,
  // and id 9 has no config row. Activity 5 of type 2 starts in a minute and earns none yet.
  server.On<CorpsActivityRequest>([=](const CorpsActivityRequest& request) {
    return request.type == 1
               ? CorpsActivityReply{{activity(1, kNoon - 60), activity(2, kNoon - 2 * 86'400), activity(9, kNoon - 60)}}
               : CorpsActivityReply{{activity(5, kNoon + 60)}};
  });
  RequestCorpsActivity(1);
  // Both answers go to the same list, so the second replaces the first. The marks are kept apart
  // from it, and type 1 still has its own after its list is gone.
  RequestCorpsActivity(2);  // the login asks for both
  Settle();
  EXPECT_EQ(gCorpsData.activityList.size(), 1u);
  EXPECT_TRUE(GetCorpsActivityByType(1).empty());
  EXPECT_EQ(GetCorpsActivityRedPointNum(1), 1);
  EXPECT_EQ(GetCorpsActivityRedPointNum(2), 0);
  SetCorpsActivityOpenTime(1);
  EXPECT_EQ(GetCorpsActivityRedPointNum(1), 0);  // nor does one that no list shows
}

TEST_F(CorpsTest, DamagedPushesBreakNothing) {
  Belong();
  // The members, the red point and the tech row let a push that is only slightly damaged get past
  // the first checks and reach the code behind them. There are no expectations: the test passes if
  // nothing crashes.
  SetCorpsMembers({Member(1, 1), Member(kSelf, 4)});
  SetCorpsRedPointInfo({{CORPS_RED_POINT_TYPE::help, 0}});
  Config("ct_corps_tech", "id,name\n101,Guns");
  const auto help = MakeRef(AllianceHelpRecord{
      .helpId = 1, .sender = {.senderId = 1, .nation = 1}, .helpType = "ALLIANCE_HELP_TECHNOLOGY", .helpModel = 201});
  SendMutations(CorpsTechPush{0, AllianceTechRecord{.techId = 100, .level = 1}, "Bob"});
  SendMutations(CorpsLeaderPush{Member(kSelf, 1), Member(1, 4)});
  SendMutations(CorpsHelpedPush{.help = help, .building = TRBBuilding{.id = 1}, .helperName = "Bob"});
  SendMutations(CorpsTitlePush{*Member(kSelf, 2), true, "Bob"});
  SendMutations(CorpsOneRedPointPush{AllianceRedPointRecord{1, 1}, {help}});
  SendMutations(CorpsVerdictPush{true, Alliance(kOwn)}, 100);
}

}  // namespace
