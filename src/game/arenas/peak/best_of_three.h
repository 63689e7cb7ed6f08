#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace vyn {

// A match that is won by the first to win two rounds, as the attacker sees it. Rounds count from 1,
// and a result is the round's stars. Results after a round without one don't count.
class BestOfThree {
 public:
  static constexpr int maxRounds = 3, winsNeeded = 2;

  // Forgets the rounds, but not how the match has ended.
  void clear();
  void setCurrentBattleRound(int round) { currentBattleRound_ = round; }
  int getCurrentBattleRound() const { return currentBattleRound_; }  // 0 while idle

  // Returns whether another round follows.
  bool setBattleResult(int round, std::optional<int> stars);
  std::optional<int> getBattleResult(int round) const;
  std::vector<int> getBattleResult() const;
  int getWinScore() const;
  int getLoseScore() const;
  std::optional<bool> isHasNextRound() const { return isNeedNextBattle_; }
  std::optional<bool> getTotalResult() const { return totalResult_; }  // nothing while undecided
  void clearTotalResult() { totalResult_.reset(); }

  void setBattleReport(int round, std::string report, int invalid = 0);
  std::optional<std::string> getBattleReport(int round) const;
  const std::map<int, std::string>& getBattleReport() const { return battleReport_; }
  const std::map<int, int>& getReportInvalid() const { return reportInvalid_; }

 private:
  int currentBattleRound_ = 0;
  std::map<int, int> battleResult_, reportInvalid_;
  std::map<int, std::string> battleReport_;
  std::optional<bool> totalResult_, isNeedNextBattle_;
};

}  // namespace vyn
