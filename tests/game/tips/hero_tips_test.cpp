// How heroes and their skills are painted and explained.
#include "game/tips/hero_tips.h"

#include "game/equip/data_equip.h"
#include "game/heroes/data_hero.h"
#include "game/heroes/hero_stats.h"
#include "game/icons/hero_parts.h"
#include "game/icons/player_head.h"
#include "game/player/player_records.h"
#include "game/tips/hero_attr_tips.h"
#include "game/tips/skill_desc.h"
#include "game/tips/skill_tips.h"
#include "tests/fixture.h"

namespace {

// The tests share one small configuration. Hero 7 has quality 3, and the level, stage and star
// tables hold their rows under id 3; they give the level of skill 1 by hero level, of skill 2 by
// stage and of skill 3 by star. The record stands at level 6, past the unlock level 5 of skill 1
// and short of its next rise at level 8.
class HeroTipsTest : public GameTest {
 protected:
  HeroTipsTest() {
    Config("ct_hero",
           "id,hero_id,quality,type,nation,up_star,init_star,skill1_id,skill2_id,skill3_id,skill1_unlock_level,"
           "skill2_unlock_star,skill3_unlock_star,cd,hp,atk,energy,energy_recovery,is_awake\n"
           "7,7,3,2,1,1,0,11,12,13,5,2,4,1.5,100,20,50,5,0");
    Config("ct_hero_skill", "id,icon,type,times\n11,a.png,0,-1\n12,b.png,1,3\n13,c.png,2,3");
    // Skill 1 stays at level 1 for hero levels 5 to 7 and rises at 8. Seen from level 6, the
    // search for the next rise has to pass row 7 and can't stop at the following row.
    Config("ct_hero_level", "id,level,skill1_level\n3,1,0\n3,5,1\n3,6,1\n3,7,1\n3,8,3");
    Config("ct_hero_stage", "id,stage,skill2_level\n3,0,1\n3,1,1\n3,2,2");
    Config("ct_hero_star", "id,star,skill3_level\n3,4,1\n3,5,1");
    // Cutting 15 characters takes off "loc_hero_skill_", so "loc_hero_skill_lvl_name" reads
    // "lvl_name {0} " and an expectation shows both the key and its argument. Keys without a text
    // here come out as the key itself, which is what other expectations compare with.
    for (const char* key :
         {"loc_hero_skill_lvl_name", "loc_hero_skill_upgrade_by_level", "loc_hero_skill_unlock_by_star",
          "loc_hero_skill_upgrade_by_stage", "loc_hero_skill_unlock_level"}) {
      Text(key, std::string(key).substr(15) + " {0} ");
    }
    Text("loc_hero_level", "Lv. {0}");
    EnterScene();
    hero = TD.getTable("ct_hero").row(7);
    record = MakeRef(HeroRecord{.heroId = 1, .modelId = 7, .level = 6, .star = 3, .stage = 1});
  }

  // Slots count from 1 and match skill ids 11 to 13. The star is 4 here, not the record's 3,
  // because the star table begins at 4. Each slot gets both unlock conditions, so the tip has to
  // pick the one that belongs to its slot.
  HeroSkillTipParam Skill(int slot, bool isUnlock) {
    return {
        .parent = anchor,
        .skillId = 10 + slot,
        .skillIdx = slot,
        .isUnlock = isUnlock,
        .unlockLevel = 5,
        .unlockStar = 4,
        .heroQuality = 3,
        .heroLevel = 6,
        .heroStage = 1,
        .heroStar = 4,
        .heroConfig = hero,
        .heroData = record};
  }

