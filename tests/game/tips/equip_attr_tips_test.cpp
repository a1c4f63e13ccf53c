/*
 * Checks the tips that explain hero equipment: its additions, its resonance, the totals of a hero
 * and the ranges that forging can reach. The fixture's numbers are small enough to work out the
 * expected percentages by hand. Wear writes pieces into the shared gEquipData cache and returns a
 * hero whose slots refer to them by id, so a test can still change a cached piece before it opens
 * the tip. Tips opened over one another land in windows of their own, which the tests read by id
 * or name.
 */
#include "game/tips/equip_attr_tips.h"

#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_attributes.h"
#include "tests/fixture.h"

namespace {

class EquipAttrTipsTest : public GameTest {
 protected:
  EquipAttrTipsTest() {
    Config("ct_hero_equipment", "id,hp_init,atk_init,hp_raise:float,atk_raise\n1,2,8,0.5,1");
    std::string gears = "id,quality,hp_init_addition:float\n";
    // Integer division spreads the gears over the qualities: 1 and 2 have quality 1, then three
    // gears share each quality up to 14, and 15 alone has quality 6. The addition equals the
    // gear's id.
    for (int i = 1; i <= 15; ++i) gears += ToId(i) + "," + ToId(1 + i / 3) + "," + ToId(i) + "\n";
    Config("ct_hero_equipment_gear_addition", gears);
    Config("ct_hero_equipment_addition",
           "id,addition_bag_id,icon,name,desc,buff_para:float,level,buff_type\n"
           "5,1,five.png,Five,desc,1.5,1,\"1,1\"\n3,2,three.png,Three,desc,2,2,\"1,1\"\n4,1,four.png,Four,desc,4,3,\"1,"
           "1\"");
    std::string resonances = "id,desc,buff_para,buff_id\n";
    for (int i = 1; i <= 6; ++i) resonances += ToId(i) + ",resonance," + ToId(i * 2) + ",\"1,1\"\n";
    Config("ct_hero_equipment_resonance", resonances);
    Text("desc", "+{0}%");
    Text("resonance", "+{0}%");
    EnterScene();
    // A parent without a size makes the anchor a plain point, so the expected positions need no
    // allowance for its width or height.
    anchor->setPosition(400, 300);
    anchor->setContentSize({0, 0});
  }

  static std::string ToId(int number) { return std::to_string(number); }
  // The first tip is window 202; 206 is the one opened over it.
  Ref<Node> Tip(int id = 202) { return Window(id)->root; }

  // A hero whose six slots hold pieces of these qualities; 0: an empty slot.
  Ref<HeroRecord> Wear(const std::vector<int>& qualities) {
    // Needs six qualities, one for each slot. For a 0 the cache still gets a record, but the
    // hero's slot is 0, and that is what makes it empty.
    const auto hero = MakeRef(HeroRecord{.heroId = 1});
    for (int slot = 1; slot <= 6; ++slot) {
      const int quality = qualities[slot - 1];
      hero->equips[slot] = quality == 0 ? 0 : slot;
      gEquipData.equipsCache[slot] = MakeRef(HeroEquipRecord{.id = slot, .cfgId = 1, .quality = quality});
    }
    return hero;
  }

