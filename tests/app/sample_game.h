// The game with its sample world, as the program starts it. Any failure in it fails the test.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "app/books.h"
#include "app/client.h"
#include "app/row_check.h"
#include "game/startup/bootstrap.h"
#include "host/call.h"
#include "host/clock.h"
#include "host/host.h"

struct SampleGameTest : testing::Test {
  SampleGameTest() { EXPECT_EQ(StartSampleGame(), ""); }
  ~SampleGameTest() override {
    EXPECT_TRUE(host::failures.empty());
    if (keepsBooks) EXPECT_EQ(FindUnbooked(), "");
    for (const std::string& leftover : FindLeftovers()) ADD_FAILURE() << leftover;
    host::Reset();
    bootstrap::Exit();
  }

  // A line as the player types it.
  std::string Do(const std::string& line) {
    const auto result = client_.Execute(line);
    EXPECT_TRUE(result.ok) << line << ": " << result.text;
    return result.text;
  }
  bool IsRefused(const std::string& line) { return !client_.Execute(line).ok; }
  // Refused with this text.
  bool IsRefused(const std::string& line, const std::string& reason) {
    const auto result = client_.Execute(line);
    return !result.ok && Tells(result.text, reason);
  }
  void Try(const std::string& line) { client_.Execute(line); }  // refused or not
  static bool Tells(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }
  // Only the server's time passes, all at once; nobody plays meanwhile. "wait" plays frames, too.
  static void Pass(std::int64_t seconds) {
    host::Settle();
    host::clocks.serverTime += seconds * 1'000;
    host::Run(0.1);
    host::Settle();
  }

  // The game and the server agree on what the player owns, unless a test sends requests without the window that books
  // their costs, or loses an answer.
  bool keepsBooks = true;

 private:
  Client client_;
};
