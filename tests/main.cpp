#include <gtest/gtest.h>

#include <filesystem>

#include "host/files.h"

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  const int result = RUN_ALL_TESTS();
  std::filesystem::remove_all(host::WritablePath());
  return result;
}
