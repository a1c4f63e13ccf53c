/*
 * Tests the window that spends speed-up items on a piece being upgraded: which amounts it offers,
 * when it asks before wasting experience, and how it copes with refused, lost or late answers.
 * Grow sets the slot and the piece, Own the items, and OpenIt opens the window on the slot that
 * Grow has stored, so Grow has to come first. A speed-up brings two pieces of news, the push with
 * the grown piece and the reply with the slot, and several tests deliver just one of them.
 */
#include "game/common/layout_parts.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/equip/windows/window_353_equip_upgrade_speed.h"
#include "game/items/items.h"
#include "host/clock.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kCenter = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Commander_Center;
constexpr std::int64_t kHourItem = 201, kMinuteItem = 202;

// A piece of level 1 needs 1000 experience to the cap, which is level 4. An hour gives 100, a minute 1.
class UpgradeSpeedWindowTest : public GameTest {
 protected:
  UpgradeSpeedWindowTest() {
    Config("ct_hero_equipment", "id,name,icon,type\n1,Knife,knife,1");
    // Each row holds what its level needs to reach the next: 200 + 300 + 500 = 1000 from level 1
    // to 4. The table goes on past 4, so the cap comes from the center's stay_army_lv instead.
    Config("ct_hero_equipment_level", "level,exp\n1,200\n2,300\n3,500\n4,700\n5,900");
    Config("ct_country_model", "id,type,usa_data_id\n" + std::to_string(kCenter) + ",2,10401");
    Config("ct_new_buildings", "id,namekey,output,stay_army_lv\n10401,center,100,4");
    Config("ct_item",
           "ID,item_type,item_rank,item_quality,item_para3,access\n201,equip_speedup,2,1,60,-1\n"
           "202,equip_speedup,1,1,1,-1\n203,other,0,1,60,-1");
    Text("loc_hero_equipment_exp", "{0}/{1}");
    Text("loc_hero_level", "{0}");
    DataPlayer.nation = 1;
    GameScriptDataCenter.buildings = {{.id = 9, .modelId = kCenter, .level = 1}};
    EnterScene();
    Grow(1);
  }

  static Ref<HeroEquipRecord> Piece(int level, std::int64_t exp = 0) {
    return MakeRef(HeroEquipRecord{.id = 1, .cfgId = 1, .lvl = level, .exp = exp});
  }
  static EquipUpgradeSlotRecord Slot(std::int64_t duration = 1000) {
    return {1, 1, {host::clocks.serverTime, duration}};
  }
  static void Grow(int level, std::int64_t exp = 0) {
    UpdateOneEquipUpgradeData(Slot(), true);
    UpdatePlayerEquips({Piece(level, exp)});
  }
  static void Own(std::int64_t hours, std::int64_t minutes = 0) {
    UpdatePlayerItems({MakeRef(ItemRecord{kHourItem, hours}), MakeRef(ItemRecord{kMinuteItem, minutes})});
  }

  Ref<WindowBase> OpenIt() { return Open(EquipUpgradeSpeedParam{*GetEquipUpgradeInfoByIdx(1)}); }
  Ref<Node> Row(int row) const { return ListIn(Window("equip_upgrade_speed")->root->At("slider"))->ShowRow(row); }
  // What the bubble of the first row offers.
  std::string Bulks() const {
    std::string text;
    for (const char* number : {"1", "2"}) {
      const Ref<Node> button = ButtonAt(Row(0), "btn", number);
      if (button->IsShown()) text += GetButtonLabel(button)->getString();
    }
    return text;
  }
};

TEST_F(UpgradeSpeedWindowTest, SeveralCanBeUsedAtOnceAfterTheFirst) {
  const struct {
    // An offer is limited by the items left and by the room below the cap. At level 3 with 150 of
    // 500 there is room for 350, so three of the five hours fit. With 470 there is room for 30
    // minutes out of 150. The larger offer stops at 100, and nine minutes make a single x9.
    std::int64_t hours, minutes;  // after the first was used
    int level;
    std::int64_t exp;
    const char* bulks;
  } cases[] = {
      {1, 0, 1, 0, ""},           {2, 0, 1, 0, "x2"},         {5, 0, 3, 150, "x3"},    {99, 0, 1, 0, "x10"},
      {5, 0, 3, 300, ""},         {0, 9, 1, 0, "x9"},         {0, 50, 1, 0, "x10x50"}, {0, 150, 1, 0, "x10x100"},
      {0, 150, 3, 470, "x10x30"}, {0, 2000, 1, 0, "x10x100"}, {0, 150, 4, 0, ""}};
  for (const auto& [hours, minutes, level, exp, bulks] : cases) {
    SCOPED_TRACE(std::string(bulks) + " at level " + std::to_string(level));
    const auto piece = Piece(level, exp);
    server.On<EquipSpeedUpRequest>([piece](const EquipSpeedUpRequest&) {
      server.Push(EquipGrownPush{piece, Slot()});
      return EquipUpgradeReply{Slot()};
    });
    Grow(1);
    // One more than the case names, as the first tap uses it up. The other kind stays at zero, so
    // the owned one is in the first row.
    Own(hours > 0 ? hours + 1 : 0, minutes > 0 ? minutes + 1 : 0);
    OpenIt();
    EXPECT_EQ(Bulks(), "");
    Tap(Row(0)->At("btn_button"));
    Settle();
    EXPECT_EQ(Bulks(), bulks);
    EXPECT_EQ(GetItemNum(kHourItem) + GetItemNum(kMinuteItem), hours + minutes);
    Close("equip_upgrade_speed");
  }

  // Other node names than in the default layout: the buttons must be found by their name and id,
  // not by a path. The second bulk button exists in skin1 alone, so seeing both offers also proves
  // the skin.
  Layout(R"({"confirm_window_equip_upgrade_speed_res.ani": {"nodes": {
      "use/b": {"button": "btn", "id": "0"}, "more": {"hidden": true, "skins": ["skin1", "skin2"]},
      "more/few/b": {"button": "btn", "id": "1"}, "more/many": {"in": {"more": ["skin1"]}},
      "more/many/b": {"button": "btn", "id": "2"}}}})");
  Grow(1);
  Own(0, 51);
  OpenIt();
  EXPECT_EQ(Bulks(), "");
  EXPECT_EQ(Row(0)->At("use")->getSkin(), "green0");
  Tap(Row(0)->At("use/b"));
  Settle();
  // The handler of the last case is still set and has pushed the piece to the cap, where nothing
  // is offered. Back at level 1 there is room for 1000, enough for the 50 minutes left.
  UpdateOneEquipData(Piece(1));
  EXPECT_EQ(Bulks(), "x10x50");
}

