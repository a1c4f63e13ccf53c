// What the sample player has already seen, so that nothing covers his city when he enters it. On the next day the game
// reminds him again.
#include "app/world.h"
#include "host/clock.h"
#include "host/platform.h"

namespace {

const SampleWorldPart kSeenReminders([] {
  const std::string player = "1001";
  PreferencesStore.setIntegerForKey("Capitai_Building_Open_Remind_Level_" + player, 1);
  PreferencesStore.setStringForKey(
      "Capitai_Building_Open_Remind_Time_" + player, std::to_string(host::clocks.serverTime / 1000));
  PreferencesStore.setBoolForKey("Capitai_Building_Open_Today_Not_Remind_" + player, true);
});

}  // namespace
