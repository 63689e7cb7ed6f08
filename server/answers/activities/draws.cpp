#include "server/answers/activities/draws.h"

// The draws of the activities. Client and server share their prices and prizes
// (game/activities/draws/event_draw.h); only the server rolls the dice.

#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/answers/activities/steps.h"
#include "server/belongings.h"
#include "server/mail.h"
#include "server/veteran.h"

namespace server {
using vyn::Activities;
using vyn::EventDraw;
using vyn::mid;

namespace {

Gift prizeOf(const EventDraw& draw, int row, const vyn::ActivityFacts& facts) {
  const vyn::Reward prize = draw.choose ? draw.choose(row, facts) : draw.prize(row);
  return {prize.id, prize.count};
}

Value grantPrizes(World& world, const EventDraw& draw, const std::vector<int>& rows,
                  const Value& record) {
  Value awards = Value::list();
  for (int row : rows) {
    const vyn::ActivityFacts facts = factsOf(record, world.player, world.now());
    awards.add(grantReward(world.player, prizeOf(draw, row, facts)));
  }
  return awards;
}

// Tries that were earned by spending crystals are added only to what clients get (`tell`), so the
// stored number may fall below 0.
void countDraws(Value& details, const EventDraw& draw, const std::vector<int>& rows) {
  const int64_t before = vyn::fieldAt(details, draw.tries).integer(), count = std::ssize(rows);
  draw.countDrawn(details, count, rows);
  if (!draw.ticket) vyn::setField(details, draw.tries, before - count);
}

}  // namespace

Value drawPrizes(const Value& request, Value& player, World& world) {
  const int activity = request["activity_id"].toInt(), mode = request["sub_award_id"].toInt();
  const EventDraw* draw = EventDraw::of(activity, (mode + 1) / 2);
  if (!draw || mode < 1 || player["vip"].toInt() < draw->vip) throw Refusal{notPossible};
  Value kept = playableDetails(world, activity)[draw->place()];

  const Value record = activityRecord(world, activity);
  const vyn::ActivityFacts facts = factsOf(record, player, world.now());
  const int64_t left = draw->left(facts).value_or(0);
  const int count = EventDraw::countOf(mode % 2 == 1 ? EventDraw::One : EventDraw::Ten, left);
  if (count < 1) throw Refusal{notEnough};
  if (draw->ticket) takeItem(player, draw->ticket(), count);
  const std::vector<int> rows = draw->pool(facts).draw(kept, count);
  const Value awards = grantPrizes(world, *draw, rows, record);
  vyn::PrizePool::log(kept, awards, world.now());

  Value& details = playableDetails(world, activity);
  details.set(draw->place(), kept);
  countDraws(details, *draw, rows);
  return {{"awards", awards}, {"rows", rows}, {draw->place(), kept}};
}

bool hasFreeDraw(const vyn::ActivityFacts& facts) {
  const EventDraw* draw = EventDraw::of(facts.record["table_id"].toInt());
  return draw && !draw->ticket && draw->left(facts) > 0;
}

void mailDrawsLeft(const Value& record, Value& details, Value& player) {
  const int activity = record["table_id"].toInt();
  const EventDraw* draw = EventDraw::of(activity);
  if (!draw) return;
  const vyn::ActivityFacts facts = factsOf(record, player, record["end_time"].integer() - 1);
  const auto left = static_cast<int>(draw->leftAtEnd(facts));
  if (left < 1) return;
  Mail letter{.title = vyn::tables::activities->name(activity),
              .content = "The event is over, and you had draws left. We used them for you."};
  Value kept = record["details"][draw->place()];
  const std::vector<int> rows = draw->pool(facts).draw(kept, left);
  for (int row : rows) letter.add(prizeOf(*draw, row, facts));
  countDraws(details, *draw, rows);
  sendMail(player, letter);
}

namespace {

void tellStars(Value& reply, const vyn::AwardStep& step, const Value& details) {
  if (step.points.place == "lucky_star") reply.set("lucky_star", details["lucky_star"]);
}
const Registered<ServedActivity> moonShop{{.id = Activities::SqTurntable, .tellClaim = tellStars}};
const Registered<ServedActivity> sunShop{{.id = Activities::SunTurntable, .tellClaim = tellStars}};

const Draws draws[] = {Draws(Activities::Contract),    Draws(Activities::GaCha),
                       Draws(Activities::GaCha2),      Draws(Activities::GirlsTreasure),
                       Draws(Activities::SqTurntable), Draws(Activities::SunTurntable),
                       Draws(Activities::SpringDial),  Draws(Activities::LOVELETTER),
                       Draws(Activities::LUCKY_BAG),   Draws(Activities::HeroChest),
                       Draws(Activities::HeroChest2),  Draws(Activities::Lottery)};

// -- Where each sum of crystals that was spent brings a draw

int64_t drawsFor(const Value& details) {
  const int price = vyn::tables::misc->getValue("activity_consume_crystals_for_draw").toInt();
  return details["spent"].integer() / std::max(price, 1);
}

const Registered<ServedActivity> fountain{
    {.id = Activities::CollegeConsume,
     .tell = [](Value& details, const Value&,
                World&) { vyn::addToField(details, "base_info.free_times", drawsFor(details)); },
     .hasRedMark = hasFreeDraw,
     .claim = drawPrizes}};
const Registered<ServedActivity> ticketsForPurchases{
    {.id = Activities::LotteryConsume,
     .tell = [](Value& details, const Value&,
                World&) { vyn::addToField(details, "times", drawsFor(details)); },
     .hasRedMark = hasFreeDraw,
     .claim = drawPrizes}};

ANSWER(mid::ACTIVITY_CONSUME_EXCHANGE) {
  const Value awards = claimStep(world, Activities::CollegeConsume, request["id"].toInt());
  return detailsNow(world, Activities::CollegeConsume, {"base_info"}).set("awards", awards);
}

ANSWER(mid::EXCHANGE_ROLL_ITEM) {
  return {{"awards", claimStep(world, Activities::SpringDial, request["exchange_id"].toInt())}};
}

// -- Tickets for the contract

ANSWER(mid::ACTIVITY_CONTRACT_BUG_TICKET) {
  const auto misc = [](const char* key) { return vyn::tables::misc->getValue(key).toInt(); };
  const int64_t count = request["num"].integer();
  const int64_t bought = playableDetails(world, Activities::Contract)["buy_times"].integer();
  if (count < 1 || count > misc("activity_tie_ticket_buy_limit") - bought) {
    throw Refusal{notPossible};
  }
  requireRoom(player, {{misc("activity_tie_summon_item"), count}});
  pay(player, "crystal", count * misc("activity_tie_ticket_price"));
  const Value awards = grant(player, {{misc("activity_tie_summon_item"), count}});
  playableDetails(world, Activities::Contract).set("buy_times", bought + count);
  return {{"awards", awards}, {"buy_times", bought + count}};
}

PREPARATION(chests_opened) {
  const Value awards = Value::list({Value{{"table_id", 50001002}, {"item_num", 3}},
                                    Value{{"table_id", 50020007}, {"item_num", 5}}});
  Value kept;
  vyn::PrizePool::log(kept, awards, world.now() - 3600);
  activityDetails(world, Activities::GirlsTreasure).set("pool_1", kept);
}

// -- What others have drawn

// The best prize, since a cup of cocoa isn't worth announcing.
template <class Table, class IsBest>
int bestRow(const Table& table, const Crowd::Deed& luck, IsBest isBest) {
  std::vector<int> best;
  std::ranges::copy_if(table.ids(), std::back_inserter(best), isBest);
  return best.empty() ? 0 : best[luck.number(0, static_cast<int>(best.size()) - 1)];
}

const Registered<PrizeAnnouncer> luckOfGaCha{
    {.activity = Activities::GaCha, .prize = [](const Crowd::Deed& luck) -> Value {
       const auto& table = *vyn::tables::activityGachaCollection;
       const int row = bestRow(table, luck, [&](int id) { return table.rarity(id) == 3; });
       return {{"id", table.itemID(row)}};
     }}};
const Registered<PrizeAnnouncer> luckOfSqTurntable{
    {.activity = Activities::SqTurntable, .prize = [](const Crowd::Deed& luck) -> Value {
       const auto& table = *vyn::tables::activitySqRaffle;
       const auto isHero = [&](int id) { return vyn::tables::item->heroID(table.itemID(id)) != 0; };
       return {{"id", vyn::tables::item->heroID(table.itemID(bestRow(table, luck, isHero)))}};
     }}};
const Registered<PrizeAnnouncer> luckOfContract{
    {.activity = Activities::Contract, .prize = [](const Crowd::Deed& luck) -> Value {
       const auto& table = *vyn::tables::activityContract;
       return {{"table_id", bestRow(table, luck, [&](int id) { return table.rarity(id) == 1; })}};
     }}};
const Registered<PrizeAnnouncer> luckOfCollegeConsume{
    {.activity = Activities::CollegeConsume, .prize = [](const Crowd::Deed& luck) -> Value {
       const auto& table = *vyn::tables::activityConsumePool;
       const int row = bestRow(table, luck, [&](int id) { return table.isRarest(id) == 1; });
       return {{"region_id", luck.person()["region"]},
               {"special_item", vyn::nth(vyn::rewardsOfGift(table.gift(row)), 1).id}};
     }}};
const Registered<PrizeAnnouncer> luckOfLetters{
    {.activity = Activities::LOVELETTER, .prize = [](const Crowd::Deed& luck) -> Value {
       const auto& table = *vyn::tables::activityLoveLetter;
       const int row = bestRow(table, luck, [&](int id) { return table.rarity(id) == 3; });
       return {{"item_id", table.itemID(row)}};
     }}};
const Registered<PrizeAnnouncer> luckOfBags{
    {.activity = Activities::LUCKY_BAG,
     .prize = [](const Crowd::Deed&) { return Value::record(); }}};

}  // namespace
}  // namespace server
