#pragma once

#include <string_view>

namespace engine {

// Whether labels can show every letter of a text. One that no font has is drawn as an empty box,
// and of blanks and joiners alone nobody sees anything.
bool isLegible(std::string_view text);

}  // namespace engine
