/*
 * Checks the bar that shows the player's resources above the city and the windows. Its numbers
 * come from DataPlayer and the items, but may lag behind while a number rolls or diamonds fly. Its
 * skin, its mirroring and its place change with the windows and the guide. Windows borrow the bar:
 * opening it with a skin keeps the former one, and closing the window or posting the restore event
 * gives it back. The order in which a test opens and closes windows therefore decides what it may
 * expect.
 */
#include <algorithm>
#include <cmath>
#include <random>

#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/flip_x.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/guide/guide.h"
#include "game/heroes/recruit.h"
#include "game/hud/hud_messages.h"
#include "game/hud/windows/window_204_resources_bar.h"
#include "game/player/data_player.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "tests/fixture.h"

using namespace ENUM_RSOURCE_PROP_TYPE;
using namespace EVENT_TYPE;

namespace {

constexpr double kWidth = 50;  // of a full pipe

class ResourcesBarTest : public GameTest {
 protected:
  // The data is filled in before the scene is entered, so that the bar has its numbers from the
  // start.
  ResourcesBarTest() {
    DataPlayer.unlockedResources = {1, 2, 3, 4};
    DataPlayer.gold = 12'345;
    DataPlayer.maxGold = 50'000;
    DataPlayer.diamond = 1'234;
    EnterScene();
    bar = GetResourcesBar();
  }

  Ref<Node> At(const std::string& path) const { return bar->root->At("res_area/" + path); }
  std::string Number(const std::string& counter) const { return At(counter + "_anim/numLabel")->getString(); }
  // From the left.
  std::vector<std::string> Shown() const {
    // The map sorts the counters by their x. Two at the same place would become one entry, so an
    // overlap shows up as a missing name.
    std::map<double, std::string> shown;
    for (const char* name : {"diamond", "gold", "wood", "oil", "iron"}) {
      const Ref<Node> counter = At(std::string(name) + "_anim");
      if (counter->isVisible()) shown[counter->getPosition().x] = name;
    }
    std::vector<std::string> names;
    for (const auto& [x, name] : shown) names.push_back(name);
    return names;
  }
  // ModifyItemNum takes a difference: to own 8 while having 5, it is given 3.
  void Own(std::int64_t item, std::int64_t count) { ModifyItemNum(item, count - GetItemNum(item)); }

  Ref<ResourcesBarView> bar;
};

TEST_F(ResourcesBarTest, TheResourcesStandSideBySideFromTheRight) {
  using Names = std::vector<std::string>;
  EXPECT_EQ(Shown(), (Names{"gold", "wood", "oil", "iron", "diamond"}));
  // Without 3 the oil goes, and the counters left of it move up to close the gap. Each takes 75
  // units: the diamonds stand at -45, the iron at -120 and the wood at -195.
  DataPlayer.unlockedResources = {1, 2, 4};
  PostEvent(e_event_building_upgrade_complete);
  EXPECT_EQ(Shown(), (Names{"gold", "wood", "iron", "diamond"}));
  EXPECT_EQ(At("diamond_anim")->getPosition().x, -45);
  EXPECT_EQ(At("wood_anim")->getPosition().x, -195);
  // A number that belongs to no counter, such as 99, is passed over. The order of the list doesn't
  // matter for the places.
  bar->UpdateHudSkin({RESOURCE_PROP_TYPE_DIAMOND, RESOURCE_PROP_TYPE_GOLD, 99});
  EXPECT_EQ(Shown(), (Names{"gold", "diamond"}));
  // The plain skin drops the selection and shows all that is unlocked.
  bar->UpdateViewSkin("hud");
  EXPECT_EQ(Shown().size(), 4u);
  // Another counter is where the diamonds were, whatever is built in the meantime.
  bar->UpdateViewSkin("skin1", {"161340036"});
  PostEvent(e_event_building_upgrade_complete);
  EXPECT_EQ(Shown(), (Names{"gold", "wood", "iron"}));
  // A layout may hold them in a panel of its own.
  Layout(R"({"res_collect_icon_hud_line.ani": {"nodes": {
      "res_area/all/a/frame/b": {"button": "jinbi"}, "res_area/all/a/numLabel": {},
      "res_area/all/c/d": {"button": "zuanshi"}, "res_area/all/c/numLabel": {}}}})");
  // The layout is read when the bar is built, so the scene is entered again. The member bar still
  // refers to the former one, hence GetResourcesBar(). The number is found from the button
  // upwards: a/numLabel belongs to the button in a/frame/b.
  EnterScene();
  EXPECT_EQ(LabelOf(GetResourcesBar(), "res_area/all/a/numLabel"), "12,345");
  EXPECT_EQ(LabelOf(GetResourcesBar(), "res_area/all/c/numLabel"), "1,234");
}

