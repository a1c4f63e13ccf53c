// For .cpp files that describe start requests and replies which inherit these.
#pragma once

#include <boost/describe.hpp>

#include "game/battle/battle_loading.h"
#include "game/player/player_records.h"

BOOST_DESCRIBE_STRUCT(BattleStartReply, (), (battleJson, enemyPlayer, newGuideValue))
BOOST_DESCRIBE_STRUCT(BattleVersionFields, (), (battleBinMd5, battleClientVer))
