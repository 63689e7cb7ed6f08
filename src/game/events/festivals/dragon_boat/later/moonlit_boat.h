#pragma once

#include "game/events/festivals/dragon_boat/common/boat_view.h"

namespace vyn {

class DragonBoat2017;

// The chosen boat with the saved crew, bottom-centred in place of what the container showed.
Ref<BoatView> addMoonlitBoat(Node& container, const DragonBoat2017& boats);

}  // namespace vyn
