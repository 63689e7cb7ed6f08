// How heroes and pets come into the slots of a team selection, and out again.
#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "game/battle/team/base_select_team.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "game/ui/window.h"
#include "names/SelectSpType.h"

namespace vyn {
namespace {

bool refuseWith(const std::string& text) {
  toast(text);
  return false;
}

bool isTooExpensive(const Unit& unit) {
  return unit.notes["rent_need_mana"].integer() > selfPlayer().mana;
}
bool cannotBePaid(const Hero& hero) { return isTooExpensive(hero) && !hasFlag(hero, "have_rent"); }

}  // namespace

// -- The team

BaseSelectTeamWindow::Heroes BaseSelectTeamWindow::selectedHeros() const {
  Heroes heroes;
  for (const TeamSlots::Member& member : team_.members()) heroes.push_back(member.unit.as<Hero>());
  return heroes;
}

Ref<Pet> BaseSelectTeamWindow::selectedPet() const {
  return petTeam_.empty() ? Ref<Pet>() : petTeam_.members().front().unit.as<Pet>();
}

int64_t BaseSelectTeamWindow::selectedPetID() const {
  return petTeam_.empty() ? 0 : selectedPet()->getPetID();
}

Ref<Hero> BaseSelectTeamWindow::selectMerHero() const {
  for (const Ref<Hero>& hero : selectedHeros()) {
    if (isRented(*hero)) return hero;
  }
  return {};
}

Ref<Pet> BaseSelectTeamWindow::selectMerPet() const {
  const Ref<Pet> pet = selectedPet();
  return pet && isRented(*pet) ? pet : Ref<Pet>();
}

int64_t BaseSelectTeamWindow::teamForce() const {
  int64_t force = 0;
  for (const TeamSlots* slots : {&team_, &petTeam_}) {
    for (const TeamSlots::Member& member : slots->members()) force += member.unit->getZhandouli();
  }
  return force;
}

void BaseSelectTeamWindow::updateScore() { setTexts({{"zhandouli", teamForce()}}); }

void BaseSelectTeamWindow::teamChanged() {
  for (size_t index = 0; index < listed_.size(); ++index) {
    if (Ref<LayoutHost> cell = list("list_layer")->cell(index)) markCell(*cell, *listed_[index]);
  }
  updateScore();
}

// -- Moves

Point BaseSelectTeamWindow::placeOf(const Node& target) const {
  return node("slots")->fromWorld(target.toWorld(middleOf(target)));
}

Point BaseSelectTeamWindow::slotPlace(size_t slot) const {
  return placeOf(*node(format("avatar%d", slot + 1)));
}

// Where its icon comes from and returns to: its cell, or else the list.
Point BaseSelectTeamWindow::homeOf(const Unit& unit) const {
  const Ref<Node> cell = cellOf(unit);
  return placeOf(cell ? *cell : *node("list_layer"));
}

void BaseSelectTeamWindow::setMoving(const Ref<Unit>& unit, double seconds) {
  moving_.push_back(unit);
  after(seconds, [this, unit] { moving_.erase(std::ranges::find(moving_, unit)); });
}

bool BaseSelectTeamWindow::isMoving(const Unit& unit) const {
  return std::ranges::any_of(moving_,
                             [&](const auto& other) { return isSameMember(*other, unit); });
}

void BaseSelectTeamWindow::put(TeamSlots& slots, size_t slot, TeamSlots::Member member,
                               bool atOnce) {
  member.icon->setPosition(homeOf(*member.unit));
  node("slots")->addChild(member.icon);
  if (!atOnce) setMoving(member.unit, slotMoveSeconds);
  slots.put(slot, std::move(member), atOnce);
  teamChanged();
}

void BaseSelectTeamWindow::takeOut(TeamSlots& slots, const Unit& unit) {
  const std::optional<size_t> slot = slots.find(unit);
  if (!slot) return;
  moveFadeOutAction(*slots.take(*slot), homeOf(unit));
  teamChanged();
}

// A new hero goes behind those who keep the same distance.
void BaseSelectTeamWindow::putHero(const Ref<Hero>& hero, bool atOnce, bool hidden) {
  const Ref<Node> icon = initBottomCell(*hero);
  if (hidden) icon->setVisible(false);
  const auto tapped = [this, hero] {
    if (hasFlag(*hero, "isAssist") && selectSpType == SelectSpType::ASSIST) {
      toast(tr("CAMPAIGN_ASSIST_HERO"));
    } else if (!battleBegan && !isMoving(*hero)) {
      clickBottomAvatar(hero);
    }
  };
  onTap(*icon, tapped, {.sound = "none"});
  const auto inFront = std::ranges::count_if(team_.members(), [&](const auto& member) {
    return member.unit->getDistance() <= hero->getDistance();
  });
  put(team_, static_cast<size_t>(inFront), {hero, icon}, atOnce);
}

void BaseSelectTeamWindow::putPet(const Ref<Pet>& pet, bool atOnce, bool hidden) {
  const Ref<Node> icon = initPetBottomCell(pet);
  icon->setVisible(!hidden);
  const auto tapped = [this, pet] {
    if (!battleBegan && !isMoving(*pet)) takeOut(petTeam_, *pet);
  };
  onTap(*icon, tapped, {.sound = "none"});
  put(petTeam_, petTeam_.size(), {pet, icon}, atOnce);
}

// -- Taps

bool BaseSelectTeamWindow::checkClickAvatar(const Hero& hero) const {
  if (isMoving(hero) || (!team_.find(hero) && team_.size() >= MAX_TEAM_MEMBER_NUM)) return false;
  // When such a team is full, a hero can be removed only by tapping its slot.
  if (selectSpType == SelectSpType::SINGLE && team_.size() >= 1) {
    return refuseWith(tr("ARENA_MODE_MAX_HERO", 1));
  }
  if (selectSpType == SelectSpType::TRIPLE && team_.size() >= 3) {
    return refuseWith(tr("ARENA_MODE_MAX_HERO", 3));
  }
  return !battleBegan;
}

bool BaseSelectTeamWindow::checkClickNewAvatar(const Hero& hero) const {
  if (isRented(hero) && !hasFlag(hero, "can_rent")) return false;
  if (checkHeroIsDead(hero)) return false;
  if (isRented(hero) && (selectMerHero() || selectMerPet())) {
    return refuseWith(tr("MERCENARY_ERROR_TIP1"));
  }
  if (!checkHeroValid(hero)) return refuseWith(tr("MERCENARY_ERROR_TIP2"));
  if (cannotBePaid(hero)) return refuseWith(tr("MERCENARY_ERROR_TIP3"));
  return true;
}

bool BaseSelectTeamWindow::checkHeroValid(const Hero& hero) const {
  return std::ranges::none_of(team_.members(), [&](const TeamSlots::Member& member) {
    const int id = member.unit->getTableID();
    return id == hero.getTableID() || id == hero.beforeAwakenID() || id == hero.afterAwakenID() ||
           (hasFlag(*member.unit, "isAssist") && hero.getTableID() == assistHeroID);
  });
}

void BaseSelectTeamWindow::clickAvatar(const Ref<Hero>& hero, bool noAnimation) {
  if (!checkClickAvatar(*hero)) return;
  if (team_.find(*hero)) {
    setMoving(hero, slotFlightSeconds);
    takeOut(team_, *hero);
  } else {
    if (selectSpType == SelectSpType::CAMP && !team_.empty() &&
        hero->getFromType() != team_.members().front().unit->getFromType()) {
      return toast(tr("ARENA_SAME_CAMP_WARNING"));
    }
    if (!noAnimation) playChosenSound(hero->getTableID());
    if (!checkClickNewAvatar(*hero)) return;
    putHero(hero, noAnimation);
  }
  if (!noAnimation) playGuide();
}

void BaseSelectTeamWindow::clickBottomAvatar(const Ref<Hero>& hero) { takeOut(team_, *hero); }

void BaseSelectTeamWindow::beforeClickPetAvatar(const Ref<Pet>& pet) {
  const bool canRent = hasFlag(*pet, "can_rent");
  if (canRent && isTooExpensive(*pet)) return toast(tr("MERCENARY_ERROR_TIP4"));
  if (isMoving(*pet)) return;
  if (isRented(*pet) && selectMerHero()) return toast(tr("MERCENARY_ERROR_TIP1"));
  if (isRented(*pet) && !canRent) return;

  if (petTeam_.find(*pet)) {
    setMoving(pet, slotFlightSeconds);
    return takeOut(petTeam_, *pet);
  }
  if (petTeam_.size() >= MAX_PET_NUMBER) {
    if (isMoving(*selectedPet())) return;
    petTeam_.take(0)->removeFromParent();
  }
  playChosenSound(pet->getTableID());
  putPet(pet, false);
}

// -- Whole teams

bool BaseSelectTeamWindow::checkPreHeroCanLoad(const Hero& hero) const {
  if (checkHeroIsDead(hero)) return false;
  if (!isRented(hero)) return selectSpType == 0 || canHeroJoinBattle(hero);
  return hasFlag(hero, "can_rent") && !selectMerHero() && checkHeroValid(hero) &&
         !cannotBePaid(hero);
}

void BaseSelectTeamWindow::initPreHeros(bool hidden) {
  for (const Ref<Hero>& hero : std::exchange(preHeros_, {})) {
    if (team_.size() >= MAX_TEAM_MEMBER_NUM || !checkPreHeroCanLoad(*hero)) break;
    if (!team_.find(*hero)) putHero(hero, true, hidden);
  }
}

void BaseSelectTeamWindow::initPrePets(bool hidden) {
  if (!isPet()) return;
  for (const Ref<Pet>& pet : std::exchange(prePet_, {})) {
    if (petTeam_.size() < MAX_PET_NUMBER) putPet(pet, true, hidden);
  }
}

void BaseSelectTeamWindow::showPresetTeam(const SavedTeams::Team& preset) {
  std::vector<TeamSlots*> rows{&team_};
  if (isNewer()) rows.push_back(&petTeam_);
  for (TeamSlots* slots : rows) {
    while (!slots->empty()) {
      const Ref<Node> icon = slots->take(slots->size() - 1);
      moveFadeOutAction(*icon, icon->position());
    }
  }

  preHeros_ = preset.team;
  initPreHeros(true);
  if (isNewer()) {
    prePet_ = preset.pet ? Pets{preset.pet} : Pets{};
    initPrePets(true);
  }
  teamChanged();

  for (const TeamSlots* slots : rows) {
    for (const TeamSlots::Member& member : slots->members()) {
      member.icon->cascadeOpacityBelow();
      member.icon->setOpacity(0);
      member.icon->run(sequence(delay(0.35), show(), fadeIn(0.4)));
    }
  }
}

}  // namespace vyn
