#include "game/heroes/pets/pet_care.h"

#include "base/names/constants.h"
#include "base/tables/item.h"
#include "game/state/player/self_player.h"
#include "game/tasks/missions/task.h"

namespace vyn::petCare {
namespace {

Done afterPlan(const Ref<Pet>& pet, const EquipPlan& plan, const Done& done) {
  return done.after(selfPlayer(), [pet, plan] { plan.applyTo(*pet); });
}

}  // namespace

void feed(const Ref<Pet>& pet, int item, int64_t count, const Done& done) {
  const int64_t exp = count * tables::item->exp(item);
  pet->feed({{"item_id", item}, {"item_num", count}},
            done.after(selfPlayer(), [pet, exp] { pet->addExp(exp, ownLevelCap()); }));
}

void feed(const Ref<Pet>& pet, const ExpPotions& potions, const Done& done) {
  pet->selfDrink(potions.items, done.after(selfPlayer(), [pet, exp = potions.exp] {
    pet->addExp(exp, ownLevelCap());
  }));
}

void wear(const Ref<Pet>& pet, const EquipPlan& plan, const Done& done) {
  pet->oneKeyEquip(plan.slots, afterPlan(pet, plan, done));
}

void wearAndAdvance(const Ref<Pet>& pet, const EquipPlan& plan, const Done& done) {
  pet->oneKeyPowerUp(afterPlan(pet, plan, done));
}

// The request counts its books by the level that is to come.
void trainSkill(const Ref<Pet>& pet, int slot, const Done& done) {
  const int level = pet->getSkillLevel(slot);
  pet->setSkillLevel(slot, level + 1);
  pet->skilllevelUp({slot},
                    {selfPlayer(),
                     [=](int code, const Value& reply) {
                       if (code != error::OK) pet->setSkillLevel(slot, level);
                       done(code, reply);
                     }},
                    {1});
}

bool isReadyToEvolve(const Pet& pet) {
  return pet.getStar() < PET_TOTAL_STARS && pet.getSuiPian() >= StarLevelSuipian[pet.getStar() + 1];
}

bool isReadyToAwaken(const Pet& pet) {
  if (pet.isAwaken() || pet.afterAwakenID() <= 0) return false;
  for (int slot = 1; int item : pet.getEquipIDs()) {
    if (nth(pet.getEquips(), slot++) > 0 && tables::item->isAwakenItem(item) != 0) return true;
  }
  return false;
}

void awaken(const Ref<Pet>& pet, const Done& done) {
  Ask(selfPlayer(), mid::PET_AWAKE, {{"pet_id", pet->getPetID()}})
      .onOk([pet](const Value& record) {
        if (!record.has("table_id")) return;
        pet->populate(record);
        pet->setPlayerID(selfPlayer().playerID);
        model<Task>().loadTaskByType(TaskType::AWAKE, {}, true);  // its missions are over
      })
      .then(done);
}

}  // namespace vyn::petCare
