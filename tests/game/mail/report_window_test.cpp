/*
 * Checks battle and gathering reports at two levels: the row lists that GetSLGMailViewData and
 * GetSLGMailViewDataOne build from a report entry, and the open mail window driven by taps. Round
 * feeds Report, Report feeds Entry, and an entry goes straight to the row builders, while the
 * window tests put records into gSLGData through the Update functions before they open the window.
 * The expected figures are sums over the numbers in Round and Report, so a change there moves
 * expectations in several tests. Settle has to run before anything that depends on a server reply
 * is checked.
 */
#include "game/battle/battle_messages.h"
#include "game/common/layout_parts.h"
#include "game/equip/data_equip.h"
#include "game/items/award.h"
#include "game/mail/data_mail.h"
#include "game/mail/report_rows.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/player/profile.h"
#include "game/player/resources.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

// Player 7 owns march 1, the attacker in the battles built here, so a round won by march 1 is a
// win for the player.
constexpr std::int64_t kOwn = 7, kEnemy = 9;

class ReportWindowTest : public GameTest {
 protected:
  ReportWindowTest() {
    // Report uses cfgId 1, so the level 4 of the first row is the npc.level that
    // RowsSumUpWhatTheSidesHave expects.
    Config("ct_slg_monster_assemble", "id,level,icon,mail_bg,type\n1,4,fortress.png,bg.png,3\n2,4,fortress.png,,1");
    Config("ct_hero_equipment", "id\n1");
    // A bare {0} makes a text show its argument alone, so a test can compare the plain value.
    for (const char* key : {"loc_player_ce", "loc_mail_attack_damage", "loc_mail_report_desc_gather", "wolves"}) {
      Text(key, "{0}");
    }
    EnterScene();
    ClearSLGData();
    // OlderReportsAreFetchedOnce clears this prefix again before it expects a request for the
    // reports.
    gSLGData.pvpReportDetailUrlPrefix = "https://files.example/slg";
    DataPlayer.id = kOwn;
    // This value is stored apart from gSLGData, so ClearSLGData doesn't cover it and it has to be
    // removed by itself.
    PreferencesStore.deleteValueForKey("resourceReportLastId");
    Forget();
  }

