#pragma once

#include "base/windows/base_window.h"
#include "game/heroes/enchant/enchanting.h"

namespace vyn {

// The window "fumo": the player picks a hero, one of the things that it wears, and the materials to
// enchant it with.
class FumoWindow : public BaseWindow {
 public:
  FumoWindow();
  ~FumoWindow() override;

  void setHero(const Ref<Hero>& hero);

 private:
  void willOpen(const Value& params) override;
  void showState() override;
  void didOpen(const Value& params) override;

  void showGear();
  void updateEquipByID(int slot);
  void chooseEquip(int slot);
  void showChosen();  // with no materials picked
  std::pair<int, int> enchantmentOfChosen() const;
  void updateEquipAttr();
  void showAttributes(std::string_view list, int level);  // as they are at this level
  void updateProcess(bool preview);

  void showMaterials();
  void fillMaterial(LayoutHost& cell, const Backpack::Entry& material);
  void repeatWhileHeld(Node& node, float pressed, std::function<bool()> step);
  bool addMaterial(const Backpack::Entry& material);

  void enchant();
  void offerQuickEnchant();
  Done celebrate();

  Enchanting& enchanting_ = model<Enchanting>();
  Ref<Hero> hero_;
  int equipIndex = 0;
  std::optional<EnchantChoice> choice_;  // while an item is chosen
  std::pair<int, int> known_;            // its enchantment, when it was chosen
  Timer hold_;
};

}  // namespace vyn
