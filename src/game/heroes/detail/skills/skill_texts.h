#pragma once

#include <string>
#include <vector>

namespace vyn {

// A skill's numbers in words, a line for each.
std::vector<std::string> skillLinesAt(int skillID, int level);
std::vector<std::string> skillGainLines(int skillID);  // what one more level adds

// "ATK +%d%" with 2.5 reads "ATK +2.5%".
std::string fillSkillText(std::string text, double value);

}  // namespace vyn
