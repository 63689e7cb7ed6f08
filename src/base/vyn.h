#pragma once

#include "engine/scene/director.h"

// The game's namespace. Its code speaks of nodes, values and timers without further ado.
namespace vyn {
using namespace engine;
using engine::clock;  // not the C library's
}  // namespace vyn
