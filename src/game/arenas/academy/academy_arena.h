#pragma once

#include <optional>

#include "base/models/model.h"
#include "engine/core/geometry.h"
#include "game/arenas/academy/academy_rules.h"

namespace vyn {

struct AcademyTeam {
  static constexpr int newTeam = -1;

  int id = 0;
  std::vector<int> tableIDs;
  int64_t totalForce = 0;
  std::optional<int> mapID = {};  // the land on which it stands; none while it is being made
};

struct AcademyRecruit {
  bool isHealthKnown = false;
  double hp = 0, totalHp = 0;
  bool act = false;                // its team is away from the base or has a command
  std::optional<int> teamId = {};  // the free team at the base that it is in
};

// The academy arena: a season in which five players of several servers fight over one map, in
// rounds, with heroes that they recruit for it. The server decides everything; this keeps the state
// that it last sent. Callbacks run only on success.
class AcademyArena : public BaseModel {
 public:
  // Stage, phase and round change only with this. With a map it fetches the recruits too.
  void getInfo(Done done = {});
  void signup(Done done = {});

  void getRecruitList(Done done = {});
  void recruit(int tableID, Done done = {});
  // `done` gets the teams on that land, for teamsFrom().
  void loadTeam(int land, Done done = {});
  void getAllTeam(Done done = {});
  // The heroes leave the other teams at the base. AcademyTeam::newTeam asks for a new one.
  void adjustTeam(int teamID, const std::vector<int>& tableIDs, int64_t totalForce, Done done = {});

  // Adds teams to the command for this pair of lands.
  void move(int from, int to, std::vector<int> teams, Done done = {});
  void cancelTeam(std::vector<int> teams, Done done = {});

  void getRecordList(Done done = {});
  void getRecordDetail(const Value& recordID, Done done = {});
  // Fights count from 1. This one also runs after a failure, so that it can be tried again.
  void getRecord(const Value& recordID, int fight, Done done = {});

  const AcademyLand& land(int id) const { return lookUp(areaInfo, id); }
  bool isOwned(int id) const;
  // The colours of a land's owner, and of the player who has this base.
  std::optional<engine::Color> getColor(int id) const;
  static std::optional<engine::Color> getColor2(int base);
  AcademyYield getResourceInc() const;
  // Where the team is ordered to.
  std::optional<int> getCommandInfo(int teamID) const;
  const Value& getRecordPlayer(const Value& id) const { return recordPlayer[id.text()]; }
  int sxPoint() const { return playerInfo.agilityPoint - playerInfo.sxNum; }  // left to spend

  static Ref<Hero> newAcademyHero(int tableID);
  static int64_t calcuCe(const std::vector<int>& tableIDs);  // their power
  static std::vector<AcademyTeam> teamsFrom(const Value& list);

  struct Points {
    int actionPoint = 0, summonPoint = 0, agilityPoint = 0;
    int sxNum = 0;  // agility points that the recruits take up
  };
  struct Rival {
    int baseMapId = 0;
    std::string name;
  };

  AcademyStage stage{};
  bool hasSignup = false;
  Value battleMapInfo;  // nothing while the player is on no map; what follows is then out of date
  Points playerInfo;
  int baseMapId = 0, round = 0;
  AcademyPhase phase{};
  int64_t phaseEnd = 0;  // 0 when the server doesn't send it
  AcademyLands areaInfo;
  std::vector<AcademyCommand> commandList;
  std::vector<int> visitedList;
  std::map<int64_t, Rival> enermyInfo;  // the player is among them
  std::set<int> occupy;                 // the regions that the player holds
  std::map<int64_t, int> score;         // lands by their owner
  int buffCount = 0;
  std::map<int, AcademyRecruit> recruitHeros;  // by table id
  std::vector<AcademyTeam> teamInfo;
  Value recordPlayer, recordList;

 private:
  void applyMap();
  void applyPoints(const Value& told);
  void applyTeams(const Value& reply);
  void initHeroInTeam();
  void sendCommands(const std::vector<AcademyCommand>& commands, Done done);
};

}  // namespace vyn
