#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace vyn {

// For tests that write the tables themselves.
class CustomTables : public testing::Test {
 protected:
  CustomTables() { engine::files().setSearchFolders({folder_}); }
  ~CustomTables() override { engine::endRun(); }

  // Here cells are separated by blanks, and "~" stands for an empty one.
  void write(const std::string& name, std::string text) {
    std::ranges::replace(text, ' ', '\t');
    std::erase(text, '~');
    ASSERT_TRUE(engine::writeFile(folder_ + "tables/" + name + ".tsv", text));
  }

 private:
  std::string folder_ = engine::freshTestFolder();
};

}  // namespace vyn
