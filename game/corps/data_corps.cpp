#include "game/corps/data_corps.h"

#include "game/common/stringutils.h"
#include "game/player/data_player.h"
#include "host/config_table.h"
#include "host/platform.h"

CorpsData gCorpsData;

void ClearCorpsData() {
  gCorpsData = CorpsData();
  gCorpsData.corpsPushTime1 = GetCorpsConstValue(64).value_or(0);
  gCorpsData.corpsPushTime2 = GetCorpsConstValue(65).value_or(0);
  gCorpsData.corpsPushTime3 = GetCorpsConstValue(66).value_or(0);
}

bool IsHasCorps() { return gCorpsData.corpsId > 0; }

std::optional<double> GetCorpsConstValue(int constKey) {
  const auto row = TD.getTable("ct_corps_config").row(constKey);
  return row ? ToNumber(row->strValue("value")) : std::nullopt;
}

void CorpsPushTime() { gPlayerData.corpsPushTime = GameNetRequest.getServerTime() / 1000; }

Ref<AllianceSimpleRecord> GetSimpleAlliance(const AllianceRecord& alliance) {
  return MakeRef<AllianceSimpleRecord>(AllianceSimpleRecord{.alliId = alliance.id,
                                                            .name = alliance.name,
                                                            .leaderName = alliance.ownerName,
                                                            .flagBack = alliance.flagBack,
                                                            .flagFront = alliance.flagFront,
                                                            .countryId = alliance.countryId,
                                                            .zoneId = alliance.zoneId,
                                                            .allyCount = alliance.curNum,
                                                            .allyCapacity = alliance.maxNum});
}
