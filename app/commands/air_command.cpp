/*
 * Prints the aircraft's parts and lets the player build one, claim its reward or take the quick
 * reward. RunHangar checks the words and the part number, then hands Act and PrintHangar to
 * DoAndList. The parts' states are read from the shared gAirCommandData, and the outcome of a
 * request arrives in its callback.
 */
#include <algorithm>

#include "app/command.h"
#include "game/air_command/data_air_command.h"
#include "game/air_command/windows/air_parts.h"
#include "game/common/localization.h"
#include "game/items/award.h"
#include "game/items/price.h"

namespace {

std::string PrintHangar() {
  constexpr const char* kStates[] = {"open", "built", "claimed"};
  std::string text =
      "chapter " + ToText(gAirCommandData.chapterId) + (gAirCommandData.isPass ? ", finished" : "") + ":";
  // Clamping keeps the index inside the three names, so a state of 5 prints as "claimed" and -1 as
  // "open".
  for (const AirCommandTask& task : gAirCommandData.tasks)
    text += std::string(" ") + kStates[std::clamp(task.state, 0, 2)];
  return text + "\n";
}

void Build(const AirPart& part) {
  if (!part.IsOpen()) return;
  const auto payment = Cover({.items = {part.cost}});
  // The payment is captured by value so that it lasts until the reply, and it is booked only then.
  if (payment) RequestBuildAirPart(part.task.taskId, [payment] { payment->Book(); });
}

void ShowGoods(const Ref<Award>& award) {
  // An empty or missing award opens no window.
  if (award && award->HasGoods()) ShowReward(award);
}

void Act(const std::string& what, int part) {
  if (what == "build") {
    Build(GetAirPart(gAirCommandData.chapterId, part));
  } else if (what == "claim") {
    // Players count parts from 1 and the list from 0, so part 1 is tasks[0]; RunHangar's range
    // check keeps the index valid.
    RequestDrawAirPartReward(gAirCommandData.tasks[part - 1].taskId, [](const Ref<Award>& award) {
      ShowGoods(award);
      RequestAirCommandInfo();
    });
  } else {
    RequestAirQuickReward(ShowGoods);
  }
}

std::string RunHangar(const CommandLine& line) {
  if (line.words.size() < 2) return PrintHangar();
  const std::string& what = line.words[1];
  int part = 0;
  if (what == "build" || what == "claim") {
    part = line.LastWhole(2, what + " which part, 1 to 5?");
    // The upper limit is the number of tasks loaded, so an empty list refuses every part.
    if (part < 1 || part > std::ssize(gAirCommandData.tasks)) throw Refusal("the parts are 1 to 5");
  } else if (what != "quick") {
    throw Refusal("\"" + what + "\" isn't something you can do there; see: help hangar");
  }
  return DoAndList([&] { Act(what, part); }, PrintHangar,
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
