#pragma once

#include "base/models/model.h"

namespace vyn {

constexpr int energyPerPurchase = 120;

// Buys energy for crystals, at a price that rises with each purchase of a day.
class AddEnergy : public BaseModel {
 public:
  void onRegister() override;
  // Buys at once, without a question.
  void addEnergy(Done done = {});
  // How many purchases a day the player's VIP level and privilege card allow.
  static int allowed();
};

// Asks whether to buy energy, and buys it. A player with potions may drink one instead. Maps and
// fights, which ask because energy is needed, skip the first test of whether it is full.
enum class EnergyCap { TestFirst, Skip };
void offerEnergy(Object& asker, int colorMode = 0, EnergyCap cap = EnergyCap::TestFirst);

}  // namespace vyn
