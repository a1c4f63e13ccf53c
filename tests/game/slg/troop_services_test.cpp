/*
 * Tests the windows around a troop: healing a hero, shields, the table of battle wounds, the
 * choice of heroes and energy. Each test fills config tables, items and heroes, opens a window,
 * taps its buttons and reads labels, global player data and the requests that reached the server.
 * Settle has to come between a tap and a check of what its reply changes. The fixtures build on
 * TroopServicesTest, which gives each test the same clock and 100 diamonds.
 */
#include "game/common/layout_parts.h"
#include "game/heroes/data_hero.h"
#include "game/items/item_messages.h"
#include "game/items/items.h"
#include "game/slg/data_slg.h"
#include "game/slg/heal_cost.h"
#include "game/slg/slg_requests.h"
#include "game/slg/windows/troops/window_1019_slg_heroheal.h"
#include "game/slg/windows/troops/window_624_slg_select_hero.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kNow = 1'000'000;  // ms

class TroopServicesTest : public GameTest {
 protected:
  TroopServicesTest() {
    host::clocks.serverTime = kNow;
    DataPlayer.diamond = 100;
    EnterScene();
  }
  static void Own(const std::map<std::int64_t, std::int64_t>& items) {
    std::vector<Ref<ItemRecord>> records;
    for (const auto& [id, count] : items) records.push_back(MakeRef(ItemRecord{id, count}));
    UpdatePlayerItems(records);
  }
  static void Add(std::int64_t id, std::int64_t modelId, int star, int level = 1) {
    UpdateOneHeroData(MakeRef(HeroRecord{.heroId = id, .modelId = modelId, .level = level, .star = star}));
  }
};

// ---- Healing a hero ----

class HeroHealTest : public TroopServicesTest {
 protected:
  HeroHealTest() {
    Config("ct_hero", "id,hero_id\n301,301");
    Config("ct_slg_config", "id,value\n304,600\n305,3600");
    Add(7, 301, 1);
  }
  // Gives a wound that heals the given number of seconds after kNow: the start is put 10 seconds
  // before that end and the duration is 10. A negative number means it has healed already. The end
  // hangs on kNow, not on the running clock, so call this before Run.
  static SLGHealEntry Wound(double seconds) {
    SLGHealEntry entry;
    entry.id = 7;
    entry.bid = 2;
    entry.startAt = kNow - 10'000 + static_cast<std::int64_t>(seconds * 1000);
    entry.duration = 10;
    return entry;
  }
  std::string PriceOn(const char* button) {
    return GetButtonLabel(ButtonAt(Window("slg_heroheal")->root, button))->getString();
  }
  Ref<WindowBase> OpenFor(std::vector<SLGHealEntry> heroes) {
    return Open(SLGHeroHealParam{.treatingHeroes = std::move(heroes), .troopId = 3});
  }
};

TEST_F(HeroHealTest, ThePriceFollowsTheTime) {
  Own({{kMedicalKit, 1}});
  const auto window = OpenFor({Wound(3600.5)});
  // A kit covers 3600 seconds and a diamond 600. For 3600.5 seconds that makes 2 kits and 7
  // diamonds, since a part counts as a whole.
  EXPECT_EQ(PriceOn("yiliaobao"), "{T=rich/btn_consume_11_medkit.png}{C=#ec5555}2");
  EXPECT_EQ(PriceOn("zuanshi"), "{T=rich/btn_consume_11_diamond.png}{C=#ffffff}7");
  // Leaves 3599.9 seconds: one kit is enough now, the one owned, so the colour turns white too.
  // The label drops the fraction and shows 00:59:59.
  Run(0.6);
  EXPECT_EQ(PriceOn("yiliaobao"), "{T=rich/btn_consume_11_medkit.png}{C=#ffffff}1");
  const auto card = window->root->At("hero_area")->getChildren().at(0);
  EXPECT_EQ(card->getSkin(), "healing");
  EXPECT_EQ(card->At("healing_label2")->getString(), "00:59:59");
  TapOutside();
  EXPECT_TRUE(IsOpen("slg_heroheal"));
}

