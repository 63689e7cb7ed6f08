#pragma once

#include "base/widgets/currency_field.h"

// The player's money and items, at the top of a window.
namespace vyn {

// One field of a bar.
struct EcoSlot {
  int type = 0;            // of EconomicType, or an item
  std::string money = {};  // any other kind: its name in the eco_type table
  std::string icon = {};   // if not its usual one
  // Shows a "+". For money it leads to the usual place; for an item it needs `add`.
  bool hasAddButton = false;
  std::function<void()> add = {};
  float scale = 1;  // of the icon, which at 1 fills its place
  // For money that isn't in the player's record, such as an event's points.
  std::function<int64_t()> amount = {};
};

// Fields side by side, which keep themselves up to date.
class CurrencyBar : public LayoutHost {
 public:
  void update();
  // When off, only update() changes the numbers: for a window that mustn't reveal a draw early.
  void setLive(bool isLive) { isLive_ = isLive; }
  void touchEnable(bool enabled);
  // "1,200,000", or "85/120" for energy.
  static std::string amount(int type);

 protected:
  CurrencyBar(std::vector<EcoSlot> slots, int colorMode);
  void nameField(size_t index, const std::string& field, const std::string& count);

  std::vector<Ref<CurrencyField>> fields_;

 private:
  std::vector<EcoSlot> slots_;
  bool isLive_ = true;
};

// Gold, crystals and energy. Its nodes are "coin", "txt_coin" and "coin_btn", and the same for
// "crystal" and "energy".
class EcoSidebar : public CurrencyBar {
 public:
  explicit EcoSidebar(int colorMode = 0);
  // Lets snow lie on it in winter.
  void addSnow();
};

// Up to four kinds of money or items that a feature uses. Its nodes are "eco_1", "pos_icon_1",
// "txt_eco_val_1" and so on:
//
//   make<EcoDisplaySidebar>(std::vector<EcoSlot>{{fishCoin}, {EconomicType::CRYSTAL}});
class EcoDisplaySidebar : public CurrencyBar {
 public:
  explicit EcoDisplaySidebar(std::vector<EcoSlot> slots, int colorMode = 0);
};

}  // namespace vyn
