/*
 * Drives the remake tab of the workshop against a scripted server and checks both what the player
 * sees and what gets sent. The fixture opens the tab with the sword selected, and its server
 * handler takes the next gear from rolls_, so a test fills that list before it taps. Taps send
 * requests, Settle or Run lets the answers arrive, and the tests then read labels, skins, ticks
 * and request counts.
 */
#include <vector>

#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kKit = 103;

// The knife, 1, is remade with two kits; so is the sword, 2, which is the better one and stands first.
class RemakeTabTest : public GameTest {
 protected:
  RemakeTabTest() {
    Config("ct_hero_equipment",
           "id,name,icon,type,refresh,refresh_materials,hp_init:float,atk_init:float,score_param\n"
           "1,Knife,knife,1,1,\"103,2\",2,4,1\n2,Sword,sword,1,1,\"103,2\",2,4,1");
    Config("ct_hero_equipment_gear_addition",
           "id,gear,quality,score,hp_init_addition:float,atk_init_addition:float\n1,1,1,10,0,0\n2,2,1,20,0.05,0.05\n"
           "5,5,2,50,0.2,0.2\n7,7,2,70,0.3,0.3\n8,8,2,80,0.3,0.3\n15,15,6,900,0.5,0.5");
    Config("ct_hero_equipment_addition", "id,icon,name,desc,level\n70,a,Seventy,d,1\n71,a,Best,d,3");
    Config("ct_hero_equipment_config", "id,para\n4,\"0,6,1|7,12,2|13,58,4\"\n7,9");
    Config("ct_item", "id,item_quality,item_icon,access\n103,1,kit,-1");
    EnterScene();
    UpdatePlayerItems({MakeRef(ItemRecord{kKit, 100})});
    // The knife starts at gear 2 with one addition, the sword at gear 5 with none. Rolls are
    // judged against these gears, so changing them changes which results count as better.
    UpdatePlayerEquips({Piece(1, 2, {70}), Piece(2, 5, {})});
    server.On<EquipRemakeRequest>([this](const EquipRemakeRequest& request) {
      const int gear = rolls_.empty() ? 1 : rolls_.front();
      if (!rolls_.empty()) rolls_.erase(rolls_.begin());
      return EquipRemakeReply{Piece(request.equipId, gear, {71, 70}), 3};
    });
    Open(EquipMakeParam{Equip_Make_Page::Remake});
  }

  static Ref<HeroEquipRecord> Piece(std::int64_t id, int gear, std::vector<std::int64_t> additions) {
    // The id doubles as cfgId, so piece 1 is a knife and piece 2 a sword. Since atkGear stays 2, a
    // remake here changes hp and additions but not attack.
    return MakeRef(
        HeroEquipRecord{.id = id, .cfgId = id, .hpGear = gear, .atkGear = 2, .addition = std::move(additions)});
  }

  Ref<Node> At(const std::string& path) const { return Window("equip_make")->root->At("recover_anim/" + path); }
  std::string Label(const std::string& path) const { return At(path)->getString(); }
  void Select(int index) {
    const auto list = ListIn(Window("equip_make")->root->At("slider_equip"));
    Tap(list->ShowRow(0)->At("prop_equip_anim" + std::to_string(index) + "/equip_button"));
  }
  void Remake() {
    Tap("btn", "1");
    Settle();
  }
  // The first tick keeps a run of remakes going, the second lets diamonds pay for missing kits.
  std::string Ticks() const { return At("tick_button1")->getSkin() + " " + At("tick_button2")->getSkin(); }
  int CountSent() { return server.CountSent<EquipRemakeRequest>(); }

  std::vector<int> rolls_;  // the gears that come next, then 1
};

