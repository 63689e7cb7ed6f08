#include "game/shops/golden_hand/golden_hand.h"

#include <cmath>

#include "base/names/window_names.h"
#include "base/tables/daily_consume.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/text/text.h"
#include "base/windows/features.h"
#include "game/state/player/self_player.h"
#include "names/DailyConsumeType.h"
#include "names/FunctionID.h"
#include "names/mid.h"

namespace vyn {
namespace {

int nextUse() { return selfPlayer().buyManaTimes + 1; }

const Registered<Feature> window{
    {.name = std::string(WindowName::goldenHand), .function = FunctionID::ID_GOLD_HAND}};

}  // namespace

MODEL(GoldenHand)

void GoldenHand::useGoldenHand(Done done) {
  ask(mid::USE_GOLDEN_HAND)
      .onOk([this](const Value& reply) {
        applyResult(reply);
        update(selfPlayer().buyManaTimes, reply["buy_mana_times"]);
        buyManaTimes = selfPlayer().buyManaTimes;
      })
      .then(done);
}

void GoldenHand::useTenfoldGoldenHand(Done done) {
  ask(mid::DAILY_CONSUNME, {{"consume_id", DailyConsumeType::Gold}})
      .onOk([this](const Value& reply) {
        applyResult(reply);
        ++tenfoldTimes;
      })
      .then(done);
}

void GoldenHand::applyResult(const Value& reply) {
  update(coinNum, reply["mana"]);
  update(diamond, reply["cost"]);
  update(crit, reply["crit"]);
}

void GoldenHand::checkTenfoldUseTimes(Done done) {
  tenfoldTimes = 0;
  ask(mid::DAILY_CONSUNME_LOAD)
      .onOk([this](const Value& reply) {
        // "3|1": one number for each kind of DailyConsumeType.
        const std::vector<int> times = splitToNumber(reply["buy_times"].text(), '|');
        tenfoldTimes =
            times.size() < DailyConsumeType::Gold ? 0 : times[DailyConsumeType::Gold - 1];
      })
      .then(done.onlyOk());
}

int GoldenHand::price() const { return tables::refreshCost->buyCoinCost(nextUse()); }

int GoldenHand::tenfoldPrice() const {
  return price() + tables::dailyConsume->getCost(DailyConsumeType::Gold);
}

int64_t GoldenHand::minGold() const { return minGold(selfPlayer().lev, nextUse()); }

int GoldenHand::usesLeft() const { return std::max(usesPerDay() - selfPlayer().buyManaTimes, 0); }

int GoldenHand::usesPerDay() const {
  return goldPurchasesADay(selfPlayer().vip, selfPlayer().privilegeLeftCardDay);
}

GoldenHand::Row GoldenHand::nextRow() const {
  int last = nextUse();
  while (last >= 1 && last < usesPerDay() && tables::refreshCost->buyCoinCost(last + 1) == price())
    ++last;
  const int uses = last - nextUse() + 1;
  return {uses, int64_t{uses} * price(), uses * minGold()};
}

int64_t GoldenHand::minGold(int64_t playerLevel, int use) {
  const MiscTable& misc = *tables::misc;
  const double usual = misc.midasBase + static_cast<double>(playerLevel) * misc.midasLvInr;
  return static_cast<int64_t>(
      std::ceil(usual * tables::refreshCost->buyManaRatio(use) * (1 + misc.midasLeast)));
}

}  // namespace vyn
