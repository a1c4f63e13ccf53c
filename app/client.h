// The terminal client: reads commands line by line and plays the game with them.
#pragma once

#include <map>
#include <optional>
#include <string>

#include "app/screen.h"

class Client {
 public:
  struct Result {
    bool ok = true;
    std::string text;  // what the command shows and what it has changed, or why it failed
  };

  Result Execute(const std::string& line);
  bool IsOver() const { return over_; }

 private:
  Result Run(const std::string& line);
  std::string News();  // what the game has told the player since the last command

  bool over_ = false;
  std::optional<Picture> shown_;         // after the last command
  std::map<std::string, Picture> left_;  // the places the player has been to, as he left them
};

std::string PrintHelp();
std::string PrintWelcome();  // where the player is, and what he can do there

// Boots the layer the way a real host does, into the main city of the sample world. Returns why it failed; empty when
// it didn't. The device's settings are kept in the file `preferences`, if one is named.
std::string StartSampleGame(bool newRole = false, const std::string& preferences = "");
