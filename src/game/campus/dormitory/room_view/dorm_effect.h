#pragma once

#include "base/pictures/effect.h"

namespace vyn {

enum class Looping { No, Yes };

// Plays one of the dormitory's effects in a node. Empty when there is no such effect.
inline Ref<SpineEffect> addDormEffect(Node& parent, const std::string& name, Looping looping,
                                      Point place = {}) {
  const Ref<SpineEffect> effect = createEffect("skeletons/ui_effect/dorm/" + name);
  if (!effect) return effect;
  parent.add(effect).setPosition(place);
  effect->play({}, looping == Looping::Yes);
  return effect;
}

}  // namespace vyn
