// The shared maps as a person plays them in the program: places, reports and the radar.
#include <gtest/gtest.h>

#include "app/client.h"
#include "game/startup/bootstrap.h"
#include "host/call.h"
#include "host/host.h"

namespace {

// Plays one long session through the client, as typed lines, and looks for an expected piece of
// text in each answer. The steps share one game: a report that is fetched or a task that is
// claimed changes what later lines show, so they can't be reordered or run alone. When the test is
// over, the fixture checks that the host has noted no failure, then resets it and shuts the game
// down.
struct MapCommandsTest : testing::Test {
  ~MapCommandsTest() override {
    // EXPECT and not ASSERT, which would return from the function and isn't allowed in a
    // destructor. The failures are read before the host is reset.
    EXPECT_TRUE(host::failures.empty());
    host::Reset();
    bootstrap::Exit();
  }
};

TEST_F(MapCommandsTest, PlacesReportsAndTasksAnswerThePlayer) {
  ASSERT_EQ(StartSampleGame(), "");
  // The shown text is searched for anywhere in the answer, so an empty one accepts whatever comes.
  // Where it holds a line break, the two entries have to stand directly below each other.
  const struct {
    const char *line, *shown;
  } steps[] = {
      {"tap Sawmill", "see: city select 9"},
      {"go 40,40", "looking at 40,40"},
      {"city select 14", "you aren't in your city"},
      {"go \"53,54\"", "100215 at 53,54  Wolf pack 1"},
      {"tap \"wolf pack 1\"", "see: go 53,54, then tap 53,54"},
      {"tap \"53,54\"", "Attack"},
      {"place", "100037 at 51,60  city of Commander 50104 (of your alliance), level 16, shielded"},
      {"place attack 100037", "you can't attack there: city of Commander 50104"},
      {"place rally 100001", "you can't rally there: city of Alex"},
      {"place attack 100214", "you can't attack there: Raiders' fortress"},
      {"place attack 100228", "you can't attack there: Alliance outpost"},
      {"place rally 100228", "you can't rally there: Alliance outpost"},  // its war isn't on
      {"place attack 100087", "slg_team_list"},
      {"tap back", "closed: 622"},
      {"reports", "1 resource, 2 loads, 2 to fetch (new)\n2 battle, defence lost against Marshal Reed"},
      {"reports fetch 1", "0 to fetch (new)"},
      {"reports read 2", "Northern Guard\n3 monster"},
      {"tap Details", "[fanhui]"},
      {"tap Record", "Area 1  Lv.3  40  80"},  // fallen, and left
      {"tap guanbi", ""},
      {"reports clear", "2 monster, attack lost (new)"},
      {"reports front", "slg_king_war_report"},
      {"radar", "2 tasks in store, 0 to claim\n  1 A call for help from Commander 50104"},
      {"radar start 1", "from Commander 50104 at 51,60"},
      {"wait 12", ""},
      {"radar", "from Commander 50104 at 51,60 (done)"},
      {"radar claim 1", "experience 40, 1 tasks in store"},
      {"radar start 3", ""},
      {"radar claim 3", "0 tasks in store"},
      {"reports", "3 loads, 1 to fetch (new)"},  // what lay in the box
      {"radar start 6", ""},
      {"wait 12", ""},
      {"radar claim 6", "level 2, experience 20, 0 tasks in store, 0 to claim\n  2"},
      {"home", ""},
      {"!wait 28900", ""},
      {"radar", "0 tasks in store, 0 to claim\n  7"},  // the old ones are over; four new ones are shown
      {"radar", "The raiders' fortress"}};             // level 2 finds it
  // One client for the whole table, because "back" or "tap guanbi" refers to what the line before
  // has opened.
  Client client;
  for (const auto& [line, shown] : steps) {
    const std::string text = client.Execute(line).text;
    // A miss doesn't end the session. The message gives the line and the full answer, and the
    // first miss is the one to look at, since later steps may fail because of it.
    EXPECT_NE(text.find(shown), std::string::npos) << line << "\n" << text;
  }
}

}  // namespace
