// Two bubbles of single windows: the legion war's action points, and the vote on a server transfer.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

#include "host/ref.h"
#include "host/ui/geometry.h"

class Node;

// An arrow bubble; its row of ct_tips says where it stands.
struct GameTipParam {
  Ref<Node> parent;  // nothing opens without one
  std::int64_t tipsId = 0;
  std::optional<int> tipType;  // of RecoverTimeType: the bubble counts down to the next point
};
void showGameTips(const GameTipParam& param);

struct TransferAgreeParam {
  Ref<Node> parent;
  std::string skin;                          // "up" or "down"
  std::function<void(int choice)> callback;  // 1 agree, 2 disagree
  Point offsetPos;
};
void ShowTransferServerAgree(const TransferAgreeParam& param);
