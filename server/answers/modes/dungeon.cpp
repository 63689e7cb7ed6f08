#include "game/state/progress/map_tables.h"
#include "names/mid.h"
#include "server/world.h"

namespace server {
using vyn::mid;

// Each is open on one day of the week, which is given by its type: Monday is 1.
ANSWER(mid::LOAD_DUNGEON) {
  const vyn::MapTable& maps = *vyn::tables::map;
  const int64_t today = dayOf(world.now()), weekday = (today + 3) % 7 + 1;
  Value list = Value::list();
  for (int id : maps.ids()) {
    if (!maps.dungeonType(id)) continue;
    const int64_t day = today + (*maps.dungeonType(id) - weekday + 7) % 7;
    list.add({{"table_id", id},
              {"is_open", day == today ? 1 : 0},
              {"passed_stage_id", 0},
              {"current_stage_id", maps.firstStage(id).value_or(0)},
              {"start_time", startOfDay(day)},
              {"end_time", startOfDay(day + 1)}});
  }
  return {{"list", list}};
}

}  // namespace server
