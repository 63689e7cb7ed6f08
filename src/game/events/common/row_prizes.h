#pragma once

#include "game/activities/centre/event_model.h"
#include "game/ui/dialogs/claim_list.h"

namespace vyn {

// The prizes for the rows of an event's picture, each beside its row: the prize, the row's
// progress, and a button once it can be claimed. The cells of the list have the nodes "rewards",
// "waiting", "claim" and "done".
//
//   showRowPrizes(*this, jigsaw_, [this] { return rows(); });
void showRowPrizes(LayoutHost& host, EventModel& event, std::function<std::vector<Claim>()> rows,
                   float align = 0.5f, const std::string& list = "claims");

}  // namespace vyn
