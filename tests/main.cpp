#include <gtest/gtest.h>

#include <cstdlib>

#include "host/clock.h"
#include "host/files.h"

namespace {

// Each test begins in the same time zone, whatever the machine's is and the test before has set.
struct TimeZone : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { host::SetTimeZone("UTC0"); }
};

}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new TimeZone);
  setenv("no_proxy", "*", 1);  // the servers that tests ask are on this machine
  const int result = RUN_ALL_TESTS();
  host::RemoveTemporaryFolders();
  return result;
}
