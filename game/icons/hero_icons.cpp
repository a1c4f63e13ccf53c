/*
 * Draws heroes as cards, heads and portraits, and answers which skin or colour belongs to a
 * quality, star or awakening. DescribeHero turns a record into a HeroIconParam. Most painters pass
 * that to Begin, which finds the hero's row and sets the node's animation and skin, and then fill
 * the parts through shared helpers. Frame skins come from a table that is indexed in gHeroData on
 * first use; the other names come from small constant arrays.
 */
#include "game/icons/hero_icons.h"

#include <algorithm>
#include <iterator>

#include "game/battle/battle_units.h"
#include "game/common/localization.h"
#include "game/common/record_list.h"
#include "game/common/texture_pool.h"
#include "game/heroes/data_hero.h"
#include "game/icons/hero_parts.h"
#include "game/icons/quality.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/ui/node.h"

namespace {

// One row per quality, found at index quality - 1. The columns can differ within a row: quality 3
// is "a", "pink" and "purple", so they can't stand in for each other.
struct Quality {
  const char *skin, *backdrop, *glow;
};
constexpr Quality kQualities[] = {{"c", "green", "green"},   {"b", "blue", "blue"}, {"a", "pink", "purple"},
                                  {"s", "orange", "orange"}, {"ss", "red", "red"},  {"sss", "gold", "gold"}};

// The member pointer picks the column, so one range check serves all three lookups. Qualities such
// as 0 or 7 give an empty string.
std::string GetText(int quality, const char* Quality::* text) {
  return quality >= 1 && quality <= std::ssize(kQualities) ? kQualities[quality - 1].*text : "";
}

// For parts that only some layouts have; a missing one is passed over.
void SetSkinIfThere(const Ref<Node>& parent, const char* path, const std::string& skin) {
  if (const auto node = parent->Find(path)) node->setSkin(skin);
}

std::string LevelText(const HeroIconParam& param) {
  return param.level ? tr("loc_hero_level", {*param.level}) : std::string();
}

std::string SquareHead(std::int64_t modelId) { return "hero_head_icon_square/" + ToText(modelId) + ".png"; }

// What all painters begin with: the hero's row, and the node's own look. Empty when there is nothing to draw.
Ref<ConfigRow> Begin(const Ref<Node>& node, const HeroIconParam& param) {
  // The ID is tested before it is read. A painter that got a row back may therefore use
  // `*param.heroModelId` without another test.
  const auto model = node && param.heroModelId ? GetHeroCfgById(*param.heroModelId) : nullptr;
  if (!model) return {};
  node->playLoop(param.animName);
  node->setSkin(param.skinName);
  return model;
}

int GetQuality(const ConfigRow& model) { return model.int32Value("quality"); }

// `bottom`: the part behind the picture.
void ShowFrame(const Ref<Node>& node, const char* bottom, const ConfigRow& model, const HeroIconParam& param,
               bool isGrey) {
  // Grey replaces the skin that quality, star and awakening would give. The part behind the
  // picture and the frame around it get the same skin, so that they match.
  const std::string skin = isGrey ? "grey" : GetHeroCardFrameSkinName(GetQuality(model), param.star, param.isAwake);
  node->At(bottom)->setSkin(skin);
  node->At("quality_frame_anim")->setSkin(skin);
}

void ShowStars(const Ref<Node>& node, const ConfigRow& model, const HeroIconParam& param) {
  // `up_star` tells UpdateHeroStars whether places not yet reached are shown as well.
  UpdateHeroStars(node, model.int32Value("up_star"), param.star, param.isGrey);
}

// The common body of both card painters, which differ here only in the picture they pass. It
// relies on Begin having set the node's skin.
void ShowCard(const Ref<Node>& node, const ConfigRow& model, const HeroIconParam& param, const std::string& picture) {
  node->At("head_card_icon")->changeTextureName(picture);
  ShowFrame(node, "card_bottom", model, param, param.isGrey);
  const auto badge = node->At("level_label_anim");
  badge->playAnimation(param.isGrey ? "grey" : "idle");
  badge->setSkin(GetHeroQualitySkinName(GetQuality(model)));
  node->At("lv_label")->setString(LevelText(param));
  ShowStars(node, model, param);
  // The badge is looked up with Find because UpdateWeaponIcon accepts a layout without one.
  UpdateWeaponIcon(param.weaponLvl, node->Find("plus_lv_anim"));
}

}  // namespace

// ---- Painters ----

HeroIconParam DescribeHero(const HeroRecord& hero, const std::string& skinName) {
  // The stage isn't filled in, so a card made from this shows the bare name. A caller who wants
  // the stage sets it afterwards, as ShowPlainCard does.
  return {.heroModelId = hero.modelId,
          .star = hero.star,
          .level = hero.level,
          .isAwake = GetHeroIsAwake(hero.heroId),
          .skinName = skinName,
          .weaponLvl = hero.weaponLvl};
}

