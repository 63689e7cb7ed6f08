#pragma once

#include "base/vyn.h"

namespace vyn {

// For the reply to a deed that always brings something. Where it doesn't say what, the next login
// does.
void loadUntoldGoods(const Value& reply);

}  // namespace vyn
