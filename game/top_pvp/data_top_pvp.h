// The tournament: a season of matches that leave one winner. Heroes fight by themselves at set times; in sieges the
// player attacks the others' cities.
//
// Its state comes with the activity of its kind (top_arena_records.h), and only a refresh of that activity changes it.
// The server names the stages; the clock here tells what a stage currently allows.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/top_pvp/top_arena_records.h"
#include "host/ref.h"

class ConfigRow;
class WindowBase;
struct ActivityRecord;

// The letters of the tournament's groups, by group number from 1.
inline constexpr std::array<std::string_view, 9> TopGroup = {"", "A", "B", "C", "D", "E", "F", "G", "H"};

// What is staked on a match.
inline constexpr std::int64_t kCheerCoin = 161340036;
inline constexpr int kCheerStep = 10;  // the least stake, and what a button adds

inline constexpr int kTopPvpHeroKind = 100, kTopPvpSiegeKind = 200;

struct TopPvpData {
  std::vector<PlayerCardRecord> rankHistory;  // the winners of the season and zone that were asked for last
  Ref<PlayerSimpleRecord> enemyPlayer;        // of the fight that was started last
  Ref<AllianceSimpleRecord> enemyAlliance;
  std::optional<int> backFuncType;  // which tournament the HUD opens again after a battle
};
extern TopPvpData gTopPvpData;

void ClearTopPvpData();

// ---- Tournaments ----

Ref<ActivityRecord> TopPvpActivityByFuncId(int funcId);  // the first that runs, by its HUD entry (FUNC_UNLOCK_TYPE)
int TopPvpGetTypeByActId(std::int64_t actId);            // kTopPvpHeroKind or kTopPvpSiegeKind; 0 for others
inline bool IsTopPvpHeroKind(std::int64_t actId) { return TopPvpGetTypeByActId(actId) == kTopPvpHeroKind; }
Ref<TopArenaRecord> GetTopArena(std::int64_t actId);  // the player's own; empty before its first refresh
// Refreshes the tournament and, if it has begun, opens window 1220. isBattleBack: shows the player's match.
void OpenTopPvpMainView(int funcId, bool isBattleBack = false);

// ---- Stages ----

// The rank of a stage: 1 GROUPING, 2 MASS_ELECTION, 3 to 5 within the groups, 6 to 8 the finals, 8 when all is over; 0
// for other names.
int GetTopPvpStageNumber(std::string_view stage);
std::string GetTopPvpStageLabel(std::string_view stage);  // its translation key
Ref<ConfigRow> GetTopPvpStageCfg(std::string_view stage, bool isHero);
// When a stage (2 to 8) begins, in seconds; nothing when the activity isn't open.
std::optional<std::int64_t> GetTopPvpStageToTime(std::int64_t actId, int stageNumber);

struct TopPvpClock {
  enum Phase { kOver = 0, kTeams = 1, kLocked = 2, kBattle = 3 };  // teams can be changed; are fixed; fight
  int stateNum = kOver;
  int maxStage = 0;                                    // the step that a screen shows: 1 and 2 are the mass election's
  std::int64_t teamEnd = 0, playEnd = 0, overEnd = 0;  // seconds
};
TopPvpClock GetTopPvpClock(const TopArenaRecord& topArena, bool isHero);

// The matches of the player's highest stage.
std::vector<TopPvpMatch> TopPvpGetBattleMatch(const TopArenaRecord& topArena);
// The player's side of a match; empty when he isn't in it.
const TopPvpMatchSide* GetOwnSide(const TopPvpMatch& match);
bool HasOwnFightLeft(const TopArenaRecord& topArena);  // in those matches: one of his teams has no result yet

// Heroes fight on their own, one team or opponent after the other.
enum class FightInterval { kMassElection = 70, kBracket = 71 };  // rows of ct_activity_config
double GetFightSeconds(FightInterval interval);

// ---- Red points ----

bool TopPvpGetTabRed(const TopArenaRecord& topArena, const TopPvpClock& clock, bool isHero);
enum class TopPvpTeams { kAttack = 1, kDefence = 2, kBoth = 3 };
bool TopPvpGetTeamRed(const TopArenaRecord& topArena, const TopPvpClock& clock, TopPvpTeams teams, bool isHero);
bool TopPvpCheckTeamRed(const TopArenaRecord& topArena, int team);  // it has no hero

// ---- Cheering ----

