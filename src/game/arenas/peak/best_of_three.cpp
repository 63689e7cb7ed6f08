#include "game/arenas/peak/best_of_three.h"

#include <algorithm>

namespace vyn {

void BestOfThree::clear() {
  currentBattleRound_ = 0;
  battleResult_.clear();
  battleReport_.clear();
  reportInvalid_.clear();
}

bool BestOfThree::setBattleResult(int round, std::optional<int> stars) {
  battleResult_.erase(round);
  if (stars) battleResult_[round] = std::max(*stars, 0);
  const bool isWon = getWinScore() >= winsNeeded;
  const bool isDecided = isWon || getLoseScore() >= winsNeeded;
  totalResult_ = isDecided ? std::optional(isWon) : std::nullopt;
  isNeedNextBattle_ = !isDecided;
  return !isDecided;
}

std::optional<int> BestOfThree::getBattleResult(int round) const {
  const auto found = battleResult_.find(round);
  return found == battleResult_.end() ? std::nullopt : std::optional(found->second);
}

std::vector<int> BestOfThree::getBattleResult() const {
  std::vector<int> stars;
  for (int round = 1; battleResult_.contains(round); ++round) {
    stars.push_back(battleResult_.at(round));
  }
  return stars;
}

int BestOfThree::getWinScore() const {
  return static_cast<int>(getBattleResult().size()) - getLoseScore();
}

int BestOfThree::getLoseScore() const {
  return static_cast<int>(std::ranges::count(getBattleResult(), 0));
}

void BestOfThree::setBattleReport(int round, std::string report, int invalid) {
  battleReport_[round] = std::move(report);
  reportInvalid_[round] = invalid;
}

std::optional<std::string> BestOfThree::getBattleReport(int round) const {
  const auto found = battleReport_.find(round);
  return found == battleReport_.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace vyn
