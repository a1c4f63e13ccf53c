/*
 * Checks what the equipment requests and pushes do to the shared data, mostly without a window. A
 * test sets the server's answer, sends a request, settles and then compares pieces, heroes,
 * queues, items and posted events. Pieces and heroes refer to each other, so many checks look at
 * both sides of a change. The fixture stores three pieces that nobody wears and forgets the events
 * this has caused.
 */
#include <utility>

#include "game/common/enums.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_camp.h"
#include "game/player/data_player.h"
#include "host/net/network.h"
#include "tests/fixture.h"
#include "tests/push_mutations.h"

namespace {

constexpr int kChanged = EVENT_TYPE::e_event_type_update_one_equip_data;
constexpr int kQueues = EVENT_TYPE::e_event_type_equip_upgrade_change;

class EquipRequestsTest : public GameTest {
 protected:
  EquipRequestsTest() {
    UpdatePlayerEquips({Piece(1), Piece(2), Piece(3)});
    Forget();
  }

  static Ref<HeroEquipRecord> Piece(std::int64_t id) { return MakeRef(HeroEquipRecord{.id = id}); }
  static Ref<HeroRecord> Hero(std::int64_t id, std::map<int, std::int64_t> equips) {
    const auto hero = MakeRef(HeroRecord{.heroId = id, .equips = std::move(equips)});
    // Sets the other side of the link: the piece names its wearer. 0 is an empty slot, and any
    // other id must already be stored, as the lookup isn't checked.
    for (const auto& [slot, equip] : hero->equips) {
      if (equip > 0) GetEquipDataById(equip)->heroId = id;
    }
    return gHeroData.heroesCache[id] = hero;
  }
  static std::string Wearers() {
    std::string text;
    // One number for each piece in stored order; 0 means that nobody wears it.
    for (const auto& equip : gEquipData.equips) text += std::to_string(equip->heroId) + " ";
    return text;
  }
};

TEST_F(EquipRequestsTest, TheLoginFillsQueuesAndOffers) {
  // The answer doesn't contain this offer, which has to outlast it all the same.
  gEquipData.equipsRemakeMap[7] = Piece(7);
  server.Reply<EquipInfoRequest>(
      {.refresh = {{1, Piece(1)}},
       .refreshGoodCount = {{1, 4}},
       .upgrade = {{2, {.slot = 2, .equipId = 3}}},
       .capacity = 50});
  RequestOpenEquipUradeUI();
  // The request doesn't block the game while its answer is awaited.
  EXPECT_FALSE(host::IsBusy());
  Settle();
  EXPECT_TRUE(IsOpen("equip_develop"));
  EXPECT_EQ(GetEquipRemakeRecord(1)->quality, 1);
  EXPECT_TRUE(GetEquipRemakeRecord(7));
  EXPECT_EQ(GetEquipRemakeCount(1), 4);
  EXPECT_EQ(GetEquipUpgradeInfoByIdx(2)->equipId, 3);
  EXPECT_EQ(gEquipData.capacity, 50);
  // An empty answer clears the counts and the queues but not the offers.
  server.Reply<EquipInfoRequest>({});
  RequestEquipInfo();
  Settle();
  EXPECT_TRUE(GetEquipRemakeRecord(1));  // offers wait until they are answered
  EXPECT_FALSE(GetEquipRemakeCount(1));
  EXPECT_FALSE(GetEquipUpgradeInfoByIdx(2));
}

TEST_F(EquipRequestsTest, PiecesMoveBetweenHeroes) {
  const auto first = Hero(10, {{1, 1}, {2, 2}}), second = Hero(20, {{1, 3}});
  // A change gives for each slot the piece that leaves and the one that comes, with 0 for none.
  const auto wear = [&](std::int64_t hero, const EquipWearChange& change) {
    RequestEquipWear(hero, change);
    Settle();
  };
  wear(10, {{1, {1, 2}}, {2, {2, 1}}});  // they change places
  EXPECT_EQ(first->equips, (std::map<int, std::int64_t>{{1, 2}, {2, 1}}));
  EXPECT_EQ(Wearers(), "10 10 20 ");
  wear(10, {{3, {0, 3}}});  // from the other hero
  EXPECT_EQ(first->equips[3], 3);
  // The request names hero 10 alone. The slot of hero 20 has to be emptied too, or both would hold
  // piece 3.
  EXPECT_EQ(second->equips[1], 0);
  wear(10, {{4, {0, 3}}});  // to another slot
  EXPECT_EQ(first->equips[3], 0);
  EXPECT_EQ(first->equips[4], 3);
  wear(10, {{4, {3, 0}}});
  EXPECT_EQ(first->equips[4], 0);
  EXPECT_EQ(Wearers(), "10 10 0 ");
  // One event of each kind for each of the four requests, even where two slots changed.
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_hero_equip_change), 4);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_ctype_garrison_herodata_to_player), 4);
}

