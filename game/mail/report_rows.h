// A report of a battle on the shared maps as the mail window tells it: row by row. The first page is an overview with
// all marches and rounds; from there a page leads into each round. Small battles only have the page of a round.
//
// The rows are created anew with each call, and refer to the report's own records. Their texts are ready to be shown.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/player/player_records.h"
#include "game/slg/slg_report.h"

// The kinds of rows.
namespace SLGReportRow {
inline constexpr int tabs = 1;        // of a round's page
inline constexpr int powerTitle = 2;  // the title of a section, with the power of both sides
inline constexpr int arraying = 3;    // both formations
inline constexpr int equip = 4;       // of a hero on each side
inline constexpr int skin = 5;
inline constexpr int addition = 6;       // the heroes' bonuses
inline constexpr int countCaptions = 7;  // above the numbers of soldiers
inline constexpr int total = 8;
inline constexpr int armyCount = 9;  // the soldiers of an area
inline constexpr int title = 10;
inline constexpr int lossCaptions = 11;  // above the dead and those who are left
inline constexpr int armyLoss = 12;
inline constexpr int heroOutput = 13;  // what a hero on each side has dealt, or taken
inline constexpr int pvpHeader = 14;
inline constexpr int marches = 15;
inline constexpr int round = 16;
inline constexpr int reward = 17;
inline constexpr int energy = 18;
inline constexpr int npcHeader = 19;
inline constexpr int damage = 20;  // all that the attackers have dealt
inline constexpr int last = damage;
}  // namespace SLGReportRow

struct SLGMailItemPrototype {
  double itemHeight = 0;
  const char* aniName = "";
};
std::optional<SLGMailItemPrototype> GetSLGMailItemPrototype(int prototype);

// The monster that the report is about.
struct SLGMailNpcData {
  int level = 0;
  std::string npcIcon;  // empty in battles of players
};
SLGMailNpcData GetSLGMailNpcData(const SLGReportEntry& entry);

// A unit in its slot.
struct SLGFormationEntry {
  bool isHero = false;
  SLGReportHero heroBase;
  SLGRoundHero heroRound;
  BattleTroopRecord eliteData;  // in place of a hero
};

// One side of a row. Each kind of row fills what it shows.
struct SLGReportSide {
  Ref<PlayerSimpleRecord> player;  // empty: nobody stands here
  Ref<AllianceSimpleRecord> alliance;
  bool isEnemy = false;
  std::optional<TilePoint> point;
  Ref<SLGReportMarch> march;
  std::optional<SLGBattleSide> roundForm;      // the side in the round
  std::map<int, SLGFormationEntry> formation;  // by slot, 1 to 6
  std::optional<SLGReportHero> hero;
  SLGRoundHero heroRound;
  std::optional<BattleTroopRecord> soldier;
  double num = 0, lose = 0;  // soldiers left, and dead
  std::string text1, text2;  // its power, or its two captions

  bool IsRobot() const { return player && player->isRobot; }
};

struct SLGReportViewRow {
  int prototypeType = 0;                // of SLGReportRow
  std::string title, title2;            // title2: the caption of the reward below
  SLGReportSide leftData, rightData;    // the attacker, the defender
  SLGMailNpcData npc;                   // in headers, marches and rounds
  bool isWin = false;                   // headers: the player won; on a round's page and in round rows: the attacker
  bool isBack = false;                  // there is an overview to go back to
  bool isShow = false;                  // with buttons that explain
  bool isPvp = false;                   // arraying
  std::int64_t time = 0, reportId = 0;  // of the report; arraying: of the round's replay
  int roundNum = 0;                     // tabs, rounds; from 1
  std::vector<std::string> tagStr;      // the tabs
  Ref<Award> reward;
  double maxHp = 0, maxAtk = 0;  // addition: the larger bonuses
  std::string skin;              // heroOutput: "blue" dealt, "red" taken
  double fragment = 0;           // heroOutput: the most that a hero has
};

// The tabs of a round's page, by their names: "hero", "army", "record".
std::vector<std::string> GetSLGMailTagNames(const SLGReportEntry& entry);

bool GetSLGMailViewRound(const SLGReportEntry& entry);  // the first page is an overview
std::vector<SLGReportViewRow> GetSLGMailViewData(const SLGReportEntry& entry);
// The page of a round, from 1.
std::vector<SLGReportViewRow> GetSLGMailViewDataOne(const SLGReportEntry& entry, int round, const std::string& tagName);
