#include "game/modes/memories/maze_tables.h"

#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "names/MazeType.h"

namespace vyn {

FogGrid mazeGrid() {
  return {std::max(tables::misc->memoriesOfSchoolMazeCol, 1),
          std::max(tables::misc->memoriesOfSchoolMazeRow, 1)};
}

Passage mazePassage(int kind) {
  if (kind == mazeWall) return Passage::Excluded;
  const bool isCleared =
      kind == MazeType::EMPTY || kind == MazeType::SMALL_BOX_OPEN || kind == MazeType::BIG_BOX_OPEN;
  return isCleared ? Passage::Free : Passage::Blocked;
}

int mazeKeyOf(int kind) {
  if (kind == MazeType::SMALL_BOX) return tables::misc->memoriesOfSchoolKeySmall;
  return kind == MazeType::BIG_BOX ? tables::misc->memoriesOfSchoolKeyBig : 0;
}

int MazePartnerCampaignTable::monsterDisplay(int battleID) const {
  for (int id : ids()) {
    int floor = 0;
    for (const std::vector<int>& group : monsterBattleIDs(id)) {
      ++floor;
      const auto found = std::ranges::find(group, battleID);
      if (found != group.end()) return nth(nth(displays_(id), floor), found - group.begin() + 1);
    }
  }
  return 0;
}

std::vector<int> MazeCampaignTable::skills(int id) const {
  std::vector<int> filled;
  for (int slot = 1; slot <= skill_.count(); ++slot) {
    if (skill_(id, slot) != 0) filled.push_back(skill_(id, slot));
  }
  return filled;
}

int MazeFloorTable::costOf(int floor, int kind) const {
  return nth(tiliCost(floor), kind == mazeRival ? 3 : kind == MazeType::GUARDIAN ? 2 : 1);
}

int mazeRevivalCost(int timesBefore) {
  // After the last row the price stays.
  int times = std::min<int>(timesBefore + 1, tables::refreshCost->size());
  while (times > 1 && tables::refreshCost->mazeRebornCost(times) == 0) --times;
  return tables::refreshCost->mazeRebornCost(times);
}

}  // namespace vyn
