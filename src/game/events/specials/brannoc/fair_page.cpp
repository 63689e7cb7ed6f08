#include <cmath>

#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activity.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/events/specials/brannoc/stalls.h"
#include "game/home/restore.h"
#include "names/Activities.h"

// The page of the Wandering Fair, and all that can be got there. Client and server go by the same
// steps.
namespace vyn {
namespace {

bool hasArrived(const Value& details) { return details["campaign_id"].toInt() == -1; }

void addRaffleGifts(AwardSteps& steps, const ActivityFacts& facts) {
  const ActivityBrannocRaffleGiftTable& table = *tables::activityBrannocRaffleGift;
  for (int row : table.ids()) {
    AwardStep step{.id = row,
                   .text = tr("BRANNOC_RAFFLE_TIMES", table.raffleTime(row)),
                   .progress = facts["summon_times"],
                   .target = table.raffleTime(row),
                   .counter = "is_awards." + std::to_string(row)};
    if (table.giftID(row) > 0) step.gifts = {table.giftID(row)};
    if (table.itemID(row) != 0) step.items = {{table.itemID(row), table.itemNum(row)}};
    steps.push_back(step);
  }
}

void addStars(AwardSteps& steps, const ActivityFacts& facts) {
  const BrannocRaffleShopTable& table = *tables::brannocRaffleShop;
  for (int row : table.ids()) {
    steps.push_back({.id = stall::Stars + row,
                     .shop = "brannoc_stars",
                     .items = {{table.gift(row), table.num(row)}},
                     .isOpen = hasArrived(facts.record["details"]) && table.vip(row) <= facts.vip,
                     .points = {"lucky_star", table.cost(row)},
                     .limit = table.limit(row),
                     .counter = "exchange_times." + std::to_string(row)});
  }
}

// Portraits are sold in order, so their count tells which were bought.
void addCards(AwardSteps& steps, const ActivityFacts& facts, const BrannocCardTable& table,
              int stall, int hero, const char* shop, const std::string& total) {
  const int64_t bought = facts[total].integer();
  for (int row : table.ids()) {
    const int64_t ofRow = bought - table.awakenTimes(row);
    const bool isNext = ofRow >= 0, takesStars = table.star(row) > 0;
    steps.push_back(
        {.id = stall + row,
         .shop = shop,
         .text = isNext && takesStars ? tr("BRANNOC_AND_STARS", table.star(row)) : table.tips(row),
         .items = {{tables::hero->stoneID(hero), piecesInPortrait}},
         .isOpen = hasArrived(facts.record["details"]) && isNext,
         .cost = {{fairCoin, table.price(row)}},
         .points = {"lucky_star", table.star(row)},
         .limit = table.buyLimit(row),
         .taken = std::clamp<int64_t>(ofRow, 0, table.buyLimit(row)),
         .afterwards = [total](Value& details) { addToField(details, total, 1); }});
  }
}

void addGoods(AwardSteps& steps, const ActivityFacts& facts) {
  const ActivityBrannocShopItemTable& table = *tables::activityBrannocShopItem;
  for (int row : table.ids()) {
    steps.push_back({.id = stall::Goods + row,
                     .shop = "brannoc_goods",
                     .text = table.unlock(row),
                     .gifts = {table.gift(row)},
                     .isOpen = hasArrived(facts.record["details"]) &&
                               facts["points"].integer() >= table.isSpecial(row),
                     .cost = {{table.sellType(row), table.price(row)}},
                     .limit = 0});
  }
}

AwardSteps stepsOfFair(const ActivityFacts& facts) {
  AwardSteps steps;
  addRaffleGifts(steps, facts);
  addStars(steps, facts);
  addCards(steps, facts, *tables::activityBrannocShopOstrel, stall::Ostrel,
           tables::misc->ostrelTableId, "brannoc_ostrel", "ostrel_times");
  addCards(steps, facts, *tables::activityBrannocShopBrannocsp, stall::Brannocsp,
           tables::misc->brannocTableID, "brannoc_sp", "brannocsp_times");
  addGoods(steps, facts);
  return steps;
}

std::string howFar(const Value& details) {
  if (hasArrived(details)) return tr("BRANNOC_ARRIVED");
  return statusText("BRANNOC_ON_THE_ROAD", details["campaign_id"],
                    tables::activityBrannocCampaign->ids().size(), details["walk"]);
}

const Registered<Activity> wanderingFair{
    {.id = Activities::BrannocFestival,
     .details = {{"ostrel_times", 0}, {"brannocsp_times", 0}, {"lucky_star", 0}, {"points", 0}},
     .steps = stepsOfFair,
     .entries = {{.text = "BRANNOC_GO_ROAD", .feature = "brannoc_main"},
                 {.text = "BRANNOC_GO_FAIR", .feature = "brannoc_door", .isShown = hasArrived}},
     .status = howFar}};

const Registered<ReopenAfterBattle> fairAfterFight{
    {.names = {"brannoc_main", "brannoc_door", "brannoc_world_campus",
               "brannoc_world_campus_record"}}};
// The report reopens with the match that it shows.
const Registered<ReopenAfterBattle> reportAfterReplay{{.names = {"brannoc_world_campus_report"}}};

}  // namespace

int64_t fairCoins(const Value& details, int64_t coins) {
  const std::vector<double>& rates = tables::misc->activityBrannocOstrelAddRate;
  const size_t portraits =
      std::min<size_t>(static_cast<size_t>(details["ostrel_times"].integer()), rates.size());
  if (coins == 0 || portraits == 0) return coins;
  const int64_t share = std::llround(static_cast<double>(coins) * rates[portraits - 1] / 100);
  return coins + std::max(share, static_cast<int64_t>(portraits));
}

int rafflePrice(const Value& details, bool isForPatrons, int times) {
  if (times != 1) return tables::misc->brannocCostFive;
  const bool isFree = !isForPatrons && details["free_summon_times"].integer() > 0;
  return isFree ? 0 : tables::misc->brannocCostOnce;
}

}  // namespace vyn
