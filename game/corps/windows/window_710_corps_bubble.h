// Window 710, the bubble with actions beside a player in the alliance's windows. The opener decides what it offers.
#pragma once

#include <cstdint>

#include "game/common/player_text.h"
#include "game/corps/enums.h"
#include "game/player/player_records.h"
#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;
struct AllianceMemberRecord;
struct AllianceRecord;

struct MemberOperationParam {
  static constexpr int kWindow = 710;
  int oprationType = CORPS_OPRATION_TYPE::lookInfo;
  std::int64_t oprationPlayerId = 0;
  PlayerText oprationPlayerName;
  int oprationPlayerTitle = 0;  // of CORPS_JOB_TYPE

  // For the private chat.
  int oprationPlayerLevel = 0, oprationPlayerNation = 0;
  CosmeticRecord oprationPlayerHeadIcon, oprationPlayerHeadFrame;
  Ref<AllianceRecord> oprationPlayerAlliance;

  // What a change of title offers besides the kick.
  bool isCanUpTitle = false, isCanDownTitle = false, isTransferLeader = false;

  Point position;  // in window space
};

// The parameter for a look at this member, beside the button that was touched.
MemberOperationParam LookAtMember(const AllianceMemberRecord& member, const Ref<AllianceRecord>& alliance,
                                  const Ref<Node>& button);
