#pragma once

#include <string>
#include <string_view>

#include "base/vyn.h"
#include "engine/scene/label.h"

namespace vyn {

// What a label shows of a text that appears letter by letter. A word that won't fit into its line
// begins on the next one, instead of jumping there half written.
std::string typedSoFar(const Label& label, std::string_view text, std::string beginning);

}  // namespace vyn
