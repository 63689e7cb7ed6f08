#pragma once

#include <fstream>
#include <set>
#include <string>

#include "engine/files/paths.h"

namespace vyn {

// Reads a list in tests/walks of what the tests over all walks let pass.
inline std::set<std::string> readAllowlist(const std::string& file) {
  std::ifstream text(std::string(engine::contentFolder()) + "/../tests/walks/" + file);
  std::set<std::string> lines;
  for (std::string line; std::getline(text, line);) {
    if (!line.empty() && line[0] != '#') lines.insert(line);
  }
  return lines;
}

}  // namespace vyn
