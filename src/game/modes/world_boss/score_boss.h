#pragma once

#include "base/models/model.h"

namespace vyn {

class HeroAnimation;
struct ScoreBossTable;

// A boss that is attacked a few times a day, for a rank by the damage of all of them.
class ScoreBoss : public BaseModel {
 public:
  struct Kind {
    int campaignType, loadMid, buyMid, sweepMid;
  };
  explicit ScoreBoss(Kind kind) : kind(kind) {}

  void load(Done done, bool showLoading = true);
  virtual void buyTimes(Done done);
  // Repeats the result of the best fight. `done` runs only on success.
  void doSweep(Value params, Done done);
  virtual const ScoreBossTable& table() const = 0;

  const Kind kind;
  int64_t total_damage = 0, boss_brave = 0;  // the player's, and everybody's
  int total_rank = 0, challenge_times = 0, buyBossTimes = 0;
  int boss_id = 0, model_id = 0, monster_id = 0;
  bool can_sweep = false;
  Value top_info;  // the best players, each with its `hurt`
  // Of the last sweep: its damage, and the player ranked just above.
  int64_t the_damage = 0;
  Value perpose;

 protected:
  virtual void applyState(const Value& reply);
  virtual Value addressed(Value params = Value::record()) const { return params; }
};

// One of five, by the day.
class WorldBoss : public ScoreBoss {
 public:
  WorldBoss();
  void loadWorldBoss(Done done, bool showLoading = true) { load(done, showLoading); }
  void onWorldBoss_(const Value& reply) { applyState(reply); }
  void buyTimes(Done done) override;
  void getRanks(Done done);  // gets the best players; runs only on success
  const ScoreBossTable& table() const override;
};

class NianBoss : public ScoreBoss {
 public:
  NianBoss();
  void loadNianBoss(Done done) { load(done); }
  void getThiefRank(Done done);  // runs only on success
  Ref<HeroAnimation> getNianModel() const;
  const ScoreBossTable& table() const override;

  int fireNum = 0, period = 0;

 protected:
  explicit NianBoss(int campaignType);
  void applyState(const Value& reply) override;
};

// It shares the nian's requests, and names itself in them.
class ThiefBoss : public NianBoss {
 public:
  ThiefBoss();

 private:
  Value addressed(Value params) const override {
    return params.set("campaign_type", kind.campaignType);
  }
};

}  // namespace vyn