  Ref<ConfigRow> hero;
  Ref<HeroRecord> record;
  Ref<Node> anchor = Node::create();
};

// Five slots are used again for each group of five stars, and the skin tells the group: 1 to 5
// rhomb, 6 to 10 gold, 11 to 15 red, then senior. Star 11 is two full groups and one more, hence
// red with one filled slot.
TEST_F(HeroTipsTest, StarsBeginAnewEveryFive) {
  const Ref<Node> row = Node::create();
  const auto show = [&](int upStar, int star, bool isGrey = false) {
    UpdateHeroStars(row, upStar, star, isGrey);
    std::string text = row->At("star_anim1")->getSkin() + ":";
    for (int i = 1; i <= 5; ++i) {
      const Ref<Node> node = row->At("star_anim" + std::to_string(i));
      const std::string& animation = node->getCurrentAnimation();
      // Visibility is asked first, because a hidden slot may still carry the animation of an
      // earlier call on the same row.
      text += !node->isVisible() ? '.' : animation == "star" ? '*' : animation == "star_grey" ? 'g' : 'o';
    }
    return text;
  };
  EXPECT_EQ(show(1, 0), "rhomb:ooooo");
  // An upStar of 0 hides the slots beyond the hero's stars, while 1 keeps them as empty places.
  EXPECT_EQ(show(0, 0), "rhomb:.....");
  // Multiples of five show a full row of their own group. A plain remainder of 5 would be 0 and
  // leave the row empty.
  EXPECT_EQ(show(1, 5), "rhomb:*****");
  EXPECT_EQ(show(1, 6), "gold:*oooo");
  EXPECT_EQ(show(1, 10), "gold:*****");
  EXPECT_EQ(show(1, 11), "red:*oooo");
  EXPECT_EQ(show(1, 16), "senior:*oooo");
  EXPECT_EQ(show(0, 3, true), "rhomb:ggg..");
}

// The flags say on which side of the growth the preview stands. Before it, skill level 2 is the
// present one and the text leads from 2 to 3; after it, 2 is already the new level and the text
// leads from 1 to 2.
TEST_F(HeroTipsTest, APreviewTellsWhatGrowthBrings) {
  const Ref<Node> icon = Node::create();
  const std::string rise = "Lv. 2{T=rich/arrow_left_yellow_13.png}{C=#83f735}Lv. 3";
  const std::string risen = "Lv. 1{T=rich/arrow_left_yellow_13.png}{C=#83f735}Lv. 2";
  // Before a growth step, the next star or stage is compared with the one that matters. From star
  // 4, an unlock at 5 is announced as coming, while one at 7 just names its condition. After a new
  // star, curStar equal to unlockStar means that the skill has just been unlocked, so no rise is
  // shown. With no next star known, the skill counts as fully grown.
  const struct {
    StarSkillPreview skill;
    const char* skin;
    std::string text;
  } cases[] = {
      {{.curStar = 4, .unlockStar = 5, .isBeforeUpStar = true}, "activation", "loc_hero_skill_will_unlock"},
      {{.curStar = 4, .unlockStar = 7, .isBeforeUpStar = true}, "unlocked", "loc_hero_skill_unlock_star"},
      {{.curStar = 4, .unlockStar = 5, .isBeforeUpStage = true}, "unlocked", "loc_hero_skill_levelup_star_tips"},
      {{.isUnlock = true, .curStar = 4, .nextSkillLevelStar = 5, .isBeforeUpStar = true}, "skill", rise},
      {{.isUnlock = true, .curStar = 4, .nextSkillLevelStar = 6, .isBeforeUpStar = true},
       "skill",
       "loc_hero_skill_levelup_star"},
      {{.isUnlock = true, .isBeforeUpStar = true}, "skill", "loc_hero_skill_max"},
      {{.isUnlock = true, .curStar = 5, .unlockStar = 5, .isAfterUpStar = true}, "skill", "loc_hero_skill_unlock"},
      {{.isUnlock = true, .curStar = 6, .unlockStar = 5, .isAfterUpStar = true}, "skill", risen},
      {{.isUnlock = true, .curStage = 1, .nextSkillLevelStage = 2, .isBeforeUpStage = true}, "skill", rise},
      {{.isUnlock = true, .curStage = 1, .nextSkillLevelStage = 4, .isBeforeUpStage = true},
       "skill",
       "loc_hero_skill_unlock_stage"},
      {{.isUnlock = true, .isAfterUpStage = true}, "skill", risen},
      {{.isUnlock = true}, "skill", ""},
  };
  // The cases have no names, so their index in the table identifies a failure.
  int number = 0;
  // Each case is copied, since the table is constant and the id and level common to the cases are
  // filled in here. One icon serves them all, so a skin or text left over from the case before
  // would show up.
  for (auto [skill, skin, text] : cases) {
    skill.skillId = 11;
    skill.skillLevel = 2;
    UpdateStarSkillIcon(icon, skill);
    EXPECT_EQ(icon->getSkin(), skin) << number;
    EXPECT_EQ(icon->At("name_label")->getString(), text) << number;
    ++number;
  }
}

// An awakened skill shows its animation in place of the level, so the level label must be emptied.
// A locked one turns both the icon and that animation grey.
TEST_F(HeroTipsTest, ASkillIconTellsLockedAndAwakened) {
  const Ref<Node> icon = Node::create();
  const auto show = [&](std::int64_t skillId, bool isUnlock, bool isAwake) {
    UpdateSkillIcon(icon, skillId, isUnlock, 4, false, isAwake);
    const Ref<Node> awake = icon->At("awaken_anim");
    return icon->At("skill_icon")->getTextureName() + " " + icon->getSkin() + " " + icon->At("lv_label")->getString() +
           (awake->isVisible() ? " awake " + awake->getSkin() : "");
  };
  EXPECT_EQ(show(11, true, false), "a.png skill Lv. 4");
  EXPECT_EQ(show(11, true, true), "a.png skill  awake ordinary");
  EXPECT_EQ(show(12, false, true), "b.png skill_gray  awake gray");
  EXPECT_EQ(show(999, true, false), " skill Lv. 4");  // not the picture of the skill before
  // Skill id 0 stands for no skill and hides the icon. The mark for new skills still reports
  // visible, because isVisible tells a node's own flag and not that of its parent.
  UpdateSkillIcon(icon, 0, true, 1, true);
  EXPECT_FALSE(icon->isVisible());
  EXPECT_TRUE(icon->At("new")->isVisible());
}

// One head is painted three times with different players. Parts that the next player lacks must be
// emptied, or the former player's picture would remain.
TEST_F(HeroTipsTest, AReusedHeadShowsNobodyElse) {
  Config("ct_player_head", "id,icon\n101,any.png\n102,mine.png");
  Config("ct_player_frame", "id,icon,hanging\n10001,silver.png,bow.png\n10002,plain.png,");
  const Ref<Node> head = Node::create();
  const auto texture = [&](const char* part) { return head->At(part)->getTextureName(); };
  UpdatePlayerHead(head, PlayerHead(CosmeticRecord{102}, CosmeticRecord{10001}, 5));
  EXPECT_EQ(texture("player_head"), "mine.png");
  EXPECT_EQ(texture("frame_upper"), "bow.png");
  EXPECT_EQ(head->At("lv_label")->getString(), "Lv. 5");
  UpdatePlayerHead(head, PlayerHead(CosmeticRecord{101}, CosmeticRecord{10002}, 6, 2), "chat");
  // Head 101 isn't bound to its configured picture: with the nation 2 and "chat" it becomes the
  // German commander, and without them it is any.png again.
  EXPECT_EQ(texture("player_head"), "player_head_icons/head_chiefcommander_deu.png");
  // Frame 10002 has no hanging, so the bow of frame 10001 has to go.
  EXPECT_EQ(texture("frame_upper"), "");
  UpdatePlayerHead(head, PlayerHead(CosmeticRecord{101}, CosmeticRecord{}, 6));
  EXPECT_EQ(texture("player_head"), "any.png");
  EXPECT_EQ(texture("frame_below"), "");
}

TEST_F(HeroTipsTest, ADescriptionReadsTheHeroesNumbers) {
  // The column names and the fields cross over: ids in "buff" end up in debuff, and those in
  // "teammatebuff" in buff. The level that picks the row comes from the hero's growth, here 1 for
  // both skills.
  Config("ct_hero_skill_level",
         "skill_id,level,skill_count,skill_para1:float,buff,teammatebuff\n11,1,2,0.5,5|99,6\n12,1,3,1,,");
  Config("ct_new_buff", "id,duration:float,value\n5,2.5,10|x|30\n6,1,");
  const SkillDescParam first = GetHeroSkillDescParam(hero, record, 1);
  EXPECT_EQ(first.skill_count, 2);
  EXPECT_EQ(first.cd, 1.5);
  ASSERT_EQ(first.debuff.size(), 2u);
  // A part that isn't a number keeps its place as an empty value, so that 30 remains the third one
  // for the descriptions that index it.
  EXPECT_EQ(first.debuff[0]->buff_value, (std::vector<std::optional<double>>{10, std::nullopt, 30}));
  EXPECT_FALSE(first.debuff[1]);  // there is no such buff
  EXPECT_TRUE(first.buff[0]->buff_value.empty());
  EXPECT_EQ(GetHeroSkillDescParam(hero, record, 2).skill_count, 3);
  // The hero has no fifth skill. The count then falls back to 1, and even the hero's own cd of 1.5
  // is left out.
  const SkillDescParam none = GetHeroSkillDescParam(hero, record, 5);
  EXPECT_EQ(none.skill_count, 1);
  EXPECT_FALSE(none.cd);

  // Scripts count from 1, so debuff[1] is the first entry of the list checked above, and
  // buff_value[3] is its 30.
  Text("loc_hero_skill_desc_11", "data = hero.skill_count .. ' shots, ' .. hero.debuff[1].buff_value[3] .. '%'");
  EXPECT_EQ(GetHeroSkillDescText("loc_hero_skill_desc_11", hero, record, 1), "2 shots, 30%");
  PlatformHelper.platform = "ios";
  // No text is set for this key, so there is no working snippet behind it. The player gets an
  // empty description, and the key goes to the crash reporter.
  EXPECT_EQ(GetHeroSkillDescText("loc_hero_skill_desc_12", hero, record, 2), "");
  EXPECT_EQ(CrashReporter.userValues["heroSkillDescError"], "loc_hero_skill_desc_12 en");
}

TEST_F(HeroTipsTest, ASkillsTipTellsTheNextStep) {
  // The window is closed after each reading, so the next text can't come from an older tip. It
  // also makes the final check for an unopened window meaningful.
  const auto upgrade = [&](const HeroSkillTipParam& param) {
    ShowHeroSkillTips(param);
    const std::string text = LabelOf(Window("floating_window"), "upgrade_label");
    Close("floating_window");
    return text;
  };
  // Level 8 is the first row above 6 with a higher skill level. The text names the present level
  // plus one, 2, although that row holds 3.
  EXPECT_EQ(upgrade(Skill(1, true)), "upgrade_by_level 8 lvl_name 2 ");
  EXPECT_EQ(upgrade(Skill(2, true)), "upgrade_by_stage 2 lvl_name 2 ");
  // Stars 4 and 5 both give skill level 1, so there is no rise left to announce.
  EXPECT_EQ(upgrade(Skill(3, true)), "loc_hero_skill_level_max");
  EXPECT_EQ(upgrade(Skill(1, false)), "unlock_level 5 lvl_name 1 ");
  EXPECT_EQ(upgrade(Skill(3, false)), "unlock_by_star 4 lvl_name 1 ");
  HeroSkillTipParam awake = Skill(1, false);
  // Awakening takes precedence over the slot's own condition: the same locked slot 1 named level 5
  // above.
  awake.isAwakeSkill = true;
  EXPECT_EQ(upgrade(awake), "loc_hero_skill_unlock_by_awaken");
  HeroSkillTipParam unknown = Skill(1, true);
  unknown.skillId = 999;
  ShowHeroSkillTips(unknown);
  EXPECT_FALSE(IsOpen("floating_window"));
}

TEST_F(HeroTipsTest, ASkillsTipOpensItsOwnTips) {
  // Tap finds its target by the button names given here, so the layout has to be set before the
  // tip is opened.
  Layout(R"({"tips_skill_hero.ani": {"nodes": {"i": {"button": "info"}, "v": {"button": "view"}}}})");
  ShowHeroSkillTips(Skill(1, true));
  const Ref<Node> tip = Window("floating_window")->root;
  EXPECT_EQ(tip->getSkin(), "passive");
  EXPECT_EQ(tip->At("release_label")->getString(), "");
  Tap("view");
  EXPECT_TRUE(IsOpen("second_floating_window"));
  EXPECT_EQ(LabelOf(Window("second_floating_window"), "name_label1"), "lvl_name 1 ");
  Tap("info");  // the touch closes the upper tip on its way
  EXPECT_EQ(LabelOf(Window("second_floating_window"), "desc_label1"), "loc_hero_skill_limited_none");
}

// The exclusive weapon adds 2 levels to skill 1. The hero's own level is 1, so the skill stands at
// 3 and the next step is 4, yet the condition is still hero level 8, because the level table is
// searched without the weapon's share.
TEST_F(HeroTipsTest, AWeaponsLevelsArentTheHeroesOwn) {
  Config("ct_function_unlock", "ID,open,unlock,unlock_para\n20,1,1,0");
  Config("ct_hero_exclusive_weapon", "id,hero_id,level,skill1_max_lv\n1,7,1,2");
  record->weaponLvl = 1;
  ShowHeroTips(anchor, 7, record);
  const Ref<Node> tip = Window("floating_window")->root;
  ShowHeroTipSkill(*tip, {hero, record, record->level, record->star, record->stage, record->weaponLvl}, 1);
  EXPECT_EQ(LabelOf(Window("second_floating_window"), "upgrade_label"), "upgrade_by_level 8 lvl_name 4 ");
  Close("second_floating_window");
  HeroSkillTipParam awakening = Skill(1, true);
  awakening.isAwakeSkill = true;
  awakening.modelId = 7;
  awakening.weaponLvl = 1;
  ShowHeroSkillTips(awakening);
  Tap("view");
  // The list of levels is shifted as well: its first entry is 1 + 2 = 3.
  EXPECT_EQ(LabelOf(Window("third_floating_window"), "name_label1"), "lvl_name 3 ");
}

TEST_F(HeroTipsTest, AHeroIsShownAsItIsOrFullyGrown) {
  ShowHeroTips(anchor, 7, record);
  const Ref<Node> tip = Window("floating_window")->root;
  EXPECT_EQ(tip->At("type_label")->getString(), "loc_commander_type_tips_2");
  EXPECT_EQ(tip->At("country_anim")->getSkin(), "usa");
  EXPECT_EQ(tip->At("attribute_addition1/number_label")->getString(), "100");
  // Without a record there is no state to show, and the hero appears fully grown. The window id
  // moves this tip to another window, so the first one can stay open.
  ShowHeroTips(anchor, 7, {}, {}, {.windowId = 932});
  EXPECT_TRUE(IsOpen("third_floating_window"));
  ShowHeroTips(anchor, 12345);
  EXPECT_FALSE(IsOpen("second_floating_window"));
}

TEST_F(HeroTipsTest, AHeroStandsBesideThePieceThatItWore) {
  Layout(R"({"tips_commander_equip_battle_report_popup.ani": {"nodes": {
      "tips_head": {"size": [300, 200], "anchor": [1, 1]},
      "icon_anim1": {"button": "icon", "id": "1"}, "icon_anim2": {"button": "icon", "id": "2"}}}})");
  HeroTipParam param{.isShowEquip = true};
  // The second slot is empty and the list ends there; slots past its end, such as the sixth, are
  // painted as empty too.
  param.equips = {MakeRef(HeroEquipRecord{.id = 5, .cfgId = 1}), {}};
  anchor->setPosition(400, 350);
  // The hero's tip, 300 wide, and the 220 kept for the piece are centred as one block of 520. The
  // head is anchored at its right edge. On a screen 800 wide the margin is 140: the hero ends at
  // 660 when it stands on the right, and at 440 when it stands on the left.
  const double width = host::screen.size.width, margin = (width - 520) / 2;
  for (const bool isRight : {false, true}) {
    param.isRight = isRight;
    ShowHeroTips(anchor, 7, record, {}, param);
    EXPECT_EQ(Window("floating_window")->root->At("icon_anim1")->getSkin(), "ordinary");
    EXPECT_EQ(Window("floating_window")->root->At("icon_anim6")->getSkin(), "empty");
    // An empty slot has no piece to show, so the tip stays where the anchor put it.
    Tap("icon", "2");
    EXPECT_EQ(Window("floating_window")->root->getPosition().x, 400);
    for (int i = 0; i < 2; ++i) {  // the tip that was placed anew can be tapped as well
      Tap("icon", "1");
      EXPECT_EQ(Window("floating_window")->root->getPosition().x, isRight ? margin + 520 : width - margin - 220);
      EXPECT_EQ(Window("floating_window")->root->getPosition().y, 350);
    }
    Close("floating_window");
  }
}

