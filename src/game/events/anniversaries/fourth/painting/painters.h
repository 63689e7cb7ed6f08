#pragma once

#include "base/requests/ask.h"

// The drawings of other players: lists of painters, visits and votes. A painter's entry has
// `player_id`, `player_info`, `vote_num`, and `not_show` when the drawing is hidden.
namespace vyn {

void openPainterRanks(Object& asker);
void openSomePainters(Object& asker, const Value& reply);

}  // namespace vyn
