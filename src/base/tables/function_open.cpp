#include "base/tables/function_open.h"

#include "base/text/text.h"

namespace vyn {

FunctionOpenTable::Requirement FunctionOpenTable::kind(int id) const {
  if (!has(id)) return Requirement::None;
  if (requirement_(id).size() < 2) return Requirement::Energy;
  switch (requirement_(id)[0]) {
    case 1:
    case 6:
    case 7:
      return Requirement::Level;
    case 2:
      return Requirement::Stage;
    case 3:
      return Requirement::Vip;
    default:
      return Requirement::None;
  }
}

int FunctionOpenTable::required(int id, Requirement asked) const {
  constexpr int energyWithoutARule = 500;
  if (kind(id) != asked) return 0;
  return asked == Requirement::Energy ? energyWithoutARule : requirement_(id)[1];
}

int FunctionOpenTable::level(int id) const {
  return kind(id) == Requirement::Level ? requirement_(id)[1] : 1;
}

bool FunctionOpenTable::is_open(int id, int level, int stage, int vip, int energy) const {
  return required(id, Requirement::Level) <= level && this->stage(id) <= stage &&
         this->vip(id) <= vip && this->energy(id) <= energy;
}

std::vector<int> FunctionOpenTable::allUpTo(Requirement asked, int value) const {
  std::vector<int> open;
  for (int id : ids()) {
    int needed = required(id, asked);
    if (needed > 0 && needed <= value) open.push_back(id);
  }
  return open;
}

bool SystemOpenTable::readTimes(std::string_view cell, std::vector<int>& seconds) {
  for (const std::string& period : split(cell)) {
    for (const std::string& time : split(period, '&')) {
      if (time.empty()) continue;
      int sum = 0, unit = 3600;
      for (int field : splitToNumber(time, ':')) {
        sum += field * unit;
        unit = 60;
      }
      seconds.push_back(sum);
    }
  }
  return true;
}

}  // namespace vyn
