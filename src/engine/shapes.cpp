#include "engine/shapes.h"

#include "engine/layout_kind.h"

namespace engine {

ColorLayer::ColorLayer(Color color, Size size) {
  setColor(color);
  setOpacity(color.a);
  setContentSize(size);
}

void ColorLayer::draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) {
  canvas.picture({}, {}, toScreen, {0, 0, contentSize().width, contentSize().height}, shade.color);
}

static const LayoutKind colorKind("color", [] { return make<ColorLayer>(Color(), Size()); });

}  // namespace engine
