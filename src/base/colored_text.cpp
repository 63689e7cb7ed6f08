#include "base/colored_text.h"

#include "base/colors.h"
#include "base/text.h"

namespace vyn {

void showColoredText(engine::Label& label, std::string_view text) {
  struct Run {
    size_t first, count;
    Color color;
  };
  std::string shown;
  std::vector<Run> runs;
  size_t letters = 0;
  auto add = [&](std::string_view piece) {
    // "#ffcc00#won"
    const size_t end = piece.find('#', 1);
    const bool isColored = piece.starts_with('#') && end != piece.npos;
    const auto color = isColored ? hex2color4b(piece.substr(1, end - 1)) : std::nullopt;
    if (color) piece.remove_prefix(end + 1);
    const auto count = static_cast<size_t>(utf8len(piece));
    if (color) runs.push_back({letters, count, *color});
    shown += piece;
    letters += count;
  };
  while (!text.empty()) {
    const size_t end = std::min(text.find_first_of("{}"), text.size());
    add(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  label.setText(shown);
  for (const Run& run : runs) label.setLetterColor(run.first, run.count, run.color);
}

}  // namespace vyn
