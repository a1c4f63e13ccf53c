// For .cpp files that describe what features inherit: start requests, their replies, and results.
#pragma once

#include <boost/describe.hpp>

#include "game/battle/battle_loading.h"
#include "game/battle/battle_reports.h"

BOOST_DESCRIBE_STRUCT(BattleStartReply, (), (battleJson, enemyPlayer, newGuideValue))
BOOST_DESCRIBE_STRUCT(BattleVersionFields, (), (battleBinMd5, battleClientVer))
BOOST_DESCRIBE_STRUCT(BattleLossRecord, (), (mineHeroes, mineElite, mineTroops))