TEST_F(HeroTipsTest, ValuesAreSplitByTheirSources) {
  // The fractions show that values are cut, not rounded: 100.9 gives 100. The zero for book gets
  // no row, and neither does the 5 for awake with this hero, whose is_awake is 0.
  const HeroStat stat{.value = 100.9, .level = 50.5, .star = 20, .stage = 10, .awake = 5, .book = 0, .weapon = 1};
  const auto titles = [&] {
    std::string text;
    for (const AttrTipRow& row : PrepareHeroAttrTips(hero, stat))
      text += row.title.substr(4) + " " + std::to_string(*row.value) + ", ";
    return text;
  };
  EXPECT_EQ(
      titles(),
      "hero_base_attribute 100, level 50, collection_addition_star 20, collection_addition_stage 10, hero_weapon 1, ");

  Layout(R"({"tips_attribute_specifics_hero.ani": {"nodes": {"b1": {"button": "shuxing", "id": "1"},
                                                             "b3": {"button": "shuxing", "id": "3"}}},
             "tips_attribute_source_hero.ani": {"nodes": {"tips_bg": {"size": [200, 40]}}}})");
  Ref<Node> tapped = Node::create();
  ShowHeroAttrDetailTips({.parent = tapped, .heroConfig = hero, .heroData = record, .level = 6});
  const std::weak_ptr<Node> kept = tapped.weak();
  tapped.reset();
  EXPECT_TRUE(kept.expired());  // the tip doesn't hold the window that opened it
  EXPECT_EQ(LabelOf(Window("floating_window"), "attr1/addition_label"), "100{C=#83f735}+0");
  // The node that opened the tip is gone by now, so the list must be built from what the tip
  // itself keeps.
  Tap("shuxing", "1");
  // A title, the value with its four parts, and the sum of what is added.
  const Ref<Node> tip = Window("second_floating_window")->root;
  EXPECT_EQ(tip->At("slider")->getChildren().size(), 7u);
  // The layout's height of 40 already covers one row, and the other six add 18 each, which makes
  // 148.
  EXPECT_EQ(tip->At("tips_bg")->getContentSize().height, 40 + 6 * 18);
  Tap("shuxing", "3");
  EXPECT_EQ(LabelOf(Window("second_floating_window"), "descLabel"), "loc_hero_speed_tips");
  ShowHeroAttrTips({.parent = anchor});
}

TEST_F(HeroTipsTest, ThePlayersSkinsAddTheirPercentage) {
  Config("ct_skin_buff", "id,hero_hp,hero_atk\n1,29,29");
  for (const char* attribute : {"hp", "atk"}) {
    ShowHeroAttrTips({.parent = anchor, .heroConfig = hero, .heroData = record, .level = 6, .attrName = attribute});
    // This is a reference into the open window, so the labels are read before Close.
    const auto& rows = Window("floating_window")->root->At("slider")->getChildren();
    // With fewer than two rows, the index rows.size() - 2 below would wrap around.
    ASSERT_GE(rows.size(), 2u);
    EXPECT_EQ(rows.back()->At("add_name")->getString(), "loc_player_skin");
    const std::string sum = rows[rows.size() - 2]->At("number_label")->getString();
    // The 29 is chosen for its rounding: 0.29 * 100 is 28.999999999999996 in floating point, and
    // cutting that would show 28. The attribute is a char pointer, so one side is made a string to
    // compare the text and not the addresses.
    EXPECT_EQ(rows.back()->At("add_number")->getString(), attribute == std::string("hp") ? "29" : sum);  // of 100
    Close("floating_window");
  }
}

}  // namespace
