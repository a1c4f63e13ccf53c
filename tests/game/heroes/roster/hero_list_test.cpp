/*
 * Plays the hero list window through its buttons and checks labels, sent requests and the player's
 * goods. A test owns its heroes, opens the window, sets the server's reply before the tap that
 * asks for it, and calls Settle() before it looks at what the answer changed. The tests go from
 * the frame with its tabs to the list of all heroes, then to decomposing and composing, whose
 * fixtures add the price tables of their tab. Prices and rewards expected here are worked out from
 * those tables, so a changed row changes the numbers in the tests.
 */
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/heroes/windows/roster/compose_materials.h"
#include "tests/game/heroes/roster/hero_list_fixture.h"

namespace {

// ---- The frame ----

TEST_F(HeroListTest, OnlyOpenFunctionsHaveTabs) {
  // Exactly as many heroes of one quality as a composition takes, so the compose tab has its red
  // point until one of them is deleted below.
  for (int i = 1; i <= Compose_Material_MAX; ++i) Own({.heroId = i, .modelId = 11});
  // The third case asks for the reborn tab at level 5. It opens only at level 10, so the window
  // falls back to the list.
  const struct {
    int level, pageType;
    const char *tabs, *skin;
  } cases[] = {{1, 0, "[list]", "list"},
               {5, 0, "[list] compose! decompose", "list"},
               {5, Hero_List_Btn_Type::HeroReborn, "[list] compose! decompose", "list"},
               {12, Hero_List_Btn_Type::HeroDecompose, "list symbiosis compose! [decompose] reborn", "disintegrate"}};
  for (const auto& [level, pageType, tabs, skin] : cases) {
    DataPlayer.level = level;
    Open(HeroListParam{pageType});
    EXPECT_EQ(Tabs(), tabs);
    EXPECT_EQ(Window("hero_list")->root->getSkin(), skin);
  }
  DataPlayer.level = 5;
  Open("hero_list");
  Settle();
  DeleteOneHero(1);  // too few for a composition
  EXPECT_EQ(Tabs(), "[list] compose decompose");
  Tap("xuanze", "2");
  EXPECT_EQ(Tabs(), "list [compose] decompose");
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_trigger_event_enter_hero_compose_ui), 1);
}

TEST_F(HeroListTest, ATickWithAnIdIsNoTab) {
  std::string tabs;
  // Gives each tab's button the name "xuanze" and its number as id, for example "tag_anim2/tag"
  // with id "2".
  for (const std::string id : {"1", "2", "3", "4", "5"}) {
    tabs += ", \"tag_anim" + id + "/tag\": {\"button\": \"xuanze\", \"id\": \"" + id + "\"}";
  }
  // The tick star2 now has the same button name and id as the second tab. Were tabs found by these
  // two alone, hiding the closed tab would hide the tick as well.
  Layout(R"({"ui_hero_list.ani": {"nodes": {"star2": {"button": "xuanze", "id": "2"})" + tabs + "}}}");
  DataPlayer.level = 1;
  const auto window = Open("hero_list");
  EXPECT_TRUE(window->root->At("star2")->isVisible());
  EXPECT_FALSE(window->root->At("tag_anim2")->isVisible()) << "that function isn't open yet";
}

TEST_F(HeroListTest, RoomForMoreHeroesCostsDiamonds) {
  server.Reply<HeroBagRequest>({.capacity = 70});
  Open("hero_list");
  Settle();
  // One less than the price of 100: the confirmation leads to the offer of diamonds and no request
  // goes out. With 120 the purchase works and 20 are left.
  DataPlayer.diamond = 99;
  Tap("jia");
  Tap("confirm");
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_EQ(server.CountSent<HeroBagRequest>(), 0);
  DataPlayer.diamond = 120;
  Tap("jia");
  Tap("confirm");
  // The room grows only with the server's answer, not with the tap.
  EXPECT_EQ(Label("number_label"), "0/50");
  Settle();
  EXPECT_EQ(Label("number_label"), "0/70");
  EXPECT_EQ(DataPlayer.diamond, 20);
  // At 70 there is nothing more to buy, so a message comes in place of the question.
  Tap("jia");
  EXPECT_FALSE(IsOpen("confirm_dialog"));
  EXPECT_EQ(Messages().back(), "loc_hero_bag_max");
}

