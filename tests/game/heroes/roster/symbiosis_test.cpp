/*
 * Tests the symbiosis tab of the hero list against a scripted server. The fixture sets up seven
 * slots and four heroes. A test then queues the slot records and opens the tab, and the cells are
 * read back by their skins or tapped to reach the windows for choosing, removing, speeding up and
 * buying. Replies are queued before the tap that asks for them, and Settle lets the answer arrive
 * before its effect is checked.
 */
#include "tests/game/heroes/roster/hero_list_fixture.h"

namespace {

Ref<SymbiosisSlotRecord> Slot(int slot, std::int64_t heroId = 0, std::int64_t endTime = 0) {
  return MakeRef(SymbiosisSlotRecord{slot, heroId, endTime});
}

constexpr auto kSlots = "slider_symbiosis";

struct SymbiosisTabTest : HeroListTest {
  SymbiosisTabTest() {
    Config("ct_hero_symbiosis", "id,unlock_level\n1,5\n2,10\n3,11\n4,20\n5,30\n6,40\n7,50");
    Config("ct_country_model", "id,type,usa_data_id\n101,2,801");
    // The first entries, level 3 and stage 1, are the caps that hold hero 4 down when the tab
    // offers him level 9 and stage 2.
    Config("ct_new_buildings", "id,hero_level_cap,hero_stage_cap\n801,3|60|60|60,1|9|9|9");
    Text("loc_hero_symbiosis_cd", "{0}");
    // The models are 21, 31 and 41, so a label with 41 in it means hero 3.
    for (int i = 1; i <= 3; ++i) Own({.heroId = i, .modelId = 21 + 10 * (i - 1), .level = 9});
    Own({.heroId = 4, .modelId = 11, .isLock = true});
  }
  void OpenTab(const SymbiosisInfoRecord& info) {
    server.Reply<SymbiosisInfoRequest>(info);
    Open(HeroListParam{Hero_List_Btn_Type::HeroSymbiosis});
    Settle();
  }
  // Server time counts in milliseconds: three seconds from now is serverTime + 3000.
  static std::int64_t In(std::int64_t seconds) { return host::clocks.serverTime + seconds * 1000; }
};

TEST_F(SymbiosisTabTest, ASlotShowsWhetherItTakesAHero) {
  // No slot data has been queued yet, so the tab has to stand empty, without cells or a hero card.
  Open(HeroListParam{Hero_List_Btn_Type::HeroSymbiosis});
  EXPECT_EQ(Cells(kSlots, ""), "");
  EXPECT_FALSE(At("hero_card_anim1")->isVisible());
  // The third one is due, and the server hasn't opened it yet.
  OpenTab({.slots = {Slot(1, 4), Slot(2, 99, In(3))}, .heroId = {1, 2, 3}, .level = 9, .stage = 2});
  EXPECT_EQ(Cells(kSlots, ""), "card cooling locked_up unlocked locked_up locked_up locked_up");
  EXPECT_EQ(Label("lv_label"), "loc_hero_symbiosis_level");
  EXPECT_EQ(At("hero_card_anim5/name_label")->getString(), "loc_hero_name_41 +0");
  EXPECT_EQ(At("hero_card_anim3")->getSkin(), "symbiosis_no");
  // Cells count from 0. Index 4 is the fifth slot, still locked, and index 1 is the second, which
  // is cooling down.
  TapCell(kSlots, 4);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_function_unlock_player_level"});
  TapCell(kSlots, 1);
  EXPECT_TRUE(IsOpen("item_speedup"));
  Close("item_speedup");

  const Ref<Node> cell = ListIn(At(kSlots))->ShowRow(0)->At("card_anim2");
  // About 1.9 of the 3 seconds are left, and either rounding will do. The next three seconds run
  // past the end, and the cell must change without a refresh.
  Run(1.1);
  const std::string left = cell->At("desc_label")->getString();
  EXPECT_TRUE(left == "00:00:02" || left == "00:00:01") << left;
  Run(3);
  EXPECT_EQ(cell->getSkin(), "insertion");
  Tap("symbiosis", "5");
  EXPECT_EQ(LabelOf(Window("hero_detail"), "right/name_label"), "loc_hero_name_41+0");
  EXPECT_TRUE(Window("hero_list")->isVisible());
}

TEST_F(SymbiosisTabTest, ACountdownEndsWithItsCell) {
  OpenTab({.slots = {Slot(1, 0, In(3))}, .level = 9});
  const Ref<Node> cell = ListIn(At(kSlots))->ShowRow(0)->At("card_anim1");
  EXPECT_EQ(cell->getSkin(), "cooling");
  gHeroData.symbiosisInfo.slots[0]->heroId = 4;  // the cell now shows a hero
  ListIn(At(kSlots))->refresh();
  EXPECT_EQ(cell->getSkin(), "card");
  // The old countdown would have ended after 3 seconds. Were it still running, it would turn the
  // card back into an empty slot.
  Run(5);
  EXPECT_EQ(cell->getSkin(), "card");
}

TEST_F(SymbiosisTabTest, AHeroEntersASlotAndLeavesIt) {
  OpenTab({.slots = {Slot(1)}, .heroId = {1, 2, 3}, .level = 9, .stage = 2});
  EXPECT_EQ(Tabs(), "list [symbiosis!] compose decompose reborn");
  TapCell(kSlots, 0);
  const auto candidates = ListIn(Window("hero_symbiosis_select_card")->root->At("slider"));
  EXPECT_TRUE(candidates->ShowRow(0)->At("card_anim1")->isVisible());  // the locked one alone
  EXPECT_FALSE(candidates->ShowRow(0)->At("card_anim2")->isVisible());
  const auto choose = [&] { Tap(candidates->ShowRow(0)->At("card_anim1/xuanze_button")); };
  // A tap flips the choice, so two of them leave nobody chosen and the confirmation is answered
  // with a message.
  choose();
  choose();  // nobody again
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"请先选择指挥官"});
  choose();
  server.Reply<SymbiosisSlotUpRequest>({Slot(1, 4)});
  Tap("queren");
  Settle();
  EXPECT_EQ(Tabs(), "list [symbiosis] compose decompose reborn");
  ASSERT_TRUE(IsOpen("hero_symbiosis_success"));
  EXPECT_EQ(Window("hero_symbiosis_success")->root->getSkin(), "skill1");  // as far as his quality allows: level 3
  EXPECT_EQ(LabelOf(Window("hero_symbiosis_success"), "card_anim1/name_label"), "loc_hero_name_11 +0");
  EXPECT_EQ(LabelOf(Window("hero_symbiosis_success"), "card_anim2/name_label"), "loc_hero_name_11 +1");
  TapOutside();

  TapCell(kSlots, 0);
  EXPECT_EQ(LabelOf(Window("hero_symbiosis_remove"), "card_anim2/name_label"), "loc_hero_name_11 +0");
  server.Reply<SymbiosisSlotDownRequest>({Slot(1, 0, In(1800))});
  Tap("queren");
  Settle();
  EXPECT_EQ(GetHeroDataByHeroId(4)->level, 1);
  EXPECT_EQ(Cells(kSlots, "").substr(0, 7), "cooling");
}

