#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/vyn.h"

// Scenes by name, so that a feature can lead to another one's without knowing its class:
//
//   SCENE(MainScene)                                       in its own .cpp
//   director().replaceScene(makeScene("MainScene"));       anywhere
namespace vyn {

struct SceneClass {
  using Make = std::function<Ref<Scene>(const Value& params)>;
  SceneClass(std::string name, Make make);
};

// Throws for a name that no scene has.
Ref<Scene> makeScene(std::string_view name, const Value& params = {});

template <class T>
Ref<Scene> makeSceneOf(const Value& params) {
  if constexpr (std::is_constructible_v<T, const Value&>) {
    return make<T>(params);
  } else {
    return make<T>();
  }
}

}  // namespace vyn

#define SCENE(Class) \
  static const vyn::SceneClass registered##Class(#Class, &vyn::makeSceneOf<Class>);
