#include "app/command.h"
#include "game/activity/activity_messages.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/data_activity_server.h"
#include "game/common/localization.h"
#include "host/config_table.h"
#include "host/host.h"
#include "host/platform.h"

namespace {

std::string GetTitle(std::int64_t id) {
  const Ref<ConfigRow> row = GetActivityCfgById(id);
  return row ? tr(row->strValue("title")) : "unknown to this version";
}

std::string PrintActivities() {
  std::string text;
  for (const auto& [id, activity] : gActivityData.activities) {
    const auto left = static_cast<std::int64_t>(activity->endTime - GameNetRequest.getServerTime() / 1000.0);
    text += "  " + ToText(id) + " " + GetTitle(id);
    if (activity->duration != -1) text += left > 0 ? ", " + Local::FormatRestTime(left) + " left" : ", over";
    text += activity->showRed ? ", something to claim\n" : "\n";
  }
  return text.empty() ? "No activity runs.\n" : text;
}

std::string ShowActivities(const CommandLine& line) {
  if (line.words.size() < 2) return PrintActivities();
  const int id = line.Whole(1, "which activity?");
  if (!GetActivityByActId(id)) throw Refusal("no activity " + ToText(id) + " runs");
  RequestActivityById(id);
  host::Settle();
  const Ref<ActivityRecord> activity = GetActivityByActId(id);
  return GetTitle(id) + ": " + (activity ? MessageCodec::Dump(*activity) : "over") + "\n";
}

const RegisterCommand kActivities({
    .usage = "activities [ID]",
    .purpose = "the activities that run; with an ID what the player has reached in one",
    .run = ShowActivities,
    .any =
        [](Dice& dice) {
          const auto& all = gActivityData.activities;
          return all.empty() ? "" : "activities " + ToText(std::next(all.begin(), dice.Roll(std::ssize(all)))->first);
        },
});

}  // namespace
