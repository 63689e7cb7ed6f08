#include "game/state/hero/spirit_tables.h"

#include <numeric>

#include "base/names/constants.h"
#include "base/text/text.h"

namespace vyn {

SpiritStrthTable::SpiritStrthTable() {
  parse("spirit_strth", "star");
  for (int star : ids()) {
    auto [totals, isNew] = totals_.try_emplace(star);
    if (!isNew) continue;
    const std::vector<int64_t> steps = exp_.all(star);
    std::partial_sum(steps.begin(), steps.end(), std::back_inserter(totals->second));
  }
}

SpiritStrthTable::Level SpiritStrthTable::currentLevAndExp(int star, int64_t totalExp) const {
  const std::vector<int64_t>& totals = lookUp(totals_, star);
  const auto next = std::ranges::upper_bound(totals, totalExp);
  const int level = static_cast<int>(next - totals.begin());
  return {level, next == totals.end() ? 0 : totalExp - nth(totals, level)};
}

int64_t SpiritStrthTable::exp(int star, int level) const {
  level = std::min(level, HunqiMaxLev);
  return std::max<int64_t>(maxExp(star, level) - maxExp(star, level - 1), 0);
}

int64_t SpiritStrthTable::maxExp(int star, int level) const {
  return nth(lookUp(totals_, star), std::min(level, HunqiMaxLev));
}

engine::Value SpiritCampaignTable::shown(int id, const std::string& cell) const {
  if (displayType(id) == 1 || !has(id)) return splitToNumber(cell, '|');
  return cell;
}

}  // namespace vyn
