#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

// Puts a hero into this node, where the opponents would be. A tap makes her cheer once.
void addGreeter(LayoutHost& host, std::string_view place);

}  // namespace vyn