TEST_F(HeroHealTest, OneIsHealedForDiamondsOrKits) {
  Own({{kMedicalKit, 1}});
  OpenFor({Wound(3000)});
  // A refused treatment must leave both the kit and the window, so that the player can try again.
  server.Refuse<SLGTreatmentRequest>();
  Tap("yiliaobao");
  Settle();
  EXPECT_TRUE(IsOpen("slg_heroheal"));
  EXPECT_EQ(GetItemNum(kMedicalKit), 1);
  server.Reply<SLGTreatmentRequest>({});
  Tap("yiliaobao");
  Tap("zuanshi");  // in vain: he is being healed
  Settle();
  const auto sent = server.Sent<SLGTreatmentRequest>();
  // The refused request and the granted one; the tap on diamonds sent nothing.
  ASSERT_EQ(sent.size(), 2u);
  EXPECT_EQ(std::tuple(sent[1].diamond, sent[1].troopId, sent[1].bid, sent[1].count), std::tuple(false, 3, 2, 1));
  EXPECT_EQ(GetItemNum(kMedicalKit), 0);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_slg_heal_desc_5"});
  EXPECT_FALSE(IsOpen("slg_heroheal"));

  // 3000 seconds cost 5 diamonds, one more than he has, so the tap asks him to buy some and the
  // number of requests stays at 2.
  DataPlayer.diamond = 4;
  OpenFor({Wound(3000)});
  Tap("zuanshi");
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_EQ(server.CountSent<SLGTreatmentRequest>(), 2);
}

TEST_F(HeroHealTest, TheWindowClosesWhenNobodyIsLeft) {
  OpenFor({Wound(-1)});
  EXPECT_FALSE(IsOpen("slg_heroheal"));
  OpenFor({});
  Tap("zuanshi");
  EXPECT_FALSE(IsOpen("slg_heroheal"));
  const auto window = OpenFor({Wound(1), Wound(100), Wound(3000)});  // the first one's price counts
  EXPECT_EQ(PriceOn("zuanshi"), "{T=rich/btn_consume_11_diamond.png}{C=#ffffff}1");
  Run(2);
  EXPECT_EQ(window->root->At("hero_area")->getChildren().size(), 2u);
  // 102 seconds have passed, so the second one is healed as well. The third has 2898 left, and
  // 2898 / 600 = 4.83 is rounded up to 5.
  Run(100);
  EXPECT_EQ(PriceOn("zuanshi"), "{T=rich/btn_consume_11_diamond.png}{C=#ffffff}5");
  EXPECT_EQ(server.CountSent<SLGTreatmentRequest>(), 0);
}

// ---- Shields ----

TEST_F(TroopServicesTest, AShieldIsUsedOrBought) {
  Config("ct_item", "ID,item_type,item_price,item_para3\n1,city_protect,50,7200\n2,other,1,0\n3,city_protect,80,86400");
  Text("loc_zero_buy", "Buy for {0}");
  server.Reply<UseItemRequest>({.award = MakeRef<Award>()});
  server.On<BuyItemRequest>([](const BuyItemRequest& request) {
    return ItemAwardReply{MakeRef(Award{.items = {{request.itemId, 1}}})};
  });
  Own({{1, 1}});
  const auto list = ListIn(Open("use_cover")->root->At("slider"));
  // Only the two city_protect items get a row; item 2 is of another type.
  ASSERT_EQ(list->GetRowCount(), 2);
  // Fetches the row anew at each call, so it reads the label as it is after the last reply.
  const auto label = [&](int row) { return GetButtonLabel(ButtonAt(list->ShowRow(row), "btn"))->getString(); };
  EXPECT_EQ(label(0), "loc_bag_use");
  EXPECT_EQ(label(1), "Buy for 80");
  Tap(ButtonAt(list->ShowRow(0), "btn"));
  Settle();
  EXPECT_EQ(server.Sent<UseItemRequest>().at(0).itemId, 1);
  EXPECT_EQ(label(0), "Buy for 50");
  Tap(ButtonAt(list->ShowRow(1), "btn"));
  Settle();
  EXPECT_EQ(label(1), "loc_bag_use");
  // 100 less the 80 for item 3. Buying only adds the shield to the bag; using it takes another
  // tap.
  EXPECT_EQ(DataPlayer.diamond, 20);
  EXPECT_TRUE(IsOpen("use_cover"));
}

// ---- What battles cost ----