  // A round between march 1 and march 2 in which only the winner varies. The attacker's heroes
  // deal 400 + 100 and the elite 50, so 550 a round; the two armies deal 70 + 30 = 100, which the
  // army tab sums separately.
  static SLGBattleRound Round(std::int64_t winner) {
    SLGBattleRound round{.winner = winner, .reportId = 5};
    round.attacker = {
        .marchId = 1,
        .heroes = {{.bid = 1, .power = 1000, .damage = 400, .hurt = 0}, {.bid = 2, .damage = 100}},
        .elite = SLGRoundElite{.bid = 6, .count = 3, .lose = 1, .power = 500, .damage = 50},
        .armies = {{1, 10, 2, 70}, {2, 5, 0, 30}},
        .heroHpUp = 0.255};
    // Each side has a bonus that the other lacks: heroHpUp is set for the attacker and heroAtkUp
    // for the defender. This is why the hp arrow is expected on side 1 and not on side 2.
    round.defender = {.marchId = 2, .heroes = {{.bid = 1, .damage = 200}}, .heroAtkUp = 0.1};
    return round;
  }
  // The player's march 1 against march 2.
  static Ref<SLGReportRecord> Report(std::int64_t id, int rounds, bool isRobot = false) {
    // The battle as a whole is won by march 1 even if a round is lost, so a row that took winnerId
    // instead of the round's winner would show up as wrong in the second round.
    SLGBattleReport battle{.attackerCaptainId = 1, .defenderCaptainId = 2, .winnerId = 1};
    battle.player = {{kOwn, MakeRef(PlayerSimpleRecord{.playerId = kOwn, .name = "Me"})},
                     {kEnemy, MakeRef(PlayerSimpleRecord{.playerId = kEnemy, .name = "wolves", .isRobot = isRobot})}};
    SLGReportMarch own{.playerId = kOwn, .point = TilePoint{3, 4}};
    own.hero = {{1, {.modelId = 3001, .level = 9, .maxHp = 10, .equips = {MakeRef(HeroEquipRecord{.cfgId = 1})}}},
                {2, {.modelId = 3002}}};
    // Both armies share ctArmyId 1 but have the keys 1 and 2, which match the first number of the
    // armies in Round.
    own.army = {{1, {.ctArmyId = 1, .count = 10, .maxCount = 12}}, {2, {.ctArmyId = 1, .count = 5, .maxCount = 5}}};
    battle.march = {{1, MakeRef<SLGReportMarch>(own)},
                    {2, MakeRef(SLGReportMarch{.playerId = kEnemy, .hero = {{1, {.modelId = 3003}}}})}};
    // The winner alternates: i = 0 gives march 1 and i = 1 gives march 2, so a battle of two
    // rounds holds one win and one loss.
    for (int i = 0; i < rounds; ++i) battle.round.push_back(Round(i % 2 + 1));
    // The time is in milliseconds and grows with the id: report 2 gets 2000, shown as 00:00:02. A
    // higher id is therefore a later report, and the window lists the latest first.
    return MakeRef(SLGReportRecord{
        .reportId = id,
        .time = id * 1000,
        .cfgId = 1,
        .point = TilePoint{1, 2},
        .costEnergy = 0,
        .awardOrNot = "award",
        .award = MakeRef(Award{.resources = {{TRBResourceType::GOLD, 2000}}}),
        .report = MakeRef<SLGBattleReport>(battle)});
  }
  static SLGReportEntry Entry(const std::string& pageType, int rounds) {
    const auto record = Report(1, rounds);
    return {.pageType = pageType, .serverData = record, .report = record->report};
  }
  // Reduces the rows to their prototype numbers, so that a whole page can be compared with a list
  // in one step.
  static std::vector<int> Kinds(const std::vector<SLGReportViewRow>& rows) {
    std::vector<int> kinds;
    for (const auto& row : rows) kinds.push_back(row.prototypeType);
    return kinds;
  }
  static Ref<GUIScrollSlider> Rows(const Ref<WindowBase>& window) { return ListIn(window->root->At("slg_battle")); }
};

TEST_F(ReportWindowTest, EachPageHasItsRows) {
  // A tab is looked at for round 1. Row 17 appears in the overviews and in the tabs of a battle
  // with one round, but not in the tabs of a battle with two; the gve pages have row 20 in
  // addition. An overview ends with one row 16 per round, and without rounds only the two head
  // rows remain.
  const struct {
    const char* pageType;
    int rounds;
    const char* tab;  // empty: the overview
    std::vector<int> kinds;
  } cases[] = {
      {"pvp", 1, "", {14, 18, 17, 10, 15, 16}},
      {"gve", 2, "", {19, 18, 17, 20, 10, 15, 16, 16}},
      {"pvp", 0, "hero", {14, 18}},
      {"pvp", 1, "hero", {14, 18, 17, 1, 2, 3, 10, 4, 4, 10, 5, 5}},
      {"pvp", 2, "army", {14, 18, 1, 6, 2, 7, 9, 9, 9, 9, 8, 2}},
      {"gve", 2, "record", {19, 18, 1, 20, 10, 11, 12, 12, 12, 12, 10, 11, 12, 10, 13, 13, 10, 13, 13}},
      {"monster", 1, "hero", {19, 18, 17, 1, 2, 3}},
  };
  for (const auto& [pageType, rounds, tab, kinds] : cases) {
    const SLGReportEntry entry = Entry(pageType, rounds);
    const std::string name = tab;
    // An empty tab name selects the builder of the overview, any other name the builder of a
    // single round.
    EXPECT_EQ(Kinds(name.empty() ? GetSLGMailViewData(entry) : GetSLGMailViewDataOne(entry, 1, tab)), kinds)
        << pageType << rounds << tab;
    EXPECT_EQ(GetSLGMailViewRound(entry), rounds > 0);
  }
  // An entry without a report must give an empty list from both builders instead of failing.
  EXPECT_TRUE(GetSLGMailViewData({.pageType = "pvp"}).empty());
  EXPECT_TRUE(GetSLGMailViewDataOne({.pageType = "pvp"}, 1, "hero").empty());
  // 21 lies just above the highest number in the table of cases, and the lookup answers it with
  // nothing rather than with some other row.
  EXPECT_FALSE(GetSLGMailItemPrototype(21));
  EXPECT_EQ(GetSLGMailItemPrototype(16)->itemHeight, 110);
}

