#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/tables/window.h"
#include "engine/fence.h"
#include "engine/files.h"

namespace vyn {
namespace {
namespace fs = std::filesystem;

class Content : public testing::Test {
 protected:
  Content() { engine::files().setSearchFolders({CONTENT_FOLDER}); }
  ~Content() override { engine::endRun(); }

  // Looks for a text's key in all files below a folder.
  void expectTexts(const fs::path& folder, const std::regex& key) {
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
      std::string ending = entry.path().extension();
      if (ending != ".cpp" && ending != ".h" && ending != ".txt") continue;
      std::stringstream text;
      text << std::ifstream(entry.path()).rdbuf();
      const std::string source = text.str();
      for (std::sregex_iterator found(source.begin(), source.end(), key), end; found != end;
           ++found) {
        EXPECT_TRUE(tables::translation->has((*found)[1].str()))
            << entry.path() << " shows " << (*found)[1];
      }
    }
  }
};

TEST_F(Content, SharedTablesAreWhole) {
  int mistakes = engine::mistakesSoFar();
  EXPECT_EQ(tables::misc->designWidth, 1280);
  EXPECT_GT(tables::translation->size(), 100);
  EXPECT_GT(tables::message->size(), 0);
  EXPECT_EQ(engine::mistakesSoFar(), mistakes);
}

TEST_F(Content, EveryTextThatIsShownIsThere) {
  expectTexts(fs::path(CONTENT_FOLDER) / "../src", std::regex("[^\\w]tr\\(\"(\\w+)\""));
  expectTexts(CONTENT_FOLDER, std::regex("\"@(\\w+)\""));
}

}  // namespace
}  // namespace vyn
