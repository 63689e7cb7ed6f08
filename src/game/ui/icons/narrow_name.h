#pragma once

#include <string>

#include "engine/scene/label.h"

namespace vyn {

// Writes a hero's name below a face. Where the whole name would be too small to read, the first
// word is enough: "Bram" for "Bram Oakhollow".
void writeNarrowName(engine::Label& label, const std::string& name);

}  // namespace vyn
