#include "base/tables/window.h"

namespace vyn {

WindowTable::WindowTable() {
  parseNamed("window", "win_name");
  for (const std::string& name : names()) children_[dependency(name)].push_back(name);
}

}  // namespace vyn