TEST_F(UpgradeSpeedWindowTest, NothingIsWastedUnasked) {
  Grow(3, 450);
  Own(3);
  OpenIt();
  Tap(Row(0)->At("btn_button"));  // 100 experience, and room for 50
  EXPECT_EQ(LabelOf(Window("confirm_dialog"), "title/title_label"), "loc_hero_equipment_exp_over_title");
  Tap("quxiao");
  Settle();
  EXPECT_EQ(server.CountSent<EquipSpeedUpRequest>(), 0);
  Tap(Row(0)->At("btn_button"));
  Tap("confirm");
  Settle();
  EXPECT_EQ(server.Sent<EquipSpeedUpRequest>().at(0).useItems, (std::map<std::int64_t, std::int64_t>{{kHourItem, 1}}));

  Tap(Row(0)->At("btn_button"));
  ASSERT_TRUE(IsOpen("confirm_dialog"));
  UpdateOneEquipData(Piece(4));  // the server has raised it to the cap
  Tap("confirm");
  Run(1);
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_equipment_max_level_tips"});
  // At the cap the label shows the last level as full, 500 of 500, and not 0 of the 700 that level
  // 4 has in the table.
  EXPECT_EQ(LabelOf(Window("equip_upgrade_speed"), "exp_label"), "500/500");
  Tap(Row(0)->At("btn_button"));
  EXPECT_EQ(Messages().size(), 2u);
  Tap(Row(1)->At("btn_button"));  // he has none of these
  EXPECT_EQ(Messages().size(), 2u);
  UpdateOneItem(MakeRef(ItemRecord{kMinuteItem, 5}));
  Tap(Row(1)->At("btn_button"));  // "way to obtain" doesn't use them: they come first now
  // Owned items stand before missing ones, and among the owned the minutes precede the hours. The
  // tap has redrawn the rows, so the row numbers now mean other items.
  EXPECT_EQ(Row(0)->At("name_label")->getString(), "loc_item_name_202");
  EXPECT_EQ(Row(0)->At("btn_button")->getSkin(), "green0");
  EXPECT_EQ(server.CountSent<EquipSpeedUpRequest>(), 1);
}

TEST_F(UpgradeSpeedWindowTest, ARefusalLeavesTheWindowAlive) {
  Own(3);
  OpenIt();
  server.Refuse<EquipSpeedUpRequest>();
  Tap(Row(0)->At("btn_button"));
  Settle();
  EXPECT_TRUE(Row(0)->At("btn_button")->isEnabled());
  for (int i = 0; i < 2; ++i) UpdateOneEquipData(Piece(2));  // the first news still counts as that of the speed-up
  EXPECT_EQ(LabelOf(Window("equip_upgrade_speed"), "name_label"), "{C=#77da4b}Knife  2");
  // The record itself has 0 experience. The label moves on with time while the upgrade runs.
  Run(1);
  EXPECT_EQ(LabelOf(Window("equip_upgrade_speed"), "exp_label"), "1/300");

  server.Lose<EquipSpeedUpRequest>();
  Tap(Row(0)->At("btn_button"));
  UpdateOneEquipData(Piece(3));  // half of the news
  Settle();
  UpdateOneEquipData(Piece(3));
  EXPECT_EQ(LabelOf(Window("equip_upgrade_speed"), "name_label"), "{C=#77da4b}Knife  3");

  server.Reply<EquipSpeedUpRequest>({});
  server.Hold<EquipSpeedUpRequest>();
  Tap(Row(0)->At("btn_button"));
  Tap("guanbi");
  UpdateOneEquipUpgradeData({.slot = 1});  // stopped meanwhile
  server.Release<EquipSpeedUpRequest>();
  Settle();
  // Three less the one that was held back: its answer counts although the window is closed and the
  // slot stopped. The refused and the lost request took nothing.
  EXPECT_EQ(GetItemNum(kHourItem), 2);
  Open(EquipUpgradeSpeedParam{Slot()});
  Own(1);
  Tap(Row(0)->At("btn_button"));
  Settle();
  EXPECT_EQ(Row(0)->At("btn_button")->getSkin(), "blue0");
  UpdatePlayerEquips({});
  gEquipData.equipsUpgradeMap.clear();
  Tap(Row(0)->At("btn_button"));
  Settle();
  // The refused, the lost, the held and the last used item make four. The tap without a piece or a
  // slot sends nothing.
  EXPECT_EQ(server.CountSent<EquipSpeedUpRequest>(), 4);
}

}  // namespace
