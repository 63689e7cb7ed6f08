#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/random.h"
#include "engine/core/value.h"

namespace vyn {

// Something that happened in a fish fight, for those who show it.
struct FishAction {
  enum Kind {
    Blow,      // `side` swims at the other
    Skill,     // the same with its special skill
    Hit,       // `side` loses `amount` of its health
    Critical,  // the same, by a critical blow
    Dodged,    // the blow misses `side`
    Blocked,   // its shield catches all of it
    Healed,    // `side` regains `amount`
    Shielded,  // the next `amount` of damage won't reach `side`
    Changed,   // `side` has another effect, which `event` names
    Sea,       // the event affects both
    Late,      // from now on all blows hurt more
    Ended
  };
  Kind kind;
  int side = 0;  // of TeamType
  int amount = 0;
  int event = 0;  // what is said about it, of FishEvent; 0 when nothing is
};
using FishActions = std::vector<FishAction>;

// One fish in a fight: the numbers of its row in the fish table, and the way of fighting of a kind.
// It has its own dice, so with the same seed it strikes the same blows again.
class FishFighter {
 public:
  FishFighter(int fish, std::string kind, int side, int seed);

  int fish() const { return fish_; }
  int form() const;  // the fish whose form it fights in: its own, except for a mimic
  const std::string& getName() const;
  int getTeamType() const { return side_; }
  void setTarget(FishFighter& other) { target_ = &other; }

  int getHp() const { return hp_; }
  int maxHp() const { return maxHp_; }
  void updateHp(int hp);
  bool isDeath() const { return hp_ == 0; }

  // Ticks until its next turn.
  double getLeftInterval() const { return left_; }
  void updateLeftInterval() { --left_; }
  bool canAttack() const { return left_ <= 0; }
  // `heat` is the factor by which all damage has grown by now.
  void beginAttack(double heat, FishActions& actions);

  // Blows given and taken make it ready for its special skill.
  bool isReady() const;
  int skillID() const;
  void beginSpecialSkill(int id, int tick, double heat, FishActions& actions);

  // For the whole fight: a bonus on an attribute, or the event's own effect.
  void addSceneBuff(int event, int attribute = 0, double value = 0);

  // The seed, and at which ticks which skills began.
  engine::Value writeReport() const;
  // Makes the fight repeat the one in the report. Call it before the first tick.
  void setupReport(const engine::Value& report);
  // The skill that began at this tick in the report; 0 for none.
  int reportSpecialSkill(int tick) const;

 private:
  void wakeUp();
  double attr(int type) const;
  double interval() const;
  void strike(int move, double force, FishActions& actions);
  bool bite(int move, double harm, FishActions& actions);
  void lose(double harm, FishActions& actions, FishAction::Kind how = FishAction::Hit);
  void regain(double share, int event, FishActions& actions);
  void suffer(int move);

  const int fish_, side_, maxHp_;
  const std::string kind_;
  int seed_, hp_;
  FishFighter* target_ = nullptr;
  engine::Dice dice_;
  double left_ = 0, power_ = 0;
  double fury_ = 1, haste_ = 1, hardness_ = 1, slip_ = 0, shield_ = 0, poison_ = 0;
  int doses_ = 0;
  bool isStunned_ = false, hasComeBack_ = false, isWarm_ = false, isNumb_ = false;
  std::map<int, double> sceneBuffs_;                 // by attribute
  std::map<int, int> skills_, reportSpecialSkills_;  // by tick
};

}  // namespace vyn
