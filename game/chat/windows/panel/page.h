// What the parts of the chat panel stand on: the page that shows, and the panel's repaint.
#pragma once

#include "game/chat/data_chat.h"
#include "host/ui/scroll_slider.h"
#include "host/ui/window.h"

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
