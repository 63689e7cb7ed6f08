#include "base/time/calendar.h"
#include "names/mid.h"
#include "server/world.h"

namespace server {
using vyn::mid;

ANSWER(mid::LOAD_ANNOUNCE) {
  const Value welcome = {
      {"title", "Welcome"},
      {"contents",
       Value::list({"The lanterns are lit, and the academy is open to everyone who wants to learn.",
                    "Tap the heroes on your terrace.", "{#a83a28#They like to talk.}"})}};
  const Value places = {
      {"title", "Finding your way"},
      {"contents", Value::list({"The isles around the academy open one by one as you level up: the "
                                "shop first, then the arena, then the trials.",
                                "The sign on each one says when it opens for you."})}};
  return {{"contents", Value::list({welcome, places})}};
}

ANSWER(mid::GET_BOARD_INFO) {
  auto notice = [&](int id, const char* title, const char* content) -> Value {
    // Each was posted before the player came.
    const int64_t posted = startOfDay(player["first_day"].integer() - (3 - id) * 2);
    return {{"notice_id", id},
            {"table_id", id},
            {"title", title},
            {"start_date", vyn::ServerCalendar(posted).text("%Y-%m-%d")},
            {"content", content}};
  };
  return {{"contents",
           Value::list(
               {notice(1, "House rules",
                       "{#t#Be kind in the chat: somebody's first day may be today.}||"
                       "{#t#The keepers of the academy never ask for your password, and they sell "
                       "nothing outside the game.}"),
                notice(2, "A new day",
                       "{#ffd75e#The academy's day begins at 05:00 UTC.}||"
                       "{#t#Then the sign-in has its next gift, daily tasks start afresh, and "
                       "so do the gifts for staying a while.}")})}};
}

}  // namespace server
