#pragma once

#include "base/models/model.h"
#include "game/state/hero/pet.h"

namespace vyn {

// Watches the eggs, and presents each pet that has hatched as soon as the player is free for it.
// It ticks only while there is one to wait for.
class GlobalTimer : public BaseModel {
 public:
  void checkIsMakingChild();
  bool isTicking() const { return handle.running(); }

 private:
  void onTimer();
  bool mayPresent() const;
  void present(const Ref<Pet>& pet);

  Timer handle;
  bool isAsking_ = false;
  int64_t nextTry_ = 0;  // after a failure; the server's second
};

// Opens "pet_main" at one of the player's pets.
void openPet(const Pet& pet);

}  // namespace vyn