  Ref<Node> anchor = Node::create();
};

TEST_F(EquipAttrTipsTest, AListExplainsItsAdditions) {
  ShowEquipTotalAdditionAttrTips({.parent = anchor, .additionBagId = 1, .title = "All"});
  const auto list = ListIn(Tip()->At("slider"));
  // Bag 1 holds the additions 5 and 4. Rows count from 0, so row 1 is the second, Four; the list
  // isn't sorted by id.
  ASSERT_EQ(list->GetRowCount(), 2);
  const auto name = list->ShowRow(1)->At("word_anim/name_label");
  EXPECT_EQ(name->getString(), "Four");
  EXPECT_EQ(name->getTextColor(), 0xffda2bffu);
  Tap(list->ShowRow(1)->At("word_button"));
  EXPECT_EQ(LabelOf(Window("second_floating_window"), "desc_label"), "+4%");
  // A single addition opens over the tips already there and leaves their texts alone, while the
  // list for bag 9 fills the first window again.
  ShowEquipAdditionAttrTips({.parent = anchor, .additionCfg = TD.getTable("ct_hero_equipment_addition").row(5)});
  EXPECT_EQ(LabelOf(Window("third_floating_window"), "desc_label"), "+1.5%");
  EXPECT_EQ(LabelOf(Window("second_floating_window"), "desc_label"), "+4%");
  ShowEquipTotalAdditionAttrTips({.parent = anchor, .additionBagId = 9});
  EXPECT_EQ(ListIn(Tip()->At("slider"))->GetRowCount(), 0);
}

TEST_F(EquipAttrTipsTest, TheLowestOfSixPiecesResonates) {
  const struct {
    std::vector<int> qualities;
    // One empty slot gives level 0, however good the other five are. A full set has the level of
    // its worst piece, 3 for five sixes and a three.
    int level;
  } cases[] = {{{6, 6, 6, 6, 6, 0}, 0}, {{6, 6, 6, 6, 6, 3}, 3}, {{6, 6, 6, 6, 6, 6}, 6}};
  for (const auto& [qualities, level] : cases) {
    const auto hero = Wear(qualities);
    EXPECT_EQ(GetHeroEquipResonanceLevel(hero), level);
    ShowEquipResonanceTips({.parent = anchor, .heroData = hero, .anchorPoint = Point{0.5, 1}});
    const auto view = Tip()->At("slider")->getChildren()[0];
    ASSERT_EQ(view->getChildren().size(), 6u);
    // Heights grow upwards, so the top edge of each row has to lie below the bottom edge of the
    // row before; the start value lets the first row pass.
    double above = 1e9;
    for (int row = 1; row <= 6; ++row) {
      const auto label = view->getChildren()[row - 1]->At("word_label");
      // Steps reached are green, the rest grey. The number is twice the step, as in the resonance
      // table: step 3 reads +6%.
      EXPECT_EQ(label->getString(), (row <= level ? "{C=#71d02b}+" : "{C=#d2d2d2}+") + ToId(row * 2) + "%");
      const Rect box = label->GetWorldBoundingBox();
      EXPECT_LT(box.y + box.height, above);
      above = box.y;
    }
    EXPECT_EQ(Tip()->At("board")->getAnchorPoint(), (Point{0.5, 1}));
  }
}

TEST_F(EquipAttrTipsTest, AHerosAdditionsAreCounted) {
  const auto hero = Wear({1, 1, 1, 0, 0, 0});
  const auto show = [&] { ShowHeroEquipTotalAttrTips({.parent = anchor, .heroData = hero}); };
  show();
  EXPECT_EQ(Tip()->getSkin(), "empty");
  EXPECT_EQ(LabelOf(Window("floating_window"), "empty_label"), "loc_recommend_label3_7");
  // Taken while the tip is empty, as the measure for how far the board grows later.
  const double before = Tip()->At("board_node")->getContentSize().height;
  gEquipData.equipsCache[1]->addition = {5, 3};
  // A 0 is a free place and isn't counted. Addition 5 is on two pieces, so it becomes one line
  // marked X2.
  gEquipData.equipsCache[3]->addition = {0, 5};
  show();
  // Three worn pieces add up their initial values: 3 x 2 = 6 and 3 x 8 = 24.
  EXPECT_EQ(LabelOf(Window("floating_window"), "attribute_anim1/number_label"), "+6.000%");
  EXPECT_EQ(LabelOf(Window("floating_window"), "attribute_anim2/number_label"), "+24.000%");
  // Two different additions make two lines of 20 each.
  EXPECT_EQ(Tip()->At("board_node")->getContentSize().height, before + 40);
  std::vector<Ref<Node>> lines;
  for (const auto& part : Tip()->getChildren()) {
    // The added lines are told from the tip's own parts by the file they were loaded from.
    if (!part->getFile().empty()) lines.push_back(part);
  }
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0]->At("word_anim/name_label")->getString(), "Three");
  EXPECT_EQ(lines[1]->At("word_anim/name_label")->getString(), "Five  X2");
  const auto bottom = [](const Ref<Node>& node) { return node->GetWorldBoundingBox().y; };
  EXPECT_EQ(bottom(lines[0]), bottom(lines[1]) + 20);
  EXPECT_GE(bottom(lines[1]), bottom(Tip()->At("board_node")));
  EXPECT_GE(bottom(Tip()->At("addition_label")), bottom(lines[0]) + 20);  // what stands above has moved up
  Tap(lines[1]->At("word_button"));
  EXPECT_EQ(LabelOf(Window("second_floating_window"), "desc_label"), "+1.5%");
}

