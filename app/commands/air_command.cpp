#include <algorithm>

#include "app/command.h"
#include "game/air_command/data_air_command.h"
#include "game/common/localization.h"

namespace {

std::string PrintHangar() {
  constexpr const char* kStates[] = {"open", "built", "claimed"};
  std::string text =
      "chapter " + ToText(gAirCommandData.chapterId) + (gAirCommandData.isPass ? ", finished" : "") + ":";
  for (const AirCommandTask& task : gAirCommandData.tasks)
    text += std::string(" ") + kStates[std::clamp(task.state, 0, 2)];
  return text + "\n";
}

void Act(const std::string& what, std::int64_t taskId) {
  if (what == "build") {
    RequestBuildAirPart(taskId);
  } else if (what == "claim") {
    RequestDrawAirPartReward(taskId, [](const Ref<Award>&) { RequestAirCommandInfo(); });
  } else {
    RequestAirQuickReward();
  }
}

std::string RunHangar(const CommandLine& line) {
  if (line.words.size() < 2) return PrintHangar();
  const std::string& what = line.words[1];
  std::int64_t taskId = 0;
  if (what == "build" || what == "claim") {
    const int part = line.Whole(2, what + " which part, 1 to 5?");
    if (part < 1 || part > std::ssize(gAirCommandData.tasks)) throw Refusal("there is no such part");
    taskId = gAirCommandData.tasks[part - 1].taskId;
  } else if (what != "quick") {
    throw Refusal("\"" + what + "\" isn't something you can do there; see: help hangar");
  }
  return DoAndList([&] { Act(what, taskId); }, PrintHangar,
                   what == "build" ? "the part is already built, or you can't pay for it" : "no reward waits there");
}

const RegisterCommand kHangar({
    .usage = "hangar [build PART|claim PART|quick]",
    .purpose = "the aircraft, which is repaired part by part",
    .run = RunHangar,
    .any =
        [](Dice& dice) {
          return std::string("hangar ") + dice.Pick({"", "quick", "build 1", "build 2", "claim 1", "claim 2"});
        },
});

}  // namespace
