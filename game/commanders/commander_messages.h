// What the commanders ask of the server. The heroes ask under the same names, with fields of their own.
#pragma once

#include <cstdint>
#include <vector>

#include "game/items/items.h"
#include "game/player/commanders.h"
#include "host/net/records.h"

struct CommanderReply {
  Ref<CommanderRecord> heroInfo;  // as he is now
};

struct CommanderLevelUpRequest {
  static constexpr auto kMessage = "Protocol3401";
  using Reply = CommanderReply;
  std::int64_t heroId = 0;
  std::vector<ItemRecord> items;  // experience
};

struct CommanderGarrisonRequest {
  static constexpr auto kMessage = "Protocol3407";
  using Reply = EmptyReply;
  CommanderGarrisonInfo garrisonInfo;  // the whole of it, as it shall be
};
