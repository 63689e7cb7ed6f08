#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace vyn {

// Cuts a text at a mark, but not inside quotes or brackets. Blanks around the pieces go, and so do
// empty pieces.
std::vector<std::string> splitUnquoted(std::string_view text, char mark);

// A line of the files of one name below content/tables, neither empty nor a comment.
struct NoteLine {
  std::string folder;  // "shops/golden_hand"
  std::string text;
};
std::vector<NoteLine> linesBesideTables(std::string_view fileName);

}  // namespace vyn
