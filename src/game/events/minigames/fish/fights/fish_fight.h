#pragma once

#include <memory>
#include <optional>

#include "game/events/minigames/fish/fights/fish_fighter.h"

namespace vyn {

// How long an action is shown before the next one begins, and all of a step before the next step.
double secondsOf(const FishAction& action);
double secondsOf(const FishActions& actions);

// A fight between two fish, without its graphics. The server plays it to its end at once:
//
//   FishFight fight(3, 14);
//   fight.run();
//   report = fight.writeReport();
//
// To show a fight, take a step, let its actions play out, and take the next. A report holds the
// fish, their seeds, when their skills began and what the sea did, so a replay is the same fight.
class FishFight {
 public:
  // Everything random comes from the dice `source`.
  FishFight(int fishA, int fishB, engine::Dice& source = engine::dice());
  // Nothing for a report that is incomplete or names unknown fish.
  static std::optional<FishFight> ofReport(const engine::Value& report);

  FishFighter& a() const { return *a_; }
  FishFighter& b() const { return *b_; }
  FishFighter& fighter(int side) const;           // by its TeamType
  int eventIndex() const { return eventIndex_; }  // what the sea does, of FishEvent

  // Goes on to the next thing that takes time: a turn, a skill, a pause or the end.
  const FishActions& step();
  void run();  // to the end

  int count() const { return count_; }  // ticks so far
  bool isEnded() const { return isEnded_; }
  FishFighter* winner() const;  // none while both live, even if time has run out

  // As a JSON text. The first one after the end is kept, unless another is wanted.
  std::string writeReport(bool rebuild = false);

 private:
  FishFight(int fishA, int fishB, engine::Dice& source, const engine::Value& report);
  std::unique_ptr<FishFighter> newFighter(int fish, int side, engine::Dice& source);
  void randomEvent();
  bool beginSkill();
  bool beginAttack();
  void queueSkills();
  double heat() const;

  bool isReplay_;
  int leimingIndex_, eventIndex_;           // the mimic's form; 0 for none
  std::unique_ptr<FishFighter> a_, b_;      // they know each other, and the fight may move
  std::vector<FishFighter*> specialSkill_;  // who is ready, the first one first
  FishActions actions_;
  int count_ = 0;
  bool isEnded_ = false, wasUnseen_ = false;
  std::string report_;
};

}  // namespace vyn
