#pragma once

#include <memory>

#include "base/console.h"
#include "game/guide/guide_data_table.h"

// The stories. Each is a file of its own, which is parsed where it is told.
namespace vyn {

// The lines of story<id>.tsv, for the window "story".
struct StoryDataTable : GuideDataTable {
  explicit StoryDataTable(int storyID) : GuideDataTable("story", storyID) {}
};

// The lines of talk<id>.tsv, or of a file of any name, for "school_story_talk".
struct SchoolStoryTalkTable : ConfigTable {
  Column<std::string> name{this, "name"}, dialog{this, "dialog"};
  Column<int> position{this, "position"};                       // who speaks: 1 left, 2 right
  Column<int> leftImg{this, "l_img"}, rightImg{this, "r_img"};  // rows of the model table
  Column<int> expression{this, "expression"};
  Column<int> bg{this, "bg"};  // a numbered battle ground

  explicit SchoolStoryTalkTable(int talk) : SchoolStoryTalkTable("talk" + std::to_string(talk)) {}
  explicit SchoolStoryTalkTable(const std::string& file) { parse(file); }
};

// The signs over a speaker's head, as the paths of their effects.
struct SchoolStoryExpressionTable : ConfigTable {
  Column<std::string> expression{this, "expression"};
  SchoolStoryExpressionTable() { parse("school_story_expression"); }
};
TABLE(SchoolStoryExpressionTable, schoolStoryExpression)

// The lines and choices of special<id>.tsv, for "battle_special_story". It begins at row 1.
struct BattleSpecialStoryTable : ConfigTable {
  static constexpr int waits = 0, ends = -1;  // in place of a next row

  Column<std::string> name{this, "name"}, dialog{this, "dialog"};
  Column<std::string> lImg{this, "l_img"}, rImg{this, "r_img"}, bg{this, "bg"};
  Column<int> position{this, "position"};  // 1: the left picture stands alone in the middle
  Column<std::vector<int>> chooseID{this, "choose_id", std::vector<int>{-1}};
  Column<int> nextID{this, "next_id", ends};
  // Of a choice: what its button says, and its kind with a value.
  Column<std::string> choose{this, "choose"};
  Column<std::vector<int>> result{this, "result"};

  explicit BattleSpecialStoryTable(int storyID) { parse("special" + std::to_string(storyID)); }
};

// The steps of open_story<id>.tsv, for "cg_show".
struct CGShowDataTable : ConfigTable {
  enum Kind { Picture, Interlude, Pan };

  Column<int> funcType{this, "func_type", -1};
  Column<std::string> dialog{this, "dialog"};
  Column<std::string> params{this, "params"};  // the picture
  Column<double> scale{this, "scale", 1}, time{this, "time"};
  Column<std::vector<double>> pos{this, "position"};

  explicit CGShowDataTable(const std::string& storyID) { parse("open_story" + storyID); }
};

// Empty, with a line in the log, for a story that has no file: then nothing waits for it.
template <class Table, class Id>
std::unique_ptr<const Table> readStory(const Id& id) {
  try {
    return std::make_unique<const Table>(id);
  } catch (const Error& error) {
    console(std::string("skipped a story: ") + error.what());
    return nullptr;
  }
}

}  // namespace vyn
