#include "server/answers/activities/prize_announcer.h"

#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

namespace server {

void announcePrize(World& world, int activity, const Value& person, Value prize) {
  if (prize.isNothing()) return;
  prize.set("activity_id", activity)
      .set("region", world.player["region"])
      .set("player_name", person["player_name"]);
  world.push(world.player["region"].toInt(), vyn::mid::ACTIVITY_BROADCAST, {{"msg", prize}});
}

namespace {

const Registered<EachSecond> luckOfOthers{{[](Value&, World& world) {
  for (const PrizeAnnouncer& row : Registered<PrizeAnnouncer>::all()) {
    const Crowd lucky{.seed = row.activity, .perHour = row.perHour};
    for (const Crowd::Deed& luck : lucky.latest(world.now() - 1, world.now(), 1)) {
      if (!isActivityPlayable(world, row.activity)) continue;
      announcePrize(world, row.activity, luck.person(), row.prize(luck));
    }
  }
}}};

}  // namespace
}  // namespace server
