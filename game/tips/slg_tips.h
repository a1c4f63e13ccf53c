// What the shared maps show about troops: the breakdowns of their strength, the cards of units in battle reports, and
// the bubble of the special units.
#pragma once

#include <string>
#include <vector>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct RadarUnitDetails;
struct SLGBattleSide;
struct SLGReportEntry;
struct SLGReportHero;
struct BattleTroopRecord;
struct SLGRoundHero;

// ---- The breakdown of a strength ----

struct SLGTeamTipParam {
  Ref<Node> parent;     // nothing opens without one
  int teamIndex = 0;    // the troop's slot
  Point point{0.5, 0};  // the tip's own point that is put at the position; 0.5, 0: the tip lies above it
  Point offsetPos{0, 22};
};

void ShowSLGTeamHeroFight(const SLGTeamTipParam& param);   // power
void ShowSLGTeamHeroGather(const SLGTeamTipParam& param);  // load

struct SLGMailFightTipParam {
  Ref<Node> parent;
  const SLGBattleSide* mailData = nullptr;  // read during the call
  Point point{0.5, 0};
  Point offsetPos{0, 22};
};

void ShowSLGMailHeroAndEliteFight(const SLGMailFightTipParam& param);  // the power of one side of a report

void ShowSLGDefTips(const Ref<Node>& node);  // a tip beside the node: what the morale of a front is

// ---- Cards in battle reports ----

void UpdateArmyItem(const Ref<Node>& card, const BattleTroopRecord& army);
void UpdateArmyItemProgress(const Ref<Node>& card, const BattleTroopRecord& army);  // with a bar of what is left
// For a robot the head is that of the monster that the report is about.
void UpdateSLGMailHeroHead(const Ref<Node>& card, const SLGReportHero& hero, const std::string& skin = "green",
                           bool isRobot = false, const Ref<SLGReportEntry>& mailData = {});
void UpdateSLGMailHeroHp(const Ref<Node>& card, const SLGRoundHero& roundHero, const SLGReportHero& hero);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// Special units are boxes, monster transports and the giant cannon. The text tells how many there are, or what happened
// to the cannon. Boxes have a number, 1 to 3.
std::string SetSLGSpecialUnitStr(const RadarUnitDetails& unit, int boxNumber = 0);

struct SLGSpecialUnitTipParam {
  Ref<Node> parent;
  std::vector<Ref<RadarUnitDetails>> unit;  // the three kinds of boxes, or one unit
  Point offsetPos{26, 0};
};
void ShowSLGSpecialUnit(const SLGSpecialUnitTipParam& param);

struct SLGSpecialUnitText {
  double width = 0;
  std::string text;
};
double SetSLGSpecialUnitWidth(const std::string& text);  // the width of a row with that text
SLGSpecialUnitText SetSLGSpecialUnitWidthMax(const std::string& text, double width);  // at least the given one
