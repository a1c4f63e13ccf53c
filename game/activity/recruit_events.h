// The SS and the SSS recruitment event: what their pages show, and what the player has reached in them.
//
// Each is an activity of its kind (ActivityType), whose details the functions read by its ID. After the server has
// granted something, the page records it here.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>
#include <vector>

#include "game/activity/activity_records.h"
#include "game/activity/config/config_activity_model.h"
#include "game/activity/reward_rows.h"
#include "game/items/award.h"
#include "game/rank/data_rank.h"

struct ActivityRecord;

// ---- The SS event: signing in, tasks, gifts, and draws. Lists begin with what can be had ----

std::vector<ActivityRewardRow> GetActivitySSLogin(std::int64_t activityId);
void UpdateActivitySSLogin(std::int64_t activityId, int days);  // the reward for this many days has been claimed

std::vector<ActivityRewardRow> GetActivitySSTask(std::int64_t activityId);
void UpdateActivitySSTask(std::int64_t activityId, std::int64_t taskId);

std::vector<EventGift> GetActivitySSGift(std::int64_t activityId);
void UpdateActivitySSGift(std::int64_t activityId, std::int64_t giftId, std::int64_t count);  // this many were bought

Ref<SRecruitRecord> GetActivitySSRecruitData(std::int64_t activityId);
ConfigRows GetActivitySSRecruit(std::int64_t activityId);              // the draws that it offers
ConfigRows GetActivitySSProgress(std::int64_t activityId, int round);  // the rewards for draws in a cycle

bool GetActivitySSRedRecruit(std::int64_t activityId);
bool GetActivitySSRedLogin(std::int64_t activityId);
bool GetActivitySSRedTask(std::int64_t activityId);
bool GetActivitySSRedGift(std::int64_t activityId);  // a free gift
bool GetActivitySSRed(std::int64_t activityId);

// ---- The SSS event: draws, a ranking, tasks, a shop and gifts ----

Ref<SRecruitRecord> GetActivitySSSRecruitData(std::int64_t activityId);
ConfigRows GetActivitySSSRecruit(std::int64_t activityId);
ConfigRows GetActivitySSSProgress(std::int64_t activityId, int round);

std::vector<ActivityRewardRow> GetActivitySSSTask(std::int64_t activityId);
void UpdateActivitySSSTask(std::int64_t activityId, std::int64_t taskId);

std::vector<EventGift> GetActivitySSSGift(std::int64_t activityId);
void UpdateActivitySSSGift(std::int64_t activityId, std::int64_t giftId, std::int64_t count);

// The shop and the ranking have no red point.
bool GetActivitySSSRedRecruit(std::int64_t activityId);
bool GetActivitySSSRedTask(std::int64_t activityId);
bool GetActivitySSSRedGift(std::int64_t activityId);
bool GetActivitySSSRed(std::int64_t activityId);

// ---- Given by the game's interfaces; nothing here calls them yet ----

Ref<ActivityRecord> GetActivitySSData(std::int64_t activityId);
std::int64_t GetActivitySSTaskActivation(std::int64_t activityId);  // the points reached
void UpdateActivitySSRecruitData(std::int64_t activityId, const Ref<SRecruitRecord>& recruit);

// One thing of an award, as the page lists it.
struct EventAwardEntry {
  std::string rewardType;  // "hero", "item", "res", "exp" or "battlepass"
  std::variant<std::monostate, Ref<HeroRecord>, ItemRecord, AwardResource> rewardData;
  std::int64_t expCount = 0;  // of the last two
};
std::vector<EventAwardEntry> GetActivitySSReward(const Award& award);

std::vector<std::int64_t> GetActivityHeroList(std::int64_t activityId, const std::string& column);  // models

Ref<ActivityRecord> GetActivitySSSData(std::int64_t activityId);
void UpdateActivitySSSRecruitData(std::int64_t activityId, const Ref<SRecruitRecord>& recruit);
std::int64_t GetActivitySSSRecruitHeroId(std::int64_t activityId);  // the model of its hero
std::vector<std::int64_t> GetActivitySSSHero(std::int64_t activityId);
std::map<int, Ref<RankRow>> GetActivitySSSRankData(std::int64_t activityId);  // by rank
Ref<RankRow> GetActivitySSSRankSelf(std::int64_t activityId);
void UpdateActivitySSSRankData(std::int64_t activityId, const Ref<RankReply>& rank);  // nothing without a ranking
ConfigRows GetSSSRankReward(std::int64_t activityId);
Ref<ConfigRow> GetSSSRankRewardByRank(std::int64_t activityId, int rank);  // empty for a rank without a reward

enum class EventGoodsState { Free = 1, Priced = 2, SoldOut = 3 };
struct EventGoods {
  Ref<ConfigRow> cfg;  // of ct_shop_goods
  std::int64_t buyCount = 0;
  EventGoodsState state = EventGoodsState::Priced;
};
std::vector<EventGoods> GetActivitySSSGoods(std::int64_t activityId);
struct EventPurchase {
  std::int64_t actId = 0, goodsId = 0, buyCount = 0;
};
void UpdateActivitySSSGoods(const EventPurchase& purchase);
