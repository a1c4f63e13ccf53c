/*
 * Drives the equipment development window by taps on tabs, list cells, queues and buttons, and
 * checks the labels, skins and requests that come of it. The fixture fills the config tables and
 * the city before a window opens, and its helpers turn lists and tips into short strings to
 * compare. Pieces and queues are put straight into the shared equipment data or come with the
 * answers of the server's handlers. Time is moved by hand, so a test has to run or settle before
 * it looks at what an answer or an animation changes.
 */
#include "game/common/enums.h"
#include "game/equip/data_equip.h"
#include "game/equip/equip_messages.h"
#include "game/equip/windows/develop/window_352_equip_develop.h"
#include "game/guide/guide.h"
#include "game/items/items.h"
#include "game/player/service_messages.h"
#include "host/clock.h"
#include "host/data/center.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

constexpr std::int64_t kCenter = ENUM_BUILDING_MODEL_ID::BUILDING_MODEL_ID_Commander_Center;
constexpr std::int64_t kCore = 104;

// The Commander Center lets pieces grow up to level 3, by 2 experience a second. It has one queue, or two with level 5.
class DevelopWindowTest : public GameTest {
 protected:
  DevelopWindowTest() {
    Config("ct_hero_equipment",
           "id,name,icon,type,forge_addition,hp_init:float,atk_init:float,hp_raise:float,score_param\n"
           "1,Knife,knife,1,\"7,1\",2,4,1,1\n2,Helmet,helmet,2,,2,4,1,1\n3,Radio,radio,3,,2,4,1,1");
    Config("ct_hero_equipment_gear_addition",
           "id,gear,quality,score,hp_init_addition:float\n1,1,1,10,0\n3,3,1,30,0.25\n5,5,2,50,0.5\n7,7,3,70,0.75\n9,9,"
           "6,90,1");
    Config("ct_hero_equipment_addition", "id,addition_bag_id,icon,name,desc,level\n70,7,a,Seventy,What it does,1");
    // The third row is the price of a forging: two of item 104.
    Config("ct_hero_equipment_config", "id,para\n1,6\n2,2\n3,\"104,2\"\n4,\"0,9,1|10,13,2|14,99,3\"\n6,5");
    // The column is chosen by the sum of a piece's gears, so 5 + 1 reads gear_weight_6. The third
    // row weighs 0, so a piece can gain 2 or 4 gears but not 8.
    Config("ct_hero_equipment_forge", "id,gear_add,gear_weight_6,gear_weight_10\n1,2,1,1\n2,4,1,1\n3,8,0,0");
    Config("ct_hero_equipment_level", "level,exp\n1,100\n2,200\n3,300\n4,400");
    Config("ct_country_model", "id,type,usa_data_id\n" + std::to_string(kCenter) + ",2,10401");
    // The output of 120 counts by the minute: 2 a second, or 50 after 25 seconds.
    Config("ct_new_buildings", "id,namekey,output,stay_army_lv\n10401,center,120,3\n10405,center,120,3");
    Config("ct_item", "id,item_quality,item_icon,access\n104,1,core,-1");
    Text("loc_hero_equipment_levelup_speed", "{0}/{1} +{2}");
    DataPlayer.nation = 1;
    GameScriptDataCenter.buildings = {{.id = 9, .modelId = kCenter, .level = 5}};
    EnterScene();
    RequestSetTriggerGuideValue(TRIGGER_GUIDE::First_Open_Hero_Equip_Forge, 1);  // he has seen it
    Settle();
    // Drops the request just sent, so that a test counts its own.
    Forget();
  }

  // It is static because server handlers without a capture call it too.
  static Ref<HeroEquipRecord> Piece(std::int64_t id, std::int64_t cfgId, int level, int gear = 1) {
    return MakeRef(HeroEquipRecord{.id = id, .cfgId = cfgId, .lvl = level, .hpGear = gear, .atkGear = 1});
  }
  // Starts at the current server time. The default 100 seconds bring 200 experience, just what
  // level 2 needs. Another call for the same slot replaces its piece.
  static void Queue(int slot, std::int64_t equipId, std::int64_t duration = 100) {
    UpdateOneEquipUpgradeData({slot, equipId, {host::clocks.serverTime, duration}});
  }

