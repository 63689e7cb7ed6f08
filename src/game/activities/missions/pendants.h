#pragma once

#include "engine/core/value.h"

namespace vyn {
using engine::Value;

// The Sealed Pendants: the energy that missions have brought and seals haven't used yet. The server
// uses this, too.
int64_t sealEnergy(const Value& details);
constexpr int sealPrice = 10;
bool canOpenSeal(const Value& details);

}  // namespace vyn
