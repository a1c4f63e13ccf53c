// What the parts of the chat panel know of it: the page that shows, and how to have it repainted.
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

// For answers: repaints the chat that is open by then, if any. Its lists may keep their places.
void RedrawChat(bool isKeepPosition = false);
