#pragma once

#include "base/windows/base_window.h"
#include "game/arenas/peak/peak_arena.h"

namespace vyn {

// The older form of the peak arena, which has points alone. Its opponents come with their teams.
// Every callback runs after a failure too.
class PeakArenaOld : public PeakModel {
 public:
  static constexpr int boughtTimes = 5;

  // A group for each round, of heroes and of pets that are made of the server's records.
  Value teams = Value::list();
  Value pets = Value::list({Value::list(), Value::list(), Value::list()});
  Value records = Value::list();

  const Value& getTeam(int index) const { return teams[index - 1]; }  // from 1
  const Value& getTeams() const { return teams; }
  const Value& getPets() const { return pets; }
  const Value& getRecords() const { return records; }
  void setTeams(Value groups) { teams = std::move(groups); }
  void setPets(Value groups) { pets = std::move(groups); }
  PeakTeams defense() const override { return peakTeamsOf(teams, pets); }
  int64_t cooldownLeft() const override;
  std::string getCoolTimeStr() const;  // "04:09"

  // Three groups of objects, under the keys of their records.
  static Value formatTeamHeros(const Value& groups, int64_t playerID, bool isPet = false,
                               int conquerLev = 0);
  // The groups of a record that has team1 to team3 and pet1 to pet3.
  static Value heroGroupsOf(const Value& record);
  static Value petGroupsOf(const Value& record);

  void loadPeakArena(Done done = {}) override;
  void refreshEnemies(Done done = {}) override;
  void getPeakInfo(Done done, const Value& params = {}) override;
  void buyChallengeTimes(Done done = {}) override;
  void resetCoolTime(Done done = {}) override;
  void changeTeam(const Value& params, Done done = {});
  void refreshDefenseTeam(const Value& heroGroups, const Value& petGroups, Done done = {});
  void getPeakRecords(Done done);
  void getPeakReports(const Value& params, Done done);

 private:
  void applyInfo(const Value& reply);
  void setCooldown(int seconds);

  int64_t cooldownEnd_ = 0;  // the server's second
  Timer countdown_;
};

// Adds team1 to team3 and pet1 to pet3: the ids of each round, separated by "|".
void addTeamTexts(Value& params, const PeakTeams& teams);

}  // namespace vyn
