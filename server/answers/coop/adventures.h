#pragma once

#include "server/world.h"

// An adventure begins after every few stages that the player wins in the campaign. It is one of the
// kinds that aren't under way. The player's "adventures" has their info records by kind. A kind
// says what it is about:
//
//   static const Registered<AdventureKind> stray{{.kind = ILLUSION, .subject = [](World&, int64_t)
//   {...}}};
//
// For walks and tests there are
//
//   given adventure KIND [SECONDS]     it is under way, and the first to end
//   prepare adventure_occurs KIND      it begins now, and the client is notified
//   given no_adventures
namespace server {

struct AdventureKind {
  int kind;  // its row in the adventure table
  // {special_data, extra_data}, varied by `turn`; nothing when the player can't meet it now.
  Value (*subject)(World& world, int64_t turn);
  // The details that the player gets on opening it.
  Value (*detail)(World& world, const Value& info) = nullptr;
};

// {table_id, special_data, extra_data, end_time}. Refuses for a kind that isn't under way.
Value activeAdventure(const World& world, int kind, int64_t grace = 0);
// The client is notified some seconds later, once it has shown what ended the adventure.
void finishAdventure(World& world, int kind, int seconds = 2);

}  // namespace server
