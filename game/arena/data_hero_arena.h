// The hero arena: five heroes against those of other players of the group.
//
// The server puts the player into a group of one or more servers for some days. Wins raise his score, by which the
// group ranks players and servers. The data are fetched when the arena is opened; until then a push keeps the red point
// up to date.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/battle_reports.h"
#include "game/player/player_records.h"
#include "host/ref.h"

struct Award;

// Rows of ct_wrestle_config.
namespace HeroArenaCfg {
inline constexpr int kFreeChallenges = 1;  // a day
inline constexpr int kChallengePrices = 3;
}  // namespace HeroArenaCfg

// The arena, and the preparation of a challenge. Both take nothing.
inline constexpr int kHeroArenaWindow = 461, kHeroArenaReadyWindow = 468;

// ---- The group ----

struct HeroArenaEntry : PlayerCardRecord {
  std::int64_t score = 0;
};

// A server in the group.
struct HeroArenaZone {
  std::int64_t serverId = 0, score = 0;
  std::vector<Ref<HeroArenaEntry>> contrib;  // those who gained the most for it
};

struct HeroArenaGroup {
  std::int64_t startAt = 0, endAt = 0;    // seconds
  std::string groupType;                  // "server": the group is a single server, so servers aren't ranked
  std::vector<Ref<HeroArenaEntry>> rank;  // the best first
  std::vector<HeroArenaZone> server;      // likewise
};

struct HeroArenaSelf {
  Ref<PlayerSimpleRecord> player;
  std::int64_t score = 0, rewardScore = 0;  // by which he is ranked, and for which there are rewards
  std::vector<std::int64_t> rewardClaimed;  // rows of ct_wrestle_score_reward
  int challengeFree = 0, challengeBought = 0;

  // Not in the server's record of him.
  bool hasLast = false;  // the last period has a ranking
  int selfRank = 0;      // 0 or less: none
  int serverRank = 0;    // of his server; 0: none
  std::int64_t serverScore = 0;
};

// Announced when a new period begins.
struct HeroArenaNewGroup : HeroArenaGroup {
  std::int64_t selfServerId = 0;
};

// ---- Fights ----

using HeroArenaLineUp = std::map<int, BattleHeroRecord>;  // by slot, 1 to 6

struct HeroArenaRival {
  int rivalConfigId = 0;       // his kind, a row of ct_wrestle
  Ref<HeroArenaEntry> player;  // his entry in rivalInfo; empty before the first challenge
  HeroArenaLineUp heroes;
};

struct HeroArenaSide : PlayerCardRecord {
  HeroArenaLineUp heroes;
};

struct HeroArenaReportRecord {
  HeroArenaSide attacker, defender;
  bool defeated = false;                          // the defender lost
  std::int64_t attackScore = 0, defendScore = 0;  // what the fight changed
  std::optional<LeaveMessageRecord> leaveMsg;
  std::int64_t createdAt = 0;  // ms
  std::int64_t battleId = 0;   // of its replay; 0: there is none
};

struct HeroArenaLastRankReply {
  std::vector<HeroArenaZone> server;
  std::vector<Ref<HeroArenaEntry>> player;
};

struct HeroArenaData {
  HeroArenaGroup groupInfo;
  HeroArenaSelf selfInfo;
  std::optional<HeroArenaNewGroup> newGroupInfo;  // until the player has seen it

  int challengeFree = 0;          // free challenges left
  bool isHasScoreReward = false;  // one can be claimed
  int notReadDefendReport = 0;

  std::vector<Ref<HeroArenaEntry>> rivalInfo;  // on offer
  HeroArenaRival rivalData;                    // whom the player challenges
  std::vector<Ref<HeroArenaReportRecord>> reportList;

  // ---- The last fight ----
  std::optional<std::int64_t> battleId;  // tournaments set it, too
  bool battleResult = false;             // won
  Ref<Award> battleAward;                // exp is the score that it brought
};
extern HeroArenaData gHeroArenaData;

void ClearHeroArenaData();
void HeroArenaPushHandler(int type, int msgId, std::string_view data, int state);

bool IsShowHeroArenaRedPoint();

// ---- Windows ----

// The arena as it was last fetched. isContinueChallenge: straight on to the next rival.
void OpenHeroArenaWindow(bool isContinueChallenge = false);
// Fetches it first. The callback runs when the arena's window is open.
void RequestOpenHeroArenaWindow(std::function<void()> callback = {});
// Sells challenges for diamonds.
void OpenBuyChallengeWindow();

// ---- Requests ----

void RequestHeroArenaData(std::function<void()> callback = {});
void RequestHeroArenaLastRank(std::function<void(const HeroArenaLastRankReply& reply)> callback = {});
// The caller books the tickets and their price.
void RequestHeroArenaBuyChallenge(int count, std::function<void()> callback = {});
void RequestHeroArenaDrawScoreReward(std::int64_t rewardId, std::function<void()> callback = {});
// In the callback notReadDefendReport still tells how many were new.
void RequestHeroArenaReportList(std::function<void()> callback = {});

// ---- A challenge, in this order ----

void RequestHeroArenaRefreshRival(std::function<void()> callback = {});
// Spends the challenge and brings the rival's heroes. `id` is his kind, `rivalData` his entry in rivalInfo.
void RequestHeroArenaChallengeRival(int id, const Ref<HeroArenaEntry>& rivalData, std::function<void()> callback = {});
// The callback runs when the battle begins to load.
void RequestHeroArenaStartFight(int id, std::function<void()> callback = {});
void RequestHeroArenaEndFight(bool win, std::function<void()> callback = {});
