#include "app/command.h"
#include "game/air_command/data_air_command.h"
#include "game/common/localization.h"

namespace {

std::string RunHangar(const CommandLine& line) {
  if (line.words.size() > 1) {
    if (line.words[1] == "quick") {
      RequestAirQuickReward();
    } else {
      const int part = line.Whole(2, line.words[1] + " which part, 1 to 5?");
      if (part < 1 || part > std::ssize(gAirCommandData.tasks)) throw Refusal("there is no such part");
      const std::int64_t taskId = gAirCommandData.tasks[part - 1].taskId;
      if (line.words[1] == "build") {
        RequestBuildAirPart(taskId);
      } else if (line.words[1] == "claim") {
        RequestDrawAirPartReward(taskId, [](const Ref<Award>&) { RequestAirCommandInfo(); });
      } else {
        throw Refusal("\"" + line.words[1] + "\" is nothing that one does there; see: help");
      }
    }
    LetGameAnswer();
  }
  constexpr const char* kStates[] = {"open", "built", "claimed"};
  std::string text =
      "chapter " + ToText(gAirCommandData.chapterId) + (gAirCommandData.isPass ? ", finished" : "") + ":";
  for (const AirCommandTask& task : gAirCommandData.tasks) text += std::string(" ") + kStates[task.state];
  return text + "\n" + GetAirCommandBuildingAnimFileName(gAirCommandData) + "\n";
}

const RegisterCommand kHangar({
    .usage = "hangar [build PART|claim PART|quick]",
    .purpose = "the aircraft that is repaired part by part",
    .run = RunHangar,
});

}  // namespace
