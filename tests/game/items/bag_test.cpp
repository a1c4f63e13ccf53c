/*
 * Drives the bag window with taps and typed counts against a scripted server, then checks the
 * labels shown, the requests sent and the player's data. Tests fill the bag with
 * UpdatePlayerItems, which replaces what was held, pick an entry by tab and position, and confirm.
 * Answers arrive during Settle, so a check placed before it sees the state in which the player
 * still waits. Effects, limits and order of the items come from the fixture's small tables, and
 * the expected figures depend on them.
 */
#include "game/items/bag.h"

#include "game/common/enums.h"
#include "game/corps/data_corps.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/heroes/windows/roster/window_402_heroes_recruit.h"
#include "game/items/item_messages.h"
#include "game/items/items.h"
#include "game/slg/data_slg.h"
#include "host/data/player.h"
#include "host/ui/text.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kNow = 1'000'000;  // seconds

class BagTest : public GameTest {
 protected:
  BagTest() {
    host::clocks.serverTime = kNow * 1000;
    // item_label puts an item on a tab and item_rank orders it there, low ranks first. The
    // speedups have button_status 0, which keeps them out of the count of new items. item_para1 is
    // the gold in packs 1 and 4, and batch_limited caps a single use.
    Config(
        "ct_item",
        "ID,item_label,item_rank,button_status,item_effect,item_type,item_para1,item_para2,batch_limited,item_para4\n"
        "1,1,1,1,1,resource,100000,0,20,0\n"
        "2,1,2,1,2,resource,0,0,20,0\n"
        "3,1,3,2,11,choice_box,77,0,10,0\n"
        "4,1,4,1,1,resource,10000000,0,20,0\n"
        "10,2,5,0,0,speedup,0,0,1,0\n"
        "11,2,4,0,0,speedup,0,0,1,0\n"
        "20,4,1,1,12,random_box,77,30.0,50,0\n"
        "21,4,2,1,22,energy,10,0,50,0\n"
        "22,4,3,2,27,move,0,0,1,0\n"
        "23,4,4,2,7,recruit,0,0,1,0\n"
        "24,4,5,2,20,shard,5,10,1,0\n"
        "25,4,6,2,8,nothing,0,0,1,0\n"
        "30,4,9,2,0,gift,50,0,9,4\n"
        "150350001,4,8,2,7,recruit,0,0,1,0\n150240001,4,8,2,7,recruit,0,0,1,0");
    Config("ct_hero_equipment", "id,type,name,score_param\n501,1,rifle,1\n502,2,vest,1");
    Text("loc_item_desc_30", "{0} diamonds, {1}");
    DataPlayer.maxGold = 1'000'000;
    DataPlayer.unlockedResources = {1, 2, 3, 4};
    DataPlayer.level = 40;
    EnterScene();
  }

  void OpenEquipment() { Config("ct_function_unlock", "ID,open,unlock,unlock_para\n19,1,1,1"); }
  static Ref<ItemRecord> Item(std::int64_t id, std::int64_t count, int status = 0) {
    return MakeRef(ItemRecord{id, count, status});
  }
  static Ref<CorpsItemRecord> Gift(std::int64_t id, std::int64_t endTime, std::int64_t count = 1) {
    return MakeRef(CorpsItemRecord{.id = id, .itemId = 30, .count = count, .expireTime = endTime * 1000});
  }
  static Ref<HeroEquipRecord> Piece(std::int64_t id, std::int64_t cfgId, int lvl, std::int64_t heroId = 0) {
    return MakeRef(HeroEquipRecord{.id = id, .cfgId = cfgId, .lvl = lvl, .heroId = heroId});
  }

