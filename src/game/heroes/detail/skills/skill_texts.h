#pragma once

#include <string>
#include <vector>

namespace vyn {

class Unit;

// What a skill is, and in a line below what it does at a level.
std::string skillText(int skillID, int level);
std::string skillText(const Unit& unit, int slot);  // as it is now, or will be when it opens

// Its numbers in words, a line for each.
std::vector<std::string> skillLinesAt(int skillID, int level);
std::vector<std::string> skillGainLines(int skillID);  // what one more level adds

// "ATK +%d%" with 2.5 reads "ATK +2.5%".
std::string fillSkillText(std::string text, double value);

}  // namespace vyn
