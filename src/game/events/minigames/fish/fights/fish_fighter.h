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
    Critical,  // likewise, by a blow that went deep
    Dodged,    // the blow misses `side`
    Blocked,   // its shield catches all of it
    Healed,    // `side` regains `amount`
    Shielded,  // the next `amount` of harm won't reach `side`
    Changed,   // something else has come over `side`, as the event says
    Sea,       // the event befalls both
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
// What chance decides for it comes from dice of its own, so with the same seed it strikes the same
// blows again.
class FishFighter {
 public:
  FishFighter(int fish, std::string kind, int side, int seed);

  int fish() const { return fish_; }
  int form() const;  // the fish as which it fights: its own, but for a mimic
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
  // `heat` is how many times as much everything hurts by now.
  void beginAttack(double heat, FishActions& actions);

  // Blows given and taken make it ready for its special skill.
  bool isReady() const;
  int skillID() const;
  void beginSpecialSkill(int id, int tick, double heat, FishActions& actions);

  // For the whole fight: more of an attribute, or what the event does by itself.
  void addSceneBuff(int event, int attribute = 0, double value = 0);

  // The seed, and at which ticks which skills began.
  engine::Value writeReport() const;
  // Makes the fight go as it went then. Call it before the first tick.
  void setupReport(const engine::Value& report);
  // The skill that began at this tick then; 0 for none.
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
