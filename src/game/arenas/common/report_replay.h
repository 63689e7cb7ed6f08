#pragma once

#include <optional>

#include "game/battle/modes/battle_params.h"
#include "game/ui/window.h"

// Fights that the server has kept. A `report` is a list whose first entry has the fight's text as
// its `content`, or such an entry alone.
namespace vyn {

struct ReplayOptions {
  std::string window = "arena_record";  // the last one that comes back after the replay
  Value status = {};                    // and what it comes back with
  BattleParams params = {};             // added to those of an arena fight, or replacing them
};

// Nothing for a report that is missing or damaged. Its star and `location` are those of side A,
// unless `params` has others.
std::optional<BattleParams> recordReplayParams(const Value& report,
                                               const BattleParams& params = {});
// The stars of a fight as the record's owner sees them; `star` is the attacker's.
int starOfRecord(int star, bool isDefense);
// Shows the fight again, or only its figures. Tells the player when it can't. With `isDefense`, the
// record's owner stood on side B: that team counts as the player's, and wins when the attackers
// lose.
void replayRecord(const Value& report, bool isDataOnly, bool isDefense,
                  const ReplayOptions& options = {});
void toastOutOfDate();

// The reports that a window has fetched, by the ids of their records.
struct ReportCache {
  using Use = std::function<void(const Value& report)>;

  // Asks unless the report is there already. `use` gets the reply's `report`, which may be missing.
  void fetch(BaseWindow& owner, const Value& id, int mid, const Value& request, Use use);
  // The same where a model does the asking.
  void fetch(BaseWindow& owner, const Value& id, const std::function<void(Done)>& ask, Use use);

  Value reports;
};

}  // namespace vyn
