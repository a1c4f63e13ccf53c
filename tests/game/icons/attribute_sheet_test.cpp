/*
 * Checks how the attribute panels turn config rows into labelled values. A group id leads through
 * ct_country_model to a building or army table, the level picks the row there, and that row's info
 * ids lead through ct_info to a column and a name. For an upgrade the next row supplies the gain.
 * The tests paint such data into numbered slots, a list and a column of child nodes, and tap
 * buttons to see which tip opens.
 */
#include "game/icons/attribute_sheet.h"

#include "game/common/enums.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "tests/fixture.h"

namespace {

using namespace ENUM_INFOTIP_TYPE;

constexpr int kSheet = ENUM_SHEET_ID::SHEET_ID_CT_INFO;

std::string Id(int infoId) { return std::to_string(infoId); }

class AttributeSheetTest : public GameTest {
 protected:
  AttributeSheetTest() {
    DataPlayer.SetNationType(1);
    // Type 2 leads to ct_new_buildings and type 1 to ct_new_army. The last column is the row of
    // level 1, so group 12 reads 2001 and compares it with 2002.
    Config("ct_country_model", "id,type,usa_data_id\n12,2,2001\n201,1,5001\n301,3,7001\n");
    Config(
        "ct_info",
        "id,column,name_key\n" + Id(INFOTIP_BUILD_HP) + ",hp,loc_hp\n" + Id(INFOTIP_BUILD_EXP) + ",exp,loc_exp\n" +
            Id(INFOTIP_BUILD_PROTECTED) + ",safe,loc_safe\n" + Id(INFOTIP_BULLET_TIMECONTINUE) + ",burns,loc_burns\n" +
            Id(INFOTIP_UNIT_MOVESPEED) + ",speed,loc_speed\n" + Id(INFO_BUILDING_DURING_TIME) + ",lasts,loc_lasts\n" +
            Id(INFOTIP_UNIT_TRAINTIME) + ",train,loc_train\n2028,cap,loc_cap\n");
    // Ties tip 900 to INFOTIP_BUILD_HP, the attribute whose button the tests tap.
    Config("ct_tips", "id,sheet_id,model_id\n900,1," + Id(INFOTIP_BUILD_HP) + "\n");
    Text("loc_second", "s");
  }

  // A building with these attributes, at two levels.
  void Building(const std::string& infoIds, const std::string& columns, const std::string& first,
                const std::string& second) {
    // Info ids are joined by | and columns by commas, and the values follow the order of the
    // columns. The second row has no info ids, so what is listed has to come from the current
    // level.
    Config("ct_new_buildings", "id,content_info,level_info," + columns + "\n2001," + infoIds + "," + infoIds + "," +
                                   first + "\n2002,,," + second + "\n");
  }
  std::string Slot(int number, const std::string& label) const {
    return parent->At("info_anim" + std::to_string(number) + "/" + label)->getString();
  }

