#include "game/campus/event_centre/centre_rules.h"

#include <cmath>

#include "base/tables/hero.h"
#include "base/text/format.h"
#include "game/state/hero/unit.h"
#include "game/state/player/player_record.h"
#include "names/EventCentreBuildingType.h"
#include "names/currencyType.h"

namespace vyn {
namespace {

template <auto member>
int64_t stockOf(const PlayerRecord& player) {
  return player.*member;
}

const CentreMoney centreMoneys[] = {
    {CentreMoney::Dust, currencyType::MAGIC_DUST, "magic_dust", "MAGIC_DUST",
     "images/icon/eco/magic_dust_small.png", stockOf<&PlayerRecord::magicDust>},
    {CentreMoney::Liquid, currencyType::MAGIC_LIQUID, "magic_liquid", "MAGIC_LIQUID",
     "images/icon/eco/magic_liquid_small.png", stockOf<&PlayerRecord::magicLiquid>},
    {CentreMoney::Energy, currencyType::MAGIC_ENERGY, "magic_energy", "MAGIC_ENERGY",
     "images/icon/eco/magic_energy_small.png", stockOf<&PlayerRecord::magicEnergy>},
    {CentreMoney::Exp, 0, "magic_exp", "MAGIC_EXP", "images/icon/eco/magic_exp.png",
     stockOf<&PlayerRecord::magicExp>},
    {0, currencyType::MANA, "mana", "CENTRE_GOLD", "images/icon/eco/icon_coin.png",
     stockOf<&PlayerRecord::mana>},
    {0, currencyType::CRYSTAL, "crystal", "CENTRE_CRYSTALS", "images/icon/eco/yuanbao.png",
     stockOf<&PlayerRecord::crystal>}};

int64_t lessPercent(int64_t amount, int percent) { return amount * (100 - percent) / 100; }

}  // namespace

const CentreMoney* CentreMoney::of(int number) {
  for (const CentreMoney& money : centreMoneys) {
    if (number != 0 && (money.resource == number || money.currency == number)) return &money;
  }
  return nullptr;
}

CentreAmounts centreAmounts(const std::vector<int>& kinds, const std::vector<int>& counts) {
  CentreAmounts amounts;
  for (int position = 1; int kind : kinds) {
    if (const CentreMoney* money = CentreMoney::of(kind)) {
      amounts.push_back({money, nth(counts, position)});
    }
    ++position;
  }
  return amounts;
}

CentreAmounts upgradeCost(int building, int lev) {
  const BuildingLevelTable& levels = buildingLevels(building);
  return centreAmounts(levels.resourcesId(lev), levels.resourcesNum(lev));
}

int64_t centreSpeedUpPrice(int64_t seconds) {
  constexpr double fourHours = 14'400, twelveHours = 43'200;
  const auto left = static_cast<double>(seconds);
  const double price = left < fourHours     ? left / 72
                       : left < twelveHours ? 200 + (left - fourHours) / 144
                                            : 400 + (left - twelveHours) / 432;
  return std::max<int64_t>(static_cast<int64_t>(std::ceil(price)), 1);
}

const std::vector<int>& itemsMadeIn(int building, int lev) {
  return building == EventCentreBuildingType::DESK
             ? tables::eventCentreProductionTable->makeItem(lev)
             : tables::eventCentrePetRoom->makeItem(lev);
}

int64_t makingSeconds(int building, int lev, int item) {
  const bool isDesk = building == EventCentreBuildingType::DESK;
  return lessPercent(tables::eventCentreRecipeTable->time(item),
                     isDesk ? tables::eventCentreProductionTable->cutMakeTime(lev) : 0);
}

CentreAmounts makingCost(int item) {
  const EventCentreRecipeTable& recipes = *tables::eventCentreRecipeTable;
  return centreAmounts(recipes.resourcesId(item), recipes.resourcesNum(item));
}

int recyclingEnergy(int lev, int item) {
  const int64_t energy = lessPercent(tables::eventCentreResolveTable->energy(item),
                                     tables::eventCentreRecycleTable->cutCostEnergy(lev));
  return std::max(static_cast<int>(energy), 1);
}

int64_t bookStudySeconds(int cabinetLev, int skill, int level) {
  return lessPercent(nth(tables::cabinetSkillTable->time(skill), level),
                     tables::cabinetTable->cutTime(cabinetLev));
}

CentreAmounts bookStudyCost(int skill, int level) {
  const CabinetSkillCostTable& costs = *tables::cabinetSkillCostTable;
  const int kind = tables::cabinetSkillTable->costResType(skill);
  return centreAmounts(costs.getResType(kind, level), costs.getResNum(kind, level));
}

std::string bookSkillText(int skill, int level) {
  const CabinetSkillTable& table = *tables::cabinetSkillTable;
  return level > 0 ? format(table.desc2(skill), table.attrValues(skill) * level)
                   : table.desc(skill);
}

int conversionSourceLevel(int currency) {
  static const std::map<int, int> levels{{currencyType::CRYSTAL, 1},
                                         {currencyType::MAGIC_ENERGY, 2},
                                         {currencyType::MAGIC_LIQUID, 3},
                                         {currencyType::MAGIC_DUST, 4},
                                         {currencyType::MANA, 5}};
  return lookUp(levels, currency);
}

bool isConversionTarget(int currency) {
  return conversionSourceLevel(currency) != 0 && CentreMoney::of(currency)->resource != 0;
}

std::string conversionPairKey(int from, int to) {
  return std::to_string(from) + std::to_string(to);
}

bool isMissionHero(const Unit& hero, int mission) {
  const int wanted = tables::eventCentreMissionTable->heroId(mission);
  return wanted != 0 &&
         (hero.getTableID() == wanted || tables::hero->beforeAwaken(hero.getTableID()) == wanted);
}

int64_t missionEnemyRate(const MissionTeamPower& team, int64_t target) {
  const int64_t max = team.isMissionHero ? 50 : 100, min = team.isMissionHero ? 20 : 60;
  const int64_t lead = team.leader - target;
  int64_t rate = std::clamp(max - 31 - (lead > 0 ? lead / 180 : lead / 90), min, max);
  for (int64_t power : team.members) {
    rate -= power > target ? 4 + 100 * ((power - target) / 60'000)
                           : std::max<int64_t>(4 - (target - power + 1999) / 2000, 0);
  }
  return rate;
}

MissionPay MissionPay::of(const engine::Value& mission, bool doubled) {
  const EventCentreMissionAwardTable& table = *tables::eventCentreMissionAwardTable;
  const int award = mission["award_id"].toInt();
  const int64_t times = doubled ? 2 : 1;
  const CentreMoney* gold = CentreMoney::of(currencyType::MANA);
  if (mission["type"].toInt() == goldMissionType) {
    return {.money = {{gold, table.rewardGold(award) * times}}};
  }
  MissionPay pay{table.itemId(award), table.itemNumber(award) * times,
                 centreAmounts(table.rewardId(award), table.rewardResource(award))};
  std::erase_if(pay.money, [](const CentreAmount& amount) { return !amount.money->resource; });
  for (CentreAmount& amount : pay.money) {
    amount.count *= times;
    if (amount.money->resource == CentreMoney::Exp) amount.money = gold;  // Exp means gold here
  }
  return pay;
}

MissionPay MissionPay::earned(const engine::Value& entry) {
  MissionPay pay = of(entry, entry["wish_crystal"].toInt() == 1);
  for (CentreAmount& amount : pay.money) {
    if (amount.money->currency != currencyType::MANA) continue;
    amount.count += tables::eventCentreMissionTable->deposit(entry["mission_id"].integer());
  }
  return pay;
}

}  // namespace vyn
