/*
 * Keeps weak references to labels together with their ends. Set replaces the countdown that a
 * label had; Update walks the list, drops labels that are gone or were restored since, writes
 * changed seconds and collects the ends that are due.
 */
#include "game/common/controls/countdown_labels.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/common/server_timing.h"
#include "host/call.h"
#include "host/ui/node.h"

void CountdownLabels::Set(const Ref<Node>& label, Countdown countdown) {
  // Removing the label's old entry first keeps it to one countdown, even when the new end is 0.
  std::erase_if(labels_, [&](const Label& held) { return held.node.expired() || held.node.lock() == label.shared(); });
  if (countdown.endTime != 0) labels_.push_back({label.weak(), label->CountRestores(), std::move(countdown)});
}

void CountdownLabels::Update(const std::function<std::string(std::int64_t seconds)>& text) {
  const std::int64_t now = ServerSeconds();
  std::vector<std::function<void()>> ended;
  std::erase_if(labels_, [&](Label& label) {
    const Ref<Node> node = label.node;
    if (!node || node->CountRestores() != label.restores) return true;
    const Countdown& countdown = label.countdown;
    const std::int64_t left = GetTimeLeft(countdown.endTime, now);
    const std::int64_t full = countdown.exactEnd != 0 ? MillisecondsUntil(countdown.exactEnd) / 1000 : left;
    const std::int64_t shown = std::max<std::int64_t>(0, full);
    if (shown != label.shown) {
      label.shown = shown;
      if (const auto& write = countdown.text ? countdown.text : text) node->setString(write(shown));
    }
    // An end is due when less than 1 second is left, or less than 0 with showsZero. One that falls
    // into the second toldAt_ stays in the list for a later frame.
    if (!countdown.ended || now == toldAt_ || left >= (countdown.showsZero ? 0 : 1)) return false;
    ended.push_back(countdown.ended);
    return true;
  });
  if (!ended.empty()) toldAt_ = now;
  // The walk over labels_ is over, so these functions may call Set or Clear.
  for (const auto& tell : ended) host::Guarded("countdown", tell);
}
