// Candles, balloons and blessings.

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/wishes/balloons.h"
#include "game/activities/wishes/candles.h"
#include "game/activities/wishes/wish_tables.h"
#include "names/Activities.h"
#include "names/WishCandleType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/crowd.h"
#include "server/deeds.h"
#include "server/veteran.h"

namespace server {
namespace {

using vyn::Activities, vyn::Balloons, vyn::Candles, vyn::mid, vyn::WishCandleType;
using vyn::addToField, vyn::fieldAt, vyn::setField;

int64_t firstDayOf(int activity, const Value& player, World& world) {
  const Value& kept = keptRound(player, activity);
  return kept ? kept["first_day"].integer() : dayOf(world.now());
}

// -- Candles on the Lake. What is kept are the player's own candles; the others' are added.

Value beginWishes(const Value&, World&) {
  Value wishes = Value::list();
  for (size_t i = 0; i < vyn::tables::activityServerCandle->size(); ++i) {
    wishes.add({{"wish_times", 0}});
  }
  return {{"wish_info", wishes}};
}

void tellWishes(Value& details, const Value& player, World& world) {
  const int64_t firstDay = firstDayOf(Activities::NewCandle, player, world);
  for (int wish : vyn::tables::activityServerCandle->ids()) {
    const Crowd others{
        .seed = firstDay * 10 + wish, .since = startOfDay(firstDay), .perHour = 0.92};
    const int64_t lit =
        fieldAt(details, Candles::placeOf(wish)).integer() + others.count(world.now());
    setField(details, Candles::placeOf(wish), std::min<int64_t>(lit, Candles::candlesPerWish()));
  }
  Value events = Value::list();
  for (int row : vyn::tables::activityAnniversaryCandle->ids()) {
    const int event = vyn::tables::activityAnniversaryCandle->activityID(row);
    events.add(isActivityPlayable(world, event) ? 1 : 0);
  }
  details.set("events", events);
}

const Registered<ServedActivity> lake{
    {.id = Activities::NewCandle, .begin = beginWishes, .tell = tellWishes}};

int64_t litFor(int wish, World& world) {
  return fieldAt(activityRecord(world, Activities::NewCandle)["details"], Candles::placeOf(wish))
      .integer();
}

ANSWER(mid::ACTIVITY_NEW_CANDLE_WISH) {
  const vyn::ActivityServerCandleTable& wishes = *vyn::tables::activityServerCandle;
  const int wish = request["id"].toInt(), type = request["wish_type"].toInt();
  playableDetails(world, Activities::NewCandle);
  if (!wishes.has(wish) || litFor(wish, world) >= Candles::candlesPerWish())
    throw Refusal{notPossible};
  if (type == WishCandleType::candle) {
    takeItem(player, Candles::item(), 1);
  } else if (type == WishCandleType::yuanbao) {
    pay(player, "crystal", vyn::tables::misc->activityServerCandleCost);
  } else {
    throw Refusal{notPossible};
  }
  const std::vector<Gift> things = giftsOf(wishes.itemIds(wish), wishes.itemNums(wish));
  Value awards = Value::list();
  const auto count = static_cast<size_t>(std::max(wishes.random(wish), 1));
  for (const Gift& thing : engine::dice().draw(things, count))
    awards.add(grantReward(player, thing));
  Value& details = playableDetails(world, Activities::NewCandle);
  addToField(details, Candles::placeOf(wish), 1);
  addToField(details, "base_info.wish_times", 1);
  return {{"awards", awards}, {"wish_info", {{"wish_times", litFor(wish, world)}}}};
}

// -- Pop the Balloons

Value newWall(int wall) {
  const auto walls = static_cast<int>(vyn::tables::activityBalloonPool->size());
  return {{"wall", wall > walls ? 1 : wall},
          {"popped", std::vector<int>(Balloons::onWall)},
          {"pool", Value::record()}};
}

void hangWall(Value& details, int wall) {
  const Value next = newWall(wall);
  for (const auto& [field, value] : next.fields()) details.set(field, value);
}

Value popBalloon(int place, Value& player, World& world) {
  const std::string popped = "popped." + std::to_string(place);
  const bool isThere = place >= 1 && place <= Balloons::onWall;
  if (!isThere || fieldAt(playableDetails(world, Activities::Balloon), popped).integer() != 0) {
    throw Refusal{notPossible};
  }
  takeItem(player, Balloons::dart(), 1);
  Value& details = playableDetails(world, Activities::Balloon);
  const int wall = details["wall"].toInt();
  const int row = vyn::nth(Balloons::prizesOf(wall).draw(details.edit("pool"), 1), 1);
  setField(details, popped, row);
  const std::vector<int> all = details["popped"].integers();
  if (!isInTable(all, 0)) hangWall(details, wall + 1);
  const vyn::ActivityBalloonDropboxTable& prizes = *vyn::tables::activityBalloonDropbox;
  const Value award = grantReward(player, {prizes.itemId(row), prizes.itemNum(row)});
  return detailsNow(world, Activities::Balloon, {"wall", "popped", "pool"})
      .set("awards", Value::list({award}));
}

Value atTheFair(const Value& request, Value& player, World& world) {
  const int wish = request["sub_award_id"].toInt();
  if (wish == Balloons::popOne) return popBalloon(request["choice_ids"].toInt(), player, world);
  if (wish != Balloons::newOnes) throw Refusal{notPossible};
  const int price = Balloons::priceOfNew(playableDetails(world, Activities::Balloon));
  if (price < 0) throw Refusal{notPossible};
  pay(player, "crystal", price);
  Value& details = playableDetails(world, Activities::Balloon);
  addToField(details, "refresh_times", 1);
  hangWall(details, details["wall"].toInt() + 1);
  return detailsNow(world, Activities::Balloon, {"wall", "popped", "pool", "refresh_times"});
}

const Registered<ServedActivity> fair{
    {.id = Activities::Balloon,
     .begin = [](const Value&, World&) { return newWall(1).set("refresh_times", 0); },
     .newDay = [](Value& details, const Value&, World&) { details.set("refresh_times", 0); },
     .claim = atTheFair}};

ANSWER(mid::BALLOON_BUY) {
  const int64_t count = request["num"].integer();
  playableDetails(world, Activities::Balloon);
  if (count < 1 || count > 9999) throw Refusal{notPossible};
  requireRoom(player, {{Balloons::dart(), count}});
  pay(player, "crystal",
      count * vyn::tables::misc->getValue("activity_balloon_diamond_price").integer());
  grant(player, {{Balloons::dart(), count}});
  return Value::record();
}

// -- Five Blessings

const Registered<ServedActivity> newYear{
    {.id = Activities::Wufu, .tell = [](Value& details, const Value&, World&) {
       int64_t cards = details["special_fu"].integer() > 0;
       for (int blessing : vyn::tables::activityWufu->ids()) {
         cards += fieldAt(details, "is_award." + std::to_string(blessing)).integer() > 0;
       }
       details.set("state", cards);
     }}};

// A won fight brings it once in forty times.
void findUniversalCard(Value& player, const Deed& deed) {
  if (deed.name != deed::fightWon || !engine::dice().chance(0.025)) return;
  const Value& kept = keptRound(player, Activities::Wufu);
  if (kept["details"]["special_fu"].integer() > 0) return;
  countForActivity(player, Activities::Wufu, "special_fu", 1);
}
const Registered<DeedListener> universalCard{{findUniversalCard}};

PREPARATION(blessings) { setField(activityDetails(world, Activities::Wufu), "is_award.2", 1); }

}  // namespace
}  // namespace server
