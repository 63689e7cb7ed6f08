#include "game/heroes/detail/portrait/hero_effects.h"

#include "base/pictures/placing.h"

namespace vyn {

Ref<SpineEffect> playEffect(Node& parent, const std::string& path, bool loop) {
  Ref<SpineEffect> effect = parent.childByName(path).as<SpineEffect>();
  if (!effect) {
    effect = createEffect(path);
    if (!effect) return {};
    effect->setName(path);
    effect->setPosition(middleOf(parent));
    parent.addChild(effect, 10);
  }
  effect->setVisible(true);
  effect->play({}, loop);
  return effect;
}

void showEffect(Node& parent, const std::string& path, bool shown) {
  if (const Ref<Node> effect = parent.childByName(path)) return effect->setVisible(shown);
  if (shown) playEffect(parent, path, true);
}

void addActiveEffeft(Node& badge, int element, float scale, bool small) {
  const std::string path = "skeletons/ui_effect/element_equip/element_" + std::to_string(element) +
                           (small ? "xiao" : "");
  if (const Ref<SpineEffect> effect = playEffect(badge, path, true)) effect->setScale(scale);
}

}  // namespace vyn
