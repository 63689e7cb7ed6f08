#pragma once

#include <optional>
#include <string>

#include "base/vyn.h"
#include "engine/scene/sprite.h"

// The frame of a hero's picture, which shows how far the hero has come.
namespace vyn {

class Unit;

struct HeroRank {
  std::optional<int> color = {};  // 1 to 16; 0 is awakened and plain
  bool awake = false, awakeTwice = false;
  int suit = 0;  // the level of a full set of inscriptions, 1 to 3
  bool isSuper = false;

  static HeroRank of(const Unit& hero);
};

// The picture of the frame, in each look. The highest achievement decides.
std::string avatarFrame(const HeroRank& rank);
std::string cardFrame(const HeroRank& rank);       // of the small card in its slot
std::string newAvatarFrame(const HeroRank& rank);  // here only the colour counts
// Of the small card in lists; with the equipment on it, the frame leaves room for that.
std::string smallCardFrame(const HeroRank& rank, bool withEquipment = false);

Ref<Sprite> getAvatarBorder(const HeroRank& rank);
Ref<Sprite> getAvatarBorder2(int color);
Ref<Sprite> getAvatarBorderNewUI(const HeroRank& rank);

// How many stars are shown: above 5 they start again at 1, and a super hero's are pink.
struct StarsShown {
  int count = 0;
  bool pink = false;
  StarsShown(int stars, bool isSuper);
};

}  // namespace vyn
