/*
 * Fetches the state of recruitment, keeps it in the player's data and answers from there what can
 * be drawn and which red points are lit. A reply is split into pools, score and SS or SSS events,
 * each stored by its own update function. The red points and lists then combine these records with
 * the config tables, so they show the state of the last stored reply. Texts such as rounds and
 * server numbers are read as ranges, and a text that can't be read matches nothing.
 */
#include "game/heroes/recruit.h"

#include <optional>

#include "game/activity/data_activity.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/logger.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/heroes/data_hero.h"
#include "game/player/config_models.h"
#include "game/player/data_player.h"
#include "game/shop/data_shop.h"
#include "host/config_table.h"
#include "host/net/network.h"

namespace {

using Rows = std::vector<Ref<ConfigRow>>;

Ref<ConfigRow> GetPoolRow(int poolId) { return TD.getTable("ct_hero_recruit").row(poolId); }

// Takes what stands before the first comma: "500,20" gives 500. Without a whole number there, the
// result is empty.
std::optional<std::int64_t> FirstNumber(const std::string& text) { return ToWholeNumber(split(text, ",").front()); }

// A number, or an inclusive range. An unreadable text gives an empty one.
struct Range {
  // The first is above the last by default, so Holds is false for every number.
  std::int64_t first = 1, last = 0;
  bool Holds(std::int64_t number) const { return number >= first && number <= last; }
};

// With a single number the front and the back are the same part: "7" gives 7 to 7, and "3,5" read
// with a comma gives 3 to 5. Three or more parts count as unreadable.
Range ReadRange(const std::string& text, const char* delimiter) {
  const auto parts = split(text, delimiter);
  const auto first = ToWholeNumber(parts.front()), last = ToWholeNumber(parts.back());
  return first && last && parts.size() <= 2 ? Range{*first, *last} : Range{};
}
Range ReadRounds(const std::string& text) { return ReadRange(text, ","); }
Range ReadServers(const std::string& text) { return ReadRange(text, "-"); }

// A free draw for watching an advert.
bool HasAdvertDraw(int poolId) {
  if (poolId != RecruitPool::kOrdinary && poolId != RecruitPool::kSenior) return false;
  // The advert's row follows from the pool: 10001 for pool 1 and 10002 for pool 2.
  const std::int64_t advertId = 10'000 + poolId;
  const Ref<ConfigRow> advert = TD.getTable("ct_advertisment_config").row(advertId);
  if (!advert || !AdvertismentIsShow(advert)) return false;
  const std::int64_t limit = advert->intValue("daily_limited");
  if (limit <= 0) return false;
  const AdvertCounts counts = GetFuncAdvertismentById(advertId);
  // With adFree set, draws can be claimed up to the daily limit. Otherwise each needs a watched
  // advert: 2 watched and 1 claimed leave one draw, 2 and 2 leave none.
  return counts.claimed < (gShopData.adFree ? limit : counts.watched);
}

}  // namespace

void RequestSyncCommanderData(std::function<void()> callback) {
  // The handler takes a pointer because it also runs without a reply. The stored data then stays
  // as it was, but the callback is still called, so a caller that waits for it can go on.
  SendRequestQuietly(RecruitStateRequest{}, [callback](RecruitStateReply* reply) {
    if (reply) {
      // The log comes first, since the next line moves the pools out of the reply.
      logger.info(*reply);
      UpdatePlayerHeroesRecruitInfo(std::move(reply->recruitInfo));
      UpdateRecruitScore(reply->scoreInfo);
      UpdateSRecruitInfo(reply->sRecruitInfo);
    }
    if (callback) callback();
  });
}

// Takes only the events from the reply; the stored pools and the score are left alone. Listeners
// learn of the change from the event.
void RequestSRecruitState() {
  SendRequestQuietly(RecruitStateRequest{}, [](const RecruitStateReply& reply) {
    UpdateSRecruitInfo(reply.sRecruitInfo);
    PostEvent(EVENT_TYPE::e_event_type_commander_recruit_updated);
  });
}

// ---- Pools ----

void UpdatePlayerHeroesRecruitInfo(std::vector<Ref<RecruitPoolRecord>> list) {
  StoreRecords(gPlayerData.recruitInfo, gPlayerData.recruitInfoCache, &RecruitPoolRecord::id, std::move(list));
}

void UpdateRecruitInfo(const Ref<RecruitPoolRecord>& record) {
  StoreRecord(gPlayerData.recruitInfo, gPlayerData.recruitInfoCache, &RecruitPoolRecord::id, record);
}

Ref<RecruitPoolRecord> GetRecruitInfo(int poolId) {
  if (poolId != RecruitPool::kSSEvent) return UpdateRecruitBuyNum(poolId);
  RecruitPoolRecord pool;
  pool.id = RecruitPool::kSSEvent;
  pool.floorTimes = 100;
  pool.isFree = true;
  pool.round = 1;
  pool.progress = 9;
  pool.hopeModelId = 4001;
  return MakeRef<RecruitPoolRecord>(std::move(pool));
}

Ref<RecruitPoolRecord> UpdateRecruitBuyNum(int poolId) { return FindRecord(gPlayerData.recruitInfoCache, poolId); }

void UpdateRecruitScore(const RecruitScoreRecord& record) { gPlayerData.scoreInfo = record; }