TEST_F(SymbiosisTabTest, AHeroOnHisWayIntoASlotIsNotOfferedAgain) {
  OpenTab({.slots = {Slot(1), Slot(2)}, .heroId = {1, 2}, .level = 9});
  const auto offer = [&](int slot) {
    TapCell(kSlots, slot);
    return ListIn(Window("hero_symbiosis_select_card")->root->At("slider"))->ShowRow(0);
  };
  // Heroes 3 and 4 are free, hence two cards. No Settle follows the confirmation, so the request
  // is still under way when the second slot is tapped.
  const Ref<Node> both = offer(0);
  EXPECT_TRUE(both->At("card_anim2")->isVisible());
  Tap(both->At("card_anim1/xuanze_button"));
  Tap("queren");
  const Ref<Node> other = offer(1);
  EXPECT_TRUE(other->At("card_anim1")->isVisible());
  EXPECT_FALSE(other->At("card_anim2")->isVisible());
}

TEST_F(SymbiosisTabTest, WithoutCandidatesTheCellLeadsToTheRecruitment) {
  // All four heroes are listed in heroId, which leaves nobody to offer.
  OpenTab({.slots = {Slot(1)}, .heroId = {1, 2, 3, 4}, .level = 9});
  TapCell(kSlots, 0);
  Tap("xuanze", "1");
  EXPECT_FALSE(IsOpen("hero_symbiosis_select_card"));
  EXPECT_FALSE(IsOpen("hero_list"));
  EXPECT_TRUE(IsOpen("heroes_recruit"));
}

TEST_F(SymbiosisTabTest, ASlotIsOpenedEarlyAndPaidOnce) {
  OpenTab({.slots = {Slot(1)}, .level = 9});
  const auto unlock = [&] {
    TapCell(kSlots, 3);
    Tap("confirm");
  };
  // The price is 200, so 199 falls one short. 450 would pay for two, and a double charge would
  // show as 50 instead of 250.
  DataPlayer.diamond = 199;
  unlock();
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  DataPlayer.diamond = 450;
  server.Refuse<SymbiosisUnlockRequest>();
  unlock();
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 450);
  server.Reply<SymbiosisUnlockRequest>({Slot(4)});
  unlock();
  unlock();  // before the answer
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 250);
  // The refused request and a single one for the last two taps; the attempt with 199 sent nothing.
  EXPECT_EQ(server.CountSent<SymbiosisUnlockRequest>(), 2);
  // The reply names slot 4 alone and slot 1 stays as it was. The offer to buy has moved on to the
  // fifth slot.
  EXPECT_EQ(Cells(kSlots, ""), "insertion locked_up locked_up insertion unlocked locked_up locked_up");
}

}  // namespace
