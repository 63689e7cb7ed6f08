#pragma once

#include "engine/graphics/pictures.h"
#include "engine/scene/sprite.h"
#include "tests/fixtures/game_test.h"

namespace vyn {

class IconTest : public GameTest {
 protected:
  // A container for an icon.
  static Ref<Node> slot(float width = 90, float height = 90) {
    Ref<Node> node = make<Node>();
    node->setContentSize({width, height});
    return node;
  }
  // Whether the picture is anywhere in the node.
  static bool shows(const Node& node, const std::string& picture) {
    const auto* sprite = dynamic_cast<const Sprite*>(&node);
    if (sprite && sprite->frame().texture == pictures().picture(picture).texture) return true;
    return std::ranges::any_of(node.children(),
                               [&](const Ref<Node>& child) { return shows(*child, picture); });
  }
};

}  // namespace vyn
