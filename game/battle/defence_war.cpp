/*
 * Runs the defence war from the start request to the reward. RequestBattleDefStart loads the city
 * of the player's nation once the server has replied, with finish and result steps of its own. New
 * war data replace gBattleData.defWarData and post an event, as does a reward, so that listeners
 * can read afresh.
 */
#include "game/battle/defence_war.h"

#include <utility>

#include "game/activity/data_activity_server.h"
#include "game/battle/battle_messages.h"
#include "game/battle/game_battle.h"
#include "game/battle/windows/window_911_battle_result.h"
#include "game/common/enums.h"
#include "game/common/events.h"
#include "game/common/stringutils.h"
#include "game/player/config_models.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/net/network.h"
#include "host/ui/window.h"

namespace {

void TellChange() { PostEvent(EVENT_TYPE::e_event_type_def_war); }

// Stars decide the window: with at least one star 821 opens, with none the general result window.
// The kinds of battle are filled in just when a GameBattle with an initConfig is still the current
// one.
void ShowResult(const BattleOutcome& outcome) {
  constexpr int kDefended = 821;
  BattleResultParam param{outcome};
  if (const auto battle = RefCast<GameBattle>(host::GetBattle()); battle && battle->initConfig) {
    param.battleType = battle->initConfig->battleType;
    param.pveType = battle->initConfig->pveType;
  }
  OpenWindow(outcome.starNum > 0 ? kDefended : BattleResultParam::kWindow, WindowParam(std::move(param)));
}

}  // namespace

std::vector<Ref<ConfigRow>> GetDefenseCfgs() {
  const auto level = TD.getTable("ct_defense_newbie").row(gBattleData.defWarData.cfgId);
  if (!level) return {};
  // "nation,waves|nation,waves"
  for (const ItemCount& pair : level->Parsed("level_id", SplitItemRewards)) {
    // With "1,4|2,7" a player of nation 2 gets the rows whose id is 7, sorted by tab_order; a pair
    // without a count is passed over.
    if (pair.id != DataPlayer.GetNationType() || !pair.count) continue;
    return SortRows(TD.getTable("ct_defense_wave").rowsInt("id", *pair.count), "tab_order");
  }
  return {};
}

void RequestBattleDefStart(std::int64_t cfgId, std::function<void()> callback) {
  DefenceStartRequest request;
  request.cfgId = cfgId;
  SendRequest(request, [callback = std::move(callback)](BattleStartReply& reply) {
    BattleLoading loading{.battleMode = BattleMode::PVE, .battleType = BattlePveType::battleDefend};
    loading.levelName = GetPvpLevelName(DataPlayer.GetNationType());
    // Kept apart, because loading is moved away before battleData is set.
    const auto start = loading.reply = MakeRef<BattleStartReply>(std::move(reply));
    loading.load = [](const std::string& level, const Ref<BattleStartReply>& answered) {
      return LoadPveBattleData(BattlePveType::battleDefend, level, answered);
    };
    loading.finish = [](const BattleOutcome& outcome, std::function<void()> answered) {
      RequestBattleDefResult(outcome.starNum, std::move(answered));
    };
    loading.showResult = ShowResult;
    if (!LoadBattle(std::move(loading))) return;
    gBattleData.battleData = start;
    if (callback) callback();
  });
}

void RequestBattleDefResult(int battleStar, std::function<void()> callback) {
  SendRequestQuietly(DefenceResultRequest{battleStar}, IfRead(std::move(callback)));
}

void RequestBattleDefReward(std::int64_t cfgId, std::function<void()> callback) {
  SendRequestQuietly(DefenceRewardRequest{cfgId}, [callback = std::move(callback)](const DefenceRewardReply& reply) {
    // What is booked is winAward; award, where present, is merely what the window shows.
    const Ref<Award> award = reply.winAward, shown = reply.award ? reply.award : award;
    HandleRewardData(award);
    UpdateActivityRewardAndOpenView(shown, callback);
    TellChange();
  });
}

void RequestBattleDefData(std::function<void()> callback) {
  SendRequestQuietly(DefenceDataRequest{}, [callback = std::move(callback)](const DefenceWarRecord* reply) {
    // A null reply leaves the stored war alone, yet the callback still runs.
    if (reply) UpdateDefenceWar(*reply);
    if (callback) callback();
  });
}

void UpdateDefenceWar(const DefenceWarRecord& war) {
  gBattleData.defWarData = war;
  TellChange();
}
