// The tab for moving to another server: the player's own applications or, while he has none, those of others, on which
// he votes.
#pragma once

#include "game/chat/windows/panel/page.h"
#include "game/common/controls/countdown_labels.h"

struct TransferApprovalEntry;
struct TransferZoneRecord;

class ChatTransferTab {
 public:
  using OpenChat = std::function<void(std::int64_t chatId, const std::string& applicant)>;

  // When an application ends, the chat is to be drawn in the next frame. `openChat` shows the talk about one.
  ChatTransferTab(WindowBase& chat, std::function<void()> redrawSoon, OpenChat openChat)
      : chat_(chat), redrawSoon_(std::move(redrawSoon)), openChat_(std::move(openChat)) {}

  void InitUI();
  void OnOpenWindow() { countdowns_.Clear(); }
  void OnUpdate() { countdowns_.Update(); }  // each frame
  void OnButton(const Ref<Node>& button);

  void UpdateUI() const;  // all but the list
  void UpdateTarnsferList(bool isKeepPosition);

 private:
  void ShowOwnApplication(const TransferZoneRecord& zone, const Ref<Node>& row);
  void ShowOthersApplication(const TransferApprovalEntry& entry, const Ref<Node>& row);
  void CountDown(const Ref<Node>& label, std::int64_t endTime);
  void Vote(const Ref<TransferApprovalEntry>& entry, const Ref<Node>& place);

  WindowBase& chat_;
  std::function<void()> redrawSoon_;
  OpenChat openChat_;
  std::vector<Ref<TransferZoneRecord>> zoneApply_;
  std::vector<Ref<TransferApprovalEntry>> zoneApprove_;
  Ref<GUIScrollSlider> pleaSlider_, examineSlider_;
  CountdownLabels countdowns_;
};
