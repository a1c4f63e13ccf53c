// Players may write what they like in their names and texts: it is shown as written.
#include "app/written_tags.h"

#include "tests/app/sample_game.h"

namespace {

struct WrittenTagsTest : SampleGameTest {};

TEST_F(WrittenTagsTest, NoneActsWhereverPlayersAreNamed) {
  // Comes before the login, so that what the login brings into the game is already covered.
  LetPlayersWriteTags();
  // The lines run in this order in one and the same game and lean on each other: a tap needs the
  // window that an earlier line has opened.
  for (const char* line :
       {"login",
        "chat alliance {C=#fe00fe}Hello there",
        "open 322",
        "home",
        "open 704",
        "tap tga 2",
        "tap tga 3",
        "open 708",
        "open 742",
        "open 734",
        "open 1300",
        "home",
        "open 210",
        "open 299",
        "home",
        "open 461",
        "open 465",
        "home",
        "season attacks",
        "open 603",
        "home",
        "expedition record 1001",
        "open 402",
        "home",
        "radar open",
        "open 1017",
        "open 1080",
        "home",
        "maze",
        "open 1092",
        "home",
        "scene 12",
        "open 759",
        "scene 14",
        "scene 19",
        "home",
        "place tip 100037",
        "open 635",
        "home",
        "open 210 mailType=2",
        "tap youjian @2"}) {
    Try(line);
    // The search follows every line, because the next one may replace what is shown. ADD_FAILURE
    // doesn't end the test, so one run lists the finds of all lines.
    for (const std::string& found : FindTagsAtWork()) ADD_FAILURE() << line << ": " << found;
  }
}

}  // namespace
