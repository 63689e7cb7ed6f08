#include "base/pictures/hero_signs.h"

#include <map>
#include <string_view>

#include "base/look_up.h"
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

const std::map<int, std::string_view> starColors{
    {HeroRarity::WHITE, "white"}, {HeroRarity::BLUE, "yellow"}, {HeroRarity::PURLE, "purle"}};
const std::map<int, Color> nameColors{{HeroRarity::WHITE, {255, 255, 255, 255}},
                                      {HeroRarity::BLUE, {255, 210, 0, 255}},
                                      {HeroRarity::PURLE, {242, 90, 220, 255}}};
const std::map<int, std::string_view> classes{{HeroClass::WATER, "water"},
                                              {HeroClass::WIND, "wind"},
                                              {HeroClass::FIRE, "fire"},
                                              {HeroClass::GOD, "god"},
                                              {HeroClass::DEVIL, "devil"}};
const std::map<int, std::string_view> types{{HeroType::ATTACKER, "attacker"},
                                            {HeroType::DEFENCER, "defencer"},
                                            {HeroType::PHYSICAL, "physical"},
                                            {HeroType::ASSISTANT, "assistant"}};

}  // namespace

std::string heroStarMiddleIconName(int rarity) {
  return picture("star_middle_icon_", lookUp(starColors, rarity));
}
std::string heroStarBigIconName(int rarity) {
  return picture("star_big_icon_", lookUp(starColors, rarity));
}
std::string heroStarEvolveIconName(int rarity) {
  return picture("star_evolve_icon_", lookUp(starColors, rarity));
}

Color heroNameColor(int rarity) {
  const auto known = nameColors.find(rarity);
  return known == nameColors.end() ? Color{0, 0, 0, 0} : known->second;
}

std::string heroClassMiddleIconName(int heroClass) {
  return picture("", lookUp(classes, heroClass), "_class_hero_middle_icon");
}
std::string heroClassBigIconName(int heroClass) {
  return picture("", lookUp(classes, heroClass), "_class_hero_big_icon");
}

std::string heroTypeIconName(int type) { return picture("hero_type_", lookUp(types, type)); }

}  // namespace vyn
