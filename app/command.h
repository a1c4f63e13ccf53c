// The program's commands. Each feature has its own in app/commands/<feature>.cpp, where they register themselves:
//
//   const RegisterCommand kRadar({
//       .usage = "radar [LEVEL]",
//       .purpose = "what the radar shows",
//       .run = [](const CommandLine& line) { return PrintRadar(line.Whole(1, "which level?")); },
//       .any = [](Dice& dice) { return "radar " + std::to_string(dice.Roll(10)); },
//   });
//
// What a command returns is shown, followed by everything that has changed on the screen.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "app/dice.h"

struct ItemCount;

// Why a command can't do what is asked.
struct Refusal : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// A line that was entered. Blanks separate its words; double quotes keep words together.
struct CommandLine {
  explicit CommandLine(const std::string& line);

  std::vector<std::string> words;  // the first is the command's name; none for an empty line
  std::string rest;                // everything after the name, as typed

  // The words after the name or from a position on, such as a title, whether typed in quotes or not.
  std::string Phrase(std::size_t first = 1) const;
  // The word at a position. Refuses a line without that word by asking the question, and one where it isn't a number.
  const std::string& Word(std::size_t index, const std::string& question) const;
  double Number(std::size_t index, const std::string& question) const;
  int Whole(std::size_t index, const std::string& question) const;
  int LastWhole(std::size_t index, const std::string& question) const;  // also refuses what comes after it
  // The words from a position on, each in the form name=value.
  std::vector<std::pair<std::string, std::string>> Values(std::size_t first) const;
};

std::optional<double> ReadNumber(const std::string& text);
std::optional<int> ReadWhole(const std::string& text);

// "1 star", "5 stars".
std::string CountThings(std::int64_t count, const std::string& one, const std::string& many);

struct Command {
  std::string usage;    // its name, then what it takes
  std::string purpose;  // a line or two; the list of commands shows only what comes before the first semicolon
  std::function<std::string(const CommandLine& line)> run;
  // For the random player: a line that could be entered now, or an empty one when there is nothing to do. Without this
  // he enters just the name.
  std::function<std::string(Dice& dice)> any = {};
  int often = 1;        // how often he picks it, compared with others
  bool isTool = false;  // looks into the game or puts it to the test; help lists it below what one plays with

  std::string Name() const { return usage.substr(0, usage.find(' ')); }
};

// Lets the game answer: replies arrive and movements finish. Every command that does something ends with this. False
// when the game doesn't settle.
bool LetGameAnswer();
extern bool isInHurry;  // the game gets no time for movements: the line began with "!"
// Told when a command can't do, or show, what it would after the answer.
inline constexpr char kUnanswered[] = "(the server hasn't answered yet)\n";
void LetLoginEnd();  // unless he is in a hurry
void LoginAgain();   // refuses when that doesn't finish

// The first refuses a player who has no city yet, because he still has to choose his nation; the second, one who is
// already in a fight.
void RequireNation();
void RequirePeace();
void RequireAlliance();
// Refuses what is still closed to the player, with the words of its button.
void RequireFunction(std::int64_t funcId);
// Refuses a price that he can't pay. A page would let him cover it and then go on; a command can't.
void RequireToPay(const std::vector<ItemCount>& cost);
std::string DescribeCost(const std::vector<ItemCount>& cost);

// For a command that does something and then lists how things stand. If the list reads as before, the player owns the
// same and the game has neither said nor opened anything, then nothing has happened: the command is refused with a
// likely reason, unless the server still owes an answer.
std::string DoAndList(const std::function<void()>& act, const std::function<std::string()>& list,
                      const std::string& reason);
// Has the server tell the game what the player owns. For commands that replace pages which the game doesn't have yet:
// such a page would book the prices itself.
void FetchPossessions();

struct RegisterCommand {
  explicit RegisterCommand(Command command);
};

const Command* FindCommand(const std::string& name);  // null when there is none
std::vector<const Command*> GetCommands();            // by name
