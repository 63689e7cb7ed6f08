#include "game/ui/icons/team_strip.h"

#include "base/names/constants.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"

namespace vyn {
namespace {

void addHero(Node& cell, const Hero& hero, const TeamStrip& looks) {
  if (looks.isNew) {
    if (looks.showLevel) {
      setAvatarBorderWithLevelAndHpNewUI(hero, cell);
    } else {
      setAvatarBorderNewUI(hero, cell);
    }
  } else {
    if (looks.showLevel) {
      setAvatarBorderWithLevelAndHp(hero, cell);
    } else {
      setAvatarBorder(hero, cell);
    }
  }
}

int petCell(TeamStrip::PetPlace place, size_t heroes) {
  if (place == TeamStrip::PetPlace::First) return 0;
  return place == TeamStrip::PetPlace::Last ? MAX_TEAM_MEMBER_NUM : static_cast<int>(heroes);
}

}  // namespace

void setTeam(Node& row, const std::vector<Ref<Hero>>& heroes, const Ref<Pet>& pet,
             const TeamStrip& looks) {
  row.removeAllChildren();
  auto addCell = [&](int place) -> Node& {
    Node& cell = row.add(make<Node>());
    cell.setContentSize({looks.cell, looks.cell});
    cell.setPosition(static_cast<float>(place) * (looks.cell + looks.gap), 0);
    return cell;
  };
  int place = looks.petPlace == TeamStrip::PetPlace::First ? 1 : 0;
  for (const Ref<Hero>& hero : heroes) addHero(addCell(place++), *hero, looks);
  if (!pet || looks.petPlace == TeamStrip::PetPlace::None) return;
  Node& cell = addCell(petCell(looks.petPlace, heroes.size()));
  const PetIcon options{.hideName = true, .enlarge = true};
  (looks.isNew ? setPetAvatarNewUI : setPetAvatar)(cell, pet, options);
}

}  // namespace vyn