TEST_F(ResourcesBarTest, AFullStoreHasAPipeOfItsOwn) {
  // The pipe grows with amount / capacity and stops at its full width, so 1200 of 1000 looks like
  // 1000. It is full from the exact capacity on, not at 999. A capacity of 0 gives an empty pipe
  // and no division, though the amount is larger.
  const struct {
    double amount, capacity, width;
    bool isFull;
  } cases[] = {
      {500, 1000, kWidth / 2, false},
      {999, 1000, kWidth * 0.999, false},
      {1000, 1000, kWidth, true},
      {1200, 1000, kWidth, true},
      {1000, 0, 0, false},
  };
  for (const auto& [amount, capacity, width, isFull] : cases) {
    DataPlayer.wood = amount;
    DataPlayer.maxWood = capacity;
    PostEvent(e_event_ctype_refresh_maincity_ui);
    // Of the two pipes exactly one is visible, and only that one has its width checked.
    EXPECT_EQ(At("wood_anim/progress_bar_full")->isVisible(), isFull) << amount;
    EXPECT_EQ(At("wood_anim/progress_bar")->isVisible(), !isFull) << amount;
    EXPECT_DOUBLE_EQ(
        At(isFull ? "wood_anim/progress_bar_full" : "wood_anim/progress_bar")->getContentSize().width, width);
  }
}

TEST_F(ResourcesBarTest, WhatArrivesRollsTheNumberUp) {
  EXPECT_EQ(Number("gold"), "12,345");
  DataPlayer.gold = 50'000;
  event_fly_resource_item_move_end arrived;
  arrived.m_resourceType = RESOURCE_PROP_TYPE_GOLD;
  PostEvent(arrived.Make());
  EXPECT_EQ(At("gold_anim")->getCurrentAnimation(), "shouji");
  Run(0.7);
  const double half = At("gold_anim/progress_bar")->getContentSize().width;
  // The roll starts at 12,345 of 50,000, a width of 12.3, and ends at 50. Bounds of 15 and 45
  // prove that it is on its way without fixing its speed.
  EXPECT_GT(half, kWidth * 0.3);
  EXPECT_LT(half, kWidth * 0.9);
  EXPECT_NE(Number("gold"), "12,345");
  // DataPlayer already holds a full store, but the pipe follows the number that is shown.
  EXPECT_FALSE(At("gold_anim/progress_bar_full")->isVisible());
  // Spending in between goes on from there; nothing of the first roll comes back.
  DataPlayer.gold = 25'000;
  PostEvent(e_event_resource_gold_reduce);
  Run(1.5);
  EXPECT_EQ(Number("gold"), "25,000");
  // Half of the 50,000 that fit. A leftover of the first roll would have pulled number and pipe
  // towards 50,000.
  EXPECT_DOUBLE_EQ(At("gold_anim/progress_bar")->getContentSize().width, kWidth / 2);
  // A refresh ends a roll at the true amount.
  DataPlayer.gold = 50'000;
  PostEvent(e_event_resource_gold_reduce);
  Run(0.3);
  PostEvent(e_event_ctype_refresh_maincity_ui);
  EXPECT_EQ(Number("gold"), "50,000");
  // Runs past the time the roll would have taken, to see that it doesn't write an older number
  // over the true one.
  Run(2);
  EXPECT_EQ(Number("gold"), "50,000");
  EXPECT_TRUE(At("gold_anim/progress_bar_full")->isVisible());
  // What the server knows better shows, too.
  server.player.gold = 20'000;
  // The local amount is still 50,000, so the 20,000 can only come from the server's reply.
  GameNetRequest.requestAllPlayerData();
  Run(0.1);
  EXPECT_EQ(Number("gold"), "20,000");
  arrived.m_resourceType = ResourceType::Munition;  // has no counter
  PostEvent(arrived.Make());
  // A roll that is cut short by its scene ends with it.
  PostEvent(e_event_resource_gold_reduce);
  // A weak reference doesn't keep the pipe alive. The test's own hold on the bar is dropped as
  // well, so the pipe could outlive the scene only if the unfinished roll still held it.
  const std::weak_ptr<Node> pipe = At("gold_anim/progress_bar").weak();
  bar.reset();
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  EXPECT_TRUE(pipe.expired());
}

