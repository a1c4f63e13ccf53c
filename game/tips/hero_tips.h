// The tip of a hero: its card and what it can do, or the equipment with which it fought.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "game/heroes/data_hero.h"
#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct HeroEquipRecord;

struct HeroTipParam {
  // The equipment form, for battle reports.
  bool isShowEquip = false;
  std::vector<Ref<HeroEquipRecord>> equips;  // by slot, from slot 1; an empty Ref is an empty slot
  bool isRight = false;                      // beside the tip of a piece the hero stands on the right

  Point offsetPos;
  std::optional<Point> bgAnchorPoint;
  std::optional<Point> worldPos;  // in place of the anchor node's
  std::optional<int> windowId;    // the floating window to use
};

// With a record the hero is shown as it is; a model alone is shown fully grown, at the star that is given.
void ShowHeroTips(const Ref<Node>& anchor, std::int64_t heroModelId, const Ref<HeroRecord>& heroData = {},
                  std::optional<int> star = {}, const HeroTipParam& param = {});

// ---- What the tips of a hero and of a hero card have in common ----

struct HeroTipState {
  Ref<ConfigRow> heroConfig;
  Ref<HeroRecord> heroData;  // empty for a model
  HeroGrowth growth;
  int weaponLvl = 0;
};

HeroTipState GetFullHeroTipState(const Ref<ConfigRow>& heroConfig);  // the highest that the model can reach
// Nation, type, hit points, damage and skills, into nodes whose names both layouts share.
void UpdateHeroTipBody(const Ref<Node>& tip, const HeroTipState& hero);
// A tap on skill icon 1 to 4 opens the skill's tip. Nothing happens without a skill there.
void ShowHeroTipSkill(const Node& tip, const HeroTipState& hero, int skillPosition);
