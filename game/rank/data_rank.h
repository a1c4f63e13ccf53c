// The leaderboards and their rewards.
#pragma once

#include <string_view>

void RankPushHandler(int type, int msgId, std::string_view data, int state);
