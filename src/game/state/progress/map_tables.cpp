#include "game/state/progress/map_tables.h"

namespace vyn {

std::vector<MapTable::DropHero> MapTable::dropHero(int id) const {
  std::vector<DropHero> heroes;
  for (const std::string& piece : dropPartner_(id)) {
    if (piece.empty()) continue;
    std::vector<int> numbers;
    anyNumbers(piece, numbers);
    const auto at = [&](size_t i) {
      return i < numbers.size() ? std::optional(numbers[i]) : std::nullopt;
    };
    heroes.push_back({at(0), at(1), at(2)});
  }
  return heroes;
}

std::vector<MapTable::DropNote> MapTable::dropInfo(int id) const {
  std::vector<DropNote> notes;
  for (int i = 1; i <= dropIcon_.count(); ++i) {
    if (!dropIcon_(id, i).empty()) notes.push_back({dropIcon_(id, i), dropDesc_(id, i)});
  }
  return notes;
}

std::optional<int> MapTable::firstInstance() const {
  for (int id : ids()) {
    if (prevMapID(id) == 0 && nextMapID(id).value_or(0) != 0) return id;
  }
  return {};
}

const std::vector<int>& MapTable::instances() const {
  if (chain_) return *chain_;
  chain_.emplace();
  for (int id = firstInstance().value_or(0); id != 0 && has(id) && chain_->size() < size();
       id = nextMapID(id).value_or(0)) {
    chain_->push_back(id);
  }
  return *chain_;
}

std::optional<int> MapTable::instanceAtIdx(int index) const {
  const int id = nth(instances(), index);
  return id ? std::optional(id) : std::nullopt;
}

bool MapTable::isOpenMapStory(int storyID) const {
  return std::ranges::any_of(ids(), [&](int id) { return openStoryID(id) == storyID; });
}

std::vector<int> StageTable::stages(int map, int level) const {
  std::vector<int> found = ofMap_(map);
  std::erase_if(found, [&](int id) { return lev(id) != level; });
  return found;
}

int StageTable::lastStageAtLevel(int map, int level) const {
  const std::vector<int> all = stages(map, level);
  return all.empty() ? 0 : all.back();
}

bool MapProgress::pass(int stage, int lastLevel) {
  const StageTable& stages = *tables::stage;
  const int last = stages.lastStageAtLevel(stages.mapID(stage), lastLevel);
  // Limited, as a faulty table may contain a cycle.
  size_t steps = stages.size();
  for (int later = stage; later != 0 && steps-- > 0; later = stages.nextStageID(later)) {
    if (later == passed_stage_id) return false;
    if (later == last) break;
  }
  passed_stage_id = stage;
  current_stage_id = stages.nextStageID(stage) ? stages.nextStageID(stage) : last;
  return true;
}

}  // namespace vyn
