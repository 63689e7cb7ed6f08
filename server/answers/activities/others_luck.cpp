#include "server/answers/activities/others_luck.h"

#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"

namespace server {

void tellOfLuck(Game& game, int activity, const Value& person, Value prize) {
  if (prize.isNothing()) return;
  prize.set("activity_id", activity)
      .set("region", game.player["region"])
      .set("player_name", person["player_name"]);
  game.push(game.player["region"].toInt(), vyn::mid::ACTIVITY_BROADCAST, {{"msg", prize}});
}

namespace {

const Registered<EachSecond> luckOfOthers{{[](Value&, Game& game) {
  for (const OthersLuck& row : Registered<OthersLuck>::all()) {
    const Crowd lucky{.seed = row.activity, .perHour = row.perHour};
    for (const Crowd::Deed& luck : lucky.latest(game.now() - 1, game.now(), 1)) {
      if (!isActivityPlayed(game, row.activity)) continue;
      tellOfLuck(game, row.activity, luck.person(), row.prize(luck));
    }
  }
}}};

}  // namespace
}  // namespace server