// The awakening is taken from the battle record and not from GetHeroIsAwake, so the icon doesn't
// follow later changes to the hero.
HeroIconParam DescribeHero(const BattleHeroRecord& hero) {
  return {.heroModelId = hero.modelId,
          .star = hero.star,
          .level = hero.level,
          .isAwake = hero.awaken,
          .weaponLvl = hero.weaponLvl};
}

void ShowHeroCardIcon(const Ref<Node>& node, const HeroIconParam& param) {
  const auto model = Begin(node, param);
  if (!model) return;
  ShowCard(node, *model, param, model->strValue("icon"));
  SetSkinIfThere(node, "skill_label_anim", "label" + model->strValue("type"));
  std::string name = Local::GetCommanderName(*param.heroModelId);
  // Only an absent stage is left out; a stage of 0 is written as " +0".
  if (param.stage) name += " +" + ToText(*param.stage);
  node->At("name_label")->setString(name);
  node->At("lock")->setVisible(false);
  if (const auto label = node->Find("healing_label1")) label->setString(tr("loc_troops_setting_hero_recovering"));
}

void ShowHeroCardIcon2(const Ref<Node>& node, const HeroIconParam& param) {
  if (const auto model = Begin(node, param)) ShowCard(node, *model, param, SquareHead(*param.heroModelId));
}

void ShowHeroHeadIcon(const Ref<Node>& node, const HeroIconParam& param) {
  const auto model = Begin(node, param);
  if (!model) return;
  node->At("head_card_icon")->changeTextureName(SquareHead(*param.heroModelId));
  // This replaces the skin that Begin has just set from `param.skinName`, so it has to come after
  // Begin.
  if (param.isGrey) node->setSkin("ordinary_unlocked");
  ShowFrame(node, "frame_bottom", *model, param, param.isGrey);
  SetSkinIfThere(node, "level_label_anim", GetHeroQualitySkinName(GetQuality(*model)));
  node->At("number_label")->setString(LevelText(param));
  ShowStars(node, *model, param);
  if (const auto minus = node->Find("reduce_anim")) minus->setVisible(false);
  UpdateWeaponIcon(param.weaponLvl, node->Find("plus_lv_anim"));
}

// The marks are hidden and the text is cleared even if the model is unknown and ShowHeroCardIcon
// drew nothing. Callers who want a mark must show it after this call, since each call hides it
// again.
void ShowPlainCard(const Ref<Node>& card, const HeroIconParam& param) {
  ShowHeroCardIcon(card, param);
  for (const char* mark : {"reddot", "sign_anim"}) card->At(mark)->setVisible(false);
  card->At("desc_label")->setString("");
}

void ShowPlainCard(const Ref<Node>& card, const HeroRecord& hero, const std::string& skin) {
  HeroIconParam icon = DescribeHero(hero, skin);
  icon.stage = hero.stage;
  ShowPlainCard(card, icon);
}

// The two parts are hidden in both cases, before the cell is used for a hero or as the cell
// without one.
void ShowMaterialCell(const Ref<Node>& cell, const Ref<HeroRecord>& hero, const std::string& skin) {
  for (const char* part : {"icon_corner_anim", "reduce_anim"}) cell->At(part)->setVisible(false);
  if (hero) {
    ShowHeroHeadIcon(cell, DescribeHero(*hero, skin));
  } else {
    cell->setSkin("unlocked");
  }
}

// This doesn't go through Begin: no animation is started, and the node must exist, since only the
// model is tested.
void ShowHeroPortraitCard(const Ref<Node>& node, std::int64_t heroModelId, int star, const std::string& skin) {
  const auto model = GetHeroCfgById(heroModelId);
  if (!model) return;
  const std::string nation = GetNationName(model->int32Value("nation"));
  node->setSkin(skin);
  node->At("bg_anim")->setSkin(nation);
  node->At("emblem_country_anim")->setSkin(nation);
  CommanderTexPool.ShowFrame(node->At("commander_portrait"), "hero_portrait_half/" + ToText(heroModelId) + ".png");
  node->At("level_label_anim")->setSkin(GetHeroQualitySkinName(GetQuality(*model)));
  // The star row is a node with its own skin, which is set before the single stars inside it are
  // painted.
  node->At("star_anim")->setSkin("star5");
  UpdateHeroStars(node->At("star_anim"), model->int32Value("up_star"), star);
  node->At("name_label")->setString(Local::GetCommanderName(heroModelId));
}

void ShowSquareHead(const Ref<Node>& card, std::int64_t heroModelId, int star, bool isAwake) {
  const auto model = GetHeroCfgById(heroModelId);
  if (!model) return;
  CommanderTexPool.ShowFrame(card->At("head_card_icon"), SquareHead(heroModelId));
  // ShowFrame reads just the star and the awakening from the parameters, so the rest may keep
  // their defaults. The frame is never grey here.
  ShowFrame(card, "frame_bottom", *model, {.star = star, .isAwake = isAwake}, false);
}

