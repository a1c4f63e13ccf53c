// The war for the capital: the reminders that the player gets when he comes back.
#include <memory>

#include "app/command.h"
#include "game/capital/data_capital.h"
#include "host/platform.h"

namespace {

std::string Remind(const CommandLine& line) {
  const std::string& what = line.Word(1, "opened or move?");
  const auto isShown = std::make_shared<bool>(false);  // the answer may arrive long after this has returned
  const auto note = [isShown] { *isShown = true; };
  if (what == "opened") {
    gCapitalData.hasShowBuildingRemind = false;
    PreferencesStore.setBoolForKey(GetNoReminderTodayKey(), false);
    IsShowCapitalBuildingOpenRemind(note);
  } else if (what == "move") {
    gCapitalData.hasShowCapitalFreeMoveCity = false;
    IsShowCapitalFreeMoveCity(note);
  } else {
    throw Refusal("opened or move?");
  }
  LetGameAnswer();
  return *isShown ? "" : "There is nothing to remind you of.\n";
}

const RegisterCommand kRemind({
    .usage = "remind opened|move",
    .purpose = "the capital's reminders: buildings have opened, and the city may move there for free",
    .run = Remind,
    .any = [](Dice& dice) { return std::string("remind ") + dice.Pick({"opened", "move"}); },
    .isTool = true,
});

}  // namespace