TEST_F(HeroListTest, ItWaitsUnseenBehindTheBooks) {
  const auto window = Open("hero_list");
  Settle();
  Tap("tujian");
  Settle();
  EXPECT_TRUE(IsOpen("hero_collection"));
  // The list is hidden, not closed, so the same window can come back when the books send their
  // event. The event for equipment closes it for good.
  EXPECT_FALSE(window->isVisible());
  PostEvent(EVENT_TYPE::e_event_type_return_hero_list_ui);
  EXPECT_TRUE(window->isVisible());
  PostEvent(EVENT_TYPE::e_event_type_open_equip_develop);
  EXPECT_FALSE(IsOpen("hero_list"));
}

// ---- All heroes ----

TEST_F(HeroListTest, TheListBeginsWithThoseWhoCanBeWon) {
  Own({.heroId = 1, .modelId = 11, .level = 2});
  Own({.heroId = 2, .modelId = 11, .level = 1, .isLock = true});  // the later one stands for the model
  Own({.heroId = 3, .modelId = 41});
  Own({.heroId = 4, .modelId = 51});  // may not be shown yet
  // Items 521 and 531 are the fragments of models 21 and 31. With 10 needed for each, 35 are
  // enough to win 21, while 4 are too few for 31.
  UpdatePlayerItems({MakeRef(ItemRecord{521, 35}), MakeRef(ItemRecord{531, 4})});
  Open("hero_list");
  Settle();
  // The order is: who can be won (21), who is owned (41 before 11, the higher quality first), then
  // who still lacks fragments (31 before 12). Model 11 is owned twice but has one cell.
  EXPECT_EQ(Cells("slider", "name_label", 5),
            "loc_hero_name_21 loc_hero_name_41 +0 loc_hero_name_11 +0 loc_hero_name_31 loc_hero_name_12");
  EXPECT_EQ(Cells("slider", "", 5), "shard2 ordinary ordinary shard1 shard1");
  const Ref<Node> row = ListIn(At("slider"))->ShowRow(0);
  EXPECT_EQ(row->At("card_anim1/progress_label")->getString(), "35/10");
  // The full bar is 60 wide and 35 of 10 doesn't exceed it; 4 of 10 gives 24.
  EXPECT_EQ(row->At("card_anim1/progress_bar")->getContentSize().width, 60);
  EXPECT_EQ(row->At("card_anim4/progress_bar")->getContentSize().width, 24);
  // The lock belongs to hero 2, which shows that he and not hero 1 of the higher level fills the
  // cell.
  EXPECT_TRUE(row->At("card_anim3/lock")->isVisible());

  Tap("dropdown");
  // Leaves the models whose type is 2 in ct_hero, here 31 and 12.
  Tap("sort", "3");
  EXPECT_EQ(Cells("slider", "name_label", 5), "loc_hero_name_31 loc_hero_name_12");
  EXPECT_EQ(Label("sort_label"), "loc_hero_type_def");
  // Changing the tab resets the choice, so the label is back at all heroes.
  Tap("xuanze", "3");
  EXPECT_EQ(Label("sort_label"), "loc_hero_order_all");
}

TEST_F(HeroListTest, AHeroIsWonForHisFragments) {
  UpdatePlayerItems({MakeRef(ItemRecord{521, 25})});
  Open("hero_list");
  Settle();
  TapCell("slider", 0, 5);
  Settle();
  // The price of 10 is taken from the 25 even though the answer brought no hero. The 15 left pay
  // for the second tap.
  EXPECT_EQ(GetItemNum(521), 15);
  EXPECT_FALSE(IsOpen("heroes_show"));  // the server has granted nobody
  server.Reply<HeroListRecruitRequest>({MakeRef(HeroRecord{.heroId = 21, .modelId = 21, .star = 1})});
  TapCell("slider", 0, 5);
  Settle();
  EXPECT_TRUE(IsOpen("heroes_show"));
  // "ordinary" has eight letters, so this compares just the first cell: the card of fragments has
  // become that of an owned hero.
  EXPECT_EQ(Cells("slider", "", 5).substr(0, 8), "ordinary");
}

