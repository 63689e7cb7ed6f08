#pragma once

#include <functional>
#include <string_view>

// The way out when a scene can't be made or started. Broken files are the usual cause, and an
// update may have brought them, so the player is offered to begin again without what updates
// brought.
namespace vyn {

void offerRescue();
// Runs a step without which the player would be stuck, and offers the rescue when it throws.
void doOrRescue(std::string_view what, const std::function<void()>& step);

}  // namespace vyn
