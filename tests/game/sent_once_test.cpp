// A request that pays, gives or changes something is sent only once at a time, whichever window sends it; other
// requests aren't affected.
#include "game/activity/data_activity_server.h"
#include "game/arena/data_hero_arena.h"
#include "game/corps/corps_services.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/equip/data_equip.h"
#include "game/heroes/hero_growth.h"
#include "game/heroes/hero_symbiosis.h"
#include "game/items/items.h"
#include "game/slg/slg_requests.h"
#include "game/task/data_task.h"
#include "tests/fixture.h"

namespace {

// Counts what reaches the fake server while earlier requests are still unanswered. Answers arrive
// in Settle, so calls made before it compete with each other.
class SentOnceTest : public GameTest {
 protected:
  // How many requests these calls send.
  template <class... Calls> std::size_t CountSent(const Calls&... calls) {
    // The calls run from left to right, so the first one is already under way when the second is
    // tried. The difference leaves out what was sent before.
    const std::size_t before = server.requests.size();
    (calls(), ...);
    return server.requests.size() - before;
  }
};

TEST_F(SentOnceTest, OneThingIsAskedForOnceAtATime) {
  // Items 7 and 8 share a type and therefore block each other, although their ids differ. Item 9
  // is of another type and is blocked by its own id.
  Config("ct_item", "ID,item_type\n7,city_protect\n8,city_protect\n9,box");
  // Claiming task 0 means claiming the whole list, so it has to collide with task 1 in either
  // order.
  for (const std::int64_t id : {1, 2}) {
    gCorpsBattleData.taskList[id] = MakeRef(TaskRecord{.taskId = id});
  }
  // "first" and "again" touch the same thing, often with other arguments or through another
  // function; "other" must get through meanwhile. It may reuse what the blocked call asked for:
  // composing heroes 1, 2 and 3 stops the decomposing of 3 and 4, yet 4 and 5 can go, since a call
  // that isn't sent must not reserve hero 4.
  const struct {
    const char* about;
    std::function<void()> first, again, other;
  } cases[] = {
      {"a hero who is given away", [] { RequestHeroCompose({1, 2, 3}, false); },
       [] { RequestHeroDecompose({3, 4}, false, false); }, [] { RequestHeroDecompose({4, 5}, false, false); }},
      {"a hero's stage", [] { RequestHeroStageUp(1, 9, 0, false, 1); }, [] { RequestHeroStageUp(1, 9, 0, true, 2); },
       [] { RequestHeroStageUp(2, 9, 0, false, 1); }},
      {"a slot", [] { RequestHeroSymbiosisSlotSpeed(1, true, {}); },
       [] { RequestHeroSymbiosisSlotSpeed(1, false, {{9, 1}}); }, [] { RequestHeroSymbiosisSlotSpeed(2, true, {}); }},
      {"a hero for two slots", [] { RequestHeroSymbiosisSlotUp(1, 5); }, [] { RequestHeroSymbiosisSlotUp(2, 5); },
       [] { RequestHeroSymbiosisSlotUp(2, 6); }},
      {"a piece that is remade", [] { RequestEquipRemake(1, false, false); }, [] { RequestSaveRemakeResult(1, true); },
       [] { RequestSaveRemakeResult(2, true); }},
      {"a queue", [] { RequestEquipUpgrade(1, 1); }, [] { RequestEquipUpgrade(2, 1); },
       [] { RequestEquipUpgrade(2, 2); }},
      {"a piece for two queues", [] { RequestEquipUpgrade(1, 1); }, [] { RequestEquipUpgrade(1, 2); },
       [] { RequestEquipUpgrade(2, 2); }},
      {"a wounded troop", [] { RequestSLGTreatment({.troopId = 1}); },
       [] { RequestSLGTreatment({.diamond = true, .troopId = 1, .bid = 3}); },
       [] { RequestSLGTreatment({.troopId = 2}); }},
      {"an item", [] { RequestUseItem(9, 1); }, [] { RequestUseItem(9, 2); }, [] { RequestUseItem(7, 1); }},
      {"the city's shield", [] { RequestUseItem(7, 1); }, [] { RequestUseItem(8, 1); }, [] { RequestUseItem(9, 1); }},
      {"all tasks of the legion war", [] { RequestReciveTaskReward(0); }, [] { RequestReciveTaskReward(1); },
       [] { RequestCorpsBattleFinalReward(); }},
      {"a task of the legion war", [] { RequestReciveTaskReward(1); }, [] { RequestReciveTaskReward(0); },
       [] { RequestReciveTaskReward(2); }},
      {"an alliance gift", [] { RequestReceiveCorpsGift(1); }, [] { RequestReceiveCorpsGift(1); },
       [] { RequestReceiveCorpsGift(2); }},
      {"tickets", [] { RequestHeroArenaBuyChallenge(1); }, [] { RequestHeroArenaBuyChallenge(2); },
       [] { RequestHeroArenaChallengeRival(1, MakeRef<HeroArenaEntry>()); }},
      {"an order", [] { RequestSDKPay({.rechargeType = 1, .goodsId = 5}); },
       [] { RequestSDKPay({.rechargeType = 1, .goodsId = 5, .useToken = true}); },
       [] { RequestSDKPay({.rechargeType = 1, .goodsId = 6}); }}};
  for (const auto& [about, first, again, other] : cases) {
    SCOPED_TRACE(about);
    EXPECT_EQ(CountSent(first, again), 1u);
    // This runs while the first request is still open, so a lock that is too wide would fail here.
    EXPECT_EQ(CountSent(other), 1u) << "something else";
    Settle();
    // The answer has to lift the lock, otherwise the thing could not be asked for again.
    EXPECT_EQ(CountSent(again), 1u) << "after the answer";
    // Clears this case's request before the next one, as several cases use the same ids.
    Settle();
  }
}

TEST_F(SentOnceTest, RationsAreEatenInARowButBoughtOneByOne) {
  Config("ct_item", "ID,item_effect\n9,22");
  // Copies the flag into the returned call, which runs after this function has ended.
  const auto take = [](bool useDiamond) { return [=] { RequestSLGBuyEnergy(9, 1, {}, useDiamond); }; };
  // Eating from the stock has no lock, so three equal requests go out before one is answered.
  EXPECT_EQ(CountSent(take(false), take(false), take(false)), 3u);
  // Buying with diamonds is locked against itself, but not by the three requests that are still
  // open.
  EXPECT_EQ(CountSent(take(true), take(true)), 1u);
}

}  // namespace
