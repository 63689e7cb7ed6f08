#include "server/answers/events/common/catch_game.h"

#include "base/tables/misc.h"
#include "server/belongings.h"

namespace server {
using vyn::CatchGame;

namespace {

// The part of the record that replies have.
Value told(const Value& record, Value reply = Value::record()) {
  for (const char* field : {"challenge_times", "inf_score", "point"}) {
    reply.set(field, record[field].integer());
  }
  return reply;
}

void add(Value& record, const char* field, int64_t amount) {
  record.set(field, record[field].integer() + amount);
}

}  // namespace

Value& CatchHost::record(World& world) const {
  return activityDetails(world, activity).edit(setup().record);
}

// A run counts when it begins, so that one that breaks off isn't lost.
Value CatchHost::start(const Value& request, Value& player, World& world) const {
  playableDetails(world, activity);
  const int64_t end = activityRecord(world, activity)["end_time"].integer();
  if (CatchGame::isTooLate(activity, end - world.now())) throw Refusal{eventIsOver};
  const CatchGame::Setup setup = this->setup();
  const int mode = request["bt_type"].toInt();
  Value& record = this->record(world);
  if (mode == CatchGame::Unlimit) {
    if (record["challenge_times"].integer() < CatchGame::runsForFreeOne()) throw Refusal{notEnough};
    add(record, "challenge_times", -CatchGame::runsForFreeOne());
    record.remove("free_run");
  } else if (mode == CatchGame::Normal) {
    if (itemCount(player, setup.ticket) > 0) {
      takeItem(player, setup.ticket, 1);
    } else {
      pay(player, "crystal", setup.price);
    }
    add(record, "challenge_times", 1);
  } else {
    throw Refusal{notPossible};
  }
  record.set("run", {{"bt_type", mode}, {"start", world.now()}});
  record.remove("last");
  return told(record);
}

Value CatchHost::end(const Value& request, Value& player, World& world) const {
  Value& record = detailsForGameEnd(world, activity).edit(setup().record);
  const Value run = record["run"];
  const int64_t score = request["score"].integer(), cleared = request["wave_nums"].integer();
  const int mode = run["bt_type"].toInt();
  if (!run || !isPossible(mode, world.now() - run["start"].integer(), score, cleared)) {
    throw Refusal{notPossible};
  }
  record.remove("run");
  add(record, "point", score);
  if (mode == CatchGame::Normal) {
    record.set("last", score);
    return told(record, {{"score", score}});
  }
  record.set("inf_score", std::max(record["inf_score"].integer(), score));
  Value awards = Value::list();
  if (cleared > 0) awards = grant(player, {{award, awardNum * cleared}});
  return told(record, {{"score", score}, {"wave_nums", cleared}, {"awards", awards}});
}

Value CatchHost::multiply(Value& player, World& world) const {
  Value& record = this->record(world);
  const int64_t last = record["last"].integer();
  if (last <= 0) throw Refusal{notPossible};
  pay(player, "crystal", vyn::tables::misc->activityChocolateFritDoubleCost);
  add(record, "point", 9 * last);
  record.remove("last");
  return told(record);
}

Value CatchHost::exchange(const Value& request, Value& player, World& world) const {
  const int row = request["idx"].toInt();
  const int64_t count = request["num"].integer();
  const std::vector<vyn::Goods> shop = setup().goods();
  const auto goods = std::ranges::find(shop, row, &vyn::Goods::id);
  if (goods == shop.end() || count < 1 || count > 9999) throw Refusal{notPossible};

  Value& record = this->record(world);
  std::vector<int> bought = record["exchange_times"].integers();
  if (std::ssize(bought) < row) bought.resize(static_cast<size_t>(row));
  int& times = bought[static_cast<size_t>(row - 1)];
  if (goods->limit > 0 && times + count > goods->limit) throw Refusal{notPossible};
  if (record["point"].integer() < goods->price * count) throw Refusal{notEnough};
  const Gift sold{goods->reward.id, goods->reward.count * count};
  requireRoom(player, {sold});
  times += static_cast<int>(count);
  record.set("exchange_times", bought);
  add(record, "point", -goods->price * count);
  return told(record, {{"awards", Value::list({grantReward(player, sold)})}});
}

// Only the best single run counts, so the others' results grow little over time.
Standings CatchHost::standings(double roundPassed) const {
  return {.seed = activity,
          .best = best,
          .middle = middle,
          .grown = 0.5 + 0.5 * roundPassed,
          .unit = 5};
}

int CatchHost::rank(const Value& details, double roundPassed) const {
  return standings(roundPassed).rank(details[setup().record]["inf_score"].integer());
}

Value CatchHost::ranking(Value& player, World& world) const {
  const Value about = activityRecord(world, activity);
  const double passed =
      elapsedFraction(about["start_time"].integer(), about["end_time"].integer(), world.now());
  const int64_t own = record(world)["inf_score"].integer();
  return {{"self_info", {{"rank", standings(passed).rank(own)}, {"score", own}}},
          {"rank_info", standings(passed).list(player, own)}};
}

}  // namespace server
