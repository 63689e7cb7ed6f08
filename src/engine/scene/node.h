#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/channel.h"
#include "engine/core/geometry.h"
#include "engine/core/time.h"

namespace engine {

class Action;
class Canvas;
class TouchArea;
struct Actor;
struct Material;

// What a node passes on to those below it while the tree is drawn.
struct Shade {
  Color color;            // colour and opacity that cascade
  uint16_t material = 0;  // as the canvas numbers them
};

// One thing on the screen, and the parent of others. A node stands with its anchor point on its
// position in the parent; its own coordinates begin at its bottom left corner.
//
// A parent keeps its children alive. A child that is taken away can live on in a Ref and come back
// later, to this parent or another.
class Node : public Object {
 public:
  Node();

  // The tree. A child that stands elsewhere moves here. Children are drawn by rising z, and in
  // the order of their arrival where z is the same; those below 0 are drawn before this node.
  virtual void addChild(Ref<Node> child, int z = 0, int tag = 0);
  template <class T>
  T& add(Ref<T> child, int z = 0) {
    T& added = *child;
    addChild(std::move(child), z);
    return added;
  }
  // With clean-up, the actions, timers and listeners of the whole subtree end.
  void removeChild(Node& child, bool cleanup = true);
  void removeFromParent(bool cleanup = true);
  void removeAllChildren(bool cleanup = true);
  Ref<Node> parent() const { return Ref<Node>(parent_); }
  const std::vector<Ref<Node>>& children() const;  // back to front
  Ref<Node> childByName(std::string_view name) const;
  Ref<Node> childByTag(int tag) const;
  // The first node of that name anywhere below, parents before their children.
  Ref<Node> find(std::string_view name) const;
  bool isRunning() const { return running_; }  // part of the running scene

  const std::string& name() const { return name_; }
  void setName(std::string name) { name_ = std::move(name); }
  int tag() const { return tag_; }
  void setTag(int tag) { tag_ = tag; }
  int z() const { return z_; }
  void setZ(int z);
  // Above 0 the node is drawn after the whole tree, whatever stands over it; more is higher.
  int globalZ() const { return globalZ_; }
  void setGlobalZ(int z) { globalZ_ = z; }

  // Place and shape.
  Point position() const { return position_; }
  void setPosition(Point position) { change(position_, position); }
  void setPosition(float x, float y) { setPosition({x, y}); }
  Point anchor() const { return anchor_; }  // 0,0 bottom left to 1,1 top right
  void setAnchor(Point anchor) { change(anchor_, anchor); }
  void setAnchor(float x, float y) { setAnchor({x, y}); }
  Size contentSize() const { return contentSize_; }
  virtual void setContentSize(Size size) { change(contentSize_, size); }
  float scaleX() const { return scale_.x; }
  float scaleY() const { return scale_.y; }
  void setScale(float scale) { setScale(scale, scale); }
  void setScale(float x, float y) { change(scale_, {x, y}); }
  void setScaleX(float x) { setScale(x, scale_.y); }
  void setScaleY(float y) { setScale(scale_.x, y); }
  float rotation() const { return rotation_; }  // degrees, clockwise
  void setRotation(float degrees);
  Point skew() const { return skew_; }  // degrees
  void setSkew(Point degrees) { change(skew_, degrees); }

  // Look. Colour multiplies; opacity runs from 0 to 255.
  bool visible() const { return visible_; }
  void setVisible(bool visible) { visible_ = visible; }
  uint8_t opacity() const { return color_.a; }
  virtual void setOpacity(uint8_t opacity) { color_.a = opacity; }
  Color color() const { return color_; }
  virtual void setColor(Color color);  // red, green and blue; the opacity stays
  // Whether the children take part in this node's opacity and colour.
  void setCascadeOpacity(bool cascade) { cascadeOpacity_ = cascade; }
  void setCascadeColor(bool cascade) { cascadeColor_ = cascade; }
  void cascadeOpacityBelow();  // switches it on for this node and all nodes below
  // Greys the node, masks it with a colour or draws it with a shader of its own; all nodes below
  // too when wanted.
  void setMaterial(const Material& material, bool below = false);
  void clearMaterial();
  // The same as "style NAME" in a layout (layout.h).
  void setStyle(std::string_view name);

  // Conversions between coordinates. World coordinates are those of the running scene.
  const Affine& toParent() const;
  Affine toWorldTransform() const;
  Point toWorld(Point own) const { return toWorldTransform()(own); }
  Point fromWorld(Point world) const { return toWorldTransform().inverse()(world); }
  Rect bounds() const;              // in the parent's coordinates
  Rect boundsWithChildren() const;  // the same, around everything visible below as well
  Rect worldBounds() const;
  // Visible itself and through all its parents.
  bool isShown() const;
  // Whether what stands below this node can be seen at a point: a clip ends at its edges.
  virtual bool reaches(Point world) const;

  // Events of this node alone, and steps in time; both end with the node.
  Channel& events();
  Timer every(double interval, std::function<void()> step);
  Timer after(double delay, std::function<void()> step);
  Timer eachFrame(std::function<void(double elapsed)> step);

  // How the node takes touches (touch.h). Until this is called, it takes none.
  TouchArea& touch();
  TouchArea* touchArea() const { return touchArea_.get(); }

  // Actions (action.h). They wait while the node is not part of the running scene.
  void run(Action action, int tag = 0);
  void stopActions();
  void stopActions(int tag);
  bool isActing() const;
  // Holds the node's actions still.
  void pause() { paused_ = true; }
  void resume() { paused_ = false; }
  bool isPaused() const { return paused_; }

  // Called when the node becomes part of the running scene, leaves it, and is cleaned up. An
  // override calls its base class first.
  virtual void onEnter();
  virtual void onExit();
  virtual void onCleanup();

  // Draws this node and all below it. What has a global z waits for canvas.drawDeferred().
  virtual void visit(Canvas& canvas, const Affine& parentToScreen, const Shade& inherited);

 protected:
  virtual ~Node();
  // Draws the node itself. `shade` is its final colour and opacity.
  virtual void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade);
  // Draws it with all below it. Few nodes need more than draw().
  virtual void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited);

 private:
  friend struct Actor;
  template <class T>
  void change(T& member, T value) {
    if (member == value) return;
    member = value;
    moved_ = true;
  }
  struct OwnMaterial;
  void detach(Node& child, bool cleanup);
  void sortChildren() const;

  Node* parent_ = nullptr;
  mutable std::vector<Ref<Node>> children_;
  mutable bool unsorted_ = false;
  mutable bool moved_ = true;
  bool visible_ = true, running_ = false, cascadeOpacity_ = false, cascadeColor_ = false;
  bool paused_ = false;
  int z_ = 0, globalZ_ = 0, tag_ = 0;
  Point position_, anchor_, scale_{1, 1}, skew_;
  Size contentSize_;
  float rotation_ = 0;
  Point xAxis_{1, 0};  // where the rotation turns it: its cosine and sine
  Color color_;
  mutable Affine toParent_;
  std::string name_;
  std::unique_ptr<Channel> events_;
  std::unique_ptr<TouchArea> touchArea_;
  std::shared_ptr<Actor> actor_;  // made when the first action runs
  std::unique_ptr<OwnMaterial> material_;
};

}  // namespace engine
