// The quick entries: mail, leaderboards, the city's layout, building queues, customer service, and the news.
#include "game/building/data_build_task.h"
#include "game/building/data_city_layout.h"
#include "game/building/windows/window_949_build_queue.h"
#include "game/common/layout_parts.h"
#include "game/common/localization.h"
#include "game/mail/data_mail.h"
#include "game/mail/windows/window_210_mail.h"
#include "game/player/data_player.h"
#include "game/player/services.h"
#include "game/rank/data_rank.h"
#include "game/slg/data_slg.h"
#include "game/slg/slg_report.h"
#include "game/task/windows/preview/preview_window.h"
#include "host/enums.h"

namespace {

enum QuickEntry { kMail = 1, kRanks, kCityLayout, kQueues, kCustomerService, kNews };

Ref<Node> GetEntryButton(const Ref<Node>& root, int id) {
  return id == kNews ? ButtonAt(root, "btn") : ButtonAt(root, "kuaijie", ToText(id));
}

}  // namespace

// The largest part around its button that has no other.
Ref<Node> WindowTaskPreview::GetQuickEntry(int id) const {
  Ref<Node> entry = GetEntryButton(root, id);
  while (entry->getParent() != root && FindPartsWithButtons(entry->getParent()).size() < 2) entry = entry->getParent();
  return entry;
}

// It lies beside the entry's button, or in a part around that.
Ref<Node> WindowTaskPreview::GetEntryPart(int id, std::string_view name) const {
  const Ref<Node> entry = GetQuickEntry(id);
  Ref<Node> part = GetEntryButton(root, id);
  while (part != entry && !part->Find(name)) part = part->getParent();
  return part->At(name);
}

void WindowTaskPreview::ShowEntryBadge(int id, int count) {
  ShowBadge(GetEntryPart(id, "reddot"), GetEntryPart(id, "amount"), count);
}

void WindowTaskPreview::ClickQuickEntry(int id, const Ref<Node>& button) {
  switch (id) {
    case kMail: OpenWindow(MailParam{}); break;
    case kRanks: OpenRank(1); break;
    case kCityLayout: gotoOpenCityLayout(); break;
    case kQueues: WindowManager.GetCurrentWindowManager().ToggleWindow(BuildQueueParam{.btnItem = button}); break;
    case kCustomerService: OpenCustomerView(); break;
    default: break;
  }
}

void WindowTaskPreview::UpdateMailRedPoint() {
  constexpr int kSystem = 1, kAlliance = 2;
  ShowEntryBadge(kMail, GetMailRedDotNum(kSystem) + GetMailRedDotNum(kAlliance) + GetSLGMailRedDotNum());
}

void WindowTaskPreview::UpdateRankRedPoint() { ShowEntryBadge(kRanks, gRankRedNum); }

void WindowTaskPreview::UpdateQueueRedPoint() {
  ShowEntryBadge(kQueues, GetBuildQueueRedNum() + GetGatherQueueRedNum());
}

void WindowTaskPreview::UpdateCustomerRedPoint() {
  const auto& ticket = gPlayerData.customerChat;
  GetEntryPart(kCustomerService, "reddot")->setVisible(ticket && ticket->red);
}

// ---- Places: the entries close up. The queues' entry is an old one, which the layout may hide ----

void WindowTaskPreview::UpdateCityRedPoint() {
  const bool isInCity = curSceneType == SCENE_TYPE::SCENE_MAIN_CITY;
  GetQuickEntry(kCityLayout)->setVisible(isInCity);
  GetQuickEntry(kCustomerService)->setPosition(GetQuickEntry(isInCity ? kQueues : kCityLayout)->getPosition());
}

void WindowTaskPreview::UpdateCustomerShow() { GetQuickEntry(kCustomerService)->setVisible(true); }

void WindowTaskPreview::UpdateHorseBtnShow() {
  constexpr double kFirst = 12, kStep = 32;
  const bool isShown = curSceneType == SCENE_TYPE::SCENE_MAIN_CITY;
  GetQuickEntry(kNews)->setVisible(isShown);
  if (!isShown) return;
  const int before = 2 + GetQuickEntry(kCityLayout)->isVisible() + GetQuickEntry(kCustomerService)->isVisible();
  GetQuickEntry(kNews)->setPositionX(kFirst + kStep * before);
}
