#pragma once

#include "game/arenas/arena/arena.h"

// Other players' teams, and how a challenge of one begins.
namespace vyn {

class BaseWindow;

// Made of a record with `heros` and `pet`, which stays as it is.
struct OpponentTeam {
  struct Rule {
    bool isRobot = false;  // its heroes have their table ids as partner_id
    int bookShelfLev = 0, conquerLev = 0;
  };
  OpponentTeam(const Value& record, const Rule& rule);

  std::vector<Ref<Hero>> heroes;
  Ref<Pet> pet;
  int64_t force = 0;
};

// `tableID` is a player's id within the region.
bool isRobotID(const Value& tableID);
int64_t playerIDInRegion(const Value& tableID);

// Says why not, when there is no ticket or the last fight was too short a while ago.
bool mayChallenge(int tickets, bool isCoolingDown);
// Has the server's word, and opens the choice of the team with these params and the usual ones.
void prepareChallenge(BaseWindow& asker, const Value& request, const OpponentTeam& enemy,
                      Value params);

}  // namespace vyn
