// A copy of this process, to try out what may end badly.
#pragma once

#include <functional>
#include <string>

struct CopyReport {
  bool whole = false;  // the function returned
  std::string said;
  std::string errors;  // on the copy's standard error, such as a sanitizer's report
};

// Runs a function in a copy of this process, whose game goes on unchanged. What the function says reaches the report,
// however the copy ends; it is ended when it has computed for longer than the given seconds.
CopyReport TryInCopy(const std::function<void(const std::function<void(const std::string&)>& say)>& function,
                     int longest);
