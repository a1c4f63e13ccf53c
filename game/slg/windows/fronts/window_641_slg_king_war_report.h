// Window 641 shows a battle for a front: its log, round by round, or the bonuses of both sides. The log is a file of
// its own, which ReplaySLGBattleRecord (game/slg/slg_report.h) downloads before it opens the window.
//
// Every troop stands on one of two sides; those on the player's own are friends.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/slg/slg_report.h"
#include "host/ref.h"

// ---- What the report itself says ----

struct SLGFrontLeader {
  bool atk = false;  // the side
  Ref<PlayerSimpleRecord> player;
  std::map<int, double> benefit;  // fractions by buff
};

struct SLGFrontReport {
  std::string detailUri;  // where the log can be downloaded
  bool selfAtkSide = false;
  std::vector<SLGFrontLeader> troop;  // of both sides
};

// ---- The log ----

struct SLGLogTroop {
  std::int64_t troopId = 0, playerId = 0;
  bool atkSide = false;
  std::vector<SLGReportHero> hero;  // the first one commands
  double initHp = 0, hurtHp = 0, lostHp = 0;
};

struct SLGLogProfile {
  std::vector<Ref<PlayerSimpleRecord>> player;
  std::vector<Ref<AllianceSimpleRecord>> alliance;
  std::vector<SLGLogTroop> troop;
};

struct SLGLogRoundTroop {
  std::int64_t troopId = 0;
  double initHp = 0, lostHp = 0, initDef = 0, lostDef = 0;
};

struct SLGLogTarget {
  std::int64_t defTroopId = 0;
  double hpLost = 0, defLost = 0;
};

struct SLGLogAttack {
  std::int64_t atkTroopId = 0;
  bool strike = false;  // a counter-attack
  std::vector<SLGLogTarget> target;
};

struct SLGLogRound {
  int tick = 0;  // its number
  std::vector<SLGLogRoundTroop> troop;
  std::vector<SLGLogAttack> event;
};

struct TRBMapPvpReportDetail {
  SLGLogProfile profile;
  std::vector<SLGLogRound> round;
};

struct SLGKingWarReportParam {
  static constexpr int kWindow = 641;
  int tabIndex = 1;  // 1 the log, 2 the bonuses
  Ref<TRBMapPvpReportDetail> reportDetails;
  Ref<SLGFrontReport> report;
};
