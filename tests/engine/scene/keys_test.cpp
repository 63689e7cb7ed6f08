#include "engine/scene/keys.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/input.h"

namespace engine {
namespace {

TEST(KeysTest, TheBackKeyGoesToTheLatestNodeThatIsShown) {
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

TEST(KeysTest, AKeyTapsWhatAFingerCouldReach) {
  std::string log;
  Ref<Scene> scene = make<Scene>();
  director().replaceScene(scene);
  director().advance(0);
  for (const char* name : {"page", "dialog"}) {
    Node& close = scene->add(make<Node>());
    close.setContentSize({100, 100});
    close.setName(name);
    onTap(close, [&log, name] { log += name; });
    tapWithKey(Key::Back, close);
  }
  input().keyPressed(Key::Back);
  EXPECT_EQ(log, "dialog");
  Node& cover = scene->add(make<Node>());
  cover.setContentSize({100, 100});
  cover.touch().setSwallow(true);
  input().keyPressed(Key::Back);
  EXPECT_EQ(log, "dialog");
  scene = {};
  endRun();
}

}  // namespace
}  // namespace engine
