#include <gtest/gtest.h>

#include "host/files.h"

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  const int result = RUN_ALL_TESTS();
  host::RemoveTemporaryFolders();
  return result;
}
