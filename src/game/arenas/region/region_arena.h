#pragma once

#include <array>
#include <optional>

#include "base/models/model.h"
#include "game/arenas/region/region_tables.h"

namespace vyn {

// The ranked arena between servers: the player's stars and points, the defence, the missions and
// the boosts, as the server last sent them. Every request calls `done` after a failure too.
class RegionArena : public BaseModel {
 public:
  void onRegister() override;
  void onGetRegionArenaInfo_(const Value& info);

  void getRegionArenaInfo(Done done = {});
  // {formation, pet_id}
  void saveArenaDefendceFormation(const Value& params, Done done = {});
  void getRankInfo(Value params, Done done = {});
  void getBattleScoresInfo(Done done = {});

  // -- A fight: find somebody, start, and then either fight() or fightResult()
  void matchEnemy(bool isPractice, Done done = {});
  // `mode` is of RegionArenaMode. A ranked fight counts, also when its start has failed.
  void startFight(std::optional<int> mode, Done done = {});
  void fight(const Value& params, Done done = {});        // on the server
  void fightResult(const Value& params, Done done = {});  // of one that the device has fought
  void getFightReports(Done done = {});
  void getFightReport(const Value& params, Done done = {});  // {report_key}

  // -- Crown coins
  void giveUpRegionMission(const Value& params, Done done = {});  // both take {mission_id}
  void getMissionAwards(const Value& params, Done done = {});
  void getExchangeAwards(const Value& params, Done done = {});  // {exchange_type}

  const Value& getDefenceFormation() const { return defenceFormation; }
  int64_t getPetID() const { return pet_id; }
  int getArenaSection() const { return arenaSection; }
  int getStar() const { return arenaStar; }
  void setStar(int stars) { arenaStar = stars; }
  int getSeasonCount() const { return seasonCount; }
  int getRegionDayCount() const { return dayCount; }
  int getPlayerRank() const { return myRank; }
  int getRankPercent() const;  // as in "top 5%"
  int fightsLeft() const;      // today
  bool hasMissionReward() const;

  int dailyFightTimes = 0, winTimes = 0, totalFightTimes = 0, comboWinTimes = 0;
  Value defenceFormation;  // hero ids
  int64_t pet_id = 0;
  int arenaSection = 0, kingPoint = 0, arenaStar = 0;
  int total = 0, myRank = 0;
  int seasonCount = 0, dayCount = 0;
  Value missions;           // {mission_id, count}
  int64_t missionTime = 0;  // from when on one may be given up
  Value awards;             // see initRegionHeros()
  std::array<int, RegionExchangeTable::Kinds> exchangeTimes{};
  int isClose = 0;

 private:
  void send(int mid, const Value& params, Done done);
  void applyDefence(const Value& reply);
  void applyBoost(int type, const Value& award);
};

}  // namespace vyn
