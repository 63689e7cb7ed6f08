#include "game/events/specials/ferrow/party_board.h"

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The number of a hero or pet on the board. Lent ones have their table id, negated.
int64_t numberOf(const Unit& unit) {
  if (!unit.isCollected()) return -unit.getTableID();
  if (const Pet* pet = dynamic_cast<const Pet*>(&unit)) return pet->getPetID();
  return dynamic_cast<const Hero&>(unit).getHeroID();
}

std::vector<Ref<Unit>> withLent(std::vector<Ref<Unit>> own, int kind) {
  const bool arePets = kind == FerrowRentHeroType::PET;
  std::vector<int> known;
  for (const Ref<Unit>& unit : own) known.push_back(unit->getFirstTableID());
  for (int id : tables::ferrowHero->ids(kind)) {
    if (!isInTable(known, id)) own.push_back(ferrow::lentMember(id, arePets));
  }
  return own;
}

std::vector<Ref<Unit>> allHeroes() {
  std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
  std::ranges::sort(heroes, heroNormalSort);
  std::erase_if(heroes, [](const Ref<Hero>& hero) { return hero->isSuper(); });
  return withLent({heroes.begin(), heroes.end()}, FerrowRentHeroType::HERO);
}

std::vector<Ref<Unit>> allPets() {
  std::vector<Ref<Unit>> pets;
  for (const Ref<Pet>& pet : selfPlayer().getPets()) {
    if (pet->isBorn() == 1) pets.push_back(pet);
  }
  return withLent(pets, FerrowRentHeroType::PET);
}

BoardCell cellOf(const Unit& unit) {
  const int skill = unit.isPet() ? 0 : tables::ferrowHero->ferrowSkill(unit.getTableID());
  return {.id = static_cast<int>(numberOf(unit)),
          .name = unit.isCollected() ? unit.getName() : tr("FERROW_LENT", unit.getName()),
          .note = tables::ferrowSkill->name(skill)};
}

Board boardOf(const std::vector<Ref<Unit>>& units) {
  Board board;
  board.cells = [units] {
    std::vector<BoardCell> cells;
    for (const Ref<Unit>& unit : units) cells.push_back(cellOf(*unit));
    return cells;
  };
  board.decorate = [units](LayoutHost& cell, const BoardCell& shown) {
    const Ref<Unit> unit = *std::ranges::find(
        units, shown.id, [](const Ref<Unit>& one) { return static_cast<int>(numberOf(*one)); });
    if (unit->isPet())
      return setPetAvatarNewUI(*cell.node("icon"), unit.as<Pet>(), {.hideName = true});
    setAvatarBorderNewUI(*unit, *cell.node("icon"));
  };
  board.closesAfter = true;
  return board;
}

// The party's fighters or its pet, by their numbers on the board.
std::vector<int> packed(const FerrowFestival& road, bool areFighters) {
  std::vector<int> numbers;
  for (const Value& member : road.getMemberInfos()) {
    if (ferrow::isFighter(member) != areFighters) continue;
    const int type = member["partner_type"].toInt();
    const bool isLent = type == ferrow::LentHero || type == ferrow::LentPet;
    numbers.push_back(isLent ? -member["table_id"].toInt() : member["partner_id"].toInt());
  }
  return numbers;
}

struct Chosen {
  std::vector<int> own, lent;
};
Chosen parted(const std::vector<int>& numbers) {
  Chosen chosen;
  for (int number : numbers) {
    if (number > 0) {
      chosen.own.push_back(number);
    } else {
      chosen.lent.push_back(-number);
    }
  }
  return chosen;
}

// The party in the form that requests take, with other heroes or another pet.
Value partyWith(const FerrowFestival& road, const std::vector<int>* heroes,
                const std::vector<int>* pets) {
  const Chosen hero = parted(heroes ? *heroes : packed(road, true)),
               pet = parted(pets ? *pets : packed(road, false));
  return {{"partner_ids", joinText(hero.own, "|")},
          {"rent_partner_ids", joinText(hero.lent, "|")},
          {"pet_id", joinText(pet.own, "|")},
          {"rent_pet_id", joinText(pet.lent, "|")}};
}

}  // namespace

void chooseParty(BaseWindow& asker) {
  FerrowFestival& road = model<FerrowFestival>();
  Board board = boardOf(allHeroes());
  board.max = tables::misc->ferrowForestPartnerNum;
  board.chosen = packed(road, true);
  board.preview = [](const std::vector<int>& numbers) {
    const int lent = static_cast<int>(parted(numbers).lent.size());
    const auto price = ferrow::priceOfHelpers(lent, false);
    if (!price) return tr("FERROW_TOO_MANY_LENT");
    return lent == 0 ? tr("FERROW_CHOOSE_PARTY") : tr("FERROW_LENT_PRICE", *price);
  };
  board.choose = [&road](const std::vector<int>& numbers, Done done) {
    const int lent = static_cast<int>(parted(numbers).lent.size());
    if (!ferrow::priceOfHelpers(lent, false)) return toast(tr("FERROW_TOO_MANY_LENT"));
    road.setSelectTeam(partyWith(road, &numbers, nullptr), std::move(done));
  };
  openBoard(asker, {.title = "FERROW_PARTY"}, std::move(board));
}

void choosePet(BaseWindow& asker) {
  FerrowFestival& road = model<FerrowFestival>();
  if (packed(road, true).empty()) {
    toast(tr("FERROW_NOBODY"));
    return chooseParty(asker);
  }
  Board board = boardOf(allPets());
  board.chosen = packed(road, false);
  board.choose = [&road](const std::vector<int>& numbers, Done done) {
    road.setSelectTeam(partyWith(road, nullptr, &numbers), std::move(done));
  };
  openBoard(asker, {.title = "FERROW_PET"}, std::move(board));
}

void chooseFriend(BaseWindow& asker) {
  FerrowFestival& road = model<FerrowFestival>();
  std::vector<Ref<Unit>> others = allHeroes();
  std::erase_if(others, [&road](const Ref<Unit>& unit) {
    return !road.getHeroStatus(unit->getTableID()).empty();
  });
  Board board = boardOf(others);
  board.choose = [&road](const std::vector<int>& numbers, Done done) {
    const Chosen chosen = parted(numbers);
    road.setExtraPartner({{"partner_ids", joinText(chosen.own, "|")},
                          {"rent_partner_ids", joinText(chosen.lent, "|")}},
                         std::move(done));
  };
  openBoard(asker, {.title = "FERROW_FRIEND"}, std::move(board));
}

}  // namespace vyn
