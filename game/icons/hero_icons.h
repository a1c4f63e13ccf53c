// How heroes are drawn: heads, frames, quality colours.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class Node;

struct HeroIconParam {
  std::optional<std::int64_t> heroModelId;  // without it nothing is drawn
  int star = 0;
  std::optional<int> level, stage;
  bool isAwake = false, isGrey = false;
  std::string animName = "Push", skinName = "ordinary";
  int weaponLvl = 0;  // 0: no badge
};

void ShowHeroHeadIcon(const Ref<Node>& node, const HeroIconParam& param);
void UpdateWeaponIcon(int weaponLvl, const Ref<Node>& badge);  // hidden at level 0

// The skin of a card's frame; empty when the combination has none.
std::string GetHeroCardFrameSkinName(int quality, int star, bool isAwake = false);
std::optional<std::uint32_t> GetHeroQualityColor4B(int quality);  // 0xRRGGBBAA, for qualities 1 to 6
