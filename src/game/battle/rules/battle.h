#pragma once

#include <memory>

#include "game/battle/rules/battle_setup.h"
#include "game/battle/rules/fighter/fighter.h"

namespace vyn {

// One fight, from its first wave to its end. It knows neither nodes nor the clock: its view calls
// tick() thirty times per battle second, and shows what has happened.
//
//   Battle battle({.rules = BattleRules::of(CampaignType::NORMAL), .seed = seed,
//                  .teamA = heroes, .waves = wavesOf(battleID)});
//   battle.tick();
//   for (const BattleEvent& event : battle.takeEvents()) std::visit(view, event);
//   for (const Fighter* fighter : battle.yOrder()) view.moveTo(*fighter, fighter->position);
//
// To pause, or while the player aims, don't tick. The same setup and the same inputs give the same
// fight, watched or not. See stars.h and report.h for its results.
class Battle {
 public:
  // Sets the first wave up. A battle that isn't watched keeps no events.
  explicit Battle(BattleSetup setup, bool isWatched = true);
  Battle(Battle&&) noexcept;
  ~Battle();

  // Does nothing after the end.
  void tick();
  std::vector<BattleEvent> takeEvents();

  // -- The player. All of this goes into the report; a replay ignores it.

  bool checkEnergySkill(const Fighter& fighter) const;  // it could be fired now
  // False when it can't be. An aimed skill is fired when the finger is lifted.
  bool fireEnergySkill(const Fighter& fighter, const Aim& aim = {});
  void setAutoA(bool on);
  void nextWave();
  void giveEnergy(const Fighter& fighter, double amount);  // a power drink, or the guide's gift

  // -- The state of the fight

  enum class Phase { Fighting, WaveCleared, Walking, Ended };
  Phase phase() const { return phase_; }
  bool isEnded() const { return phase_ == Phase::Ended; }
  std::optional<Outcome> outcome() const { return outcome_; }
  bool isTimeOut() const { return outcome_ == Outcome::TimedOut; }
  bool isWin() const;  // and somebody of side A still stands
  // The error in a table that has stopped the fight, which is then lost; else empty.
  const std::string& error() const { return error_; }

  const BattleSetup& setup() const { return setup_; }
  const std::vector<BattleInput>& inputs() const { return inputs_; }
  bool isReplay() const { return setup_.reportStar.has_value(); }
  bool autoA() const;
  int wave() const { return wave_; }  // from 1
  int waveCount() const { return static_cast<int>(setup_.waves.size()); }

  int ticks() const { return ticks_; }          // since the fight began
  int count() const;                            // since the wave began
  int frame() const;                            // the same without the time in the spotlight
  int timeCount() const { return timeCount_; }  // on the clock, which waits between waves
  int timeLeft() const { return std::max(setup_.rules.timeLimit - timeCount_, 0); }
  bool isEnergySkilling() const;  // the spotlight is on

  // A side in the order of its keys, with the fallen and the summoned; of side B, this wave.
  std::vector<const Fighter*> team(int teamType) const;
  // All on the field in the order in which they are drawn, if it is watched.
  std::vector<const Fighter*> yOrder() const;
  const Fighter* fighter(int id) const;                          // null for none
  const Fighter* getFighterByIndex(std::string_view key) const;  // "B|2"
  const Fighter* schoolSceneFighter() const { return school_; }
  const Fighter* getNearestTarget(const Fighter& fighter) const;
  // Of a challenge; null when nobody has the role.
  const Fighter* killTheft() const;
  const Fighter* protectedFighter() const;

  // A missile that can be seen: its skill's unitResource, played in a loop.
  struct Missile {
    int unit;  // the same in each tick
    const Fighter* fighter;
    int skillID;
    Spot position;
    double rotation;  // in degrees, clockwise; 0 unless its skill isRotate
    bool goesLeft;
  };
  std::vector<Missile> missiles() const;

  int dropAwardCount() const;
  int dropManaCount() const;
  double allFighterHurt() const { return allFighterHurt_; }

  // -- For modes with rules of their own. A report doesn't hold these, so it won't replay them.

  // Adds a fighter at the end of a side, with its passive skills active. It waits for its energy
  // skill like one that began the wave in that slot; with slot 0 it doesn't wait.
  const Fighter& join(FighterRecord record, int teamType, Spot at, bool faceLeft, int slot = 0);
  void place(const Fighter& fighter, Spot at);
  // At the level of the caster's energy skill, and for the rest of the wave.
  void addBuffs(const Fighter& target, const std::vector<int>& buffIDs, const Fighter& caster);
  void removeBuffByID(const Fighter& fighter, int buffID);
  void updateHp(const Fighter& fighter, double hp);  // with none left it falls
  void setMinHpValue(const Fighter& fighter, double share);
  // All living fighters regain some life and energy, as after a wave.
  void reMpHp();
  // It runs off to the right, and counts as fallen once it has left the field.
  void escape(const Fighter& fighter);
  // Ends the fight at once, without the cheering.
  void finish(Outcome outcome);

 private:
  Fighter& mutableFighter(const Fighter& fighter) const;
  bool take(BattleInput input);
  bool apply(const BattleInput& input);
  bool fire(Fighter& fighter, const Aim& aim);
  void replayInputs();
  void advance();
  void fightOneTick();
  void checkBuff();
  void setTotalHurt();

  // Waves (waves.cpp)
  void beginWave();
  void clearFormation();
  void initFormation();
  void setFormationPosition(int teamType, bool sort);
  void setFormation(Fighter& fighter, int slot, double offset);
  void setFormationDelay(Fighter& fighter, int slot);
  void updateFighters(bool isFirst);
  void takeCarriedLife(Fighter& fighter);
  void addModeBuffs(Fighter& fighter);
  void blessFromSchool();
  void checkEnds();
  bool checkEnd(int winner) const;
  bool hasBeenDecided();
  void timeOut();
  void winWave();
  void cheer(int teamType);
  void beginWalk();
  void clear();

  // Challenges (challenge.cpp)
  void setChallengeConfig();
  void processChallengePerFrame();
  void reinforce();

  BattleSetup setup_;
  std::unique_ptr<Field> field_;
  Phase phase_ = Phase::Fighting;
  std::optional<Outcome> outcome_;
  std::string error_;
  int wave_, ticks_ = 0, timeCount_ = 0;
  std::vector<BattleInput> inputs_;
  size_t replayed_ = 0;  // of the setup's inputs
  Fighter* school_ = nullptr;
  size_t joinedGroups_ = 0;
  double allFighterHurt_ = 0;
};

// Plays a fight to its end at once, unseen. Side A goes on to each next wave without waiting; it
// fires its energy skills if the rules say autoA, or as the setup's inputs say.
Battle simulateBattle(BattleSetup setup);

}  // namespace vyn
