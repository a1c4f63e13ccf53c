// Hero recruitment: the pools, the score, and the SS and SSS events, with their red points.
#pragma once

#include <cstdint>
#include <vector>

#include "game/common/player_text.h"
#include "host/ref.h"

struct Award;
class ConfigRow;

// The pools, rows of ct_hero_recruit.
namespace RecruitPool {
inline constexpr int kOrdinary = 1, kSenior = 2, kLimited = 3;
inline constexpr int kSSEvent = 4, kSSSEvent = 5;
}  // namespace RecruitPool

// A draw that is announced to everybody.
struct RecruitLogEntry {
  std::int64_t id = 0;  // below 10000 a hero, else an item
  std::int64_t num = 0;
  PlayerText playerName;
};

// The heroes whom the player wishes for.
struct RecruitWish {
  std::vector<std::int64_t> wishHero;  // by place; 0: none
  std::vector<int> getDetail;          // by place; not 0: the hero's card is shown as selected
  std::int64_t expireTime = 0;
};

struct RecruitPoolRecord {
  int id = 0;
  int freeTimes = 0;
  std::int64_t refreshTime = 0;  // ms, when the next free draw is due; 0: never
  int specialTimes = 0, totalTimes = 0, todayRecruitTimes = 0;
  bool limitTimes = false;            // the draws of a day are limited
  Ref<RecruitWish> wish;              // empty until the wish list is open
  std::vector<RecruitLogEntry> logs;  // the newest first

  // Of the SS pool alone.
  int floorTimes = 0, round = 0, progress = 0;
  bool isFree = false;
  std::int64_t hopeModelId = 0, nextFreeCd = 0;
};

struct RecruitScoreRecord {
  std::int64_t score = 0;
  int cycle = 0;  // from 0
};

// An SS or SSS event.
struct SRecruitRecord {
  int id = 0;  // the pool
  int round = 0;
  std::int64_t progress = 0;          // draws
  std::vector<std::int64_t> claimed;  // rows of ct_hero_recruit_sp_progress
  bool isFree = false;
};

// A draw.
struct RecruitReply {
  Ref<Award> award;
  Ref<RecruitPoolRecord> recruitInfo;
  RecruitScoreRecord scoreInfo;
};
struct RecruitRequest {
  static constexpr auto kMessage = "Protocol3501";
  using Reply = RecruitReply;
  std::int64_t id = 0;  // the pool
  int recruitType = 0;  // 0 one, 1 ten, 2 one for an advert
};

struct RecruitStateReply {
  std::vector<Ref<RecruitPoolRecord>> recruitInfo;
  RecruitScoreRecord scoreInfo;
  std::vector<Ref<SRecruitRecord>> sRecruitInfo;
};
struct RecruitStateRequest {
  static constexpr auto kMessage = "Protocol3500";
  using Reply = RecruitStateReply;
};

// ---- Pools ----

void RequestSyncCommanderData(std::function<void()> callback = {});  // all of it, at each login
void RequestSRecruitState();                                         // of the SS and SSS events: a new day's free draw
void UpdatePlayerHeroesRecruitInfo(std::vector<Ref<RecruitPoolRecord>> list);
void UpdateRecruitInfo(const Ref<RecruitPoolRecord>& record);  // adds or replaces
Ref<RecruitPoolRecord> GetRecruitInfo(int poolId);             // pool 4 always has the same one
Ref<RecruitPoolRecord> UpdateRecruitBuyNum(int poolId);        // the cached record, of pool 4 too
void UpdateRecruitScore(const RecruitScoreRecord& record);

bool IsShowFreeRecruitRedPoint(int poolId);
bool IsShowRecruitPageRedPoint(int poolId);
bool IsShowHeroRecruitRedPoint();

// What can currently be drawn from a pool. An entry's chance is its drop_weight divided by the total.
struct RecruitDrops {
  std::vector<Ref<ConfigRow>> rows;  // of ct_dropbag
  std::int64_t totalWeight = 0;
};
RecruitDrops GetSRecruitCfgs(int poolId);

// ---- SS and SSS events ----

void UpdateSRecruitInfo(const std::vector<Ref<SRecruitRecord>>& list);  // events that aren't in the list stay
Ref<SRecruitRecord> GetSRecruitInfo(int poolId);
bool GetSRecruitRed(int poolId);

std::vector<Ref<ConfigRow>> GetSRecruitProgress(int poolId, int round);  // of ct_hero_recruit_sp_progress
std::vector<Ref<ConfigRow>> GetSRecruitHeroes(int poolId);               // of ct_hero_recruit_sp_unlock
// Whether such a row's condition for opening, or for closing, applies to the player's server.
bool GetSRecruitHeroConditionOpen(const Ref<ConfigRow>& row);
bool GetSRecruitHeroConditionClsoe(const Ref<ConfigRow>& row);

// ---- Given by the game's interfaces; nothing here calls them yet ----

bool IsShowTenRecruitRedPoint(int poolId);
bool UpdateRecruitScoreIsRed();
bool UpdateRecruitLimitIsRed();

std::vector<Ref<ConfigRow>> GetSRecruitCfgs2(int poolId);  // of ct_hero_recruit_sp
