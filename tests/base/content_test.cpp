#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <regex>

#include "base/tables/function_open.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/tables/vip.h"
#include "base/text/text.h"
#include "engine/core/fence.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "names/FunctionID.h"

namespace vyn {
namespace {
namespace fs = std::filesystem;

class Content : public testing::Test {
 protected:
  Content() { engine::files().setSearchFolders({engine::contentFolder()}); }
  ~Content() override { engine::endRun(); }

  // Looks up the text of every key that stands behind `mark` in the files below a folder. A key
  // that goes on after its closing quote is put together at run time and can't be checked.
  void expectTexts(const fs::path& folder, std::string_view mark) {
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
      std::string ending = entry.path().extension();
      if (ending != ".cpp" && ending != ".h" && ending != ".layout") continue;
      const std::string source = engine::files().read(entry.path().string()).value();
      for (size_t at = source.find(mark); at != source.npos; at = source.find(mark, at + 1)) {
        size_t begin = at + mark.size(), end = source.find('"', begin);
        bool isCall =
            !std::isalnum(source[at - 1]) && (source[end + 1] == ',' || source[end + 1] == ')');
        const size_t line = source.rfind('\n', at) + 1;
        const bool isExample = source.find("//", line) < at;
        if (ending != ".layout" && (!isCall || isExample)) continue;
        std::string key = source.substr(begin, end - begin);
        EXPECT_TRUE(tables::translation->has(key)) << entry.path() << " shows " << key;
      }
    }
  }
};

TEST_F(Content, SharedTablesAreWhole) {
  int errors = engine::errorCount();
  EXPECT_EQ(tables::misc->designWidth, 1280);
  EXPECT_GT(tables::message->size(), 0);
  EXPECT_GT(tables::vip->chargeReq(15), tables::vip->chargeReq(14));
  // A player who has bought all that a level allows is told that a higher one allows more.
  const VipTable& vip = *tables::vip;
  for (const auto* max : {&vip.numEnergy, &vip.dianJinNum, &vip.numGlue, &vip.resetFuben,
                          &vip.incubusReset, &vip.illusionReset, &vip.treasureNumSP}) {
    EXPECT_GT((*max)(15), (*max)(14));
  }
  EXPECT_FALSE(tables::functionOpen->is_open(FunctionID::ID_ARENA, 1));
  for (int id : tables::gift->ids()) {
    for (int item : tables::gift->items(id))
      EXPECT_TRUE(tables::item->has(item) || tables::hero->has(item) || tables::asset->has(item))
          << item;
  }
  EXPECT_EQ(engine::errorCount(), errors);
}

TEST_F(Content, EveryTextThatIsShownIsThere) {
  expectTexts(fs::weakly_canonical(engine::contentFolder() + std::string("../src")), "tr(\"");
  expectTexts(engine::contentFolder(), "\"@");
}

TEST_F(Content, NoTwoThingsShareAName) {
  std::map<std::string, int> things;
  for (int id : tables::item->ids()) {
    const auto [known, isNew] = things.emplace(tables::item->name(id), id);
    EXPECT_TRUE(isNew) << id << " and " << known->second << " are called " << known->first;
  }
}

// These have been renamed. A text with an old name would make the player look for a second thing.
TEST_F(Content, NoOldNameComesBack) {
  const std::regex oldName(
      "\\b(equipment|partners?|patrons?|energy skills?|privilege card|activity centre|pets' tower|"
      "spen(d|ding|t)( \\S+){0,2} energy|energy (that )?you spend)\\b",
      std::regex::icase);
  for (const fs::directory_entry& entry :
       fs::recursive_directory_iterator(engine::contentFolder() + std::string("tables"))) {
    if (entry.path().extension() != ".tsv") continue;
    const std::string table = engine::files().read(entry.path().string()).value();
    for (const std::string& line : splitText(table, '\n')) {
      if (line.starts_with('#')) continue;
      for (const std::string& field : splitText(line, '\t')) {
        const bool isText =
            field.find(' ') != field.npos || (!field.empty() && std::isupper(field[0]));
        EXPECT_FALSE(isText && std::regex_search(field, oldName)) << entry.path() << ": " << field;
      }
    }
  }
}

}  // namespace
}  // namespace vyn
