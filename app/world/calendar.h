// What begins anew in the sample world: days at midnight UTC, weeks on Mondays, and the seasons of ct_seasons_config.
// Whoever counts something by one of them says here, in a line of his part, what happens then:
//
//   EachSampleDay([](LocalServer&) { arena.self.challengeFree = kChallenges; });
//
// The game asks anew of itself at midnight; what it can't know is pushed. Several days that pass at once are one new
// day. A day that begins a week, too, is dealt with first.
#pragma once

#include <functional>

class LocalServer;

using SampleWork = std::function<void(LocalServer&)>;

void EachSampleDay(SampleWork begin);
void EachSampleWeek(SampleWork begin);
void AfterSampleSeason(SampleWork settle);  // its fights are over; the next one begins somewhat later
void EachSampleSeason(SampleWork begin);
int GetSampleSeason();  // the present one

void BeginSampleCalendar(LocalServer& server);  // before any part of the world
