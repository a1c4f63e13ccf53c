// Headers that most files of the host include, precompiled (see CMakeLists.txt).
#include <algorithm>
#include <any>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "host/city_records.h"
#include "host/config_table.h"
#include "host/data/player.h"
#include "host/enums.h"
#include "host/event.h"
#include "host/net/records.h"
#include "host/scene.h"
#include "host/ui/window.h"
