#pragma once

#include "base/requests/ask.h"
#include "game/heroes/growth/exp_potions.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/hero/pet.h"

// The steps of a pet's growth that its own requests leave unfinished. Each applies the whole change
// to the pet and the bag once the server has confirmed, even if the window has closed by then.
// `done` is called in any case.
namespace vyn::petCare {

void feed(const Ref<Pet>& pet, int item, int64_t count, const Done& done);
void feed(const Ref<Pet>& pet, const ExpPotions& potions, const Done& done);
void wear(const Ref<Pet>& pet, const EquipPlan& plan, const Done& done);
void wearAndAdvance(const Ref<Pet>& pet, const EquipPlan& plan, const Done& done);
void trainSkill(const Ref<Pet>& pet, int slot, const Done& done);  // by one level

// It lacks a star, and the player has the pieces for it.
bool isReadyToEvolve(const Pet& pet);
// It has an awakened form, and wears the item that awakens it.
bool isReadyToAwaken(const Pet& pet);
void awaken(const Ref<Pet>& pet, const Done& done);

}  // namespace vyn::petCare
