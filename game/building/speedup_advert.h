// The adverts that shorten work on a building, a few a day. The building menu and the speed-up window offer them.
//
// An advert is first watched and then spent, by the window that asked for it:
//
//   case e_event_type_watched_func_advertisment:
//     if (IsSpeedupAdvertWatched(GetWindowId())) SpendAdvert();
#pragma once

#include <cstdint>
#include <functional>
#include <optional>

inline constexpr std::int64_t kSpeedupAdvert = 10003;  // row of ct_advertisment_config

struct SpeedupAdvert {
  int limit = 0;  // a day
  int left = 0;   // still to be watched today
};
// Empty when the player has spent all of today's, or hasn't unlocked them.
std::optional<SpeedupAdvert> GetSpeedupAdvert();
std::int64_t GetSpeedupAdvertMinutes(double jobSeconds);  // what one saves, as the offer names it

// For a player who wants an advert: calls `spend` if he has already watched one, otherwise takes him to it.
void UseSpeedupAdvert(int windowId, std::int64_t minutes, const std::function<void()>& spend);
bool IsSpeedupAdvertWatched(int windowId);  // only while that event is delivered: the advert was for this window
