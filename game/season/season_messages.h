// The season's messages (game/season/data_season.h).
#pragma once

#include <optional>

#include "game/battle/battle_reports.h"
#include "game/season/data_season.h"
#include "host/net/records.h"

struct Award;

// The season may be null, which RequestPvpSeasonInfo treats as no answer.
struct PvpSeasonReply {
  Ref<PvpSeasonRecord> season;
};
struct PvpSeasonRequest {
  static constexpr auto kMessage = "Protocol1505";
  using Reply = PvpSeasonReply;
};

struct PvpRewardReply {
  Ref<Award> award;
};
struct PvpRewardRequest {
  static constexpr auto kMessage = "Protocol1508";
  using Reply = PvpRewardReply;
  std::int64_t cfgId = 0;
};

struct PvpReportsReply {
  std::vector<Ref<PvpBattleRecord>> record;
};
struct PvpReportsRequest {
  static constexpr auto kMessage = "Protocol1509";
  using Reply = PvpReportsReply;
};
// Its reply has no data, so the sender itself has to update the stored season.
struct PvpShieldRequest {
  static constexpr auto kMessage = "Protocol1510";
  using Reply = EmptyReply;
};

struct PvpAttackedPush {
  static constexpr auto kMessage = "Protocol11560";
  std::vector<Ref<PvpBattleRecord>> record;
};
struct PvpTierPush {
  static constexpr auto kMessage = "Protocol21561";
  // Optional, because an absent ID must differ from a given one: Take sees a change of season only
  // when both are there.
  std::optional<std::int64_t> fromSeasonId, toSeasonId;
  std::optional<int> fromTier;
  int toTier = 0;
};
