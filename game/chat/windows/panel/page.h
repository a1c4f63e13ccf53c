// What the parts of the chat panel know of it: the page that shows.
#pragma once

#include <cstdint>

#include "game/chat/data_chat.h"

struct ChatPage {
  int type = CHAT_TYPE::world;
  std::int64_t targetId = 0;  // the conversation about an application
};

// Where a message written on that page goes.
struct ChatAddress {
  ChatType channel = ChatType::world;
  std::int64_t target = 0;
};
ChatAddress GetAddress(const ChatPage& page);
