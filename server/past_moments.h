#pragma once

#include "server/world.h"

namespace server {

// For a moment since which something comes back or waits, such as energy or the next free summon.
// Where the machine's clock was ahead then and has been set right, it would stand still for as
// long.
inline void keepInPast(Value& record, const char* field, int64_t now) {
  if (record[field].integer() > now) record.set(field, now);
}

}  // namespace server
