/*
 * Checks how reports of battles, gathering and invasions are stored, listed and marked as read.
 * Replies, pushes and the Update functions fill one store per kind in gSLGData; GetSLGAllReport
 * merges these into the entries of the mail list, and SendMsgReportRead carries an entry's state
 * to the server and back. The seen mark for gathered resources lies in PreferencesStore instead,
 * so each test starts by clearing both places.
 */
#include "game/common/enums.h"
#include "game/corps/alliance_records.h"
#include "game/mail/data_mail.h"
#include "game/slg/slg_pushes.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kOwn = 7, kAlly = 8, kEnemy = 9, kLoner = 10;

class SLGReportsTest : public GameTest {
 protected:
  SLGReportsTest() {
    ClearSLGData();
    DataPlayer.id = kOwn;
    PreferencesStore.deleteValueForKey("resourceReportLastId");
  }

  static Ref<SLGReportRecord> Report(std::int64_t id, std::int64_t time, bool read = false, bool claimed = false) {
    return MakeRef(SLGReportRecord{.reportId = id, .time = time, .read = read, .claimed = claimed});
  }
  // A battle between the marches 1 and 2 of two players. The player's allies are in alliance 1.
  static Ref<SLGBattleReport> Battle(std::int64_t attacker, std::int64_t defender, std::int64_t winner,
                                     bool hasRounds = true) {
    // The captains and the winner are marches, not players: winner 1 is the attacker's side and 2
    // the defender's, whoever they are.
    SLGBattleReport battle{.attackerCaptainId = 1, .defenderCaptainId = 2, .winnerId = winner};
    for (const std::int64_t id : {attacker, defender}) {
      // The loner has alliance 0, which has no record below; the enemy is in 2, everyone else in
      // 1.
      const std::int64_t alliance = id == kLoner ? 0 : id == kEnemy ? 2 : 1;
      battle.player[id] = MakeRef(PlayerSimpleRecord{.playerId = id, .alliId = alliance});
    }
    // The player is listed even when an ally fights, so that his alliance can be compared with
    // those of the two sides.
    battle.player[kOwn] = MakeRef(PlayerSimpleRecord{.playerId = kOwn, .alliId = 1});
    battle.alliance = {{1, MakeRef(AllianceSimpleRecord{.alliId = 1, .name = "ours"})},
                       {2, MakeRef(AllianceSimpleRecord{.alliId = 2, .name = "theirs"})}};
    battle.march = {
        {1, MakeRef(SLGReportMarch{.playerId = attacker})}, {2, MakeRef(SLGReportMarch{.playerId = defender})}};
    if (hasRounds) battle.round.push_back({.attacker = {.marchId = 1}, .defender = {.marchId = 2}});
    return MakeRef<SLGBattleReport>(battle);
  }
};

std::vector<std::int64_t> IdsOf(const std::vector<Ref<SLGReportRecord>>& reports) {
  // Keeps the order of the reports, so comparing the ids checks the sorting as well.
  std::vector<std::int64_t> ids;
  for (const auto& report : reports) ids.push_back(report->reportId);
  return ids;
}

}  // namespace

TEST_F(SLGReportsTest, ReportsComeAsOnePileAndWithEachPush) {
  SLGReportsReply reply;
  // The later time comes first, so the order is 2, 1. The push then gives report 1 the time 400
  // and turns it round.
  reply.monsterReport = {Report(1, 100), Report(2, 300)};
  reply.pvpReport = {Report(5, 200)};
  reply.pvpReportDetailUrlPrefix = "https://files.example/slg";
  server.Reply<SLGReportsRequest>(reply);
  RequestSLGMonsterReport(false);
  Settle();
  EXPECT_EQ(IdsOf(GetSLGMonsterReport()), (std::vector<std::int64_t>{2, 1}));
  EXPECT_EQ(gSLGData.pvpReportDetailUrlPrefix, "https://files.example/slg");

  // The count of events below is to cover the push alone.
  Forget();
  SLGReportsPush push;
  push.monsterReport = {Report(1, 400, true)};
  // Ids are unique only within a kind: report 1 exists here three times, and none replaces
  // another.
  push.assembleMonsterReport = {Report(1, 50)};
  push.invasionReport = {Report(1, 60)};
  server.Push(push);
  Settle();
  EXPECT_EQ(IdsOf(GetSLGMonsterReport()), (std::vector<std::int64_t>{1, 2}));
  EXPECT_TRUE(gSLGData.monsterReport.at(1)->read);
  EXPECT_EQ(GetSLGAssembleMonsterReport().size(), 1u);
  EXPECT_EQ(GetSLGInvadeReport().size(), 1u);
  EXPECT_EQ(gSLGData.pvpReport.size(), 1u);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_mail_data_modify), 1);

  // What the player has read goes, whatever the answer lists.
  RequestSLGMonsterReport(true);
  Settle();
  EXPECT_EQ(IdsOf(GetSLGMonsterReport()), (std::vector<std::int64_t>{2}));
  EXPECT_EQ(gSLGData.pvpReport.size(), 1u);
}

