// The one logger of the layer. Calls take printf-style formats or a record to write out.
//
// Debug messages are below the threshold. An error is written and then thrown: it ends the caller's current step, and
// the host goes on with the next one.
#pragma once

#include <stdexcept>
#include <string>

#include "host/net/codec.h"

struct LoggedError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Logger {
 public:
  enum Level { kDebug, kInfo, kError };

  __attribute__((format(printf, 2, 3))) void debug(const char* format, ...) const;
  __attribute__((format(printf, 2, 3))) void info(const char* format, ...) const;
  [[noreturn]] __attribute__((format(printf, 2, 3))) void error(const char* format, ...) const;

  // Throws an exception of its own type, which somebody tells apart.
  template <class Error> [[noreturn]] void error(const std::string& message) const {
    Write(kError, message);
    throw Error(message);
  }

  template <class Record> void info(const Record& record) const { info("%s", MessageCodec::Dump(record).c_str()); }

  Level threshold = kInfo;

 private:
  void Write(Level level, const std::string& message) const;
};

extern Logger logger;
