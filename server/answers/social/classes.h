#pragma once

#include "server/world.h"

// The player's teacher and student, as other features meet them.
namespace server {

constexpr int partnersStayFriends = 75'107;

bool isClassPartner(const Value& player, const Value& id);
// For a gift; nothing happens when it went to somebody else.
void gainIntimacy(Value& player, const Value& id);
Value classBaseInfo(const Value& player, int64_t now);
// The player's experience for a stage, with what a teacher adds to it.
int studentsExp(const Value& player, int base, int multiplier);

}  // namespace server