TEST_F(TroopServicesTest, TheTableOfWoundsStandsBelowItsText) {
  // Opens the window afresh with the given text and returns the height of its first list item. An
  // open window is closed first, so that the height belongs to the new text.
  const auto heightOfText = [&](const std::string& text) {
    Text("loc_report_damge_rules_content", text);
    if (IsOpen("slg_battle_hurt")) Window("slg_battle_hurt")->GoBack();
    const auto list = ListIn(Open("slg_battle_hurt")->root->At("slider"));
    return list->callbackItemHeightForPrototype(0);
  };
  EXPECT_LT(heightOfText("Short."), heightOfText(std::string(2000, 'a')));
  EXPECT_EQ(ListIn(Window("slg_battle_hurt")->root->At("slider"))->GetRowCount(), 3);  // without any row of config
  Config("ct_slg_hurt_config", "ID,order,hero_value,soldier_value\n5,2,100,70\n6,1,12.5,0");
  heightOfText("Short.");
  const auto list = ListIn(Window("slg_battle_hurt")->root->At("slider"));
  // Three rows are there without config, and each of the two records adds one.
  ASSERT_EQ(list->GetRowCount(), 5);
  const auto row = list->ShowRow(3);
  EXPECT_EQ(row->At("name_label")->getString(), "loc_report_damge_rules_type_5");
  // The labels show what the config values leave of 100: 100 gives 0% and 70 gives 30%.
  EXPECT_EQ(row->At("number_label1")->getString(), "0%");
  EXPECT_EQ(row->At("number_label2")->getString(), "30%");
  TapOutside();
  EXPECT_TRUE(IsOpen("slg_battle_hurt"));
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("slg_battle_hurt"));
}

// ---- Choosing heroes ----

class SelectHeroTest : public TroopServicesTest {
 protected:
  SelectHeroTest() {
    Config("ct_hero", "id,hero_id,quality\n301,301,4\n302,302,5\n303,303,5\n304,304,3");
    // The cards stand as heroes 3, 4, 2, 5: quality 5 first, then 4, then 3. Hero 1 gets none, as
    // hero 2 has the same model and more stars. The numbers tapped in the tests are places in this
    // row, not hero ids.
    Add(1, 301, 4);
    Add(2, 301, 5);  // the better one of his model
    Add(3, 302, 2);
    Add(4, 303, 2);
    Add(5, 304, 1);
  }
  // Clears the last result first, so an empty chosen_ afterwards shows that no hero was handed
  // back. The callback writes into this fixture.
  Ref<WindowBase> Choose(SLGHeroPickParam param) {
    chosen_.clear();
    param.callback = [this](const std::vector<std::int64_t>& heroIds) { chosen_ = heroIds; };
    return Open(param);
  }
  std::string Num() { return LabelOf(Window("slg_team_select_hero"), "number_label"); }

  std::vector<std::int64_t> chosen_;
};

TEST_F(SelectHeroTest, TheChoiceGoesBackInTheOrderOfTheCards) {
  const auto window = Choose({.selectHeroNum = 2});
  Tap("xuanze", "3");
  Tap("xuanze", "1");
  // Both places are taken by heroes 2 and 3, so a third is refused with a message and the choice
  // stays.
  Tap("xuanze", "2");
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_slg_map_formation_desc_6"});
  EXPECT_EQ(Num(), "loc_hero_selected2/2");
  Tap("queren");
  EXPECT_EQ(chosen_, (std::vector<std::int64_t>{3, 2}));  // by quality; of his model only the one with more stars
  EXPECT_FALSE(IsOpen("slg_team_select_hero"));

  Choose({.selectHeroNum = 2});
  Tap("xuanze", "3");
  // A second tap on the same card takes the hero out again.
  Tap("xuanze", "3");
  EXPECT_EQ(Num(), "loc_hero_selected0/2");
  Tap("xuanze", "3");
  TapOutside();
  EXPECT_FALSE(IsOpen("slg_team_select_hero"));
  EXPECT_TRUE(chosen_.empty());
}

TEST_F(SelectHeroTest, AnotherLeaderTakesThePlace) {
  Choose({.isMainHero = true, .selectCards = {5}});
  EXPECT_EQ(Num(), "loc_hero_selected1/1");
  // With a single place for the leader, hero 4 replaces hero 5 instead of being refused.
  Tap("xuanze", "2");
  EXPECT_EQ(Num(), "loc_hero_selected1/1");
  Tap("queren");
  EXPECT_EQ(chosen_, std::vector<std::int64_t>{4});
}

