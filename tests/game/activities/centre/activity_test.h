#pragma once

#include "base/names/constants.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_marks.h"
#include "names/Activities.h"
#include "tests/fixtures/played_game.h"

namespace vyn {

// A player of level 20, whose server runs the activities that the test names.
class ActivityTest : public PlayedGame {
 protected:
  static constexpr int64_t day = OneDaySec;

  ActivityTest() {
    world.player.set("lev", 20);
    server.on(mid::ACTIVITIES, [this]() -> Value { return {{"list", records}}; });
    server.on(mid::LOAD_SINGLE_ACTIVITY, [this](const Value& params) {
      for (const Value& record : records) {
        if (record["table_id"] == params["activity_id"]) return record;
      }
      return Value{{"error_code", server::notPossible}};
    });
    server.on(mid::GET_BOARD_INFO, Value::record());
    logIn();
    run({});
  }

  static int64_t now() { return serverTime().getServerTime(); }
  // It began three days ago.
  static Value timed(int id, Value details = {}, int64_t endsIn = 3 * day) {
    return {{"table_id", id},
            {"is_open", 1},
            {"days", 6},
            {"start_time", now() - 3 * day},
            {"end_time", now() + endsIn},
            {"details", details}};
  }
  static Value permanent(int id, Value details = {}) {
    return timed(id, std::move(details), -day).set("days", -1);
  }
  static Value json(std::string text) {
    std::ranges::replace(text, '\'', '"');
    return parseJson(text).value();
  }

  void run(Value::List list) {
    records = std::move(list);
    activityList().loadActivities();
    passTime(0.1);
  }
  static int stateOf(int activity) { return activityMarks().getRedMarkMap(activity).state; }

  Value::List records;
};

}  // namespace vyn