  // Opens the bag if it isn't open, so the helpers below also work after a test has closed it.
  Ref<WindowBase> Bag() { return Window("player_bag") ? Window("player_bag") : Open("player_bag"); }
  Ref<Node> Info(const std::string& path) { return Bag()->root->At("info_anim/" + path); }
  Ref<EditBox> CountBox() {
    for (const auto& part : Bag()->root->At("info_anim")->getChildren()) {
      // front() on an empty list is undefined, so childless parts are skipped first. The box is
      // known by its type, and the result is null if no part begins with one.
      if (part->getChildren().empty()) continue;
      if (const auto box = RefCast<EditBox>(part->getChildren().front())) return box;
    }
    return {};
  }
  std::string Chosen() {
    // The first 14 characters are loc_item_name_, so what remains is the item's id. A hidden info
    // part gives a dash.
    return Bag()->root->At("info_anim")->isVisible() ? Info("name_label")->getString().substr(14) : "-";
  }
  void Choose(int tab, int entry) {
    Bag();
    if (tab > 0) Tap("tab", std::to_string(tab));
    // Entries count from 1 and stand four to a row: entry 6 is item2 in row 1, since 5 / 4 is 1
    // and 5 % 4 + 1 is 2.
    const auto row = ListIn(Bag()->root->At("slider"))->ShowRow((entry - 1) / 4);
    Tap(row->At("item" + std::to_string((entry - 1) % 4 + 1)));
  }
  std::string Tabs() {
    std::string text;
    for (int i = 1; i <= 5; ++i) {
      const auto tab = Bag()->root->At("tag_anim" + std::to_string(i));
      if (!tab->isVisible()) continue;
      text += tab->At("btn_label")->getString();
      if (tab->At("reddot")->isVisible()) text += " " + tab->At("reddot/num")->getString();
      text += tab->getSkin() == "select" ? "*|" : "|";
    }
    return text;
  }
  // The count isn't touched, so one confirm uses one of the five; tests that expect 4 to be left
  // depend on this.
  void Use(std::int64_t item, int tab, int entry, std::int64_t count = 5) {
    UpdatePlayerItems({Item(item, count)});
    Choose(tab, entry);
    Tap("confirm");
  }
};

TEST_F(BagTest, TabsShowWhatIsNewUntilThePlayerLeavesThem) {
  // Both marked resources count, which gives 2. Item 10 is marked as well, but its button_status
  // is 0 and its tab shows no dot. Leaving a tab resets its marks locally, while the server hears
  // of both visited tabs in one request after the bag has closed.
  UpdatePlayerItems({Item(1, 5, 2), Item(2, 1, 1), Item(10, 1, 1), Item(11, 1), Item(20, 1, 2)});
  EXPECT_EQ(Tabs(), "loc_bag_lable_res 2*|loc_bag_lable_speedup|loc_bag_lable_commander|loc_bag_lable_others 1|");
  Tap("tab", "2");  // its marked item can't be used here, so it isn't counted
  EXPECT_EQ(Tabs(), "loc_bag_lable_res|loc_bag_lable_speedup*|loc_bag_lable_commander|loc_bag_lable_others 1|");
  EXPECT_EQ(GetItemData(1)->status, 0);
  EXPECT_EQ(GetItemData(10)->status, 1);
  EXPECT_EQ(Chosen(), "11");  // the lower rank
  Forget();
  Tap("guanbi");
  EXPECT_EQ(GetItemData(10)->status, 0);
  Settle();
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_items_updated), 1);
  ASSERT_EQ(server.Sent<ClearItemFlagsRequest>().size(), 1u);
  EXPECT_EQ(server.Sent<ClearItemFlagsRequest>()[0].label, (std::vector{1, 2}));
  Open("player_bag");
  Tap("guanbi");
  Settle();
  EXPECT_EQ(server.Sent<ClearItemFlagsRequest>().size(), 1u);
}

TEST_F(BagTest, EquipmentHasATabOfItsOwnOnceItIsOpen) {
  UpdatePlayerEquips({Piece(1, 502, 5), Piece(2, 501, 5), Piece(3, 501, 20), Piece(4, 501, 2, 7), Piece(5, 999, 9)});
  EXPECT_EQ(Bag()->root->At("tag_anim4/btn_label")->getString(), "loc_bag_lable_others");
  OpenEquipment();
  Tap("guanbi");
  const auto bag = Bag();
  Tap("tab", "4");
  EXPECT_EQ(LabelOf(bag, "title/title_label"), "loc_function_name_hero_equipment");
  std::string order;
  const BagContents contents = PrepareBagData(Bag_Type::Equip);
  for (const BagEntry& entry : contents.entries) order += std::to_string(entry.equip->id);
  EXPECT_EQ(order, "4321");  // the worn one, then by level, then by model; what config doesn't know is left out

  // The reply is a fresh record with the requested lock, so the state shown later must come from
  // the answer and not from the record that was tapped.
  server.On<EquipLockRequest>([&](const EquipLockRequest& request) {
    const auto piece = Piece(request.equipId, 501, 2, 7);
    piece->lock = request.lock;
    return EquipReply{piece};
  });
  EXPECT_EQ(Info("lock_button")->getSkin(), "open");
  Tap("guanbi");
  Settle();
  Choose(4, 1);
  Tap("lock");
  Tap("guanbi");
  Choose(4, 1);  // before the answer, which then shows here
  Settle();
  EXPECT_EQ(Info("lock_button")->getSkin(), "lock");
  const auto attributes = ListIn(Info("slider_attribute"));
  ASSERT_EQ(attributes->GetRowCount(), 4);
  EXPECT_EQ(attributes->ShowRow(2)->At("empty_label")->getString(), "loc_guild_none");
  Tap(attributes->ShowRow(3)->At("btn2"));
  EXPECT_TRUE(IsOpen("hero_list"));
  EXPECT_FALSE(IsOpen("player_bag"));
}

