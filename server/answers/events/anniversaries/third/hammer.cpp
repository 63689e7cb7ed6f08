#include "game/events/anniversaries/third/hammer/hammer_setup.h"

#include "game/events/anniversaries/third/hammer/hammer_tables.h"
#include "game/events/anniversaries/third/hammer/mole_game.h"
#include "names/mid.h"
#include "server/answers/activities/rank_gift.h"
#include "server/answers/events/anniversaries/third/fair_round.h"
#include "server/answers/events/common/catch_game.h"
#include "server/answers/events/common/leftover_money.h"
#include "server/veteran.h"

// The moles at the founders' fair. Each day one endless run is free.
namespace server {
using vyn::CatchGame;
using vyn::mid;

namespace {

constexpr int spicedCocoa = 50'001'002;

const CatchHost moles{.activity = foundersFair,
                      .setup = vyn::hammerSetup,
                      .isPossible = vyn::MoleGame::isPossible,
                      .award = spicedCocoa,
                      .awardNum = 1,
                      .best = 6'500,
                      .middle = 2'500};

Value beginRecord(const Value&, World&) {
  return {{"diglett_info",
           {{"challenge_times", CatchGame::runsForFreeOne()},
            {"free_run", 1},
            {"inf_score", 0},
            {"point", 0},
            {"exchange_times", Value::list()}}}};
}

// The free run of the day adds to those that paid runs have earned, but not to yesterday's if that
// is still there.
void makeRunFree(Value& details, const Value&, World&) {
  Value& record = details.edit("diglett_info");
  if (record["free_run"].integer() == 1) return;
  record.set("challenge_times", record["challenge_times"].integer() + CatchGame::runsForFreeOne())
      .set("free_run", 1);
}

void spendMolePoints(const Value& record, Value& player) {
  constexpr int ownItems = 50'170;
  std::vector<LeftoverOffer> shop;
  for (const vyn::Goods& goods : vyn::hammerSetup().goods()) {
    const int64_t bought = record["exchange_times"][goods.id - 1].integer();
    shop.push_back(
        {{goods.reward.id, goods.reward.count}, goods.price, leftOf(goods.limit, bought)});
  }
  spendLeftoverMoney(player, foundersFair, record["point"].integer(), shop, ownItems);
}

void closeMoles(const Value& details, Value& player) {
  spendMolePoints(details["diglett_info"], player);
  mailRankGift(player, "The moles of the founders' fair", *vyn::tables::activityDiglettRank,
               moles.rank(details));
}

void hideOwn(Value& details, const Value&, World&) {
  moles.hideOwn(details);
  details.edit("diglett_info").remove("free_run");
}

const Registered<ServedActivity> molesOfFair{{.id = foundersFair,
                                              .begin = beginRecord,
                                              .newDay = makeRunFree,
                                              .tell = hideOwn,
                                              .run = "diglett_info.run",
                                              .end = closeMoles}};

}  // namespace

ANSWER(mid::THIRD_ANNI_DIGLETT_START) { return moles.start(request, player, world); }
ANSWER(mid::THIRD_ANNI_DIGLETT_END) { return moles.end(request, player, world); }
ANSWER(mid::THIRD_ANNI_DIGLETT_DOUBLE) { return moles.multiply(player, world); }
ANSWER(mid::THIRD_ANNI_DIGLETT_EXCHANGE) { return moles.exchange(request, player, world); }
ANSWER(mid::THIRD_ANNI_DIGLETT_RANK) { return moles.ranking(player, world); }

VETERAN(moles_of_fair, Features) {
  Value& record = activityDetails(world, foundersFair).edit("diglett_info");
  record.set("challenge_times", 7).set("point", 2'400).set("inf_score", 2'100);
}

}  // namespace server
