// Wishes on Petals, and on Snowflakes.

#include "game/events/festivals/sakura/wishes/wishes.h"
#include "game/activities/centre/activities_table.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/belongings.h"
#include "server/mail.h"

namespace server {
namespace {

using vyn::Activities, vyn::mid;
namespace wishes = vyn::wishes;

Gift prizeOf(int activity, int row) {
  return {wishes::table(activity).item(row), wishes::table(activity).num(row)};
}

Gift drawRare(const Value& player, int activity) {
  vyn::PrizePool rarest = wishes::pool(activity, player["vip"].toInt());
  std::erase_if(rarest.prizes, [activity](const vyn::Prize& prize) {
    return wishes::table(activity).isRarest(prize.id) != 1;
  });
  Value kept;
  return prizeOf(activity, vyn::nth(rarest.draw(kept, 1), 1));
}

// Sends the rare prizes that the player has earned but not claimed.
template <int activity>
void mailBonuses(const Value& details, Value& player) {
  const int64_t due = wishes::towardsBonus(details) / wishes::wishesPerBonus();
  if (due < 1) return;
  Mail letter{.title = vyn::tables::activities->name(activity),
              .content = "The event is over, and your wishes have earned something rare."};
  for (int64_t i = 0; i < due; ++i) letter.add(drawRare(player, activity));
  sendMail(player, letter);
}

const Registered<ServedActivity> onPetals{
    {.id = Activities::SAKURA_WISHES, .end = mailBonuses<Activities::SAKURA_WISHES>}};
const Registered<ServedActivity> onSnowflakes{
    {.id = Activities::SAKURA_WISHES2, .end = mailBonuses<Activities::SAKURA_WISHES2>}};

Value makeWishes(World& world, int activity, int way) {
  playableDetails(world, activity);
  if (way < wishes::One || way > wishes::TenTicket) throw Refusal{notPossible};
  const int count = wishes::countOf(way);
  if (wishes::takesTickets(way)) {
    takeItem(world.player, wishes::ticket(), count);
  } else {
    pay(world.player, "crystal", wishes::crystalsFor(way));
  }
  Value kept;  // nothing in this pool runs out
  const vyn::PrizePool pool = wishes::pool(activity, world.player["vip"].toInt());
  Value awards = Value::list();
  for (int row : pool.draw(kept, count))
    awards.add(grantReward(world.player, prizeOf(activity, row)));
  vyn::addToField(playableDetails(world, activity), "wishes", count);
  return {{"awards", awards}};
}

Value takeBonus(World& world, int activity) {
  Value& details = activityDetails(world, activity);
  if (wishes::towardsBonus(details) < wishes::wishesPerBonus()) throw Refusal{notPossible};
  vyn::addToField(details, "bonuses", 1);
  const Gift prize = drawRare(world.player, activity);
  return {{"awards", Value::list({grantReward(world.player, prize)})}};
}

ANSWER(mid::ACTIVITY_1151_AWARD) {
  return makeWishes(world, Activities::SAKURA_WISHES, request["award_id"].toInt());
}
ANSWER(mid::CHEST_US2_AWARD) {
  return makeWishes(world, Activities::SAKURA_WISHES2, request["award_id"].toInt());
}
ANSWER(mid::SAKURA_WISHES_SUPER_BONUS) { return takeBonus(world, Activities::SAKURA_WISHES); }
ANSWER(mid::SAKURA_WISHES2_SUPER_BONUS) { return takeBonus(world, Activities::SAKURA_WISHES2); }

const Registered<PrizeAnnouncer> wishesOfOthers{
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
