// The tab for private talk: the list of conversations, or the one that is open.
#pragma once

#include "game/chat/windows/panel/page.h"

class ChatPrivateTab {
 public:
  explicit ChatPrivateTab(WindowBase& chat) : chat_(chat) {}

  void UpdateUI(bool isKeepPosition);  // all but the messages

 private:
  void ShowConversation() const;
  void PreparePrivateData();
  void UpdatePrivateList(bool isKeepPosition);
  void OnPrivateButton(const PrivateChatRecord& conversation, const Ref<Node>& row, const std::string& type) const;

  WindowBase& chat_;
  std::vector<Ref<PrivateChatRecord>> privateList_;
  Ref<GUIScrollSlider> privateScrollSlider_;
};
