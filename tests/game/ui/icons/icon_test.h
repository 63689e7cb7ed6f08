#pragma once

#include "tests/support/game_test.h"

namespace vyn {

class IconTest : public GameTest {
 protected:
  // What an icon is put into.
  static Ref<Node> slot(float width = 90, float height = 90) {
    Ref<Node> node = make<Node>();
    node->setContentSize({width, height});
    return node;
  }
};

}  // namespace vyn
