#pragma once

#include "engine/scene/sprite.h"

namespace engine {

// A picture that starts clear and keeps what is drawn into it: scratch cards, trails, wipes. When
// the system takes the memory of the graphics card away it is clear again.
class RenderTarget : public Sprite {
 public:
  explicit RenderTarget(Size size);

  // Adds a node and all below it, as it is now. Its position counts from the bottom left of the
  // picture. With Blend::Erase a sprite or drawing takes away what lies under it.
  void paint(Node& node);
  void wipe();
};

}  // namespace engine
