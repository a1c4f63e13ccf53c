/*
 * Turns point ids and side records into the names, positions, colours and scores that the war's
 * windows show. Texts are built from localization keys and a config table, colours from the
 * current state of a point, and scores from the last record of a side and the server's clock.
 * Nothing is stored here: each call reads the shared battle data afresh, so a caller has to call
 * again to see a change.
 */
#include "game/corps_battle/windows/war_views.h"

#include <algorithm>
#include <cmath>

#include "game/common/localization.h"
#include "game/common/server_timing.h"
#include "game/common/stringutils.h"
#include "game/common/utils.h"
#include "game/corps/data_corps.h"
#include "game/corps/enums.h"
#include "game/player/player_icons.h"
#include "host/config_table.h"
#include "host/ui/node.h"

std::string GetWarPointName(int pointId) { return tr("loc_corps_war_point_name_" + ToText(pointId)); }

std::string GetWarPlaceName(int pointId) {
  // The player's own headquarters takes name 1 and the enemy's takes name 25, whichever point each
  // one stands on. For a side whose base is point 25, that point is therefore named 1 and point 1
  // is named 25.
  if (pointId == gCorpsBattleData.selfHQId) return GetWarPointName(1);
  return GetWarPointName(pointId == gCorpsBattleData.enemyHQId ? 25 : pointId);
}

std::string GetWarPlacePosition(int pointId) {
  const auto row = TD.getTable("ct_corps_war_point").row(pointId);
  auto place = split(row ? row->strValue("show_pos") : "", ",");
  // A missing row or a text without a comma leaves fewer than two parts; the padding keeps both
  // indexes below valid.
  place.resize(2);
  return tr("loc_corps_war_point_position", {place[0], place[1]});
}

std::string GetWarPointColor(int pointId) {
  const auto point = GetPointData(pointId);
  // A point without a record counts as free and so turns yellow.
  switch (point ? point->state : kPointFree) {
    case kPointOwn: return CheckPointIsGarrsionState(pointId) ? "green" : "blue";
    case kPointEnemy:
    case kPointNpc: return "red";
    default: return "yellow";
  }
}

namespace {

double GetFullScore() { return GetCorpsConstValue(CORPS_CONST_KEY::corps_battle_score_max).value_or(0); }

}  // namespace

double GetWarScore(const CorpsBattleSideRecord& side) {
  const auto score = static_cast<double>(side.score);
  if (side.scoredAt == 0) return score;
  // Started seconds count as whole ones: at speed 2, a record that is 3.2 seconds old adds 2 * 4 =
  // 8.
  const double elapsed =
      std::ceil((static_cast<double>(ServerMilliseconds()) - static_cast<double>(side.scoredAt)) / 1000);
  // A record stamped ahead of the server's clock leaves the score as it is instead of lowering it.
  return elapsed <= 0 ? score : std::min(score + side.scoreSpeed * elapsed, GetFullScore());
}

double GetWarScoreShare(double score) { return GetShare(score, GetFullScore()); }

void ShowWarSide(const Ref<Node>& badge, const Ref<Node>& name, const CorpsBattleSideRecord& side, bool isOwn) {
  UpdateAllianceIconAndName(badge, name, side.simple);
  if (!isOwn) name->setString(tr("loc_corps_war_enemy_corps", {side.zoneId}));
}
