/*
 * Checks the card of another player, the visit to that player's city and the rank reached by
 * trophies. Card and visit share one profile request, whose record and bonuses are kept in
 * gPlayerData and gAttributeBuff; a visit may reuse them only while both still belong to the
 * player being visited. The fixture's server answers with values made from the requested id, so
 * each test can tell whose data arrived.
 */
#include "game/player/profile.h"

#include "game/building/building_messages.h"
#include "game/building/data_attribute_buff.h"
#include "game/equip/data_chief_equip.h"
#include "game/player/data_player.h"
#include "host/data/enemy_city.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kAnna = 7, kBen = 8;

class ProfileTest : public GameTest {
 protected:
  ProfileTest() {
    DataPlayer.id = 1;
    // The bonuses come as a separate push that is sent before the reply. Hero id and VIP level
    // both derive from the player id: for Anna 700 and 7, for Ben 800 and 8.
    server.On<OtherPlayerInfoRequest>([](const OtherPlayerInfoRequest& request) {
      OtherPlayerInfoRecord reply;
      reply.playerId = request.playerId;
      reply.defense = {{.heroId = request.playerId * 100}};
      server.Push(VisitedBuffPush{.vipLv = static_cast<int>(request.playerId)});
      return reply;
    });
    EnterScene();
  }

  int CountProfileRequests() const { return static_cast<int>(server.Sent<OtherPlayerInfoRequest>().size()); }
};

TEST_F(ProfileTest, AVisitShowsThePlayerWhomItIsFor) {
  OpenOtherPlayerInfoWindow(kAnna);
  Settle();
  EXPECT_TRUE(IsOpen("playerInfo_main"));
  ASSERT_TRUE(gPlayerData.otherPlayerInfo);

  // The card has brought what the visit needs.
  RequestVisitOtherCity(kAnna, 461, "pvp_scuffle");
  EXPECT_EQ(CountProfileRequests(), 1);
  EXPECT_EQ(DataEnemyCity.visited, kAnna);
  EXPECT_EQ(gPlayerData.visitBackOpenWindowId, 461);
  EXPECT_EQ(gPlayerData.otherSkinName, "pvp_scuffle");
  Settle();
  EXPECT_EQ(gAttributeBuff.otherVipLv, kAnna);

  // The nation is set by hand because the scripted push carries only the VIP level. It must be
  // back at 0 after the next request, or Ben's city would be reckoned with Anna's nation.
  gAttributeBuff.otherNation = 2;  // Anna's
  RequestVisitOtherCity(kBen);
  Settle();
  EXPECT_EQ(CountProfileRequests(), 2);
  EXPECT_EQ(gAttributeBuff.otherNation, 0);
  EXPECT_EQ(DataEnemyCity.visited, kBen);
  EXPECT_EQ(gPlayerData.otherPlayerInfo->defense.at(0).heroId, kBen * 100);
  // The window to return to and the skin name were left out of this call, so those of the visit to
  // Anna must not linger.
  EXPECT_FALSE(gPlayerData.visitBackOpenWindowId);
  EXPECT_EQ(gPlayerData.otherSkinName, "");

  // An inspection in a war leaves a record that a visit must not use, whoever it is about.
  gPlayerData.otherPlayerInfo = MakeRef<OtherPlayerInfoRecord>();
  gPlayerData.otherPlayerInfo->playerId = kBen;
  RequestVisitOtherCity(kBen);
  Settle();
  EXPECT_EQ(CountProfileRequests(), 3);
}

// Asking for Ben's card gives up Anna's bonuses even though Ben's never arrive. A visit to Anna
// must therefore ask again, which restores VIP level 7.
TEST_F(ProfileTest, AfterARefusedCardAVisitBringsItsBonusesAnew) {
  OpenOtherPlayerInfoWindow(kAnna);
  Settle();
  server.troubles = {{LocalServer::Trouble::kRefuse, 1}};
  OpenOtherPlayerInfoWindow(kBen);
  Settle();
  RequestVisitOtherCity(kAnna);
  Settle();
  EXPECT_EQ(DataEnemyCity.visited, kAnna);
  EXPECT_EQ(gAttributeBuff.otherVipLv, kAnna);
}

TEST_F(ProfileTest, ACardThatDoesNotComeOpensNothing) {
  OpenOtherPlayerInfoWindow(1);  // the player's own
  EXPECT_EQ(CountProfileRequests(), 0);
  // A reply that cannot be read counts as a failure for both callers: no window opens, no visit
  // starts and no half-read record is kept.
  server.Garble<OtherPlayerInfoRequest>();
  OpenOtherPlayerInfoWindow(kAnna);
  RequestVisitOtherCity(kAnna);
  Settle();
  EXPECT_FALSE(IsOpen("playerInfo_main"));
  EXPECT_EQ(DataEnemyCity.visited, 0);
  EXPECT_FALSE(gPlayerData.otherPlayerInfo);
}

// The badge column is the lowest number of trophies for a rank, with the bound included: 99 gives
// rank 1 and 100 gives rank 2. Below the first threshold of 10 the rank is still 1, as it is with
// an empty table, where only the rank is checked and not the row.
TEST_F(ProfileTest, TheRankIsTheHighestThatTheTrophiesReach) {
  EXPECT_EQ(GetPlayerRankData(50).rank, 1);  // without any rows
  Config("ct_new_rank", "id,badge\n1,10\n2,100\n3,300");
  for (const auto& [trophies, rank] : std::map<double, int>{{0, 1}, {99, 1}, {100, 2}, {299, 2}, {1000, 3}}) {
    EXPECT_EQ(GetPlayerRankData(trophies).rank, rank) << trophies;
    EXPECT_EQ(GetPlayerRankData(trophies).row->intValue("id"), rank) << trophies;
  }
}

}  // namespace
