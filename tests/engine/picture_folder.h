#pragma once

#include <gtest/gtest.h>
#include <filesystem>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/graphics/picture_file.h"

namespace engine {

// For tests with files of their own, which are found first and go with the test.
class PictureFolder : public testing::Test {
 protected:
  void SetUp() override {
    folder_ = std::filesystem::temp_directory_path() / ("pictures" + std::to_string(getpid()));
    files().setSearchFolders({folder_.string() + "/"});
  }
  void TearDown() override {
    endRun();
    std::filesystem::remove_all(folder_);
  }
  void write(const std::string& name, std::string_view text) { writeFile(folder_ / name, text); }
  void writeWhite(const std::string& name, int width, int height) {
    std::vector<uint8_t> bytes(static_cast<size_t>(width * height) * 4, 255);
    ASSERT_TRUE(writePicture(folder_ / name, {width, height, bytes}));
  }

  std::filesystem::path folder_;
};

}  // namespace engine
