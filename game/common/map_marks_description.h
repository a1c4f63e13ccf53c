// For .cpp files that describe records which inherit the mark.
#pragma once

#include <boost/describe.hpp>

#include "game/common/map_marks.h"

BOOST_DESCRIBE_STRUCT(MapMarkRecord, (), (flag, msg))
