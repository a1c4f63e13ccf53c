// For .cpp files that describe requests which inherit these.
#pragma once

#include <boost/describe.hpp>

#include "game/heroes/formation_records.h"

BOOST_DESCRIBE_STRUCT(FormationsReply, (), (attack, defend))
BOOST_DESCRIBE_STRUCT(SaveFormationFields, (), (heroes, attack))
