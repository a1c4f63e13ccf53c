/*
 * Opens the tips and icons of chief equipment on small config tables and reads the shown labels,
 * skins and positions back as strings. The fixture builds the tables, adds the indexes by
 * position, type and level, and enters the scene; the tests then make pieces with Piece, put them
 * on with Wear and open a tip at the shared parent node. Lines turns the rows of a panel into one
 * string, so a single comparison covers names, numbers and rows left empty.
 */
#include "game/tips/chief_equip_tips.h"

#include "game/equip/data_chief_equip.h"
#include "game/icons/chief_equip_icons.h"
#include "tests/fixture.h"

namespace {

// Pieces of the qualities 1 to 6, their levels. Those at an even position give an amount, the others a percentage.
class ChiefEquipTipsTest : public GameTest {
 protected:
  ChiefEquipTipsTest() {
    std::string rows = "id,position,level,quality,tier_level,star,Tier,name,icon,gem_type,buff_type,buff_para\n";
    for (int pos = 1; pos <= 6; ++pos) {
      for (int level = 1; level <= 6; ++level) {
        // An id is the position, a 0 and the level: 105 is position 1 at level 5. Quality and buff
        // both equal the level, so a shown number tells which row was read.
        const std::string text = std::to_string(level), id = std::to_string(pos) + "0" + text;
        // Level 2 alone has a star and a tier label, which the icon test looks for.
        rows += id + "," + std::to_string(pos) + "," + text + "," + text + ",0," + (level == 2 ? "1,T2," : "0,,") +
                "name,icon" + id + ",9,\"1003," + std::to_string(pos % 2) + "\"," + text + "\n";
      }
    }
    Config("ct_chief_equip", rows);
    // In the rows of gems the types stand out of order, 9 before 8, and the two buffs of gem 11
    // are the reverse of the order in which the tip lists them. The expected texts thus also check
    // the sorting.
    Config("ct_chief_gems",
           "id,type,level,icon,buff_type,buff_para\n11,9,1,ruby,\"1010,0|1003,1\",0.5|2\n12,9,2,big_ruby,\"1010,0\",3\n"
           "21,8,1,opal,,");
    Config("ct_chief_equip_resonance",
           "quality,num,desc,buff_type,buff_para\n1,3,set,\"1003,1|1010,0\",1|2\n2,3,set,\"1003,1\",7\n1,6,set,,\n"
           "5,3,set,\"1003,1\",9\n6,3,set,\"1003,1\",10");
    TD.addSubIdIndex("ct_chief_equip", "position", "level");
    TD.addSubIdIndex("ct_chief_gems", "type", "level");
    for (const char* key : {"loc_chief_addition_1003", "loc_chief_addition_1010"})
      Text(key, std::string(key).substr(19));
    Text("set", "{0}/{1}");
    Text("loc_hero_level", "Lv. {0}");
    Text("loc_cheif_equip_gear_name", "{0}-{1}");
    EnterScene();
    parent->setPosition(300, 160);
  }

  // Takes a level of 0 for a piece that isn't built yet. In the gems, too, a level of 0 is an
  // empty place.
  static Ref<ChiefEquipRecord> Piece(int pos, int level, std::vector<ChiefGemRecord> gems = {}) {
    return ExtendChiefEquipData(MakeRef(ChiefEquipRecord{pos, level, std::move(gems)}));
  }
  static void Wear(int first, int second, int third) {
    UpdateChiefEquips({Piece(1, first), Piece(2, second), Piece(3, third)});
  }
  Ref<Node> Tip() const { return Window("floating_window")->root; }
  // The lines of buffs below a node: "1003 +2.00%; ".
  static std::string Lines(const Ref<Node>& panel, const std::string& line, int count) {
    // Visibility isn't looked at: a row without a buff must have both labels empty and then adds "
    // ; " to the text.
    std::string text;
    for (int i = 1; i <= count; ++i) {
      const Ref<Node> node = panel->At(line + std::to_string(i));
      text += node->At("name_label")->getString() + " " + node->At("number_label")->getString() + "; ";
    }
    return text;
  }

