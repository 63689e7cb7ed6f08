#include "base/tables/window.h"

namespace vyn {

WindowTable::WindowTable() {
  parseNamed("window", "win_name");
  for (const std::string& name : names()) children_[dependency(name)].push_back(name);
}

const std::vector<std::string>& WindowTable::childWindowNames(std::string_view name) const {
  static const std::vector<std::string> none;
  auto found = children_.find(name);
  return found == children_.end() ? none : found->second;
}

}  // namespace vyn