  Ref<Node> At(const std::string& path) const { return Window("equip_develop")->root->At(path); }
  std::string Label(const std::string& path) const { return At(path)->getString(); }
  // The pictures in a list; those that stand out in brackets.
  std::string List(const char* area) const {
    // A row of the forge list is one cell. A row of the upgrade list has four, and those without a
    // piece are hidden and left out.
    std::string text;
    const auto list = ListIn(At(area));
    const auto add = [&](const Ref<Node>& cell) {
      if (!cell->isVisible()) return;
      const std::string icon = cell->At("equip_anim/icon")->getTextureName();
      text += (text.empty() ? "" : " ") + (cell->getSkin() == "select" ? "[" + icon + "]" : icon);
    };
    for (int row = 0; row < list->GetRowCount(); ++row) {
      const Ref<Node> item = list->ShowRow(row);
      // The std::string makes this compare the text; two char pointers would compare addresses.
      if (area == std::string("slider_forge")) {
        add(item);
        continue;
      }
      for (int i = 1; i <= 4; ++i) add(item->At("prop_equip_anim" + std::to_string(i)));
    }
    return text;
  }
  // Of a cell in the first row of the upgrade list.
  Ref<Node> GetButton(int cell) const {
    return ListIn(At("slider_equip"))->ShowRow(0)->At("prop_equip_btn" + std::to_string(cell));
  }
  // On which side of its place the open tip lies.
  std::string TipSide() const {
    // An anchor of 1 puts the right edge of the board on its position, so the board extends to the
    // left.
    return Window("floating_window")->root->At("board")->getAnchorPoint().x == 1 ? "left" : "right";
  }
  // The number of an entry is one more than the type it lets through: 3 leaves type 2, the helmet.
  void Sort(int filter) {
    Tap("dropdown");
    Tap("sort", std::to_string(filter));
  }
};

// The worn knife leads in spite of its level 1, then level 3 comes before level 2. A piece in a
// queue is marked but gets no better place.
TEST_F(DevelopWindowTest, PiecesInUseComeFirstThenTheMostGrown) {
  const auto worn = Piece(1, 1, 1);
  worn->heroId = 5;
  UpdatePlayerEquips({Piece(2, 2, 2), Piece(3, 3, 3), worn});
  Queue(1, 2);
  Open(EquipDevelopParam{Equip_Develop_Page::Forge});
  EXPECT_EQ(server.CountSent<ShownUIRequest>(), 0);
  EXPECT_EQ(host::TouchPoint({300, 3}), 352);  // nothing behind it is touched
  Tap("tag", "1");
  EXPECT_EQ(List("slider_equip"), "knife radio [helmet]");
  Queue(1, 3);  // in place
  EXPECT_EQ(List("slider_equip"), "knife [radio] helmet");
  Sort(3);
  EXPECT_EQ(List("slider_equip"), "helmet");
  EXPECT_EQ(Label("sort_label"), "loc_hero_equipment_type_2");
  Tap("tag", "2");
  Tap("tag", "1");
  EXPECT_EQ(List("slider_equip"), "helmet");  // the filter stays
  Settle();
  // Opening on the forge page has sent none, and tapping the upgrade tab twice has sent one in
  // all.
  EXPECT_EQ(server.CountSent<ShownUIRequest>(), 1);
}

TEST_F(DevelopWindowTest, AQueueTellsHowFarItsPieceIs) {
  UpdatePlayerEquips({Piece(1, 1, 2), Piece(2, 2, 3)});
  Queue(1, 1);
  Queue(2, 2);
  Open("equip_develop");
  // The bar shows what is still missing: 133 wide at 0/200, 100 at 50/200 (three quarters of 133,
  // rounded) and 0 when full.
  const auto look = [this](const std::string& queue) {
    const Ref<Node> info = At(queue);
    return info->At("time_label")->getString() + " " + info->At("exp_label")->getString() + " " +
           std::to_string(std::lround(info->At("progress_bar")->getContentSize().width));
  };
  EXPECT_EQ(look("queue_anim1"), "00:01:40 0/200 +120 133");
  // At the highest level the label takes the experience of the level before, here the 200 of level
  // 2, and the speed is 0.
  EXPECT_EQ(look("queue_anim2"), "loc_hero_skin_levelup_max 200/200 +0 0");
  EXPECT_EQ(At("queue_anim3")->getSkin(), "unlocked");
  Run(25.2);
  EXPECT_EQ(look("queue_anim1"), "00:01:15 50/200 +120 100");
  Run(80);
  // About 105 seconds have passed, more than the 100 of the queue. The experience stops at 200,
  // and the piece keeps its level 2, since the window doesn't raise it by itself.
  EXPECT_EQ(look("queue_anim1"), " 200/200 +120 0");
  GameScriptDataCenter.buildings = {};  // nothing grows without the center
  Run(1);
  EXPECT_EQ(look("queue_anim1"), "loc_hero_skin_levelup_max 100/100 +0 0");
}

