#include "engine/scene/render_target.h"

#include "engine/graphics/graphics.h"
#include "engine/scene/director.h"

namespace engine {

RenderTarget::RenderTarget(Size size) {
  // As fine as the screen shows it.
  Size pixels = size * director().pixelsPerUnit();
  setFrame(Frame::whole(make<Texture>(std::max(1, static_cast<int>(std::ceil(pixels.width))),
                                      std::max(1, static_cast<int>(std::ceil(pixels.height))))));
  setContentSize(size);
}

void RenderTarget::paint(Node& node) {
  Graphics* graphics = Graphics::current();
  if (!graphics) return;
  Canvas canvas(frame().size);
  Affine toPicture{frame().size.width / contentSize().width,   0, 0,
                   frame().size.height / contentSize().height, 0, 0};
  node.visit(canvas, toPicture, {});
  canvas.drawDeferred();
  graphics->drawInto(frame().texture->page(), std::move(canvas));
}

void RenderTarget::wipe() {
  if (Graphics* graphics = Graphics::current()) graphics->wipe(frame().texture->page());
}

}  // namespace engine