TEST_F(EquipAttrTipsTest, ForgingReachesRangesOfThreeQualities) {
  // Gear 10 lies inside quality 4, which runs from 9 to 11, so the first range starts at the
  // present gear and not at 9.
  const auto equip = MakeRef(HeroEquipRecord{.id = 1, .cfgId = 1, .hpGear = 10});
  const auto texts = [&](int id) {
    std::string text;
    for (const char* row : {"attribute_anim1", "attribute_anim2"}) {
      for (const char* label : {"number_label1", "number_label2", "number_label3"}) {
        text += Tip(id)->At(row)->At(label)->getString() + " ";
      }
    }
    return text;
  };
  ShowEquipForgeAttrTips({.parent = anchor, .equipData = equip, .maxLevel = 3});
  // The value is the initial 2 times one plus the addition: gear 10 gives 2 x 11 = 22, gear 11
  // gives 24, gears 12 to 14 give 26 to 30 and gear 15 gives 32. The second row is the same at
  // maxLevel 3, two raises of 0.5 higher.
  EXPECT_EQ(texts(202),
            "+22.000%~24.000% +26.000%~30.000% +32.000%~32.000% +23.000%~25.000% +27.000%~31.000% +33.000%~33.000% ");
  ShowEquipForgeAttrTips({.parent = anchor, .equipData = equip, .maxLevel = 3, .attrIdx = 2});
  // Attack has no addition column in the gear table, so its range has no width: 8 plus two raises
  // of 1 is 10.
  EXPECT_TRUE(texts(206).ends_with("+10.000%~10.000% ")) << texts(206);
}

TEST_F(EquipAttrTipsTest, NothingOpensForNothing) {
  const auto hero = Wear({1, 1, 1, 1, 1, 1});
  const auto addition = TD.getTable("ct_hero_equipment_addition").row(5);
  // Each call lacks one thing it needs: the parent, or what it should describe. None of them may
  // leave a window behind.
  ShowEquipAdditionAttrTips({.parent = anchor});
  ShowEquipAdditionAttrTips({.additionCfg = addition});
  ShowEquipTotalAdditionAttrTips({.parent = anchor});
  ShowEquipForgeAttrTips({.parent = anchor});
  ShowEquipResonanceTips({.parent = anchor});
  ShowHeroEquipTotalAttrTips({.heroData = hero});
  EXPECT_FALSE(IsOpen("floating_window"));
}

// The tips hang from the point, left of it, wherever they are opened.
TEST_F(EquipAttrTipsTest, ATipInTheCornerMovesInside) {
  anchor->setPosition(3, 5);
  ShowEquipAdditionAttrTips({.parent = anchor, .additionCfg = TD.getTable("ct_hero_equipment_addition").row(5)});
  const Rect box = Tip()->At("board_node")->GetWorldBoundingBox();
  // From (3, 5) the board would reach past the left and lower edges; it is pushed back just far
  // enough to touch both.
  EXPECT_EQ(box.x, 0);
  EXPECT_EQ(box.y, 0);
}

}  // namespace
