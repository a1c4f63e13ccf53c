// Times of single frames: a game must not falter, so the longest counts more than the mean.
//
// The game is played in the same way several times. A frame does the same work each time, and only its fastest run
// counts, which removes the effect of anything else on the machine. Times are this thread's processor time, without the
// local server's work.
#pragma once

#include <benchmark/benchmark.h>

#include <cstddef>
#include <type_traits>
#include <vector>

#include "host/net/codec.h"
#include "host/net/local_server.h"

class Frames {
 public:
  // Runs `play` twelve times, and reports the frames that it steps. The benchmark's time is that of the longest. Beside
  // it stand the median, the 99th percentile and their sum, in µs.
  template <class Play> static void Measure(benchmark::State& state, Play play) {
    Frames frames;
    for (auto _ : state) {
      frames.next_ = 0;
      play(frames);
    }
    frames.Report(state);
  }
  static void Configure(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(12)->UseManualTime()->Unit(benchmark::kMicrosecond);
  }

  void Step();
  void Run(double seconds);
  template <class Work> void Time(Work work) {  // counts other work as a frame
    const double start = Now();
    work();
    Note(Now() - start);
  }

  // Registers a handler whose own time doesn't count.
  template <class Request>
  static void Answer(std::type_identity_t<std::function<typename Request::Reply(const Request&)>> handler) {
    server.On<Request>([handler](const Request& request) {
      const double start = Now();
      typename Request::Reply reply = handler(request);
      const double answered = Now();
      benchmark::DoNotOptimize(MessageCodec::Encode(reply));  // the server does this once more afterwards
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
