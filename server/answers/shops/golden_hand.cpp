#include "game/shops/golden_hand/golden_hand.h"

#include "base/tables/daily_consume.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "engine/core/random.h"
#include "names/DailyConsumeType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/growth.h"

namespace server {
using vyn::DailyConsumeType, vyn::mid;

namespace {

// Usually no bonus, now and then a large one.
int luck() {
  static const std::vector<int> multipliers = {1, 2, 3, 5, 10};
  return multipliers[engine::dice().weighted({70, 20, 7, 2.5, 0.5})];
}

// The next use of the day, with its gold multiplied.
Value use(Value& player, int64_t extraCost, int multiplier) {
  const int next = player["buy_mana_times"].toInt() + 1;
  const int64_t cost = vyn::tables::refreshCost->buyCoinCost(next) + extraCost;
  pay(player, "crystal", cost);
  const int64_t min = vyn::GoldenHand::minGold(player["lev"].integer(), next);
  const int64_t gold = (min + engine::dice().whole(0, static_cast<int>(min / 5))) * multiplier;
  earn(player, "mana", gold);
  countDeed(player, {deed::goldBought});
  return {{"mana", gold}, {"crit", multiplier}, {"cost", cost}};
}

}  // namespace

ANSWER(mid::USE_GOLDEN_HAND) {
  const int64_t used = player["buy_mana_times"].integer();
  const int allowed =
      vyn::goldPurchasesADay(player["vip"].integer(), player["privilege_left_card_day"].integer());
  if (used >= allowed) throw Refusal{notPossible};
  Value result = use(player, 0, luck());
  player.set("buy_mana_times", used + 1);
  return result.set("buy_mana_times", used + 1);
}

DAILY_RESET("tenfold_gold_times") { return 0; }
DAILY_RESET("full_enchant_times") { return 0; }

ANSWER(mid::DAILY_CONSUNME) {
  const int64_t kind = request["consume_id"].integer();
  const bool isGold = kind == DailyConsumeType::Gold;
  const char* counter = isGold ? "tenfold_gold_times" : "full_enchant_times";
  const int64_t used = player[counter].integer();
  if (used >= vyn::tables::dailyConsume->getNum(kind)) throw Refusal{notPossible};
  player.set(counter, used + 1);
  const int64_t cost = vyn::tables::dailyConsume->getCost(kind);
  if (isGold) return use(player, cost, 10).set("consume_id", kind);
  pay(player, "crystal", cost);
  return enchantFully(request, player).set("consume_id", kind);
}

ANSWER(mid::DAILY_CONSUNME_LOAD) {
  return {{"buy_times",
           player["tenfold_gold_times"].text() + "|" + player["full_enchant_times"].text()}};
}

}  // namespace server
