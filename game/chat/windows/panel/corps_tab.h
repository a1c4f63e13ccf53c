// The alliance's tab, which has two pages: its chat, where a notice may be pinned, and all notices. A player without an
// alliance finds the way to one.
#pragma once

#include "game/chat/windows/panel/page.h"

struct AllianceNoticeRecord;

class ChatCorpsTab {
 public:
  explicit ChatCorpsTab(WindowBase& chat) : chat_(chat) {}

  void OnOpenWindow(int page) { corpsPageIdx_ = page == kNotices ? kNotices : kChat; }
  bool IsChat() const { return corpsPageIdx_ == kChat; }
  bool UpdateUI(bool isKeepPosition);  // false: it has no place for messages
  void UpdateCorpsOnlineNum();         // asks the server
  void OnButton(const Ref<Node>& button);

 private:
  static constexpr int kChat = 1, kNotices = 2;

  void ShowCorpsView();
  void ShowCorpsOnlineNum() const;
  void PrepareCorpsNoticeData();
  void UpdateCorpsNoticeList(bool isKeepPosition);

  WindowBase& chat_;
  int corpsPageIdx_ = kChat;
  Ref<AllianceNoticeRecord> topCorpsNoticeData_;  // the pinned one
  std::vector<Ref<AllianceNoticeRecord>> noticeList_;
  Ref<GUIScrollSlider> noticeScrollSlider_;
};
