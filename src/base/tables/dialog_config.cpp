#include "base/tables/dialog_config.h"

#include "engine/core/random.h"

namespace vyn {

std::optional<DialogConfigTable::Line> DialogConfigTable::dialogClick(
    std::string_view window) const {
  const std::vector<std::string>& lines = lines_(window);
  if (lines.empty()) return std::nullopt;
  const int chosen = engine::dice().whole(1, static_cast<int>(lines.size()));
  return Line{nth(lines, chosen), nth(sounds_(window), chosen), nth(seconds_(window), chosen)};
}

}  // namespace vyn
