/*
 * Keeps the player's progress in the trials and sends the requests that read or change it.
 * RequestExpeditionData fills passData by trial type, and the counts of stars, claimable rewards
 * and red points are derived from it on each call, so they need no updating of their own. A fight
 * goes from RequestExpeditionStartBattle through LoadFight, which hands the battle its finish and
 * result steps; ShowResult then reads the battleResultData that the finish request stored. Replies
 * to sweeps and star rewards change the local record before the event is posted, so that listeners
 * see the new state. The start of a fight takes its trial from curExpeditionType, which must be
 * set beforehand.
 */
#include "game/expedition/data_expedition.h"

#include <algorithm>
#include <utility>

#include "game/battle/data_battle.h"
#include "game/battle/windows/window_911_battle_result.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/level_bound.h"
#include "game/common/logger.h"
#include "game/common/record_list.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/timeutils.h"
#include "game/common/warnings.h"
#include "game/common/while_here.h"
#include "game/expedition/expedition_messages.h"
#include "game/expedition/windows/window_485_expedition_attack.h"
#include "game/expedition/windows/window_488_expedition_battle_result.h"
#include "game/items/award.h"
#include "game/player/config_models.h"
#include "game/player/func_unlock.h"
#include "host/config_table.h"
#include "host/net/network.h"
#include "host/ui/window.h"

ExpeditionData gExpeditionData;

namespace {

// ---- Star rewards ----

ConfigTable::Rows GetStarRewards(int type) {
  // The order by stars is relied on: GetNearlyStarRewardByType stops at the first row that is out
  // of reach.
  return SortRows(TD.getTable("ct_expedition_star_reward").rowsInt("type", type), "star");
}

void ReceiveExpeditionStarReward(int type, std::int64_t star) {
  const auto pass = GetExpeditiontPassDataByType(type);
  // A positive number books that one reward. Zero or less books every reward within reach: with 10
  // stars, rewards at 3, 6, 9 and 12, and 3 already claimed, it adds 6 and 9.
  if (star > 0) {
    pass->claimed.push_back(star);
    return;
  }
  for (const auto& row : GetStarRewards(type)) {
    const std::int64_t needed = row->intValue("star");
    if (needed <= GetExpeditiontStarNumByType(type) && !GetExpeditiontStarRewardIsClaimed(type, needed)) {
      pass->claimed.push_back(needed);
    }
  }
}

// ---- Fights ----

int GetBattleType(int type) {
  switch (type) {
    case ExpeditionType::soldier: return BattlePvpType::Expedition_Soldier;
    case ExpeditionType::defend: return BattlePvpType::Expedition_Defend;
    // The hero trial shares this branch with any unknown type.
    default: return BattlePvpType::Expedition_Hero;
  }
}

// The level's file; empty when there is none.
std::string GetLevelName(int type, std::int64_t levelId) {
  const auto level = TD.getTable("ct_expedition_information").row(levelId);
  if (!level) return "";
  switch (type) {
    case ExpeditionType::hero: return "hero_arena";
    case ExpeditionType::soldier:
    case ExpeditionType::defend: return level->strValue("name");
    default: return "";
  }
}

void ShowResult(int type, const BattleOutcome& outcome) {
  const Ref<Award> award = gExpeditionData.battleResultData->award;
  if (type == ExpeditionType::hero) return ShowBattleResult(MakePvpResult(outcome, GetBattleType(type), award));
  // The window books a victory's award. Once the battle has been left, it doesn't open.
  const auto shown = OpenWindow(ExpeditionResultParam{outcome, true, GetBattleType(type)});
  // With no window to book the award, it is booked here. A defeat, with 0 stars, books nothing.
  if (!shown && outcome.starNum > 0) HandleRewardData(award);
}

bool LoadFight(int type, const std::string& levelName, const Ref<BattleStartReply>& reply) {
  const int battleType = GetBattleType(type);
  BattleLoading loading{.battleMode = BattleMode::PVP, .battleType = battleType, .levelName = levelName};
  loading.reply = reply;
  // The type is captured by value here and below, because curExpeditionType may have changed by
  // the time the battle calls back.
  loading.load = [type, battleType](const std::string& level, const Ref<BattleStartReply>& start) {
    return type == ExpeditionType::hero
               ? LoadArenaBattleData(level, start)
               : LoadPvpBattleData(battleType, level, start);
  };
  loading.finish = RequestExpeditionBattleFinish;
  loading.showResult = [type](const BattleOutcome& outcome) { ShowResult(type, outcome); };
  loading.back = {.event = EVENT_TYPE::e_event_type_expedition_main_window};
  return LoadBattle(std::move(loading));
}

}  // namespace

// Assigning a fresh object resets every field to its default, including ones added later.
void ClearExpeditionData() { gExpeditionData = ExpeditionData(); }