TEST_F(DevelopWindowTest, PiecesGoIntoQueuesAndComeOut) {
  // The answer echoes slot and piece, so the queue that fills is the one the window has asked for.
  server.On<EquipUpgradeRequest>([](const EquipUpgradeRequest& request) {
    return EquipUpgradeReply{EquipUpgradeSlotRecord{request.slot, request.equipId, {host::clocks.serverTime, 100}}};
  });
  UpdatePlayerEquips({Piece(1, 1, 2), Piece(2, 2, 3)});
  Open("equip_develop");
  for (const int cell : {1, 2}) {
    // The helmet of level 3 is in cell 1, the knife in cell 2. The tap names no queue: the window
    // puts the first into queue 1 and the second into queue 2.
    Tap(GetButton(cell));
    EXPECT_EQ(TipSide(), "left");
    Tap("btn", "2");
    Settle();
  }
  EXPECT_EQ(List("slider_equip"), "[helmet] [knife]");
  EXPECT_EQ(Label("queue_anim2/name_label"), "{C=#77da4b}Knife  loc_hero_level");
  Tap(At("queue_anim1/speed_up_btn"));  // it can't grow any further
  EXPECT_EQ(Messages(), std::vector<std::string>{"loc_hero_equipment_max_level_tips"});
  EXPECT_FALSE(IsOpen("equip_upgrade_speed"));
  Tap(At("queue_anim2/speed_up_btn"));
  EXPECT_TRUE(IsOpen("equip_upgrade_speed"));
  Close("equip_upgrade_speed");

  Tap(At("queue_anim1/delete_btn"));
  Settle();
  EXPECT_EQ(At("queue_anim1")->getSkin(), "empty");
  Tap(At("queue_anim2/prop_equip_btn"));
  EXPECT_EQ(TipSide(), "right");
  Tap("btn", "2");
  Settle();
  EXPECT_EQ(List("slider_equip"), "helmet knife");
  // Both ways out send a stop: first the button of queue 1, then the tip of queue 2, whose request
  // is at index 1.
  EXPECT_EQ(server.Sent<EquipStopRequest>().at(1).slot, 2);
}

TEST_F(DevelopWindowTest, TheGuidePointsAtAPieceThatCanGrow) {
  // Level 3 is the highest, so the helmet can grow in the first round and not in the second. There
  // the guide ends without an arrow.
  for (const bool hasOne : {true, false}) {
    SetIsTriggerGuide(true);
    SetTriggerGuideId(TRIGGER_GUIDE::First_Make_Hero_Equip);
    UpdatePlayerEquips({Piece(1, 1, 3), Piece(2, 2, hasOne ? 2 : 3)});
    Open("equip_develop");
    Run(1);
    ASSERT_TRUE(IsOpen("guide_dialog"));
    // The bound keeps the test from hanging on a dialog that doesn't close.
    for (int i = 0; i < 10 && IsOpen("guide_dialog"); ++i) {
      TapOutside();
      Run(1);
    }
    EXPECT_EQ(IsOpen("guide_arrow"), hasOne);
    EXPECT_EQ(GetIsTriggerGuide(), hasOne);
    // The knife of level 3 is sorted first, so the piece that can grow is in cell 2.
    if (hasOne) Tap(GetButton(2));  // all else is out of reach
    WindowManager.GetCurrentWindowManager().CloseAll();
  }
}

// ---- Forging ----

