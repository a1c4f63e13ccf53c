// What the server tells about the season without being asked.
#include "app/world/season.h"

#include <algorithm>

#include "app/command.h"
#include "game/battle/battle_reports.h"
#include "game/battle/data_battle.h"
#include "game/common/push_rows.h"
#include "game/season/season_messages.h"
#include "game/season/windows/window_603_pvp_battle_report.h"
#include "host/data/player.h"
#include "host/net/codec.h"
#include "host/ui/window.h"

namespace {

template <class Push> void Receive(const Push& push) {
  SeasonPushHandler(GetPushNumber(Push::kMessage), MessageCodec::Encode(push));
}

// The attacks on the city that are in the battle log, as after a login.
void ShowAttacks() {
  RequestPvpBattleReportList([](std::vector<Ref<PvpBattleRecord>> log) {
    std::erase_if(log, [](const auto& record) { return record->attackerId == DataPlayer.GetPlayerID(); });
    Receive(PvpAttackedPush{log});
    ShowAttacksAfterLogin();
  });
}

std::string RunSeason(const CommandLine& line) {
  const std::string& what = line.Word(1, "attacks, rank FROM TO, or new?");
  if (what == "attacks") {
    ShowAttacks();
    LetGameAnswer();
    if (!WindowManager.GetCurrentWindowManager().IsWindowShow(PvpAttackedListParam::kWindow)) {
      throw Refusal("nobody has attacked your city");
    }
  } else if (what == "rank") {
    const int from = line.Whole(2, "from which rank?"), to = line.Whole(3, "to which rank?");
    if (std::clamp(from, 1, kPvpTiers) != from || std::clamp(to, 1, kPvpTiers) != to) {
      throw Refusal("ranks go from 1 to " + std::to_string(kPvpTiers));
    }
    Receive(PvpTierPush{.fromTier = from, .toTier = to});
    OpenPvpTierChangeUI();
  } else if (what == "new") {
    if (!BeginNextSampleSeason()) throw Refusal("no further season is planned");
    LetGameAnswer();
    OpenPvpUI();
  } else {
    throw Refusal("attacks, rank FROM TO, or new?");
  }
  LetGameAnswer();
  return {};
}

const RegisterCommand kSeason({
    .usage = "season attacks | rank FROM TO | new",
    .purpose = "news of the season: attacks on your city, another military rank, a new season",
    .run = RunSeason,
    .any =
        [](Dice& dice) {
          if (dice.OneIn(2)) return std::string("season ") + dice.Pick({"attacks", "new"});
          return "season rank " + std::to_string(1 + dice.Roll(26)) + " " + std::to_string(1 + dice.Roll(26));
        },
    .isTool = true,
});

}  // namespace
