// Window 322, the chat panel. The window has the tabs and knows which page shows. What it shows are parts, each with a
// header of its own that tells what it does.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "game/chat/windows/panel/corps_tab.h"
#include "game/chat/windows/panel/input.h"
#include "game/chat/windows/panel/messages.h"
#include "game/chat/windows/panel/private_tab.h"
#include "game/chat/windows/panel/shield_list.h"
#include "game/chat/windows/panel/transfer_tab.h"

class WindowChat : public WindowBase {
 public:
  void InitUI() override;
  void OnOpenWindow(const WindowParam& param) override;
  bool OnDoEvent(const Event& event) override;
  void GoBack() override;
  void OnClose() override;

  void UpdateUI(bool isKeepPosition = false, bool isTab = false);

 private:
  // ---- Tabs ----
  // They come and go while the window is open, so the selected one is known by what it shows, not by its place.
  struct Tab {
    int type = CHAT_TYPE::world;
    bool isOthers = false;  // of the two for server transfer: the applications of others
    std::string name;

    bool IsSame(const Tab& other) const { return type == other.type && isOthers == other.isOthers; }
  };

  void PrePareBtns();  // rebuilds the tabs; the selected one may have gone
  void UpdateTagBtn();
  void UpdateTabButton(const Ref<Node>& buttonAnim, int idx);
  void OnTab(int idx);
  int GetPageType() const { return selected_.type; }
  ChatPage GetPage() const { return {GetPageType(), targetId_}; }
  int FindTab(const Tab& tab) const;  // -1: it isn't there
  bool SelectTab(int pageType);       // the first one of its type; false when there is none

  // ---- Views ----
  bool ShowView(bool isKeepPosition, bool isTab);  // false: the page has no list of messages
  void UpdateChatManager(bool isKeepPosition);
  void OpenConvertChat(std::int64_t targetId, const std::string& applicant);  // the talk about an application
  void ShowConvertChat();
  bool IsConvertChat() const { return root->getSkin() == "convert_chat"; }
  // Many messages may arrive at once, so the window is drawn once per frame.
  void RedrawSoon(bool isKeepPosition) { redraw_ = redraw_.value_or(true) && isKeepPosition; }
  void OnUpdate();
  void OnNewMessage();
  void SkipToPrivateTab(std::int64_t playerId);
  void ClearCurPrivateChatRedPoint();  // the player has read the open conversation

  // ---- The panel's buttons ----
  void OnButton(const Ref<Node>& button);
  void SendChatMsg();
  void OnBack();

  ChatMessages messages_{*this, [this] { RedrawSoon(false); }};
  ChatInput input_{*this};
  ChatCorpsTab corps_{*this};
  ChatTransferTab transfer_{
      *this, [this] { RedrawSoon(false); },
      [this](std::int64_t chatId, const std::string& applicant) { OpenConvertChat(chatId, applicant); }};
  ChatPrivateTab private_{*this};
  ChatShieldList shields_{*this};

  Ref<GUIScrollSlider> tabSlider_;
  std::vector<Tab> btns_;
  Tab selected_;
  std::int64_t targetId_ = 0;          // the conversation about an application
  bool showShieldList_ = false;        // over whatever page
  std::optional<bool> redraw_;         // in the next frame: whether the lists keep their places
  bool hasSideNews_ = false;           // only the tabs are to be drawn in the next frame
  Ref<ChatMessageRecord> lastNewMsg_;  // the latest one that was announced
  std::function<void(int pageIdx, int pageType)> callback_;
};
