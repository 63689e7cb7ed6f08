#pragma once

#include "base/vyn.h"

namespace vyn {

// For requests that always bring rewards: if the reply lacks them, the login data is loaded again.
void reloadIfRewardsMissing(const Value& reply);

}  // namespace vyn