TEST_F(DevelopWindowTest, OnlyGoodPiecesCanBeForged) {
  const auto forged = Piece(5, 1, 3, 9);
  forged->forge = true;
  // Two of the five are listed. The radio has gear 3 of quality 1, the second helmet has gear 9,
  // above which the table has no row, and the last is forged already.
  UpdatePlayerEquips({Piece(1, 1, 2, 5), Piece(2, 2, 1, 5), Piece(3, 3, 2, 3), Piece(4, 2, 3, 9), forged});
  Open(EquipDevelopParam{Equip_Develop_Page::Forge});
  // The helmet of level 1 stands before the knife of level 2, while the upgrade list puts the
  // higher level first.
  EXPECT_EQ(List("slider_forge"), "[helmet] knife");
  Tap(ListIn(At("slider_forge"))->ShowRow(1)->At("equip_button"));
  EXPECT_EQ(List("slider_forge"), "helmet [knife]");
  // The text is set after the details were drawn, so the same row is tapped again to have them
  // made anew.
  Text("loc_hero_equipment_evolution_quality_icon", "{0} to {1}");
  Tap(ListIn(At("slider_forge"))->ShowRow(1)->At("equip_button"));
  EXPECT_EQ(Label("forge_anim/quality_label"),
            "{T=rich/level_label_hero_b_11.png} to {T=rich/level_label_hero_a_11.png}");
  std::string rows;
  for (int row = 1; row <= 4; ++row) {
    rows += Label("forge_anim/attribute_anim1/row_anim" + std::to_string(row) + "/number_label") + " ";
  }
  const std::string up = "{T=rich/arrow_upper_green2_11.png}";
  // Gear 5 gives 2 * 1.5 = 3. Two more gears give 2 * 1.75 = 3.5, and four give 2 * 2 = 4. The
  // second pair is the same at level 3, higher by two raises of 1.
  EXPECT_EQ(rows, "3.000% " + up + "3.500%~4.000% 5.000% " + up + "5.500%~6.000% ");
  EXPECT_EQ(Label("forge_anim/addition_anim1/empty_label"), "loc_guild_none");
  EXPECT_FALSE(At("forge_anim/addition_anim2")->isVisible());
  Tap("chakan", "3");
  EXPECT_TRUE(IsOpen("floating_window"));
  Close("floating_window");

  Sort(2);  // the selection lies behind the list's end
  // More cores than the price, so a lack of them can't be what keeps the request back.
  UpdatePlayerItems({MakeRef(ItemRecord{kCore, 9})});
  Tap("forge");
  Tap("chakan", "1");
  Settle();
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_EQ(server.CountSent<EquipForgeRequest>(), 0);
  Sort(4);
  EXPECT_EQ(Window("equip_develop")->root->getSkin(), "forge_empty");
}

TEST_F(DevelopWindowTest, AForgedPieceIsPresentedAndLeavesTheList) {
  server.On<EquipForgeRequest>([](const EquipForgeRequest& request) {
    const auto piece = Piece(request.equipId, 1, 2, 9);
    piece->forge = true;
    piece->addition = {70};
    return EquipReply{piece};
  });
  UpdatePlayerEquips({Piece(1, 1, 2, 5), Piece(2, 2, 2, 5)});
  UpdatePlayerItems({MakeRef(ItemRecord{kCore, 1})});
  Open(EquipDevelopParam{Equip_Develop_Page::Forge});
  EXPECT_EQ(Label("forge_anim/number_label"), "1/{C=#ff6d5a}2");
  Tap("forge");
  EXPECT_EQ(Messages(), std::vector<std::string>{"觉醒材料不足"});
  // 1 + 4 cores less the price of 2 leave the 3 expected below.
  ModifyItemNum(kCore, 4);
  Tap("forge");
  Tap("forge");  // the answer is on its way
  Step(5);
  Tap("forge");  // and now it is shown
  // The answer alone doesn't change the list: the knife stays and equip_get is closed until the
  // presentation has ended.
  EXPECT_EQ(List("slider_forge"), "[knife] helmet");
  EXPECT_FALSE(IsOpen("equip_get"));
  Run(2);
  EXPECT_EQ(List("slider_forge"), "[helmet]");
  EXPECT_EQ(LabelOf(Window("equip_get"), "addition_anim1/name_label"), "Seventy  {C=#84FF00}loc_server_new");
  EXPECT_EQ(GetItemNum(kCore), 3);
  // Of the four taps one lacked the cores and two came while the forging was under way.
  EXPECT_EQ(server.CountSent<EquipForgeRequest>(), 1);

  Close("equip_get");
  // Such an answer leaves the list as it is, and the button has to work again after it.
  server.Reply<EquipForgeRequest>({});  // without a piece
  Tap("forge");
  Run(2);
  EXPECT_EQ(List("slider_forge"), "[helmet]");
  EXPECT_FALSE(IsOpen("equip_get"));
  ModifyItemNum(kCore, 4);
  server.On<EquipForgeRequest>([](const EquipForgeRequest& request) {
    const auto piece = Piece(request.equipId, 2, 2, 9);
    piece->forge = true;
    return EquipReply{piece};
  });
  Tap("forge");
  Tap("back");
  Open(EquipDevelopParam{Equip_Develop_Page::Forge});  // before the answer
  // The new window still lists the helmet. When the answer to the request of the closed window
  // arrives, this one has to present the piece and drop it from its list.
  EXPECT_EQ(List("slider_forge"), "[helmet]");
  Tap("forge");
  Run(2);
  EXPECT_EQ(GetItemNum(kCore), 3);
  EXPECT_TRUE(IsOpen("equip_get"));
  EXPECT_EQ(Window("equip_develop")->root->getSkin(), "forge_empty");
}

}  // namespace
