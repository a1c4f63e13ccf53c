// How heroes are drawn: heads, frames, quality colours.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class Node;
struct BattleHeroRecord;
struct HeroRecord;

struct HeroIconParam {
  std::optional<std::int64_t> heroModelId;  // without it nothing is drawn
  int star = 0;
  std::optional<int> level, stage;
  bool isAwake = false, isGrey = false;
  std::string animName = "Push", skinName = "ordinary";
  int weaponLvl = 0;  // 0: no badge
};

// What the painters need to draw a hero as he is now.
HeroIconParam DescribeHero(const HeroRecord& hero, const std::string& skinName = "ordinary");
HeroIconParam DescribeHero(const BattleHeroRecord& hero);  // as he was in that battle

// The painters fill a node that the caller has made from a layout. A model without a row of ct_hero leaves it as it is.
void ShowHeroCardIcon(const Ref<Node>& node, const HeroIconParam& param);   // a card with the hero's name
void ShowHeroCardIcon2(const Ref<Node>& node, const HeroIconParam& param);  // a card with the square head
void ShowHeroHeadIcon(const Ref<Node>& node, const HeroIconParam& param);
// A card without marks and without its line of text, as in lists; the caller may show them afterwards.
void ShowPlainCard(const Ref<Node>& card, const HeroIconParam& param);
void ShowPlainCard(const Ref<Node>& card, const HeroRecord& hero, const std::string& skin);  // with his stage
// A cell in the list of heroes who may be chosen as material. Without a hero, it is the cell that leads to more of
// them.
void ShowMaterialCell(const Ref<Node>& cell, const Ref<HeroRecord>& hero, const std::string& skin = "ordinary");
// The tall card with his half portrait before the colours of his nation; without a level, and with room for five stars.
void ShowHeroPortraitCard(const Ref<Node>& node, std::int64_t heroModelId, int star, const std::string& skin);
void ShowHeroSimpleHeadIcon(const Ref<Node>& node, const HeroIconParam& param);                // head and frame
void ShowSquareHead(const Ref<Node>& card, std::int64_t heroModelId, int star, bool isAwake);  // the card's look stays
void UpdateWeaponIcon(int weaponLvl, const Ref<Node>& badge);                                  // hidden at level 0

// The skin of a card's frame; empty when the combination has none.
std::string GetHeroCardFrameSkinName(int quality, int star, bool isAwake = false);

// ---- Qualities 1 to 6; others have empty answers ----

std::string GetHeroQualitySkinName(int quality);                  // "c" to "sss"
std::string GetHeroQualityBgSkinName(int quality);                // of cards and items
std::string GetHeroQualityBgSkinName2(int quality);               // of the glow behind a recruited hero
std::optional<std::uint32_t> GetHeroQualityColor4B(int quality);  // 0xRRGGBBAA
int GetHeroQualityByStar(int star);

// ---- Awakening ----

bool GetHeroIsAwakeByHeroData(const Ref<HeroRecord>& heroData);
std::string GetHeroAwakeTalentColor(int awakeType);  // of talent line 1 to 3
std::string GetHeroAwakeTalentIconSkin(int awakeType, int level, bool isActive, bool isSelect = false);

// ---- Given by the game's interfaces; nothing here calls them yet ----

std::optional<std::uint32_t> GetHeroQualityColor(int quality);  // 0xRRGGBB
std::uint32_t GetHeroQualityColor4BByStar(int star);            // of the star icons, not of that star's quality
