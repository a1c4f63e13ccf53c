/*
 * Runs the client in one of two ways, chosen by the command line: a game that takes its commands
 * from standard input, or a random player that reports what breaks. Both begin with the sample
 * game and turn their outcome into the exit status: 0 when all went well, 1 for trouble, 2 for a
 * wrong command line. A signal only sets a flag, which the loop in Play reads between commands, so
 * that main still reaches its cleanup.
 */
#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "app/client.h"
#include "app/command.h"
#include "app/random_player.h"
#include "app/screen.h"
#include "game/startup/bootstrap.h"
#include "host/call.h"
#include "host/console.h"
#include "host/files.h"
#include "host/host.h"

namespace {

namespace fs = std::filesystem;

// In the usual folder for settings; empty when the player has no home folder.
std::string GetPreferencesFile() {
  constexpr char kFile[] = "game_client/preferences.json";
  // XDG_CONFIG_HOME counts only as an absolute path; an empty or relative one, such as "conf",
  // falls through to HOME.
  if (const char* config = std::getenv("XDG_CONFIG_HOME"); config && *config == '/') return fs::path(config) / kFile;
  const char* home = std::getenv("HOME");
  return home && *home ? fs::path(home) / ".config" / kFile : fs::path();
}

// Set inside a signal handler, which is why it has this type.
volatile std::sig_atomic_t isInterrupted = false;

// The first signal ends the game as usual, and its downloads with it; the second one ends it at once.
void EndOnInterrupt() {
  struct sigaction action = {};
  action.sa_handler = [](int) { isInterrupted = true; };
  // SA_RESETHAND puts the default action back as the handler starts, so the same signal sent again
  // kills the process.
  action.sa_flags = SA_RESETHAND;  // without SA_RESTART, so that it interrupts the wait for a line
  for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaction(signal, &action, nullptr);
}

int Play(bool newRole) {
  // Tells once that settings won't last, and which rows the sample world misses in the tables: all else can be played.
  host::onConsole = [last = std::string()](const std::string& line) mutable {
    // exchange stores the new line and returns the one before, so only direct repeats are dropped:
    // A, A, B, A prints A, B, A.
    if (std::exchange(last, line) != line) std::cerr << line << "\n";
  };
  // A new player has no settings yet.
  const std::string problem = StartSampleGame(newRole, newRole ? "" : GetPreferencesFile());
  host::onConsole = nullptr;
  if (!problem.empty() && host::failures.empty()) std::cerr << problem << "\n";  // failures have been told
  // A problem at the start ends the program only if it kept the game from being entered; otherwise
  // play goes on and the last return still yields 1.
  if (!host::IsInGame()) return 1;
  EndOnInterrupt();
  const bool person = isatty(STDIN_FILENO);
  std::cout << (person ? PrintWelcome() : "=== " + TakePicture().place + " ===\n");
  Client client;
  int number = 0;
  for (std::string line; !client.IsOver();) {
    if (person) std::cout << "> " << std::flush;
    if (!std::getline(std::cin, line)) {
      if (person) std::cout << "\n";  // Ctrl-D ends no line
      break;
    }
    ++number;
    if (!person) std::cout << "> " << line << "\n";
    const Client::Result result = client.Execute(line);
    std::cout << result.text << std::flush;
    // A signal that came while the command ran is noticed here, after its result has been printed.
    if (isInterrupted) break;
    // A refused command stops a script, with its number counted from 1, since later lines may
    // build on it; a person just gets the next prompt.
    if (!result.ok && !person) {
      std::cerr << "stopped at line " << number << ": " << line << "\n";
      return 1;
    }
  }
  return problem.empty() ? 0 : 1;
}

// The random player, for a number of steps.
int LetRandomPlay(std::uint32_t seed, int steps, const RandomHabits& habits) {
  int findings = 0;
  const std::string problem = StartSampleGame();
  if (!problem.empty()) {
    std::cerr << problem << "\n";
    return 1;
  }
  const auto tell = [&](const Finding& finding) {
    ++findings;
    std::cout << Print(finding) << "\n" << std::flush;
  };
  const auto count = [](int done) {
    // PlayRandomly reports after each 200 steps, so this prints after every 50 games.
    if (done > 0 && done % 10'000 == 0) std::cerr << done << " steps\n";
  };
  // Games are started whole: 250 steps start two games, at 0 and at 200, the second with the next
  // seed.
  PlayRandomly(seed, steps, tell, count, habits);
  std::cout << steps << " steps from seed " << seed << ": " << findings << " failures\n";
  return findings ? 1 : 0;
}

// The habits named here must match kHabits below, as any other word brings up this text.
constexpr char kUsage[] =
    "usage: game_client [--new-role]                       play; commands may come through a pipe\n"
    "       game_client --random STEPS [SEED [HABIT ...]]  let a random player loose, and see what breaks\n"
    "Habits: numbers (huge, negative and zero ones in answers), ends (some numbers stay at\n"
    "an end of their range), late (answers), ar (no text may read mirrored),\n"
    "home (no window may open unasked there, or where he goes before his answers arrive),\n"
    "tags (in players' names and texts, where none may act), rows (may show nothing of other entries),\n"
    "books (the server and his game agree on what he owns)\n";

// Empty as soon as one word is unknown. With no words from `first` on, the loop doesn't run and
// the default habits come back.
std::optional<RandomHabits> ReadHabits(const std::vector<std::string>& words, std::size_t first) {
  static constexpr std::pair<const char*, bool RandomHabits::*> kHabits[] = {
      {"numbers", &RandomHabits::altersNumbers}, {"late", &RandomHabits::delaysMore},
      {"ends", &RandomHabits::meetsEnds},        {"ar", &RandomHabits::readsArabic},
      {"home", &RandomHabits::watchesHome},      {"tags", &RandomHabits::meetsTags},
      {"rows", &RandomHabits::watchesRows},      {"books", &RandomHabits::keepsBooks}};
  RandomHabits habits;
  for (std::size_t i = first; i < words.size(); ++i) {
    const auto known = std::ranges::find_if(kHabits, [&](const auto& habit) { return words[i] == habit.first; });
    if (known == std::end(kHabits)) return {};
    habits.*known->second = true;
  }
  return habits;
}

}  // namespace

int main(int argc, char** argv) {
  const std::vector<std::string> words(argv + 1, argv + argc);
  int status = 2;
  if (words.empty() || (words.size() == 1 && words[0] == "--new-role")) {
    // True only for "--new-role", as the condition lets no other word through.
    status = Play(!words.empty());
  } else if (const auto steps = words.size() > 1 ? ReadWhole(words[1]) : std::nullopt,
             seed = words.size() > 2 ? ReadWhole(words[2]) : 1;
             words[0] == "--random" && steps && *steps > 0 && seed && ReadHabits(words, 3)) {
    // The condition has already proved all three values present, so they can be dereferenced.
    // "--random 1000 7 late" gives 1000 steps, seed 7 and one habit; a habit can't be given
    // without a seed.
    status = LetRandomPlay(*seed, *steps, *ReadHabits(words, 3));
  } else {
    std::cerr << kUsage;
  }
  // Reached on all paths, even after the usage text; the Client in Play is gone by then.
  host::Reset();
  bootstrap::Exit();
  host::RemoveTemporaryFolders();
  return status;
}
