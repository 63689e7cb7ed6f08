#pragma once

#include "base/models/model.h"
#include "game/arenas/peak/best_of_three.h"
#include "game/arenas/peak/peak_team.h"

namespace vyn {

// What the peak arena and its older form both know of the player.
class PeakModel : public BaseModel, public BestOfThree {
 public:
  int point = 0, myRank = 0;  // the rank in the region
  int leftTimes = 0, buyTimes = 0;
  Value matches = Value::list();  // up to three opponents
  Value revengeList = Value::list(), reports = Value::list();
  // Of the last challenge.
  PeakTeams attackTeams;
  Value enemyMatched;
  // How the player stood before the last match, and what that has brought, until the arena's window
  // has shown it.
  struct Before {
    int level, rank, point;
    int64_t coins;
  };
  std::optional<Before> unseenResult;

  int getPoint() const { return point; }
  int getMyRank() const { return myRank; }
  int getLeftTimes() const { return leftTimes; }
  int getBuyTimes() const { return buyTimes; }
  const Value& getMatches() const { return matches; }
  const Value& getReports() const { return reports; }
  const Value& getRevengeList() const { return revengeList; }
  void setAttackTeams(PeakTeams teams) { attackTeams = std::move(teams); }
  void setEnemyMatched(Value match) { enemyMatched = std::move(match); }

  // These call `done` after a failure too.
  virtual void loadPeakArena(Done done = {}) = 0;
  virtual void getPeakInfo(Done done, const Value& params = {}) = 0;  // the ranking
  virtual void buyChallengeTimes(Done done = {}) = 0;
  virtual void resetCoolTime(Done done = {}) = 0;

  virtual void refreshEnemies(Done done = {}) = 0;
  virtual PeakTeams defense() const = 0;
  virtual Before beforeMatch() const { return {0, 0, point, 0}; }
  virtual int64_t cooldownLeft() const = 0;  // seconds until the next challenge
};

// Three teams against three, on levels that a player climbs by rank and then by points. It also
// keeps the score of every peak match, of whichever form.
class PeakArena : public PeakModel {
 public:
  static constexpr int promotionMode = 2, boughtTimes = 10;

  PeakArena();

  int level = 0, rank = 0, teamNum = 0;
  int64_t coolTime = 0, promoteCoolTime = 0;  // from when on a challenge is allowed
  int mode = 0, promoteTimes = 0, promoteWin = 0;
  int64_t promoEndTime = 0;
  PeakTeams teams;  // that defend

  bool isInPromotion() const { return mode == promotionMode; }
  bool hidesTeam(size_t round) const;                // of an opponent, from 0
  std::optional<PeakTeam> getTeam(int index) const;  // from 1
  PeakTeams defense() const override { return teams; }
  Before beforeMatch() const override { return {level, rank, point, 0}; }
  int64_t cooldownLeft() const override;
  // A list of {heros, pet}, made of a list of {formation_info, pet_info}.
  static Value formatTeams(const Value& serverTeams, int conquerLev = 0);

  void loadPeakArena(Done done = {}) override;
  void getPeakInfo(Done done, const Value& params = {}) override;
  void buyChallengeTimes(Done done = {}) override;
  void resetCoolTime(Done done = {}) override;
  void startFight(const Value& params, Done done);

  // These call `done` only on success.
  void changeTeam(const PeakTeams& changed, Done done = {});  // does nothing with an empty team
  void refreshEnemies(Done done = {}) override;
  void getEnemyTeam(int64_t enemyID, Done done);  // gets the list of the teams
  void getPeakRecordsList(Done done);
  void getPeakRecordsDetail(const Value& params, Done done);
  void requestReport(const Value& params, Done done);

 private:
  void applyBaseInfo(const Value& reply);
  void applyDefense(const Value& texts);
};

}  // namespace vyn
