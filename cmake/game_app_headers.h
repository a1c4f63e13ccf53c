// Headers that many files of the program include, precompiled (see CMakeLists.txt).
#include <unordered_set>

#include "cmake/game_layer_headers.h"
#include "host/clock.h"
#include "host/net/local_server.h"
