#pragma once

#include "base/data/config_table.h"
#include "engine/core/text.h"

namespace vyn {

// The courses that heroes study. One counts once it is attached to a skill.
struct ObjectBookTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"};
  Column<std::vector<double>> desNumber{this, "des_number"}, desStep{this, "des_step"};
  Column<int> classType{this, "class_type"};
  Column<int> skill{this, "skill"}, target{this, "target", 1};
  Column<int> bookType{this, "book_type"};  // 0 raises attributes; the others add only power
  Column<std::vector<int>> attr{this, "attr"}, buffs{this, "buff"};
  // For each attribute: its first value, and what each step of quality adds.
  Column<std::vector<double>> number{this, "number"}, stepUp{this, "step_up"};
  Column<double> power{this, "power"}, stepPower{this, "step_power"};
  Column<std::vector<double>> stepType{this, "step_type"}, stepStart{this, "step_start"};
  Column<std::vector<double>> step{this, "step"};
  ObjectBookTable() { parse("object_book"); }

  // What it does at a level of quality.
  std::string des(int id, int level = 1) const {
    std::string text = des_(id);
    for (int i = 1; i <= static_cast<int>(desNumber(id).size()); ++i) {
      const size_t place = text.find("%d");
      if (place == text.npos) break;
      text.replace(place, 2,
                   engine::numberText(nth(desNumber(id), i) + nth(desStep(id), i) * level));
    }
    return text;
  }

 private:
  Column<std::string> des_{this, "des"};
};

TABLE(ObjectBookTable, objectBook)

}  // namespace vyn
