/*
 * Finds the quick entries in the window's layout, sets their badges and places, and carries out
 * the taps on them. An entry is known by its number in QuickEntry: GetEntryButton leads from there
 * to the button, GetQuickEntry to the whole entry around it, and GetEntryPart to a named node
 * inside. Nodes are looked up anew at each call, so no references to them are kept.
 */
#include "game/task/windows/preview/quick_entries.h"

#include "game/building/data_build_task.h"
#include "game/building/data_city_layout.h"
#include "game/building/windows/window_949_build_queue.h"
#include "game/common/flip_x.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/mail/data_mail.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/player/data_player.h"
#include "game/player/services.h"
#include "game/rank/data_rank.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"
#include "host/ui/window.h"

namespace {

// The layout's "kuaijie" buttons are found by these numbers, so reordering them would mix up the
// entries. kNews has to stay last, because FlipX loops up to it.
enum QuickEntry { kMail = 1, kRanks, kCityLayout, kQueues, kCustomerService, kNews };

Ref<Node> GetEntryButton(const Ref<Node>& root, int id) {
  return id == kNews ? ButtonAt(root, "btn") : ButtonAt(root, "kuaijie", ToText(id));
}

}  // namespace

void ShowBadge(const Ref<Node>& redPoint, const Ref<Node>& label, int count) {
  redPoint->setVisible(count > 0);
  label->setVisible(count > 0);
  label->setString(ToText(count));
}

void PreviewQuickEntries::UpdateUI(bool isInCity) const {
  UpdateMailRedPoint();
  UpdateRankRedPoint();
  UpdateCityRedPoint(isInCity);
  UpdateQueueRedPoint();
  UpdateCustomerShow();
  UpdateCustomerRedPoint();
  // Comes after the visibility of the city's layout and of customer service is set, because it
  // counts both.
  UpdateHorseBtnShow(isInCity);
}

// Pictures aren't mirrored within the mirrored panel, and neither are the news.
void PreviewQuickEntries::FlipX(bool isForceNotFlipX) const {
  for (int id = kMail; id < kNews; ++id) {
    NodeFlipXAdaptation(GetEntryPart(id, "icon"), isForceNotFlipX);
    ButtonFlipXAdaptation(FindButton(GetQuickEntry(id), "kuaijie"), isForceNotFlipX);
  }
  NodeFlipXAdaptation(GetNewsStrip()->At("label"), isForceNotFlipX);
}

Ref<Node> PreviewQuickEntries::GetNewsStrip() const { return GetEntryPart(kNews, "strip"); }

// The largest part around its button that has no other.
Ref<Node> PreviewQuickEntries::GetQuickEntry(int id) const {
  const Ref<Node>& root = window_.root;
  // Climbs until the next parent is the root or holds two or more buttons. For a button in a frame
  // within a row of entries that is the frame, since the row holds the others too.
  Ref<Node> entry = GetEntryButton(root, id);
  while (entry->getParent() != root && FindPartsWithButtons(entry->getParent()).size() < 2) entry = entry->getParent();
  return entry;
}

// It lies beside the entry's button, or in a part around that.
Ref<Node> PreviewQuickEntries::GetEntryPart(int id, std::string_view name) const {
  const Ref<Node> entry = GetQuickEntry(id);
  // Searches from the button outwards, so the nearest part with that name wins. The entry itself
  // is the last place that is asked.
  Ref<Node> part = GetEntryButton(window_.root, id);
  while (part != entry && !part->Find(name)) part = part->getParent();
  return part->At(name);
}

void PreviewQuickEntries::ShowEntryBadge(int id, int count) const {
  ShowBadge(GetEntryPart(id, "reddot"), GetEntryPart(id, "amount"), count);
}

void PreviewQuickEntries::ClickQuickEntry(int id, const Ref<Node>& button) const {
  switch (id) {
    case kMail: OpenWindow(MailParam{}); break;
    case kRanks: OpenRank(1); break;
    case kCityLayout: gotoOpenCityLayout(); break;
    // Toggled, so that a second tap closes the window again.
    case kQueues: WindowManager.GetCurrentWindowManager().ToggleWindow(BuildQueueParam{.btnItem = button}); break;
    case kCustomerService: OpenCustomerView(); break;
    default: break;
  }
}

void PreviewQuickEntries::UpdateMailRedPoint() const {
  constexpr int kSystem = 1, kAlliance = 2;
  // One badge for three sources: 2, 0 and 3 unread show as 5.
  ShowEntryBadge(kMail, GetMailRedDotNum(kSystem) + GetMailRedDotNum(kAlliance) + GetSLGMailRedDotNum());
}

void PreviewQuickEntries::UpdateRankRedPoint() const { ShowEntryBadge(kRanks, gRankRedNum); }

void PreviewQuickEntries::UpdateQueueRedPoint() const {
  ShowEntryBadge(kQueues, GetBuildQueueRedNum() + GetGatherQueueRedNum());
}

void PreviewQuickEntries::UpdateCustomerRedPoint() const {
  const auto& ticket = gPlayerData.customerChat;
  // There may be no ticket, so that is tested before its flag is read.
  GetEntryPart(kCustomerService, "reddot")->setVisible(ticket && ticket->red);
}

// ---- Places: the entries close up. The queues' entry is an old one, which the layout may hide ----

void PreviewQuickEntries::UpdateCityRedPoint(bool isInCity) const {
  GetQuickEntry(kCityLayout)->setVisible(isInCity);
  // In the city it takes the place of the queues' entry, elsewhere that of the hidden city layout.
  // Neither of those moves here, so repeated calls give the same place.
  GetQuickEntry(kCustomerService)->setPosition(GetQuickEntry(isInCity ? kQueues : kCityLayout)->getPosition());
}

void PreviewQuickEntries::UpdateCustomerShow() const { GetQuickEntry(kCustomerService)->setVisible(true); }

void PreviewQuickEntries::UpdateHorseBtnShow(bool isInCity) const {
  constexpr double kFirst = 12, kStep = 32;
  GetQuickEntry(kNews)->setVisible(isInCity);
  if (!isInCity) return;
  // Each visible entry adds 1. With both it is 4, which puts the news at 12 + 32 * 4 = 140; with
  // one hidden they move up to 108.
  const int before = 2 + GetQuickEntry(kCityLayout)->isVisible() + GetQuickEntry(kCustomerService)->isVisible();
  GetQuickEntry(kNews)->setPositionX(kFirst + kStep * before);
}
