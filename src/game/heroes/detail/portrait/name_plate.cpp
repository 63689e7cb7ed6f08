#include "game/heroes/detail/portrait/name_plate.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/text/format.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/state/hero/hero.h"
#include "game/ui/icons/hero_frame.h"
#include "names/HeroFromType.h"
#include "names/HeroType.h"

namespace vyn {

void NamePlate::show(const Hero& hero) {
  auto set = [this](std::string_view name, const std::string& file) {
    picture(name)->setPicture("windows/hero/" + file + ".png");
  };
  label("name")->setText(hero.getName());
  set("bg_name", hero.hasSuperRules() ? "bg_name_super"
                 : hero.getInscriptionKuangLevel()
                     ? "bg_name_suit"
                     : format("bg_name_%d", std::max(Color2Quality[hero.getColor()], 1)));
  set("bg_awake", hero.isAwakeTwice() ? "bg_awake_twice" : "bg_awake");
  node("bg_awake")->setVisible(hero.isAwaken());

  const int type = hero.getHeroType(), faction = hero.getFromType();
  set("icon_info", type == HeroType::WISE       ? "icon_wise"
                   : type == HeroType::STRENGTH ? "icon_strength"
                                                : "icon_agile");
  set("from", faction == HeroFromType::WEI   ? "icon_wei"
              : faction == HeroFromType::SHU ? "icon_shu"
              : faction == HeroFromType::WU  ? "icon_wu"
                                             : "icon_qun");

  const StarsShown stars(hero.getStar(), hero.hasSuperRules());
  for (int place = 1; place <= HERO_TOTAL_STARS; ++place) {
    const std::string name = "star_" + std::to_string(place);
    set(name, stars.pink ? "icon_star_pink" : "icon_star");
    node(name)->setVisible(place <= stars.count);
    node(name)->setPosition(15.f * static_cast<float>(2 * place - stars.count - 1), 0);
  }
  showQuality(hero);
}

void NamePlate::showQuality(const Hero& hero) {
  Node& place = *node("quality");
  place.removeAllChildren();
  auto add = [&](const std::string& file) {
    addPicture(place, "windows/common/hero_common/" + file + ".png", {0.5f, 0.5f}, {});
  };
  const int suit = hero.getInscriptionKuangLevel(), element = hero.getElementType();
  if (element != 0) {
    add(hero.hasSuperRules() ? "big_ur_bg" : suit ? "big_gold_bg" : "big_red_bg");
    add(format("big_element_%d%s", element, hero.isActiveSP() ? "sp" : ""));
    if (hero.isActiveSP()) addActiveEffeft(place, element);
  } else if (!hero.hasSuperRules() && suit > 1) {
    add(format("hero_quality_suit_%d", suit));
  } else if (!hero.hasSuperRules() && suit == 0 && !Color2Level[hero.getColor()].empty()) {
    add(format("hero_quality_%d", hero.getColor()));
  }
}

}  // namespace vyn
