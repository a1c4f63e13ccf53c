// What the mail window shows of a battle on the shared maps.
#include "game/common/record_list.h"
#include "game/corps/data_corps.h"
#include "game/mail/data_mail.h"
#include "game/slg/slg_config.h"
#include "game/slg/slg_report.h"
#include "host/config_table.h"
#include "host/data/player.h"

// Goes from the march to its player and from him to his alliance. A missing link leaves everything
// after it empty, so a card can name a player without an alliance.
PlayerCardRecord GetSLGMailLeader(const SLGBattleReport& report, std::int64_t marchId) {
  const Ref<SLGReportMarch> march = FindRecord(report.march, marchId);
  const auto player = march ? FindRecord(report.player, march->playerId) : Ref<PlayerSimpleRecord>();
  return {player, player ? FindRecord(report.alliance, player->alliId) : Ref<AllianceSimpleRecord>()};
}

bool IsSLGMailEnemy(const SLGBattleReport& report, const Ref<PlayerSimpleRecord>& player) {
  const std::int64_t ownId = DataPlayer.GetPlayerID().value_or(0);
  const auto own = FindRecord(report.player, ownId);
  // Without his own record in the report, the device's player is compared by a record that is
  // given just his ID.
  return !player || CompareSLGMailIsEnemy(own ? *own : PlayerSimpleRecord{.playerId = ownId}, *player);
}

bool CompareSLGMailIsEnemy(const PlayerSimpleRecord& player, const PlayerSimpleRecord& target) {
  // Alliance 5 against alliance 5 is friendly even for two different players; with alliance 0, the
  // player IDs decide.
  return player.alliId > 0 ? player.alliId != target.alliId : player.playerId != target.playerId;
}

SLGMailWinState GetSLGMailPvpWinState(const Ref<SLGBattleReport>& report) {
  if (!report) return {};
  if (report->round.empty()) return GetSLGMailPvpWinState2(*report);
  const SLGBattleRound& first = report->round.front();
  const PlayerCardRecord attacker = GetSLGMailLeader(*report, first.attacker.marchId),
                         defender = GetSLGMailLeader(*report, first.defender.marchId);
  // The winner tells which side won, and the enemy check tells which side the player was on. If
  // the attacker won and is an enemy, the player lost his defence and gets the attacker's card. An
  // unnamed leader counts as an enemy.
  if (report->winnerId == report->attackerCaptainId) {
    if (IsSLGMailEnemy(*report, attacker.player)) return {SLGWinState::defenceLost, attacker};
    return {SLGWinState::attackWon, defender};
  }
  if (IsSLGMailEnemy(*report, defender.player)) return {SLGWinState::attackLost, defender};
  return {SLGWinState::defenceWon, attacker};
}

SLGMailWinState GetSLGMailPvpWinState2(const SLGBattleReport& report) {
  // Only a victory of the attacker gives a result here; otherwise the state stays empty.
  if (report.winnerId != report.attackerCaptainId) return {};
  const PlayerCardRecord attacker = GetSLGMailLeader(report, report.attackerCaptainId);
  if (IsSLGMailEnemy(report, attacker.player)) return {SLGWinState::defenceLost, attacker};
  return {SLGWinState::attackWon, GetSLGMailDefNilPlayer(report)};
}

PlayerCardRecord GetSLGMailDefNilPlayer(const SLGBattleReport& report) {
  const auto attacker = GetSLGMailLeader(report, report.attackerCaptainId).player;
  if (!attacker) return {};
  // No round names a defender, so the first player on another side than the attacker's leader
  // stands for the defence.
  for (const auto& [id, player] : report.player) {
    if (player && CompareSLGMailIsEnemy(*attacker, *player)) {
      return {player, FindRecord(report.alliance, player->alliId)};
    }
  }
  return {};
}

SLGMailNpcCfg GetSLGMailNpcCfgById(const SLGReportEntry& entry) {
  // The page type decides which table cfgId points into. Only the assemble monsters bring a
  // picture, from mail_bg.
  if (entry.pageType == "monster") return {GetMonsterById(entry.serverData->cfgId), ""};
  if (entry.pageType == "gve" || entry.pageType == "invade") {
    const Ref<ConfigRow> row = GetAssembleMonsterById(entry.serverData->cfgId);
    return {row, row ? row->strValue("mail_bg") : ""};
  }
  return {};
}