TEST_F(ReportWindowTest, RowsSumUpWhatTheSidesHave) {
  // Two rounds of 550 make the 1,100. Rows 6 and 7 are the two round rows, won and lost in turn.
  // The left point comes from the player's march and the right one from the record itself.
  const auto gve = GetSLGMailViewData(Entry("gve", 2));
  EXPECT_EQ(gve[3].title, "1,100") << "the attackers' heroes and elite, in both rounds";
  EXPECT_EQ(gve[0].npc.level, 4);
  EXPECT_EQ(gve[0].leftData.point, (TilePoint{3, 4}));
  EXPECT_EQ(gve[0].rightData.point, (TilePoint{1, 2}));
  EXPECT_TRUE(gve[6].isWin);
  EXPECT_FALSE(gve[7].isWin);
  for (const int round : {1, 2}) {
    // The head row follows the chosen round: round 2 counts as lost although winnerId names the
    // player's march.
    EXPECT_EQ(GetSLGMailViewDataOne(Entry("pvp", 2), round, "hero")[0].isWin, round == 1) << "as its row says";
  }
  const auto hero = GetSLGMailViewDataOne(Entry("monster", 1), 1, "hero");
  // The power adds the first hero's 1000 and the elite's 500. The elite stands in the formation
  // under its bid 6, and its maxCount is what is left plus what fell, 3 + 1 = 4.
  EXPECT_EQ(hero[4].leftData.text1, "1,500");
  EXPECT_EQ(hero[5].leftData.formation.at(6).eliteData.maxCount, 4);
  const auto army = GetSLGMailViewDataOne(Entry("pvp", 2), 1, "army");
  // The damage of the armies is 70 + 30 and their count 10 + 5. The tab has four army rows for two
  // armies, so row 8, the third of them, has no soldier.
  EXPECT_EQ(army[4].leftData.text1, "100");
  EXPECT_EQ(army[10].leftData.num, 15);
  EXPECT_FALSE(army[8].leftData.soldier);
  const auto record = GetSLGMailViewDataOne(Entry("monster", 2), 1, "record");
  EXPECT_EQ(record[11].leftData.lose, 1) << "of the elite army";
  // The fragment is the highest damage of a hero in the round, 400. The defender has a single
  // hero, so the second of these rows is empty on the right.
  EXPECT_EQ(record[13].fragment, 400);
  EXPECT_FALSE(record[14].rightData.hero);
}