// ---- Progress ----

Ref<ExpeditionPassRecord> GetExpeditiontPassDataByType(int type) {
  const auto found = gExpeditionData.passData.find(type);
  // An unknown trial gives a new empty record, so callers needn't test for null and read zeros. It
  // isn't put into passData, so changes to it are lost, while changes to a found record are
  // shared.
  return found == gExpeditionData.passData.end() ? MakeRef<ExpeditionPassRecord>() : found->second;
}

std::vector<Ref<ConfigRow>> GetExpeditionLevels(int type) {
  return SortRows(TD.getTable("ct_expedition_information").rowsInt("type", type), "order");
}

int GetExpeditiontPassNumByType(int type) {
  const auto pass = GetExpeditiontPassDataByType(type);
  // A level listed with 0 stars isn't counted as passed.
  return static_cast<int>(std::ranges::count_if(pass->star, [](const auto& level) { return level.second > 0; }));
}

int GetExpeditiontStarNumByType(int type) {
  const auto pass = GetExpeditiontPassDataByType(type);
  int stars = 0;
  for (const auto& [levelId, star] : pass->star) stars += BoundLevel(star);
  return stars;
}

int GetExpeditiontLevelStarNum(int type, std::int64_t levelId) {
  const auto pass = GetExpeditiontPassDataByType(type);
  return FindRecord(pass->star, levelId);
}

bool GetExpeditiontStarRewardIsClaimed(int type, std::int64_t star) {
  const auto pass = GetExpeditiontPassDataByType(type);
  return Holds(pass->claimed, star);
}

// With 7 stars, rewards at 3, 6 and 9, and 3 already claimed, claimable is the row of 6 and next
// that of 9. Once all are reached, next stays on the last row. Both are empty if the trial has no
// rewards.
NearlyStarReward GetNearlyStarRewardByType(int type) {
  const int stars = GetExpeditiontStarNumByType(type);
  NearlyStarReward found;
  for (const auto& row : GetStarRewards(type)) {
    found.next = row;
    const std::int64_t needed = row->intValue("star");
    if (needed > stars) break;
    if (!found.claimable && !GetExpeditiontStarRewardIsClaimed(type, needed)) found.claimable = row;
  }
  return found;
}

ExpeditionOpenDays ExpeditionTypeIsOpen(int type) {
  constexpr int kDays = 7;
  const auto trial = TD.getTable("ct_expedition").row(type);
  if (!trial) return {};
  // Turns wday into a number from 1 to 7 that can be compared with open_time: 2 becomes 1, and 1
  // becomes 7. Server time is used, so the device's clock has no say.
  const int today = (timeutils::TimeStampToUTCDate(ServerSeconds()).wday + 5) % kDays + 1;
  ExpeditionOpenDays open;
  // The loop goes on after today is found, as the text has to name all the open days.
  for (const double day : trial->Parsed("open_time", SplitNumberArray)) {
    const int weekday = static_cast<int>(day);
    if (!open.days.empty()) open.days += ",";
    open.days += timeutils::WeekIntToStr(weekday);
    if (weekday == today) open.isOpen = true;
  }
  return open;
}

bool IsShowExpeditionRedPointByType(int type) {
  // Defending never shows a point of its own. The others need both a sweep left and an open day.
  return type != ExpeditionType::defend && GetExpeditiontPassDataByType(type)->sweep > 0 &&
         ExpeditionTypeIsOpen(type).isOpen;
}

bool IsShowExpeditionRedPoint() {
  // The first unlock alone is enough, even with no sweeps left; RequestOpenExpedition clears it
  // once its answer arrives.
  return IsFuncOpen(FUNC_UNLOCK_TYPE::expedition) &&
         (gExpeditionData.isFirstUnlock || IsShowExpeditionRedPointByType(ExpeditionType::hero) ||
          IsShowExpeditionRedPointByType(ExpeditionType::soldier));
}

// ---- Requests ----

void RequestExpeditionData(std::function<void()> callback) {
  SendRequestQuietly(ExpeditionRequest{}, [callback = std::move(callback)](ExpeditionReply& reply) {
    // A reply without levels leaves the known progress alone. Otherwise the old records go first,
    // so that trials missing from the reply don't linger.
    if (!reply.level.empty()) gExpeditionData.passData.clear();
    for (const auto& pass : reply.level) gExpeditionData.passData[pass->type] = pass;
    gExpeditionData.weekDay = reply.dayOfWeek.value_or(1);
    gExpeditionData.nextStartDay = reply.nextDayOfStart.value_or(1);
    // A line-up that the player is changing stays: the server gets it with the next fight.
    const bool isChanging = WindowManager.GetCurrentWindowManager().IsWindowShow(kExpeditionArrayingWindow);
    if (reply.form && !isChanging) gExpeditionData.formData = std::move(*reply.form);
    if (callback) callback();
  });
}

