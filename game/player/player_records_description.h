// For .cpp files that describe records which inherit these.
#pragma once

#include <boost/describe.hpp>

#include "game/player/player_records.h"

BOOST_DESCRIBE_STRUCT(PlayerCardRecord, (), (player, alliance))
