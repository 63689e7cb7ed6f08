#include "base/text/progress.h"

#include <algorithm>

#include "base/text/format.h"

namespace vyn {

std::string progressText(int64_t reached, int64_t goal) {
  return format("%'d/%'d", std::min(reached, goal), goal);
}

}  // namespace vyn
