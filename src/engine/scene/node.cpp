#include "engine/scene/node.h"

#include <algorithm>

#include "engine/graphics/canvas.h"
#include "engine/graphics/material.h"
#include "engine/scene/touch.h"

namespace engine {

namespace {

constexpr float degree = 3.14159265358979f / 180;

// The cosine and the sine of an angle: exact at right angles, and quicker than the library's two.
Point directionOf(float degrees) {
  if (!(std::abs(degrees) < 1e6f)) return {std::cos(degrees * degree), std::sin(degrees * degree)};
  const int quarters = static_cast<int>(degrees * (1.f / 90) + std::copysign(0.5f, degrees));
  const float x = (degrees - 90 * static_cast<float>(quarters)) * degree, xx = x * x;
  const float cosine =
      1 + xx * (-1.f / 2 + xx * (1.f / 24 + xx * (-1.f / 720 + xx * (1.f / 40320))));
  const float sine = x + x * xx * (-1.f / 6 + xx * (1.f / 120 + xx * (-1.f / 5040)));
  const Point turned = quarters & 1 ? Point{-sine, cosine} : Point{cosine, sine};
  return quarters & 2 ? turned * -1 : turned;
}

// Visits the present children: a visit may add more, or remove some. Most nodes have none or one,
// and need no copy of their list.
template <class Visit>
void eachPresent(const std::vector<Ref<Node>>& children, Visit visit) {
  if (children.empty()) return;
  if (children.size() == 1) return visit(*Ref<Node>(children.front()));
  for (const Ref<Node>& child : std::vector(children)) visit(*child);
}

}  // namespace

Node::Node() = default;

Node::~Node() {
  for (const Ref<Node>& child : children_) child->parent_ = nullptr;
}

void Node::addChild(Ref<Node> child, int z, int tag) {
  if (!child) throw Error("can't add an empty Ref as a child");
  for (Node* above = this; above; above = above->parent_) {
    if (child == above) throw Error("can't add a node to itself or to one of its descendants");
  }
  if (child->parent_) child->parent_->detach(*child, false);
  child->parent_ = this;
  child->z_ = z;
  child->tag_ = tag;
  unsorted_ |= !children_.empty() && children_.back()->z_ > z;
  children_.push_back(child);
  if (running_) child->onEnter();
}

void Node::detach(Node& child, bool cleanup) {
  auto place = std::ranges::find(children_, &child);
  if (place == children_.end()) return;
  Ref<Node> kept = std::move(*place);
  children_.erase(place);
  child.parent_ = nullptr;
  if (child.running_) child.onExit();
  if (cleanup) child.onCleanup();
}

void Node::removeChild(Node& child, bool cleanup) { detach(child, cleanup); }

void Node::removeFromParent(bool cleanup) {
  if (parent_) parent_->detach(*this, cleanup);
}

void Node::removeAllChildren(bool cleanup) {
  while (!children_.empty()) detach(*children_.back(), cleanup);
}

void Node::setZ(int z) {
  if (z == z_) return;
  z_ = z;
  if (parent_) parent_->unsorted_ = true;
}

void Node::sortChildren() const {
  if (!unsorted_) return;
  std::ranges::stable_sort(children_,
                           [](const Ref<Node>& a, const Ref<Node>& b) { return a->z_ < b->z_; });
  unsorted_ = false;
}

const std::vector<Ref<Node>>& Node::children() const {
  sortChildren();
  return children_;
}

Ref<Node> Node::childByName(std::string_view name) const {
  for (const Ref<Node>& child : children()) {
    if (child->name_ == name) return child;
  }
  return {};
}

Ref<Node> Node::childByTag(int tag) const {
  for (const Ref<Node>& child : children()) {
    if (child->tag_ == tag) return child;
  }
  return {};
}

Ref<Node> Node::find(std::string_view name) const {
  for (const Ref<Node>& child : children()) {
    if (child->name_ == name) return child;
    if (Ref<Node> deeper = child->find(name)) return deeper;
  }
  return {};
}

void Node::setColor(Color color) {
  color.a = color_.a;
  color_ = color;
}

void Node::cascadeOpacityBelow() {
  cascadeOpacity_ = true;
  for (const Ref<Node>& child : children_) child->cascadeOpacityBelow();
}

void Node::setRotation(float degrees) {
  if (degrees == rotation_) return;
  change(rotation_, degrees);
  xAxis_ = directionOf(-degrees);
}

// Inlined into visit(), which would otherwise wait to read back what was just written.
[[gnu::always_inline]] const Affine& Node::toParent() const {
  if (!moved_) return toParent_;
  moved_ = false;
  Affine turned{xAxis_.x, xAxis_.y, -xAxis_.y, xAxis_.x, position_.x, position_.y};
  if (skew_.x != 0 || skew_.y != 0) {
    turned = turned * Affine{1, std::tan(skew_.y * degree), std::tan(skew_.x * degree), 1, 0, 0};
  }
  Point corner = turned(Point{-anchor_.x * contentSize_.width * scale_.x,
                              -anchor_.y * contentSize_.height * scale_.y});
  toParent_ = {turned.a * scale_.x,
               turned.b * scale_.x,
               turned.c * scale_.y,
               turned.d * scale_.y,
               corner.x,
               corner.y};
  return toParent_;
}

Affine Node::toWorldTransform() const {
  Affine all = toParent();
  for (const Node* above = parent_; above; above = above->parent_) all = above->toParent() * all;
  return all;
}

Rect Node::bounds() const { return toParent()({0, 0, contentSize_.width, contentSize_.height}); }

Rect Node::boundsWithChildren() const {
  Rect own{0, 0, contentSize_.width, contentSize_.height};
  for (const Ref<Node>& child : children_) {
    if (child->visible_) own = own.with(child->boundsWithChildren());
  }
  return toParent()(own);
}

Rect Node::worldBounds() const {
  return toWorldTransform()(Rect{0, 0, contentSize_.width, contentSize_.height});
}

bool Node::isShown() const {
  for (const Node* node = this; node; node = node->parent_) {
    if (!node->visible_) return false;
  }
  return true;
}

Channel& Node::events() {
  if (!events_) events_ = std::make_unique<Channel>();
  return *events_;
}

TouchArea& Node::touch() {
  if (!touchArea_) touchArea_ = std::make_unique<TouchArea>(*this);
  return *touchArea_;
}

Timer Node::every(double interval, std::function<void()> step) {
  return scheduler().every(interval, *this, std::move(step));
}

Timer Node::after(double delay, std::function<void()> step) {
  return scheduler().once(delay, *this, std::move(step));
}

Timer Node::eachFrame(std::function<void(double)> step) {
  return scheduler().eachFrame(*this, std::move(step));
}

void Node::onEnter() {
  running_ = true;
  eachPresent(children_, [this](Node& child) {
    if (child.parent_ == this && !child.running_) child.onEnter();
  });
}

void Node::onExit() {
  running_ = false;
  if (touchArea_) touchArea_->leave();
  eachPresent(children_, [](Node& child) {
    if (child.running_) child.onExit();
  });
}

void Node::onCleanup() {
  cutTies();
  if (touchArea_) touchArea_->cleanUp();
  stopActions();
  paused_ = false;
  eachPresent(children_, [](Node& child) { child.onCleanup(); });
}

bool Node::reaches(Point) const { return true; }

struct Node::OwnMaterial {
  Material material;
  bool below;
};

void Node::setMaterial(const Material& material, bool below) {
  material_ = std::make_unique<OwnMaterial>(OwnMaterial{material, below});
}

void Node::clearMaterial() { material_.reset(); }

void Node::visit(Canvas& canvas, const Affine& parentToScreen, const Shade& inherited) {
  if (!visible_) return;
  Affine toScreen = parentToScreen * toParent();
  if (globalZ_ <= 0) {
    drawAll(canvas, toScreen, inherited);
  } else {
    canvas.drawLater(globalZ_, [kept = Ref<Node>(this), &canvas, toScreen, inherited] {
      kept->drawAll(canvas, toScreen, inherited);
    });
  }
}

void Node::drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) {
  Shade own{color_, inherited.material};
  if (inherited.color != Color()) own.color = color_ * inherited.color;
  if (material_) own.material = canvas.materialUnder(inherited.material, material_->material);
  auto drawSelf = [&] {
    canvas.setMaterial(own.material);
    draw(canvas, toScreen, own);
  };
  if (children_.empty()) return drawSelf();

  sortChildren();
  Shade below{{}, material_ && !material_->below ? inherited.material : own.material};
  if (cascadeColor_) below.color = own.color;
  below.color.a = cascadeOpacity_ ? own.color.a : 255;
  size_t i = 0;
  for (; i < children_.size() && children_[i]->z_ < 0; ++i) {
    children_[i]->visit(canvas, toScreen, below);
  }
  drawSelf();
  for (; i < children_.size(); ++i) children_[i]->visit(canvas, toScreen, below);
}

void Node::draw(Canvas&, const Affine&, const Shade&) {}

}  // namespace engine
