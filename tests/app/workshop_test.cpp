// The workshop of the sample world, used by the layer: both sides agree.
#include <gtest/gtest.h>

#include <algorithm>

#include "app/world/equipment.h"
#include "app/world/heroes.h"
#include "game/equip/data_chief_equip.h"
#include "game/equip/data_equip.h"
#include "game/items/price.h"
#include "game/player/data_player.h"
#include "host/host.h"
#include "tests/app/sample_game.h"

namespace {

struct WorkshopTest : SampleGameTest {
  // What the layer holds is what the server has.
  static void ExpectSame() {
    // Replies still on their way would make the two sides differ for a moment, so everything
    // settles first.
    EXPECT_TRUE(host::Settle());
    const auto pieces = ListSampleEquips();
    // Equal counts and a lookup of every server piece by its id together show that neither side
    // holds a piece more than the other. A failed ASSERT leaves just this helper: the test that
    // called it goes on.
    ASSERT_EQ(gEquipData.equips.size(), pieces.size());
    for (const auto& piece : pieces) {
      const auto held = GetEquipDataById(piece->id);
      ASSERT_TRUE(held);
      EXPECT_EQ(held->lvl, piece->lvl);
      EXPECT_EQ(held->exp, piece->exp);
      EXPECT_EQ(held->hpGear, piece->hpGear);
      EXPECT_EQ(held->forge, piece->forge);
    }
    EXPECT_EQ(FindUnbooked(), "");
  }
};

// One piece goes through its whole life here, so the steps build on each other, and the
// comparisons in between tell which step parted the two sides.
TEST_F(WorkshopTest, APieceIsMadeRemadeTrainedForgedAndTakenApart) {
  ExpectSame();
  std::int64_t id = 0;
  // The callback fills id and books the price itself. It runs when the reply comes, so id can be
  // checked only after ExpectSame has settled.
  RequestEquipMake(1004, false, [&](const Ref<HeroEquipRecord>& equip) {
    id = equip->id;
    Pay({.gold = 4000, .items = {{140740102, 10}}});
  });
  ExpectSame();
  ASSERT_GT(id, 0);
  RequestEquipRemake(id, false, false, [](const auto& offer) { EXPECT_TRUE(offer); });
  ExpectSame();
  RequestSaveRemakeResult(id, true);
  ExpectSame();

  RequestEquipUpgrade(id, GetFirstEmptyUpgradeSlotIdx());
  ExpectSame();
  const auto queue = GetEquipUpgradeInfoByIdx(1);
  ASSERT_TRUE(queue);
  ASSERT_EQ(queue->equipId, id);
  // One second more than the slot's duration, so that the upgrade is over and the piece stands at
  // level 2.
  host::Run(static_cast<double>(queue->timing.duration) + 1);
  ExpectSame();
  EXPECT_EQ(GetEquipDataById(id)->lvl, 2);
  RequestEquipUpgradeSpeed(id, 1, {{140770001, 2}});
  ExpectSame();
  EXPECT_GT(GetEquipDataById(id)->lvl, 4);
  RequestEquipStopUpgrade(id, 1);
  ExpectSame();
  EXPECT_EQ(GetFirstEmptyUpgradeSlotIdx(), 1);

  const auto strong =
      std::ranges::max_element(gEquipData.equips, {}, [](const auto& equip) { return equip->totalGear; });
  // Copied before the request, because the forged piece is compared with its old gear below.
  const int gear = (*strong)->totalGear;
  const std::int64_t forged = (*strong)->id;
  ASSERT_GE(gear, 20);
  RequestEquipForge(forged, ItemCost{140750002, 1});
  ExpectSame();
  EXPECT_TRUE(GetEquipDataById(forged)->forge);
  EXPECT_GT(GetEquipDataById(forged)->totalGear, gear);

  RequestEquipLock(id, true);
  ExpectSame();
  RequestEquipLock(id, false);
  const Ref<HeroRecord> wearer = gHeroData.heroes.at(0);
  RequestEquipWear(wearer->heroId, {{1, {0, id}}});
  ExpectSame();
  EXPECT_EQ(FindSampleHero(wearer->heroId)->equips[1], id);
  // The piece is still worn when it is taken apart: slot 1 of the hero has to go back to 0 in the
  // layer as well as on the server.
  RequestEquipDecompose(id);
  ExpectSame();
  EXPECT_FALSE(GetEquipDataById(id));
  EXPECT_EQ(wearer->equips[1], 0);
  EXPECT_EQ(FindSampleHero(wearer->heroId)->equips[1], 0);
}

TEST_F(WorkshopTest, WhatAHeroWearsMakesThePlayerStrongerAsItGrows) {
  constexpr std::int64_t kVest = 2;
  RequestEquipWear(3006, {{1, {0, kVest}}});
  RequestEquipUpgrade(kVest, 1);
  ExpectSame();
  host::Run(1);
  // The vest is already worn at this reading, so the rise that follows comes from its levels and
  // not from putting it on.
  const auto before = gPlayerData.power;
  RequestEquipUpgradeSpeed(kVest, 1, {{140770001, 2}});
  ExpectSame();
  host::Run(1);
  EXPECT_GT(gPlayerData.power, before);
}

TEST_F(WorkshopTest, TheChiefsEquipmentGrowsWithItsCost) {
  ASSERT_EQ(gChiefEquipData.chiefEquips.size(), 6u);
  const double before = GetChiefEquipAddAttr().at(1003).buffValue;
  EXPECT_TRUE(IsShowChiefRedPointByPage(1));
  RequestChiefEquipUpgrade(1, {{140760001, 30}});
  // Gems are asked for by a number from 1 but held from index 0: gem 2 is gems[1] below.
  RequestChiefGemUpgrade(1, 2, {{140760002, 5}});
  ExpectSame();
  EXPECT_EQ(GetChiefEquipDataByPos(1)->lv, 3);
  EXPECT_EQ(GetChiefEquipDataByPos(1)->gems[1].lv, 1);
  EXPECT_GT(GetChiefEquipAddAttr().at(1003).buffValue, before);
}

}  // namespace
