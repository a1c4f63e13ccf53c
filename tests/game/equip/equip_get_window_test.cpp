/*
 * Checks the window that presents a piece just made or forged: its texts and skins, the marks on
 * new additions and the ways it closes. Additions joins the visible rows into one string to
 * compare. One record is shown several times with other parameters, so a change to it carries over
 * to the windows opened later.
 */
#include "game/equip/data_equip.h"
#include "game/equip/windows/window_351_equip_get.h"
#include "tests/fixture.h"

namespace {

struct EquipGetWindowTest : GameTest {
  EquipGetWindowTest() {
    Config("ct_hero_equipment", "id,name,hp_init:float,atk_init:float,atk_raise:float\n1,Knife,2,4,1");
    // Gears 1 and 15 bound the range of a made piece, 1 and 29 that of a forged one.
    Config("ct_hero_equipment_gear_addition",
           "id,quality,hp_init_addition:float,atk_init_addition:float\n1,1,0,0\n15,3,0.5,0.5\n29,6,1,1");
    Config("ct_hero_equipment_addition", "id,name,desc,level,buff_para:float\n5,Five,five,1,2.5\n6,Six,six,3,1");
    Text("loc_hero_level", "Lv. {0}");
    Text("five", "+{0}%");
    Text("loc_server_new", "New");
    Text("loc_hero_equipment_get_auto_close", "{0} s");
    EnterScene();
  }

  // The rows of the additions, without what is hidden.
  static std::string Additions(const Ref<WindowBase>& window) {
    std::string text;
    for (const char* path : {"addition_anim1", "addition_anim2", "addition_anim3"}) {
      const Ref<Node> row = window->root->At(path);
      // Without additions the first row stays visible with the skin "empty", and the others are
      // hidden.
      if (!row->isVisible()) continue;
      text += row->getSkin() == "empty"
                  ? row->At("empty_label")->getString()
                  : row->At("name_label")->getString() + ": " + row->At("desc_label")->getString();
      text += "; ";
    }
    return text;
  }
};

TEST_F(EquipGetWindowTest, ItTellsWhatIsNew) {
  const auto piece = MakeRef(
      HeroEquipRecord{.id = 1, .cfgId = 1, .lvl = 3, .hpGear = 15, .atkGear = 1, .addition = {5, 6}, .quality = 5});
  // The piece before its forging, with addition 6 alone. The forged window compares with it and
  // marks just 5 as new, while the first window gets nothing to compare with and marks both.
  const auto before = MakeRef(HeroEquipRecord{.id = 1, .addition = {6}});
  const auto made = Open(EquipGetParam{.equip = piece});
  EXPECT_EQ(LabelOf(made, "title_label"), "loc_hero_equipment_get_title");
  EXPECT_EQ(LabelOf(made, "name_label"), "{C=#ee5454}Lv. 3  Knife - loc_hero_equipment_already_awake");
  // Gear 15 gives 2 * 1.5 = 3, the upper end of the range, which starts at 2 with gear 1.
  EXPECT_EQ(LabelOf(made, "attribute_label1"),
            "loc_commander_initial_hp{N}{C=#bc8aff}+3.000%{C=#ffefda}  (+2.000%~+3.000%)  "
            "{T=rich/level_label_hero_a_09.png}");
  EXPECT_EQ(made->root->At("eff_anim")->getSkin(), "red");
  EXPECT_EQ(made->root->At("quality_anim")->getSkin(), "ss");
  // The text "five" takes buff_para 2.5 for its {0}. There is no text for "six", so the key itself
  // is shown.
  EXPECT_EQ(Additions(made), "Five  {C=#84FF00}New: +2.5%; Six  {C=#84FF00}New: six; ");

  piece->forge = true;
  const auto forged = Open(EquipGetParam{.equip = piece, .oldEquipData = before, .isForge = true});
  EXPECT_EQ(LabelOf(forged, "title_label"), "loc_hero_equipment_awake_title");
  // The forged range reaches to gear 29: 4 * 2 = 8.
  EXPECT_TRUE(LabelOf(forged, "attribute_label2").find("(+4.000%~+8.000%)") != std::string::npos);
  EXPECT_EQ(Additions(forged), "Five  {C=#84FF00}New: +2.5%; Six: six; ");
  Run(2);
  EXPECT_FALSE(IsOpen("guide_dialog"));  // the guide is for the first piece made

  piece->addition = {};
  EXPECT_EQ(Additions(Open(EquipGetParam{.equip = piece, .isForge = true})), "loc_guild_none; ");
}

TEST_F(EquipGetWindowTest, ItClosesByItself) {
  const EquipGetParam param{.equip = MakeRef(HeroEquipRecord{.cfgId = 1}), .isForge = true};
  const auto window = Open(param);
  Step();
  EXPECT_EQ(LabelOf(window, "close_label"), "15 s");
  Run(14.1);
  // A little less than 0.9 seconds is left, and the label rounds up.
  EXPECT_EQ(LabelOf(window, "close_label"), "1 s");
  Run(1);
  EXPECT_FALSE(IsOpen("equip_get"));
  for (const char* button : {"fenxiang", "back"}) {
    Open(param);
    Tap(button);
    EXPECT_FALSE(IsOpen("equip_get"));
  }
  Open(param);
  TapOutside();
  EXPECT_FALSE(IsOpen("equip_get"));
  Open("equip_get");  // without a piece there is nothing to present
  EXPECT_FALSE(IsOpen("equip_get"));
}

}  // namespace