bool IsShowFreeRecruitRedPoint(int poolId) {
  constexpr int kNeverFree = -1;
  const auto pool = GetRecruitInfo(poolId);
  const Ref<ConfigRow> row = GetPoolRow(poolId);
  // A free_time of -1 rules out the red point altogether, even if an advert would give a draw.
  if (!pool || !row || row->intValue("free_time") == kNeverFree) return false;
  if (pool->freeTimes > 0 || HasAdvertDraw(poolId)) return true;
  // The test for 0 is needed, because 0 means that no free draw is due and any current time would
  // be past it.
  return pool->refreshTime > 0 && ServerMilliseconds() >= pool->refreshTime;
}

bool IsShowRecruitPageRedPoint(int poolId) { return IsShowFreeRecruitRedPoint(poolId); }

bool IsShowHeroRecruitRedPoint() {
  return IsShowRecruitPageRedPoint(RecruitPool::kOrdinary) || IsShowRecruitPageRedPoint(RecruitPool::kSenior);
}

bool IsShowTenRecruitRedPoint(int poolId) {
  const Ref<ConfigRow> row = GetPoolRow(poolId);
  return row && GetItemNum(row->intValue("required_item")) >= row->intValue("multi_cost");
}

bool UpdateRecruitScoreIsRed() {
  const auto cycle = GetRecruitScoreCfg();
  const auto points = cycle ? FirstNumber(*cycle) : std::nullopt;
  return points && gPlayerData.scoreInfo.score >= *points;
}

bool UpdateRecruitLimitIsRed() {
  const auto activity = GetActivityByModuleId(ActivityType::recruitLimit);
  return activity && activity->showRed;
}

RecruitDrops GetSRecruitCfgs(int poolId) {
  const Ref<ConfigRow> pool = GetPoolRow(poolId);
  const auto bag = pool ? pool->Parsed("common_reward", FirstNumber) : std::nullopt;
  if (!bag) return {};
  RecruitDrops drops;
  for (const auto& row : TD.getTable("ct_dropbag").rowsInt("drop_bag_id", *bag)) {
    // Entries that are hidden or closed are left out of the total as well, so the chances of the
    // remaining ones still add up to one. With weights 30 and 10 left, the total is 40 and the
    // chances are 75% and 25%.
    if (!HeroIsShow(row) || HeroIsClose(row)) continue;
    drops.rows.push_back(row);
    drops.totalWeight += row->intValue("drop_weight");
  }
  drops.rows = SortRows(std::move(drops.rows), "id");
  return drops;
}

// ---- SS and SSS events ----

void UpdateSRecruitInfo(const std::vector<Ref<SRecruitRecord>>& list) {
  for (const auto& record : list) gPlayerData.sRecruitInfo[record->id] = record;
}

Ref<SRecruitRecord> GetSRecruitInfo(int poolId) { return FindRecord(gPlayerData.sRecruitInfo, poolId); }

bool GetSRecruitRed(int poolId) {
  const auto event = GetSRecruitInfo(poolId);
  if (!event) return false;
  const auto& claimed = event->claimed;
  // The rows come sorted by the draws they need, so the first unclaimed one decides: if it is out
  // of reach, the later ones are too. With the reward for 10 draws claimed, the next at 20 and a
  // progress of 15, only a free draw lights the point.
  for (const auto& reward : GetSRecruitProgress(poolId, event->round)) {
    if (Holds(claimed, reward->intValue("id"))) continue;
    return event->isFree || event->progress >= reward->intValue("times");  // the next one
  }
  // No unclaimed reward is left in this round, or it has no rows at all.
  return event->isFree;
}

Rows GetSRecruitProgress(int poolId, int round) {
  Rows rows = TD.getTable("ct_hero_recruit_sp_progress").rowsInt("recruit_type", poolId);
  // Keeps the rows whose span includes the round: "2,4" applies to rounds 2, 3 and 4. An
  // unreadable span drops the row.
  std::erase_if(rows, [round](const auto& row) { return !row->Parsed("round", ReadRounds).Holds(round); });
  return SortRows(std::move(rows), "times");
}

Rows GetSRecruitCfgs2(int poolId) {
  return SortRows(TD.getTable("ct_hero_recruit_sp").rowsInt("recruit_type", poolId), "order");
}

Rows GetSRecruitHeroes(int poolId) {
  Rows rows = TD.getTable("ct_hero_recruit_sp_unlock").rowsInt("recruit_type", poolId);
  // Closing outweighs opening: a row that is both open and closed for the server is left out.
  std::erase_if(rows, [](const auto& row) {
    return !GetSRecruitHeroConditionOpen(row) || GetSRecruitHeroConditionClsoe(row);
  });
  return SortRows(std::move(rows), "order");
}

bool GetSRecruitHeroConditionOpen(const Ref<ConfigRow>& row) {
  // An empty server_open means open everywhere. Otherwise "1-50" opens the row for servers 1 to
  // 50, both included, and an unreadable text opens it for none.
  return row->strValue("server_open").empty() || row->Parsed("server_open", ReadServers).Holds(gPlayerData.zoneId);
}

bool GetSRecruitHeroConditionClsoe(const Ref<ConfigRow>& row) {
  // An unreadable text closes the row for no server.
  return row->Parsed("server_close", ReadServers).Holds(gPlayerData.zoneId);
}
