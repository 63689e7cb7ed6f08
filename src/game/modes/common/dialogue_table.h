#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The dialogues of a mode or an event, a row for each line.
struct ChoiceTalkTable : ConfigTable {
  Column<int> dialogueID{this, "dialogue_id"}, typeID{this, "type_id"};
  Column<std::string> name{this, "name"}, dialog{this, "dialog"};
  Column<std::string> buttonChoose{this, "button_choose"};  // where the line is an option
  Column<std::vector<int>> turnID{this, "turn_id"};         // several are a choice; -1 ends
  Column<int> position{this, "position"};                   // 1 is on the left
  Column<int> expression{this, "expression"};
  Index<int> getStoryIDsByDialogueID{&dialogueID};

  std::vector<std::string> img(int id) const;

 private:
  Column<std::string> left_{this, "l_img"}, right_{this, "r_img"};
};

}  // namespace vyn
