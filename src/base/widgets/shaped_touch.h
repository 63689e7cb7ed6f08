#pragma once

#include "engine/widgets/button.h"

namespace vyn {

// Lets a button take only the touches that fall on what its picture shows, such as one country of
// a map. Between its clear pixels the touch goes on to what lies below.
void hitTestByPicture(engine::Button& button, std::string_view picture);

}  // namespace vyn