TEST_F(ResourcesBarTest, DiamondsFlyOutOfABoxOneByOne) {
  event_world_box box;
  box.boxType = RESOURCE_PROP_TYPE_GOLD;
  box.resouceNum = 3;
  box.boxPos = {100, 50};
  // The flying diamonds are appended behind the present children, so this number is also the index
  // of the first one.
  const std::size_t children = bar->root->getChildren().size();
  PostEvent(box.Make());
  // Gold from a box doesn't fly here and adds no node.
  EXPECT_EQ(bar->root->getChildren().size(), children);
  box.boxType = RESOURCE_PROP_TYPE_DIAMOND;
  PostEvent(box.Make());
  EXPECT_EQ(QWEnergyManager.highUsages["ui"], 5);
  Run(0.57);
  const auto nodes = bar->root->getChildren();
  ASSERT_EQ(nodes.size(), children + 3);
  EXPECT_TRUE(nodes[children]->isVisible());
  EXPECT_TRUE(nodes[children + 1]->isVisible());
  // They start one after another: by 0.57 s two are out and the third still waits. Each adds 1 to
  // the number when it arrives, and its node is removed.
  EXPECT_FALSE(nodes[children + 2]->isVisible());
  EXPECT_EQ(Number("diamond"), "1,234");
  Run(0.7);
  EXPECT_EQ(Number("diamond"), "1,236");
  Run(0.1);
  EXPECT_EQ(Number("diamond"), "1,237");
  EXPECT_EQ(bar->root->getChildren().size(), children);
  PostEvent(box.Make());
  Run(0.57);
  // DataPlayer.diamond stays 1,234 in the whole test; the arrivals only raise the number on show.
  // A refresh sets that to the true amount, and those still in the air must not be added to it
  // again.
  PostEvent(e_event_type_items_updated);  // shows the full amount, with those that are under way
  Run(1);
  EXPECT_EQ(Number("diamond"), "1,234");
  box.resouceNum = 40;
  PostEvent(box.Make());
  Run(1);
  // With 40 on their way some have arrived and others have not. The roll goes to the true amount,
  // and the late ones must not disturb it.
  PostEvent(e_event_resource_diamond_reduce);  // rolls to it
  Run(3);
  EXPECT_EQ(Number("diamond"), "1,234");
  PostEvent(e_event_resource_diamond_reduce);
  box.resouceNum = 3;
  // This box comes after the roll has begun, so its three are not part of the roll's goal and go
  // on top: 1,234 + 3.
  PostEvent(box.Make());  // they arrive before the roll ends
  Run(3);
  EXPECT_EQ(Number("diamond"), "1,237");
}

