#pragma once

namespace vyn {

// What a mode's fights are like, apart from their rules (BattleRules::of). Each CampaignType that
// isn't like the campaign has a row in the table `battle_traits`.
struct BattleTraits {
  // Which parts of their healthStatus a side's heroes start with.
  enum class Carry {
    Nothing,
    Marked,          // life, energy and rebirth, if its `health` is 1
    Any,             // the same, whatever `health` is
    LifeOnly,        // if marked; the fallen may rise again
    MarkedOrEnergy,  // like Marked; an unmarked one still brings its energy
  };
  Carry carryA = Carry::Nothing, carryB = Carry::Nothing;
  Carry hiddenCarryA = Carry::Nothing, hiddenCarryB = Carry::Nothing;  // in a hidden fight
  bool takesCurrentGroup = false;  // it may begin at a later wave, unless it is `pvp`
  bool repeatsFirstWave = false;
  bool takesBuffs = false;   // xixueBuff and add_buff_ids
  bool takesSchool = false;  // sceneFighter
  bool takesAssist = true;   // isAssist, assistID and isPartnerdrop
  bool hasMedicine = false;  // the power drinks are shown

  bool forcesAuto = false;  // and the player's choice isn't kept
  enum class Pause { Always, InReplays, Never };
  Pause pausable = Pause::Always;
  enum class PauseButton {
    Always,
    InReplays,
    LateInReplays,  // after half a minute, unless the player chose to watch
    IfWatched,
    Never
  };
  PauseButton pauseButton = PauseButton::Always;
  bool hidesSpeed = false;
  enum class TopCounter { Waves, Nothing, Score };
  TopCounter topCounter = TopCounter::Waves;
};
const BattleTraits& traitsOf(int campaignType);

}  // namespace vyn
