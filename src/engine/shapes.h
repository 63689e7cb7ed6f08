#pragma once

#include "engine/canvas.h"
#include "engine/node.h"

namespace engine {

// A rectangle of one colour. Its opacity is the colour's.
class ColorLayer : public Node {
 public:
  ColorLayer(Color color, Size size);

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;
};

}  // namespace engine
