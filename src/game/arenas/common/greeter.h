#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

// Puts the hero who stands where the opponents would into this node. A tap makes her cheer once.
void addGreeter(LayoutHost& host, std::string_view place);

}  // namespace vyn
