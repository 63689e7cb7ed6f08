#pragma once

#include "base/vyn.h"

namespace vyn {

class LayoutHost;

// Shows a stop of the road, from 1, as far as the player knows it. A tap shows what was met there.
void showStop(LayoutHost& host, int point);

}  // namespace vyn
