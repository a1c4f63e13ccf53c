// A line-up shows a new hero before the server has answered, so that the player can place the next one at once.
#pragma once

#include <cstdint>
#include <functional>
#include <map>

// Heroes by hero camp. Puts them into the shown line-up, which has to outlive the answer. The result puts the old ones
// back for a refusal, save where the player has gone on since.
std::function<void()> ShowFormationAhead(std::map<std::int64_t, std::int64_t>& shown,
                                         const std::map<std::int64_t, std::int64_t>& heroes);
