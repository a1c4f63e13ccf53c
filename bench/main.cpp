// Runs the benchmarks, and ends with an error when one has failed or takes several times its limit.
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <iostream>
#include <string>
#include <vector>

#include "app/client.h"
#include "game/startup/bootstrap.h"
#include "host/host.h"

namespace {

constexpr double kTolerance = 4;  // other machines are slower, and busy ones need up to twice the processor time

class Reporter : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context& context) override { return shown_->ReportContext(context); }
  void ReportRuns(const std::vector<Run>& runs) override {
    shown_->ReportRuns(runs);
    for (const Run& run : runs) {
      if (run.run_type == Run::RT_Iteration) Check(run);
    }
  }
  void Finalize() override { shown_->Finalize(); }

  std::string problems;

 private:
  void Check(const Run& run) {
    const auto limit = run.counters.find("limit");
    if (limit == run.counters.end()) {
      problems += run.benchmark_name() + " has failed, or has no limit\n";
      return;
    }
    const bool hasFrames = run.run_name.time_type == "manual_time";  // they measure their processor time themselves
    const double time = hasFrames ? run.real_accumulated_time : run.cpu_accumulated_time;
    const double times = time / run.iterations / limit->second;
    if (times > kTolerance) problems += fmt::format("{} takes {:.0f} times its limit\n", run.benchmark_name(), times);
  }

  benchmark::BenchmarkReporter* shown_ = benchmark::CreateDefaultDisplayReporter();
};

}  // namespace

int main(int argc, char** argv) {
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
  // The first start also reads what stays known, such as the layouts: no benchmark pays for that.
  StartSampleGame();
  host::Reset();
  bootstrap::Exit();
  Reporter reporter;
  benchmark::RunSpecifiedBenchmarks(&reporter);
  std::cerr << reporter.problems;
  return reporter.problems.empty() ? 0 : 1;
}
