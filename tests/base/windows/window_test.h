#pragma once

#include "base/models/events.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/game_test.h"

namespace vyn {

// Windows of the test's own: their rows, their layouts, and a diary of what happened to them.
class WindowTest : public GameTest {
 protected:
  WindowTest() : folder_(freshTestFolder()) {
    std::vector<std::string> folders = files().searchFolders();
    folders.insert(folders.begin(), folder_);
    files().setSearchFolders(folders);
    diary.clear();
  }

  // The columns after the name, and a row for each window: rows("hide", {"a\tb", "b\t"}).
  void rows(const std::string& columns, const std::vector<std::string>& rows) {
    std::string table = "win_name\tclass\tres\t" + columns + "\n";
    for (const std::string& row : rows) {
      size_t name = std::min(row.find('\t'), row.size());
      table += row.substr(0, name) + "\tDiaryWindow\twindows/small" + row.substr(name) + "\n";
    }
    writeFile(folder_ + "tables/test/extra/window.test.tsv", table);
    layout("small",
           "node background size 400,300\n  button close \"images/ui/close\" at 380,280\n");
  }
  void layout(const std::string& name, const std::string& lines) {
    writeFile(folder_ + "windows/" + name + ".layout", lines);
  }

  static std::vector<std::string> diary;
  static std::vector<std::string> takeDiary() { return std::exchange(diary, {}); }

  friend class DiaryWindow;
  std::string folder_;
};

}  // namespace vyn