TEST_F(EquipRequestsTest, ACampKnowsWhatItsHeroWears) {
  Hero(10, {});
  UpdateGarrisonHeroData(5, kCampAttacker, 10);
  // Reads the hero id and leaves -1 in its place. The next call finds 10 again only if the camp
  // has been filled anew in between, so each step below is checked by itself.
  const auto isMadeAnew = [camp = gPlayerData.garrisonListCache.at(5)] {
    return std::exchange(camp->attackHeroData.heroId, -1) == 10;
  };
  EXPECT_TRUE(isMadeAnew());
  RequestEquipWear(10, {{1, {0, 1}}});
  Settle();
  EXPECT_TRUE(isMadeAnew());
  const auto grown = Piece(1);
  grown->heroId = 10;
  server.Push(EquipGrownPush{.equip = grown});
  Settle();
  EXPECT_TRUE(isMadeAnew());
  RequestEquipDecompose(1);
  Settle();
  EXPECT_TRUE(isMadeAnew());
}

TEST_F(EquipRequestsTest, ARemadePieceWaitsForAnAnswer) {
  const auto offer = Piece(1);
  // The 77 tells the offer from the stored piece, which has 0 until the offer is accepted.
  offer->exp = 77;
  server.Reply<EquipRemakeRequest>({offer, 3});
  Ref<HeroEquipRecord> given;
  RequestEquipRemake(1, true, false, [&](const auto& equip) { given = equip; });
  Settle();
  ASSERT_TRUE(given);
  EXPECT_EQ(GetEquipRemakeRecord(1), given);
  EXPECT_EQ(GetEquipDataById(1)->exp, 0);
  EXPECT_EQ(CountPosted(kChanged), 0);
  server.Reply<EquipRemakeSaveRequest>({offer});
  // It starts as true, so a missing event fails the test too. The listener looks at the very
  // moment of the event, when the offer must already be gone.
  bool isOffered = true;
  const auto listener = EventManager.Listen(kChanged, [&](const Event&) { isOffered = !!GetEquipRemakeRecord(1); });
  RequestSaveRemakeResult(1, true);
  Settle();
  // The listener refers to a local variable and must not outlive it.
  EventManager.StopListening(listener);
  EXPECT_EQ(GetEquipDataById(1)->exp, 77);
  EXPECT_FALSE(isOffered);
  EXPECT_FALSE(GetEquipRemakeCount(1));
}

TEST_F(EquipRequestsTest, CostsAreBookedWithTheAnswer) {
  ModifyItemNum(500, 10);
  server.Reply<EquipSpeedUpRequest>({EquipUpgradeSlotRecord{.slot = 1, .equipId = 2}});
  RequestEquipUpgradeSpeed(2, 1, {{500, 4}, {600, 1}});  // of which a push has taken the second already
  Settle();
  // 10 - 4 = 6. Item 600 isn't in stock, which must not disturb the rest.
  EXPECT_EQ(GetItemNum(500), 6);
  EXPECT_EQ(GetEquipUpgradeInfoByIdx(1)->equipId, 2);
  server.Refuse<EquipForgeRequest>();
  // A refusal takes no items and doesn't call back.
  RequestEquipForge(1, ItemCost{500, 6}, [](const auto&) { ADD_FAILURE(); });
  Settle();
  EXPECT_EQ(GetItemNum(500), 6);
  server.Reply<EquipDecomposeRequest>({MakeRef(Award{.items = {{500, 3}}})});
  RequestEquipDecompose(1, [](const EquipDecomposeReply& reply) { EXPECT_EQ(reply.reward->items.size(), 1u); });
  Settle();
  EXPECT_EQ(GetItemNum(500), 9);
  EXPECT_FALSE(GetEquipDataById(1));
  RequestEquipStopUpgrade(2, 1);
  Settle();
  // The slot keeps its record, with 0 for the piece.
  EXPECT_EQ(GetEquipUpgradeInfoByIdx(1)->equipId, 0);
  // One for the speed-up and one for the stop.
  EXPECT_EQ(CountPosted(kQueues), 2);
}

TEST_F(EquipRequestsTest, APushRaisesAPieceInItsQueue) {
  const auto grown = Piece(2);
  grown->lvl = 5;
  const EquipGrownPush push{grown, EquipUpgradeSlotRecord{.slot = 1, .equipId = 2}};
  // With 1 as the second argument the push changes nothing, and the piece keeps level 1.
  server.Push(push, 1);
  Settle();
  EXPECT_EQ(GetEquipDataById(2)->lvl, 1);
  server.Push(push);
  // A push may bring a queue without a piece, and then no change of a piece is posted: the count
  // below stays at 1.
  server.Push(EquipGrownPush{.upgrade = EquipUpgradeSlotRecord{.slot = 2}});
  Settle();
  EXPECT_EQ(GetEquipDataById(2)->lvl, 5);
  EXPECT_EQ(GetEquipUpgradeInfoByIdx(1)->equipId, 2);
  EXPECT_EQ(CountPosted(kChanged), 1);
  EXPECT_EQ(CountPosted(kQueues), 0);
  // This comes last, as the expectations above needn't hold for the data it leaves.
  SendMutations(push);
}

}  // namespace
