#pragma once

#include <functional>
#include <memory>

#include "base/vyn.h"
#include "game/battle/modes/battle_params.h"
#include "game/battle/modes/fight_rewards.h"
#include "game/battle/rules/stars.h"

namespace vyn {

struct BattleMode;
struct BattleTraits;

// Where a fight takes place: the battle scene, or the node of a hidden fight.
class FightHost {
 public:
  virtual ~FightHost() = default;
  virtual Node& node() = 0;
  virtual void startBattle() = 0;
  virtual void pauseBattle() = 0;
  virtual void beginRound() = 0;  // the fight has a new Battle
  virtual void clearStage() = 0;
  virtual void leave(std::function<void()> left) = 0;
};

// A fighter as end windows receive it in their params. It stays valid after the scene has closed.
struct FighterHandle : Object {
  FighterHandle(std::shared_ptr<const Battle> battle, const Fighter& fighter)
      : battle(std::move(battle)), fighter(fighter) {}
  const Value& hero() const { return fighter.record().unit; }  // as<Hero>(), as<Pet>()

  const std::shared_ptr<const Battle> battle;
  const Fighter& fighter;
};

// One battle from its params to its end window, watched or hidden: what modes, results and scripts
// work with. A reply may arrive after the player has left, so callbacks keep a Ref<Fight>, and
// calls that would show something then do nothing.
class Fight : public Object {
 public:
  Fight(BattleParams params, bool isHidden);
  // Sets up the Battle of the round, and notifies the host. False for a report that can't be shown.
  bool begin();
  void setHost(FightHost* host) { host_ = host; }

  // -- What it was started with

  BattleParams params;
  BattleParams allParams;  // for the replay button; empty unless this is a replay
  int campaignType() const { return params["campaignType"].toInt(); }
  int campaignID() const { return params["campaignID"].toInt(); }
  int battleID() const { return params["battleID"].toInt(); }
  const BattleMode& mode() const;
  const BattleTraits& traits() const;
  bool isHidden() const { return isHidden_; }
  bool isReplayReport() const;                                              // shown from a report
  bool isReplay() const { return static_cast<bool>(params["is_replay"]); }  // rewards were given
  // Of this round: lists of Hero and of Pet. Side B's heroes are those of the wave.
  Value heroes(int teamType) const;
  Value pets(int teamType) const;
  std::vector<AwakeMission> awakeMissions() const;
  int medicineNum = 0;  // power drinks that are left

  // -- The state of the fight

  Battle& battle() const;
  std::shared_ptr<const Battle> sharedBattle() const { return battle_; }  // outlasts its round
  int getBattleStar() const;
  // Lets a script decide the stars; it receives those that the rules would give.
  std::function<int(int star)> adjustStars;
  bool getAwakeMissionResult() const;
  const Value& report();      // written once for each round
  std::string writeReport();  // its text
  // The pet, or the main role of an event. A leader in the arena is one of the five heroes.
  bool isInPetsPlace(const Fighter& fighter) const;
  // A list of FighterHandle: those of a side with this summonMonsterType, in its order. A fighter
  // in the pet's place is listed as a pet.
  Value fighters(int teamType, int summonType) const;
  // Of a hidden fight, by player id: the heroes who have killed their own double, in all rounds.
  Value libraryFormations = Value::record();

  FightRewards rewards{*this};

  // -- A match of rounds

  int round() const { return static_cast<int>(roundStars_.size()) + 1; }
  const std::vector<int>& roundStars() const { return roundStars_; }  // of the earlier rounds
  const Value& roundReports() const { return roundReports_; }
  // Begins the next round with the next teams, in the same place, or leaves the fight if it can't.
  void nextRound();

  // -- What it shows

  bool hasHost() const { return host_ != nullptr; }
  void pauseBattle();
  void startBattle();
  void after(double seconds, std::function<void()> step);
  // Closes the HUD and takes the fighters off the field. The sides stay as they are.
  void clearStage();
  // Closes all windows and pops the scene, only once however often it is called; `left` is called
  // when the scene below is back. A hidden fight closes its loading window instead.
  void leave(std::function<void()> left = {});
  // Of a hidden fight: sends BATTLE_REPORT_CREATE, once.
  void reportCreated(const Value& response = {});

 private:
  const bool isHidden_;
  FightHost* host_ = nullptr;
  std::shared_ptr<Battle> battle_;
  std::vector<int> roundStars_;
  Value roundReports_ = Value::list(), report_;
  bool isReported_ = false;
};

}  // namespace vyn