  const Ref<Node> parent = Node::create();
};

TEST_F(ChiefEquipTipsTest, AnIconTellsWhatIsBuilt) {
  const Ref<Node> icon = Node::create();
  // The same icon node is drawn again by each call, so a look also shows what the call before has
  // left behind.
  const auto look = [&](const ChiefEquipIconParam& param) {
    ShowChiefEquipIcon(icon, param);
    const std::string gems = icon->getSkin() == "empty" ? "" : " " + icon->At("gem_anim")->getSkin();
    return icon->getSkin() + " " + icon->At("icon")->getTextureName() + gems;
  };
  const std::string empty = "empty chiefcommander_equip_icons/chiefcommander_equip_icon_";
  EXPECT_EQ(look({.chiefEquipData = Piece(4, 0, {{1}}), .skinName = "grey"}), empty + "f_0.png");
  EXPECT_EQ(look({.chiefEquipData = Piece(4, 2, {{0}, {0}})}), "ordinary icon402 skin0");
  EXPECT_EQ(icon->At("tier_label")->getString() + icon->At("star_anim")->getSkin(), "T2skin1");
  // The empty first place gets skin1 and the filled second one skin2. Its picture comes from gem
  // type 9 at level 2, which is big_ruby.
  EXPECT_EQ(look({.chiefEquipData = Piece(4, 3, {{0}, {2}})}), "quality icon403 skin3");
  EXPECT_EQ(icon->At("quality_bg")->getTextureName(), GetChiefEquipQualityBg(3));
  EXPECT_EQ(icon->At("gem_anim/gem_anim1")->getSkin() + icon->At("gem_anim/gem_anim2")->getSkin(), "skin1skin2");
  EXPECT_EQ(icon->At("gem_anim/gem_anim2/icon")->getTextureName(), "big_ruby");
  // Piece 403 again, but with its gem held back it falls to the ordinary skin and skin0.
  EXPECT_EQ(look({.chiefEquipData = Piece(4, 3, {{1}}), .isNotShowGem = true}), "ordinary icon403 skin0");
  EXPECT_EQ(look({.chiefEquipCfgId = 105, .skinName = "grey"}), "grey icon105 skin0");
  // Without a piece or a config id nothing is drawn: the icon keeps the look of the call before,
  // and the red dot stays hidden although it was asked for.
  EXPECT_EQ(look({.isShowRedPoint = true}), "grey icon105 skin0");
  EXPECT_FALSE(icon->At("reddot")->isVisible());
  EXPECT_EQ(look({.chiefEquipCfgId = 105, .pos = 9, .skinName = "empty", .isShowRedPoint = true}), empty + "a_0.png");
  EXPECT_TRUE(icon->At("reddot")->isVisible());
  EXPECT_EQ(GetChiefEquipQualityBg(7), "chiefcommander_equip_icons/chiefcommander_equip_bottom_grey.png");
}

TEST_F(ChiefEquipTipsTest, APieceIsDescribedWithItsGems) {
  ShowChiefEquipTips({.parent = parent, .chiefEquipData = Piece(2, 5, {{1}, {2}, {0}})});
  EXPECT_EQ(Lines(Tip(), "equip_attribute_anim", 2), "1003 +5.00;  ; ");
  // The same buff is added up over the gems: 1010 is 0.5 from the first and 3 from the second,
  // hence 3.50.
  EXPECT_EQ(Lines(Tip(), "gem_attribute_anim", 2), "1003 +2.00%; 1010 +3.50%; ");
  EXPECT_EQ(Tip()->At("gem_anim/gem_anim2/lv_label")->getString(), "Lv. 2");
  EXPECT_EQ(Tip()->At("gem_anim/gem_anim3")->getSkin(), "skin1");
  ShowChiefEquipTips({.parent = parent, .chiefEquipData = Piece(2, 0)});  // over the first
  // A piece of level 0 shows what level 1 would give, here 1.00, and its gem buffs as zero.
  EXPECT_EQ(Lines(Window("second_floating_window")->root, "equip_attribute_anim", 2), "1003 +1.00;  ; ");
  EXPECT_EQ(Lines(Window("second_floating_window")->root, "gem_attribute_anim", 2), "1003 +0.00%; 1010 +0.00%; ");
  // The button of the lower tip closes the one above it as well before the equipment window opens.
  Tap(Tip()->At("btn_button1"));
  EXPECT_FALSE(IsOpen("floating_window"));
  EXPECT_FALSE(IsOpen("second_floating_window"));
  EXPECT_TRUE(IsOpen("chief_equip"));
  ShowChiefEquipTips({.parent = parent});
  ShowChiefEquipTips({.chiefEquipData = Piece(2, 5)});
  ShowChiefEquipTips({.parent = parent, .chiefEquipData = Piece(2, 9)});  // of which nothing is known
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(ChiefEquipTipsTest, APiecesTipStaysOnTheScreen) {
  // The parent's point is the tip's middle, so 120 is needed above and below: 320 is lowered to
  // 324 - 120 = 204, 3 is raised to 120, and 160 fits as it is.
  for (const auto& [y, shown] : {std::pair(320.0, 204.0), {160.0, 160.0}, {3.0, 120.0}}) {  // it is 240 high, of 324
    parent->setPosition(300, y);
    ShowChiefEquipTips({.parent = parent, .chiefEquipData = Piece(1, 1)});
    EXPECT_EQ(Tip()->getPosition(), (Point{300, shown}));
    Close("floating_window");
  }
}

TEST_F(ChiefEquipTipsTest, SetsTellTheNextStep) {
  const struct {
    int first, second, third, idx;
    // With no piece of the first quality the tip shows that step as the current one, at 0/3.
    // Qualities 1, 2 and 2 complete the set of quality 1 and count 2/3 towards the next. The idx 2
    // asks for the set of six, which has no buffs.
    const char *animation, *now, *next;
  } cases[] = {{0, 0, 0, 1, "skin1", "0/3 1003 +1.00%; 1010 +2.00;  ; ", ""},
               {1, 2, 2, 1, "skin2", "3/3 1003 +1.00%; 1010 +2.00;  ; ", "2/3 1003 +7.00%;  ;  ; "},
               {5, 5, 6, 1, "skin3", "3/3 1003 +9.00%;  ;  ; ", ""},
               {6, 6, 6, 2, "skin1", "3/6  ;  ;  ; ", ""}};
  for (const auto& [first, second, third, idx, animation, now, next] : cases) {
    Wear(first, second, third);
    ShowChiefEquipResonanceTips({.parent = parent, .idx = idx, .isSelf = true});
    EXPECT_EQ(Tip()->getCurrentAnimation(), animation);
    const auto read = [this](const char* section) {
      const Ref<Node> node = Tip()->At(section);
      // A hidden section reads as an empty string, which is how the cases say that there is no
      // next step.
      if (!node->isVisible()) return std::string();
      return node->At("suit_label")->getString() + " " + Lines(node, "attribute_anim", 3);
    };
    EXPECT_EQ(read("current_anim"), now);
    EXPECT_EQ(read("next_anim"), next);
    Close("floating_window");
  }
  // The last case left three pieces of quality 6 on the player, so 0/3 proves that without isSelf
  // the other player's pieces are counted.
  UpdateOtherChiefEquips({});  // another player has none
  ShowChiefEquipResonanceTips({.parent = parent});
  EXPECT_EQ(Tip()->At("current_anim/suit_label")->getString(), "0/3");
}

TEST_F(ChiefEquipTipsTest, TheHandbooksShowAllThatThereIs) {
  Config("ct_chief_equip", "id,position,level,quality,tier_level,star\n901,1,7,3,1,2\n902,1,8,3,1,3\n903,2,8,3,1,3");
  // The table was replaced, so its index by position and level is added again for the new rows.
  TD.addSubIdIndex("ct_chief_equip", "position", "level");
  // Position 1 wears 901, the grade 3-2, and the others wear nothing. For position 1 grades below
  // are grey, its own is ordinary and those above have the skin unlocked; positions 2 and 3 show
  // unlocked throughout.
  Wear(7, 0, 0);
  ShowChiefEquipHandbookTips({.parent = parent});
  const auto grades = ListIn(Tip()->At("slider"));
  const auto look = [&](int row) {
    std::string text = grades->ShowRow(row)->At("title_label")->getString();
    for (const char* icon : {"equip_anim1", "equip_anim2", "equip_anim3"}) {
      const Ref<Node> node = grades->ShowRow(row)->At(icon);
      text += " " + (node->isVisible() ? node->getSkin() : "-");
    }
    return text;
  };
  ASSERT_EQ(grades->GetRowCount(), 8);
  EXPECT_EQ(look(1), "2-1 grey unlocked unlocked");
  EXPECT_EQ(look(2), "3-0 grey unlocked unlocked");
  // Of this grade the table has a piece for position 1 alone, so the other two icons are hidden.
  // Grades without a row in the table, such as 2-1, show three icons.
  EXPECT_EQ(look(3), "3-2 ordinary - -");
  EXPECT_EQ(look(4), "3-3 unlocked unlocked -");
  EXPECT_EQ(look(5), "4-0 unlocked unlocked unlocked");
  ShowChiefEquipGemHandbookTips({.parent = parent});
  const auto gems = ListIn(Window("second_floating_window")->root->At("slider"));
  ASSERT_EQ(gems->GetRowCount(), 2);
  const Ref<Node> row = gems->ShowRow(0);
  // A row holds the gems of one level, ordered by type: opal of type 8 comes before ruby of type
  // 9. There is no third type, so the third place is hidden.
  EXPECT_EQ(row->At("gem_anim1/icon")->getTextureName() + row->At("gem_anim2/icon")->getTextureName(), "opalruby");
  EXPECT_FALSE(row->At("gem_anim3")->isVisible());
}

}  // namespace
