#include "engine/core/singleton.h"

#include <utility>
#include <vector>

namespace engine {
namespace {
std::vector<std::function<void()>> undos;
}

void atEndOfRun(std::function<void()> undo) { undos.push_back(std::move(undo)); }

void endRun() {
  while (!undos.empty()) {
    auto undo = std::move(undos.back());
    undos.pop_back();
    undo();
  }
}

}  // namespace engine
