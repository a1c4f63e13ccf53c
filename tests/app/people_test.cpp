// Everybody in the sample world looks the same wherever he appears, and what the player pays is gone on both sides.
#include "app/world/people.h"

#include <limits>

#include "app/world/corps.h"
#include "app/world/items.h"
#include "game/arena/data_hero_arena.h"
#include "game/corps/corps_messages.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/elite_army/elite_messages.h"
#include "game/equip/data_equip.h"
#include "game/player/cosmetics.h"
#include "game/player/data_player.h"
#include "game/player/profile.h"
#include "game/player/transfer_messages.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"
#include "host/net/local_server.h"
#include "host/net/network.h"
#include "tests/app/sample_game.h"

namespace {

// Sends requests to the sample server and checks that its people, ranks, prices and power agree
// wherever they are shown. IsRefusedBy tells whether a request was turned down; other steps go
// through the windows with Do. Some tests change the server's state directly, in sampleItems or a
// member's title, to set up a refusal. A login in between shows whether a result is kept by the
// server as well.
struct PeopleTest : SampleGameTest {
  template <class Request> static bool IsRefusedBy(const Request& request) {
    bool isAnswered = false;
    // A refusal gives no reply record, so the flag stays false. The callback writes to a local
    // variable, which is why host::Settle has to run before the return.
    SendRequest(request, [&](const typename Request::Reply* reply) { isAnswered = reply != nullptr; });
    host::Settle();
    return !isAnswered;
  }
};

// An altered answer may have named somebody whom nobody knows.
TEST_F(PeopleTest, TheHighestAndTheLowestIdCanBeAskedFor) {
  using Limits = std::numeric_limits<std::int64_t>;
  // Any sum made with such an id could overflow, and still an answer has to come.
  for (const std::int64_t id : {Limits::max(), Limits::lowest()}) EXPECT_FALSE(IsRefusedBy(OtherPlayerInfoRequest{id}));
}

TEST_F(PeopleTest, OnePersonIsTheSameEverywhere) {
  constexpr std::int64_t kMember = 50'102;
  Do("alliance");
  Do("go 47,52");
  // The server's own description is the measure for the member list, the request for help and the
  // profile.
  const PlayerSimpleRecord person = DescribeSamplePerson(kMember);
  const auto expect = [&](const char* where, const std::string& name, int level) {
    EXPECT_EQ(name, person.name) << where;
    EXPECT_EQ(level, person.level) << where;
  };
  const auto members = gCorpsData.memberList;
  const auto member = std::ranges::find(members, kMember, [](const auto& each) { return each->memberId; });
  // Stops the test here when he is missing, since the iterator is dereferenced below.
  ASSERT_NE(member, members.end());
  expect("in the alliance", (*member)->memberName, (*member)->level);
  EXPECT_EQ((*member)->power, person.power);
  const auto& help = gCorpsData.helpInfo.at(0)->sender;
  ASSERT_EQ(help.senderId, kMember);
  expect("asking for help", help.name, help.level);
  SendRequest(OtherPlayerInfoRequest{kMember}, [&](const OtherPlayerInfoRecord* met) {
    expect("at home", met->name, met->level);
    EXPECT_EQ(met->power, person.power);
  });
  host::Settle();

  const std::int64_t own = server.player.id.value_or(0);
  // The player's own power is counted from what he has; the map and the arena must both show that
  // same number.
  EXPECT_EQ(GetSLGPlayerById(own)->power, GetSamplePower());
  Do("home");
  Do("arena");
  EXPECT_EQ(gHeroArenaData.selfInfo.player->power, GetSamplePower());
}

TEST_F(PeopleTest, WhoIsRemovedFromTheAllianceIsAStranger) {
  constexpr std::int64_t kNeighbour = 50'104, kNeedsHelp = 50'102;
  Do("go 51,60");
  EXPECT_EQ(GetSLGPlayerById(kNeighbour)->alliId, kIronWolves);
  Do("home");
  for (const std::int64_t member : {kNeighbour, kNeedsHelp}) EXPECT_FALSE(IsRefusedBy(CorpsKickRequest{member}));
  // The neighbour was on this view before, so the map has to send his changed record again, now
  // without an alliance.
  Do("go 51,60");
  EXPECT_EQ(GetSLGPlayerById(kNeighbour)->alliId, 0);
  Do("alliance");
  for (const auto& help : gCorpsData.helpInfo) EXPECT_NE(help->sender.senderId, kNeedsHelp);
}

TEST_F(PeopleTest, OnlySoManyCanBeCoLeaders) {
  // Both promotions must pass first, because they take places that the last request then lacks.
  for (const std::int64_t member : {50'102, 50'103}) {  // elites
    EXPECT_FALSE(IsRefusedBy(CorpsTitleRequest{member, true}));
  }
  EXPECT_FALSE(IsRefusedBy(CorpsTitleRequest{50'104, true}));
  EXPECT_TRUE(IsRefusedBy(CorpsTitleRequest{50'104, true}));  // four co-leaders are enough
}

TEST_F(PeopleTest, OnlyItsLeadersChangeAnAlliancesSettings) {
  const CorpsSettingsRequest settings{.allianceName = "Mine"};
  EXPECT_FALSE(IsRefusedBy(settings));
  // The rank is changed on the server's own record. The same settings passed a moment ago, so only
  // the rank can be the reason for the refusal.
  FindOwnMember()->title = CORPS_JOB_TYPE::elite;
  EXPECT_TRUE(IsRefusedBy(settings));
}

TEST_F(PeopleTest, TheServerTakesWhatTheTablesSay) {
  constexpr std::int64_t kVoucher = 180140000, kCard = 161040001;
  RequestExchangeSkin(1);  // a frame that would end next week
  host::Settle();
  EXPECT_EQ(sampleItems[kVoucher], 1);
  // The voucher that is left would pay for it, but it must not be spent on a frame he already
  // owns.
  RequestExchangeSkin(1);
  host::Settle();
  EXPECT_EQ(sampleItems[kVoucher], 1) << "he has it for good";

  Do("open 423 heroId=4007 modelId=4007 friendshipIdx=1");
  const double gold = server.player.gold.value_or(0);
  Do("tap queren");
  EXPECT_LT(server.player.gold.value_or(0), gold);

  sampleItems[190010001] = 0;
  EXPECT_TRUE(IsRefusedBy(EliteEquipUpgradeRequest{.pos = 1}));
  Do("login");

  EXPECT_FALSE(IsRefusedBy(TransferRequest{2}));  // the first one is free
  EXPECT_TRUE(IsRefusedBy(TransferRequest{1}));
  // The lack of cards was what stopped the transfer before. This one costs two, so one of three is
  // left.
  sampleItems[kCard] = 3;
  EXPECT_FALSE(IsRefusedBy(TransferRequest{1}));
  EXPECT_EQ(sampleItems[kCard], 1);
  Do("login");
}

TEST_F(PeopleTest, PowerFollowsFromWhatThePlayerDoes) {
  constexpr int kPowerChange = 948;
  // Each row is one deed with the waiting that it needs. Building and research count only once
  // they are finished, hence the long waits.
  const std::vector<const char*> deeds[] = {
      {"heroes level 3006"},
      {"heroes stage 3006"},
      {"city upgrade 9", "wait 1000"},
      {"city research 1101", "wait 1000"}};
  for (const auto& deed : deeds) {
    SCOPED_TRACE(deed[0]);
    const std::int64_t power = GetSamplePower();
    for (const char* line : deed) Do(line);
    EXPECT_GT(GetSamplePower(), power);
    // The client's number has to follow by itself, without a login.
    EXPECT_EQ(gPlayerData.power, GetSamplePower());
  }
  const std::int64_t reached = GetSamplePower();
  // The research is started and cancelled, so power must be the same as before.
  for (const char* line : {"city research tanks", "city cancel 4"}) Do(line);
  EXPECT_EQ(GetSamplePower(), reached) << "nothing has come of it";
  // Power is announced and a login follows almost at once, while the announcement may still be
  // under way.
  TellSamplePower();
  host::Run(0.08);
  Do("login");
  EXPECT_EQ(GetSamplePower(), reached) << "a login empties the stores that it is counted from";
  Do("wait 2");
  EXPECT_FALSE(WindowManager.IsWindowShow(kPowerChange)) << "it closes by itself";
  Do("scene 15");
  // Looks the city up anew at each call, as the cached record may have been replaced since the
  // last one.
  const auto getCityPower = [] { return gSLGData.unitMapCache.at(*gSLGData.selfUnitId)->city->power; };
  EXPECT_EQ(getCityPower(), GetSamplePower());
  Do("heroes stage 3006");
  EXPECT_EQ(getCityPower(), GetSamplePower());
  for (const char* line : {"popup invasion", "tap \"Start now\"", "wait 75"}) Do(line);
  // The reports are ordered by key, and the last one is taken as that of the invasion just fought.
  const auto& invasion = gSLGData.invadeReport.rbegin()->second->report;
  EXPECT_EQ(invasion->player.at(*server.player.id)->power, GetSamplePower());
  const std::int64_t power = GetSamplePower();
  Do("login");
  EXPECT_EQ(gPlayerData.power, power);
}

TEST_F(PeopleTest, APieceThatIsTakenApartLeavesItsQueue) {
  RequestEquipUpgrade(1, GetFirstEmptyUpgradeSlotIdx());
  host::Settle();
  RequestEquipDecompose(1);
  host::Settle();
  // The piece had been put into the first empty slot. Slot 1 is free again at once, and still
  // after a login, so the server has emptied its queue too.
  EXPECT_EQ(GetFirstEmptyUpgradeSlotIdx(), 1);
  Do("login");
  EXPECT_EQ(GetFirstEmptyUpgradeSlotIdx(), 1);
}

}  // namespace
