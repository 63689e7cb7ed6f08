#include "game/state/hero/teams/teams.h"

#include <algorithm>

#include "base/tables/hero_ids.h"
#include "base/text/text.h"
#include "game/state/hero/hero.h"
#include "game/state/player/self_player.h"
#include "names/HeroAttribute.h"

namespace vyn {
namespace {

// The members of one group of the filter's mask, and the bit of the first.
struct MaskGroup {
  int first, last, firstBit;

  bool lets(int member, int mask) const {
    if (member < first || member > last) return false;
    return mask <= 0 || (mask >> (firstBit - (member - first)) & 1) != 0;
  }
};
constexpr MaskGroup awakeningGroup{1, 3, 12}, rowGroup{2, 4, 9}, typeGroup{1, 3, 6},
    factionGroup{1, 4, 3};

bool hasInAnyCase(std::string_view name, std::string_view text) {
  auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + 32 : letter; };
  auto same = [&](char a, char b) { return lower(a) == lower(b); };
  return std::search(name.begin(), name.end(), text.begin(), text.end(), same) != name.end();
}

}  // namespace

bool heroNormalSort(const Ref<Unit>& a, const Ref<Unit>& b) {
  if (a->isPet() || b->isPet()) return petNormalSort(a, b);
  auto worth = [](const Unit& hero) {
    return std::tuple(isSuperHero(hero.getTableID()), hero.getLevel(), hero.getStar(),
                      hero.getColor(), hero.awakeTwiceStage(), hero.isAwaken(), -hero.getTableID());
  };
  return worth(*a) > worth(*b);
}

bool petNormalSort(const Ref<Unit>& a, const Ref<Unit>& b) {
  auto worth = [](const Unit& pet) {
    return std::tuple(pet.getLevel(), pet.getStar(), pet.getColor(), -pet.getTableID());
  };
  return worth(*a) > worth(*b);
}

bool heroSortFunc(const Ref<Hero>& a, const Ref<Hero>& b) {
  auto worth = [](const Hero& hero) {
    return std::tuple(hero.getStar(), hero.getLevel(), -hero.getHeroClass(), hero.getTableID());
  };
  if (worth(*a) != worth(*b)) return worth(*a) > worth(*b);
  const double health = a->getAttribute(HeroAttribute::HP_LIMIT);
  const double others = b->getAttribute(HeroAttribute::HP_LIMIT);
  return health != others ? health > others : a->getHeroID() < b->getHeroID();
}

std::vector<Ref<Hero>> getFilteredHeros(const std::vector<Ref<Hero>>& heroes,
                                        std::optional<int> mask) {
  const int bits = mask ? *mask : selfPlayer().sortType;
  std::vector<Ref<Hero>> passed;
  std::ranges::copy_if(heroes, std::back_inserter(passed), [bits](const Ref<Hero>& hero) {
    return awakeningGroup.lets(hero->getAwakenType(), bits) &&
           rowGroup.lets(hero->getDistanceType(), bits) &&
           typeGroup.lets(hero->getHeroType(), bits) &&
           factionGroup.lets(hero->getFromType(), bits);
  });
  return passed;
}

bool searchHeroByName(std::string_view text, const Unit& hero) {
  if (text.empty()) return true;
  const std::vector<std::string>& names = hero.getSearchName();
  if (names.empty()) return hasInAnyCase(hero.getName(), text);
  return std::ranges::any_of(names,
                             [&](const std::string& name) { return hasInAnyCase(name, text); });
}

std::string getFormationStr(const std::vector<Ref<Hero>>& heroes) {
  std::vector<int64_t> ids;
  for (const Ref<Hero>& hero : heroes) ids.push_back(hero->getHeroID());
  return joinText(ids, "|");
}

int64_t teamPower(const std::vector<Ref<Hero>>& heroes, const Ref<Pet>& pet) {
  int64_t power = pet ? pet->getZhandouli() : 0;
  for (const Ref<Hero>& hero : heroes) power += hero->getZhandouli();
  return power;
}

}  // namespace vyn
