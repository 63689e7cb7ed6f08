#pragma once

#include "base/requests/ask.h"
#include "game/ui/rewards/reward.h"

// What a fight has brought. A list of items holds Items, one for each piece, or entries as replies
// have them, {item_id, item_num}, or both.
namespace vyn {

class Fight;

// Rewards that a reply brings with a fight, as handleRewards() takes them. They are the player's at
// once, and are shown as soon as the end window has opened, unless the caller shows them.
void gain(Fight& fight, const Value& awards, Show show = Show::AtOnce);

// Each kind once, by rising id.
std::vector<Reward> countItems(const Value& items);
void addToBackpack(const Value& items);

// A reply's `awards` as finishBattle takes them: {items, mana}. An entry with the table_id -1 is
// gold, and the last one counts.
Value splitAwards(const Value& awards);

// Gives the player what the params of "battle_win" tell, unless they say `isCredited`, as they do
// afterwards: items, spirit equipment, the heroes' experience and, `withMana`, the gold. It notes
// in `expBefore` how the heroes stood: {level, exp} by hero id.
void creditWin(Value& params, bool withMana);

// Raises own heroes to the degrees of a record by hero id, and marks those who rose in `risen`.
void raiseFavor(const Value& degrees, Value& risen);

// The player's experience for a stage, and the part of it that is owed to a mentor.
struct StudentExp {
  int64_t exp = 0, bonus = 0;
};
StudentExp getStudentExp(int base, int multiplier);
// Registered by who knows the player's mentor: the factor that the two have reached, 1 for none.
struct MentorRatio {
  double (*ratio)();
};

}  // namespace vyn
