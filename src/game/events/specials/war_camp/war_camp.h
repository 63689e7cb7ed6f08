#pragma once

#include "game/activities/centre/event_model.h"
#include "game/battle/modes/battle_params.h"
#include "names/mid.h"

namespace vyn {

class Hero;
class Pet;

// Suns and Moons: the player joins a camp, sends teams over a map of cities, and fights their
// keepers and the teams of the other camp. The server plays all fights, and heroes keep their
// wounds. war_camp_tables.h says what a city's record holds.
class WarCamp : public EventModel {
 public:
  WarCamp();

  // -- The player, who is in no camp at first

  const Value& baseInfo() const { return details()["base_info"]; }
  Detail<int> getCampType{*this, "base_info.group_id"};  // of WarCampSelectType
  Detail<int> getDayCount{*this, "base_info.day_count", 1};
  Detail<int64_t> getScore{*this, "base_info.score"}, coins{*this, "base_info.coin"};
  Detail<int> getWins{*this, "base_info.wins"}, getFightTimes{*this, "base_info.fight_times"};
  const Value& getDefenseWins() const {
    return baseInfo()["defense_wins"];
  }  // the cities, one each
  const Value& getMissionInfo() const { return baseInfo()["missions"]; }
  Period war() const;  // from its first battle until the flags come down
  bool isWarDay() const;
  bool isJoinDay() const;
  bool isOver() const {
    return phase() > Phase::Playing;
  }  // the teams rest, the shop is still open

  void loadSingleActivity(Done done);  // calls `done` only on success
  Request<int> apply{*this, mid::WAR_CAMP_APPLY, {"group_id"}, keeps("base_info")};
  Request<> getInfos{
      *this, mid::WAR_CAMP_GET_INFOS, {}, [this](const Value& reply) { applyWar(reply); }};

  // -- The map

  const Value& mapInfos() const { return details()["map_infos"]; }
  const Value& getMapInfoByMapID(int city) const;
  bool isMyCampCity(int city) const;
  bool canAttack(int city) const;
  // The city as it was before the fight; nothing before any.
  const Value& getOldBossMapInfo() const { return oldCity_; }

  // -- The teams {team_id, map_id, partner_ids, pet_id}. One that has fallen is gone.

  const Value& teamInfos() const { return details()["team_infos"]; }
  const Value& getTeamById(int64_t team) const;
  std::vector<Value> getTeamsByMapId(int city) const;
  void createNewTeam(const Value& members, Done done) {
    ask(mid::WAR_CAMP_NEW_TEAM, members).onOk(keepsChanges()).then(done);
  }
  void modifyTeam(const Value& team, Done done) {
    ask(mid::WAR_CAMP_MODIFY_TEAM, team).onOk(keepsChanges()).then(done);
  }
  void delTeam(int64_t team, Done done = {});
  void moveTeam(int64_t team, int city, Done done = {});

  // -- Its heroes {partner_id, team_id, health, hp, max_hp, mp, is_reborn} and pets {pet_id,
  // team_id}. One without a record is unhurt and free.

  const Value& getHeroStatusByID(int64_t hero) const;
  const Value& getOldHeroStatus(int64_t hero) const;  // as it was before the last change
  std::vector<int> getDieHeros() const;
  int64_t fallenIn(int64_t team) const;
  // Whether another team has them.
  bool checkHeroIsSelect(const Hero& hero, int64_t team) const;
  bool checkPetIsSelect(const Pet& pet, int64_t team) const;
  Value wounds() const;  // by hero id, as a team's choice takes them
  // Copies of the player's own, at the strength that all have here.
  static std::vector<Ref<Hero>> soldiers();
  static Ref<Hero> soldier(const Hero& own);
  static std::vector<Ref<Pet>> companions();

  void rebornHero(int64_t hero, Done done = {});  // for a horn
  void rebornTeam(int64_t team, Done done = {});  // for one each
  void buyReviveItem(Done done = {});

  // -- Fights. The reply's report is shown, and then what it has brought: {damage, score,
  // is_taken}.

  void fightBoss(int64_t team, int city, Done done);
  void fightEnemy(int64_t team, int city, int enemy, Done done);
  const Value& getDamageResult() const { return damageResult_; }
  // The other camp's teams in a city.
  Request<int> getMapTeams{*this, mid::WAR_CAMP_MAP_TEAMS, {"map_id"}};

  Request<> getRecords{*this, mid::WAR_CAMP_FIGHT_RECORDS, {}};
  void getReport(int64_t id, Done done);  // asks for each only once

  Request<> getHurtRank{*this, mid::WAR_CAMP_GET_HURT_RANK, {}};
  Request<> getScoreRank{*this, mid::WAR_CAMP_GET_SCORE_RANK, {}};
  void buyItem(int row, int count, Done done = {});

 private:
  void applyWar(Value infos);
  // The records in the reply replace those of the same teams, heroes, pets and cities.
  std::function<void(const Value& reply)> keepsChanges();
  void keepHeroes(Value& details, const Value& heroes);
  void dissolve(Value& details, int64_t team);
  void fight(int mid, const Value& params, Done done);
  void keepResult(const Value& report);

  Value oldCity_, oldHeroes_, damageResult_, reports_;
};

}  // namespace vyn
