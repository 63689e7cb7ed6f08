#include "engine/graphics/line_break.h"

namespace engine {
namespace {

constexpr std::u32string_view neverFirst =
    U"!%),.:;?]}¢°·’”‰′″℃…—～、。々〉》」』】〕〗〞ぁぃぅぇぉっゃゅょァィゥェォッャュョー"
    U"！％），．：；？］｝｡｣､";
constexpr std::u32string_view neverLast = U"$([{£¥‘“〈《「『【〔〖〝（［｛￡￥｢";

bool isBlank(char32_t letter) { return letter == U' ' || letter == U'\t' || letter == U'\u3000'; }

// Letters that are written without blanks between words.
bool standsAlone(char32_t letter) {
  return (letter >= 0x2E80 && letter < 0xA4D0) || (letter >= 0xF900 && letter < 0xFB00) ||
         (letter >= 0xFE30 && letter < 0xFE50) || (letter >= 0xFF00 && letter < 0xFFF0) ||
         (letter >= 0x20000 && letter < 0x40000);
}

bool mayBreakBetween(char32_t left, char32_t right) {
  if (isBlank(right)) return false;  // blanks stay with the line that they end
  if (isBlank(left)) return true;
  if (neverLast.find(left) != neverLast.npos || neverFirst.find(right) != neverFirst.npos) {
    return false;
  }
  return standsAlone(left) || standsAlone(right);
}

}  // namespace

std::vector<TextLine> breakLines(std::u32string_view letters, std::span<const float> widths,
                                 float limit) {
  std::vector<TextLine> lines;
  if (letters.empty()) return lines;
  TextLine line;
  TextLine upToBreak;  // the same line, ended at the last place where it may end
  size_t afterBreak = 0;
  float width = 0;  // with the blanks at the end
  auto begin = [&](size_t first) {
    line = upToBreak = {first, first, 0};
    afterBreak = first;
    width = 0;
  };
  for (size_t i = 0; i < letters.size(); ++i) {
    if (letters[i] == U'\n') {
      lines.push_back(line);
      begin(i + 1);
      continue;
    }
    if (limit > 0 && i > line.first && mayBreakBetween(letters[i - 1], letters[i])) {
      upToBreak = line;
      afterBreak = i;
    }
    if (limit > 0 && !isBlank(letters[i]) && width + widths[i] > limit && i > line.first) {
      bool atBreak = afterBreak > line.first;
      lines.push_back(atBreak ? upToBreak : line);
      begin(atBreak ? afterBreak : i);
      i = line.first;  // what was carried over is measured again
    }
    width += widths[i];
    if (!isBlank(letters[i])) line = {line.first, i + 1, width};
  }
  lines.push_back(line);
  return lines;
}

}  // namespace engine
