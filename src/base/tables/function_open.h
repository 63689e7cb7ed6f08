#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What opens the parts of the game one after the other, by the numbers of FunctionID: a player's
// level, a stage, a VIP level or an amount of energy. And how the opening is shown.
struct FunctionOpenTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> tip{this, "tip"};
  Column<std::string> functionPic{this, "function_pic"};
  Column<std::string> functionDesc{this, "function_desc"};
  Column<int> condition{this, "condition"};
  Column<int> icon{this, "icon"};
  Column<int> isOnLevelupWnd{this, "is_on_levelup_wnd"};
  Column<int> levelTips{this, "level_tips"};
  Column<int> open_control{this, "open_control"};
  Column<int> isPopUp{this, "is_function_show"};
  Column<int> fxNum{this, "fx_num"};
  FunctionOpenTable() { parse("function"); }

  int level(int id) const;                                              // 1 when it asks for none
  int stage(int id) const { return required(id, Requirement::Stage); }  // 0 when it asks for none
  int vip(int id) const { return required(id, Requirement::Vip); }
  int energy(int id) const { return required(id, Requirement::Energy); }
  // What isn't given counts as not reached.
  bool is_open(int id, int level, int stage = 0, int vip = 0, int energy = 0) const;

  bool show_tip(int id, int value) const { return condition(id) > 0 && condition(id) <= value; }
  bool show_icon(int id, int value) const { return icon(id) > 0 && icon(id) <= value; }

  std::vector<int> getAllOpenIDByStageID(int stage) const {
    return allUpTo(Requirement::Stage, stage);
  }
  std::vector<int> getAllOpenIDByLevel(int level) const {
    return allUpTo(Requirement::Level, level);
  }

 private:
  enum class Requirement { Level, Stage, Vip, Energy, None };
  Requirement kind(int id) const;
  int required(int id, Requirement asked) const;
  std::vector<int> allUpTo(Requirement asked, int value) const;

  Column<std::vector<int>> requirement_{this, "level"};  // kind and value
};

// When timed parts of the game are open. An empty list is always.
struct SystemOpenTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> month{this, "month"};
  Column<std::vector<int>> day{this, "month_day"};
  Column<std::vector<int>> week{this, "week_day"};  // Monday is 1
  // Start and end alternate, in seconds of the day: "10:00&12:00|18:30&20:00".
  Column<std::vector<int>> time{this, "time", readTimes};
  SystemOpenTable() { parse("system_open", "function_id"); }

 private:
  static bool readTimes(std::string_view cell, std::vector<int>& seconds);
};

// A/B tests, by the numbers of Abtests.
struct AbtestTable : ConfigTable {
  Column<std::string> uniqueKey{this, "unique_key"};  // the server's name for the test
  AbtestTable() { parse("abtest"); }
};

TABLE(FunctionOpenTable, functionOpen)
TABLE(SystemOpenTable, systemOpen)
TABLE(AbtestTable, abtest)

}  // namespace vyn
