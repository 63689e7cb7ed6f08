#include "game/modes/dream_world/dream_tables.h"

#include "names/DreamWorldType.h"

namespace vyn {

int PerMapKind::operator()(int id, int mapType) const {
  if (mapType == DreamWorldType::STORY) return story_(id);
  return mapType == DreamWorldType::CHALLENGE ? challenge_(id) : 0;
}

DreamWorldMapTable::DreamWorldMapTable() {
  for (int floor = 1; floor <= dreamFloors; ++floor) {
    for (const TableFile& file : readTable("dreamworld_map" + std::to_string(floor), "id")) {
      for (size_t row = 0; row < file.rows(); ++row) {
        for (int x = 1; x <= dreamGrid.columns; ++x) {
          const std::string name = std::to_string(x);
          const int column = file.column(name);
          const auto cell = column < 0 ? std::nullopt : file.cell(row, column);
          // A bad cell keeps its place, or the rest of the floor would shift.
          int id = 0;
          if (!cell || !readCell(*cell, id)) file.reportBadCell(row, name);
          floors_[floor].push_back(id);
        }
      }
    }
  }
}

int DreamWorldMapTable::cellAt(int floor, int grid) const { return nth(getCells(floor), grid); }

Passage DreamWorldMapCellTable::passage(int id, bool hasEvent) const {
  if (type(id) == wall) return Passage::Excluded;
  return type(id) == door || (type(id) > 0 && hasEvent) ? Passage::Blocked : Passage::Free;
}

GridCell DreamWorldMapReplayTable::placeOf(int floor, int isGoing) const {
  if (isGoing > 1 && dreamGrid.contains(isGoing)) return dreamGrid.convertNumToPosition(isGoing);
  const GridCell start{nth(startPoint(floor), 1), nth(startPoint(floor), 2)};
  return dreamGrid.contains(start) ? start : GridCell{1, 1};
}

auto DreamWorldMapStoryBranchTable::getReplaceDialogueID(int mainID) const -> std::vector<Branch> {
  const auto characters = characters_.all(mainID), min = min_.all(mainID);
  std::vector<Branch> branches;
  for (int dialogue : dialogue_.all(mainID)) {
    branches.push_back({dialogue, characters[branches.size()], min[branches.size()]});
  }
  return branches;
}

int DreamWorldMapStoryBranchTable::choose(int mainID, const engine::Value& roles) const {
  const auto favorOf = [&](int character) {
    return (roles.isList() ? roles[character - 1] : roles[std::to_string(character)]).toInt();
  };
  for (const Branch& branch : getReplaceDialogueID(mainID)) {
    int place = 0;
    const auto isFond = [&](int who) { return favorOf(who) >= nth(branch.favorMin, ++place); };
    if (std::ranges::all_of(branch.characterID, isFond)) return branch.replaceID;
  }
  return mainID;
}

}  // namespace vyn
