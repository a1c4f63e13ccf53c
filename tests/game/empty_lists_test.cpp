// An empty list isn't written into a message, so each answer has one meaning for a missing one. Mostly the held list is
// then empty as well; things that the player can't lose, or has just begun himself, stay.
#include <fstream>
#include <regex>
#include <set>

#include "game/battle/data_battle.h"
#include "game/chat/chat_messages.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/elite_army/data_elite_army.h"
#include "game/expedition/expedition_messages.h"
#include "game/gve/gve_messages.h"
#include "game/heroes/hero_messages.h"
#include "game/maze/maze_messages.h"
#include "game/maze/ore_messages.h"
#include "game/player/data_player.h"
#include "game/player/transfer_messages.h"
#include "game/rank/rank_messages.h"
#include "game/season/season_messages.h"
#include "host/files.h"
#include "tests/fixture.h"

namespace {

// Sends a request that gets this answer.
template <class Request> auto Ask(std::function<void()> ask) {
  // The reply has to be set before the request goes out. Both lambdas copy what they capture,
  // because they outlive the call that builds them.
  return [ask](const typename Request::Reply& reply) {
    server.Reply<Request>(reply);
    ask();
  };
}
// Gives a push the same shape as an asked reply, so that one table can hold both kinds.
template <class Message> void Push(const Message& push) { server.Push(push); }

// With a list in the message, and without.
template <class Tell, class Message> std::function<void(bool)> Told(Tell tell, Message full, Message empty = {}) {
  // Both messages are captured by value, since the table's temporaries are gone when the cases
  // run. By default the empty message is a default-built one; a case passes its own where another
  // field has to stay the same, such as the maze's id, so that the list is the one difference.
  return [=](bool isFull) { tell(isFull ? full : empty); };
}

TEST_F(GameTest, AnEmptyListEmptiesWhatIsHeld) {
  EnterScene();
  const auto player = MakeRef<PlayerCardRecord>();
  player->player = MakeRef(PlayerSimpleRecord{.playerId = 5});
  const auto talk = MakeRef(PrivateChatRecord{.type = "CHAT_FRIEND", .targetId = 5, .player = player});
  // The start is in seconds while the clock is in milliseconds. Starting now with 600 seconds left
  // keeps the wound running during the test.
  const auto wound = MakeRef(WoundedEliteRecord{41, host::clocks.serverTime / 1000, 600});
  // The inner lambda refers to the global container itself, not to a copy, so the size is read
  // anew at each call. This works because the containers outlive the table.
  const auto size = [](const auto& held) { return [&held] { return held.size(); }; };
  const struct {
    const char* what;
    std::function<void(bool)> tell;
    std::function<std::size_t()> held;
    // A case that leaves this out expects the list to be emptied; a 1 marks lists that keep what
    // they hold.
    std::size_t left = 0;  // without a list
  } cases[] = {
      {"rewards of a ranking", Told(Ask<RankTargetsRequest>([] { RequestRankReward(1); }), RankTargetsReply{{{}}}),
       [] { return gRankRewardData[1].size(); }, 1},
      {"attacks suffered", Told(Push<PvpAttackedPush>, PvpAttackedPush{{MakeRef<PvpBattleRecord>()}}),
       size(gBattleData.pvpAttackedList)},
      {"servers to move to",
       Told(Ask<TransferListRequest>([] { RequestTransferServerList(); }),
            TransferListReply{{MakeRef<TransferZoneRecord>()}}),
       size(gPlayerData.transferZone)},
      {"applications to this server",
       Told(Ask<TransferIntoRequest>([] { RequestTransferServerInto(); }),
            TransferIntoReply{{TransferApplicationRecord()}}),
       size(gPlayerData.migrateIn)},
      {"trials",
       Told(Ask<ExpeditionRequest>([] { RequestExpeditionData(); }),
            ExpeditionReply{{MakeRef<ExpeditionPassRecord>()}}),
       size(gExpeditionData.passData), 1},
      {"conversations",
       Told(Ask<PrivateChatListRequest>([] { RequestPrivateChatList(); }), PrivateChatListReply{{talk}}),
       size(gChatData.privateChatList), 1},
      {"blocked players",
       Told(Ask<ShieldListRequest>([] { RequestShieldList(false); }), ShieldListReply{.banAt = {{5, 1}}}),
       size(gChatData.shieldMap), 1},
      {"wounded elite armies", Told(Push<EliteWoundPush>, EliteWoundPush{2, {wound}}, EliteWoundPush{2}),
       size(gEliteArmyData.eliteArmysWoundedCache)},
      {"the alliance's rallies",
       Told(Ask<RallyListRequest>([] { RequestRallyList(); }), RallyListReply{.rally = {MakeRef<RallyRecord>()}}),
       size(gGVEData.rallyList)},
      {"heroes who have fought in the table war",
       Told(Ask<CorpsCardMapRequest>([] { RequestCorpsCardMap(); }), CorpsCardMapReply{.upHeroId = {4007}}),
       size(gCorpsCard.upHeroId)},
      {"the maze's open cells",
       Told(Ask<MazeRequest>([] { RequestMazeData(); }),
            MazeReply{.id = 1, .cells = {{101, MakeRef<MazeCellRecord>()}}}, MazeReply{.id = 1}),
       size(gDataMaze.cells)},
      {"mines",
       Told(Ask<OreEnterRequest>([] { RequestEnterOreData({}); }),
            OreEnterReply{.point = {MakeRef(OrePointRecord{.type = 2, .id = 8})}}),
       size(gOreData.orePointDataList), 1},
  };
  for (const auto& [what, tell, held, left] : cases) {
    // The full message has to come first: without an entry in place, an emptied list and an
    // untouched one would look alike.
    tell(true);
    Settle();
    EXPECT_EQ(held(), 1u) << what;
    tell(false);
    Settle();
    EXPECT_EQ(held(), left) << what;
  }
}

// A missing one couldn't be told from an empty one. A push may hold them: there it means that nothing has changed.
TEST(SourceTest, NoReplyHasAnOptionalList) {
  // Both collections are filled completely before they are compared, because a record may be
  // declared before or after the request that names it as its reply, or in another header.
  std::set<std::string> replies;
  std::map<std::string, std::string> lists;  // by their record
  // The patterns rest on the formatting: a record starts in the first column, its members are
  // indented by two spaces, and a declaration fits on one line. For example, an indented
  // "std::optional<std::vector<int>> ids;" yields "ids". A declaration broken over two lines isn't
  // noticed.
  const std::regex record(R"(^struct (\w+).*)"), reply(R"(^  using Reply = (\w+);)"),
      list(R"(^  std::optional<std::(?:vector|map|set)<.*> (.*);.*)");
  for (const auto& entry : std::filesystem::recursive_directory_iterator("game")) {
    if (entry.path().extension() != ".h") continue;
    std::ifstream file(entry.path());
    std::string owner;
    std::smatch match;
    for (std::string line; std::getline(file, line);) {
      // The name stays until the next record begins, so members found below are booked under it.
      // Indented structs don't match and leave the owner as it is.
      if (std::regex_match(line, match, record)) owner = match[1];
      if (std::regex_match(line, match, reply)) replies.insert(match[1]);
      if (std::regex_match(line, match, list)) lists[owner] += match[1].str() + " ";
    }
  }
  // Guards the check itself: if the patterns stopped matching, no reply would be found and the
  // loop below would pass without testing anything.
  EXPECT_GT(replies.size(), 100u);
  for (const auto& [owner, names] : lists) EXPECT_FALSE(replies.contains(owner)) << owner << ": " << names;
}

}  // namespace