TEST_F(SLGReportsTest, GatheredResourcesGoOnceTheyWereSeenAndFetched) {
  constexpr std::int64_t kNewest = 4, kMiddle = 3, kOldest = 1, kWaiting = 2;
  // A report goes when it was fetched and is as old as the last one seen, or older. With 3 as the
  // last seen, 3 and 1 go, 4 is too new, and 2 was never fetched. With 99, which is not in the
  // list, nothing goes.
  const struct {
    std::int64_t lastSeen;
    std::vector<std::int64_t> kept;
  } cases[] = {{kMiddle, {kNewest, kWaiting}},
               {kNewest, {kWaiting}},
               {kWaiting, {kNewest, kMiddle, kWaiting}},
               {99, {kNewest, kMiddle, kWaiting, kOldest}}};
  for (const auto& [lastSeen, kept] : cases) {
    PreferencesStore.setIntegerForKey("resourceReportLastId", lastSeen);
    // Loads all four again, since the case before has removed some.
    UpdateSLGResourceReport({Report(kOldest, 10, false, true), Report(kWaiting, 20), Report(kMiddle, 30, false, true),
                             Report(kNewest, 40, false, true)});
    // With true the call only clears out: report 50 turns up in none of the expected lists.
    UpdateSLGResourceReport({Report(50, 50)}, true);
    EXPECT_EQ(IdsOf(GetSLGResourceReport()), kept) << lastSeen;
  }
}

TEST_F(SLGReportsTest, TheMailListHoldsAllBattlesAndOneEntryForResources) {
  EXPECT_TRUE(GetSLGAllReport().empty());
  const auto raid = Report(1, 100);
  // The attacker's march wins, so for the defending player the battle is lost.
  raid->report = Battle(kEnemy, kOwn, 1);
  UpdateSLGPvpReport({raid});
  UpdateSLGMonsterReport({Report(1, 300, true)});
  UpdateSLGAssembleMonsterReport({Report(1, 50)});
  UpdateSLGInvadeReport({Report(1, 400)});
  // Both make one entry that is sorted by the later time, 200, and so stands between the monster's
  // 300 and the battle's 100. Six reports thus give five entries.
  UpdateSLGResourceReport({Report(1, 150, false, true), Report(2, 200)});

  const auto list = GetSLGAllReport();
  ASSERT_EQ(list.size(), 5u);
  const struct {
    const char* pageType;
    int reportType;
    bool showRed;
  } expected[] = {
      {"invade", 4, true}, {"monster", 0, false}, {"resource", 2, true}, {"pvp", 3, true}, {"gve", 1, true}};
  for (std::size_t i = 0; i < list.size(); ++i) {
    EXPECT_EQ(list[i]->pageType, expected[i].pageType);
    EXPECT_EQ(list[i]->reportType, expected[i].reportType);
    EXPECT_EQ(list[i]->showRed, expected[i].showRed) << expected[i].pageType;
  }
  EXPECT_EQ(IdsOf(list[2]->resourceReports), (std::vector<std::int64_t>{2, 1}));
  EXPECT_EQ(list[3]->winState, SLGWinState::defenceLost);
  EXPECT_EQ(list[3]->enemyPlayer->playerId, kEnemy);
  EXPECT_EQ(list[3]->enemyAlli->name, "theirs");
  EXPECT_EQ(list[0]->winState, SLGWinState::none);  // it has no battle

  // The entry of the resources stays marked until the last of them is fetched.
  const auto resources = [] { return GetSLGAllReport()[2]; };
  // Seen and fetched are separate: with 2 as the last seen the entry is read, but report 2 is not
  // fetched yet and keeps the mark.
  PreferencesStore.setIntegerForKey("resourceReportLastId", 2);
  EXPECT_TRUE(resources()->isRead);
  EXPECT_TRUE(resources()->showRed);
  gSLGData.resourceReport.at(2)->claimed = true;
  EXPECT_FALSE(resources()->showRed);
}