void RequestOpenExpedition(std::function<void()> callback) {
  if (!IsFuncOpen(FUNC_UNLOCK_TYPE::expedition, true)) return;
  const auto isOpen = [] { return WindowManager.GetCurrentWindowManager().IsWindowShow(kExpeditionWindow); };
  // isJump is worked out when the request is made, and isOpen is called again with the answer. A
  // window already open at the request is opened anew; one that appeared in between is left alone.
  RequestExpeditionData(WhileHere([callback = std::move(callback), isOpen, isJump = isOpen()] {
    gExpeditionData.isFirstUnlock = false;
    // After two taps, the first answer has already opened the window, which may be below that of a trial by now.
    if (!isOpen() || isJump) OpenWindow(kExpeditionWindow);
    if (callback) callback();
  }));
}

void RequestExpeditionSweep(int type, std::function<void(const Ref<Award>&)> callback) {
  const auto onReply = [type, callback = std::move(callback)](const ExpeditionAwardReply* reply) {
    // Without an award nothing is booked, no event is posted and the callback isn't called.
    if (!reply || !reply->award) return;
    const Ref<Award> award = reply->award;
    // Fetched only now, since passData may have been replaced while the request was under way.
    const auto pass = GetExpeditiontPassDataByType(type);
    pass->sweep = std::max(pass->sweep - 1, 0);
    HandleRewardData(award);
    PostEvent(EVENT_TYPE::e_event_type_expedition_wipe_success);
    if (callback) callback(award);
  };
  SendRequestQuietly(ExpeditionSweepRequest{type}, onReply);
}

void RequestExpeditionStarReward(int type, std::int64_t star, std::function<void(const Ref<Award>&)> callback) {
  const auto onReply = [type, star, callback = std::move(callback)](const ExpeditionAwardReply* reply) {
    if (!reply || !reply->award) return;
    const Ref<Award> award = reply->award;
    // Passes on the requested number, so a request with 0 marks all reached rewards. This comes
    // before the event, whose listeners may ask what is claimed.
    ReceiveExpeditionStarReward(type, star);
    HandleRewardData(award);
    PostEvent(EVENT_TYPE::e_event_type_expedition_receive_star_reward_success);
    if (callback) callback(award);
  };
  SendRequestQuietly(ExpeditionStarRewardRequest{type, star}, onReply);
}

void RequestExpeditionRecord(std::int64_t cfgId,
                             std::function<void(const std::vector<ExpeditionClearRecord>&)> callback) {
  SendRequestQuietly(
      ExpeditionRecordRequest{cfgId}, [callback = std::move(callback)](const ExpeditionRecordReply* reply) {
        // The callback is called even when the request fails, then with an empty list, so the
        // caller isn't left waiting.
        if (callback) callback(reply ? reply->record : std::vector<ExpeditionClearRecord>());
      });
}

// ---- Fights ----

void RequestExpeditionStartBattle(std::int64_t levelId, std::function<void()> callback) {
  const int type = gExpeditionData.curExpeditionType;
  const std::string levelName = GetLevelName(type, levelId);
  // Checked before anything is changed or sent, so a bad level leaves the line-up and the current
  // level as they were.
  if (levelName.empty()) {
    logger.info("no level %lld in trial %d", static_cast<long long>(levelId), type);
    return WarnKey("loc_loading_failed");
  }
  // Places numbered 0 or less are removed from the stored line-up itself, not just from the copy
  // that is sent.
  std::erase_if(gExpeditionData.formData.soldier.soldier, [](const auto& barracks) { return barracks.first <= 0; });
  gExpeditionData.curAttackLevelId = levelId;
  ExpeditionStartRequest request;
  request.cfgId = levelId;
  request.form = gExpeditionData.formData;
  SendRequest(request, [type, levelName, callback = std::move(callback)](BattleStartReply& reply) {
    // The reply is moved into a shared object because the battle's loading needs it after this
    // callback has returned.
    const auto start = MakeRef<BattleStartReply>(std::move(reply));
    // If loading fails, battleData keeps its former value and the callback isn't called.
    if (!LoadFight(type, levelName, start)) return;
    gExpeditionData.battleData = start;
    if (callback) callback();
  });
}

void RequestExpeditionBattleFinish(const BattleOutcome& outcome, std::function<void()> callback) {
  const ExpeditionFinishRequest request{{outcome.starNum, outcome.buildDestoryRate}};
  SendRequest(request, [callback = std::move(callback)](const ExpeditionFinishReply* reply) {
    if (!reply) return;  // the battle asks what to do
    // Without a result there is no award either: that of the battle before was booked already.
    gExpeditionData.battleResultData = reply->resp ? reply->resp : MakeRef<BattleResultReply>();
    if (callback) callback();
  });
}
