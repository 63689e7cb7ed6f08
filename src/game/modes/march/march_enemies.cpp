#include "game/modes/march/march_enemies.h"

#include "base/console.h"
#include "base/text/format.h"

namespace vyn {

RECORD(MarchEnemies, "marchEnemies")

static Value copyColumns(Value to, const Value& from, bool ofHero) {
  static const std::vector<const char*> hero{"partner_id", "table_id", "level", "color",
                                             "star",       "equips",   "fumo"};
  static const std::vector<const char*> team{"team_id", "team_name", "team_avatar", "team_level"};
  for (const char* column : ofHero ? hero : team) {
    if (from.has(column)) to.set(column, from[column]);
  }
  return to;
}

void MarchEnemies::reset() {
  rows_.remove();
  teams_.clear();
}

const Value& MarchEnemies::getMarchEnemiesData(int id) {
  const auto [found, isNew] = teams_.try_emplace(id, Value::record());
  Value& team = found->second;
  if (!isNew) return team;
  for (const Value& row : rows_.all({{"id", id}})) {
    if (team.empty()) team = copyColumns({}, row, false);
    if (row["team_id"] != team["team_id"]) {
      console(format("mismatch team id: %d, should be %d", row["team_id"].toInt(),
                     team["team_id"].toInt()));
      break;
    }
    team.edit("heroes").add(copyColumns({}, row, true));
  }
  return team;
}

void MarchEnemies::setMarchEnemiesData(int id, const Value& team) {
  const Value shared = copyColumns({{"id", id}, {"team_avatar", ""}}, team, false);
  for (const Value& hero : team["heroes"]) rows_.add(copyColumns(shared, hero, true));
  teams_.erase(id);
}

}  // namespace vyn
