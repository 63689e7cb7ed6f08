#pragma once

#include <string>

namespace vyn {

// How a mode's fights end. Each CampaignType that isn't like the campaign has a row in the table
// `battle_end`; what needs code is in its BattleMode.
struct EndTraits {
  // -- The window of a win
  enum class Style { Stars, Win, BattleFinish, ChallengeFinish };
  Style style = Style::Stars;
  bool isAlwaysWon = false;  // it opens without a star too
  bool hidesEffects = false;
  bool hidesWinData = false;
  bool hidesStageExp = false;  // the player gains none for the stage's energy

  // -- That of a loss, and both
  bool hidesTimeOut = false;  // it never says that the time was up
  bool hidesLoseData = false;
  bool hasEqualHeroes = false;  // training doesn't count here, so the advice is for other fights
  bool hidesReplay = false;
  bool watchesRegionReplay = false;  // its replay button sends BATTLE_END_WATCH_REGION_REPLAY

  // -- The table of the damage
  bool ranksOwnSide = false;  // alone, and the best first
  bool hidesSaveTeam = false;
  int enemyColor = 0;  // in place of their own

  // -- The loading window
  bool isFoughtHidden = false;
  bool hasOwnMusic = false;    // that of its battle's row
  std::string returnsTo = {};  // the window that comes back afterwards
};
const EndTraits& endTraitsOf(int campaignType);

}  // namespace vyn