TEST_F(HeroListTest, AJumpLeadsToTheFirstHeroAndBackToWhereItBegan) {
  Open("hero_list");
  PostEvent(EVENT_TYPE::e_event_type_jump_to_hero_detail_ui);
  EXPECT_FALSE(IsOpen("hero_detail"));  // there is nobody
  Own({.heroId = 1, .modelId = 11});
  Own({.heroId = 41, .modelId = 41});
  // The jump takes the first hero in the list's order, so 41 for his quality, although 11 was
  // owned earlier.
  const auto window = Open("hero_list");
  PostEvent(EVENT_TYPE::e_event_type_jump_to_hero_detail_ui);
  ASSERT_TRUE(IsOpen("hero_detail"));
  EXPECT_EQ(LabelOf(Window("hero_detail"), "right/name_label"), "loc_hero_name_41+0");
  EXPECT_FALSE(window->isVisible());
  Tap("back_btn");
  EXPECT_FALSE(IsOpen("hero_detail"));
  // After a jump, going back closes the list too, since the player didn't come from there. Below,
  // where a cell was tapped, going back shows the list again.
  EXPECT_FALSE(IsOpen("hero_list"));

  Open("hero_list");
  TapCell("slider", 1, 5);
  EXPECT_EQ(LabelOf(Window("hero_detail"), "right/name_label"), "loc_hero_name_11+0");
  Tap("back_btn");
  EXPECT_TRUE(Window("hero_list")->isVisible());
}

// ---- Decomposing ----

struct DecomposeTest : HeroListTest {
  // The row is chosen by the hero's stars, not by his quality: one star costs 100 gold or 7
  // diamonds and brings 2 of item 600, two stars cost 300 or 20 and bring 5.
  DecomposeTest() {
    Config("ct_hero_decompose",
           "id,cost_res,cost_diamond,diamond_times,reward\n1,\"1,100\",\"5,7\",3,\"600,2\"\n"
           "2,\"1,300\",\"5,20\",3,\"600,5\"");
  }
  void OpenTab() {
    Open(HeroListParam{Hero_List_Btn_Type::HeroDecompose});
    Settle();
  }
  std::string Rewards() const {
    std::string text;
    const auto list = ListIn(At("slider_prop"));
    for (int i = 0; i < list->GetRowCount(); ++i) {
      text += (i > 0 ? " " : "") + GetAmount(list->ShowRow(i));
    }
    return text;
  }
  // The amount's text may begin with a colour in braces. Without a brace find() gives npos, npos +
  // 1 wraps to 0, and the whole text is kept.
  static std::string GetAmount(const Ref<Node>& icon) {
    const std::string text = icon->At("amount")->getString();
    return text.substr(text.find('}') + 1);  // behind the colour
  }
  std::string Price() const { return Label("consume_btn/btn_label"); }
  std::vector<HeroDecomposeRequest> Sent() const { return server.Sent<HeroDecomposeRequest>(); }
};

TEST_F(DecomposeTest, StarsArePickedAtOnceAmongTheShownHeroes) {
  Own({.heroId = 1, .modelId = 11, .star = 2});
  Own({.heroId = 2, .modelId = 12, .star = 2});
  Own({.heroId = 3, .modelId = 21, .level = 2, .star = 1});
  // This hero is locked, the next has six stars and the last is in symbiosis. None of them may be
  // decomposed, so they are missing from the cells and from the count behind star2.
  Own({.heroId = 4, .modelId = 21, .star = 2, .isLock = true});
  Own({.heroId = 5, .modelId = 21, .star = 6});
  Own({.heroId = 6, .modelId = 21, .star = 2, .symbiosis = true});
  OpenTab();
  EXPECT_EQ(Cells("slider_disintegrate", "name_label"), "loc_hero_name_21 +0 loc_hero_name_11 +0 loc_hero_name_12 +0");
  EXPECT_EQ(Label("star2/number_label"), "X2");
  TapCell("slider_disintegrate", 0);
  EXPECT_EQ(Price(), "{T=rich/btn_consume_11_gold.png}{C=#FFFFFF}100");
  // 2 of item 600 for one star, and 1 item worth 100 for the 100 exp that level 2 took.
  EXPECT_EQ(Rewards(), "2 1");  // and what he had learned
  Tap("dropdown");
  Tap("sort", "2");  // he and the first one
  // The number still counts both heroes of two stars, but the tick takes only the one shown: 100 +
  // 300 = 400 gold. Hero 12, hidden by the sorting, must not be decomposed unseen.
  EXPECT_EQ(Label("star2/number_label"), "X2");
  Tap(At("star2"));
  EXPECT_EQ(Price(), "{T=rich/btn_consume_11_gold.png}{C=#FFFFFF}400");
  Tap(At("diamond"));
  // 7 + 20 diamonds. The reward of item 600 is 3 * (2 + 5) = 21.
  EXPECT_EQ(Price(), "{T=rich/btn_consume_11_diamond.png}{C=#FFFFFF}27");
  EXPECT_EQ(Rewards(), "21 1");  // three times the reward, and once what he had learned
  // Takes the hero of two stars out by hand. The tick is still on, so the next tap must turn it
  // off and not pick him again.
  TapCell("slider_disintegrate", 1);
  Tap(At("star2"));  // off: nobody of two stars is left
  EXPECT_EQ(Cells("slider_disintegrate", ""), "card_select card");

  server.Reply<HeroDecomposeRequest>({MakeRef(Award{.items = {{600, 6}}})});
  Tap("queren");
  // The second tap comes while the first request is under way and must not send another.
  Tap("queren");  // no overlay covers the button
  Settle();
  ASSERT_EQ(Sent().size(), 1u);
  EXPECT_EQ(Sent()[0].heroIds, std::vector<std::int64_t>{3});
  EXPECT_TRUE(Sent()[0].diamondDouble);
  // 500 less the 7 diamonds for the one hero sent.
  EXPECT_EQ(DataPlayer.diamond, 493);
  EXPECT_EQ(GetItemNum(600), 6);
  EXPECT_TRUE(IsOpen("custom_reward"));
  // Nobody is picked any more, but the choice of diamonds stays.
  EXPECT_EQ(Price(), "{T=rich/btn_consume_11_diamond.png}{C=#FFFFFF}0");
}

