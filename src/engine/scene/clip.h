#pragma once

#include "engine/scene/node.h"

namespace engine {

// Shows what stands below it only within its own rectangle, or only where another node, the
// stencil, is drawn. The stencil itself isn't seen; it stands in this node's coordinates.
class ClipNode : public Node {
 public:
  explicit ClipNode(Size area) { setContentSize(area); }
  explicit ClipNode(Ref<Node> stencil) { setStencil(std::move(stencil)); }

  void setStencil(Ref<Node> stencil);  // null: clips to the rectangle
  const Ref<Node>& stencil() const { return stencil_; }
  // Shows only what lies where the stencil isn't.
  void setInverted(bool inverted) { inverted_ = inverted; }
  // The stencil counts where it is more opaque than this, from 0 to 1.
  void setAlphaThreshold(float threshold) { threshold_ = threshold; }

  // The rectangle clips touches too; a stencil doesn't.
  bool reaches(Point world) const override;
  void onEnter() override;
  void onExit() override;
  void onCleanup() override;

 protected:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override;

 private:
  bool openClip(Canvas& canvas, const Affine& toScreen) const;

  Ref<Node> stencil_;
  bool inverted_ = false;
  float threshold_ = 0;
};

}  // namespace engine
