#include "game/modes/incubus/incubus_tables.h"

#include "base/tables/misc.h"

namespace vyn {

IncubusTable::IncubusTable() {
  parse("incubus");
  ordinary_.assign(ids().rbegin(), ids().rend());
  parse("bloodline_incubus");
}

std::vector<int> IncubusTable::guard(int id) const {
  return has(id) ? std::vector{guard_(id, 1), guard_(id, 2)} : std::vector<int>();
}

int IncubusTable::energyCost(int id) const {
  const auto place = ordinary_.end() - std::ranges::find(ordinary_, id);
  return std::max(nth(tables::misc->incubusEnergy, static_cast<int>(place)), defeatCost(id));
}

int64_t IncubusMonsterTable::waveID(int trial, int wave) {
  int64_t shift = 1000;
  while (shift <= wave) shift *= 10;
  return trial * shift + wave;
}

std::vector<int> IncubusMonsterTable::monsters(int64_t waveID) const {
  std::vector<int> all = leftMonster(waveID);
  all.insert(all.end(), rightMonster(waveID).begin(), rightMonster(waveID).end());
  return all;
}

int IncubusMonsterTable::waveCount(int trial) const {
  int count = 0;
  while (!monsters(waveID(trial, count + 1)).empty()) ++count;
  return count;
}

}  // namespace vyn