TEST_F(DecomposeTest, AHeroOfHighQualityIsAskedFor) {
  Own({.heroId = 1, .modelId = 11});
  Own({.heroId = 41, .modelId = 41});
  OpenTab();
  // Without a pick there is only a message, neither a question nor a request.
  Tap("queren");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_decompose_tips"});
  TapCell("slider_disintegrate", 0);
  PostEvent(EVENT_TYPE::e_event_type_update_hero_all_data);  // all are loaded anew: nobody is picked
  EXPECT_EQ(Cells("slider_disintegrate", ""), "card card");
  TapCell("slider_disintegrate", 0);
  TapCell("slider_disintegrate", 1);
  server.Refuse<HeroDecomposeRequest>();
  // The S hero among the picks brings up a question first; nothing is sent before it is confirmed.
  Tap("queren");
  EXPECT_TRUE(Sent().empty());
  Tap("confirm");
  Settle();
  // A refusal costs nothing and takes nobody. The picks stay as well, since the next try needs no
  // new taps on the cells.
  EXPECT_EQ(DataPlayer.gold, 1000);
  EXPECT_EQ(gHeroData.heroes.size(), 2u);

  // Refused, the player can try again. What the server then takes is booked, whatever window he looks at.
  server.Reply<HeroDecomposeRequest>({MakeRef(Award{.items = {{600, 4}}})});
  // Holds the answer back while the window is closed and opened again, so it reaches a window that
  // didn't send the request.
  server.Hold<HeroDecomposeRequest>();
  Tap("queren");
  Tap("confirm");
  Close("hero_list");
  Open(HeroListParam{Hero_List_Btn_Type::HeroDecompose});
  Run(1);
  EXPECT_EQ(Label("number_label"), "2/50");
  server.Release<HeroDecomposeRequest>();
  Settle();
  EXPECT_EQ(Label("number_label"), "0/50");
  EXPECT_EQ(Cells("slider_disintegrate", ""), "");
  // Two heroes of one star at 100 gold each.
  EXPECT_EQ(DataPlayer.gold, 800);
  EXPECT_EQ(GetItemNum(600), 4);
  EXPECT_TRUE(gHeroData.heroes.empty());
  Close("custom_reward");

  Own({.heroId = 41, .modelId = 41});
  OpenTab();
  TapCell("slider_disintegrate", 0);
  // 50 of the 100 gold are missing, and the player agrees to pay for these with diamonds. Then
  // comes the question about the S hero.
  DataPlayer.gold = 50;
  Tap("queren");
  Tap("zuanshi");
  DataPlayer.gold = 0;  // plundered during the question: more is missing now
  Tap("confirm");
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  // These are the refused and the accepted request from above. The agreement covered 50 missing
  // gold, not 100, so the player is asked again and nothing is sent.
  EXPECT_EQ(Sent().size(), 2u);
}

