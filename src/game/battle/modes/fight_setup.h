#pragma once

#include "game/battle/modes/fight.h"

namespace vyn {

// What the rules are given for the fight's round, from its params, its traits and its mode. Nothing
// for a replay whose report is too damaged.
std::optional<BattleSetup> setupOf(Fight& fight);

// A report as a record, from itself, its text or a record with that as its `content`.
Value decodedReport(const Value& report);

}  // namespace vyn
