#pragma once

#include <string_view>

namespace engine {

// Whether labels can show every letter of a text. One that no font has is drawn as an empty box,
// and a text of blanks and joiners alone can't be seen.
bool isLegible(std::string_view text);

}  // namespace engine
