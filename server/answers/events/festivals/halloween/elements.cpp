#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/standings.h"

namespace server {

// Who has brewed most in the Pumpkin Cauldron.
ANSWER(vyn::mid::GET_HALLOWEEN_AWARD_RANK) {
  const Value record = activityRecord(world, vyn::Activities::FUSION);
  const int64_t own = activityDetails(world, vyn::Activities::FUSION)["element_num"].integer();
  const int64_t start = record["start_time"].integer(), end = record["end_time"].integer();
  const Standings brewers{.seed = start,
                          .best = 260,
                          .middle = 80,
                          .grown = elapsedFraction(start, end, world.now()),
                          .field = "element_num"};
  Value infos = Value::list();
  for (Value brewer : brewers.list(player, own)) {
    brewer.set("level", brewer["lev"]).remove("lev");
    infos.add(std::move(brewer));
  }
  return {{"infos", infos}, {"own", {{"rank", brewers.rank(own)}, {"element_num", own}}}};
}

}  // namespace server
