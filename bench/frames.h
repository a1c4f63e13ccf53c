// Times of single frames: a game must not falter, so the longest counts more than the mean.
//
// The game is played in the same way several times. A frame does the same work each time and counts with its fastest
// run, so what else the machine does falls away. Time is the processor's of this thread, and the local server's work
// isn't the game's.
#pragma once

#include <benchmark/benchmark.h>

#include <cstddef>
#include <type_traits>
#include <vector>

#include "host/net/codec.h"
#include "host/net/local_server.h"

class Frames {
 public:
  // Plays `play` five times, and tells all frames that it steps in µs: the median, 99 of 100, the longest, their sum.
  template <class Play> static void Measure(benchmark::State& state, Play play) {
    Frames frames;
    for (auto _ : state) {
      frames.next_ = 0;
      play(frames);
    }
    frames.Report(state);
  }
  static void Configure(benchmark::internal::Benchmark* benchmark) { benchmark->Iterations(5)->UseManualTime(); }

  void Step();
  void Run(double seconds);
  template <class Work> void Time(Work work) {  // something else than a frame, in place of one
    const double start = Now();
    work();
    Note(Now() - start);
  }

  // Answers from a record without its cost.
  template <class Request>
  static void Answer(std::type_identity_t<std::function<typename Request::Reply(const Request&)>> handler) {
    server.On<Request>([handler](const Request& request) {
      const double start = Now();
      typename Request::Reply reply = handler(request);
      const double answered = Now();
      benchmark::DoNotOptimize(MessageCodec::Encode(reply));  // as the server does once more behind this
      notOurs_ += answered - start + 2 * (Now() - answered);
      return reply;
    });
  }

 private:
  static double Now();  // µs
  void Note(double time);
  void Report(benchmark::State& state) const;

  static double notOurs_;
  std::vector<double> times_;
  std::size_t next_ = 0;
};
