// A player who acts at random: he opens windows, taps what he finds, types, goes back, changes scenes and logs in
// again, while the server refuses, loses, delays or garbles some answers. What he may enter for a command is defined
// with the command (Command::any).
//
// No step may make a call into the layer fail, or leave an overlay on the screen; and from time to time he has to get
// home to the city. He plays in copies of the running game, so a crash is a finding, too. RandomHabits make him do and
// check more.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

struct Finding {
  std::string what;                // the failure
  std::vector<std::string> lines;  // the fewest commands that lead there from a fresh start
  std::string errors;              // what the program wrote when it died
};

struct RandomHabits {
  bool altersNumbers = false;  // in well-formed answers: to huge and negative ones, and 0
  bool meetsEnds = false;      // some fields hold the lowest or the highest number for a whole game
  bool delaysMore = false;     // more answers come late
  bool watchesRows = false;    // rows of lists may only show their own entries
  bool readsArabic = false;    // plays in "ar", where no text may appear mirrored
  bool watchesHome = false;    // no window may open unasked where he arrives, not even when answers follow him there
  bool keepsBooks = false;     // the server spoils no answer, and has to agree with the game on what he owns
  bool meetsTags = false;      // in players' names and texts, where none may take effect
};

// The same seed gives the same steps. Each failure is reported once, as soon as it is found.
void PlayRandomly(std::uint32_t seed, int steps, const std::function<void(const Finding&)>& onFinding,
                  const std::function<void(int done)>& onProgress = {}, const RandomHabits& habits = {});

std::string Print(const Finding& finding);
