// Window 322, the chat panel. To talk to one player call PrivateChatTarget, which also works while it is open.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

struct ChatWindowParam {
  static constexpr int kWindow = 322;
  std::optional<int> pageIdx;                   // the tab to select, from 1 among those that are there
  std::optional<int> pageType;                  // of CHAT_TYPE: selects its first tab, and pageIdx is ignored
  std::optional<std::int64_t> privateTargetId;  // the player whose conversation shows; 0 the list of them
  std::int64_t targetId = 0;                    // the conversation of a server-transfer application
  int corpsPageIdx = 1;                         // 1 alliance chat, 2 alliance notices
  std::function<void(int pageIdx, int pageType)> callback;  // closed: the tab to which the opener returns
};
