/*
 * Tests the workshop window across its tabs for making, remaking, taking apart and the shop, along
 * with the resource bar and the guide. The fixture sets up four designs, then each test gives
 * itself items and pieces, opens a page, taps and reads the outcome from the window, the player's
 * data and the requests sent. Data set before OpenPage shapes the first list, while later changes
 * reach the window through updates and answers. Many tests hold or refuse an answer and meanwhile
 * switch the tab, select something else or close the window.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/equip/windows/workshop/window_350_equip_make.h"
#include "game/guide/guide.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/player/data_player.h"
#include "game/player/service_messages.h"
#include "game/shop/data_shop.h"
#include "game/shop/shop_messages.h"
#include "host/clock.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

using namespace Equip_Make_Page;

constexpr std::int64_t kSteel = 101, kCloth = 102, kScrap = 103;

class WorkshopWindowTest : public GameTest {
 protected:
  WorkshopWindowTest() {
    // The designs differ in what they cost: the knife nothing, the helmet two steel and 500 gold,
    // the radio a steel and a cloth, the sword nine steel. The radio has refresh 0, which keeps it
    // off the remake tab.
    Config("ct_hero_equipment",
           "id,name,icon,type,advanced,refresh,materials,res,hp_init:float,atk_init:float,hp_raise:float,score_param,"
           "init_addition,decompose_materials\n"
           "1,Knife,knife,1,0,1,,,2,4,1,1,\"7,1\",\"103,2\"\n"
           "2,Helmet,helmet,2,1,1,\"101,2\",\"1,500\",2,4,1,1,,\"103,5|102,1\"\n"
           "3,Radio,radio,3,0,0,\"101,1|102,1\",,2,4,1,1,,\n"
           "4,Sword,sword,1,0,1,\"101,9\",,2,4,1,1,,");
    Config("ct_hero_equipment_gear_addition",
           "id,gear,quality,score,hp_init_addition:float,atk_init_addition:float\n1,1,1,10,0,0\n2,2,1,20,0,0\n"
           "3,3,1,500,0,0\n15,15,6,900,0.5,0.25");
    Config("ct_hero_equipment_addition",
           "id,addition_bag_id,icon,name,desc,level\n70,7,a,Seventy,d,1\n71,7,a,Best,d,3\n80,8,a,Eighty,d,1\n72,7,a,"
           "Last,d,2");
    Config("ct_item", "id,item_quality,item_icon,access\n101,1,steel,-1\n102,1,cloth,-1\n103,1,scrap,-1");
    DataPlayer.id = 5;
    DataPlayer.gold = 1000;
    DataPlayer.diamond = 100;
    DataPlayer.maxGold = 10'000;
    EnterScene();
  }

  static void Own(std::int64_t steel, std::int64_t cloth) {
    UpdatePlayerItems({MakeRef(ItemRecord{kSteel, steel}), MakeRef(ItemRecord{kCloth, cloth})});
  }
  static Ref<HeroEquipRecord> Piece(std::int64_t id, std::int64_t cfgId, int gear, bool lock = false) {
    return MakeRef(HeroEquipRecord{.id = id, .cfgId = cfgId, .hpGear = gear, .atkGear = 1, .lock = lock});
  }

  Ref<WindowBase> OpenPage(int page) { return Open(EquipMakeParam{page}); }
  Ref<Node> At(const std::string& path) const { return Window("equip_make")->root->At(path); }
  std::string Label(const std::string& path) const { return At(path)->getString(); }
  // The index counts from 0 through rows of two, so 2 is the first cell of the second row. Past
  // the last row this gives an empty Ref.
  Ref<Node> Cell(int index) const {
    const auto row = ListIn(At("slider_equip"))->ShowRow(index / 2);
    return row ? row->At("prop_equip_anim" + std::to_string(index % 2 + 1)) : Ref<Node>();
  }
  // The pictures in the list; the selected one in brackets, and what is marked as craftable with a "+".
  std::string List() const {
    std::string text;
    for (int i = 0; i < 2 * ListIn(At("slider_equip"))->GetRowCount(); ++i) {
      const Ref<Node> cell = Cell(i);
      // With an odd number of entries the last row has a spare cell, which is hidden.
      if (!cell->isVisible()) continue;
      std::string icon = cell->At("equip_anim/icon")->getTextureName();
      if (cell->At("make_anim")->isVisible()) icon += "+";
      text += (text.empty() ? "" : " ") + (cell->getSkin() == "select" ? "[" + icon + "]" : icon);
    }
    return text;
  }
  void Sort(int filter) {
    Tap("dropdown");
    Tap("sort", std::to_string(filter));
    EXPECT_FALSE(IsOpen("floating_window"));
  }
  void TapTab(int page) { Tap(At("tag_anim" + std::to_string(page) + "/tag_btn")); }
};

TEST_F(WorkshopWindowTest, EachTabListsInItsOwnOrder) {
  // Two steel and one cloth cover the helmet or the radio, but not the sword's nine steel.
  Own(2, 1);
  DataPlayer.gold = 499;  // not enough for the helmet, whose materials are there
  UpdatePlayerEquips({Piece(1, 1, 3), Piece(2, 2, 1, true), Piece(3, 3, 2), Piece(4, 4, 2)});
  // Filter 1 shows all, and a higher one the type below it: 4 is type 3, the radio. In the Make
  // list the helmet keeps its "+", which counts materials alone, but the missing gold puts it
  // behind the radio.
  const struct {
    int page, filter;
    const char* list;
  } cases[] = {{Make, 1, "[knife+] radio+ helmet+ sword"},   {Make, 2, "[knife+] sword"}, {Make, 3, "[helmet+]"},
               {Remake, 1, "[knife] sword helmet"},  // a radio can't be remade
               {Decompose, 1, "[radio] sword knife helmet"}, {Decompose, 4, "[radio]"}};
  OpenPage(Make);
  // Remaking lists the best first: gear 3, 2, 1. Taking apart lists the worst first, yet the
  // helmet with gear 1 comes last because it is locked. The radio and the sword share gear 2 and
  // stand in the order of their ids.
  for (const auto& [page, filter, list] : cases) {
    TapTab(page);
    Sort(filter);
    EXPECT_EQ(List(), list) << page << " " << filter;
  }
  TapTab(Make);  // the filter stays
  EXPECT_EQ(List(), "[radio+]");
  EXPECT_EQ(Label("sort_label"), "loc_hero_equipment_type_3");
}

TEST_F(WorkshopWindowTest, TheSelectionMovesAndFallsBack) {
  Own(0, 0);
  OpenPage(99);  // there is no such page
  EXPECT_EQ(List(), "[knife+] helmet radio sword");
  Tap(Cell(2)->At("equip_button"));
  EXPECT_EQ(List(), "knife+ helmet [radio] sword");
  EXPECT_EQ(Label("forge_anim/info_anim/name_label"), "{C=#ffffff}Radio");
  // The radio isn't of this type, so the selection falls back to the first entry that is left.
  Sort(2);
  EXPECT_EQ(List(), "[knife+] sword");
  Tap(Cell(1)->At("equip_button"));
  // Tapping the tab that is already open must not reset the selection. Leaving it and coming back
  // does, as the last part shows.
  TapTab(Make);  // the current one
  EXPECT_EQ(List(), "knife+ [sword]");
  TapTab(Decompose);
  EXPECT_EQ(At("empty_label")->getString(), "loc_hero_equipment_none_to_dismiss");
  EXPECT_TRUE(At("gain_anim")->isVisible());
  EXPECT_FALSE(At("disintegrate_anim")->isVisible());
  TapTab(Make);
  EXPECT_EQ(List(), "[knife+] sword");
  EXPECT_FALSE(At("gain_anim")->isVisible());
  EXPECT_EQ(Window("equip_make")->root->getSkin(), "forge");
}

TEST_F(WorkshopWindowTest, TheResourceBarFollowsTheTab) {
  OpenPage(Make);
  Run(0.1);
  const auto bar = GetResourcesBar();
  ASSERT_TRUE(bar);
  // 350 is the workshop's own id, the one posted as the top window below.
  EXPECT_EQ(host::TouchPoint({300, 3}), 350);  // nothing behind it is touched
  std::string skins = bar->root->getSkin();
  // The skin is read once before the loop and after each of the five tabs, which makes the six
  // words expected below. Make uses the plain "hud".
  for (const int page : {Remake, Decompose, Shop, Make, Decompose}) {
    TapTab(page);
    Settle();
    skins += " " + bar->root->getSkin();
  }
  EXPECT_EQ(skins, "hud warmerit_reset warmerit_unpack1 warmerit_unpack2 hud warmerit_unpack1");
  bar->UpdateViewSkin("arena");  // another window had it meanwhile
  // The window with this id is on top again, so the workshop has to put back the skin of its
  // current tab.
  gPlayerData.updateMaxZorderWindowId = 350;
  PostEvent(EVENT_TYPE::e_event_type_update_max_zorder_window);
  EXPECT_EQ(bar->root->getSkin(), "warmerit_unpack1");
  Tap("back");
  EXPECT_EQ(bar->root->getSkin(), "hud");
  EXPECT_FALSE(IsOpen("equip_make"));
  Settle();
  EXPECT_EQ(server.CountSent<ShownUIRequest>(), 2);  // the window, and its remake tab once
}

// ---- Making ----

TEST_F(WorkshopWindowTest, APieceIsMadeWhenAllIsThere) {
  Text("loc_hero_equipment_build", "Make");
  server.On<EquipMakeRequest>([](const EquipMakeRequest& request) { return EquipReply{Piece(9, request.cfgId, 2)}; });
  Own(1, 0);
  OpenPage(Make);
  Tap(Cell(1)->At("equip_button"));
  EXPECT_EQ(Label("forge_anim/material_anim/number_label"), "{C=#ff6d5a}1{C=#ffffff}/2");
  Tap("queren");
  Settle();
  EXPECT_EQ(Messages(), std::vector<std::string>{"打造材料不足"});
  EXPECT_EQ(server.CountSent<EquipMakeRequest>(), 0);

  // The second argument is a change, not a total: 1 + 2 = 3 steel. The helmet takes 2 of them,
  // which leaves the 1 checked below.
  ModifyItemNum(kSteel, 2);
  EXPECT_EQ(Label("forge_anim/queren_button/btn_label"), "Make{N}{T=rich/btn_consume_11_gold.png}{C=#ffffff} 500");
  Tap("item", "1");
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");

  server.Hold<EquipMakeRequest>();
  Tap("queren");
  Tap("queren");  // the answer is on its way
  // The answer arrives while another tab is open. The costs are still booked and the new piece is
  // still shown in its own window, but the open tab keeps its empty list.
  TapTab(Decompose);
  server.Release<EquipMakeRequest>();
  Settle();
  const auto requests = server.Sent<EquipMakeRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].cfgId, 2);
  EXPECT_FALSE(requests[0].useDiamond);
  EXPECT_EQ(GetItemNum(kSteel), 1);
  EXPECT_EQ(DataPlayer.gold, 500);
  EXPECT_EQ(Window("equip_make")->root->getSkin(), "empty");  // the other tab goes on
  EXPECT_EQ(LabelOf(Window("equip_get"), "name_label"),
            "{C=#77da4b}loc_hero_level  Helmet - loc_hero_equipment_already_awake");
}

TEST_F(WorkshopWindowTest, DiamondsPayWhatLacks) {
  Config("ct_battle_config", "id,value\n222,10");  // gold for a diamond
  Own(5, 5);
  DataPlayer.gold = 100;
  OpenPage(Make);
  Sort(3);
  Tap("queren");
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  Settle();
  EXPECT_EQ(server.CountSent<EquipMakeRequest>(), 0);
  // The price in diamonds has to be worked out at the tap, not when the dialog opened. 500 - 300 =
  // 200 gold are missing now, at 10 gold each that is 20 diamonds, and 80 of 100 remain.
  DataPlayer.gold = 300;  // an item has covered a part
  Tap(Window("resource_not_enough")->root->At("zuanshi_button"));
  Settle();
  EXPECT_TRUE(server.Sent<EquipMakeRequest>().at(0).useDiamond);
  EXPECT_EQ(DataPlayer.gold, 0);
  EXPECT_EQ(DataPlayer.diamond, 80);
  EXPECT_EQ(GetItemNum(kSteel), 3);
  EXPECT_FALSE(IsOpen("equip_get"));  // no piece came

  server.Refuse<EquipMakeRequest>();
  DataPlayer.gold = 500;  // items have covered it
  // This event takes up the making again without a tap on the button. With 500 gold there no
  // diamonds are needed, and as the server refuses, neither gold nor steel may go.
  PostEvent(EVENT_TYPE::e_event_type_use_item_continue_equip_make);
  Settle();
  EXPECT_FALSE(server.Sent<EquipMakeRequest>().at(1).useDiamond);
  EXPECT_EQ(DataPlayer.gold, 500);
  EXPECT_EQ(GetItemNum(kSteel), 3);
  Tap("queren");  // a refusal leaves the button alive
  Settle();
  EXPECT_EQ(server.CountSent<EquipMakeRequest>(), 3);
}

TEST_F(WorkshopWindowTest, WhetherThereAreEnoughTrophiesIsForTheServerToSay) {
  Config("ct_hero_equipment", "id,name,icon,type,res\n5,Medal,medal,1,\"21,5\"");
  OpenPage(Make);
  // The config row was added to the four of the fixture, so the medal is the fifth entry.
  Tap(Cell(4)->At("equip_button"));
  Tap("queren");
  Settle();
  EXPECT_EQ(server.CountSent<EquipMakeRequest>(), 1);
  EXPECT_TRUE(Messages().empty());
}

TEST_F(WorkshopWindowTest, ADesignTellsWhatMayComeOfIt) {
  OpenPage(Make);
  // The range spans the lowest and the highest gear: 2 * 1.0 to 2 * 1.5 for hp, and 4 * 1.0 to 4 *
  // 1.25 for attack.
  EXPECT_EQ(Label("forge_anim/info_anim/attribute_anim1/number_label"),
            "{C=#77da4b}+ 2.000%{C=#FFFFFF} ~ {C=#ffda2b}3.000%");
  EXPECT_EQ(Label("forge_anim/info_anim/attribute_anim2/number_label"),
            "{C=#77da4b}+ 4.000%{C=#FFFFFF} ~ {C=#ffda2b}5.000%");
  EXPECT_EQ(Label("forge_anim/queren_button/btn_label"), "loc_hero_equipment_build");  // it costs nothing
  const auto list = ListIn(At("forge_anim/slider_add"));
  // A heading and the three additions of bag 7, which the knife's init_addition names. Eighty
  // belongs to bag 8 and is left out. The helmet names no bag, so the heading alone remains.
  ASSERT_EQ(list->GetRowCount(), 4);
  EXPECT_EQ(list->ShowRow(0)->At("word_label")->getString(), "loc_hero_equipment_addition_info");
  EXPECT_EQ(list->ShowRow(3)->At("word_anim/name_label")->getString(), "Last");
  Tap(list->ShowRow(2)->At("word_button"));
  ASSERT_TRUE(IsOpen("floating_window"));
  EXPECT_EQ(LabelOf(Window("floating_window"), "name_label"), "Best");
  Close("floating_window");
  Tap("fujia");
  EXPECT_EQ(LabelOf(Window("floating_window"), "title_label"), "loc_hero_equipment_addition_list");
  Close("floating_window");
  Tap(Cell(1)->At("equip_button"));
  EXPECT_EQ(list->GetRowCount(), 1);
}

// ---- Taking apart ----

TEST_F(WorkshopWindowTest, TheQuestionIsAskedOncePerDay) {
  // Midnight at the start of a day, in milliseconds. What is asked once per day depends on this
  // clock, so it is fixed here.
  host::clocks.serverTime = 20'000LL * 86'400'000;
  UpdatePlayerEquips({Piece(1, 1, 1), Piece(2, 1, 2), Piece(3, 1, 3), Piece(4, 1, 15), Piece(5, 1, 15)});
  server.Reply<EquipDecomposeRequest>({MakeRef(Award{.items = {{kScrap, 2}}})});
  OpenPage(Decompose);
  // Takes the selected piece apart, or declines to, and returns whether the question came up. The
  // answer and the tick are used just when it did.
  const auto decompose = [&](const char* answer, bool tick = false) {
    Tap("queren");
    const bool isAsked = IsOpen("confirm_today_not_prompt");
    if (isAsked && tick) Tap("xuanze");
    if (isAsked) Tap(answer);
    Settle();
    Close("custom_reward");
    return isAsked;
  };
  EXPECT_TRUE(decompose("quxiao", true));  // who doesn't agree is asked again
  EXPECT_TRUE(decompose("confirm"));
  // The tick counts from here, as it comes with a yes. Two of the five pieces are gone after this,
  // and the next one goes without a question.
  EXPECT_TRUE(decompose("confirm", true));
  EXPECT_EQ(gEquipData.equips.size(), 3u);
  EXPECT_FALSE(decompose("confirm"));
  // The tick belongs to one player and one day: another id is asked again, and so is the first
  // player a day later.
  DataPlayer.id = 6;
  EXPECT_TRUE(decompose("quxiao"));
  DataPlayer.id = 5;
  host::clocks.serverTime += 86'400'000;
  EXPECT_TRUE(decompose("confirm"));
  EXPECT_EQ(gEquipData.equips.size(), 1u);
  // Four pieces were taken apart at 2 scrap each. The two refusals gave nothing.
  EXPECT_EQ(GetItemNum(kScrap), 8);
}

TEST_F(WorkshopWindowTest, ALockedPieceStays) {
  server.On<EquipLockRequest>([](const EquipLockRequest& request) {
    return EquipReply{Piece(request.equipId, 1, 1, request.lock)};
  });
  UpdatePlayerEquips({Piece(1, 1, 1), Piece(2, 1, 2)});
  OpenPage(Decompose);
  Tap("lock");
  Settle();
  EXPECT_EQ(At("disintegrate_anim/info_anim/lock_button")->getSkin(), "lock");
  Tap("queren");
  EXPECT_FALSE(IsOpen("confirm_today_not_prompt"));
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_equipment_locked_tips"});
  Tap("lock");
  // The window is gone when the unlocking is answered, but the piece's record has to change all
  // the same.
  Tap("back");  // before the answer
  Settle();
  EXPECT_FALSE(GetEquipDataById(1)->lock);
}

TEST_F(WorkshopWindowTest, TheListClosesUpBehindTheLastPiece) {
  UpdatePlayerEquips({Piece(1, 2, 1), Piece(2, 2, 2), Piece(3, 3, 3)});
  // The 0 is an empty slot between two additions. The slots keep their places, so Best appears in
  // the third and the second stays hidden.
  gEquipData.equipsCache[2]->addition = {70, 0, 71};
  OpenPage(Decompose);
  Tap(Cell(2)->At("equip_button"));
  // The number in the skin is how many kinds of material the piece gives: none for the radio, two
  // for the helmet selected later.
  EXPECT_EQ(At("disintegrate_anim/material_anim")->getSkin(), "prop0");
  server.Refuse<EquipDecomposeRequest>();
  // A refusal leaves the list and the selection as they were. Once the radio is really gone there
  // is no third entry, so the selection moves to the new last one.
  for (const bool isRefused : {true, false}) {
    if (!isRefused) server.Reply<EquipDecomposeRequest>({});
    Tap("queren");
    Tap("confirm");
    Settle();
    EXPECT_EQ(List(), isRefused ? "helmet helmet [radio]" : "helmet [helmet]");
  }
  EXPECT_FALSE(IsOpen("custom_reward"));  // it gave nothing
  const std::string info = "disintegrate_anim/info_anim/";
  EXPECT_EQ(At("disintegrate_anim/material_anim")->getSkin(), "prop2");
  EXPECT_EQ(Label(info + "name_label"), "{C=#77da4b}Helmet  loc_hero_level");
  EXPECT_EQ(Label(info + "attribute_anim1/number_label"),
            "{C=#77da4b}+2.000%{C=#FFFFFF}  (loc_commander_levelup_addition)  {T=rich/level_label_hero_c_09.png}");
  EXPECT_TRUE(At(info + "addition_anim3")->isVisible());
  EXPECT_FALSE(At(info + "addition_anim2")->isVisible());
  Tap(At(info + "addition_anim3/add_button"));
  EXPECT_EQ(LabelOf(Window("floating_window"), "name_label"), "Best");
  Tap(At(info + "addition_anim1/add_button"));
}

TEST_F(WorkshopWindowTest, APieceTakenApartLeavesEachListAndNoOtherIsChosen) {
  UpdatePlayerEquips({Piece(1, 1, 1), Piece(2, 2, 2), Piece(3, 3, 3)});
  server.Reply<EquipDecomposeRequest>({});
  server.Hold<EquipDecomposeRequest>();
  const auto decompose = [this] {
    Tap("queren");
    Tap("confirm");
  };
  OpenPage(Decompose);
  decompose();
  // The player moves on to the helmet before the knife's answer is there. Removing the knife
  // shifts the list, and the selection has to stay with the helmet, not with its position.
  Tap(Cell(1)->At("equip_button"));
  server.Release<EquipDecomposeRequest>();
  Settle();
  EXPECT_EQ(List(), "[helmet] radio");
  Tap(Cell(1)->At("equip_button"));
  server.Hold<EquipDecomposeRequest>();
  decompose();
  Tap("back");
  OpenPage(Decompose);
  // The radio is still listed because its answer is pending. That answer then belongs to the
  // closed window, yet it must remove the piece from the list of the new one too.
  EXPECT_EQ(List(), "[helmet] radio");
  server.Release<EquipDecomposeRequest>();
  Settle();
  EXPECT_EQ(List(), "[helmet]");
  UpdateOneEquipData(Piece(4, 3, 3));  // made for a window closed since: nothing moves under the finger
  EXPECT_EQ(List(), "[helmet]");
}

// ---- The shop ----

TEST_F(WorkshopWindowTest, TheGoodsStayWhenTheShopsAreLoadedElsewhere) {
  Config("ct_shop_goods", "id,shop_id,goods,sell_price,cost,cost_type\n1,10,\"101,1\",5,1,1\n2,10,\"102,1\",5,1,1");
  // Each request gets a fresh record, so loading the shops elsewhere replaces the one the open tab
  // was filled from. Its two goods share one row, before and after.
  server.On<ShopListRequest>([](const ShopListRequest&) {
    return ShopListReply{.shops = {MakeRef(ShopRecord{.shopId = 10})}};
  });
  OpenPage(Shop);
  Settle();
  const auto list = ListIn(At("slider_store"));
  EXPECT_EQ(list->GetRowCount(), 1);
  RequestShopList({});
  Settle();
  PostEvent(EVENT_TYPE::e_event_type_shop_update);
  EXPECT_EQ(list->GetRowCount(), 1);
}

TEST_F(WorkshopWindowTest, TheShopIsAskedAgainWhenItBeginsAnew) {
  const auto shop = MakeRef(ShopRecord{.shopId = 10, .remainTime = 5'000});
  server.Reply<ShopListRequest>({.shops = {shop}});
  OpenPage(Shop);
  Settle();
  EXPECT_EQ(Label("store_time_label"), "loc_shop_reset_countdown00:00:04");
  Sort(2);
  EXPECT_EQ(Label("sort_label"), "loc_hero_equipment_type_1");
  // The shop began with 5 seconds, so nothing may be asked yet. The 3 seconds further down pass
  // its end.
  Run(2.9);
  EXPECT_EQ(server.CountSent<SingleShopRequest>(), 0);
  server.Refuse<SingleShopRequest>();
  Run(3);
  EXPECT_GE(server.CountSent<SingleShopRequest>(), 2);  // until an answer comes
  Settle();
  TapTab(Make);
  // Leaving the shop tab ends the asking, even though the shop has still not been renewed.
  const int asked = server.CountSent<SingleShopRequest>();
  Run(3);
  EXPECT_EQ(server.CountSent<SingleShopRequest>(), asked);
}

// ---- The guide ----

TEST_F(WorkshopWindowTest, TheFirstVisitIsGuided) {
  OpenPage(Make);
  Run(1);
  // Taps through the guide's dialog until it closes. The limit of ten keeps a dialog that never
  // ends from hanging the test.
  const auto listen = [this] {
    EXPECT_TRUE(IsOpen("guide_dialog"));
    for (int i = 0; i < 10 && IsOpen("guide_dialog"); ++i) {
      TapOutside();
      Run(1);
    }
  };
  listen();
  EXPECT_EQ(gPlayerData.focusNodePath, "tag_anim2/tag_btn");
  for (const int page : {Remake, Decompose}) {
    // The arrow left by the step before is closed first, then the visit to the tab has to bring up
    // a dialog of its own.
    Close("guide_arrow");
    TapTab(page);
    listen();
  }
  // All steps are through, so a second visit must open without the guide.
  EXPECT_FALSE(GetIsTriggerGuide());
  Tap("back");
  OpenPage(Make);
  Run(1);
  EXPECT_FALSE(IsOpen("guide_dialog"));
}

}  // namespace