TEST_F(SLGReportsTest, ABattleIsWonOrLostWithTheAllies) {
  // An ally's battle counts like the player's own. Without rounds a win of the attacker still has
  // a result, as the first two of the last three cases show, while a win of the defender gives
  // none and names no enemy.
  const struct {
    std::int64_t attacker, defender, winner;
    bool hasRounds;
    int winState;
    std::int64_t enemy;  // 0: none
  } cases[] = {
      {kOwn, kEnemy, 1, true, SLGWinState::attackWon, kEnemy},
      {kAlly, kEnemy, 1, true, SLGWinState::attackWon, kEnemy},
      {kOwn, kLoner, 2, true, SLGWinState::attackLost, kLoner},
      {kEnemy, kAlly, 1, true, SLGWinState::defenceLost, kEnemy},
      {kLoner, kOwn, 2, true, SLGWinState::defenceWon, kLoner},
      {kOwn, kEnemy, 1, false, SLGWinState::attackWon, kEnemy},
      {kEnemy, kOwn, 1, false, SLGWinState::defenceLost, kEnemy},
      {kOwn, kEnemy, 2, false, SLGWinState::none, 0}};
  for (const auto& [attacker, defender, winner, hasRounds, winState, enemy] : cases) {
    const auto result = GetSLGMailPvpWinState(Battle(attacker, defender, winner, hasRounds));
    EXPECT_EQ(result.winState, winState) << attacker << " against " << defender;
    EXPECT_EQ(result.enemy.player ? result.enemy.player->playerId : 0, enemy);
    // The loner is named as the enemy but brings no alliance.
    EXPECT_EQ(static_cast<bool>(result.enemy.alliance), enemy == kEnemy);
  }

  // Reports that name nobody are shown, too.
  SLGBattleReport nameless = *Battle(kEnemy, kOwn, 1);
  // Without marches the result still comes out as lost; once the rounds are gone too, no enemy can
  // be named.
  nameless.march.clear();
  EXPECT_EQ(GetSLGMailPvpWinState(MakeRef<SLGBattleReport>(nameless)).winState, SLGWinState::defenceLost);
  nameless.round.clear();
  EXPECT_FALSE(GetSLGMailPvpWinState(MakeRef<SLGBattleReport>(nameless)).enemy.player);
}

TEST_F(SLGReportsTest, AReportIsReadOnceTheServerKnows) {
  UpdateSLGMonsterReport({Report(5, 100)});
  UpdateSLGResourceReport({Report(1, 50), Report(2, 60)});
  gSLGData.monsterReport.at(5)->mapId = 3;
  // The monster's report is the newer one, 100 against 60, so it is entry 0 and the resources are
  // entry 1.
  const auto entries = GetSLGAllReport();

  // A refusal changes nothing: the report stays unread and no event is posted.
  server.Refuse<SLGReadReportRequest>();
  SendMsgReportRead(entries[0]);
  Settle();
  EXPECT_FALSE(gSLGData.monsterReport.at(5)->read);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_mail_update), 0);

  server.Reply<SLGReadReportRequest>({});
  for (const auto& entry : entries) SendMsgReportRead(entry);
  // Has the same id as the monster's report and appears while the answer is under way. It must
  // stay unread, so the answer has to be matched by kind as well as by id.
  gSLGData.invadeReport[5] = Report(5, 10);
  Settle();
  const auto sent = server.Sent<SLGReadReportRequest>();
  // Index 0 is the refused request. The monster's type is 0 and doesn't appear in the text.
  EXPECT_EQ(MessageCodec::Dump(sent[1]), "{mapId: 3, reportId: 5}");
  EXPECT_EQ(MessageCodec::Dump(sent[2]), "{type: 2, reportId: 2}");  // the latest load stands for all
  EXPECT_TRUE(GetSLGAllReport()[0]->isRead);
  EXPECT_TRUE(GetSLGAllReport()[1]->isRead);
  EXPECT_FALSE(gSLGData.invadeReport.at(5)->read);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_mail_update), 2);

  // It may have gone in the meantime.
  gSLGData.monsterReport.clear();
  // The entry still points to a report that is no longer stored. The call must cope with that and
  // post its event all the same.
  UpdateSLGReportRed(*entries[0]);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_mail_update), 3);
}
