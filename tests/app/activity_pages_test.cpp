// The pages of the activities in the sample world: what is claimed, chosen, bought and traded there, and the red
// points.
#include <gtest/gtest.h>

#include <set>

#include "app/world/activities.h"
#include "app/world/capital.h"
#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/heroes/recruit.h"
#include "game/items/items.h"
#include "game/task/data_task.h"
#include "host/net/local_server.h"
#include "tests/app/sample_game.h"

namespace {

// Plays the activity pages of the sample world through typed commands and compares the text that
// comes back. Do runs a line and returns what is then shown, IsRefused expects the line to fail,
// and Pass moves the clock on by seconds. Some tests write scores straight into the record that
// FindSampleActivity returns, and then look at the rewards that follow from them. Item and diamond
// counts are read before a reward is taken, because the checks compare differences, not totals.
struct SamplePagesTest : SampleGameTest {
  static bool IsRed(std::int64_t id) { return GetActivityByActId(id)->showRed; }
};

TEST_F(SamplePagesTest, RedPointsGoOutWithTheLastClaim) {
  const struct {
    int activity;
    // In the order in which they are made. The last one must be the last that is open in the
    // sample world, or the point would still be red after it.
    std::vector<const char*> claims;
  } cases[] = {
      {4001, {"claim 10", "claim 11"}},
      {1801, {"total 1", "total 2"}},
      {3901, {"claim 1", "claim 4", "claim 7", "claim 10"}},
      {1701, {"claim 1", "claim 4"}},
      {101, {"claim 2", "claim 3"}},
      {2001, {"claim 1"}},
      {301, {"claim 1"}}};
  for (const auto& [activity, claims] : cases) {
    const std::string page = "page " + std::to_string(activity);
    Do(page);
    for (const char* claim : claims) {
      // Checked before each claim, so a point that goes out too early, with a reward still open,
      // fails here and names the claim.
      EXPECT_TRUE(IsRed(activity)) << page << " " << claim;
      Do(page + " " + claim);
    }
    EXPECT_FALSE(IsRed(activity)) << page;
    Do(page);  // the server agrees
    EXPECT_FALSE(IsRed(activity)) << page;
  }
  // This relies on the loop: the claims of 3901 are taken by now, and its total still isn't
  // reached.
  EXPECT_TRUE(IsRefused("page 3901 total 1"));
}

TEST_F(SamplePagesTest, ChoicesAreKeptAndBought) {
  constexpr std::int64_t kOrder = 150240001, kReport = 130120001;
  // The refusal hits the request for the details, so the first opening has to manage without them.
  // The second opening gets them and can list the options.
  Do("server refuse");
  EXPECT_TRUE(Tells(Do("page 4501"), "Some slots wait for your choice")) << "though its details haven't come";
  EXPECT_TRUE(Tells(Do("page 4501"), "    1 5 Senior recruitment order\n"));
  EXPECT_TRUE(IsRefused("page 4501 choose 1 3"));
  // Option 1 of slot 1 is the one listed above as "1 5 Senior recruitment order", so the slot
  // shows the order x5 in the end. The point stays red because slot 4 still waits. Options count
  // from 0, so "4 0" is a real choice.
  Do("page 4501 choose 1 1");
  EXPECT_TRUE(IsRed(4501));
  Do("page 4501 choose 4 0");
  EXPECT_FALSE(IsRed(4501));
  EXPECT_NE(Do("page 4501").find("slot 1 Senior recruitment order x5"), std::string::npos);

  Do("page 4901 choose 2 2");
  Do("page 4901 choose 2 4");
  // Read after the choices and before the purchase: choosing gives nothing yet, the goods come
  // once "tap money" has paid.
  const std::int64_t orders = GetItemNum(kOrder);
  Do("buy 4901 2");
  Do("tap money");
  EXPECT_EQ(GetItemNum(kOrder), orders + 3);

  const std::int64_t reports = GetItemNum(kReport);
  Do("page 1201 trade 2");
  EXPECT_EQ(GetItemNum(kReport), reports + 1);
  EXPECT_TRUE(IsRefused("page 1201 trade 3"));  // the price is too high
  // Still the 3 from the purchase: neither the trade that worked nor the refused one has changed
  // the orders.
  EXPECT_EQ(GetItemNum(kOrder), orders + 3);
}

TEST_F(SamplePagesTest, PacksAndTheirPointsBringRewards) {
  constexpr std::int64_t kCrate = 110130001;
  const std::int64_t crates = GetItemNum(kCrate);
  // The first pack needs no "tap money", and alone it doesn't bring enough points for a reward, so
  // nothing turns red.
  for (const char* line : {"buy 3501 1", "home"}) Do(line);
  EXPECT_FALSE(IsRed(3501));
  for (const char* line : {"buy 3501 2", "tap money", "home"}) Do(line);
  EXPECT_TRUE(Tells(Do("page 3501"), "1 5 Gold crate: to claim"));
  EXPECT_TRUE(IsRed(3501));
  Do("page 3501 claim 1");
  EXPECT_FALSE(IsRed(3501));
  // 1 crate comes from the packs and 5 from the claim for their points.
  EXPECT_EQ(GetItemNum(kCrate), crates + 1 + 5);
}

TEST_F(SamplePagesTest, SigningInBringsFragmentsOfTheChosenHero) {
  constexpr std::int64_t kFragment = 171400701;
  const std::int64_t fragments = GetItemNum(kFragment);
  Do("page 1801 hero 4007");
  // A hero who doesn't exist is refused and must leave the choice of 4007 as it was, since the
  // fragments counted below are his.
  EXPECT_TRUE(IsRefused("page 1801 hero 99", "there is no hero 99"));
  // Four days pass, for 11 to 14, which makes 15 the day to claim.
  for (int day = 11; day < 15; ++day) Pass(86'400);
  Do("page 1801 claim 15");
  EXPECT_EQ(GetItemNum(kFragment), fragments + 2);
}

TEST_F(SamplePagesTest, DiceMoveThePlayerAsLongAsTheyLast) {
  std::set<std::string> rolls;
  std::string said;
  // Ends only because a roll uses up a die. What "back" shows is kept, so after the loop it holds
  // the place reached by the last roll. The set keeps different texts only, so more than 10 of
  // them show that the rolls vary.
  for (; GetItemNum(ITEM_TYPES::item_dice) > 0; said = Do("back")) rolls.insert(Do("popup dice"));
  EXPECT_GT(rolls.size(), 10u);
  const std::int64_t points = FindSampleActivity(3101, &ActivityRecord::rich)->score;
  // The score is the number of steps walked, and the place is what remains after full rounds: a
  // score of 50 would be place 2, as 50 = 2 * 24 + 2.
  EXPECT_TRUE(Tells(said, "You walk to place " + std::to_string(points % 24) + "\n")) << "the board has 24: " << said;
  EXPECT_TRUE(Tells(Do("page 3101"), "1 2 Gold crate: to claim"));
  EXPECT_TRUE(IsRefused("popup dice", "you have no dice"));
}

TEST_F(SamplePagesTest, FightsBringPoints) {
  for (const char* result : {"lose", "win", "win"}) {
    Do("raid event");
    Do(std::string("battle ") + result);
    Do("tap Leave");
  }
  EXPECT_TRUE(Tells(Do("popup boss-score"), "\n12200\n")) << "the best four";
  EXPECT_TRUE(Tells(Do("popup boss-rank"), "1. Alex"));
  Do("home");
  // Two levels for two wins: the lost fight must not add a third.
  EXPECT_TRUE(Tells(Do("popup north-rank"), "Alex\nIron Wolves\nLevels: 2\n"));
}

TEST_F(SamplePagesTest, ANewInvasionBringsNothingBeforeItsFirstWave) {
  for (int day = 0; day < 7; ++day) Pass(86'400);
  Pass(3'600);  // the day's raid is over
  for (const char* line : {"home", "popup invasion", "tap \"Choose the hour\"", "tap queren", "home"}) Do(line);
  // The score of the last invasion must be gone, although a new one is already booked.
  EXPECT_TRUE(Tells(Do("page 2601"), "1 5 Gold crate: not reached (0 of 100)"));
  EXPECT_TRUE(Tells(Do("popup members"), "Alliance score\n[guanbi]\n0\n"));
  for (const char* line : {"home", "scene alliance map", "popup invasion"}) Do(line);
  EXPECT_TRUE(Tells(Do("tap \"Start now\""), "Next wave 00:0"));
  // The first wave brings 100 points, just what the first reward asks for.
  for (const char* line : {"wait 75", "home", "page 2601 claim 1"}) Do(line);
}

TEST_F(SamplePagesTest, EachWaveOfAnInvasionCountsOnce) {
  // The player changes maps while waves are due. A wave that is met on one map must not count
  // again on the other, or the sum would exceed 1500.
  for (const char* line : {"scene capital map", "home", "scene alliance map", "wait 140"}) Do(line);
  for (const char* line : {"scene capital map", "wait 600", "home"}) Do(line);  // there, an earlier wave still waits
  EXPECT_TRUE(Tells(Do("page 2601"), "not reached (1500 of 2000)")) << "100 + 200 + 300 + 400 + 500";
}

TEST_F(SamplePagesTest, DrawsGoOnCountingInTheNextRound) {
  // Of 95 draws, three rounds use 90, which leaves the 5 shown in the fourth. Both rewards of a
  // round are claimed before the next one begins.
  FindSampleActivity(4201, &ActivityRecord::sssGift)->recruit->progress = 95;
  for (int round = 1; round <= 3; ++round) {
    for (const char* line : {"event 4201 progress 1", "home", "event 4201 progress 2", "home"}) Do(line);
  }
  EXPECT_TRUE(Tells(Do("event 4201"), "  5 draws"));
  EXPECT_TRUE(Tells(Do("event 4201"), "progress, for 20 draws: 3 (not reached)"));
}

TEST_F(SamplePagesTest, DrawsOfAllRoundsAreRewardedByMailWhenTheEventIsOver) {
  constexpr std::int64_t kFragment = 171000001;
  // Empties the mailbox first, so the fragments counted below come from this event's mail alone.
  for (const char* line : {"mail claim", "home"}) Do(line);
  const std::int64_t fragments = GetItemNum(kFragment);
  FindSampleActivity(4201, &ActivityRecord::sssGift)->recruit->progress = 95;
  MailSampleLeftovers(4201);
  Do("mail claim");
  // Three full rounds with 10 and 30 fragments each make 120. The 5 draws of the fourth round
  // reach no reward.
  EXPECT_EQ(GetItemNum(kFragment), fragments + 3 * (10 + 30));
}

TEST_F(SamplePagesTest, WhatIsLeftToClaimComesByMailWhenItEnds) {
  // The way must end at the line-up, where "kaishi" begins the battle. Leaving a fight of the
  // table war leads back to its map, so the later fights there need no "scene" line.
  const auto fight = [this](const std::vector<const char*>& way, const char* leave) {
    for (const char* line : way) Do(line);
    for (const char* line : {"!tap kaishi", "!battle win", leave}) Do(line);
  };
  fight({"mines take 112"}, "tap queren");
  fight({"scene scrum war", "!tap build #6", "!tap camp 3"}, "!tap fanhui");
  fight({"scene table war", "!tap build #11", "!tap Attack"}, "!tap fanhui");
  fight({"!tap build #12", "!tap Attack"}, "!tap fanhui");
  fight({"!tap build #13", "!tap Attack"}, "!tap fanhui");
  for (const char* line : {"home", "mail claim", "home"}) Do(line);
  FindSampleActivity(SampleActivity::kFronts, &ActivityRecord::frontScramble)->score = 500;
  FindSampleActivity(3101, &ActivityRecord::rich)->score = 10;
  const auto isFought = [] { return GetSampleScoreTasks()[0].state != TaskRecord::kUnfinished; };
  NoteSampleCapitalBattle();
  EXPECT_TRUE(isFought());
  for (int day = 0; day < 8; ++day) Pass(86'400);
  // The events end at different times, so the mails are read after 8 days and again after 24 more,
  // and a title may be in either text.
  std::string mails = Do("mail");
  Pass(24 * 86'400);
  EXPECT_FALSE(isFought()) << "the next war for the capital has begun";
  mails += Do("mail");
  for (const std::string name :
       {"Table War", "Four-Alliance War", "Legion war", "Mine war", "War of the Servers", "War for the Fronts",
        "Invasion", "Northern Battlefield", "Headquarters Race", "Dice Board", "Wheel of Fortune", "Capital War"}) {
    EXPECT_TRUE(Tells(mails, name + ": your rewards")) << name;
  }
  Do("mail claim");
}

TEST_F(SamplePagesTest, NothingIsOwedForWhatComesTooLateOrOutsideTheAlliance) {
  const auto count = [this](const std::string& title) {
    const std::string mails = Do("mail");
    int found = 0;
    // Counts how often the title occurs. The search goes on one character after the last find; a
    // title that doesn't occur gives 0.
    for (std::size_t at = mails.find(title); at != mails.npos; at = mails.find(title, at + 1)) ++found;
    return found;
  };
  Pass(7'210);
  for (const char* line : {"scene cross-server map", "home"}) Do(line);  // the fight for the fronts has been settled
  for (int day = 0; day < 5; ++day) Pass(86'400);
  // Set only after five days, when the board has closed. The same score set in time does bring a
  // mail, as the test above shows.
  FindSampleActivity(3101, &ActivityRecord::rich)->score = 10;
  for (int day = 0; day < 3; ++day) Pass(86'400);
  EXPECT_EQ(count("Dice Board: your rewards"), 0) << "it was over when he rolled them";
  EXPECT_EQ(count("War of the Servers: your rank"), 1);
  Do("scene alliance map");
  Pass(20);
  Do("home");
  EXPECT_EQ(count("War for the Fronts: your rank"), 1) << "the next event doesn't settle it again";
  // The same 500 points are rewarded above, where the player stays in his alliance. Here he is
  // expelled before the event ends.
  FindSampleActivity(SampleActivity::kFronts, &ActivityRecord::frontScramble)->score = 500;
  Do("alliance expel");
  for (int day = 0; day < 8; ++day) Pass(86'400);
  EXPECT_EQ(count("War for the Fronts: your rewards"), 0);
}

TEST_F(SamplePagesTest, DiamondsAreOwedToo) {
  for (const char* line : {"mail claim", "home"}) Do(line);
  const double diamonds = server.player.diamond.value_or(0);
  FindSampleActivity(SampleActivity::kNorthernBattlefield, &ActivityRecord::mapBoss2)->totalLvl = 10;
  MailSampleLeftovers(SampleActivity::kNorthernBattlefield);
  Do("mail claim");
  EXPECT_EQ(server.player.diamond.value_or(0), diamonds + 50 + 100);
}

TEST_F(SamplePagesTest, WhatIsPlayedCounts) {
  for (const char* line : {"tasks finish daily", "tasks claim 5001", "tasks claim 5002", "tasks claim 5003"}) Do(line);
  Do("home");
  EXPECT_TRUE(Tells(Do("event 4101"), " 3 (to claim)"));
  // By the scores of the waves above, that is 100 + 200 + 300 = 600 points.
  Do("wait 155");  // three waves of the invasion have come
  Do("home");
  Do("page 2601 claim 2");
  Do("home");
  Pass(2 * 86'400);
  for (const char* line : {"home", "home", "tap Recruit", "tap duoci", "home"}) Do(line);
  Do("page 3601 claim 1");
}

TEST_F(SamplePagesTest, DrawsAreRewardedAsTheirRoundSays) {
  FindSampleActivity(4201, &ActivityRecord::sssGift)->recruit->progress = 20;
  // The 20 draws would be enough for it, so the refusal comes from the round, not from the count.
  EXPECT_TRUE(IsRefused("event 4201 progress 3")) << "which later rounds have for 20 draws";
  Do("event 4201 progress 1");
}

TEST_F(SamplePagesTest, TheNextWarCanBeBookedOnceOneIsOver) {
  EXPECT_TRUE(Tells(Do("order 5301 book"), "The war begins at"));
  // One booking at a time: the next is possible only when this war is over, 60 seconds of waiting
  // and an hour of fighting later.
  EXPECT_TRUE(IsRefused("order 5301 book"));
  Pass(60);
  EXPECT_TRUE(Tells(Do("page 5301"), "The war is on"));
  Pass(3'600);
  EXPECT_TRUE(Tells(Do("page 5301"), "The war is over"));
  EXPECT_TRUE(Tells(Do("order 5301 book"), "The war begins at"));
}

}  // namespace
