// An empty list isn't written into a message, so the record says what a missing one means: a plain list is complete and
// now empty; an optional one wasn't sent, so the held one stays. Things that the player can't lose, or has just begun
// himself, also stay.
#include <fstream>
#include <regex>
#include <set>

#include "game/battle/data_battle.h"
#include "game/building/building_messages.h"
#include "game/building/data_attribute_buff.h"
#include "game/chat/chat_messages.h"
#include "game/corps_card/corps_card_messages.h"
#include "game/elite_army/data_elite_army.h"
#include "game/expedition/expedition_messages.h"
#include "game/gve/gve_messages.h"
#include "game/heroes/hero_books.h"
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
  return [ask](const typename Request::Reply& reply) {
    server.Reply<Request>(reply);
    ask();
  };
}
template <class Message> void Push(const Message& push) { server.Push(push); }

// With a list in the message, and without.
template <class Tell, class Message> std::function<void(bool)> Told(Tell tell, Message full, Message empty = {}) {
  return [=](bool isFull) { tell(isFull ? full : empty); };
}

TEST_F(GameTest, AnEmptyListEmptiesWhatIsHeld) {
  EnterScene();
  const auto player = MakeRef<PlayerCardRecord>();
  player->player = MakeRef<PlayerSimpleRecord>(PlayerSimpleRecord{.playerId = 5});
  const auto talk =
      MakeRef<PrivateChatRecord>(PrivateChatRecord{.type = "CHAT_FRIEND", .targetId = 5, .player = player});
  const auto wound = MakeRef<WoundedEliteRecord>(WoundedEliteRecord{41, host::clocks.serverTime / 1000, 600});
  const auto size = [](const auto& held) { return [&held] { return held.size(); }; };
  const struct {
    const char* what;
    std::function<void(bool)> tell;
    std::function<std::size_t()> held;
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
  };
  for (const auto& [what, tell, held, left] : cases) {
    tell(true);
    Settle();
    EXPECT_EQ(held(), 1u) << what;
    tell(false);
    Settle();
    EXPECT_EQ(held(), left) << what;
  }
}

// These messages only contain changes, or leave out what the game already has. All other lists are plain ones.
TEST(SourceTest, OnlyListsThatMayBeLeftOutAreOptional) {
  const std::set<std::string> known = {
      "CorpsCardMapReply.upHeroId",
      "MazeReply.cells",
      "MazeReply.cellSkins",
      "MazeReply.itemId",
      "RallyPointsPush.points",
      "RallyPointsPush.rallyIds",
      "OreEnterReply.point",
      "OreReportsReply.record",
      "OreNewsPush.taskId, reportId",
      "SLGTroopsPush.removed",
      "SLGEnterReply.mapDesc",
      "SLGEnterReply.kvkAlliInfo",
      "SLGEnterReply.member",
      "SLGEnterReply.flags",
      "CorpsBattleEnterReply.points",
      "CorpsBattleFieldPush.march",
      "CorpsBattleFieldPush.marchDeleted",
  };
  const std::regex record(R"(^struct (\w+(?:Reply|Push)\b).*)"),
      list(R"(^  std::optional<std::(?:vector|map)<.*> (.*);.*)");
  std::set<std::string> found;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("game")) {
    if (entry.path().extension() != ".h") continue;
    std::ifstream file(entry.path());
    std::string owner;
    std::smatch match;
    for (std::string line; std::getline(file, line);) {
      if (std::regex_match(line, match, record)) owner = match[1];
      if (line.starts_with("};")) owner.clear();
      if (!owner.empty() && std::regex_match(line, match, list)) found.insert(owner + "." + match[1].str());
    }
  }
  EXPECT_EQ(found, known);
}

}  // namespace
