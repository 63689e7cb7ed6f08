#include "game/events/festivals/snow/snow_ball.h"

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/ranked.h"
#include "server/belongings.h"

// Snowball Weather: the server decides what hits.
namespace server {
namespace {

using vyn::Activities, vyn::mid, vyn::SnowBall;

Standings throwers(const Value& player, int64_t now) {
  return inRound(Activities::SnowBall, player, now, {.best = 180, .middle = 55});
}

// Each hit brings a little, and a miss nothing.
Value throwBall(const Value& request, Value& player, World& world) {
  const int figure = request["award_id"].toInt(), ball = request["sub_award_id"].toInt();
  if (!vyn::tables::activitySnowBall->has(figure)) throw Refusal{notPossible};
  if (ball != SnowBall::Plain && ball != SnowBall::Super) throw Refusal{notPossible};
  Value& details = playableDetails(world, Activities::SnowBall);
  takeItem(player, SnowBall::itemOf(static_cast<SnowBall::Ball>(ball)), 1);
  const double speed = vyn::tables::activitySnowBall->speed(figure);
  const bool hits = ball == SnowBall::Super || engine::dice().real() < SnowBall::chance(speed);
  if (!hits) return {{"hit", 0}, {"awards", Value::list()}};
  details.set("score", details["score"].integer() + 1);
  constexpr int gold = -2, goldOfHit = 300;
  return {{"hit", 1}, {"awards", Value::list({grantReward(player, {gold, goldOfHit})})}};
}

const Registered<ServedActivity> snowballs{
    {.id = Activities::SnowBall,
     .begin = [](const Value&, World&) -> Value {
       return {{"score", 0}};
     },
     .claim = throwBall,
     .end =
         [](const Value& details, Value& player) {
           constexpr int lastPaid = 100;
           const int rank = throwers(player, atEndOfRound).rank(details["score"].integer());
           if (rank == 0 || rank > lastPaid) return;
           Mail letter{.title = "Snowball Weather"};
           letter.add({vyn::tables::misc->snowBallRewardItem, rank <= 3 ? 12 : rank <= 20 ? 8 : 4});
           sendRankPrize(player, "event", rank, letter);
         }}};

}  // namespace

ANSWER(mid::ACTIVITY_BUY_SNOW_BALL) {
  playableDetails(world, Activities::SnowBall);
  const vyn::MiscTable& misc = *vyn::tables::misc;
  requireRoom(player, {{misc.snowBallItem, misc.snowBallBuyNum}});
  pay(player, "crystal", misc.snowBallBuyCost);
  grant(player, {{misc.snowBallItem, misc.snowBallBuyNum}});
  return Value::record();
}

ANSWER(mid::GET_SNOW_BALL_RANK) {
  const int64_t own = activityDetails(world, Activities::SnowBall)["score"].integer();
  const Standings ranking = throwers(player, world.now());
  return {{"rank_list", ranking.list(player, own)}, {"self_rank", ranking.rank(own)}};
}

}  // namespace server
