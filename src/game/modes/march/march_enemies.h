#pragma once

#include <map>

#include "base/storage/database.h"
#include "base/storage/rows.h"

namespace vyn {

// Enemy teams of the march by their id, for one run of the game. A team has team_id, team_name,
// team_avatar, team_level and a list of heroes, each of whom is a row.
class MarchEnemies : public LocalRecord {
 public:
  MarchEnemies() { reset(); }
  void reset() override;

  const Value& getMarchEnemiesData(int id);  // an empty record when there is none
  void setMarchEnemiesData(int id, const Value& team);

 private:
  db::Rows rows_{"marchEnemies"};
  std::map<int, Value> teams_;
};

}  // namespace vyn
