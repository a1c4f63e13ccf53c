// What the device tells the game.
#include <algorithm>
#include <cctype>

#include "app/command.h"
#include "game/player/language.h"
#include "host/call.h"
#include "host/config_table.h"
#include "host/platform.h"
#include "host/store.h"

namespace {

// The words work in three ways: unpaid leaves a flag in the store, abroad and audit flip a setting
// of the game, and the rest call one of the platform's callbacks.
std::string TellGame(const CommandLine& line) {
  const std::string& what = line.Word(1, "does what? Pause, resume, memory, unpaid, abroad or audit");
  if (what == "unpaid") {
    host::store.isClosedUnpaid = true;
    return "(the next purchase will be cancelled in the store)\n";
  }
  if (what == "abroad" || what == "audit") {
    // A reference to one of the two settings, so the same line flips either, and the same command
    // again restores it.
    bool& isOn = what == "abroad" ? ClientVersion.isOverSeas : DataLibrary.isAuditVersion;
    isOn = !isOn;
    return std::string("(the game is ") + (isOn ? "now" : "no longer") +
           (what == "abroad" ? " the one for other countries)\n" : " the one that the stores review)\n");
  }
  // This list has to match the choice below, where whatever isn't pause or resume ends up as a
  // memory warning.
  if (what != "pause" && what != "resume" && what != "memory") {
    throw Refusal("a device can't \"" + what + "\"; see: help device");
  }
  host::Tell("device", what == "pause"    ? PlatformHelper.onPause
                       : what == "resume" ? PlatformHelper.onResume
                                          : PlatformHelper.onMemoryWarning);
  LetGameAnswer();
  return {};
}

std::string ChooseLanguage(const CommandLine& line) {
  std::string code = line.Word(1, "which? en or ar");
  // Lets "AR" find the table ct_local_ar. The parameter is an unsigned char because std::tolower
  // is undefined for negative values.
  std::ranges::transform(code, code.begin(), [](unsigned char c) { return std::tolower(c); });
  // The text table itself tells which languages exist: one without rows is refused before anything
  // has changed.
  if (TD.getTable("ct_local_" + code).m_rows.empty()) {
    throw Refusal("there are no texts in \"" + code + "\": en or ar?");
  }
  // The new code is set before the login, so that the game starts again with it.
  host::Guarded("language", [&] { UpdateLanguageCode(code); });
  LoginAgain();
  return {};
}

// Random play can pick every word except audit.
const RegisterCommand kDevice({
    .usage = "device WHAT",
    .purpose =
        "the device pauses or resumes the game, or runs short of memory; unpaid cancels the next purchase;\n"
        "abroad makes it the game for other countries, which translates messages, and audit the one that stores\n"
        "review, which sells energy in the maze; the same again turns it back",
    .run = TellGame,
    .any =
        [](Dice& dice) {
          return std::string("device ") + dice.Pick({"pause", "resume", "memory", "unpaid", "abroad"});
        },
    .isTool = true,
});
const RegisterCommand kLanguage({
    .usage = "language CODE",
    .purpose = "play in another language; ar runs from right to left, with a few translated words",
    .run = ChooseLanguage,
    .any = [](Dice& dice) { return dice.OneIn(4) ? std::string("language ") + dice.Pick({"ar", "en"}) : ""; },
});

}  // namespace
