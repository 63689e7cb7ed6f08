#include "base/widgets/mixed_rows.h"
#include "game/heroes/detail/attribute_rows.h"
#include "game/heroes/detail/portrait/name_plate.h"
#include "game/heroes/detail/portrait/posing_figure.h"
#include "game/state/hero/hero.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "hero_attribute": any hero to look at, also one that the player doesn't have. Its
// params are the hero itself.
class HeroAttributeWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Hero> hero = params.as<Hero>();
    node("name_label")->add(make<NamePlate>()).show(*hero);
    PosingFigure::addTo(*node("hero_container")).show(hero);
    showNodes(*node<ListView>("sheet"), attributeSheet(*hero));

    std::vector<int> skills = hero->getSkillId();
    std::erase(skills, 0);
    list("skills")->show(skills, [](LayoutHost& cell, int skill) {
      setSkillBorder(*cell.node("icon"), skill);
      addTips(*cell.node("icon"), "skill_tips", {{"id", skill}});
    });
  }
};

WINDOW(HeroAttributeWindow)

}  // namespace
}  // namespace vyn
