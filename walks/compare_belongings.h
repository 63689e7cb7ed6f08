#pragma once

#include <string>
#include <vector>

#include "base/registered.h"
#include "base/vyn.h"

// What the player owns, as the client and as the server see it, in one form.
namespace vyn {

// Money, items, spirit equipment, heroes and pets are compared anyway. A feature that keeps
// something of its own on both sides adds it in a file of walks/features:
//
//   static const Registered<Belonging> tickets{
//       {"arena tickets", [] { return Value(model<Arena>().leftTime); },
//        [](const Value& player) { return player["arena_left"]; }}};
struct Belonging {
  const char* name;
  Value (*ofClient)();
  Value (*ofServer)(const Value& player);
};

Value belongingsOfClient();
Value belongingsOf(const Value& serversPlayer);
// A sentence for each. What one side lacks counts as 0.
std::vector<std::string> differencesBetween(const Value& client, const Value& server,
                                            const std::string& name = "");

}  // namespace vyn
