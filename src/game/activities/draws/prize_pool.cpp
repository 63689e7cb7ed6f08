#include "game/activities/draws/prize_pool.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/core/random.h"

namespace vyn {
namespace {

void makeShares(std::vector<double>& weights) {
  const double all = std::accumulate(weights.begin(), weights.end(), 0.0);
  if (all <= 0) return;
  for (double& weight : weights) weight /= all;
}

}  // namespace

int PrizePool::left(const Value& kept, const Prize& prize) const {
  if (prize.limit <= 0) return -1;
  return std::max(prize.limit - kept["drawn"][std::to_string(prize.id)].toInt(), 0);
}

int PrizePool::left(const Value& kept) const {
  int sum = 0;
  for (const Prize& prize : prizes) {
    if (prize.weight <= 0) continue;
    const int count = left(kept, prize);
    if (count < 0) return -1;
    sum += count;
  }
  return sum;
}

std::vector<double> PrizePool::chances(const Value& kept) const {
  auto shares = [&](bool onlyRare) {
    std::vector<double> weights;
    for (const Prize& prize : prizes) {
      const bool isIn = left(kept, prize) != 0 && (prize.isRare || !onlyRare);
      weights.push_back(isIn ? std::max(prize.weight, 0.0) : 0);
    }
    makeShares(weights);
    return weights;
  };
  const bool isDue = guarantee > 0 && kept["since"].toInt() + 1 >= guarantee;
  const std::vector<double> rare = shares(true);
  // The guarantee has no effect once its prizes are gone.
  return isDue && std::ranges::any_of(rare, [](double share) { return share > 0; }) ? rare
                                                                                    : shares(false);
}

std::vector<double> PrizePool::averageChances() const {
  std::vector<double> shares;
  for (const Prize& prize : prizes) shares.push_back(std::max(prize.weight, 0.0));
  makeShares(shares);
  double rare = 0;
  for (size_t i = 0; i < prizes.size(); ++i) rare += prizes[i].isRare ? shares[i] : 0;
  if (guarantee <= 0 || rare <= 0 || rare >= 1) return shares;

  // The average number of draws for one rare prize.
  const double draws = (1 - std::pow(1 - rare, guarantee)) / rare;
  for (size_t i = 0; i < prizes.size(); ++i) {
    shares[i] *= prizes[i].isRare ? 1 / draws / rare : (1 - 1 / draws) / (1 - rare);
  }
  return shares;
}

std::vector<int> PrizePool::draw(Value& kept, int count) const {
  std::vector<int> ids;
  while (std::ssize(ids) < count && left(kept) != 0) {
    const Prize& prize = prizes[engine::dice().weighted(chances(kept))];
    const std::string id = std::to_string(prize.id);
    kept.edit("drawn").set(id, kept["drawn"][id].integer() + 1);
    if (guarantee > 0) {
      kept.set("since", prize.isRare ? 0 : kept["since"].integer() + 1);
    }
    ids.push_back(prize.id);
  }
  return ids;
}

void PrizePool::log(Value& kept, const Value& awards, int64_t now) {
  constexpr size_t max = 50;
  Value::List log;
  for (const Value& award : awards) log.push_back({{"award", award}, {"time", now}});
  std::ranges::reverse(log);
  for (const Value& older : kept["log"]) log.push_back(older);
  if (log.size() > max) log.resize(max);
  kept.set("log", log);
}

}  // namespace vyn
