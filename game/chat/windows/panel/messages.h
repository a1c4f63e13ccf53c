// The messages of the page that shows: how each kind looks, what a tap on it does, and the notice of new ones below.
#pragma once

#include "game/chat/windows/panel/page.h"
#include "game/common/controls/countdown_labels.h"

class ChatMessages {
 public:
  // Some messages look different once their time is over; the chat is then to be drawn in the next frame.
  ChatMessages(WindowBase& chat, std::function<void()> redrawSoon) : chat_(chat), redrawSoon_(std::move(redrawSoon)) {}

  void OnOpenWindow();
  void OnUpdate() { countdowns_.Update(); }  // each frame

  void PrepareChatData(const ChatPage& page);
  void UpdateChatList(bool isKeepPosition);
  void UpdateChatInfo() const;  // the notice

  bool CountNewMessage();  // false: the player reads the newest ones, and needs no notice
  void ForgetNewMessages() { curChannelNewMsgNum_ = 0; }

 private:
  Ref<GUIScrollSlider> CreateMessageList(const Ref<Node>& area);
  int GetRowKind(int index) const;
  void OnRowMoved(const Ref<GUIScrollSlider>& list, int index, const Ref<Node>& row);

  void ShowRow(int index, const Ref<Node>& row);
  void ShowMessage(const ChatMessageRecord& message, const Ref<Node>& cell);
  void ShowFriendWar(const ChatMessageRecord& message, const Ref<Node>& cell);

  void OnMessageButton(const Ref<ChatMessageRecord>& message, const Ref<Node>& cell, const std::string& type);
  void Translate(const ChatMessageRecord& message, const Ref<Node>& button) const;
  void JumpToPoint(const ChatMessageRecord& message) const;
  void FightFriend(const ChatMessageRecord& message) const;

  WindowBase& chat_;
  std::function<void()> redrawSoon_;
  ChatPage page_;
  std::vector<ChatRow> chatMsgList_;
  int curChannelNewMsgNum_ = 0;                        // came while the player read older ones
  int curShowMaxIdx_ = 0;                              // the row at the lower edge, from 1
  std::map<std::string, Ref<GUIScrollSlider>> lists_;  // by area
  CountdownLabels countdowns_;
};
