#pragma once

#include "base/data/config_table.h"

namespace vyn {

// What is said in one chapter, line by line. Up to three people stand beside the text.
struct GuideDataTable : ConfigTable {
  Column<std::string> name{this, "name"};  // who speaks
  Column<int> position{this, "position"};  // on which side: 1 left, 2 right, 3 in the middle
  Column<std::string> text{this, "dialog", decodeString};
  Column<int> trends{this, "trends"};
  Column<std::string> face{this, "expression"}, sound{this, "sound"};
  Column<int> time{this, "time", -1};
  Column<int> functions{this, "functions"};

  explicit GuideDataTable(int chapter) : GuideDataTable("conquer", chapter) {}
  size_t getDialogNum() const { return ids().size(); }

  // A row with one picture shows it on the speaker's side and nobody else.
  std::string iconL(int id) const { return icon(id, 1, left_); }
  std::string iconR(int id) const { return icon(id, 2, right_); }
  std::string iconM(int id) const { return icon(id, 3, middle_); }

  // Line breaks are written as "\n".
  static bool decodeString(std::string_view cell, std::string& value) {
    value = cell;
    for (size_t at = 0; (at = value.find("\\n", at)) != value.npos;) value.replace(at, 2, "\n");
    return true;
  }

 protected:
  GuideDataTable(const std::string& kind, int id) { parse(kind + std::to_string(id)); }

 private:
  std::string icon(int id, int side, const Column<std::string>& own) const {
    if (only_(id).empty()) return own(id);
    return position(id) == side ? only_(id) : "";
  }

  Column<std::string> only_{this, "img"};
  Column<std::string> left_{this, "l_img"}, right_{this, "r_img"}, middle_{this, "m_img"};
};

}  // namespace vyn
