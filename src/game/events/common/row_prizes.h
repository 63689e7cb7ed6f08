#pragma once

#include "game/activities/centre/event_model.h"
#include "game/ui/dialogs/claim_list.h"

namespace vyn {

// What the rows of an event's picture bring, each beside its row: what it is, how far the row is,
// and a button only once it can be taken. The cells of the list have the nodes
// "rewards", "waiting", "claim" and "done".
//
//   showRowPrizes(*this, jigsaw_, [this] { return rows(); });
void showRowPrizes(LayoutHost& host, EventModel& event, std::function<std::vector<Claim>()> rows,
                   float align = 0.5f, const std::string& list = "claims");

}  // namespace vyn
