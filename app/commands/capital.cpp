// The war for the capital: what the game reminds of when the player comes back.
#include <memory>

#include "app/command.h"
#include "game/capital/data_capital.h"
#include "game/slg/data_slg.h"
#include "host/platform.h"

namespace {

std::string Remind(const CommandLine& line) {
  const std::string& what = line.Word(1, "opened or move?");
  const auto isShown = std::make_shared<bool>(false);  // the answer may come when this has long ended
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
  return *isShown ? "" : "There is nothing to remind of.\n";
}

const RegisterCommand kRemind({
    .usage = "remind opened|move",
    .purpose = "the capital's reminders: buildings have opened, and the city may move there for nothing",
    .run = Remind,
    .any =
        [](Dice& dice) {
          return std::string("remind ") + dice.Pick({"opened", "move"});
        },
});

}  // namespace
