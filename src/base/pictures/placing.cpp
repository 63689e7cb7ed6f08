#include "base/pictures/placing.h"

namespace vyn {
namespace {

Size sizeOf(const Node& node) {
  Size size = node.contentSize();
  if (size.width > 0 && size.height > 0) return size;
  const Rect around = node.boundsWithChildren();
  return {around.width, around.height};
}

}  // namespace

void displaySpriteOnContainer(const Ref<Node>& sprite, Node& container, bool stretch,
                              std::string_view align) {
  if (!sprite) return;
  const Size size = sizeOf(container), own = sizeOf(*sprite);
  if (stretch && own.width > 0 && own.height > 0) {
    sprite->setScale(size.width / own.width, size.height / own.height);
  }
  auto stand = [&](float part) {
    sprite->setAnchor(part, part);
    sprite->setPosition(size.width * part, size.height * part);
  };
  if (align == "center") stand(0.5f);
  if (align == "bottom_left") stand(0);
  if (align == "bottom_right") stand(1);
  container.addChild(sprite);
}

Sprite& addPicture(Node& parent, std::string_view path, Point anchor, Point place, int z) {
  Sprite& sprite = parent.add(make<Sprite>(path), z);
  sprite.setAnchor(anchor);
  sprite.setPosition(place);
  return sprite;
}

Point middleOf(const Node& node) {
  return {node.contentSize().width / 2, node.contentSize().height / 2};
}

void changeAnchorPoint(Node& node, Point anchor) {
  const Size size = node.contentSize();
  node.setPosition(node.toParent()(Point{anchor.x * size.width, anchor.y * size.height}));
  node.setAnchor(anchor);
}

void changeAnchorPointByWorldSpacePoint(Node& node, Point world) {
  const Size size = node.contentSize();
  if (size.width <= 0 || size.height <= 0) return;
  const Point own = node.fromWorld(world);
  changeAnchorPoint(node, {own.x / size.width, own.y / size.height});
}

}  // namespace vyn