void ShowHeroSimpleHeadIcon(const Ref<Node>& node, const HeroIconParam& param) {
  const auto model = Begin(node, param);
  if (!model) return;
  node->At("head_card_icon")->changeTextureName(SquareHead(*param.heroModelId));
  // `isGrey` has no effect in this painter: the frame keeps the hero's colours, and neither level
  // nor stars are drawn.
  ShowFrame(node, "frame_bottom", *model, param, false);
  UpdateWeaponIcon(param.weaponLvl, node->Find("plus_lv_anim"));
}

// A missing badge is ignored, so callers can pass on the result of Find directly. The level is
// written only when it is above 0; otherwise the badge is just hidden.
void UpdateWeaponIcon(int weaponLvl, const Ref<Node>& badge) {
  if (!badge) return;
  badge->setVisible(weaponLvl > 0);
  if (weaponLvl <= 0) return;
  badge->At("lv_label")->setString(std::to_string(weaponLvl));
  // One is subtracted first so that a full 50 still belongs to its own group: level 50 gives
  // picture 1, level 51 picture 2.
  const int picture = (weaponLvl - 1) / 50 + 1;  // a new one every 50 levels
  badge->At("icon")->changeTextureName(
      "ui_common_hard_edge/bottom_battlefield_plus_lv" + std::to_string(picture) + ".png");
}

std::string GetHeroCardFrameSkinName(int quality, int star, bool isAwake) {
  const auto key = [](std::int64_t ofQuality, std::int64_t ofStar, std::int64_t awake) {
    // The separators keep different combinations apart: without them quality 1 with star 11 and
    // quality 11 with star 1 would share a key. Quality 4, star 3, awakened is "4_3_1".
    return std::to_string(ofQuality) + "_" + std::to_string(ofStar) + "_" + std::to_string(awake);
  };
  auto& skins = gHeroData.heroesColor;
  // The index is built once and then kept in gHeroData. Rows that share a key overwrite each
  // other, so the last one counts.
  if (skins.empty()) {
    for (const auto& row : TD.getTable("ct_hero_color").m_rows) {
      skins[key(row->intValue("quality"), row->intValue("star"), row->intValue("awake"))] = row->strValue("skin");
    }
  }
  return FindRecord(skins, key(quality, star, isAwake));
}

// ---- Qualities ----

std::string GetHeroQualitySkinName(int quality) { return GetText(quality, &Quality::skin); }
std::string GetHeroQualityBgSkinName(int quality) { return GetText(quality, &Quality::backdrop); }
std::string GetHeroQualityBgSkinName2(int quality) { return GetText(quality, &Quality::glow); }

std::optional<std::uint32_t> GetHeroQualityColor(int quality) {
  const auto color = GetHeroQualityColor4B(quality);
  // The lowest byte is the opacity, which the shift drops: 0x11223344 becomes 0x112233.
  return color ? std::optional(*color >> 8) : std::nullopt;
}

std::optional<std::uint32_t> GetHeroQualityColor4B(int quality) {
  // The range is checked here so that GetItemQualityColorValue is asked only about hero qualities;
  // others give no colour.
  if (quality < 1 || quality > std::ssize(kQualities)) return {};
  return GetItemQualityColorValue(quality);
}

// Stars 1 and 2 give quality 1, 3 gives 2, 4 gives 3 and 5 gives 4. Stars 6 to 10 give 5, and 11
// or more give 6. Values below 1 are raised to quality 1.
int GetHeroQualityByStar(int star) { return star >= 11 ? 6 : star >= 6 ? 5 : std::max(star - 1, 1); }

std::uint32_t GetHeroQualityColor4BByStar(int star) {
  const int quality = GetHeroQualityByStar(star);
  // Star 7 has quality 5 and takes colour 6, while star 12 has quality 6 and takes colour 5. Lower
  // qualities keep their own colour.
  return GetItemQualityColorValue(quality == 6 ? 5 : quality == 5 ? 6 : quality);  // gold stars come before red ones
}

// ---- Awakening ----

bool GetHeroIsAwakeByHeroData(const Ref<HeroRecord>& heroData) {
  if (!heroData) return false;
  // A hero without an entry for this skill counts as not awakened. `find` is used because it
  // doesn't add an entry to the record.
  const auto level = heroData->awakes.find(kAwakeSkill);
  return level != heroData->awakes.end() && level->second >= 1;
}

std::string GetHeroAwakeTalentColor(int awakeType) {
  constexpr const char* kColors[] = {"blue", "red", "yellow"};
  return awakeType >= 1 && awakeType <= std::ssize(kColors) ? kColors[awakeType - 1] : "";
}

std::string GetHeroAwakeTalentIconSkin(int awakeType, int level, bool isActive, bool isSelect) {
  const bool isBig = level == 3 || level == 7;
  return (isActive ? GetHeroAwakeTalentColor(awakeType) : "grey") + (isBig ? "2" : "1") + (isSelect ? "_select" : "");
}
