#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace engine {

// One line of a text: the letters from `first` up to `end`, without the blanks it ends with.
struct TextLine {
  size_t first = 0, end = 0;
  float width = 0;
};

// Cuts a text into lines no wider than the limit; `widths` has one number for each letter. A line
// ends at a blank, or beside a Chinese or Japanese letter unless that would part a letter from its
// punctuation. A word that is wider than a whole line is cut where the line is full. "\n" always
// ends a line. A limit of 0 leaves the lines as long as they are.
std::vector<TextLine> breakLines(std::u32string_view letters, std::span<const float> widths,
                                 float limit);

}  // namespace engine
