#pragma once

#include <functional>
#include <string>

#include "base/vyn.h"

namespace vyn {

// Brings to the device what the game is about to show and doesn't have yet. Whoever can fetch files
// registers here; until then nothing is ever missing, and `ready` is called at once.
class Preload {
 public:
  using Ready = std::function<void()>;
  virtual ~Preload() = default;
  virtual void window(const std::string& name, Ready ready) = 0;
  // The node is told the percentage as long as it lives.
  virtual void model(Node& node, int modelID, Ready ready) = 0;
};
void setPreload(std::unique_ptr<Preload> preload);

void preloadWindowsByName(const std::string& name, Preload::Ready ready);
void preloadCharacterModelWithPath(Node& node, int modelID, Preload::Ready ready);

}  // namespace vyn