// ---- Composing ----

struct ComposeTest : HeroListTest {
  // Here the row is chosen by the quality of the materials: five C heroes cost 300 gold, five B
  // heroes 2000.
  ComposeTest() {
    Config("ct_hero_compose", "id,cost_res\n1,\"1,300\"\n2,\"1,2000\"");
    Config("ct_battle_config", "id,value\n222,100");
  }
  void OpenTab() {
    Open(HeroListParam{Hero_List_Btn_Type::HeroCompose});
    Settle();
  }
  // The ids run on from firstId: (100, 11, 6) gives 100 to 105. Ranges of two calls must not
  // overlap.
  void OwnMany(std::int64_t firstId, std::int64_t modelId, int count) {
    for (int i = 0; i < count; ++i) Own({.heroId = firstId + i, .modelId = modelId});
  }
};

TEST_F(ComposeTest, TheLowerQualityIsPickedIfThereAreEnough) {
  OwnMany(100, 11, 6);
  OwnMany(200, 21, 5);
  const HeroIds lower{100, 101, 102, 103, 104};
  // A composition takes five of one quality. With 6 and 5 the lower one is filled, a pick of the
  // higher is dropped, and a pick of the lower stays in front. With 2 and 5 only the higher is
  // enough. With 2 and 3 neither is, so the lower one gives what it has, and with 0 and 3 the
  // higher does.
  const struct {
    int lower, higher;  // heroes of these qualities
    HeroIds picks, result;
  } cases[] = {{6, 5, {200}, lower},
               {6, 5, {105}, {105, 100, 101, 102, 103}},
               {2, 5, {100}, {200, 201, 202, 203, 204}},
               {2, 3, {200}, {100, 101}},
               {0, 3, {}, {200, 201, 202}}};
  for (const auto& [low, high, picks, result] : cases) {
    // The lists are built by hand from the owned heroes, so each case sets its own numbers
    // whatever the player owns.
    ComposeHeroes materials{.quality1 = low, .quality2 = high};
    for (int i = 0; i < low; ++i) materials.heroes.push_back(GetHeroDataByHeroId(100 + i));
    for (int i = 0; i < high; ++i) materials.heroes.push_back(GetHeroDataByHeroId(200 + i));
    HeroIds chosen = picks;
    EXPECT_TRUE(AutoAddComposeHeroes(materials, chosen));
    EXPECT_EQ(chosen, result) << low << " " << high;
  }
  // Nothing to add and no room left are both refused, each with its own message; the second list
  // already holds five.
  HeroIds none, full = lower;
  EXPECT_FALSE(AutoAddComposeHeroes({}, none));
  EXPECT_FALSE(AutoAddComposeHeroes(GetComposeHeroes(), full));
  EXPECT_EQ(Messages(), (std::vector<std::string>{"loc_hero_no_material_tips", "loc_hero_compose_full_tips"}));
}

TEST_F(ComposeTest, FiveHeroesBecomeABetterOne) {
  OwnMany(100, 11, 5);
  // A hero above level 1 among the materials makes the window ask before it composes.
  GetHeroDataByHeroId(104)->level = 3;
  OpenTab();
  EXPECT_TRUE(At("add_btn_anim/reddot")->isVisible());
  Tap("tianjia");
  EXPECT_EQ(Label("compose_btn_anim/btn_label"), "{T=rich/btn_consume_11_gold.png}{C=#FFFFFF}300");
  EXPECT_EQ(At("hero_card_anim")->getSkin(), "star2");
  Tap("hecheng");
  Tap("quxiao");  // one of them has grown
  EXPECT_EQ(server.CountSent<HeroComposeRequest>(), 0);
  // The answer has two parts: the new hero and what comes back for the grown one. 2 items worth
  // 100 each match the 200 exp behind level 3.
  server.Reply<HeroComposeRequest>(
      {MakeRef(HeroRecord{.heroId = 300, .modelId = 21, .star = 2}), MakeRef(Award{.items = {{130110001, 2}}})});
  Tap("hecheng");
  Tap("confirm");
  // Neither composing again nor filling the places may do anything while the request is under way.
  Tap("hecheng");
  Tap("tianjia");
  Settle();
  EXPECT_EQ(server.Sent<HeroComposeRequest>().size(), 1u);
  EXPECT_EQ(gHeroData.heroes.size(), 1u);
  EXPECT_EQ(DataPlayer.gold, 700);
  EXPECT_EQ(GetItemNum(130110001), 2);
  EXPECT_EQ(At("small_card_anim1")->getSkin(), "unlocked");
  // The rewards come in two windows, one after the other: the returned material is shown once the
  // first one is tapped away.
  EXPECT_EQ(LabelOf(Window("custom_reward"), "name_label"), "loc_rewards_title");
  Run(3);
  TapOutside();
  Run(3);
  EXPECT_EQ(LabelOf(Window("custom_reward"), "name_label"), "loc_hero_material_return");
  TapOutside();
  EXPECT_FALSE(IsOpen("custom_reward"));
}

