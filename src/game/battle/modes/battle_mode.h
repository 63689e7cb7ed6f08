#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/registered.h"
#include "game/battle/modes/fight.h"

// How features plug into the battle, which knows none of them. Differences that need no code are in
// the tables of battle_traits.h and results/end_traits.h; the rules of each mode's fights, which
// the server uses too, are in BattleRules::of().
namespace vyn {

// The window that follows a battle. When it sends BATTLE_END_BACK_TO_MAIN it is closed, and the
// scene is left.
struct EndWindow {
  std::string name;
  Value params;
  // In place of leaving the scene: a match goes on to its next round here.
  std::function<void(Fight& fight)> onLeave = {};
  bool hasNext = false;  // what the match has brought is shown after its last round
};

// What a mode does before and after its fights. It is registered in the mode's own .cpp:
//
//   static const Registered<BattleMode> march{{
//       .types = {CampaignType::MARCH},
//       .setUp = [](Fight& fight, BattleSetup&) { fight.medicineNum = model<March>().drinks(); },
//       .result = marchResult,
//       .leavesEarly = true}};
//
// A type without a row uses the row without types, which is the campaign's.
struct BattleMode {
  std::vector<int> types;  // of CampaignType

  // -- Before
  // Adds to what the params have given: buffs, the school's blessing, power drinks. It is called
  // for each round, also of a hidden fight (isHidden). What it changes in the setup of a replay is
  // dropped, since a report is complete.
  std::function<void(Fight& fight, BattleSetup& setup)> setUp = {};
  // The names of its grounds, by wave. Without it, those of the battle table.
  std::function<std::vector<std::string>(const BattleParams& params)> maps = {};

  // -- After
  // Reports the fight and leads to its end window. `exited`: the player left in the middle of it.
  // Without it, arenaResult() is used, which sends nothing. See results/send_result.h.
  std::function<void(Fight& fight, bool exited)> result = {};
  // On exit the scene closes at once, even if the result is still waiting for a reply.
  bool leavesEarly = false;
  // `result` is called for replays too, and then sends nothing.
  bool endsReplays = false;
  // Like `result`, for each round of a hidden fight. It ends in nextRound(), reportCreated(), an
  // end window or leave().
  std::function<void(Fight& fight)> hiddenResult = {};
  // The params for the window to which the player returns after a hidden fight.
  std::function<Value(const BattleParams& replay)> returnStatus = {};
};
const BattleMode& battleModeOf(int campaignType);

// Something that happens in the middle of a watched fight, whatever its mode: a guide's step, a
// story, a rule of one battle. The scene makes those that fit when it opens:
//
//   static const Registered<BattleScriptRow> ambush{{[](Fight& fight) -> Ref<BattleScript> {
//     return fight.battleID() == ambushBattle ? make<Ambush>(fight) : nullptr;
//   }}};
class BattleScript : public Object {
 public:
  virtual void waveBegan() {}
  virtual void ticked() {}  // it may pauseBattle(), and startBattle() later
  virtual void autoTapped() {}
  virtual void avatarTapped() {}  // of a hero whose skill was ready
};
struct BattleScriptRow {
  std::function<Ref<BattleScript>(Fight& fight)> make;
  int order = 0;
};

// What the mission table says about an awakening mission. Registered by the feature that owns it.
struct AwakeMissionSource {
  std::function<double(int missionID)> challengeNums;
  std::function<int(int missionID)> sufMissionID;
};

}  // namespace vyn
