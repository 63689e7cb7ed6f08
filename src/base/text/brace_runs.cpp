#include "base/text/brace_runs.h"

#include "base/console.h"

namespace vyn {

std::vector<BraceRun> braceRuns(std::string_view text, const std::vector<std::string>& values) {
  std::vector<BraceRun> runs;
  for (size_t next = 0;; ++next) {
    const size_t open = text.find('{'), close = text.find('}');
    if (open == text.npos && close == text.npos) {
      runs.push_back({std::string(text)});
      return runs;
    }
    if (open == text.npos || close == text.npos || close < open) {
      console(open != text.npos && close != text.npos ? "wrong data." : "Wrong data.");
      return runs;
    }
    if (next == values.size()) return runs;
    runs.push_back({std::string(text.substr(0, open))});
    runs.push_back({values[next], next + 1});
    text.remove_prefix(close + 1);
  }
}

}  // namespace vyn
