#include "game/common/controls/countdown_labels.h"

#include <algorithm>

#include "host/platform.h"

void CountdownLabels::Set(const Ref<Node>& label, std::int64_t endTime) {
  if (endTime == 0) {
    labels_.erase(label.get());
  } else {
    labels_[label.get()] = {label.weak(), endTime};
  }
}

void CountdownLabels::Update(const std::function<std::string(std::int64_t seconds)>& text) {
  const std::int64_t now = GameNetRequest.getServerTime() / 1000;
  std::erase_if(labels_, [](const auto& entry) { return entry.second.node.expired(); });
  for (auto& [key, label] : labels_) {
    const std::int64_t left = std::max<std::int64_t>(0, label.endTime - now);
    if (left == label.shown) continue;
    label.shown = left;
    Ref<Node>(label.node)->setString(text(left));
  }
}