TEST_F(ReportWindowTest, APlayerFollowsABattleToItsReplay) {
  Layout(R"({"slg_mail_battle_report_res_queue_list.ani": {"nodes": {
      "enemy/head": {"button": "player", "id": "2"}, "own/head": {"button": "player", "id": "1"}}}})");
  // Two unread reports make the badge 2. The window opens on the later one, report 2, and reading
  // it sends a single request and lowers the badge to 1.
  UpdateSLGPvpReport({Report(1, 1), Report(2, 2)});
  const auto window = Open(MailParam{.mailType = 3});
  EXPECT_EQ(LabelOf(window, "tag_anim3/num_label"), "2");
  Settle();
  EXPECT_EQ(LabelOf(window, "tag_anim3/num_label"), "1") << "the shown one has been read";
  EXPECT_EQ(server.CountSent<SLGReadReportRequest>(), 1);
  EXPECT_EQ(LabelOf(window, "time_label"), "1970/01/01  00:00:02");

  Tap(Rows(window)->ShowRow(4)->At("enemy/head"));
  Settle();
  ASSERT_EQ(server.Sent<OtherPlayerInfoRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<OtherPlayerInfoRequest>()[0].playerId, kEnemy) << "the right head is the defender's";
  Close("playerInfo_main");

  // The overview of two rounds has seven rows, 14, 18, 17, 10, 15, 16, 16, so row 6 is the second
  // round. Inside it row 17 is missing and the tabs stand in row 2, which the row numbers below
  // depend on.
  Tap(ButtonAt(Rows(window)->ShowRow(6), "specifics"));
  EXPECT_EQ(Rows(window)->ShowRow(0)->getSkin(), "fail") << "the second round was lost";
  Tap(Rows(window)->ShowRow(2)->At("tag_anim3"));
  const auto blue = Rows(window)->ShowRow(13)->At("side1");
  // The bars are scaled to the highest damage: 400 of 400 fills the width of 134, and the
  // defender's 200 gets half of it, 67. Row 16 starts the next block, which shows hurt, 0 for the
  // first hero.
  EXPECT_EQ(blue->At("blue_bar")->getContentSize().width, 134);
  EXPECT_EQ(blue->At("number_label")->getString(), "400");
  EXPECT_EQ(Rows(window)->ShowRow(13)->At("side2/blue_bar")->getContentSize().width, 67);
  EXPECT_EQ(Rows(window)->ShowRow(16)->At("side1/number_label")->getString(), "0");
  Tap(Rows(window)->ShowRow(2)->At("tag_anim2"));
  const auto bonus = Rows(window)->ShowRow(3);
  // The percentage is cut and not rounded: 0.255 shows as 25%.
  EXPECT_EQ(bonus->At("side1/hp_number")->getString(), "25%");
  EXPECT_TRUE(bonus->At("side1/hp_arrow")->isVisible());
  EXPECT_FALSE(bonus->At("side2/hp_arrow")->isVisible());
  EXPECT_TRUE(Rows(window)->ShowRow(4)->At("fight_label1")->isVisible()) << "the power, without a button";
  EXPECT_EQ(Rows(window)->ShowRow(8)->At("side1")->getSkin(), "ordinary_empty");
  Tap(Rows(window)->ShowRow(2)->At("tag_anim1"));
  Tap(Rows(window)->ShowRow(6)->At("side1/equip_anim1"));
  EXPECT_TRUE(IsOpen("floating_window"));
  Tap(ButtonAt(Rows(window)->ShowRow(3), "fight"));
  EXPECT_TRUE(IsOpen("second_floating_window"));
  Tap(ButtonAt(Rows(window)->ShowRow(4), "bofang"));
  Settle();
  EXPECT_EQ(server.CountSent<ReplayRequest>(), 1);
  EXPECT_EQ(gSLGData.MailBattleBackIndex, 1);
  EXPECT_EQ(server.CountSent<SLGLeaveRequest>(), 0) << "the player isn't on a map";
  // Going back from the round rebuilds the overview with its seven rows.
  Tap(ButtonAt(Rows(window)->ShowRow(0), "fanhui"));
  EXPECT_EQ(Rows(window)->GetRowCount(), 7);
}

TEST_F(ReportWindowTest, OlderReportsAreFetchedOnce) {
  Config("ct_function_unlock", "ID,open,unlock\n" + std::to_string(FUNC_UNLOCK_TYPE::SLGMap) + ",1,1");
  // Without the prefix the window asks the server and shows its empty skin until the reply is in.
  // The reply brings the prefix, and opening the mail once more sends no second request.
  gSLGData.pvpReportDetailUrlPrefix.clear();
  SLGReportsReply reply;
  reply.pvpReport = {Report(1, 1)};
  reply.pvpReportDetailUrlPrefix = "https://files.example/slg";
  server.Reply<SLGReportsRequest>(reply);
  const auto window = Open(MailParam{.mailType = 3});
  EXPECT_EQ(window->root->getSkin(), "empty");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "slg_battle");
  Open("mail");
  Settle();
  EXPECT_EQ(server.CountSent<SLGReportsRequest>(), 1);
}

TEST_F(ReportWindowTest, TheListNamesEachBattle) {
  Text("loc_mail_report_desc_attack_win_1", "beat {0}");
  // Report 2 is later and stands in row 0. The 2 in MailParam counts rows from 1, so row 1 with
  // report 1 is the selected one and row 0 stays unread. The long title ends in two dots after 14
  // characters, while the short one stays whole.
  UpdateSLGPvpReport({Report(1, 1)});
  UpdateSLGInvadeReport({Report(2, 1, true)});
  const auto list = ListIn(Open(MailParam{3, 2})->root->At("slider_mail"));
  EXPECT_EQ(list->ShowRow(0)->At("title_label")->getString(), "loc_mail_title..");
  EXPECT_EQ(list->ShowRow(0)->At("envelope")->getSkin(), "unread");
  EXPECT_EQ(list->ShowRow(1)->At("title_label")->getString(), "beat wolves");
  EXPECT_EQ(list->ShowRow(1)->At("envelope")->getSkin(), "select");
  EXPECT_EQ(list->ShowRow(1)->At("time_label")->getString(), "1970/01/01");
}

