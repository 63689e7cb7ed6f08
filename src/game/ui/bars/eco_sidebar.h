#pragma once

#include "base/widgets/currency_field.h"

namespace vyn {

// What the player has, at the top of a window: gold, crystals and energy, or whatever an event
// counts. It keeps itself up to date.
//
//   make<EcoSidebar>();     its fields are named "coin", "crystal" and "energy"
//   make<EcoSidebar>({{.type = EconomicType::MANA}, {.type = fishCoin, .picture = "..."}});
class EcoSidebar : public Node {
 public:
  struct Slot {
    int type;                  // of EconomicType, or an item
    std::string picture = {};  // of an item; money has its own
    std::string more = {};     // the feature that gives more of an item
    float scale = 1;           // of the whole field
  };
  EcoSidebar();
  explicit EcoSidebar(std::vector<Slot> slots);

  void update();
  // Lets snow lie on it in winter.
  void addSnow();
  // "1,200,000", or "85/120" for energy.
  static std::string amount(int type);

 private:
  std::vector<Slot> slots_;
  std::vector<Ref<CurrencyField>> fields_;
};

}  // namespace vyn
