#pragma once

#include "server/world.h"

namespace server {

// The red marks of one part of the game (FunctionID), as the client's Redmark keeps them. They are
// sent with the login, and then with each reply in which they have changed:
//
//   static const Registered<RedMarks> marks{{FunctionID::MISSION, [](const Value& player) {...}}};
struct RedMarks {
  int function;
  std::vector<int> (*of)(const Value& player);
};

}  // namespace server
