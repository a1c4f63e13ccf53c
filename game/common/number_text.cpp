#include <fmt/format.h>

#include "game/common/localization.h"

std::string ToText(double number) { return fmt::format("{:.14g}", number); }
std::string ToText(std::int64_t number) { return std::to_string(number); }
