#include "engine/scene/keys.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/input.h"

namespace engine {
namespace {

TEST(KeysTest, TheBackKeyGoesToTheYoungestThatIsShown) {
  std::string log;
  Ref<Scene> first = make<Scene>(), second = make<Scene>();
  director().replaceScene(first);
  director().advance(0);
  onBackKey(*first, [&] { log += "old"; });
  onBackKey(*first, [&] { log += "1"; });
  Node& window = first->add(make<Node>());
  onBackKey(window, [&] { log += "w"; });
  input().keyPressed(Key::Back);
  window.setVisible(false);
  input().keyPressed(Key::Back);
  director().pushScene(second);
  director().advance(0);
  onBackKey(*second, [&] { log += "2"; });
  input().keyPressed(Key::Back);
  director().popScene();
  director().advance(0);
  input().keyPressed(Key::Back);
  EXPECT_EQ(log, "w121");
  first = second = {};
  endRun();
}

}  // namespace
}  // namespace engine
