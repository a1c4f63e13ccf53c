/*
 * Checks the hero cards and heads, and the small lookups by quality, star and awakening. A painter
 * finds the hero by its model id; the hero's quality, the star and the awake flag together select
 * a skin in ct_hero_color. The four painters share one parameter type but heed different fields of
 * it, and the tests repaint a node to bring out those differences.
 */
#include "game/icons/hero_icons.h"

#include "game/heroes/data_hero.h"
#include "tests/fixture.h"

namespace {

struct HeroIconsTest : GameTest {
  HeroIconsTest() {
    Config("ct_hero", "id,quality,type,up_star,icon\n7,5,2,1,hero/7.png");
    // The rows agree in quality and star, so the skin tells whether the awake flag was heeded:
    // plain without it, awake with it.
    Config("ct_hero_color", "id,quality,star,awake,skin\n1,5,3,0,plain\n2,5,3,1,awake");
    Text("loc_hero_level", "Lv.%s");
    Layout(R"({"card.ani": {"nodes": {"skill_label_anim": {}, "plus_lv_anim": {}}}})");
  }
};

TEST_F(HeroIconsTest, ACardShowsTheWholeHero) {
  const auto card = Node::createNodeFromFile("card.ani");
  ShowHeroCardIcon(card, {.heroModelId = 7, .star = 3, .level = 12, .stage = 0, .isAwake = true, .weaponLvl = 4});
  EXPECT_EQ(card->getSkin(), "ordinary");
  EXPECT_EQ(card->getCurrentAnimation(), "Push");
  EXPECT_EQ(card->At("head_card_icon")->getTextureName(), "hero/7.png");
  EXPECT_EQ(card->At("card_bottom")->getSkin(), "awake");
  EXPECT_EQ(card->At("quality_frame_anim")->getSkin(), "awake");
  EXPECT_EQ(card->At("level_label_anim")->getSkin(), "ss");
  EXPECT_EQ(card->At("level_label_anim")->getCurrentAnimation(), "idle");
  EXPECT_EQ(card->At("skill_label_anim")->getSkin(), "label2");
  const std::string name = card->At("name_label")->getString();
  // A stage of 0 is still written, as +0.
  EXPECT_TRUE(name.ends_with(" +0")) << name;
  EXPECT_FALSE(card->At("lock")->isVisible());
  EXPECT_TRUE(card->At("plus_lv_anim")->isVisible());

  // Grey takes the place of the skin from ct_hero_color. No level is given, so the text of the
  // call before has to be cleared.
  ShowHeroCardIcon2(card, {.heroModelId = 7, .star = 3, .isGrey = true, .skinName = "card"});
  EXPECT_EQ(card->getSkin(), "card");
  EXPECT_EQ(card->At("head_card_icon")->getTextureName(), "hero_head_icon_square/7.png");
  EXPECT_EQ(card->At("card_bottom")->getSkin(), "grey");
  EXPECT_EQ(card->At("level_label_anim")->getCurrentAnimation(), "grey");
  EXPECT_EQ(card->At("lv_label")->getString(), "");
}

TEST_F(HeroIconsTest, HeadsAndWhatLeavesThemAlone) {
  const auto head = Node::createNodeFromFile("head.ani");
  // Both heads get the same fields: ShowHeroHeadIcon heeds isGrey but not skinName, and
  // ShowHeroSimpleHeadIcon the reverse.
  const HeroIconParam grey{.heroModelId = 7, .star = 3, .level = 1, .isGrey = true, .skinName = "card"};
  ShowHeroHeadIcon(head, grey);
  EXPECT_EQ(head->getSkin(), "ordinary_unlocked");
  EXPECT_EQ(head->At("frame_bottom")->getSkin(), "grey");
  ShowHeroSimpleHeadIcon(head, grey);
  EXPECT_EQ(head->getSkin(), "card");
  EXPECT_EQ(head->At("frame_bottom")->getSkin(), "plain");
  for (const auto paint : {ShowHeroCardIcon, ShowHeroCardIcon2, ShowHeroHeadIcon, ShowHeroSimpleHeadIcon}) {
    // With no model, an unknown model or no node, a painter must leave the skin alone, so card
    // remains.
    paint(head, {.star = 3, .skinName = "other"});
    paint(head, {.heroModelId = 8, .star = 3, .skinName = "other"});
    paint({}, grey);
    EXPECT_EQ(head->getSkin(), "card");
  }
}

TEST_F(HeroIconsTest, QualitiesStarsAndTalents) {
  EXPECT_EQ(GetHeroQualityName(6) + GetHeroQualitySkinName(4) + GetHeroQualityName(7) + GetHeroQualitySkinName(0),
            "SSSs");
  EXPECT_EQ(GetHeroQualityBgSkinName(3) + GetHeroQualityBgSkinName2(3), "pinkpurple");
  EXPECT_EQ(GetHeroQualityColor(1), 0x8ad653u);
  EXPECT_FALSE(GetHeroQualityColor(7));
  const struct {
    int star, quality;
    // The color by star is the quality's RGB with an alpha of ff behind it: 0x8ad653 becomes
    // 0x8ad653ff. Star 10 still has quality 5, and 11 is the first with quality 6.
    std::uint32_t color;
  } cases[] = {{0, 1, 0x8ad653ff}, {2, 1, 0x8ad653ff},  {3, 2, 0x65b1ffff},  {5, 4, 0xff8e29ff},
               {6, 5, 0xffe746ff}, {10, 5, 0xffe746ff}, {11, 6, 0xff5b4aff}, {20, 6, 0xff5b4aff}};
  for (const auto& [star, quality, color] : cases) {
    EXPECT_EQ(GetHeroQualityByStar(star), quality) << star;
    EXPECT_EQ(GetHeroQualityColor4BByStar(star), color) << star;
  }
  EXPECT_EQ(GetHeroAwakeTalentIconSkin(2, 7, true, true), "red2_select");
  EXPECT_EQ(GetHeroAwakeTalentIconSkin(1, 4, false), "grey1");
  EXPECT_EQ(GetHeroAwakeTalentIconSkin(4, 3, true), "2");
  // Missing hero data counts as not awake.
  EXPECT_FALSE(GetHeroIsAwakeByHeroData({}));
  EXPECT_TRUE(GetHeroIsAwakeByHeroData(MakeRef(HeroRecord{.awakes = {{4, 1}}})));
}

}  // namespace
