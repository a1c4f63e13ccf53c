// Headers that many tests include, precompiled (see CMakeLists.txt).
#include <gtest/gtest.h>

#include "cmake/game_app_headers.h"
#include "game/activity/activity_records.h"
#include "game/activity/event_records.h"
#include "game/battle/battle_reports.h"
#include "game/corps/enums.h"
#include "game/heroes/data_hero.h"
#include "game/slg/enums.h"
#include "game/slg/slg_records.h"
#include "tests/fixture.h"
