#pragma once

#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace vyn {

// Lets everything on the screen tremble, as after a heavy blow.
inline void playSceneShaking(double seconds, float strength) {
  engine::Ref<engine::Scene> scene = engine::director().runningScene();
  if (!scene) return;
  scene->setPosition({0, 0});
  scene->run(engine::shake(seconds, strength));
}

}  // namespace vyn
