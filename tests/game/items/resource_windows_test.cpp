/*
 * Checks two windows: one that opens when a price can't be paid in resources, and one that offers
 * storages when there is too little room for them. The first suggests items, names other sources
 * or takes diamonds, and answers its opener through events whose ids came with the request. Its
 * scripted server grants what the used items are worth in the table, so the amounts missing change
 * as in play. The second is filled from the buildings and their level tables, and a tap in it
 * leads to the city.
 */
#include "game/common/enums.h"
#include "game/guide/guide.h"
#include "game/items/item_messages.h"
#include "game/items/items.h"
#include "game/items/resource_supply.h"
#include "game/items/windows/window_225_resource_limited.h"
#include "host/commands.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "tests/fixture.h"

namespace {

using namespace ENUM_BUILDING_MODEL_ID;

constexpr int kPaid = EVENT_TYPE::e_event_type_use_diamond_continue_hero_star,
              kCovered = EVENT_TYPE::e_event_type_use_item_continue_hero_star;

// Returns the first posted event of this type, or null. Since an earlier event hides later ones, a
// test for absence has to stand before the step that posts one.
template <class Command> const Command* FindPosted() {
  for (const Event& event : EventManager.posted) {
    if (const Command* command = event.As<Command>()) return command;
  }
  return nullptr;
}

// ---- Too little ----

class ResourceNotEnoughTest : public GameTest {
 protected:
  ResourceNotEnoughTest() {
    // Lists joined by | run in parallel: item 21 names the sources 6, 7 and 8, open from the
    // levels 1, 1 and 90, with a recommend flag for each. Item 31 has a row but gives 0 of its
    // resource.
    Config("ct_item",
           "ID,item_effect,item_para1,item_rank,access,apear_level,recommend\n"
           "11,1,1000,1,5|6,1|1,0|1\n12,1,10000,2,-1,-1,-1\n"
           "21,2,1000,2,6|7|8,1|1|90,0|0|0\n22,2,10000,1,-1,-1,-1\n31,3,0,1,-1,-1,-1");
    // At 100 for each resource, a diamond price is the missing amounts added up and divided by
    // 100.
    Config("ct_battle_config", "id,value\n222,100\n223,100\n224,100\n225,100");
    Config(
        "ct_jump",
        "id,function_id,activity_id,scene_id,ui_id,name\n5,-1,-1,2,340,mine\n6,-1,-1,2,340,shop\n7,-1,-1,2,340,mill");
    DataPlayer.maxGold = DataPlayer.maxWood = DataPlayer.maxOil = DataPlayer.maxIron = 1'000'000;
    server.On<UseItemRequest>([](const UseItemRequest& request) {
      return UseItemReply{Pack({{request.itemId, request.useCount}})};
    });
    server.On<UseItemsRequest>([](const UseItemsRequest& request) { return ItemAwardReply{Pack(request.useItems)}; });
    EnterScene();
  }

