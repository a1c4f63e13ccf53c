// What one march looks like. These functions see the march that they dress and the stage, and nothing else of the map.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/slg/data_slg.h"
#include "game/slg/windows/map/stage.h"

struct MarchObject {
  Ref<SLGMarchData> march;  // the record handled last; none for the radar's
  Ref<Node> anim, tip;
  std::vector<Ref<Node>> line;    // its route, a node a segment
  std::vector<Ref<Node>> bodies;  // what turns with the direction
  int mapViewIdx = 0;             // as of the anim, like MapObject's
  std::string viewParam;
  bool isDie = false;        // removed when its way ends
  bool isAttacking = false;  // its target is there, and the fight is shown
  // The anim's way: on the last leg, the same record and level would give it the move that it already has.
  Ref<SLGMarchData> moving;
  bool isOnLastLeg = false;
  double clockGap = 0;  // server time minus frame time when it set out or was first seen, in seconds
};

struct MarchLook {
  std::string viewParam, file;  // "hide": none
};
inline constexpr char kFormation[] = "slg_march_hero_position.ani";  // of troops
inline constexpr char kMarchTip[] = "slg_march_name_single.ani";     // a player's name
inline constexpr int kMarchTipZOrder = 30'000;
inline constexpr std::uint32_t kOwnMarchLine = 0xcdff61;

MarchLook GetMarchLook(const SLGMarchData& march, const Ref<ConfigRow>& level);
bool ShowsMarchesAlike(const ConfigRow& level, const ConfigRow& other);
void DressMarch(MapStage& stage, MarchObject& object, const SLGMarchData& march, const Ref<SLGMarchData>& oldMarch);
Ref<Node> MakeMarchTip(MapStage& stage, const SLGMarchData& march);  // its name
// A line keeps its colour. Marches in a state that march_motion.cpp doesn't know have neither a line nor an anim.
std::uint32_t GetMarchLineColor(const SLGMarchData& march);
bool IsSimplified(const SLGMarchData& march);
bool IsAirplaneInvasion(const SLGMarchData& march);
void UpdateHeroHead(const Ref<Node>& cardAnim, const BattleHeroRecord& heroData);
void PlayMarchUnits(const Ref<Node>& marchAnim, const std::string& animation);  // unless they play it already

// Which of skinCount skins faces in a direction. The angle goes clockwise from straight up.
std::string GetSkinNameByAngle(double angle, int skinCount);
