// Headers that nearly every test includes, precompiled (see CMakeLists.txt).
#include <gtest/gtest.h>

#include "cmake/client_headers.h"
#include "tests/fixture.h"
