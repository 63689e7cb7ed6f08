#include "engine/core/random.h"
#include "game/events/festivals/zongzi/zongzi.h"
#include "names/Activities.h"
#include "names/NoticeType.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::Activities;
using vyn::Zongzi;

vyn::ActivityFacts factsNow(const World& world) {
  const Value& round = keptRound(world.player, Activities::Zongzi);
  return {.record = {{"start_time", startOfDay(round["first_day"].integer())},
                     {"details", round["details"]}},
          .now = world.now()};
}

Value eatOne(const Value& request, Value& player, World& world) {
  Value& details = playableDetails(world, Activities::Zongzi);
  const vyn::ActivityFacts facts = factsNow(world);
  for (const Zongzi::Pot& pot : Zongzi::potsOf(facts)) {
    if (Value(pot.number) != request["award_id"] || !pot.isReady(facts.now)) continue;
    vyn::addToField(details, "eaten." + std::to_string(pot.number), 1);
    const std::vector<int>& inPot = vyn::tables::activityZongZi->gifts(facts.today());
    const int cake = engine::dice().drawOne(inPot);
    return {{"zongzi_id", cake},
            {"awards", grantGift(player, vyn::tables::zongZiTable->giftId(cake))}};
  }
  throw Refusal{notPossible};
}

// Makes clients reload their activities when a pot is done, once their clocks have reached that
// moment.
const Registered<EachSecond> hungry{{[](Value&, World& world) {
  constexpr int64_t clocksLag = 2;
  const auto pots = Zongzi::potsOf(factsNow(world));
  if (!isInTable(pots, world.now() - clocksLag, &Zongzi::Pot::time)) return;
  if (!isActivityPlayable(world, Activities::Zongzi)) return;
  world.pushNotice(vyn::NoticeType::OPEN_SERVER);
}}};

const Registered<ServedActivity> leafCakes{
    {.id = Activities::Zongzi,
     .begin = [](const Value&, World&) -> Value {
       return {{"eaten", ""}};
     },
     .newDay = [](Value& details, const Value&, World&) { details.set("eaten", ""); },
     .claim = eatOne}};

}  // namespace
}  // namespace server
