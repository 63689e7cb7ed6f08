#pragma once

#include "base/requests/done.h"
#include "game/battle/modes/battle_params.h"

namespace vyn {

class Fight;

// What a fight has earned. Whatever a result adds, at any of its steps, is credited to the player
// at once. The windows only show it:
//
//   fight.rewards.add(reply["items"]);
//
// Money is credited with every reply anyway, and is only shown here. Replays earn nothing.
class FightRewards {
 public:
  // Where the player sees it.
  enum Place {
    InWindow,  // in the end window
    Before,    // in "battle_award_items", before that opens
    InPopup,   // in a list, in front of it
  };

  explicit FightRewards(Fight& fight);

  // A reply's list of rewards, or a list of Items.
  void add(const Value& rewards, Place place = InWindow);
  // Adds what every reply to a result may hold: the heroes' and pets' new experience (exps,
  // pet_exps), their favour, and money (star_crystal, tutorCoin). whenRecorded() calls it.
  void addCommon(const Value& reply);
  // Sets params of "battle_win" that are only shown: mana, addExp, stageCost, ... A loss shows only
  // the `hint` and the `reason` of "battle_lose".
  void setWindowParams(const Value& params);
  // For a fight that the server has played and rewarded before it is shown.
  void begin(const BattleParams& replay);

  // -- For the windows

  Value params() const;  // what "battle_win" shows of it
  // What hasn't been shown yet. The caller shows it.
  Value take(Place place);
  // Shows all that is left.
  void showRest(Done done = {});

 private:
  void raiseHeroes(const Value& exps);
  void raisePets(const Value& exps);

  Fight& fight_;
  Tie player_;      // another player who has logged in since gets nothing
  int expMulti_;    // the player's, whose level the win may raise
  Value lists_[3];  // by Place
  Value told_, expBefore_, risen_;
};

// Raises the player's heroes to the favour that a record has by hero id. Returns a record with true
// for each who rose.
Value raiseFavor(const Value& degrees);

}  // namespace vyn
