// The quick entries: mail, leaderboards, the city's layout, building queues, customer service, and the news.
#pragma once

#include <string_view>

#include "host/ref.h"

class Node;
class WindowBase;

class PreviewQuickEntries {
 public:
  explicit PreviewQuickEntries(const WindowBase& window) : window_(window) {}

  void UpdateUI(bool isInCity) const;
  void UpdateMailRedPoint() const;
  void UpdateRankRedPoint() const;
  void UpdateQueueRedPoint() const;
  void UpdateCustomerRedPoint() const;
  void FlipX(bool isForceNotFlipX) const;
  void ClickQuickEntry(int id, const Ref<Node>& button) const;  // from 1
  Ref<Node> GetNewsStrip() const;

 private:
  Ref<Node> GetQuickEntry(int id) const;
  Ref<Node> GetEntryPart(int id, std::string_view name) const;
  void ShowEntryBadge(int id, int count) const;
  void UpdateCityRedPoint(bool isInCity) const;
  void UpdateCustomerShow() const;
  void UpdateHorseBtnShow(bool isInCity) const;

  const WindowBase& window_;
};

// The number on an entry, and the red point under it. Neither shows for 0.
void ShowBadge(const Ref<Node>& redPoint, const Ref<Node>& label, int count);
