#include "base/pictures/feedback.h"

#include "base/assets/asset_loader.h"
#include "base/pictures/sprite_loader.h"

namespace vyn {

void setItemAnimation(Node& item, int position, double step) {
  item.cascadeOpacityBelow();
  item.setVisible(false);
  item.setOpacity(100);
  item.run(sequence(delay(position * step), show(), fadeIn(0.04)));
}

Action newIconAnimation() { return forever(sequence(moveBy(1.2, {0, 7}), moveBy(1.2, {0, -7}))); }

Action highlightAnimation() {
  return forever(sequence(fadeTo(0.8, 128), fadeTo(0.8, 255), delay(0.8)));
}

void showRedPoint(Node& node, bool shown, Point fromCorner) {
  constexpr std::string_view name = "red_point";
  Ref<Node> point = node.childByName(name);
  if (point && !shown) point->removeFromParent();
  if (!shown) return;
  if (!point) {
    point = make<Sprite>("images/ui/red_point.png");
    point->setName(std::string(name));
    point->setAnchor(0.5f, 0.5f);
    node.addChild(point, 1);
  }
  const Size size = node.contentSize();
  point->setPosition(size.width + fromCorner.x, size.height + fromCorner.y);
}

void playLevelUpAnimation() {
  const Ref<Scene> scene = director().runningScene();
  if (!scene) return;
  Sprite& burst = scene->add(make<Sprite>());
  burst.setPosition(320, 400);
  burst.setScale(2);
  burst.run(sequence(animate(loadAnimation("a_0", true)), removeSelf()));
}

static void setGrayWhereVisible(Node& node, bool gray) {
  setGray(node, gray);
  for (const Ref<Node>& child : node.children()) {
    if (child->visible()) setGrayWhereVisible(*child, gray);
  }
}

void GrayNode(Node& node) { setGrayWhereVisible(node, true); }
void unGrayNode(Node& node) { setGrayWhereVisible(node, false); }

}  // namespace vyn
