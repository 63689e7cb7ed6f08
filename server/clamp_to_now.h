#pragma once

#include "server/world.h"

namespace server {

// For the moment from which something is counted, such as energy that comes back. It may lie in the
// future when the machine's clock was ahead and has been set right: nothing would come until then.
inline void clampToNow(Value& record, const char* field, int64_t now) {
  if (record[field].integer() > now) record.set(field, now);
}

}  // namespace server
