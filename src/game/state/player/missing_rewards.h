#pragma once

#include "base/vyn.h"

namespace vyn {

// For the reply to a request that always brings something: when it doesn't say what, the login
// data is loaded again.
void reloadIfRewardsMissing(const Value& reply);

}  // namespace vyn
