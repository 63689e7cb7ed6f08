#pragma once

#include "game/campus/event_centre/centre_rules.h"
#include "server/belongings.h"

// What the answers of the event centre share.
namespace server {

// Completes the upgrades, products and studies whose time is up. Heroes change with that, so it
// happens only when the client logs in or asks about the centre, and can be sent the changes.
void settleCentre(Value& player, int64_t now);
int centreLevel(const Value& player, int building);

void payCentre(Value& player, const vyn::CentreAmounts& cost);
void earnCentre(Value& player, const vyn::CentreAmounts& amounts);

}  // namespace server