TEST_F(SelectHeroTest, ExcludedModelsAreOfferedToThoseChosenBefore) {
  // Hero 1 stays on offer although his model is excluded and hero 2 has more stars. Id 9 belongs
  // to no hero here and is dropped, hence 1/3.
  const auto window = Choose({.selectHeroNum = 3, .excludeHeroModelIds = {301, 302, 303, 304}, .selectCards = {1, 9}});
  EXPECT_EQ(Num(), "loc_hero_selected1/3");
  Tap("queren");
  EXPECT_EQ(chosen_, std::vector<std::int64_t>{1});
  Choose({.excludeHeroModelIds = {301, 302, 303, 304}});
  EXPECT_EQ(Window("slg_team_select_hero")->root->getSkin(), "empty");
}

// ---- Energy ----

TEST_F(TroopServicesTest, TheEnergyTellsWhenItIsFull) {
  const auto window = Open("slg_power_buy");
  EXPECT_EQ(LabelOf(window, "number_label"), "0/0");
  Text("loc_slg_energy_desc_4", "Full in {0}");
  // The time to full is the wait for the next point plus 60 seconds for each further one: at 97
  // with 45 seconds to go, 45 + 2 * 60 = 165, or 00:02:45. A next point that is overdue counts as
  // 0. Above the maximum the bar stays at its full width of 232.
  const struct {
    int value;
    std::int64_t next;  // seconds
    const char* text;
    double bar;
  } cases[] = {{99, 30, "Full in 00:00:30", 99},
               {97, 45, "Full in 00:02:45", 97},
               {97, -5, "Full in 00:02:00", 97},
               {100, 30, "loc_slg_energy_desc_5", 100},
               {130, 30, "loc_slg_energy_desc_5", 100}};
  for (const auto& [value, next, text, bar] : cases) {
    host::clocks.serverTime = kNow;
    gSLGData.energyData = SLGEnergy{.value = value, .maxValue = 100, .recoverAt = kNow + next * 1000};
    Step();
    EXPECT_EQ(LabelOf(window, "desc_label"), text) << value;
    EXPECT_EQ(LabelOf(window, "number_label"), std::to_string(value) + "/100");
    EXPECT_NEAR(window->root->At("progress_bar")->getContentSize().width, 2.32 * bar, 0.01);
  }
}

TEST_F(TroopServicesTest, EnergyComesFromItemsOrDiamonds) {
  Config("ct_item", "ID,item_price,item_para1\n180150001,20,10\n180150002,200,50");
  gSLGData.energyData = SLGEnergy{.value = 5, .maxValue = 100, .recoverAt = kNow};
  server.Reply<UseItemRequest>({.award = MakeRef<Award>()});
  Own({{180150001, 2}});
  const auto window = Open("slg_power_buy");
  const auto price = [&](int slot) { return LabelOf(window, "buy_anim" + std::to_string(slot) + "/btn_label"); };
  // 200 diamonds are more than the 100 he has, hence the other colour.
  EXPECT_EQ(price(2), "{T=rich/btn_consume_11_diamond.png}{C=#FF6D5A} 200");
  Tap("buy", "1");
  Settle();
  // Item 180150001 brings 10 points, its item_para1.
  EXPECT_EQ(gSLGData.energyData->value, 15);
  EXPECT_EQ(price(1), "loc_bag_use");
  ModifyItemNum(180150001, -1);  // used elsewhere: the next tap costs diamonds, and says so
  EXPECT_EQ(price(1), "{T=rich/btn_consume_11_diamond.png}{C=#FFFFFF} 20");
  Tap("buy", "1");
  Settle();
  EXPECT_EQ(gSLGData.energyData->value, 25);
  EXPECT_EQ(DataPlayer.diamond, 80);
  EXPECT_TRUE(server.Sent<UseItemRequest>().at(1).useDiamond);
  server.Reply<UseItemRequest>({});  // without an award nothing was used
  Tap("buy", "1");
  Settle();
  EXPECT_EQ(DataPlayer.diamond, 80);
  EXPECT_EQ(gSLGData.energyData->value, 25);
}

}  // namespace
