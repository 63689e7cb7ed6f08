#pragma once

#include "game/campus/dormitory/room_view/room_view.h"

// What is seen of a villa's expansion.
namespace vyn {

// Shows the ground beside the room on which it can grow, with a sign that can be tapped.
Node& addExpansionSign(RoomView& room, const HouseRecord& house);
// Four workers come in and get to work.
void playExpandEffect(RoomView& room, std::function<void()> ended);

}  // namespace vyn
