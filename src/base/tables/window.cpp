#include "base/tables/window.h"
#include "engine/core/fence.h"

namespace vyn {

WindowTable::WindowTable() {
  parseNamed("window", "win_name");
  for (const std::string& name : names()) {
    children_[dependency(name)].push_back(name);
    if (!kind(name).empty() && !kinds_.has(kind(name))) {
      engine::reportError(name + ": unknown kind of window '" + kind(name) + "'");
    }
  }
}

}  // namespace vyn
