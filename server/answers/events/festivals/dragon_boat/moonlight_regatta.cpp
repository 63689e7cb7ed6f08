// The regatta by moonlight.

#include <algorithm>

#include "base/text/text.h"
#include "game/events/festivals/dragon_boat/common/rowers.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/running.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::mid;

const Registered<RunningActivity> moonlightRegatta{
    {.id = vyn::Activities::DragonBoat2017, .begin = [](const Value&, Game&) -> Value {
       return {{"base_info", {{"formation", Value::list()}}}, {"buy_limit_info", Value::record()}};
     }}};

ANSWER(mid::SAVA_BOAT2017_FORMATION) {
  Value& details = activityDetails(game, vyn::Activities::DragonBoat2017);
  const auto crew = vyn::splitToNumber<int64_t>(request["formation"].text(), '|');
  if (crew.empty() || crew.size() > 5) throw Refusal{notPossible};
  for (int64_t hero : crew) {
    const bool isTwice = std::ranges::count(crew, hero) > 1;
    if (isTwice || !vyn::mayRow(heroOf(player, hero)["table_id"].toInt())) {
      throw Refusal{notPossible};
    }
  }
  details.edit("base_info").set("formation", Value(Value::List(crew.begin(), crew.end())));
  return {};
}

}  // namespace
}  // namespace server
