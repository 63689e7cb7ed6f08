#pragma once

#include "engine/core/value.h"

namespace vyn {
using engine::Value;

// The Sealed Pendants: what the missions have brought and no seal has used up. The server goes by
// it too.
int64_t sealEnergy(const Value& details);
constexpr int sealPrice = 10;
bool canOpenSeal(const Value& details);

}  // namespace vyn
