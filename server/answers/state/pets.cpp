#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/heroes/pets/pet_care.h"
#include "names/mid.h"
#include "server/answers/tasks/awakening.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

// Only a pet that is out of its egg grows.
template <class Step>
Value growPet(Value& player, const Value& request, Step step) {
  const Ref<Pet> pet = loadPet(player, request["pet_id"]);
  if (!pet->isBorn()) throw Refusal{notPossible};
  step(*pet);
  saveGrowth(player, *pet);
  return {{"exp", pet->getExp()}, {"equips", pet->getEquips()}};
}

int lastPetColor() { return static_cast<int>(vyn::tables::misc->maxPetColor); }

}  // namespace

// -- Hatching

ANSWER(mid::PET_SUMMON) {
  const vyn::HeroTable& table = *vyn::tables::hero;
  const int id = request["table_id"].toInt();
  const bool hasIt = std::ranges::any_of(
      player["pets"], [id](const Value& pet) { return Pet::from(pet)->getFirstTableID() == id; });
  if (hasIt || !isInTable(table.getPetsIgnoreShow(), id) || table.beforeAwaken(id)) {
    throw Refusal{notPossible};
  }
  if (itemCount(player, table.getEgg(id)) > 0) {
    takeItem(player, table.getEgg(id), 1);
  } else {
    takeItem(player, table.stoneID(id), vyn::TotalStarSuipian[table.initialStar(id)]);
  }
  return grantPet(player, id, world.now());
}

ANSWER(mid::PET_CLEAN_CD) {
  const Ref<Pet> pet = loadPet(player, request["pet_id"]);
  if (pet->isBorn()) throw Refusal{notPossible};
  pay(player, "crystal", pet->getClearCDCost(world.now()));
  const int64_t saved = std::max<int64_t>(pet->getHatchEnd() - world.now(), 0);
  petOf(player, request["pet_id"]).set("birthday", pet->getBirthday() - saved);
  return Value::record();
}

ANSWER(mid::PET_SET_SHOW) {
  const Ref<Pet> pet = loadPet(player, request["pet_id"]);
  if (pet->isBorn()) return Value::record();
  if (world.now() < pet->getHatchEnd()) throw Refusal{notPossible};
  petOf(player, request["pet_id"]).set("is_born", 1).set("is_show", 1);
  countDeed(player, {.name = deed::petHatched, .id = pet->getTableID()});
  return Value::record();
}

// -- Growth

ANSWER(mid::PET_FEED) {
  return growPet(player, request, [&](Pet& pet) { drinkExp(player, pet, request); });
}

ANSWER(mid::PET_USE_EXP_ITEMS) {
  return growPet(player, request, [&](Pet& pet) {
    for (const Value& drink : request["items"]) drinkExp(player, pet, drink);
  });
}

ANSWER(mid::PET_EVOLVE) {
  return growPet(player, request, [&](Pet& pet) {
    if (pet.getStar() >= vyn::PET_TOTAL_STARS) throw Refusal{notPossible};
    takeItem(player, pet.getSuiPianID(), vyn::StarLevelSuipian[pet.getStar() + 1]);
    pet.setStar(pet.getStar() + 1);
    countDeed(player, {.name = deed::heroStarred, .id = pet.getTableID()});
  });
}

ANSWER(mid::PET_EQUIP) {
  return growPet(player, request,
                 [&](Pet& pet) { wearFromBag(player, pet, request["equip_index"].toInt()); });
}

ANSWER(mid::PET_ONE_KEY_EQUIP) {
  return growPet(player, request, [&](Pet& pet) { autoEquip(player, pet, false); });
}

ANSWER(mid::PET_ADVANCE) {
  return growPet(player, request, [&](Pet& pet) { promote(player, pet, lastPetColor()); });
}

ANSWER(mid::PET_ONE_KEY_UP) {
  return growPet(player, request, [&](Pet& pet) {
    autoEquip(player, pet, true);
    if (pet.getColor() < lastPetColor()) promote(player, pet, lastPetColor());
  });
}

ANSWER(mid::PET_UPGRADE_ALL_SKILL) {
  return growPet(player, request, [&](Pet& pet) {
    for (const auto& [slot, count] : skillSteps(request)) {
      const int held = pet.getSkillLevel(slot);
      if (held == 0 || count > pet.getSkillLimitLevel(slot) - held) throw Refusal{notPossible};
      pet.setSkillLevel(slot, held + count);
      takeItem(player, static_cast<int>(vyn::tables::misc->skillBookItem),
               pet.getBooksSpent(slot, count));
      countDeed(player, {.name = deed::skillRaised, .id = pet.getTableID(), .count = count});
    }
  });
}

ANSWER(mid::PET_AWAKE) {
  const Ref<Pet> pet = loadPet(player, request["pet_id"]);
  if (!vyn::petCare::isReadyToAwaken(*pet)) throw Refusal{notPossible};
  dropAwakening(player, pet->getTableID());
  countDeed(player, {.name = deed::heroAwakened, .id = pet->afterAwakenID()});
  return petOf(player, request["pet_id"]).set("table_id", pet->afterAwakenID());
}

// The veteran's first pet, a moment before.
PREPARATION(pet_about_to_awaken) {
  petOf(player, 1).set("table_id", 10003001).set("equips", Value::list({1, 1, 0}));
}

}  // namespace server
