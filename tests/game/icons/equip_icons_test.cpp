/*
 * Paints equipment into one icon node several times over and checks what the three painters set,
 * clear or leave standing from the call before. The pictures come from config tables and the hero
 * from gHeroData. The order of calls within the reuse test matters, as later checks rest on
 * earlier paintings.
 */
#include "game/icons/equip_icons.h"

#include "game/heroes/data_hero.h"
#include "tests/fixture.h"

namespace {

struct EquipIconsTest : GameTest {
  EquipIconsTest() {
    Config("ct_hero_equipment", "id,advanced,icon\n1,0,rifle.png\n2,1,sight.png");
    Config("ct_hero", "id,quality\n7,5");
    Text("loc_hero_level", "Lv. {0}");
    // Hero 70 is the player's own, and its modelId 7 names the head picture. Hero 71 is not put
    // into the cache.
    gHeroData.heroesCache[70] = MakeRef(HeroRecord{.heroId = 70, .modelId = 7});
  }

  std::string Picture(const char* part) { return icon->At(part)->getTextureName(); }
  std::string Skin(const char* part) { return icon->At(part)->getSkin(); }

  Ref<Node> icon = Node::create();
};

TEST_F(EquipIconsTest, TheFrameAndTheBaseTellTheQuality) {
  const struct {
    // The frame is 100 + quality, so 6 gives 106. The picture replaces it only at quality 0.
    int quality;
    const char *picture, *frame, *base;
  } cases[] = {{0, "", "100", "skin0"}, {0, "rare.png", "rare.png", "skin0"}, {6, "rare.png", "106", "skin6"}};
  for (const auto& [quality, picture, frame, base] : cases) {
    ShowEquipIcon(icon, {.equipModelId = 1, .quality = quality, .qualityIcon = picture});
    EXPECT_EQ(Picture("quality_frame"), frame);
    EXPECT_EQ(Skin("equip_anim/base_anim"), base);
  }
}

TEST_F(EquipIconsTest, ACellIsUsedAgain) {
  ShowEquipIcon(
      icon,
      {.equipModelId = 2,
       .skinName = "select",
       .quality = 4,
       .level = 0,
       .equipType = 2,
       .heroId = 70,
       .isForge = true,
       .isCanMake = true});
  EXPECT_EQ(icon->getSkin(), "select");
  EXPECT_EQ(Picture("equip_anim/icon"), "sight.png");
  EXPECT_EQ(Skin("equip_anim/frame_anim") + Skin("equip_anim/forge_anim"), "skin2skin2");
  // Level 0 counts as a level and is written; the next call gives none, which empties the text.
  EXPECT_EQ(icon->At("lv_label")->getString(), "Lv. 0");
  EXPECT_EQ(Skin("type_anim"), "defense");
  EXPECT_EQ(Picture("hero_anim/head_card_icon"), "hero_head_icon_square/7.png");
  for (const char* part : {"equip_anim/forge_anim", "type_anim", "hero_anim/head_card_icon", "make_anim"}) {
    EXPECT_TRUE(icon->At(part)->IsShown()) << part;
  }

  ShowEquipIcon3(icon, {.equipModelId = 1, .quality = 5, .heroId = 71});  // another player's hero
  EXPECT_EQ(Picture("quality_frame"), "104");
  // ShowEquipIcon3 leaves this part as the first call showed it, while ShowEquipIcon hides it
  // further down.
  EXPECT_TRUE(icon->At("make_anim")->isVisible());
  EXPECT_EQ(icon->At("lv_label")->getString(), "");
  // For a hero that isn't in the cache this part stays visible and just the head inside it is
  // hidden.
  EXPECT_TRUE(icon->At("hero_anim")->isVisible());
  for (const char* part : {"equip_anim/forge_anim", "type_anim", "hero_anim/head_card_icon"}) {
    EXPECT_FALSE(icon->At(part)->IsShown()) << part;
  }

  ShowEquipIcon(icon, {.equipModelId = 1});
  EXPECT_FALSE(icon->At("hero_anim")->isVisible());
  EXPECT_FALSE(icon->At("make_anim")->isVisible());
  // An unknown model or an empty icon must change nothing, so the skins set by the call above
  // remain.
  for (const auto paint : {ShowEquipIcon, ShowEquipIcon2, ShowEquipIcon3}) {
    paint(icon, {.equipModelId = 3, .skinName = "other", .quality = 2});  // unknown
    paint({}, {.equipModelId = 1});
  }
  EXPECT_EQ(icon->getSkin(), "ordinary");
  EXPECT_EQ(Skin("equip_anim/base_anim"), "skin0");
}

}  // namespace
