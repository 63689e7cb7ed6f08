#include "base/pictures/hero_signs.h"

#include <string_view>

#include "names/HeroClass.h"
#include "names/HeroRarity.h"
#include "names/HeroType.h"

namespace vyn {
namespace {

// "images/" + before + word + after + ".png"; empty without the word.
std::string picture(std::string_view before, std::string_view word, std::string_view after = {}) {
  if (word.empty()) return {};
  return "images/" + std::string(before) + std::string(word) + std::string(after) + ".png";
}

std::string_view starOf(int rarity) {
  switch (rarity) {
    case HeroRarity::WHITE:
      return "white";
    case HeroRarity::BLUE:
      return "yellow";
    case HeroRarity::PURLE:
      return "purle";
    default:
      return {};
  }
}

std::string_view wordOfClass(int heroClass) {
  switch (heroClass) {
    case HeroClass::WATER:
      return "water";
    case HeroClass::WIND:
      return "wind";
    case HeroClass::FIRE:
      return "fire";
    case HeroClass::GOD:
      return "god";
    case HeroClass::DEVIL:
      return "devil";
    default:
      return {};
  }
}

std::string_view wordOfType(int type) {
  switch (type) {
    case HeroType::ATTACKER:
      return "attacker";
    case HeroType::DEFENCER:
      return "defencer";
    case HeroType::PHYSICAL:
      return "physical";
    case HeroType::ASSISTANT:
      return "assistant";
    default:
      return {};
  }
}

}  // namespace

std::string heroStarMiddleIconName(int rarity) {
  return picture("star_middle_icon_", starOf(rarity));
}
std::string heroStarBigIconName(int rarity) { return picture("star_big_icon_", starOf(rarity)); }
std::string heroStarEvolveIconName(int rarity) {
  return picture("star_evolve_icon_", starOf(rarity));
}

Color heroNameColor(int rarity) {
  switch (rarity) {
    case HeroRarity::WHITE:
      return {255, 255, 255, 255};
    case HeroRarity::BLUE:
      return {255, 210, 0, 255};
    case HeroRarity::PURLE:
      return {242, 90, 220, 255};
    default:
      return {0, 0, 0, 0};
  }
}

std::string heroClassMiddleIconName(int heroClass) {
  return picture("", wordOfClass(heroClass), "_class_hero_middle_icon");
}
std::string heroClassBigIconName(int heroClass) {
  return picture("", wordOfClass(heroClass), "_class_hero_big_icon");
}

std::string heroTypeIconName(int type) { return picture("hero_type_", wordOfType(type)); }

}  // namespace vyn
