#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"
#include "base/storage/single_row.h"

namespace vyn {

// The war of the player's guild. A round goes from enrolment to the final account in six steps; the
// server says which one runs. Members send teams down three paths, where they fight those of the
// other guild one after the other, and the guild that wins more paths wins the round.
class GuildWar : public BaseModel {
 public:
  void onRegister() override;

  // -- The state of the war

  void loadGuildWarInfo(Done done = {});
  // Only the step and the enrolment; the login sends the same.
  void loadGuildWarRedPointInfo(Done done = {});
  void guildWarRedPointInfo(const Value& reply);
  void guildWarEnroll(Done done);
  void guildWarSaveNotice(const Value& params, Done done);  // {notice}

  int step() const;  // of GuildWarStep; 0 when the calendar has no row warStep
  bool isEnrolled() const { return isEnrollWar != 0; }
  bool isBlue() const { return warSide == 1; }
  // The player is an officer and could enrol the guild now.
  bool canEnrol() const;
  // The step asks something of the player, who hasn't looked since it began.
  bool hasNews() const;
  void markSeen();

  struct Enemy {
    int64_t guildId = 0;  // 0 for an enemy that isn't a real guild
    std::string name, icon, des, leaderName;
    int memberNum = 0;
  };
  struct RoundResult {
    int isWin;
    std::string name;  // of the enemy
  };
  int warStep = 0;  // a row of the calendar
  int isEnrollWar = 0;
  bool isInWar = false, warIsFinishMatch = false;
  std::optional<int64_t> warStartTime, warEndTime, warNextStartTime;
  int warSide = 1;
  std::optional<Enemy> warEnemy;
  std::string guildWarNotice;
  std::map<int, RoundResult> roundWinInfo;  // by round
  int roundWinNum = 0;
  std::optional<int> guildWarWin;            // 1 won, 0 lost, -1 even; nothing while undecided
  int guildWarStar = 0, guildWarStarEn = 0;  // paths won and lost

  // -- The player's teams

  // Lists of the same length: formations ("-1" dissolves), team_ids (0 forms one), forces, pet_ids.
  void guildWarAddTeam(const Value& params, Done done);
  void guildWarUpdateForce(const Value& params, Done done = {});  // {team_ids, forces}
  void guildWarChangePath(const Value& params, Done done);        // {team_ids, path}
  void guildWarLoadPath(const Value& params, Done done);          // {path}

  struct Troop {
    std::string formation;
    int64_t playerId = 0;
    int path = 0;  // of GuildWarPath; 0 for a team that is sent nowhere
    int petId = 0;
  };
  std::map<int, Troop> troopInfo;  // by team id
  bool hasUpdatedForce = false;
  Value guildWarOtherPlayer = Value::list();  // the mates on the path that was loaded last

  // -- The fights

  void guildWarFightListUpdate(const Value& params, Done done);  // {path}
  void guildWarReplay(const Value& params, Done done);           // {report_key}
  void guildWarRank(const Value& params, Done done);             // {rank_type}
  void loadFighters(Done done) { guildWarRank({{"rank_type", 3}}, std::move(done)); }

  struct Pair {
    Value mine, enemy;  // either may be missing
  };
  std::vector<Pair> guildWarFinishList, guildWarFightList, guildWarWaitList;
  int guildWarSelfTotal = 0, guildWarEnemyTotal = 0;
  int guildWarSelfLeft = 0, guildWarEnemyLeft = 0;  // teams that aren't beaten
  Value rankData;    // by RankType, in the form of RankList's categories
  int rankType = 0;  // the one to show first

  // -- What members buy for all their guild's teams

  void addGuildBuff(const Value& params, Done done = {});
  void updateBuffsInfo(const Value& info) { buffsInfo_ = info ? info : Value::record(); }
  const Value& getBuffsInfo() const { return buffsInfo_; }

 private:
  void followCalendar();
  void refreshMark();
  void applyBaseInfo(const Value& info);
  void applyTroop(const Value& troop);
  void applyResult(const Value& pathWin);
  void applyQueues(const Value& reply);
  void applyRanks(const Value& reply);

  Value buffsInfo_ = Value::record();
  int64_t calendarStepEnd_ = 0;
};

// The last row of the calendar in which the player has looked at the war.
class GuildWarRedPoint : public SingleRow {
 public:
  GuildWarRedPoint() : SingleRow(db::openGameData(), "guildWarRedPoint", 1) { load(); }
  int getGuildWarRedPointData() const { return nextStep_; }
  void setGuildWarRedPointData(int step);  // 0 is no step

 private:
  StoredField<int> nextStep_{this, "step", 110};
};

}  // namespace vyn
