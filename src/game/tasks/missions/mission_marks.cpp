#include "game/tasks/missions/mission_marks.h"

namespace vyn {

Mission::Mission() {
  for (const Value& row : rows_.all()) marks_[row["tableID"].toInt()] = row["isNew"].toInt();
}

std::optional<int> Mission::isNew(int tableID) const {
  const auto mark = marks_.find(tableID);
  return mark == marks_.end() ? std::nullopt : std::optional(mark->second);
}

void Mission::persist(int tableID, int isNew) {
  rows_.put({{"tableID", tableID}}, {{"isNew", isNew}});
}

void Mission::deleteItem(int tableID) {
  rows_.remove({{"tableID", tableID}});
  marks_.erase(tableID);
}

void Mission::reset() {
  rows_.remove();
  marks_.clear();
}

RECORD(Mission, "mission")

}  // namespace vyn