  Ref<Node> parent = Node::create();
};

TEST_F(AttributeSheetTest, AnAttributeIsWrittenInItsOwnUnit) {
  const struct {
    int infoId;
    // Gains are cut to whole numbers: 3 - 1.5 shows as +1s, and 6 - 4.1 hours as 01:00:00. Speed
    // shows the next value, 4, instead of the difference. The 4.1 hours are 14,760 seconds, which
    // must not slip to 04:05:59 in floating point.
    const char *column, *now, *next, *value, *gain;
  } cases[] = {
      {INFOTIP_BUILD_HP, "hp", "12345.7", "23456", "12,345", "+11110"},
      {INFOTIP_BUILD_HP, "hp", "0.4", "1.4", "0", "+1"},  // a little less in floating point
      {INFOTIP_BUILD_EXP, "exp", "5", "5", "+5", ""},     // listed though it doesn't grow
      {INFOTIP_BUILD_PROTECTED, "safe", "10", "15", "10%", "+5%"},
      {INFOTIP_BULLET_TIMECONTINUE, "burns", "1.5", "3", "1.5s", "+1s"},
      {INFOTIP_UNIT_MOVESPEED, "speed", "2.5", "4", "2.5", "4"},
      {INFO_BUILDING_DURING_TIME, "lasts", "1.5", "3", "01:30:00", "01:00:00"},
      {INFO_BUILDING_DURING_TIME, "lasts", "4.1", "6", "04:06:00", "01:00:00"},
  };
  for (const auto& [infoId, column, now, next, value, gain] : cases) {
    TD.Reset(false);
    Config("ct_country_model", "id,type,usa_data_id\n12,2,2001\n");
    Config("ct_info", "id,column,name_key\n" + Id(infoId) + "," + column + ",loc_name\n");
    Building(Id(infoId), column, now, next);
    ShowInfoItems(parent, {.groupId = 12, .isUpgrade = true}, kSheet);
    EXPECT_EQ(Slot(1, "icon_name"), "loc_name");
    EXPECT_EQ(Slot(1, "number_label"), value) << column;
    EXPECT_EQ(Slot(1, "add_label"), gain) << column;
    ShowInfoItems(parent, {.groupId = 12}, kSheet);
    // Without an upgrade INFOTIP_BUILD_EXP reads +0, while the other attributes keep their value.
    EXPECT_EQ(Slot(1, "number_label"), infoId == INFOTIP_BUILD_EXP ? "+0" : value) << column;
    EXPECT_EQ(Slot(1, "add_label"), "") << column;
  }
}

TEST_F(AttributeSheetTest, AnUpgradeListsWhatGrows) {
  // The empty entry and the x are skipped. The first attribute gains only 0.9, which is cut to 0,
  // so it is left out and the other one moves up to slot 1.
  Building(Id(INFOTIP_BUILD_PROTECTED) + "||x|" + Id(INFOTIP_BUILD_HP), "safe,hp", "10,100", "10.9,200");
  ShowInfoItems(parent, {.groupId = 12, .isUpgrade = true}, kSheet);
  EXPECT_EQ(Slot(1, "icon_name"), "loc_hp");
  EXPECT_FALSE(parent->Find("info_anim2"));
  EXPECT_EQ(parent->getCurrentAnimation(), "2");  // of the attributes that the building has
  ShowInfoItems(parent, {.groupId = 12}, kSheet);
  EXPECT_EQ(Slot(1, "icon_name"), "loc_safe");
  EXPECT_EQ(Slot(2, "icon_name"), "loc_hp");
  ShowInfoItems(parent, {.groupId = 99}, kSheet);
  EXPECT_EQ(parent->getCurrentAnimation(), "0");
}

TEST_F(AttributeSheetTest, AUnitStandsOnlyBehindANumber) {
  // Training takes 20 at both levels. The gain is therefore an empty text, not a lone s.
  Config("ct_new_army", "id,level_info,train\n5001," + Id(INFOTIP_UNIT_TRAINTIME) + ",20\n5002,,20\n");
  ShowInfoItems(parent, {.groupId = 201, .isUpgrade = true}, kSheet);
  EXPECT_EQ(Slot(1, "number_label"), "20s");
  EXPECT_EQ(Slot(1, "add_label"), "");
}

TEST_F(AttributeSheetTest, TheTopLevelIsComparedWithNothing) {
  // Level 2 has no row 5003 after it, so its gain is empty. Level 1 still shows 40, though the
  // speed is the same at both levels.
  const std::string speed = Id(INFOTIP_UNIT_MOVESPEED) + ",40\n";
  Config("ct_new_army", "id,level_info,speed\n5001," + speed + "5002," + speed);
  for (const auto& [level, next] : {std::pair(1, "40"), std::pair(2, "")}) {
    ShowInfoItems(parent, {.groupId = 201, .level = level, .isUpgrade = true}, kSheet);
    EXPECT_EQ(Slot(1, "number_label"), "40");
    EXPECT_EQ(Slot(1, "add_label"), next);
  }
}

TEST_F(AttributeSheetTest, ATapExplainsTheAttribute) {
  Building(Id(INFOTIP_BUILD_HP), "hp", "100", "200");
  parent->At("info_btn1")->SetButton("queren");
  parent->At("close")->SetButton("guanbi");
  ShowInfoItems(parent, {.groupId = 12}, kSheet);
  // A button that belongs to no attribute opens no tip.
  parent->At("close")->SendButtonEvent(YXButtonEventClick);
  EXPECT_TRUE(GlobleFunc.gameTips.empty());
  parent->At("info_btn1")->SendButtonEvent(YXButtonEventClick);
  ASSERT_EQ(GlobleFunc.gameTips.size(), 1u);
  EXPECT_EQ(GlobleFunc.gameTips[0].first, 900);
  EXPECT_EQ(GlobleFunc.gameTips[0].second.lock(), parent.shared());
}

TEST_F(AttributeSheetTest, AListReplacesTheOneBefore) {
  Building(Id(INFOTIP_BUILD_HP) + "|" + Id(INFOTIP_BUILD_PROTECTED), "hp,safe", "100,5", "200,9");
  parent->setContentSize({200, 100});
  ShowInfoItems2(parent, {.groupId = 12}, kSheet);
  ShowInfoItems2(parent, {.groupId = 12, .isUpgrade = true}, kSheet);
  // The second call has to remove the first list, or the parent would hold two.
  ASSERT_EQ(parent->getChildren().size(), 1u);
  const auto list = ListIn(parent);
  ASSERT_EQ(list->GetRowCount(), 2);
  // Rows count from 0 and each has its own slot 1, so row 1 holds the second attribute, with a
  // gain of 9 - 5 = 4.
  const Ref<Node> item = list->GetItem(1);
  EXPECT_EQ(item->At("info_anim1/add_label")->getString(), "+4%");
  list->GetItem(0)->At("info_btn1")->SendButtonEvent(YXButtonEventClick);
  EXPECT_EQ(GlobleFunc.gameTips.size(), 1u);
}

TEST_F(AttributeSheetTest, AColumnStandsInTheMiddle) {
  Building(Id(INFOTIP_BUILD_HP) + "|" + Id(INFOTIP_BUILD_PROTECTED), "hp,safe", "100,5", "200,9");
  // This child was there before; the count of 2 below shows that the two attributes replace it.
  parent->addChild(Node::create());
  ShowInfoItems3(parent, {.groupId = 12}, kSheet);
  ASSERT_EQ(parent->getChildren().size(), 2u);
  const Ref<Node> first = parent->getChildren()[0], second = parent->getChildren()[1];
  // Two entries stand 16 apart around 0, hence 8 and -8.
  EXPECT_EQ(first->getPosition(), (Point{0, 8}));
  EXPECT_EQ(second->getPosition(), (Point{0, -8}));
  EXPECT_EQ(second->At("resAnim/prop1NumLabel")->getString(), "5%");
  first->At("btn")->SendButtonEvent(YXButtonEventClick);
  EXPECT_EQ(GlobleFunc.gameTips.size(), 1u);
}

}  // namespace
