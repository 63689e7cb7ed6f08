#include "base/windows/scenes.h"

#include <map>

namespace vyn {
namespace {

std::map<std::string, SceneClass::Make, std::less<>>& sceneClasses() {
  static std::map<std::string, SceneClass::Make, std::less<>> all;
  return all;
}

}  // namespace

SceneClass::SceneClass(std::string name, Make make) {
  sceneClasses().insert_or_assign(std::move(name), std::move(make));
}

Ref<Scene> makeScene(std::string_view name, const Value& params) {
  auto found = sceneClasses().find(name);
  if (found == sceneClasses().end()) throw Error("there is no scene '" + std::string(name) + "'");
  return found->second(params);
}

}  // namespace vyn
