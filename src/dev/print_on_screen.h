#pragma once

#include <string>
#include <vector>

namespace vyn {

// Shows the lines over the running scene for five seconds, the first one lowest, and writes them to
// res/battle_report/log.txt in the writable folder.
void printOnScreen(const std::vector<std::string>& lines);

}  // namespace vyn
