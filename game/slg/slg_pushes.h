// What the server pushes about the shared maps.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "game/common/player_text.h"
#include "game/slg/slg_records.h"
#include "game/slg/slg_report.h"

struct RadarUnitDetails;

// Units name players and alliances only by ID, so the records of those come along in lists of
// their own.
struct SLGUnitsPush {
  static constexpr auto kMessage = "Protocol26001";
  std::vector<Ref<AllianceSimpleRecord>> alliance;
  std::vector<Ref<SLGUnitData>> unit;
  std::vector<Ref<PlayerSimpleRecord>> player;
  std::vector<std::int64_t> removed;
  std::vector<TilePoint> removedPos;  // where they stood
};

struct SLGMarchesPush {
  static constexpr auto kMessage = "Protocol26002";
  std::vector<Ref<PlayerSimpleRecord>> player;
  std::vector<Ref<AllianceSimpleRecord>> alliance;
  std::vector<std::int64_t> removed;
  std::vector<Ref<SLGMarchData>> march;
};

struct SLGTroopsPush {
  static constexpr auto kMessage = "Protocol26003";
  std::vector<Ref<SLGTroopData>> troop;
  std::vector<Ref<SLGMarchData>> march;
  // Optional, unlike `removed` in the other pushes: an unset list can be told from an empty one.
  std::optional<std::vector<std::int64_t>> removed;
};

// Has the same base as SLGMilitaryReply, so a field added to SLGMilitaryChange appears in the push
// and in the reply alike.
struct SLGMilitaryPush : SLGMilitaryChange {
  static constexpr auto kMessage = "Protocol26004";
  std::vector<std::int64_t> removed;
};

struct SLGReportsPush : SLGReportLists {
  static constexpr auto kMessage = "Protocol26005";
  // Unset when the push says nothing of energy; a plain SLGEnergy would read as 0 of 0.
  std::optional<SLGEnergy> energy;
};

struct SLGCityDefeated {
  PlayerText name;  // the one who has beaten the player's city
};
struct SLGFreeMigrate {
  std::int64_t cfgId = 0;
};
// Only one of the members is set.
struct SLGOutcomePush {
  static constexpr auto kMessage = "Protocol26006";
  std::optional<SLGBattleResult> monsterBattleEnd;
  std::optional<SLGCityDefeated> cityDefeated;
  std::optional<SLGFreeMigrate> capitalFreeMigrate;
};

struct SLGTerritoryPush {
  static constexpr auto kMessage = "Protocol26007";
  std::map<std::int64_t, SLGMapAlliance> capitalAlliInfo;
  std::map<std::int64_t, std::int64_t> capitalAlliCfgId;
  std::int64_t mapId = 0;
  std::map<std::int64_t, std::int64_t> chunkOccupierId;
};

struct SLGMembersPush {
  static constexpr auto kMessage = "Protocol26008";
  std::map<std::int64_t, TilePoint> memberPoint;
};

struct SLGFlagsPush {
  static constexpr auto kMessage = "Protocol26009";
  // Keyed by the marked unit's ID, or by kRallyPoint (-1) for the rally point, which has no unit's
  // key.
  std::map<std::int64_t, Ref<SLGFlag>> updated;
  std::vector<std::int64_t> removed;
};

struct SLGMapPush {
  static constexpr auto kMessage = "Protocol26010";
  // Entering a map builds a layout only for IDs above 0, so the default names no map.
  std::int64_t mapId = 0;
};

struct SLGScoresPush {
  static constexpr auto kMessage = "Protocol26011";
  // Both by task group, as in SLGTaskState; its `claimed` list isn't part of this push.
  std::map<std::int64_t, std::int64_t> selfScore, alliScore;
};

struct SLGUnitDetailsPush {
  static constexpr auto kMessage = "Protocol26012";
  std::vector<Ref<RadarUnitDetails>> unitDetails;
};
