// A copy of this process, for trying out what may end badly.
#pragma once

#include <functional>
#include <string>

struct CopyReport {
  bool whole = false;  // the function returned
  std::string said;
  std::string errors;  // on the copy's standard error, such as a sanitizer's report
  std::string death;   // the signal that ended the copy, in words; empty without one
};

// Runs a function in a copy of this process, so that the game here stays as it is. Whatever the function says is in the
// report, however the copy ends. A copy that computes for longer than the given seconds is stopped.
CopyReport TryInCopy(const std::function<void(const std::function<void(const std::string&)>& say)>& function,
                     int longest);
