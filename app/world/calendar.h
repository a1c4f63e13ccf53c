// The sample world's periods: days begin at midnight UTC, weeks on Mondays, and seasons as in ct_seasons_config. A part
// that counts something by one of them registers here what happens when the next one begins:
//
//   EachSampleDay([] { arena.self.challengeFree = kChallenges; });
//
// The game itself sends new requests at midnight; what it can't know is pushed. Several days that pass at once count as
// one new day. When a day and a week begin together, the day comes first.
#pragma once

#include <cstdint>
#include <functional>

using SampleWork = std::function<void()>;

void EachSampleDay(SampleWork begin);
void EachSampleWeek(SampleWork begin);
void AfterSampleSeason(SampleWork settle);  // its fights are over; the next one begins somewhat later
void EachSampleSeason(SampleWork begin);
int GetSampleSeason();  // the present one

// The world's pace: what goes on by itself, such as wars, raids and calls, comes once a day. It lasts or waits until
// the next one.
std::int64_t GetSampleDayLeft();  // seconds

void BeginSampleCalendar();  // before any part of the world