  // Grants what the items are worth by the table. Award rows number resources one below
  // item_effect, so 3 of item 21 become resource 1 with 3 * 1000.
  static Ref<Award> Pack(const std::map<std::int64_t, std::int64_t>& items) {
    const auto award = MakeRef<Award>();
    for (const auto& [item, count] : items) {
      const auto row = TD.getTable("ct_item").row(item);
      award->resources.push_back({row->int32Value("item_effect") - 1, row->intValue("item_para1") * count});
    }
    return award;
  }
  // Replaces the whole bag, so items of an earlier case don't linger.
  static void Own(const std::map<std::int64_t, std::int64_t>& items) {
    std::vector<Ref<ItemRecord>> records;
    for (const auto& [id, count] : items) records.push_back(MakeRef(ItemRecord{id, count}));
    UpdatePlayerItems(records);
  }
  // "12x1 11x3": what is suggested, in the order of the window.
  static std::string Suggested(const std::vector<ResourceShortfall>& shortfalls) {
    std::string text;
    for (const auto& item : SuggestResourceItems(shortfalls)) {
      text += (text.empty() ? "" : " ") + std::to_string(item.itemId) + "x" + std::to_string(item.costItemNum);
    }
    return text;
  }
  // A resource without a cost stays unset. The two event ids tell the opener apart how the
  // shortfall was met: kPaid for diamonds, kCovered for items.
  static event_message_box_resource_not_enough Costs(std::optional<double> gold, std::optional<double> wood = {}) {
    event_message_box_resource_not_enough costs;
    costs.costGold = gold;
    costs.costWood = wood;
    costs.eventId = kPaid;
    costs.useItemEventId = kCovered;
    return costs;
  }
  Ref<WindowBase> Ask(const event_message_box_resource_not_enough& costs) {
    return WindowManager.GetCurrentWindowManager().OpenWindow(WindowKey("resource_not_enough").id, costs);
  }
  std::string Price() {
    const std::string text = LabelOf(Window("resource_not_enough"), "zuanshi_button/btn_label");
    // Keeps what follows the last brace. Without one, npos + 1 wraps to 0 and the whole text is
    // returned.
    return text.substr(text.rfind('}') + 1);
  }
  std::string Missing(int cell) {
    return LabelOf(Window("resource_not_enough"), "res_anim/res" + std::to_string(cell) + "/number_label");
  }
};

// Item 21 gives 1000 and item 22 gives 10000. For 2500 missing, three of 21 waste less than one of
// 22, but with two of 21 held just the big one is enough. For 12000, one of 22 and two of 21 fit
// exactly. What still fits under the limit of 1000000 caps the suggestion: with 999000 held there
// is room for one of 21.
TEST_F(ResourceNotEnoughTest, TheSuggestionFitsTheShortfall) {
  const struct {
    std::map<std::int64_t, std::int64_t> owned;
    double missing, held;
    const char* suggested;
  } cases[] = {
      {{{21, 5}, {22, 1}}, 2500, 0, "21x3 22x0"},
      {{{21, 2}, {22, 1}}, 2500, 0, "22x1 21x0"},
      {{{21, 5}, {22, 3}}, 12'000, 0, "22x1 21x2"},
      {{{21, 1}, {22, 1}}, 50'000, 0, "22x1 21x1"},        // all of it, though it isn't enough
      {{{21, 5}, {22, 1}}, 2500, 999'000, "21x1 22x0"},    // no more than fits
      {{{22, 1}}, 5000, 995'000, "22x0"},                  // it would overflow
      {{{21, 5}, {22, 1}}, 2500, 1'000'000, "22x0 21x0"},  // full
      {{{21, 5}}, 0, 0, "21x0"},
  };
  for (const auto& [owned, missing, held, suggested] : cases) {
    DataPlayer.wood = held;
    Own(owned);
    // The shortfall holds the resource, the amount needed in all and the part that is missing.
    // Resources are numbered like item_effect here, so 2 is wood.
    EXPECT_EQ(Suggested({{2, held + missing, missing}}), suggested) << missing << ", " << held;
  }
  Own({{31, 5}});
  EXPECT_EQ(Suggested({{3, 10, 10}}), "31x0");  // gives nothing
}

TEST_F(ResourceNotEnoughTest, ItemsCoverTheShortfallOneAfterTheOther) {
  Own({{11, 3}, {21, 1}});
  DataPlayer.wood = 500;
  Ask(Costs(1500, 1000));
  EXPECT_EQ(Missing(1), "1500");
  EXPECT_EQ(Missing(2), "500");
  // 1500 gold and 1000 - 500 = 500 wood are missing: 15 + 5 diamonds.
  EXPECT_EQ(Price(), "20");
  const auto items = ListIn(Window("resource_not_enough")->root->At("slider_prop"));
  EXPECT_EQ(items->ShowRow(0)->At("item1/amount")->getString(), "2/3");
  // This tap uses a single item and keeps the window open. It brings 1000 gold, so 500 are missing
  // and the price falls to 5 + 5.
  Tap("item", "1");
  Settle();
  EXPECT_EQ(GetItemNum(11), 2);
  EXPECT_EQ(Missing(1), "500");
  EXPECT_EQ(Price(), "10");
  Forget();
  Tap("shiyong");
  Settle();
  // What is still missing in both resources goes out in one request. The opener is told once, and
  // gold ends at 1000 + 1000.
  EXPECT_EQ(server.Sent<UseItemsRequest>().at(0).useItems, (std::map<std::int64_t, std::int64_t>{{11, 1}, {21, 1}}));
  EXPECT_EQ(CountPosted(kCovered), 1);
  EXPECT_FALSE(IsOpen("resource_not_enough"));
  EXPECT_EQ(DataPlayer.gold, 2000);
}

TEST_F(ResourceNotEnoughTest, WithoutItemsItNamesOtherSources) {
  Own({{11, 1}});
  // One item 11 gives 1000 of the 1500 gold missing, so items alone can't cover this price.
  const auto window = Ask(Costs(1500, 100));
  EXPECT_EQ(window->root->getSkin(), "prop");
  Tap("shiyong");
  Settle();
  EXPECT_EQ(window->root->getSkin(), "jump");
  // Sources come from the table rows for the missing resources, not from the bag: 5 and 6 belong
  // to item 11, 6 and 7 to item 21, which isn't held.
  const auto sources = ListIn(window->root->At("slider_jump"));
  ASSERT_EQ(sources->GetRowCount(), 3);  // 6 once, and 8 only from level 90
  EXPECT_EQ(sources->ShowRow(1)->At("name_label")->getString(), "shop");
  // Item 11 recommends source 6 and item 21 doesn't. One flag is enough.
  EXPECT_TRUE(sources->ShowRow(1)->At("recommend")->isVisible());
  Forget();
  Tap("shiyong");
  Settle();
  EXPECT_EQ(server.CountSent<UseItemsRequest>(), 0);
  Tap(sources->ShowRow(0)->At("qianwang_button"));
  Settle();
  EXPECT_TRUE(IsOpen("skin_addition_total"));
  EXPECT_FALSE(IsOpen("resource_not_enough"));
  EXPECT_EQ(CountPosted(EVENT_TYPE::e_event_type_resource_not_enough_close), 1);
}

TEST_F(ResourceNotEnoughTest, DiamondsPayWhatIsMissing) {
  // 1500 missing gold cost 15 diamonds. One short of that, the player is asked to buy some and the
  // window stays open for another try.
  DataPlayer.diamond = 14;
  Ask(Costs(1500));
  Tap("zuanshi");
  EXPECT_EQ(DataPlayer.askedToBuyDiamond, 1);
  EXPECT_TRUE(IsOpen("resource_not_enough"));
  DataPlayer.diamond = 15;
  Tap("zuanshi");
  EXPECT_EQ(CountPosted(kPaid), 1);
  EXPECT_FALSE(IsOpen("resource_not_enough"));
  EXPECT_EQ(DataPlayer.diamond, 15);  // the opener takes them

  auto training = Costs(100);
  // This event id gets a different answer: a command that carries the building, soldier and number
  // back, so that training can go on from it.
  training.eventId = EVENT_TYPE::e_event_soldier_message_back_use_diamond_to_train;
  training.buildingId = 4;
  training.soldierID = 5;
  training.trainNum = 6;
  Ask(training);
  Tap("zuanshi");
  const auto* answer = FindPosted<event_soldier_message_back>();
  ASSERT_TRUE(answer);
  EXPECT_EQ(answer->GetOperationId(), training.eventId);
  EXPECT_EQ(answer->buildingId, 4);
  EXPECT_EQ(answer->soldierModelId, 5);
  EXPECT_EQ(answer->trainNum, 6);
}

TEST_F(ResourceNotEnoughTest, OnlyTheCloseButtonGivesUpABuilding) {
  auto building = Costs(100);
  building.cancelEventId = EVENT_TYPE::e_event_cancel_create_building;
  building.buildingId = -100'001;
  Ask(building);
  // A tap outside closes the window but leaves the building alone. This is checked before the
  // second round, whose event would otherwise be found.
  TapOutside();
  EXPECT_FALSE(IsOpen("resource_not_enough"));
  EXPECT_FALSE(FindPosted<event_cancel_create_building>());
  Ask(building);
  Tap("guanbi");
  EXPECT_FALSE(IsOpen("resource_not_enough"));
  ASSERT_TRUE(FindPosted<event_cancel_create_building>());
  EXPECT_EQ(FindPosted<event_cancel_create_building>()->m_lBuildingId, -100'001);
}

TEST_F(ResourceNotEnoughTest, AnItemUsedBeforeTheWindowClosesIsBooked) {
  Own({{11, 3}});
  Ask(Costs(900));
  Tap("item", "1");
  // The window goes before the reply is handled. The item and its 1000 gold must still be booked,
  // but kCovered stays out, although 1000 would cover the 900.
  Window("resource_not_enough")->GoBack();
  Settle();
  EXPECT_EQ(GetItemNum(11), 2);
  EXPECT_EQ(DataPlayer.gold, 1000);
  EXPECT_EQ(CountPosted(kCovered), 0);
}

// ---- Too little room ----

class ResourcesLimitedTest : public GameTest {
 protected:
  ResourcesLimitedTest() {
    DataPlayer.nation = 1;
    const std::string gold = std::to_string(BUILDING_MODEL_ID_Gold_Storage),
                      iron = std::to_string(BUILDING_MODEL_ID_Iron_Storage),
                      base = std::to_string(BUILDING_MODEL_ID_Base);
    Config("ct_country_model", "id,type,usa_data_id\n" + gold + ",2,100\n" + iron + ",2,200\n" + base + ",2,300");
    // The first row of a building is level 1, the next row level 2 and so on. unlock_level lists
    // the headquarters levels that each allow one more: at level 6, 1|3|5|9 allows three gold
    // storages and 1|9 one iron storage.
    Config("ct_new_buildings",
           "id,unlock_level,hq_level\n100,1|3|5|9,1\n101,,1\n102,,2\n103,,4\n104,,5\n105,,6\n106,,9\n"
           "200,1|9,1\n201,,1\n300,1,1");
    buildings_ = {{.id = 1, .modelId = BUILDING_MODEL_ID_Base, .level = 6}};
  }

  // Takes effect with the next call of Offered, which hands the list to the data center. Buildings
  // add up within a test.
  void Build(std::int64_t id, std::int64_t model, int level) {
    buildings_.push_back({.id = id, .modelId = model, .level = level});
  }
  // "new x, Lv.3 ...", as the window shows it.
  std::string Offered(std::vector<int> resources) {
    GameScriptDataCenter.buildings = buildings_;
    const auto list = ListIn(Open(ResourcesLimitedParam{std::move(resources)})->root->At("slider"));
    std::string text;
    for (int row = 0; row < list->GetRowCount(); ++row) {
      for (int i = 1; i <= 4; ++i) {
        const auto cell = list->ShowRow(row)->At("res_anim" + std::to_string(i));
        // A row has four cells, and those left over are hidden.
        if (!cell->isVisible()) continue;
        const bool isNew = cell->At("xinjian_button/btn_label")->getString() == "loc_base_levelup_button_new";
        text += isNew ? "new " : cell->At("lv_label")->getString() + " ";
      }
    }
    return text;
  }

  std::vector<TRBBuilding> buildings_;
};

TEST_F(ResourcesLimitedTest, StoragesThatCanBeBuiltOrUpgradedAreOffered) {
  EnterScene();
  Build(2, BUILDING_MODEL_ID_Gold_Storage, 5);
  Build(3, BUILDING_MODEL_ID_Gold_Storage, 3);
  // One of three gold storages and the one iron storage can still be built. New ones come first,
  // then upgrades from the lowest level. Level 5 may rise, as row 105 for level 6 asks for
  // headquarters 6.
  EXPECT_EQ(Offered({4, 1}), "new new Lv.3 Lv.5 ");
  // This fills the third gold slot, so no new one is offered. Level 7 is row 106, which asks for
  // headquarters 9.
  Build(4, BUILDING_MODEL_ID_Gold_Storage, 6);  // the next level needs a higher headquarters
  Build(5, BUILDING_MODEL_ID_Iron_Storage, 2);  // the highest
  EXPECT_EQ(Offered({1, 4}), "Lv.3 Lv.5 ");
  EXPECT_EQ(Offered({}), "");
  // No storage belongs to resource 7, so the list stays empty.
  EXPECT_EQ(Offered({7}), "");
}

TEST_F(ResourcesLimitedTest, ATapLeadsToTheCity) {
  EnterScene(SCENE_TYPE::SCENE_WORLD_MAP);
  Offered({4});
  Tap("xinjian");
  EXPECT_FALSE(IsOpen("resource_limited"));
  // The guide points at a building in the city, so it may not start while the world map is still
  // the current scene.
  EXPECT_FALSE(GetIsInUnforcedGuide());
  Settle();
  EXPECT_EQ(SceneManager.GetCurScene()->GetSceneType(), SCENE_TYPE::SCENE_MAIN_CITY);
  EXPECT_TRUE(GetIsInUnforcedGuide());
  EXPECT_EQ(GetUnforcedGuideBuildingModelId(), BUILDING_MODEL_ID_Iron_Storage);
}

}  // namespace
