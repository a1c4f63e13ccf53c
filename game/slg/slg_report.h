// Battle reports of the shared maps, as the server writes them: the marches on both sides, and what became of them
// round by round. `bid` identifies a unit within its march: for heroes and the elite army the place in the formation,
// from 1.
//
// gSLGData keeps the reports by kind. The mail window shows them in one list, in which all reports on gathering share
// one entry.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/battle/battle_units.h"
#include "game/slg/slg_records.h"
#include "host/ref.h"

struct AllianceSimpleRecord;
struct Award;
struct HeroEquipRecord;
struct PlayerSimpleRecord;
struct SLGFrontReport;

// ---- What marched ----

struct SLGReportHero {
  std::int64_t modelId = 0;
  int level = 0, star = 0, weaponLvl = 0;
  bool awaken = false;
  double maxHp = 0;
  std::vector<Ref<HeroEquipRecord>> equips;
  std::vector<std::int64_t> unlockedSkinIds;
};

struct SLGReportElite {
  int bid = 0;  // 0: no elite army
  std::int64_t modelId = 0;
  int level = 0;
  double attack = 0, hp = 0;
  double fightCount = 0, lostCount = 0, maxCount = 0;
};

struct SLGReportMarch {
  std::int64_t playerId = 0;
  std::optional<TilePoint> point;
  std::map<int, SLGReportHero> hero;               // by `bid`
  std::map<std::int64_t, BattleTroopRecord> army;  // by barracks
  std::optional<SLGReportElite> elite;
  double buildingPower = 0;
};

// ---- What became of it in a round ----

struct SLGRoundHero {
  int bid = 0;
  double power = 0, damage = 0, hurt = 0, curHp = 0;
};

struct SLGRoundElite {
  int bid = 0;  // 0: no elite army
  double count = 0, lose = 0, power = 0, damage = 0;
};

struct SLGRoundTroop {
  std::int64_t bid = 0;                   // the barracks
  double count = 0, lose = 0, power = 0;  // left, and dead
};

// One side in one round.
struct SLGBattleSide {
  std::int64_t marchId = 0;
  std::vector<SLGRoundHero> heroes;
  std::optional<SLGRoundElite> elite;
  std::vector<SLGRoundTroop> armies;
  double heroHpUp = 0, heroAtkUp = 0;  // the bonuses of its heroes, fractions
};

struct SLGBattleRound {
  SLGBattleSide attacker, defender;
  std::int64_t winner = 0;    // a march
  std::int64_t reportId = 0;  // of its replay; 0: there is none
};

// ---- The reports ----

struct SLGBattleReport {
  std::map<std::int64_t, Ref<PlayerSimpleRecord>> player;
  std::map<std::int64_t, Ref<AllianceSimpleRecord>> alliance;
  std::map<std::int64_t, Ref<SLGReportMarch>> march;
  std::int64_t attackerCaptainId = 0, defenderCaptainId = 0, winnerId = 0;  // marches
  std::vector<SLGBattleRound> round;
};

// A report as it is stored: of a battle, or of what was gathered.
struct SLGReportRecord {
  static constexpr const char* kChoice[] = {"awardOrNot", "award"};
  std::int64_t reportId = 0, time = 0, mapId = 0;  // time in ms
  bool read = false;
  std::int64_t cfgId = 0;  // the monster that was fought, or the place of the resources
  std::optional<TilePoint> point;
  std::optional<int> costEnergy;
  std::string awardOrNot;  // "award" when it tells of a reward
  Ref<Award> award;
  bool claimed = false;         // what was gathered has been fetched
  Ref<SLGBattleReport> report;  // the battle
};

// Reports as the server hands them over.
struct SLGReportLists {
  std::vector<Ref<SLGReportRecord>> monsterReport, resourceReport, assembleMonsterReport, invasionReport, pvpReport;
};

// Merge new reports. With isDelete the list is ignored, and the reports that the player has read are removed; those on
// gathering only if he has also fetched the resources.
void UpdateSLGMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGResourceReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGAssembleMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGPvpReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGInvadeReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGPvpReportDetailUrlPrefix(const std::string& prefix);

std::vector<Ref<SLGReportRecord>> GetSLGResourceReport();  // the latest first

// ---- The list of the mail window ----

// How a battle ended for the player.
namespace SLGWinState {
inline constexpr int none = 0;
inline constexpr int attackWon = 1;
inline constexpr int defenceLost = 2;
inline constexpr int defenceWon = 3;
inline constexpr int attackLost = 4;
}  // namespace SLGWinState

struct SLGReportEntry {
  std::string pageType;  // monster, resource, gve, pvp, invade
  std::string name;      // the kind's report; empty for battles of players
  int reportType = 0;    // the same for the server: 0, 2, 1, 3, 4
  std::int64_t reportId = 0, time = 0, mapId = 0;
  bool isRead = false, showRed = false;

  // A battle.
  Ref<SLGReportRecord> serverData;
  Ref<SLGBattleReport> report;
  int winState = SLGWinState::none;
  Ref<PlayerSimpleRecord> enemyPlayer;  // these two for battles of players
  Ref<AllianceSimpleRecord> enemyAlli;

  std::vector<Ref<SLGReportRecord>> resourceReports;  // all that was gathered, the latest first
};

std::vector<Ref<SLGReportEntry>> GetSLGAllReport();  // the latest first
int GetSLGMailRedDotNum();                           // those with a red point

// The player has opened an entry: tells the server, and marks the entry here when the reply arrives.
void SendMsgReportRead(const Ref<SLGReportEntry>& entry);
void UpdateSLGReportRed(const SLGReportEntry& entry);

// Opens the details of a battle for a front: 1 its log, 2 the bonuses. What isn't on the device yet is fetched first;
// then the mail window, if it is open, calls again on e_event_resouce_download_success.
void ReplaySLGBattleRecord(int tabIndex, const Ref<SLGFrontReport>& report);

// ---- Given by the game's interfaces; nothing here calls them yet ----

// The latest first.
std::vector<Ref<SLGReportRecord>> GetSLGMonsterReport();
std::vector<Ref<SLGReportRecord>> GetSLGAssembleMonsterReport();
std::vector<Ref<SLGReportRecord>> GetSLGInvadeReport();
