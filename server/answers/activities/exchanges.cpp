// Hero pieces are exchanged for pacts, or for pieces of another hero.

#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/exchanges/stone_pact.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::StonePact;

ANSWER(mid::ACTIVITY_STONE_EXCHANGE_BUY) {
  const int row = request["id"].toInt();
  const int64_t times = request["time"].integer();
  Value& details = activityDetails(world, Activities::StoneExchange);
  if (times < 1 || times > StonePact::timesLeft(details, row)) throw Refusal{notPossible};
  const StonePact pact = StonePact::of(row);
  requireRoom(player, {{pact.pact, times}});
  takeItem(player, pact.stone, times * pact.rate);
  vyn::addToField(details, StonePact::timesOf(row), times);
  return {{"awards", grantReward(player, {pact.pact, times})}};
}

// `award_id` is the player's own hero, `choice_ids` how many of its pieces.
Value exchangeHeroes(const Value& request, Value& player, World& world) {
  playableDetails(world, Activities::HeroExchange);
  const Value& hero = heroOf(player, request["award_id"]);
  const int source = vyn::getOriginHeroId(hero["table_id"].toInt());
  const int target = request["sub_award_id"].toInt();
  const int64_t count = request["choice_ids"].integer();
  const auto rate = static_cast<int64_t>(vyn::tables::misc->enHeroExchangeRate);
  const bool isOffered =
      isInTable(vyn::tables::misc->enHeroExchange, source) && source != target &&
      target == vyn::tables::misc->getValue("activity_en_hero_exchange_target").toInt();
  if (!isOffered || hero["star"].integer() < 5 || rate < 1 || count < rate || count % rate != 0) {
    throw Refusal{notPossible};
  }
  requireRoom(player, {{vyn::tables::hero->stoneID(target), count / rate}});
  takeItem(player, vyn::tables::hero->stoneID(source), count);
  grant(player, {{vyn::tables::hero->stoneID(target), count / rate}});
  return {{"exchange_stone_num", count / rate}};
}
const Registered<ServedActivity> pieces{{.id = Activities::HeroExchange, .claim = exchangeHeroes}};

}  // namespace
}  // namespace server
