#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"
#include "base/time/server_time.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

namespace vyn {

// The player's standing on one ladder: that of the ordinary arena, or of its mode.
struct ArenaSide {
  static constexpr int fullTickets = 5, cooldownSeconds = 300;

  int rank = 0;
  std::optional<std::vector<int>> defense;  // hero ids
  int64_t petId = 0;
  int leftTime = fullTickets, buyNum = 0;  // tickets, and how often more were bought today
  int64_t lastMatchTime = 0;
  Value enemies;

  // Applies what the reply has of the above, except the defence.
  void applyStanding(const Value& reply);
  // An opponent's team as it is now, for later looks at the list.
  void applyFormation(const Value& tableID, const Value& formation);
  // The seconds until the next challenge. There is no wait with all tickets, or with none.
  int64_t cooldownLeft(int64_t now = serverTime().getServerTime()) const;
};

struct ArenaDefense {
  std::vector<Ref<Hero>> heros;
  int64_t petId = 0;
};

// The ordinary arena, and beside it the current mode. ARENA_ENEMY_UPDATE and ARENA_TICKET_UPDATE
// are sent for both.
class Arena : public BaseModel, public ArenaSide {
 public:
  static constexpr int unranked = 19527;

  int getRank() const { return rank > 0 ? rank : unranked; }
  int getBestRank() const { return bestRank > 0 ? bestRank : getRank(); }
  int getSummitRank() const { return getRank(); }
  const std::optional<std::vector<int>>& getDefense() const { return defense; }
  const Value& getEnemies() const { return enemies; }
  // Without one from the server: the one on the device, or else the player's main team.
  ArenaDefense getDefenseFormation();
  int getRankReward(int oldRank, int newRank) const;

  void loadArenaInfo(Done done);
  void refreshEnemies();
  // Free once in a while. If `isPaid`, it costs crystals, and there is no wait.
  void refreshArenaPlayerList(Done done, bool isPaid);
  void buyTicket();
  void resetTimer();
  // Takes {defenseHeroes, pet_id}.
  void saveArenaDefenderData(const Value& params);
  void sealHeroByTableID(int tableID, Done done = {});

  // The bosses' rankings and the casual arena's, by RankType. `done` runs only on success.
  void loadRankInfo(Done done);
  const std::map<int, Value>& getRankData() const { return rankData; }
  // Ranks the `player_infos` by damage, where equals share a rank, and adds them to the category.
  static void createIllusionTeamRank(Value& info, Value& category);

  int bestRank = 0, updateCount = 0, fightTimes = 0, sealHeroID = 0;
  std::optional<int> oldBestRank;  // before the last fight; a better one is celebrated after it
  std::map<int, Value> rankData;
  bool isSealHeroOpen = false;
  int64_t serverTime = 0, setFormationTime = 0, playerRefreshTime_ = 0;

  // -- The mode

  ArenaDefense getMDefenseFormation() const;
  void loadModeInfo(Done done = {});  // modeType stays 0 for a player who may not take part
  void loadModeSchedule(Done done);   // `done` runs only on success
  void buyModeTicket();
  void resetModeTime();
  void refreshModeEnemies();
  // Takes {defenseHeroes, pet_id, leader_id}. `done` runs only on success.
  void saveModeDefenderData(const Value& params, Done done = {});

  ArenaSide mode;
  int modeType = 0, subMode = 0;
  int64_t mLeadId = 0;
  bool windowIsMode = false;

 private:
  void onLoadArena(const Value& reply);
  Ask& renewEnemies(ArenaSide& side, Ask&& request);
  Ask& renewTickets(ArenaSide& side, Ask&& request, int refreshType);
  Done loggingFailure(const char* line);
};

}  // namespace vyn
