// What the formation windows that show the city's own buildings have in common: the hero camps, the elite camp and the
// barracks, with the units in them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "host/ref.h"

class Node;
struct AnimationSet;
struct HeroRecord;
struct TRBBuilding;

// The card around the button of a camp or a barracks. It also holds the one that speeds up the work there.
Ref<Node> GetUnitCard(const Ref<Node>& button);

// A unit in its place. aimSkin is the direction that it faces, if it can aim.
void ShowUnitModel(const Ref<Node>& node, const Ref<AnimationSet>& look, const std::string& aimSkin = "F4");
void ShowHeroAtHome(const Ref<Node>& node, const Ref<HeroRecord>& hero);  // as he stands in the city
void ShowSoldierModel(const Ref<Node>& node, std::int64_t armyId);
void refreshEliteArmyAnim(const Ref<Node>& node, std::int64_t eliteId, const std::string& skin = "F4");
void refreshEliteArmyHead(const Ref<Node>& node, std::int64_t eliteId);

// Tells which headquarters level allows the building of this number, from 1; empty when none does.
std::string DescribeUnlock(std::int64_t modelId, int number);
std::string DescribeEliteLock();  // why there can't be an elite camp yet; empty when there can

// The state of a barracks; the first one in the city is number 1.
enum BarrackState { kBarrackLocked, kBarrackUnbuilt, kBarrackInBuild, kBarrackInLevelup, kBarrackBusy, kBarrackIdle };
struct BarrackLook {
  BarrackState state = kBarrackLocked;
  std::string skin, work;  // the work is a text; empty when nothing is built there
};
BarrackLook GetBarrackLook(const TRBBuilding* barrack, int number);  // null: there is none
// Why the player can't choose an army for the barracks; nothing when he can, or when he could build the barracks.
std::optional<std::string> DescribeBarrackRefusal(BarrackState state, int number);

// Has the player build what is missing: closes all windows, and points at the city's button once he is there.
void GotoBuildNew(std::int64_t modelId);
void PointAtBuildingList(std::int64_t modelId);  // the same in the city
// The same from another scene: enters the city first.
void EnterCityToBuild(std::int64_t modelId);

void UseNationSprites();  // loads the pictures of the player's nation, for lists of its armies
