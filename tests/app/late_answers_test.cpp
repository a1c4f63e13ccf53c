// Which late answers still open their window once the player has opened another: only those that show a result.
#include <functional>

#include "app/world/capital.h"
#include "game/arena/data_hero_arena.h"
#include "game/capital/data_capital.h"
#include "game/corps/corps_services.h"
#include "game/corps_battle/data_corps_battle.h"
#include "game/equip/data_equip.h"
#include "game/expedition/data_expedition.h"
#include "game/items/award.h"
#include "game/maze/data_ore.h"
#include "game/slg/slg_requests.h"
#include "host/data/player.h"
#include "host/net/local_server.h"
#include "host/place.h"
#include "tests/app/sample_game.h"

namespace {

// Delays the server's answers and checks which windows still open when they arrive. Each case
// walks to a button, asks for a window and, in its second round, opens the rules before the answer
// is there. Tap runs an action inside a call and a tap scope, as a player's tap; Press only
// prepares a button tap, so that it runs inside those scopes later.
struct LateAnswersTest : SampleGameTest {
  static void Tap(const std::function<void()>& act) {
    const host::CallScope call;
    const host::TapScope tap;
    act();
  }
  static std::function<void()> Press(const char* type, const char* id = "") {
    // An empty string from TapButton means that the button was found and pressed.
    return [=] { EXPECT_EQ(host::TapButton(type, id), ""); };
  }
  static bool IsOpen(int window) { return WindowManager.GetCurrentWindowManager().IsWindowShow(window); }
};

TEST_F(LateAnswersTest, TheyCoverNothingUnlessTheyShowAResult) {
  constexpr int kRules = 208;
  // Makes the player the king, for the case that hands out the king's gifts.
  GetSampleKing()->player->playerId = DataPlayer.GetPlayerID().value_or(0);
  const struct {
    const char* name;
    std::vector<std::string> way;  // to the button
    std::function<void()> ask;
    int window;
    bool isResult = false;
  } cases[] = {
      {"the arena", {}, [] { RequestOpenHeroArenaWindow(); }, 461},
      {"its rivals", {"open 461"}, Press("challenge_btn"), 465},
      {"its reports", {"open 461"}, Press("action_anim2"), 466},
      {"the last ranking", {"open 463"}, Press("last_btn"), 464},
      {"a rival, who costs a challenge", {"open 461", "tap challenge_btn"}, Press("tiaozhan"), 468, true},
      {"the trials", {}, [] { RequestOpenExpedition(); }, 480},
      {"who has won a level", {"open 480", "tap goto_btn #1", "tap station1"}, Press("record_btn"), 484},
      {"a sweep", {}, [] { RequestExpeditionSweep(ExpeditionType::soldier, ShowReward); }, 203, true},
      {"the equipment", {}, RequestOpenEquipUradeUI, 352},
      {"the rallies", {}, [] { OpenMilitaryView(true); }, 635},
      {"the alliance's gifts", {"open 704"}, Press("liwu"), 741},
      {"a gift", {}, [] { RequestReceiveCorpsGift(1); }, 742, true},
      {"the capital's titles", {}, OpenCapitalJobView, 1017},
      {"who has held one", {}, [] { OpenCapitalJobRecord(1); }, 1015},
      {"the king's gifts", {"popup capital-gifts"}, Press("fenpei", "2"), 1123},
      {"the mines", {}, [] { OpenOreMainWindow(); }, 770},
      {"the legion war", {}, [] { OpenCorpsBattleMainWindow(); }, 750},
      {"its map", {}, OpenCorpsBattleMap, 753},
      {"its reports", {"open 750", "tap beizhan"}, Press("zhanbao"), 759},
      {"its line-up", {"open 750", "tap beizhan"}, Press("jingjichang"), 899},
  };
  for (const auto& [name, way, ask, window, isResult] : cases) {
    // The round without the rules window comes first. It proves that the late answer does open its
    // window when nothing is in the way.
    for (const bool isOvertaken : {false, true}) {
      SCOPED_TRACE(std::string(name) + (isOvertaken ? ", overtaken" : ""));
      Do("scene main city");
      WindowManager.GetCurrentWindowManager().ResetWindow();
      for (const std::string& step : way) Do(step);
      // Set only after the way has been walked, so the steps to the button are answered at once
      // and just the request under test is late.
      server.troubles.assign(3, {LocalServer::Trouble::kDelay, 1});
      Tap(ask);
      if (isOvertaken) Tap([] { OpenWindow(kRules); });
      // Delays that weren't used up are dropped, so they can't reach into the next round.
      server.troubles.clear();
      host::Run(5);
      host::Settle();
      // Not overtaken, the window has to open in each case. Overtaken, it may open only for a
      // result: the arena's window 461 stays away, the sweep's 203 still comes.
      EXPECT_EQ(IsOpen(window), isResult || !isOvertaken);
    }
  }
}

}  // namespace
