#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The lines of one talk with a player who has come back, in the order of ids().
struct RecallStoryTable : ConfigTable {
  enum Position { Left = 1, Right = 2 };
  Column<std::string> name{this, "name"}, dialog{this, "dialog"};
  Column<int> position{this, "position"};                // of the speaker
  Column<int> lImg{this, "l_img"}, rImg{this, "r_img"};  // heroes; 0 for nobody
  Column<double> time{this, "time"};
  Column<int> trends{this, "trends"};
  Column<int> expression{this, "expression"};
  Column<int> movement{this, "movement"};
  explicit RecallStoryTable(int story) { parse("recall_story" + std::to_string(story)); }
};

}  // namespace vyn
