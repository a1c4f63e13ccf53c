// The recording of one battle, which the sample world shows for every replay.
#include <string>

#include "app/world.h"
#include "game/battle/battle_messages.h"
#include "host/bytes.h"
#include "host/platform.h"
#include "host/resources.h"
#include "host/script_handler.h"

namespace {

constexpr auto kFiles = "https://files.example/replays";

// The hashes are built from the inside out: the MD5 of the data goes into the JSON of the file,
// and the MD5 of that JSON goes into the record. A change to the data therefore carries through
// both. Each call stores the two files again, and the battle ID is only copied into the reply.
ReplayReply Record(std::int64_t battleId) {
  const std::string data = "recorded", config = R"({"levelName": "zhucheng_pvp_1", "battle_ticks": 100})";
  ResourceManager.web[DataLibrary.getCDNServer() + "/bin/sample.bd"] = data;
  // Deflated first and then encoded, so a reader has to undo Base64 before inflating. Base64 has
  // no quotes, so the text fits into the JSON string without escaping.
  const std::string file = R"({"bin": {"path": "bin/sample.bd", "md5": ")" + host::Md5(data) +
                           R"("}, "op": [], "json": ")" + host::EncodeBase64(host::Deflate(config)) + "\"}";
  ResourceManager.web[std::string(kFiles) + "/sample.rp"] = file;
  ReplayReply reply{.playbackUrlPrefix = kFiles};
  reply.replayData =
      ReplayRecord{battleId, "sample.rp", host::Md5(file), GameScriptHandler.getBattleVersion().value_or(0)};
  return reply;
}

const SampleWorldPart kReplays([] {
  server.On<ReplayRequest>([](const ReplayRequest& request) { return Record(request.id); });
  server.On<BattleHistoryRequest>([](const auto&) {
    BattleHistoryReply reply{.playbackUrlPrefix = kFiles};
    // Whichever of these is opened, Record serves the same files.
    for (const std::int64_t id : {1, 2}) {
      reply.historyReplays.push_back(MakeRef(BattleHistoryRecord{.id = id}));
    }
    return reply;
  });
  // Takes complaints about a battle or a comment.
  server.On<BattleIssueRequest>([](const auto&) {});
  server.On<BattleCommentAbuseRequest>([](const auto&) {});
});

}  // namespace
