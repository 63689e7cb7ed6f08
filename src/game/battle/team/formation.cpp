#include "game/battle/team/formation.h"

#include "base/text/text.h"
#include "game/state/player/self_player.h"

namespace vyn {

RECORD(Formation, "formation")

std::vector<std::string> Formation::getFormationTable(int formationID) {
  if (!formationData_.contains(formationID)) {
    const Value row =
        rows_.get({{"formationID", formationID}, {"playerID", selfPlayer().playerID}});
    if (row.isNothing()) return {};
    formationData_[formationID] = row["formationData"].text();
  }
  return splitText(formationData_[formationID], ',');
}

std::vector<std::vector<int>> Formation::getFormationData(int formationID) {
  std::vector<std::vector<int>> parts;
  for (const std::string& part : getFormationTable(formationID)) {
    parts.push_back(parseNumberArray(part));
  }
  return parts;
}

void Formation::setFormationData(int formationID, const Value& data) {
  if (data.isNothing()) return;
  std::string text = data.isList() ? "" : data.text();
  for (const Value& id : data) text += std::to_string(id.integer()) + "|";
  formationData_[formationID] = text;
  rows_.add(
      {{"formationID", formationID}, {"playerID", selfPlayer().playerID}, {"formationData", text}});
}

void Formation::clearFormationData(int formationID, int64_t playerID) {
  rows_.remove({{"formationID", formationID}, {"playerID", playerID}});
  reset();
}

}  // namespace vyn
