#include "engine/scene/clip.h"

#include "engine/graphics/canvas.h"
#include "engine/scene/layout_kind.h"

namespace engine {

void ClipNode::setStencil(Ref<Node> stencil) {
  if (stencil_ && stencil_->isRunning()) stencil_->onExit();
  stencil_ = std::move(stencil);
  if (stencil_ && isRunning()) stencil_->onEnter();
}

bool ClipNode::reaches(Point world) const {
  return stencil_ ||
         Rect{0, 0, contentSize().width, contentSize().height}.contains(fromWorld(world));
}

void ClipNode::onEnter() {
  Node::onEnter();
  if (stencil_) stencil_->onEnter();
}

void ClipNode::onExit() {
  Node::onExit();
  if (stencil_) stencil_->onExit();
}

void ClipNode::onCleanup() {
  Node::onCleanup();
  if (stencil_) stencil_->onCleanup();
}

bool ClipNode::openClip(Canvas& canvas, const Affine& toScreen) const {
  Rect area{0, 0, contentSize().width, contentSize().height};
  bool upright = std::abs(toScreen.b) + std::abs(toScreen.c) < 0.0001f;
  if (!stencil_ && !inverted_ && upright) return canvas.pushClip(toScreen(area));
  canvas.beginMask(threshold_);
  if (stencil_) {
    stencil_->visit(canvas, toScreen, {});
  } else {
    canvas.picture({}, {}, toScreen, area, {});
  }
  return canvas.endMask(inverted_);
}

void ClipNode::drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) {
  if (openClip(canvas, toScreen)) Node::drawAll(canvas, toScreen, inherited);
  canvas.popClip();
}

static const LayoutKind clipKind("clip", [] { return make<ClipNode>(Size()); });

}  // namespace engine
