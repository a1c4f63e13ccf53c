// What the player writes: the box of the alliance's chat, and the one that all other pages share. Both keep their texts
// until the chat opens again.
#pragma once

#include "game/chat/windows/panel/page.h"

class EditBox;

class ChatInput {
 public:
  explicit ChatInput(WindowBase& chat) : chat_(chat) {}

  void InitUI();
  void OnClose() const;
  void SendChatMsg(const ChatPage& page, std::function<void()> sent) const;
  void Clear(int pageType) const;  // the box of that page, of CHAT_TYPE

 private:
  const Ref<EditBox>& GetBox(int pageType) const;

  WindowBase& chat_;
  Ref<EditBox> chatInputBox_, corpsChatInputBox_;
};
