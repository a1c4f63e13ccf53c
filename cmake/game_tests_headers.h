// Headers that nearly every test includes, precompiled (see CMakeLists.txt).
#include <gtest/gtest.h>

#include "cmake/game_app_headers.h"
#include "tests/fixture.h"
