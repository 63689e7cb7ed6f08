#include "base/tables/misc.h"
#include "game/events/festivals/chocolate/fruit/fruit_game.h"
#include "game/events/festivals/chocolate/fruit/fruit_setup.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/common/catch_game.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
using vyn::Activities, vyn::mid;

namespace {

const CatchHost& fruit() {
  static const CatchHost host{.activity = Activities::CHOCOLATE,
                              .setup = vyn::fruitSetup,
                              .isPossible = vyn::FruitGame::isPossible,
                              .award = vyn::tables::misc->activityChocolateLimitLessItem,
                              .awardNum = 3,
                              .best = 4'500,
                              .middle = 1'500};
  return host;
}

const Registered<ServedActivity> fruitPrizes{
    {.id = Activities::CHOCOLATE,
     .tell = [](Value& details, const Value&, World&) { fruit().hideOwn(details); },
     .run = "fruit.run",
     .end =
         [](const Value& details, Value& player) {
           mailRankGift(player, "The fruit catch's ranking", *vyn::tables::activityFruitRank,
                        fruit().rank(details), "fruit catch");
         }}};

}  // namespace

ANSWER(mid::CHOCOLATE_FRUIT_START) { return fruit().start(request, player, world); }
ANSWER(mid::CHOCOLATE_FRUIT_END) { return fruit().end(request, player, world); }
ANSWER(mid::CHOCOLATE_FRUIT_MUL) { return fruit().multiply(player, world); }
ANSWER(mid::CHOCOLATE_FRUIT_EXCHANGE) { return fruit().exchange(request, player, world); }
ANSWER(mid::CHOCOLATE_FRUIT_RANK) { return fruit().ranking(player, world); }

VETERAN(fruit_catch, Features) {
  const vyn::MiscTable& misc = *vyn::tables::misc;
  grant(player, {{misc.activityChocolateFruitItem, 5},
                 {misc.activityChocolateItem, 180},
                 {misc.activityChocolateSlotMachineItemCoin, 24}});
  Value& record = activityDetails(world, Activities::CHOCOLATE).edit("fruit");
  record.set("challenge_times", 6).set("point", 1'900).set("inf_score", 1'700);
}

}  // namespace server
