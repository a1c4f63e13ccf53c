// Days, weeks and seasons pass in the sample world, and what they limit can be done again.
#include <algorithm>
#include <cmath>

#include "app/world/mail.h"
#include "app/world/maps.h"
#include "game/battle/data_battle.h"
#include "game/corps/corps_services.h"
#include "game/corps/data_corps.h"
#include "game/heroes/data_hero.h"
#include "game/items/items.h"
#include "game/mail/data_mail.h"
#include "game/season/data_season.h"
#include "game/slg/slg_report.h"
#include "host/clock.h"
#include "host/net/local_server.h"
#include "host/ui/window.h"
#include "tests/app/sample_game.h"

namespace {

// Uses up what the sample world limits, lets days pass and checks what has come back, ended or
// arrived by mail. Pass counts in days here and moves both clocks in one jump, then lets the layer
// react and returns home, so a test must open its scene or window again afterwards. Tells runs a
// console line and searches its output, which means that asking can also change the game. Where
// the text isn't enough, the tests read the client's data or the server's records, after a login
// or a request when the client's copy must be fresh.
struct CalendarTest : SampleGameTest {
  // All at once: nobody plays meanwhile.
  void Pass(double days) {
    // Requests still under way are finished first, so that the jump doesn't fall between them and
    // their answers.
    host::Settle();
    // Both clocks move by the same span, or the client's idea of the server's time would drift.
    // Server time is a whole number of milliseconds, so the product is rounded; device time keeps
    // its fraction.
    host::clocks.serverTime += std::llround(days * kDay * kMs);
    host::clocks.deviceTime += days * kDay;
    // Gives timers that have become due a chance to fire; the settle after it waits for the
    // requests they have sent.
    host::Run(2);
    host::Settle();
    Do("home");
    Do("home");  // the first one may only close what the new day has opened
  }
  // The first argument is a console line that gets executed, not a text already printed.
  bool Tells(const std::string& line, const std::string& text) { return Do(line).find(text) != std::string::npos; }
  void Play(const std::vector<const char*>& lines, int times = 1) {
    for (int i = 0; i < times; ++i) {
      for (const char* line : lines) Do(line);
    }
  }
};

TEST_F(CalendarTest, WhatADayCountsCanBeDoneAgain) {
  // What the player does until he has none left, and how he sees that he has all of it again.
  const struct {
    std::vector<const char*> lines;
    int times;
    const char *question, *isNew;
  } kAll[] = {
      {{"expedition sweep 1"}, 5, "expedition", "Hero trial, 5 stars, 5 sweeps"},
      {{"shop 2 214 5"}, 4, "shop 2", "Aviation fuel, 40 Diamonds, 0 of 20 bought"},
      {{"shop 3 301"}, 1, "shop 3", "Recruitment order, 120 Contribution, 0 of 5 bought"},
      {{"mines gather 111", "mines leave"}, 10, "mines", "10 gatherings"},
      {{"mines 1 refresh"}, 5, "mines", "5 refreshes"},
      {{"mines attack 112", "tap kaishi", "battle lose", "tap queren", "home"}, 5, "mines", "5 challenges"},
      {{"arena 3", "home"}, 5, "arena", "5 free challenges"},
      {{"city gather 9"}, 1, "page 1701", "gather 1000 Wood (0 of 1000)"},
  };
  constexpr int kPromotion = 606;
  // Changed in the server's record, so the login is needed to bring the diamonds to the client.
  // They have to last for the purchases and donations of three days.
  server.player.diamond = 10'000;
  Do("login");
  for (int day = 1; day <= 3; ++day) {
    for (const auto& [lines, times, question, isNew] : kAll) {
      SCOPED_TRACE("day " + std::to_string(day) + ": " + lines[0]);
      // On the second and third day this is the real check: it holds only if Pass(1) has given
      // everything back.
      EXPECT_TRUE(Tells(question, isNew));
      Play(lines, times);
      EXPECT_FALSE(Tells(question, isNew));
    }
    // Six lost battles use up the day's attempts, and the seventh must be refused.
    Play({"warlord 1", "battle lose", "home"}, 6);
    EXPECT_TRUE(IsRefused("warlord 1"));
    Play({"alliance gift", "home"});
    EXPECT_TRUE(IsRefused("alliance gift"));
    Play({"tap Alliance", "tap Donate"});
    EXPECT_EQ(gCorpsData.memberDonateInfo->seniorDonate, 0);
    Play({"tap zuanshi"}, 5);
    EXPECT_EQ(gCorpsData.memberDonateInfo->seniorDonate, 5);
    Do("home");
    OpenPvpUI();
    host::Settle();
    // The sample begins with one attack already made in the season's first day; on later days the
    // count must start at 0.
    EXPECT_EQ(gBattleData.pvpSeasonInfo->attacked, day == 1 ? 1 : 0);
    // Fights until the client itself says that no attack is left, so the number of attacks isn't
    // fixed here.
    while (GetPvpRemainTimes(*gBattleData.pvpSeasonInfo) > 0) {
      Do("tap sousuo");
      Try("tap Confirm");  // the loss of his shield
      Play({"tap kaishi", "battle win", "tap Leave"});
      if (WindowManager.GetCurrentWindowManager().IsWindowShow(kPromotion)) Try("tap sousuo");
    }
    Pass(1);
  }
}

TEST_F(CalendarTest, WhatComesByItselfComesOnceADay) {
  constexpr int kDays = 7;
  // Runs the line once and counts the hits in its output; an absent text gives 0.
  const auto count = [this](const std::string& line, const std::string& text) {
    int found = 0;
    const std::string shown = Do(line);
    for (std::size_t at = shown.find(text); at != shown.npos; at = shown.find(text, at + 1)) ++found;
    return found;
  };
  const double diamonds = server.player.diamond.value_or(0);
  for (int day = 0; day < kDays; ++day) {
    // The four parts add up to one day. A single jump would leap over the stages between them, and
    // wars that end stage by stage would not go through their course.
    for (const double part : {0.1, 0.01, 0.88, 0.01}) Pass(part);  // the wars' stages end one by one
  }
  EXPECT_EQ(count("mail", "The table war is over"), kDays);
  EXPECT_EQ(count("mail", "Four-Alliance War: your rank and reward"), kDays - 1);  // its event pauses for a day
  EXPECT_LE(count("reports", "invasion, defence won"), 4);                         // all that were left of it
  EXPECT_EQ(count("chat alliance", "Who comes to the plant with me?"), 1);         // he doesn't follow
  EXPECT_EQ(count("chat alliance", "--- 1/1 00:00 ---"), 1);
  // Seven days without any claim must not change the balance; rewards wait in the mails.
  EXPECT_EQ(server.player.diamond, diamonds);
  // Remembered before the login to show that loading the mails again neither doubles them nor
  // marks them as read.
  const int unread = GetSLGMailRedDotNum();
  Do("login");
  EXPECT_EQ(count("chat alliance", "Who comes to the plant with me?"), 1);
  EXPECT_EQ(GetSLGMailRedDotNum(), unread);
}

// First 120 mails with one speed-up each are claimed, more than the 100 that the box keeps. All
// 120 items must arrive, plus the 3 from a gift that the sample already holds.
TEST_F(CalendarTest, AFullBoxKeepsTheLatestMailsAndTheRewards) {
  constexpr int kMany = 120, kSpeedUp = 110120001, kInTheGift = 3;
  const auto speedUps = GetItemNum(kSpeedUp);
  for (int i = 0; i < kMany; ++i) {
    SendSampleMail(MailType::system,
                   {.templateId = 2, .awardStatus = MailAwardStatus::waiting, .award = {.items = {{kSpeedUp, 1}}}});
  }
  Do("login");
  Play({"mail claim", "home"});
  EXPECT_EQ(GetItemNum(kSpeedUp), speedUps + kMany + kInTheGift);
  // This reward is older than the 120 plain mails that follow, so dropping simply the oldest would
  // lose it; it must be one of the two rewards still waiting.
  SendSampleMail(MailType::system, {.templateId = 2, .awardStatus = MailAwardStatus::waiting});
  for (int i = 0; i < kMany; ++i) SendSampleMail(MailType::system, {.templateId = 1});
  // The cache changes only with the server's answer, so the mails are requested before they are
  // counted.
  RequestAllMailData(MailType::all);
  host::Settle();
  const auto& mails = gMailData.mailDataCache.at(MailType::system);
  EXPECT_EQ(mails.size(), 100u);
  EXPECT_EQ(std::ranges::count(mails, MailAwardStatus::waiting, [](const auto& mail) { return mail->awardStatus; }), 2);
  // The highest id belongs to the newest mail; template 1 shows that the latest plain mails were
  // kept as well.
  EXPECT_EQ(std::ranges::max(mails, {}, [](const auto& mail) { return mail->mailId; })->templateId, 1);
  Pass(31);
  Do("login");
  // Looked up again, since the login may have filled the cache anew.
  const auto& held = gMailData.mailDataCache.at(MailType::system);
  EXPECT_EQ(std::ranges::count(held, 2, [](const auto& mail) { return mail->templateId; }), 0)
      << "a reward doesn't wait for ever";
}

// The times add up: after 0.3 days (7.2 hours) the supplies are gone, at 0.35 they are back with
// all three, at 1.05 Colossus and machine have left, and at 1.1 the machine's task is there again.
TEST_F(CalendarTest, WhatHasAnEndEnds) {
  constexpr std::int64_t kSupplies = 100'217, kColossus = 100'222, kMachine = 100'223;
  // Asks the server's map, so it holds whatever the client shows at the moment.
  const auto stands = [](std::int64_t unit) { return static_cast<bool>(GetSampleMap().FindUnit(unit)); };
  Do("scene 15");
  Do("radar");
  EXPECT_TRUE(stands(kColossus));
  EXPECT_TRUE(stands(kMachine));
  EXPECT_TRUE(stands(kSupplies));
  const std::string machine = "Rebel war machine: 1 of 1", supplies = "Dropped supplies: 3 of 3";
  EXPECT_TRUE(Tells("radar", machine));
  Pass(0.3);  // more than six hours
  EXPECT_TRUE(IsRefused("radar start 1", "no such task"));
  EXPECT_FALSE(stands(kSupplies)) << "others have opened them";
  Pass(0.05);
  // Pass has ended in the city, so the map must be entered again before the radar is asked.
  Do("scene 15");
  EXPECT_TRUE(Tells("radar", supplies));
  Pass(0.7);
  EXPECT_FALSE(stands(kColossus));
  EXPECT_FALSE(stands(kMachine));
  Pass(0.05);
  Do("scene 15");
  EXPECT_TRUE(Tells("radar", machine));
}

TEST_F(CalendarTest, AGiftIsHandedOutOnce) {
  // The login between handing out and looking makes the second visit depend on the server's
  // record.
  Play({"tap juntuan", "tap liwu", "tap Hand out", "home", "login", "tap juntuan"});
  EXPECT_TRUE(Tells("tap liwu", "You hold no gift."));
  Do("home");
  const int gifts = GetCanReceiveCorpsGiftNum();
  for (int day = 0; day < 3; ++day) Pass(1);
  EXPECT_EQ(GetCanReceiveCorpsGiftNum(), gifts) << "the next one comes when these have been claimed";
}

TEST_F(CalendarTest, TheLoginOfSevenDaysWaitsForThePlayerAndEnds) {
  // Five days pass without a claim and the page has reached 14. The rewards of days 10 to 14 can
  // then all be claimed at once, and a day later the activity is gone.
  for (int day = 0; day < 5; ++day) Pass(1);
  EXPECT_TRUE(Tells("page 4001", "14")) << "nothing is lost meanwhile";
  for (int day = 10; day <= 14; ++day) Do("page 4001 claim " + std::to_string(day));
  Do("home");
  Pass(1);
  Do("login");
  EXPECT_FALSE(Tells("activities", "4001"));
}

TEST_F(CalendarTest, ANewDayFindsThePlayerThere) {
  Pass(1);
  // There was no login after the change of day, so the task must count a player who simply stayed
  // in the game.
  EXPECT_TRUE(Tells("show 215", "Day: Log in (green)"));
  Do("shop 1 105");
  Pass(0.2);
  EXPECT_TRUE(IsRefused("shop 1 105")) << "once in a lifetime";
}

TEST_F(CalendarTest, AWeekBeginsTheMazeAndTheArenaAnew) {
  // Cuts off the first line of the output and compares only the board below it.
  const auto getBoard = [this] {
    const std::string maze = Do("maze");
    return maze.substr(maze.find('\n'));
  };
  const std::string board = getBoard();
  // Leaves traces in maze, arena and warlord; the checks before the jump prove them, so that their
  // absence in the new week means something.
  Play({"maze open 1 2", "arena 3", "tap kaishi", "battle win", "home", "warlord 1", "battle win", "home"});
  Play({"mines take 112", "tap kaishi", "battle win", "tap queren", "home"});
  EXPECT_NE(getBoard(), board);
  EXPECT_TRUE(Tells("arena", "rank 6, score 80"));
  EXPECT_TRUE(Tells("warlord", "won"));
  // From Thursday's beginning, 3.98 days lead to late Sunday: the missing 0.02 days are 28.8
  // minutes. The expected text therefore stops after "00:2" and leaves the last digit open.
  Pass(3.98);  // the last half-hour: it began on a Thursday
  EXPECT_TRUE(Tells("maze", "The next maze opens in 00:2"));
  EXPECT_TRUE(IsRefused("maze open 1 2"));
  Pass(1);
  EXPECT_EQ(getBoard(), board);
  EXPECT_TRUE(Tells("arena", "not ranked yet, score 0"));
  EXPECT_FALSE(Tells("warlord", "won"));
  const std::string mail = Do("mail");
  EXPECT_NE(mail.find("Hero arena: your rank and reward (new), with a reward"), mail.npos) << mail;
  EXPECT_NE(mail.find("Treasure maze: your rank and reward (new), with a reward"), mail.npos) << mail;
  EXPECT_NE(mail.find("Mine war: your rank and reward (new), with a reward"), mail.npos) << mail;
}

TEST_F(CalendarTest, ASeasonEndsPaysAndIsFollowedByTheNext) {
  constexpr int kTrophiesOfTheHero = 1'600;
  // Set on the server before the season ends, because the settlement works with its record;
  // claiming the mail must then bring one more hero.
  server.player.badge = kTrophiesOfTheHero;
  const std::size_t heroes = gHeroData.heroes.size();
  Pass(24);
  EXPECT_TRUE(Tells("mail", "The season has been settled (new), with a reward"));
  constexpr int kSettled = 18, kTicket = 160240001;  // the second reward for the season's stars
  const auto& mails = gMailData.mailDataCache.at(MailType::system);
  const auto settled = std::ranges::find(mails, kSettled, [](const auto& mail) { return mail->templateId; });
  // The reward the player had not claimed himself must be in the settlement's mail, and exactly
  // once.
  EXPECT_EQ(std::ranges::count((*settled)->award.items, kTicket, &ItemRecord::itemId), 1) << "he hadn't claimed it";
  Play({"mail claim", "home"});
  EXPECT_EQ(gHeroData.heroes.size(), heroes + 1);
  OpenPvpUI();
  host::Settle();
  // For a day between the seasons the old number stays and no opponent can be searched. On the
  // next day the number is 2, but the season stays inactive until the player taps kaiqi.
  EXPECT_EQ(GetCurrentSeason(), 1);
  EXPECT_TRUE(Tells("tap sousuo", "The season is over"));
  Pass(1);
  OpenPvpUI();
  host::Settle();
  EXPECT_EQ(GetCurrentSeason(), 2);
  EXPECT_EQ(gBattleData.pvpSeasonInfo->active, 0);
  Play({"tap kaiqi", "wait 3", "tap btn"});
  EXPECT_TRUE(Tells("tap sousuo", "Line-up"));
}

TEST_F(CalendarTest, WhatIsPaidForAfterAnEventsEndComesByMail) {
  Pass(4);
  Do("buy 2001 2");
  // Pass isn't used here, as it would go home and close the payment that is still open for the tap
  // on money. Only the server's clock has to go beyond the event's end.
  host::clocks.serverTime += kDay * kMs;
  host::Run(2);
  // Picks the mails whose only parameter is this event's id, so other mails of the system don't
  // count.
  const auto countMails = [this] {
    Do("mail");
    return std::ranges::count(gMailData.mailDataCache.at(MailType::system), std::vector<std::string>{"2001"},
                              [](const auto& mail) { return mail->param; });
  };
  EXPECT_EQ(countMails(), 1) << "for what he had bought before";
  // The payment is made after the end, so its reward can't be claimed at the event and must come
  // as a second mail.
  Play({"tap money", "home"});
  EXPECT_EQ(countMails(), 2);
}

TEST_F(CalendarTest, ActivitiesAreHeldAgainFromTheBeginning) {
  const char* const next = "2026/01/07 - 2026/01/13";
  EXPECT_TRUE(Tells("activities", "101 Login Rewards, 4d23h left"));
  Do("event 4101 draw 10");
  // The world begins on 1 January, so five days lead to the 6th, when activity 101 pauses and its
  // popup names the next dates. One more day reaches the 7th, and a full term of seven days
  // begins.
  for (int day = 1; day <= 5; ++day) Pass(1);
  for (const std::string paid : {"Double Surprise", "SS Recruitment"}) {
    EXPECT_TRUE(Tells("mail", paid + ": your rewards (new), with a reward"));
  }
  // Pays for an event that is already over. After the mails have been deleted, any mail about it
  // that is found later must stem from this payment.
  Play({"mail claim", "home", "mail delete", "buy 1901 4", "tap money", "home"});
  EXPECT_FALSE(Tells("activities", "101 Login Rewards"));
  EXPECT_TRUE(Tells("popup 101", next));
  Pass(1);
  EXPECT_FALSE(Tells("mail", "Alliance Treasure")) << "it was over when he paid";
  EXPECT_TRUE(Tells("activities", "101 Login Rewards, 6d23h left"));
  EXPECT_TRUE(Tells("popup 101", next));
  EXPECT_TRUE(Tells("page 101", "1 2 Gold crate: to claim"));
  // The ten draws of the first term must not count in the new one.
  EXPECT_TRUE(Tells("event 4101", "0 draws"));

  // Those of the alliance end a day later.
  const auto expectEvents = [this](bool isHeld) {
    Play({"home", "tap juntuan"});
    EXPECT_EQ(Tells("tap huodong", "Scrum war"), isHeld);
    Play({"home", "scene 15", "tap junqing"});
    const std::string events = Do("tap tag 3");
    for (const char* name : {"Artillery", "Invasion", "Northern battlefield"}) {
      EXPECT_EQ(events.find(name) != events.npos, isHeld) << name;
    }
  };
  expectEvents(false);
  EXPECT_TRUE(IsRefused("raid event", "no activity 801 runs"));
  Pass(1);
  expectEvents(true);
}

}  // namespace
