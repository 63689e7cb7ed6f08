#pragma once

#include "game/activities/centre/event_model.h"
#include "game/state/hero/activity_hero.h"
#include "game/state/hero/hero.h"

namespace vyn {

// The Snowman's Winter: the player's snowman, his fights against those of others, and the globe
// machine. snowman.h says what the details hold.
class SnowActivity : public EventModel {
 public:
  SnowActivity();

  // -- The snowman

  Ref<ActivityHero> getHero() const;  // as he is now; nothing until the event is loaded
  Detail<int> effect{*this, "base_info.effect_id"};  // that he wears
  bool isUnLockEffect(int id) const;
  void addExp(int snow, Done done = {});
  void addAttr(const std::vector<int>& lumps, Done done = {});  // by position
  void equipEffect(int id, Done done = {});                     // 0 takes it off

  // -- His fights

  Detail<int> points{*this, "arena_info.points"}, rank{*this, "arena_info.rank"};
  const Value& rivals() const { return details()["arena_info"]["rivals"]; }
  std::vector<int> defense() const { return details()["arena_info"]["defense"].integers(); }
  // Copies of the player's own as they fight beside him.
  std::vector<Ref<Hero>> team() const;

  void matchEnemy(Done done = {});  // others to choose from
  void getFightEnemyInfo(const Value& enemyID, Done done);
  void fightResult(const Value& told, Done done);
  // The arena_info after the last fight, and before it.
  const Value& getBattleResultInfo() const { return battleResultInfo_; }
  const Value& infoBeforeBattle() const { return infoBeforeBattle_; }
  void changeDefense(const std::string& formation, Done done);
  void getRankInfo(Done done);
  const Value& rankInfo() const { return rankInfo_; }  // as last loaded
  void battleRecords(Done done);
  void getReport(const std::string& key, Done done);  // asked for once

  // -- The globe machine. The first two leave it to the caller to show what has come.

  void gacha(int times, Done done);
  void gachaExtra(const std::vector<int>& globes, Done done);  // one rare globe for some others
  void gachaBuy(int gear, Done done = {});

 private:
  Ask askEvent(int mid, Value params = Value::record());
  void grow(int64_t exp);

  Value reports_, rankInfo_, battleResultInfo_, infoBeforeBattle_;
};

}  // namespace vyn