TEST_F(ResourcesBarTest, EachSkinCountsWhatItsWindowNeeds) {
  Config("ct_corps_config", "id,value\n46,46");
  Config("ct_corps_war_stage", "id,cost_act\n4,0\n5,1");
  // Two skins appear twice: sss_unbox has two counters, and both warmerit_unpack skins share one.
  const struct {
    const char* skin;
    std::int64_t item;
    const char* counter;
  } items[] = {
      {"arena", Hero_Arena_ItemId, "arena_ticket"},
      {"ss_unbox", SS_Recruit_ItemId, "ss_ticket"},
      {"sss_unbox", SSS_Recruit_ItemId, "sss_ticket"},
      {"sss_unbox", 180140004, "sss_point"},
      {"recruit", 150240001, "rare_recruit"},
      {"recruit2", 150130001, "common_recruit"},
      {"rice_noodles", Rice_Noddle_ItemId, "rice_noodle"},
      {"millionaire_dice", 161340006, "dice"},
      {"warmerit_reset", 140750001, "remake"},
      {"warmerit_unpack1", 140740001, "decompose"},
      {"warmerit_unpack2", 140740001, "decompose"},
  };
  // Raised before each check, so a number left from the row before can't pass. These counters
  // print no thousands separator, unlike expedition and token below.
  std::int64_t count = 2000;
  for (const auto& [skin, item, counter] : items) {
    Own(item, ++count);
    Open(ResourceBarParam{.skinName = skin});
    EXPECT_EQ(Number(counter), std::to_string(count)) << skin;
    // The bar is already open here and has to follow the change of the item without being told.
    Own(item, ++count);
    EXPECT_EQ(Number(counter), std::to_string(count)) << skin;
    EXPECT_TRUE(At(std::string(counter) + "_anim")->isVisible()) << skin;
    EXPECT_FALSE(At("march_anim")->isVisible());
  }
  Own(180350001, 4'321);
  bar->UpdateViewSkin("expedition");
  EXPECT_EQ(Number("expedition"), "4,321");
  gPlayerData.tokenCoin = 7'000;
  bar->UpdateViewSkin("mall");
  EXPECT_EQ(Number("token"), "7,000");

  const struct {
    std::optional<std::int64_t> points;
    int stage;
    const char* text;
    bool canBuy;
  } marches[] = {{50, 5, "46/46", true}, {-3, 4, "0/46", false}, {{}, 5, "0/46", true}, {7, 9, "7/46", false}};
  // The points are kept between 0 and the limit of 46: 50 reads 46, while -3 and a missing value
  // read 0. The plus depends on the stage alone: it shows where cost_act is above 0, so not in
  // stage 4 and not in stage 9, which has no row.
  for (const auto& [points, stage, text, canBuy] : marches) {
    gCorpsBattleData.player.actValue = points;
    gCorpsBattleData.stage = stage;
    bar->UpdateViewSkin("corps");
    EXPECT_EQ(Number("march"), text);
    EXPECT_EQ(At("march_anim/plus_anim")->isVisible(), canBuy) << stage;
  }

  Own(161340036, 8);
  // The skin has more places than the two items given; the one left over must be hidden.
  bar->UpdateViewSkin("skin2", {"161340036", "180350001"});
  EXPECT_EQ(At("item_anim1")->getSkin(), "161340036");
  EXPECT_EQ(At("item_anim1/numLabel")->getString(), "8");
  EXPECT_EQ(At("item_anim2/numLabel")->getString(), "4321");
  EXPECT_FALSE(At("item_anim3")->isVisible());
}

// Each opening with a skin keeps the former one for later. UpdateViewSkin() changes the look
// without keeping anything, so the first restore after recruit2 leads to arena, and the next to
// hud. Further ones change nothing.
TEST_F(ResourcesBarTest, WindowsHandItBackInTurn) {
  Open(ResourceBarParam{.skinName = "arena"});
  Open(ResourceBarParam{.skinName = "mall"});
  bar->UpdateViewSkin("recruit2");  // changes the look alone
  for (const char* skin : {"arena", "hud", "hud", "hud"}) {
    PostEvent(e_event_type_res_bar_restore);
    EXPECT_EQ(bar->root->getSkin(), skin);
  }
  bar->UpdateViewSkin("mall");
  PostEvent(e_event_type_res_bar_restore);  // nothing is left to give back
  EXPECT_EQ(bar->root->getSkin(), "mall");
  Open(ResourceBarParam{.skinName = "arena"});
  // The switch of scene clears what was kept, so the restore finds nothing and arena stays.
  PostEvent(e_event_maincity_scene_switch_head);
  PostEvent(e_event_type_res_bar_restore);
  EXPECT_EQ(bar->root->getSkin(), "arena");
}

TEST_F(ResourcesBarTest, AWindowThatHasGoneLeavesItAsItWas) {
  constexpr int kPayShop = 930, kEvent = 959, kArena = 461;
  // A window is opened first, then the bar with that window's number, which ties the skin to it.
  // Closing the window then returns the bar without a restore event.
  const auto open = [&](int window, const char* skin) {
    Open(window);
    Open(ResourceBarParam{.skinName = skin, .frontWindowId = window});
  };
  const auto openShop = [&] { open(kPayShop, "mall"); };
  open(kEvent, "ss_unbox");
  open(kArena, "arena");
  openShop();
  // Closed from the top down, each window uncovers the skin of the one below it.
  for (const auto& [window, skin] : {std::pair(kPayShop, "arena"), {kArena, "ss_unbox"}, {kEvent, "hud"}}) {
    WindowManager.CloseWindow(window);
    EXPECT_EQ(bar->root->getSkin(), skin);
  }
  open(kArena, "arena");
  openShop();
  // The arena goes first, from beneath the shop. When the shop follows, the bar must not return to
  // the skin of a window that is no longer there.
  for (const int window : {kArena, kPayShop}) WindowManager.CloseWindow(window);  // as when all are closed at once
  EXPECT_EQ(bar->root->getSkin(), "hud");
  openShop();
  WindowManager.CloseWindow(kPayShop);
  EXPECT_EQ(bar->root->getSkin(), "hud");
  // Set without a window, this is the look the shop has to give back. Opening the shop twice must
  // not make its own skin the one that is kept.
  bar->UpdateViewSkin("recruit2");
  openShop();
  openShop();
  WindowManager.CloseWindow(kPayShop);
  EXPECT_EQ(bar->root->getSkin(), "recruit2");
  // This opening names no window, so it stays when the shop closes.
  Open(ResourceBarParam{.skinName = "arena"});
  openShop();
  WindowManager.CloseWindow(kPayShop);
  EXPECT_EQ(bar->root->getSkin(), "arena");
  openShop();
  Open(ResourceBarParam{.skinName = "expedition"});  // over the shop
  // The shop lies beneath the latest opening. Closing it leaves the look alone but drops the
  // shop's skin, so the later restore goes straight to arena.
  WindowManager.CloseWindow(kPayShop);
  EXPECT_EQ(bar->root->getSkin(), "expedition");
  PostEvent(e_event_type_res_bar_restore);
  EXPECT_EQ(bar->root->getSkin(), "arena");

  open(kEvent, "ss_unbox");
  Open(kPayShop);
  Open(ResourceBarParam{});  // without the shop's number
  // The last argument names the window that asks. A window that is not in front may not change the
  // bar; the same call works once the shop is closed.
  bar->UpdateViewSkin("sss_unbox", {}, kEvent);
  EXPECT_EQ(bar->root->getSkin(), "hud");  // the event lies beneath
  WindowManager.CloseWindow(kPayShop);
  bar->UpdateViewSkin("sss_unbox", {}, kEvent);
  EXPECT_EQ(bar->root->getSkin(), "sss_unbox");
  open(kArena, "arena");
  // Going back both restores the bar and closes the window. Together they may undo one opening
  // only, or the look beneath sss_unbox would appear.
  Window(kArena)->GoBack();  // hands the bar back before it closes
  EXPECT_EQ(bar->root->getSkin(), "sss_unbox");
}

// The rule behind the single cases above: the bar wears the skin of the latest opened window that
// is still open. With A, B and C opened in turn, closing B leaves C's skin and closing C then
// brings A's.
TEST_F(ResourcesBarTest, InWhateverOrderWindowsCloseTheCityHasItsOwnBarInTheEnd) {
  std::vector<std::pair<int, std::string>> windows = {
      {219, "expedition"}, {350, "hud"},      {402, "recruit2"}, {461, "arena"},
      {930, "mall"},       {959, "ss_unbox"}, {1230, "skin1"}};
  // A fixed seed, so that a failing round can be repeated.
  std::mt19937 random(5);
  for (int round = 0; round < 20; ++round) {
    std::ranges::shuffle(windows, random);
    for (const auto& [window, skin] : windows) {
      Open(window);
      Run(0.1);
      Open(ResourceBarParam{.skinName = skin, .frontWindowId = window});
    }
    // Kept in the order of opening, which erasing doesn't disturb. Its last element is therefore
    // the window whose skin must show.
    auto left = windows;
    while (!left.empty()) {
      EXPECT_EQ(bar->root->getSkin(), left.back().second) << "round " << round;
      const auto closing = left.begin() + static_cast<std::ptrdiff_t>(random() % left.size());
      WindowManager.CloseWindow(closing->first);
      left.erase(closing);
    }
    EXPECT_EQ(bar->root->getSkin(), "hud");
  }
}

// The bar is opened twice for the bag, first with mirroring forbidden, then allowed. Each closing
// of the bag takes back one opening: the first returns to the forbidden state, the second to the
// mirrored start, and the third finds nothing to undo.
TEST_F(ResourcesBarTest, ItIsMirroredAsTheWindowBelowWants) {
  Is_FlipX = true;
  const auto isMirrored = [this] { return bar->root->getScaleX() < 0; };
  Open("resources_bar");
  EXPECT_TRUE(isMirrored());
  Open("player_bag");
  Open(ResourceBarParam{.isForceNotFlipX = true, .frontWindowId = 300});
  EXPECT_FALSE(isMirrored());
  Open(ResourceBarParam{.frontWindowId = 300});
  EXPECT_TRUE(isMirrored());
  EXPECT_LT(At("gold_anim")->getScaleX(), 0);  // digits read normally
  Close("player_bag");                         // takes its latest opening along, and that alone
  EXPECT_FALSE(isMirrored());
  Open("player_bag");
  Close("player_bag");
  EXPECT_TRUE(isMirrored());
  Open("player_bag");
  Close("player_bag");
  EXPECT_TRUE(isMirrored());
  // In a visited city the bar is not mirrored, although the flag is still set.
  EnterScene(SCENE_TYPE::SCENE_VISIT_CITY);
  EXPECT_GT(Open("resources_bar")->root->getScaleX(), 0);
  Is_FlipX = false;
}

TEST_F(ResourcesBarTest, TheGuideMovesItOutOfSight) {
  event_trigger_action_hide_show_main_city_ui_by_part part;
  const Ref<Node> area = bar->root->At("res_area");
  const Point home = area->getPosition();
  const auto move = [&](int id, bool hide, bool withAnim) {
    part.m_iUIPartId = id, part.m_bHide = hide, part.m_bWithAnim = withAnim;
    PostEvent(part.Make());
  };
  // Part 4 is something else; the bar must answer to part 5 alone.
  move(4, true, false);
  EXPECT_EQ(area->getPosition().y, home.y);
  move(5, true, true);
  Run(0.1);
  // About 30 of the 74 units are covered after 0.1 s. The tolerance leaves room for the length of
  // a frame.
  EXPECT_NEAR(area->getPosition().y, home.y + 30, 6);
  Run(0.3);
  EXPECT_EQ(area->getPosition().y, home.y + 74);
  move(5, false, true);
  // The hiding without animation comes while the way back has just begun. It has to stop that
  // movement, or the bar would slide home again afterwards.
  move(5, true, false);
  Run(0.5);
  EXPECT_EQ(area->getPosition().y, home.y + 74);
}

TEST_F(ResourcesBarTest, ItsButtonsSellAndExplain) {
  // Taps a button and returns the number of the first tip it raised, or 0 for none. Each tap must
  // also post the event that cancels a camera move, so this is checked for every button that goes
  // through here.
  const auto tapped = [this](const std::string& path) {
    Forget();
    GlobleFunc.gameTips.clear();
    Tap(At(path));
    EXPECT_EQ(CountPosted(e_event_corps_battle_map_cancel_camera_move), 1) << path;
    return GlobleFunc.gameTips.empty() ? 0 : GlobleFunc.gameTips.front().first;
  };
  EXPECT_EQ(tapped("gold_anim/jinbi_button"), 1013);
  EXPECT_EQ(tapped("iron_anim/gangcai_button"), 1019);
  // The tips for wood and oil are checked with this building in the city.
  GameScriptDataCenter.buildings.push_back({.id = 1, .modelId = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Shelter});
  EXPECT_EQ(tapped("wood_anim/mucai_button"), 1008);
  EXPECT_EQ(tapped("oil_anim/shiyou_button"), 1009);

  tapped("diamond_anim/plus_anim/goumai_button");
  EXPECT_TRUE(IsOpen("pay_mall"));
  Close("pay_mall");
  DataPlayer.inGuide = true;
  // In the guide the diamonds must not lead out to the shop.
  tapped("diamond_anim/zuanshi_button");
  EXPECT_FALSE(IsOpen("pay_mall"));
  DataPlayer.inGuide = false;

  bar->UpdateViewSkin("recruit");
  // Until recruit pool 2 is known there is nothing to buy: the plus is hidden and the counter's
  // own button opens nothing.
  EXPECT_FALSE(At("rare_recruit_anim/plus_anim")->isVisible());
  tapped("rare_recruit_anim/gaochou_button");
  EXPECT_FALSE(IsOpen("heroes_recruit_diamond"));
  UpdateRecruitInfo(MakeRef(RecruitPoolRecord{.id = 2}));
  // The skin is set again so that the bar takes notice of the pool.
  bar->UpdateViewSkin("recruit");
  tapped("rare_recruit_anim/plus_anim/goumai_button");
  EXPECT_TRUE(IsOpen("heroes_recruit_diamond"));
  Settle();
  Close("heroes_recruit_diamond");

  Config("ct_item", "id\n161340036");
  bar->UpdateViewSkin("skin1", {"161340036"});
  tapped("item_anim1/res_button");
  EXPECT_TRUE(IsOpen("floating_window"));
}

TEST_F(ResourcesBarTest, TheHeadquartersResourcesAreClaimedByNewClients) {
  server.On<ArmyGroupResourceRequest>([](const ArmyGroupResourceRequest&) {
    return ArmyGroupResourceReply{TRBBuilding{.id = 7, .modelId = 101, .level = 3}};
  });
  // The last version that must not ask; 1.822 is the first that does.
  DataLibrary.clientVersionNumber = {1, 821, 0};
  PostEvent(e_event_build_army_group_resource_update);
  Settle();
  EXPECT_EQ(server.CountSent<ArmyGroupResourceRequest>(), 0);
  DataLibrary.clientVersionNumber = {1, 822, 0};
  PostEvent(e_event_build_army_group_resource_update);
  Settle();
  EXPECT_EQ(server.CountSent<ArmyGroupResourceRequest>(), 1);
  EXPECT_EQ(CountPosted(e_event_army_group_change_shape_success), 1);
  // The list was empty before, so the building from the reply has been added to it and not just
  // updated.
  ASSERT_EQ(GameScriptDataCenter.buildings.size(), 1u);
  EXPECT_EQ(GameScriptDataCenter.buildings[0].level, 3);
}

// The area and the point are set beforehand and are used when the campaign map is entered. The
// counts run on over both arrivals: a 1 after the second means that the point was not opened
// again, and that the focus was posted once in all.
TEST_F(ResourcesBarTest, TheCampaignMapGoesWhereTheGuideWants) {
  Config("ct_worldmap_area", "id\n12");
  SetUnforcedGuideWorldMapAreaId(12);
  SetAutoGvePointIdId(5);
  PostEvent(e_event_worldmap_scene_switch_head);
  EXPECT_EQ(CountPosted(e_event_trigger_event_auto_open_gve_point_window), 1);
  PostEvent(e_event_worldmap_scene_switch_head);  // the point was for one arrival, the area stays
  EXPECT_EQ(CountPosted(e_event_trigger_event_auto_open_gve_point_window), 1);
  EXPECT_EQ(CountPosted(e_event_trigger_focus_world_map_history_battle), 1);
}

}  // namespace
