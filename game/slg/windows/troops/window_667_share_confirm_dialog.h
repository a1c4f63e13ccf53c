// Window 667 asks whether to share a place on the map in the chosen chat.
#pragma once

#include <cstdint>
#include <string>

#include "game/chat/data_chat.h"
#include "host/ref.h"

struct PlayerSimpleRecord;
struct SLGUnitData;

struct SLGShareTarget {
  ChatType channel = ChatType::world;
  std::int64_t targetId = 0;  // the other player in a private chat
  std::string skin;           // of the chat's icon
  std::string name;
  Ref<PlayerSimpleRecord> player;  // in a private chat
};

struct SLGShareConfirmParam {
  static constexpr int kWindow = 667;
  SLGShareTarget target;
  Ref<SLGUnitData> unit;
};

// The chat's icon and name, in the row of a list and in the question alike.
void ShowShareTarget(const Ref<Node>& node, const SLGShareTarget& target);
