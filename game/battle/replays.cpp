/*
 * Fetches a finished battle from the server and plays it again, and sends the requests for the
 * history and the comments. A replay begins with a request by its id; the answer is checked, then
 * a chain of loading commands is queued and the scene is replaced. The commands share one Loading,
 * in which each finds what the earlier ones have stored, so their order matters. Starting can fail
 * before the scene changes, and the caller learns that through its callback.
 */
#include "game/battle/replays.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "game/battle/battle_json.h"
#include "game/battle/battle_messages.h"
#include "game/battle/game_battle_replay.h"
#include "game/common/localization.h"
#include "game/common/warnings.h"
#include "game/player/data_player.h"
#include "host/bytes.h"
#include "host/files.h"
#include "host/net/network.h"
#include "host/place.h"
#include "host/platform.h"
#include "host/scene.h"

using nlohmann::json;

namespace {

// Given to the two commands that fetch files; the one that builds the world passes -1 instead.
constexpr int kDownloaded = EVENT_TYPE::e_event_resouce_download_success;

// An answer without a prefix of its own means that the files lie on the CDN.
std::string OrCdn(const std::string& address) { return address.empty() ? DataLibrary.getCDNServer() : address; }

// What the loading commands pass on to each other.
struct Loading {
  ReplayRecord record;
  std::string address;         // the replay's path is relative to it
  std::string file, dataFile;  // the downloaded copies
  json config, operations;
};

// Shows a tip when the versions differ. Which tip depends on the version that is running, not on
// the one that recorded the battle.
bool IsOfThisEngine(const ReplayRecord& record) {
  constexpr int kEngineWithData = 108;
  const int version = GetBattleVersion();
  if (record.engineVer == version) return true;
  WarnKey(version == kEngineWithData ? "loc_battle_version_data_tips" : "loc_battle_version_tips");
  return false;
}

// False when it can't be played now. Faults in the files are only found while it loads, and stop the loading.
bool ReplayBattleRecord(const ReplayRecord& record, const std::string& address, const ReplayOptions& options) {
  // The version is compared last because that may show a tip: none appears while another scene is
  // loading or when the caller skips the check.
  if (SceneManager.IsSwitching() || !host::IsAskedHere() || (!options.skipCheck && !IsOfThisEngine(record)))
    return false;
  // The commands outlive this call, so they hold a shared Loading with copies of the record and
  // the address, not references to the arguments.
  const auto replay = MakeRef<Loading>();
  replay->record = record;
  replay->address = address;
  SceneManager.PushLoadingCommand(5, "Check Replay File Cache", kDownloaded, [replay] {
    replay->file = FetchBattleFile(replay->address, replay->record.playbackPath, replay->record.playbackMd5);
  });
  SceneManager.PushLoadingCommand(10, "Check Battle Config Cache", kDownloaded, [replay] {
    // The file wraps three things: "json" is the battle's config, deflated and then written as
    // Base64, "op" holds the operations, and "bin" names a data file by path and MD5. That data
    // file is fetched from the CDN even when the replay has an address of its own. A missing key
    // makes at() throw.
    json file = ParseBattleJson(host::ReadFile(replay->file));
    replay->config = ParseBattleJson(host::Inflate(host::DecodeBase64(file.at("json").get<std::string>())));
    replay->operations = std::move(file.at("op"));
    const json& data = file.at("bin");
    replay->dataFile = FetchBattleFile(
        DataLibrary.getCDNServer(), data.at("path").get<std::string>(), data.at("md5").get<std::string>());
  });
  // A function and not the name itself, because config is still empty while the commands are being
  // queued.
  PushLevelFiles(15, [replay] { return replay->config.at("levelName").get<std::string>(); });
  // BackToHere runs now, as the command is queued, while the current scene is still the one to
  // which the player should return. Called inside the command, it would look at the scene after
  // the change.
  SceneManager.PushLoadingCommand(
      25, "Load Replay Data", -1, [replay, back = BackToHere(options.returnEvent), leaveMap = LeaveMapLater()] {
        const auto world = GameBattleReplay::createGame(
            {.json = replay->config,
             .op = replay->operations,
             .bin_filepath = replay->dataFile,
             .battle_id = replay->record.id,
             .playbackPath = replay->record.playbackPath});
        world->back = back;
        HandOverWorld(world);
        leaveMap();
      });
  SceneManager.ReplaceScene(SCENE_TYPE::SCENE_REPLAY);
  return true;
}

}  // namespace

void RequestBattleReplayByID(std::int64_t battleId, ReplayOptions options) {
  SendRequest(ReplayRequest{battleId}, [options = std::move(options)](const ReplayReply* reply) {
    const bool isStarted =
        reply && reply->replayData && ReplayBattleRecord(*reply->replayData, OrCdn(reply->playbackUrlPrefix), options);
    // Also called with false when there is no reply, no replay in it, or the replay can't be
    // started.
    if (options.callback) options.callback(isStarted);
  });
}

void LeaveReplay() { LeaveBattle({.isReplayBack = true}); }

void RequestBattleReplayByID2(std::int64_t battleId, std::function<void(const std::string& url)> callback) {
  SendRequest(ReplayRequest{battleId}, [callback = std::move(callback)](const ReplayReply* reply) {
    const bool isThere = reply && reply->replayData;
    callback(isThere ? OrCdn(reply->playbackUrlPrefix) + "/" + reply->replayData->playbackPath : "");
  });
}

void RequestPlayerBattleHistory(std::function<void()> callback) {
  // The old list goes at once, so it is empty until the answer comes and stays so without a reply.
  // The old prefix remains in that case.
  gPlayerData.battleHistory.clear();
  SendRequest(BattleHistoryRequest{}, [callback = std::move(callback)](const BattleHistoryReply* reply) {
    if (reply) {
      gPlayerData.battleHistory = reply->historyReplays;
      gPlayerData.battleHistoryUrlPrefix = OrCdn(reply->playbackUrlPrefix);
    }
    if (callback) callback();
  });
}

void RequestSubmitBattleIssue(std::int64_t battleId, const std::string& reason, std::function<void()> callback) {
  SendRequest(BattleIssueRequest{battleId, reason}, std::move(callback));
}

// ---- Comments ----

void RequestBattleLeaveMessage(int pvpType, std::int64_t reportId, const std::string& content,
                               std::function<void()> callback) {
  SendRequestQuietly(BattleCommentRequest{pvpType, reportId, content}, std::move(callback));
}

void RequestReadBattleLeaveMessage(int pvpType, std::int64_t reportId) {
  SendRequestQuietly(BattleCommentReadRequest{pvpType, reportId});
}

void RequestReportBattleLeaveMessage(int pvpType, std::int64_t reportId) {
  SendRequestQuietly(BattleCommentAbuseRequest{pvpType, reportId}, [] {
    GlobleFunc.ShowNormalMessageOnMessageLayer(tr("loc_chat_report_succ_tips"));
  });
}
