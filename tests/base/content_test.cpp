#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

#include "base/constants.h"
#include "base/tables/function_open.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/tables/vip.h"
#include "engine/fence.h"
#include "engine/files.h"
#include "engine/places.h"
#include "names/FunctionID.h"

namespace vyn {
namespace {
namespace fs = std::filesystem;

class Content : public testing::Test {
 protected:
  Content() { engine::files().setSearchFolders({engine::contentFolder()}); }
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
  EXPECT_GT(tables::message->size(), 0);
  EXPECT_GT(tables::vip->chargeReq(15), tables::vip->chargeReq(14));
  EXPECT_FALSE(tables::functionOpen->is_open(FunctionID::ID_ARENA, 1));
  for (int id : tables::gift->ids()) {
    for (int item : tables::gift->items(id)) EXPECT_TRUE(tables::item->has(item)) << item;
  }
  EXPECT_EQ(engine::mistakesSoFar(), mistakes);
}

TEST_F(Content, HeroesHaveWhatTheyNeed) {
  int mistakes = engine::mistakesSoFar();
  const HeroTable& heroes = *tables::hero;
  std::vector<int> ids = heroes.getAllHeroes();
  EXPECT_GT(ids.size(), 12);
  ids.insert(ids.end(), heroes.getPetsIgnoreShow().begin(), heroes.getPetsIgnoreShow().end());
  for (int id : ids) {
    EXPECT_TRUE(tables::model->has(heroes.modelID(id))) << id;
    EXPECT_TRUE(tables::item->has(heroes.stoneID(id))) << id;
    EXPECT_GT(heroes.getInitialAttr(id, AttributeType::HP), 0) << id;
    for (int color = 1; color <= MAX_HERO_COLOR; ++color) {
      for (int item : heroes.equipList(id, color)) EXPECT_TRUE(tables::item->has(item)) << item;
    }
  }
  EXPECT_EQ(engine::mistakesSoFar(), mistakes);
}

TEST_F(Content, EveryTextThatIsShownIsThere) {
  expectTexts(fs::path(engine::contentFolder()) / "../src", std::regex("[^\\w]tr\\(\"(\\w+)\""));
  expectTexts(engine::contentFolder(), std::regex("\"@(\\w+)\""));
}

}  // namespace
}  // namespace vyn
