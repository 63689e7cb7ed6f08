#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

namespace engine {

// An empty folder for this test alone, however many test programs run; ends with "/".
inline std::string freshTestFolder() {
  const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
  std::string folder = testing::TempDir() + "vyn_" + std::to_string(getpid()) + "/" +
                       test.test_suite_name() + "." + test.name() + "/";
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  return folder;
}

}  // namespace engine