TEST_F(BagTest, AnAllianceGiftCountsDownAndGoes) {
  // Item 20 has rank 1 and the gift rank 9, so the gift is entry 2. Its text shows item_para1, 50,
  // and the time left. The other gift ended at time 0, long before kNow.
  UpdatePlayerItems({Item(20, 3)}, {Gift(1, kNow + 3), Gift(2, 0)});
  Choose(4, 2);
  EXPECT_EQ(Info("desc_label")->getString(), "50 diamonds, 00:00:03");
  Run(1.1);
  EXPECT_EQ(Info("desc_label")->getString(), "50 diamonds, 00:00:02");
  Run(3);
  EXPECT_EQ(Chosen(), "20");
  EXPECT_EQ(Bag()->root->At("info_anim/desc_label")->getString(), "loc_item_desc_20");
  // A countdown still running for the gift that has gone would write over the text of item 20, so
  // the label is read again later.
  Run(3);
  EXPECT_EQ(Info("desc_label")->getString(), "loc_item_desc_20");
}

TEST_F(BagTest, HowManyCanBeUsedAtOnce) {
  // The least of stock, batch limit and room for gold decides, but the result doesn't fall below
  // 1. With 650000 of 1000000 there is room for 350000, which takes 3 packs of 100000. A full or
  // overfull store still gives 1, and so does pack 2, which has no amount to divide by. Item 3
  // stops at its batch limit of 10.
  const struct {
    std::int64_t item, owned;
    double gold;
    std::int64_t most;
  } cases[] = {{1, 10, 650'000, 3},   {1, 2, 0, 2}, {1, 30, 0, 10}, {1, 10, 1'000'000, 1},
               {1, 10, 1'200'000, 1}, {2, 5, 0, 1}, {3, 5, 0, 5},   {3, 50, 0, 10}};
  for (const auto& [item, owned, gold, most] : cases) {
    DataPlayer.gold = gold;
    UpdatePlayerItems({Item(item, owned)});
    EXPECT_EQ(GetMaxUsableNum(PrepareBagData(Bag_Type::Resources).entries.at(0)), most) << item << ", " << owned;
  }
  // 29999999 / 10000000 has to be cut to 2; rounding the quotient would allow a third pack.
  DataPlayer.gold = 1;  // a third pack would overflow, if only by this
  DataPlayer.maxGold = 30'000'000;
  UpdatePlayerItems({Item(4, 10)});
  EXPECT_EQ(GetMaxUsableNum(PrepareBagData(Bag_Type::Resources).entries.at(0)), 2);
}

TEST_F(BagTest, TheCountIsTappedOrTyped) {
  UpdatePlayerItems({Item(1, 30), Item(20, 30)});
  Choose(0, 1);
  Tap("reduce");
  EXPECT_EQ(CountBox()->getText(), "1");
  EXPECT_EQ(Info("reduce_button")->getSkin(), "reduce_grey1");
  Tap("add");
  EXPECT_EQ(CountBox()->getText(), "2");
  Tap("max");
  Tap("add");
  EXPECT_EQ(CountBox()->getText(), "10");
  EXPECT_EQ(Info("add_button")->getSkin(), "plus_grey1");
  // Typed text is cut to a whole number and held between 1 and the limit, here 10 by the room for
  // gold: 7.9 gives 7, 500 gives 10, and text without a number gives 1.
  for (const auto& [typed, shown] : {std::pair("abc", "1"), {"7.9", "7"}, {"500", "10"}, {"-3", "1"}, {"6", "6"}}) {
    Type(CountBox(), typed);
    EXPECT_EQ(CountBox()->getText(), shown) << typed;
  }
  TapOutside();
  EXPECT_TRUE(IsOpen("player_bag"));  // the touch has put the keyboard away
  Choose(4, 1);
  EXPECT_EQ(CountBox()->getText(), "1");
  Run(0.2);
  TapOutside();
  EXPECT_FALSE(IsOpen("player_bag"));
}

TEST_F(BagTest, TheChoiceStaysOnItsItem) {
  UpdatePlayerItems({Item(20, 2), Item(22, 9), Item(23, 1)});
  Choose(4, 2);
  EXPECT_EQ(Chosen(), "22");
  // Item 21 enters at rank 2 and shifts the others, so the choice has to follow the item and not
  // its position. When the chosen item goes, the entry now in its place is taken, or the last one
  // if none is left behind it: 23 after 22, then 21 after 23.
  ModifyItemNum(21, 1);  // lies before it
  EXPECT_EQ(Chosen(), "22");
  ModifyItemNum(22, -9);
  EXPECT_EQ(Chosen(), "23");
  ModifyItemNum(23, -1);
  EXPECT_EQ(Chosen(), "21");
  ModifyItemNum(20, -2);
  ModifyItemNum(21, -1);
  EXPECT_FALSE(Bag()->root->At("info_anim")->isVisible());
  EXPECT_EQ(LabelOf(Bag(), "empty_label"), "loc_bag_noting");
}

TEST_F(BagTest, AnUnknownItemDoesNotHideTheOthers) {
  UpdatePlayerItems({Item(999, 1), Item(1, 1)});
  EXPECT_EQ(ListIn(Bag()->root->At("slider"))->GetRowCount(), 1);
  EXPECT_EQ(Chosen(), "1");
}

// ---- Using ----

TEST_F(BagTest, WhatIsSentIsWhatLeavesTheBag) {
  // The answer is held back so that the stock can change while it is pending. 10 - 8 + 8 - 3
  // leaves 7: what is taken off is the 3 that was sent, not the 2 that the box shows in between.
  server.Hold<UseItemRequest>();
  server.Reply<UseItemRequest>(
      {.award = MakeRef(Award{.items = {{20, 1}}, .resources = {{TRBResourceType::GOLD, 300'000}}})});
  UpdatePlayerItems({Item(1, 10)});
  Choose(0, 1);
  for (int i = 0; i < 2; ++i) Tap("add");
  Tap("confirm");
  EXPECT_EQ(server.Sent<UseItemRequest>().at(0).useCount, 3);
  server.Release<UseItemRequest>();
  ModifyItemNum(1, -8);  // a push: the bag now offers 2
  EXPECT_EQ(CountBox()->getText(), "2");
  ModifyItemNum(1, 8);
  Settle();
  EXPECT_EQ(GetItemNum(1), 7);
  EXPECT_EQ(DataPlayer.gold, 300'000);
  EXPECT_EQ(GetItemNum(20), 1);
  EXPECT_FALSE(IsOpen("custom_reward"));  // only boxes show what was in them
}

TEST_F(BagTest, ARefusedUseCostsNothing) {
  server.Refuse<UseItemRequest>();
  Use(1, 0, 1);
  Settle();
  EXPECT_EQ(GetItemNum(1), 5);
}

TEST_F(BagTest, ResourcesThatDoNotFitAreAskedAbout) {
  // One pack would bring 940000 to 1040000, which is 40000 over the cap. Nothing may be sent while
  // the question is open. The dialog is opened a second time because its text is set in between.
  DataPlayer.gold = 940'000;
  server.Reply<UseItemRequest>({.award = MakeRef<Award>()});
  Use(1, 0, 1);
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  Settle();
  EXPECT_EQ(server.CountSent<UseItemRequest>(), 0);
  Text("loc_res_limited", "{0} too much");
  Window("confirm_dialog")->GoBack();
  Tap("confirm");
  EXPECT_TRUE(IsOpen("confirm_dialog"));
  EXPECT_EQ(host::PlainText(LabelOf(Window("confirm_dialog"), "replace_label")), "40000 too much");
  Window("player_bag")->GoBack();  // the answer counts without the bag, too
  Tap("confirm");
  Settle();
  EXPECT_EQ(GetItemNum(1), 4);

  DataPlayer.unlockedResources = {};
  Forget();
  Use(1, 0, 1);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_res_unlocked_tips"});
  Settle();
  EXPECT_EQ(server.CountSent<UseItemRequest>(), 0);
}

TEST_F(BagTest, AChoiceBoxGivesWhatThePlayerChooses) {
  // Item 3 has 77 in item_para1, which picks these three rows as its contents. Raising the count
  // to 2 calls for two choices. With item1 and item3 chosen, a further tap drops the older one, so
  // the request lists 3 before 2, and the stock falls from 5 to 3.
  Config("ct_reward_bag",
         "id,drop_bag_id,reward_type,drop_prop_id,number,reward_num\n1,77,1,1,1,2\n2,77,1,2,1,2\n3,77,1,20,1,2");
  server.Reply<UseItemRequest>({.award = MakeRef(Award{.items = {{2, 4}}})});
  Use(3, 0, 1);
  ASSERT_TRUE(IsOpen("box_select_window"));
  Tap("jia");
  Tap("item1");
  Tap("shiyong");
  EXPECT_TRUE(IsOpen("box_select_window"));  // two have to be chosen
  Tap("item3");
  Tap("item2");  // in place of the first
  Tap("shiyong");
  EXPECT_FALSE(IsOpen("box_select_window"));
  Settle();
  const UseItemRequest sent = server.Sent<UseItemRequest>().at(0);
  EXPECT_EQ(sent.useCount, 2);
  EXPECT_EQ(sent.index, (std::vector{3, 2}));
  EXPECT_EQ(GetItemNum(3), 3);
  EXPECT_TRUE(IsOpen("custom_reward"));
}

TEST_F(BagTest, ABoxWithoutContentsOpensQuietly) {
  server.Reply<UseItemRequest>({});
  Use(20, 4, 1);
  Settle();
  EXPECT_EQ(GetItemNum(20), 4);
  EXPECT_FALSE(IsOpen("custom_reward"));
}

TEST_F(BagTest, SomeUsesHaveConditions) {
  // Each case misses one condition: level 29 is under the 30 of item 20, item 22 needs an
  // alliance, and item 24 takes 10 fragments where 9 are held. The bag stays open after such a
  // use, so it is closed before the next case.
  const struct {
    std::int64_t item;
    int level;
    const char* message;
  } cases[] = {{20, 29, "loc_rice_noodle_player_level"},
               {22, 40, "loc_slg_unlock_union"},
               {24, 40, "loc_shard_compose_item_not_enough"}};
  for (const auto& [item, level, message] : cases) {
    DataPlayer.level = level;
    Forget();
    Use(item, 4, 1, 9);
    EXPECT_EQ(Messages(), std::vector<std::string>{message});
    Settle();
    EXPECT_EQ(server.CountSent<UseItemRequest>(), 0);
    Tap("guanbi");
  }
  Use(25, 4, 1);  // nothing happens
  Settle();
  EXPECT_EQ(server.CountSent<UseItemRequest>(), 0);
  Tap("guanbi");
  Use(24, 4, 1, 10);
  EXPECT_TRUE(IsOpen("item_use_fragment"));
}

// Stands in for the recruitment window.
class Recruitment : public WindowBase {
 public:
  void OnOpenWindow(const WindowParam& param) override { pool = ReadParam<HeroesRecruitParam>(param)->selectPoolId; }
  int pool = 0;
};

TEST_F(BagTest, ARecruitmentOrderLeadsToItsPool) {
  auto& factory = SceneManager.GetWindowFactory().callbackOnCreateWindow;
  // The old factory is copied into the lambda before the assignment. Held by reference, it would
  // be the lambda itself, which would then call itself without end for ids other than 402.
  factory = [others = factory](int id) { return id == 402 ? Ref<WindowBase>(MakeRef<Recruitment>()) : others(id); };
  // The three items share the same effect and parameters, so the pool can't be told from those:
  // the two long ids have pools of their own.
  for (const auto& [item, pool] : {std::pair(23, 1), {150240001, 2}, {150350001, 4}}) {
    Use(item, 4, 1);
    ASSERT_TRUE(IsOpen("heroes_recruit"));
    EXPECT_EQ(RefCast<Recruitment>(Window("heroes_recruit"))->pool, pool);
    Window("heroes_recruit")->GoBack();
    Tap("guanbi");
  }
}

TEST_F(BagTest, ACityMovesAndIsShown) {
  gCorpsData.corpsId = 1;
  server.Reply<UseItemRequest>({.mapPoint = TilePoint{20, 30}});
  Use(22, 4, 1);
  Settle();
  EXPECT_EQ(GetItemNum(22), 4);
  EXPECT_FALSE(IsOpen("player_bag"));
}

TEST_F(BagTest, EnergyRisesWithTheReply) {
  gSLGData.energyData = SLGEnergy{.value = 5, .maxValue = 100};
  server.Reply<UseItemRequest>({});
  UpdatePlayerItems({Item(21, 5)});
  Choose(4, 1);
  // Two taps make three uses of 10 energy each, so 5 rises to 35. The value must wait for the
  // reply, since a use can still be refused.
  for (int i = 0; i < 2; ++i) Tap("add");
  Tap("confirm");
  EXPECT_EQ(gSLGData.energyData->value, 5);
  Settle();
  EXPECT_EQ(gSLGData.energyData->value, 35);
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_slg_update_energy), 1);
}

}  // namespace
