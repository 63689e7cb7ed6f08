#include "base/text/typing.h"

namespace vyn {

std::string typedSoFar(const Label& label, std::string_view text, std::string beginning) {
  const size_t gap = beginning.find_last_of(" \n");
  if (gap == beginning.npos) return beginning;
  const size_t wordEnd = text.find_first_of(" \n", beginning.size());
  const std::string_view withWord = text.substr(0, wordEnd);
  if (label.linesFor(withWord) > label.linesFor(beginning)) beginning[gap] = '\n';
  return beginning;
}

}  // namespace vyn
