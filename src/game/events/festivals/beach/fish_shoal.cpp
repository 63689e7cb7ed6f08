#include "game/events/festivals/beach/fish_shoal.h"

#include <cmath>

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/events/festivals/beach/beach_tables.h"

namespace vyn {
namespace {

bool areNeighbours(int one, int other) {
  constexpr int side = FishShoal::side;
  const int rows = (one - 1) / side - (other - 1) / side;
  const int columns = (one - 1) % side - (other - 1) % side;
  return one != other && std::abs(rows) <= 1 && std::abs(columns) <= 1;
}

}  // namespace

const std::string& FishShoal::nameOf(int kind) {
  static const std::vector<std::string> names{"pink", "blue", "red"};
  return nth(names, kind);
}

FishShoal FishShoal::of(int id) { return {tables::beachMatch->getMatchGroup(id)}; }

bool FishShoal::isWhole() const {
  return std::ssize(fish) == places &&
         std::ranges::all_of(fish, [](int kind) { return kind >= Pink && kind <= Red; });
}

int FishShoal::kindAt(int place) const { return nth(fish, place); }

bool FishShoal::canFollow(const std::vector<int>& path, int place) const {
  if (kindAt(place) == 0) return false;
  if (path.empty()) return true;
  return !isInTable(path, place) && areNeighbours(path.back(), place) &&
         kindAt(place) == kindAt(path.back());
}

bool FishShoal::isPath(const std::vector<int>& path) const {
  std::vector<int> joined;
  for (int place : path) {
    if (!canFollow(joined, place)) return false;
    joined.push_back(place);
  }
  return !joined.empty();
}

int FishShoal::damage(const std::vector<int>& path, bool isCritical) const {
  const MiscTable& misc = *tables::misc;
  const double damages[] = {0, misc.pinkDamage, misc.blueDamage, misc.redDamage};
  double sum = 0;
  for (int place : path) sum += damages[kindAt(place)];
  return static_cast<int>(sum * (isCritical ? misc.beachCritNum : 1));
}

}  // namespace vyn
