// Battle reports of the shared maps, as the server writes them: the marches on both sides, and what became of them
// round by round. `bid` tells a unit within its march: for heroes and the elite army the place in the formation,
// from 1.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "host/ref.h"

// A hero as it marched.
struct SLGReportHero {
  std::int64_t modelId = 0;
  int level = 0, star = 0, weaponLvl = 0;
  bool awaken = false;
  double maxHp = 0;
};

// A hero in one round.
struct SLGRoundHero {
  int bid = 0;
  double power = 0, damage = 0, hurt = 0, curHp = 0;
};

struct SLGRoundElite {
  int bid = 0;  // 0: no elite army
  double count = 0, lose = 0, power = 0, damage = 0;
};

// One side in one round.
struct SLGBattleSide {
  std::int64_t marchId = 0;
  std::vector<SLGRoundHero> heroes;
  std::optional<SLGRoundElite> elite;
};

// A report as it is stored.
struct SLGReportRecord {
  std::int64_t reportId = 0, time = 0, mapId = 0;  // time in ms
  bool read = false;
  std::int64_t cfgId = 0;  // of the monster that was fought
};

// Reports as the server hands them over.
struct SLGReportLists {
  std::vector<Ref<SLGReportRecord>> monsterReport, resourceReport, assembleMonsterReport, invasionReport, pvpReport;
};

// Merge what has come. With isDelete the list doesn't count: what the player has read goes.
void UpdateSLGMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGResourceReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGAssembleMonsterReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGPvpReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);
void UpdateSLGInvadeReport(const std::vector<Ref<SLGReportRecord>>& reports, bool isDelete = false);

// A report in the list of the mail window.
struct SLGReportEntry {
  std::string pageType;  // monster, resource, gve, pvp, invade
  int reportType = 0;    // the same for the server: 0, 2, 1, 3, 4
  std::int64_t reportId = 0, time = 0, mapId = 0;
  Ref<SLGReportRecord> serverData;  // absent for resources, whose reports share one entry
};
