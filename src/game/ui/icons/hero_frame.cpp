#include "game/ui/icons/hero_frame.h"

#include "base/names/constants.h"
#include "base/tables/hero_ids.h"
#include "game/state/hero/unit.h"
#include "names/NewQuality.h"

namespace vyn {
namespace {

std::string frame(const std::string& kind, const HeroRank& rank) {
  auto file = [&](const std::string& name) { return "windows/common/" + kind + name + ".png"; };
  const std::string color = std::to_string(rank.color.value_or(1));
  if (rank.isSuper) return file("_super");
  if (rank.suit > 0) return file("_suit" + std::to_string(rank.suit));
  if (rank.awakeTwice) return file("_awake_twice" + color);
  if (rank.awake) return file("_awake" + color);
  if (rank.color == 0) return file("_awake");
  return file(rank.color && *rank.color <= MAX_HERO_COLOR ? color : "1");
}

}  // namespace

HeroRank HeroRank::of(const Unit& unit) {
  return {.color = unit.getColor(),
          .awake = unit.isAwaken(),
          .awakeTwice = unit.isAwakeTwice(),
          .suit = unit.getInscriptionKuangLevel(),
          .isSuper = !unit.isPet() && isSuperHero(unit.getTableID())};
}

std::string avatarFrame(const HeroRank& rank) { return frame("avatar", rank); }

std::string cardFrame(const HeroRank& rank) { return frame("border", rank); }

std::string newAvatarFrame(const HeroRank& rank) {
  const std::string folder = "windows/common/hero_common/";
  if (rank.isSuper) return folder + "bg_hero_border2_super.png";
  if (rank.color == 0) return "windows/common/avatar_awake.png";
  const int color = rank.color.value_or(1);
  if (color > MAX_HERO_COLOR) return folder + "bg_hero_border2_1.png";
  const char* kind = Color2Level[color].empty() ? "bg_hero_border2_" : "bg_hero_border_";
  return folder + kind + std::to_string(Color2Quality[color]) + ".png";
}

std::string smallCardFrame(const HeroRank& rank, bool withEquipment) {
  const int color = std::clamp(rank.color.value_or(1), 1, MAX_HERO_COLOR);
  int quality = Color2NewQuality[color];
  if (rank.suit > 0) quality = NewQuality::PSS;
  if (rank.isSuper) quality = NewQuality::UR;
  const bool equip =
      withEquipment || Color2Level[color].empty() || (rank.suit == 1 && !rank.isSuper);
  return std::string("windows/common/hero_common/border_") + (equip ? "equip_" : "hero_") +
         std::to_string(quality) + ".png";
}

Ref<Sprite> getAvatarBorder(const HeroRank& rank) { return make<Sprite>(avatarFrame(rank)); }
Ref<Sprite> getAvatarBorder2(int color) { return getAvatarBorder({.color = color}); }
Ref<Sprite> getAvatarBorderNewUI(const HeroRank& rank) {
  return make<Sprite>(newAvatarFrame(rank));
}

StarsShown::StarsShown(int stars, bool isSuper)
    : count(stars > MAX_STAR_LEVEL ? stars - MAX_STAR_LEVEL : stars),
      pink(isSuper && stars > MAX_STAR_LEVEL) {}

}  // namespace vyn
