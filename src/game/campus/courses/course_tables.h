#pragma once

#include "game/state/attributes/course_table.h"

// What the school teaches: subjects hold classes, and classes hold courses (ObjectBookTable).
namespace vyn {

struct ObjectSubjectTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"};
  Column<std::vector<int>> department{this, "department"};  // its classes
  ObjectSubjectTable() { parse("object_subject"); }

  int objectCount() const { return static_cast<int>(size()); }
};
TABLE(ObjectSubjectTable, objectSubject)

struct ObjectClassTable : ConfigTable {
  Column<std::string> name{this, "name"}, icon{this, "icon"};
  Column<int> type{this, "type"};                // its subject
  Column<std::vector<int>> book{this, "book"};   // its courses
  Column<int> application{this, "application"};  // the form that beginning one of them takes
  ObjectClassTable() { parse("object_class"); }
};
TABLE(ObjectClassTable, objectClass)

// The colours through which books raise a learned course.
struct ObjectBookColorTable : ConfigTable {
  Column<int> color{this, "color"};
  Column<int> proficiency{this, "proficiency"};             // from the colour below to this one
  Column<int> totalProficiency{this, "total_proficiency"};  // at which it begins
  // What comes back when a course of this colour is forgotten.
  Column<std::vector<int>> bookReturn{this, "book_return"}, bookNumb{this, "book_numb"};
  ObjectBookColorTable() { parse("object_book_color"); }

  int maxColorLev() const { return static_cast<int>(size()); }
  int maxTotalProficiency() const { return totalProficiency(maxColorLev()); }
  int getColorByProficiency(int64_t reached) const {
    int level = 0;
    while (level < maxColorLev() && totalProficiency(level + 1) <= reached) ++level;
    return level;
  }
};
TABLE(ObjectBookColorTable, objectBookColor)

// The lines of the study room's log, by StudyRoomLogType.
struct ObjectLogTable : ConfigTable {
  Column<std::string> state{this, "state"}, text{this, "text"};
  ObjectLogTable() { parse("object_log"); }
};
TABLE(ObjectLogTable, objectLog)

// The school's houses.
struct ObjectBranchTable : ConfigTable {
  Column<std::string> nameIcon{this, "name_icon"}, bookIcon{this, "book_icon"};
  Column<std::string> desc{this, "desc"}, winName{this, "win_name"};
  Column<int> isOpen{this, "is_open"};
  ObjectBranchTable() { parse("object_branch"); }

  int getBranchCounts() const { return static_cast<int>(size()); }
};
TABLE(ObjectBranchTable, objectBranch)

// What a box of books may hold, by the box's item: an item for each slot, and its weight in a draw.
struct ObjectBookShopTable : ConfigTable {
  Column<int> slot1Drop{this, "slot1_drop"}, slot1Rate{this, "slot1_rate"};
  Column<int> slot2Drop{this, "slot2_drop"}, slot2Rate{this, "slot2_rate"};
  Column<int> slot3Drop{this, "slot3_drop"}, slot3Rate{this, "slot3_rate"};
  Column<int> slot4Drop{this, "slot4_drop"}, slot4Rate{this, "slot4_rate"};
  Column<int> slot5Drop{this, "slot5_drop"}, slot5Rate{this, "slot5_rate"};
  Column<int> slot6Drop{this, "slot6_drop"}, slot6Rate{this, "slot6_rate"};
  ObjectBookShopTable() { parse("object_book_shop"); }
};
TABLE(ObjectBookShopTable, objectBookShop)

}  // namespace vyn
