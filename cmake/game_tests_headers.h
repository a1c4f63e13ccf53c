// What nearly every test takes, read once for all (see CMakeLists.txt).
#include <gtest/gtest.h>

#include "cmake/client_headers.h"
#include "tests/fixture.h"
