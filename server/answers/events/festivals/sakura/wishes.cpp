// Wishes on Petals, and on Snowflakes.

#include "game/events/festivals/sakura/wishes/wishes.h"
#include "names/mid.h"
#include "server/answers/activities/others_luck.h"
#include "server/answers/activities/running.h"
#include "server/belongings.h"

namespace server {
namespace {

using vyn::Activities, vyn::mid;
namespace wishes = vyn::wishes;

const Registered<RunningActivity> onPetals{{.id = Activities::SAKURA_WISHES}};
const Registered<RunningActivity> onSnowflakes{{.id = Activities::SAKURA_WISHES2}};

Value grantRows(Value& player, int activity, const std::vector<int>& rows) {
  const vyn::ActivitySakuraWishesTable& table = wishes::table(activity);
  Value awards = Value::list();
  for (int row : rows) awards.add(grantAny(player, {table.item(row), table.num(row)}));
  return awards;
}

Value makeWishes(Game& game, int activity, int way) {
  playedDetails(game, activity);
  if (way < wishes::One || way > wishes::TenTicket) throw Refusal{notPossible};
  const int count = wishes::countOf(way);
  if (wishes::takesTickets(way)) {
    takeItem(game.player, wishes::ticket(), count);
  } else {
    pay(game.player, "crystal", wishes::crystalsFor(way));
  }
  Value kept;  // nothing in this pool runs out
  const vyn::PrizePool pool = wishes::pool(activity, game.player["vip"].toInt());
  const Value awards = grantRows(game.player, activity, pool.draw(kept, count));
  vyn::addToField(playedDetails(game, activity), "wishes", count);
  return {{"awards", awards}};
}

Value takeBonus(Game& game, int activity) {
  Value& details = activityDetails(game, activity);
  if (wishes::towardsBonus(details) < wishes::forBonus()) throw Refusal{notPossible};
  vyn::addToField(details, "bonuses", 1);
  vyn::PrizePool rarest = wishes::pool(activity, game.player["vip"].toInt());
  std::erase_if(rarest.prizes, [activity](const vyn::Prize& prize) {
    return wishes::table(activity).isRarest(prize.id) != 1;
  });
  Value kept;
  return {{"awards", grantRows(game.player, activity, rarest.draw(kept, 1))}};
}

ANSWER(mid::ACTIVITY_1151_AWARD) {
  return makeWishes(game, Activities::SAKURA_WISHES, request["award_id"].toInt());
}
ANSWER(mid::CHEST_US2_AWARD) {
  return makeWishes(game, Activities::SAKURA_WISHES2, request["award_id"].toInt());
}
ANSWER(mid::SAKURA_WISHES_SUPER_BONUS) { return takeBonus(game, Activities::SAKURA_WISHES); }
ANSWER(mid::SAKURA_WISHES2_SUPER_BONUS) { return takeBonus(game, Activities::SAKURA_WISHES2); }

const Registered<OthersLuck> wishesOfOthers{
    {.activity = Activities::SAKURA_WISHES, .prize = [](const Crowd::Deed& luck) -> Value {
       std::vector<int> rarest;
       const vyn::ActivitySakuraWishesTable& table = wishes::table(Activities::SAKURA_WISHES);
       for (int row : table.ids()) {
         if (table.isRarest(row) == 1) rarest.push_back(table.item(row));
       }
       return {{"item_id", rarest[luck.number(0, static_cast<int>(rarest.size()) - 1)]}};
     }}};

}  // namespace
}  // namespace server
