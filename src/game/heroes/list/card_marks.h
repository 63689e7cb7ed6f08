#pragma once

#include "base/pictures/effect.h"

// Putting pictures and lights on the cards of heroes.
namespace vyn {

inline Node& addInMiddle(Node& parent, Ref<Node> child, int z = 0) {
  child->setAnchor(0.5f, 0.5f);
  child->setPosition(parent.contentSize().width / 2, parent.contentSize().height / 2);
  return parent.add(std::move(child), z);
}

// In place of what stood there. Without a child the place stays empty.
inline void putAt(Node& place, Ref<Node> child, std::string name) {
  place.removeAllChildren();
  if (child) addInMiddle(place, std::move(child)).setName(std::move(name));
}

inline void addLoop(Node& parent, const std::string& effect, int z = 0) {
  const Ref<SpineEffect> light = createEffect("skeletons/ui_effect/" + effect);
  if (!light) return;
  addInMiddle(parent, light, z).setName("light");
  light->play({}, true);
}

}  // namespace vyn
