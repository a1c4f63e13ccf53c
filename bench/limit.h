// The processor time that a benchmark may take: about twice what it needs on a quiet machine. Where Frames are
// measured, it is that of the longest one.
#pragma once

#include <benchmark/benchmark.h>

#include <chrono>

using namespace std::chrono_literals;

inline void Limit(benchmark::State& state, std::chrono::duration<double> time) {
  state.counters["limit"] = time.count();
}