TEST_F(RemakeTabTest, TheResultStandsBesideThePieceUntilItIsTaken) {
  Select(2);
  EXPECT_EQ(Window("equip_make")->root->getSkin(), "recover_empty");
  EXPECT_EQ(Label("info_anim/name_label"), "{C=#77da4b}Knife");
  // The gear's addition scales the base value of 2: gear 2 gives 2 * 1.05 = 2.1, and the range
  // goes from 2 * 1.0 at gear 1 to 2 * 1.5 at gear 15.
  EXPECT_EQ(Label("info_anim/attribute_anim1/number_label"),
            "{C=#77da4b}+2.100%{C=#FFFFFF}  (+2.000%~+3.000%)  {T=rich/level_label_hero_c_09.png}");
  EXPECT_EQ(At("btn_anim")->getSkin(), "btn1");
  // The 5 beats the knife's 2. The 1 is for the second remake below, when the knife already has
  // gear 5.
  rolls_ = {5, 1};
  Remake();
  EXPECT_EQ(Window("equip_make")->root->getSkin(), "recover");
  EXPECT_TRUE(Label("result_anim/score_label").ends_with("{T=rich/arrow_upper_green2_11.png}"));
  EXPECT_TRUE(Label("result_anim/attribute_anim1/number_label").ends_with("}  {T=rich/arrow_upper_green2_11.png}"));
  EXPECT_TRUE(Label("result_anim/attribute_anim2/number_label").ends_with("c_09.png}  "));  // as good as before
  EXPECT_EQ(Label("result_anim/addition_anim1/name_label"), "Best  {C=#84FF00}loc_server_new");
  EXPECT_EQ(Label("result_anim/addition_anim2/name_label"), "Seventy");
  EXPECT_FALSE(At("result_anim/addition_anim3")->isVisible());
  Tap(At("result_anim/addition_anim1/add_button"));
  EXPECT_EQ(LabelOf(Window("floating_window"), "name_label"), "Best");
  Close("floating_window");

  server.On<EquipRemakeSaveRequest>([](const EquipRemakeSaveRequest& request) {
    EXPECT_TRUE(request.replace);
    return EquipReply{Piece(request.equipId, 5, {71, 70})};
  });
  Tap("btn", "2");
  Tap("btn", "1");  // it is being taken
  Settle();
  EXPECT_EQ(CountSent(), 1);
  EXPECT_EQ(Label("info_anim/addition_anim1/name_label"), "Best");
  EXPECT_EQ(At("btn_anim")->getSkin(), "btn1");
  EXPECT_FALSE(At("result_anim")->isVisible());
  // This rolls the 1, which stands against gear 5. Taking it needs a yes: quxiao sends no save,
  // confirm sends the second.
  Remake();
  Tap("btn", "2");  // a worse one
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  Tap("quxiao");
  Tap("btn", "2");
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.CountSent<EquipRemakeSaveRequest>(), 2);
  Select(1);  // the sword, which has nothing
  EXPECT_EQ(Label("info_anim/addition_anim1/empty_label"), "loc_guild_none");
  EXPECT_FALSE(At("info_anim/addition_anim2")->isVisible());
}

TEST_F(RemakeTabTest, AResultShowsInAWindowOpenedSinceToo) {
  Select(2);
  Remake();
  rolls_ = {5};
  Tap("btn", "1");
  Close("equip_make");
  Open(EquipMakeParam{Equip_Make_Page::Remake});
  Select(2);
  // The earlier result of gear 1 is still shown here. The answer under way brings gear 5, which
  // has quality 2 instead of 1 in the config.
  const std::string before = Label("result_anim/name_label");
  Settle();
  EXPECT_NE(Label("result_anim/name_label"), before);
  // Gear 5 beats the knife's 2, so the save goes out without a question.
  Tap("btn", "2");
  EXPECT_EQ(server.CountSent<EquipRemakeSaveRequest>(), 1);
}

TEST_F(RemakeTabTest, ItRollsOnUntilTheResultIsGood) {
  // The sword is selected and has gear 5. Rolls of 1, 2 and 5 let the run go on and 8 ends it,
  // hence four requests.
  rolls_ = {1, 2, 5, 8};
  Tap("tick", "1");
  Remake();
  EXPECT_EQ(Label("btn_anim/btn_button1/btn_label"), "loc_hero_equipment_reset_stop");
  EXPECT_EQ(CountSent(), 1);  // it goes on when the player has seen the result
  Tap("tick", "1");           // without the tick the run goes on as well
  Run(5);
  const auto requests = server.Sent<EquipRemakeRequest>();
  ASSERT_EQ(requests.size(), 4u);
  EXPECT_TRUE(requests[0].combo);
  EXPECT_FALSE(requests[1].combo);
  EXPECT_EQ(server.CountSent<EquipRemakeSaveRequest>(), 0);
  EXPECT_EQ(Ticks(), "not_activation not_activation");
  EXPECT_EQ(Label("btn_anim/btn_button1/btn_label"), "loc_hero_equipment_continue_reset_button");
  Tap("btn", "1");  // it isn't thrown away unasked
  Tap("quxiao");
  Settle();
  EXPECT_EQ(CountSent(), 4);
  Tap("btn", "1");
  Tap("confirm");
  Settle();
  EXPECT_EQ(CountSent(), 5);
}

