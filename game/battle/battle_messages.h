// The messages of the battles that data_battle.h starts and finishes.
#pragma once

#include "game/battle/battle_loading.h"
#include "game/battle/data_battle.h"
#include "host/net/records.h"

struct PveStartRequest : PveStartParam, BattleVersionFields {
  static constexpr auto kMessage = "Protocol1500";
  using Reply = BattleStartReply;
  std::optional<int> newguidevalue;  // the tutorial's value that this battle brings
};

struct PvpStartRequest : PvpStartParam, BattleVersionFields {
  static constexpr auto kMessage = "Protocol1506";
  using Reply = BattleStartReply;
};

struct BeatSelfStartRequest {
  static constexpr auto kMessage = "Protocol1511";
  using Reply = BattleStartReply;
  std::string battleBinMd5 = GetBattleBinMD5();
  int clientVersion = GetBattleVersion();
};

struct FriendBattleRequest : FriendBattleParam, BattleVersionFields {
  static constexpr auto kMessage = "Protocol1524";
  using Reply = BattleStartReply;
};

struct PveFinishRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1501";
  using Reply = BattleResultReply;
};

struct PvpFinishRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1507";
  using Reply = BattleResultReply;
};

struct BeatSelfFinishRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1515";
  using Reply = BattleResultReply;
};

struct FriendFinishReply {
  int battleStar = 0;
};

struct FriendFinishRequest {
  static constexpr auto kMessage = "Protocol1525";
  using Reply = FriendFinishReply;
  int battleStar = 0;
};

struct BattleSyncRequest : BattleOutcome {
  static constexpr auto kMessage = "Protocol1502";
  using Reply = EmptyReply;
};

struct BattleStarRequest {
  static constexpr auto kMessage = "Protocol1503";
  using Reply = EmptyReply;
  int battleStar = 0;
};

struct BattleOperationRequest : BattleOperationParam {
  static constexpr auto kMessage = "Protocol1504";
  using Reply = EmptyReply;
};
