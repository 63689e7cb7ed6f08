#pragma once

#include <string>
#include <vector>

namespace vyn {

// The sixteen fish on the board, and which of them one stroke can join: those of one kind, each
// beside the one before, none twice. Window and server go by the same rules.
//
// Places count from 1, row by row from the bottom. A path is a list of them.
struct FishShoal {
  static constexpr int side = 4, places = side * side;
  enum Kind { Pink = 1, Blue, Red };
  static const std::string& nameOf(int kind);  // for its figure and sounds

  std::vector<int> fish;

  // Of the layout with this id in the table. A layout may be incomplete: see isWhole().
  static FishShoal of(int id);
  bool isWhole() const;

  int kindAt(int place) const;
  bool canFollow(const std::vector<int>& path, int place) const;
  bool isPath(const std::vector<int>& path) const;
  int damage(const std::vector<int>& path, bool isCritical) const;
};

}  // namespace vyn
