#pragma once

#include <optional>

#include "base/models/model.h"
#include "game/arenas/champions/league_rules.h"

namespace vyn {

// The player's standing in the league, as loadInfo() receives it.
struct LeagueInfo {
  struct Enemy {
    int64_t playerID, lastAttacked;
    std::string name;
    int point, rank;
  };

  LeagueInfo() = default;
  explicit LeagueInfo(const Value& reply);

  // In percent with two decimals at most, rounded up: "33.34%".
  std::string winRate() const;
  bool hasWonToday() const { return leagueDayStart(serverTime) < lastWinTime; }

  int64_t serverTime = 0;
  std::vector<int> defenseHeroes;
  int64_t defensePet = 0;

  int totalFight = 0, winFight = 0;
  int64_t lastAttacked = 0, lastWinTime = 0;
  bool canClaimDailyAward = false;
  int lastDayGroup = 0, lastDayRank = 0;

  int rank = 0, point = 0;
  int awardGroup = 1, awardRank = 1;  // what the season will pay by

  std::vector<Enemy> enemies;  // in the order of the list; the player may be among them
};

// The champions league: seasons in which the players of several servers fight for points, in three
// groups by their level. It keeps only what outlives its windows.
class ChampionsLeague : public BaseModel {
 public:
  static constexpr int function = 149;  // its row of the function table

  // The reply is what the window "champions_league" is opened with.
  void loadInfo(Done done = {});
  int getStage() const { return stage; }

  void getEnemy(const Value& params, Done done = {});  // {enemy_id}
  void getRecord(Done done = {});
  void getHonorRankInfo(Done done = {});
  void getDailyAward(Done done = {});
  // The gift of a day's first win, for this standing on the day before.
  static int getAwardPreviewInfo(int group, int rank);

  void setDefense(const Value& params, Done done = {});  // {defenseHeroes, pet_id}
  // {use_ori_rank}: 1 for the group and rank of before the change, 0 for the present ones.
  void selectAwardGroup(const Value& params, Done done = {});

  int stage = leagueFightStage;
  bool isChangeGroup = false;  // and the group of the award hasn't been chosen yet
  std::optional<int> seasonCount;
  std::optional<int> oldRank;  // what the league's window showed last
};

}  // namespace vyn
