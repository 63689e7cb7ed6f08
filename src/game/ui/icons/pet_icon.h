#pragma once

#include "base/vyn.h"

namespace vyn {

class Pet;

// A pet in its ring, with its stars below.
struct PetIcon {
  bool hideName = false;
  bool plainBorder = false;  // also for one that has awoken
  bool enlarge = false;
  bool namePlate = false;  // below the ring
};
// Adds the node "layout", whose names are those of the pet slots.
void setPetAvatar(Node& container, const Ref<Pet>& pet, const PetIcon& options = {});
void setPetAvatarNewUI(Node& container, const Ref<Pet>& pet, const PetIcon& options = {});

// The ring with the pet alone: all that the two looks and the pet's card share.
Ref<Node> petInRing(const Pet& pet, const char* layout, bool plainBorder = false);

}  // namespace vyn