// What a coin on the first side wins, as shown. num: coins on that side; the powers are the players' highest.
std::string TopPvpCheerOdds(double totalNum, double num, double power1, double power2);

// ---- The result of a stage, told once a season ----

void TopPvpOpenSetPopState(int curSeason);
void TopPvpOpenWinOrFail(const TopArenaRecord& topArena, int maxStage, std::function<void()> callBack = {});

// ---- Windows and config ----

void TopPvpOpenReport(WindowBase& asking, std::int64_t actId);
std::vector<Ref<ConfigRow>> GetTopPvpReward(std::int64_t actId);  // rows of ct_toparena_rank by ID

// ---- Teams ----

// In a siege the player's teams 1 to 3 attack, and 11 to 13 defend.
inline constexpr int kSiegeAttack = 1, kSiegeDefence = 2;  // for emBattleType
inline constexpr int kBeforeDefenders = 10;

// Whether a hero of that model stands in one of the attacking or defending teams.
bool TopPvpcheckJoinHero(std::int64_t actId, int emBattleType, std::int64_t heroModelId);
void TopPvpInitData(std::map<int, TeamRecord>& teams);  // makes the missing ones

// ---- Requests ----

void RequestTopPvpTeam(std::int64_t actId, int team, const TeamRecord& form, std::function<void()> callback = {});

struct TopPvpStartParam {
  std::int64_t actId = 0;
  int formId = 0;  // the player's own team
  std::int64_t targetPid = 0;
};
// An opponent without a team is beaten at once; then there is no callback.
void RequestTopPvpStartBattle(const TopPvpStartParam& param, std::function<void()> callback = {});

// A match, or several of a stage. subGrpIndex counts the matches of the stage from 1; 2 is that for the third place.
struct TopPvpMatchAddress {
  std::int64_t actId = 0, groupId = 0;  // the zone
  int subGrpId = 0, subGrpIndex = 0;    // 0: all of the stage
};
// The caller books the coins.
void RequestTopPvpCheer1(const TopPvpMatchAddress& match, std::int64_t targetPid, std::int64_t score,
                         std::function<void()> callback = {});
struct TopPvpCheerTally {
  std::int64_t member = 0, amount = 0;  // who cheer, and their coins
};
struct TopPvpCheerReply {
  std::map<std::int64_t, TopPvpCheerTally> encourage;  // by player
  std::map<std::int64_t, std::int64_t> self;           // the player's own coins on them
};
void RequestTopPvpCheer2(const TopPvpMatchAddress& match, int stageNumber,
                         std::function<void(const TopPvpCheerReply&)> callback);

struct TopPvpCheerRecord {
  std::string stage;
  int groupIndex = 0, subGrpId = 0;
  PlayerCardRecord left, right;
  std::int64_t leftSupportAmount = 0, rightSupportAmount = 0;
  double leftHisMaxPower = 0, rightHisMaxPower = 0;
  std::int64_t selfLeftSupport = 0, selfRightSupport = 0;
  std::int64_t winner = 0;  // 0: undecided
  std::int64_t reward = 0;
};
void RequestTopPvpCheerList(std::int64_t actId, std::int64_t groupId,
                            std::function<void(const std::vector<TopPvpCheerRecord>&)> callback);
// The tournament of any zone, to look at. The player's own teams and points come from GetTopArena alone.
void RequestTopPvpChangeArea(std::int64_t actId, std::int64_t groupId,
                             std::function<void(const Ref<TopArenaRecord>&)> callback);

struct TopPvpReportSide {
  PlayerCardRecord player;
  std::map<int, TopPvpTeamResult> form;
};
struct TopPvpMatchReport {
  TopPvpReportSide left, right;
};
void RequestTopPvpBattleReport(const TopPvpMatchAddress& match, int stageNumber,
                               std::function<void(const TopPvpMatchReport&)> callback);

void RequestTopPvpRank8(std::int64_t actId, int periodId, int groupIndex,
                        std::function<void(const std::vector<PlayerCardRecord>&)> callback);
// Kept as rankHistory. The callback gets the time of that season.
void RequestTopPvpRankHistory(std::int64_t actId, int periodId, int groupIndex,
                              std::function<void(const ServerTiming& season)> callback = {});

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool CheckIsTopPvpHero(std::int64_t heroModelId);  // one of that model attacks in the hero arena
void FirstIntoGame();                              // refreshes all tournaments that run