TEST_F(ComposeTest, DiamondsPayForMissingGold) {
  OwnMany(200, 21, 5);
  OpenTab();
  Tap("tianjia");
  Tap("hecheng");
  ASSERT_TRUE(IsOpen("resource_not_enough"));
  // 2000 gold are needed and 1000 owned. The missing 1000 cost 10 diamonds, so all gold and 10 of
  // 500 diamonds go.
  Tap("zuanshi");  // 1000 gold are missing
  Settle();
  ASSERT_EQ(server.Sent<HeroComposeRequest>().size(), 1u);
  EXPECT_TRUE(server.Sent<HeroComposeRequest>()[0].useDiamond);
  EXPECT_EQ(DataPlayer.gold, 0);
  EXPECT_EQ(DataPlayer.diamond, 490);
}

TEST_F(ComposeTest, APriceThatRisesDuringTheQuestionIsToldAnew) {
  OwnMany(200, 21, 5);
  GetHeroDataByHeroId(204)->level = 3;
  OpenTab();
  Tap("tianjia");
  Tap("hecheng");
  Tap("zuanshi");
  ASSERT_TRUE(IsOpen("confirm_dialog"));  // one of them has grown
  DataPlayer.gold = 0;                    // plundered: more is missing now
  Tap("confirm");
  // The yes was given for 1000 missing gold; now it is 2000. The player must see the new price
  // before anything is sent.
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  EXPECT_EQ(server.CountSent<HeroComposeRequest>(), 0);
  Tap("zuanshi");
  Tap("confirm");
  Settle();
  // 2000 missing gold cost 20 diamonds, twice the 10 of the first offer.
  EXPECT_EQ(DataPlayer.diamond, 480);
}

TEST_F(ComposeTest, ThePickerKeepsToOneQuality) {
  OwnMany(100, 11, 2);
  OwnMany(200, 21, 2);
  OpenTab();
  // Taps a card of the first row, counted from 1. The list is looked up at each call because the
  // picker is closed and opened again in between.
  const auto pick = [&](int index) {
    Tap(ListIn(Window("hero_compose_select_card")->root->At("slider"))
            ->ShowRow(0)
            ->At("card_anim" + std::to_string(index) + "/xuanze_button"));
  };
  Tap("cailiao", "1");
  pick(3);
  // Card 3 is of another quality than card 1, so this tap is refused and card 3 stays the only
  // pick.
  pick(1);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_compose_select_same_quality_tips"});
  // A second tap takes the pick back. With nobody picked, the quality is free again and card 1 can
  // be taken.
  pick(3);  // nobody again
  pick(1);
  EXPECT_EQ(LabelOf(Window("hero_compose_select_card"), "number_label"), "loc_hero_selected1/5");
  Tap("queren");
  EXPECT_EQ(At("small_card_anim1")->getSkin(), "ordinary");
  Tap("cailiao", "1");
  pick(2);
  // Closing drops the new pick, as only "queren" hands the picks over; the second place stays
  // empty.
  Tap("guanbi");
  EXPECT_EQ(At("small_card_anim2")->getSkin(), "unlocked");
  Tap("cailiao", "1");
  // The four heroes fill cards 1 to 4. The card behind them leads to recruiting and closes both
  // the picker and the list.
  pick(5);  // where to get more
  EXPECT_FALSE(IsOpen("hero_compose_select_card"));
  EXPECT_FALSE(IsOpen("hero_list"));
  EXPECT_TRUE(IsOpen("heroes_recruit"));
}

}  // namespace