TEST_F(ReportWindowTest, DeletingReportsMarksNoneAsRead) {
  // The list runs 4, 3, 2, 1, so opening at 2 selects report 3, which is already read. After its
  // deletion the selection goes to the first row, report 4, and report 2, which moved up into the
  // free place, must stay unread.
  std::vector<Ref<SLGReportRecord>> reports = {Report(1, 1), Report(2, 1), Report(3, 1), Report(4, 1)};
  reports[2]->read = true;
  UpdateSLGPvpReport(reports);
  const auto window = Open(MailParam{3, 2});
  server.Reply<SLGReportsRequest>({});
  Tap("shanchu");
  Settle();
  EXPECT_EQ(gSLGData.pvpReport.size(), 3u);
  EXPECT_TRUE(gSLGData.pvpReport.at(4)->read) << "the first one is selected now";
  EXPECT_FALSE(gSLGData.pvpReport.at(2)->read);
}

TEST_F(ReportWindowTest, WhatWasGatheredIsFetched) {
  Config("ct_item", "id,item_quality\n1001,3");
  Config("ct_prop", "id,prop_name\n1,gold");
  const auto haul = [](std::int64_t id, Award award) {
    return MakeRef(SLGReportRecord{
        .reportId = id, .time = id * 1000, .point = TilePoint{3, 4}, .award = MakeRef<Award>(std::move(award))});
  };
  // One more than the player can hold, so claiming it has to ask first even if the store is empty.
  const auto much = static_cast<std::int64_t>(GetPlayerMaxResource(1)) + 1;
  UpdateSLGResourceReport({haul(1, {.items = {{1001, 2}}}), haul(2, {.resources = {{TRBResourceType::GOLD, much}}}),
                           haul(3, {.resources = {{TRBResourceType::DIAMOND, 5}}})});
  // Only report 1 is answered with an award. The claim of report 3 still succeeds, but opens no
  // reward window, which the check before the last claim relies on.
  server.On<SLGReportRewardRequest>([](const SLGReportRewardRequest& request) {
    return SLGReportRewardReply{request.reportId == 1 ? MakeRef(Award{.items = {{1001, 2}}}) : Ref<Award>()};
  });
  const auto window = Open(MailParam{.mailType = 3});
  Settle();
  const auto list = ListIn(window->root->At("slider_slg"));
  ASSERT_EQ(list->GetRowCount(), 3);
  // Taps the claim button of a row and returns its skin afterwards: "receive" once claimed,
  // "ordinary" while it can still be claimed.
  const auto claim = [&](int row) {
    Tap(list->ShowRow(row)->At("claim_anim"));
    Settle();
    return list->ShowRow(row)->At("claim_anim")->getSkin();
  };
  // The rows hold the diamonds, the gold and the item, as the latest report comes first.
  // Cancelling the dialog over the gold must leave that report unclaimed.
  EXPECT_EQ(list->ShowRow(0)->At("res_icon")->getSkin(), "diamond");
  EXPECT_EQ(claim(0), "receive");
  EXPECT_EQ(claim(1), "ordinary");
  EXPECT_TRUE(IsOpen("confirm_dialog"));
  Tap("quxiao");
  EXPECT_FALSE(gSLGData.resourceReport.at(2)->claimed);
  EXPECT_EQ(ListIn(list->ShowRow(2)->At("slider"))->GetRowCount(), 1);
  EXPECT_FALSE(IsOpen("custom_reward"));
  EXPECT_EQ(claim(2), "receive");
  EXPECT_TRUE(IsOpen("custom_reward"));
  EXPECT_EQ(GetItemNum(1001), 2);
}

}  // namespace
