#pragma once

#include <string>

#include "base/vyn.h"

// The signs by which players know a hero's rarity (HeroRarity), class (HeroClass) and type
// (HeroType): pictures for loadSprite(), and a colour for the name. A value that isn't one of them
// has no picture, and a colour that can't be seen.
namespace vyn {

std::string heroStarMiddleIconName(int rarity);
std::string heroStarBigIconName(int rarity);
std::string heroStarEvolveIconName(int rarity);
Color heroNameColor(int rarity);

std::string heroClassMiddleIconName(int heroClass);
std::string heroClassBigIconName(int heroClass);

std::string heroTypeIconName(int type);

}  // namespace vyn