TEST_F(RemakeTabTest, WhatEndsARun) {
  // Closing has to stay the last case, because the loop breaks once the window is gone. "No kits"
  // leaves one, while a remake takes two.
  const struct {
    const char* what;
    std::function<void()> act;
  } cases[] = {
      {"stopped", [this] { Tap("btn", "1"); }},
      {"another piece", [this] { Select(2); }},
      {"another tab", [this] { Tap("yeqian", "3"); }},
      {"no kits", [] { ModifyItemNum(kKit, 1 - GetItemNum(kKit)); }},
      {"no result", [] { server.Reply<EquipRemakeRequest>({}); }},
      {"closed", [this] { Tap("back"); }}};
  for (const auto& [what, act] : cases) {
    SCOPED_TRACE(what);
    Tap("tick", "1");
    Remake();
    EXPECT_EQ(Label("btn_anim/btn_button1/btn_label"), "loc_hero_equipment_reset_stop");
    act();
    // This second lets a request that was already due go out, which is how "no result" gets its
    // empty answer. Forget then resets the count, so that the three seconds after it show whether
    // the run is really over.
    Run(1);
    Forget();
    Run(3);
    EXPECT_EQ(CountSent(), 0);
    if (!IsOpen("equip_make")) break;
    // Put back what the case changed: kits, handler, tab and selection. The results of gear 1 are
    // worse than the sword, so the next case can start without a question.
    ModifyItemNum(kKit, 100);
    server.On<EquipRemakeRequest>([](const EquipRemakeRequest& request) {
      return EquipRemakeReply{Piece(request.equipId, 1, {}), 1};
    });
    Tap("yeqian", "2");
    EXPECT_EQ(Ticks(), "not_activation not_activation");
    EXPECT_NE(Label("btn_anim/btn_button1/btn_label"), "loc_hero_equipment_reset_stop");
    Select(1);
  }
}

TEST_F(RemakeTabTest, ARunThatCantGoOnWaitsForThePlayer) {
  for (const bool isRefused : {false, true}) {
    SCOPED_TRACE(isRefused ? "refused" : "the result isn't to be thrown away");
    // Gear 7 doesn't end the run as 8 does, but it beats the sword's 5, so rolling on needs the
    // player's consent.
    rolls_ = {isRefused ? 1 : 7};
    Tap("tick", "1");
    Remake();
    if (isRefused) {  // the result before
      // The gear 7 of the first round is still pending, so a new run asks first. Refuse is set
      // after this, so that the run gets one result and fails on its next request.
      Tap("confirm");
      Settle();
    }
    if (isRefused) server.Refuse<EquipRemakeRequest>();
    Run(3);
    if (!isRefused) Tap("quxiao");
    Forget();
    Run(3);
    EXPECT_EQ(CountSent(), 0);
    EXPECT_EQ(Label("btn_anim/btn_button1/btn_label"), "loc_hero_equipment_reset_stop");
    Tap("btn", "1");
    EXPECT_EQ(Ticks(), "not_activation not_activation");
  }
}

TEST_F(RemakeTabTest, KitsThatLackCanBeBought) {
  UpdatePlayerItems({MakeRef(ItemRecord{kKit, 1})});
  EXPECT_EQ(CountSent(), 0);
  Remake();
  EXPECT_EQ(Messages(), std::vector<std::string>{"回炉材料不足"});
  EXPECT_EQ(CountSent(), 0);
  Tap("tick", "2");
  EXPECT_EQ(Ticks(), "not_activation activation");
  Remake();
  ASSERT_EQ(CountSent(), 1);
  EXPECT_TRUE(server.Sent<EquipRemakeRequest>()[0].useDiamond);
}

TEST_F(RemakeTabTest, ALateAnswerStartsNothingForAnotherPiece) {
  // The sword's answer is held back while the knife gets selected and ticked. On arrival it is
  // stored under piece 2, but it neither shows beside the knife nor starts a run for it.
  server.Hold<EquipRemakeRequest>();
  Tap("btn", "1");
  Tap("btn", "1");  // one is on its way
  Select(2);
  Tap("tick", "1");
  server.Release<EquipRemakeRequest>();
  Run(3);
  EXPECT_EQ(CountSent(), 1);
  EXPECT_EQ(Ticks(), "activation not_activation");
  EXPECT_EQ(Window("equip_make")->root->getSkin(), "recover_empty");
  EXPECT_TRUE(GetEquipRemakeRecord(2));
}

}  // namespace
