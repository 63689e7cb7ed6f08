#pragma once

#include <map>

#include "base/storage/database.h"
#include "base/storage/rows.h"

namespace vyn {

// The team with which the player last went into each kind of fight, kept on the device. Its text
// has the ids of the heroes and then those of the pets: "101|205|,7|". A hero's id below 0 stands
// for a rented one.
class Formation : public LocalRecord {
 public:
  // The text split at its commas, and the numbers in each part. Empty when nothing is kept.
  std::vector<std::string> getFormationTable(int formationID);
  std::vector<std::vector<int>> getFormationData(int formationID);

  // Takes the text, or a list of ids.
  void setFormationData(int formationID, const Value& data);
  void clearFormationData(int formationID, int64_t playerID);
  void reset() override { formationData_.clear(); }

 private:
  db::Rows rows_{"formation"};
  std::map<int, std::string> formationData_;
};

}  // namespace vyn
