/*
 * Times the frames of a game that is played several times, and keeps the fastest time of each.
 * Measure sets next_ back to 0 before each pass, so Note compares a frame with the one at the same
 * place in earlier passes; this needs the same frames in the same order. Report sorts these minima
 * and needs at least one.
 */
#include "bench/frames.h"

#include <algorithm>
#include <ctime>
#include <numeric>

#include "host/clock.h"
#include "host/host.h"

double Frames::notOurs_ = 0;

double Frames::Now() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) / 1e3;
}

void Frames::Step() {
  // Handlers registered with Answer add their time to this during the step, and it is then taken
  // off.
  notOurs_ = 0;
  const double start = Now();
  host::Step();
  Note(Now() - start - notOurs_);
}

void Frames::Run(double seconds) {
  for (const double end = host::clocks.frameTime + seconds; host::clocks.frameTime < end;) Step();
}

void Frames::Note(double time) {
  if (next_ == times_.size()) times_.push_back(time);
  times_[next_] = std::min(times_[next_], time);
  ++next_;
}

void Frames::Report(benchmark::State& state) const {
  std::vector<double> sorted = times_;
  std::ranges::sort(sorted);
  // With 101 frames, 0.99 gives index 99, the second longest.
  const auto share = [&](double part) { return sorted[static_cast<std::size_t>(part * (sorted.size() - 1))]; };
  // The library divides the time by the iterations, so one frame's time is multiplied by them
  // first: 500 µs with 12 iterations is set as 0.006 s and shown as 500 µs.
  state.SetIterationTime(sorted.back() / 1e6 * state.iterations());
  state.counters["median"] = share(0.5);
  state.counters["99%"] = share(0.99);
  state.counters["all"] = std::accumulate(sorted.begin(), sorted.end(), 0.0);
  state.counters["frames"] = static_cast<double>(sorted.size());
}
