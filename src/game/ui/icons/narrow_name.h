#pragma once

#include <string>

#include "engine/scene/label.h"

namespace vyn {

class Hero;
class LayoutHost;

// One word of a hero's name, which nobody else has: "Bram" for "Bram Oakhollow", "Marrow" for "Old
// Marrow", and "Undimmed" for "Ash the Undimmed".
std::string shortNameOf(const std::string& name);

// Writes a hero's name below a face, and only the short one where the whole would be too small to
// read.
void writeNarrowName(engine::Label& label, const std::string& name);

// The same on "name_text", with the steps of the hero's rank behind it: "Bram +1". The plate
// "name_bg" holds both.
void writeNameAndGrade(LayoutHost& cell, const Hero& hero);

}  // namespace vyn
