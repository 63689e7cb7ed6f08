#pragma once

#include "base/windows/base_window.h"
#include "engine/widgets/list_view.h"
#include "game/items/common/item_texts.h"
#include "game/state/hero/unit.h"

namespace vyn {

// Fills a list with what an item adds and, for one that awakens, what the hero's practice does.
void listEquipAttrs(ListView& list, const Item& item, const Unit& hero);

// The window "equip_confirm": the card of a slot, with the one thing that can be done about it.
//
//   hero         a Hero, or with `is_pet` a Pet
//   item_index   the slot
//   color        whose equipment is shown, if not the present one
//   state        only a preview: nothing can be put on
//
// After the item was put on it sends HERO_EQUIP_CHANGED {item_index} to its own events(), and
// leaves closing to its opener. With nothing but `inscript_id` it shows that inscription.
class EquipConfirmWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void playGuide() override;
  void showState() override;

 private:
  enum class State { Quit, Equip, Compose, GainWay };

  void updateInscirption(int item);
  void showItem(int item);
  void showTips();
  State stateNow() const;
  std::string levelText() const;
  void act();
  void equipItems();
  void passGuideOn();

  Ref<Unit> hero_;
  Ref<Item> item_;
  int slot_ = 0, color_ = 0, guideID_ = 0;
  bool isPreview_ = false, isPet_ = false;
  State state_ = State::Quit;
};

// The window "item_compose": the recipe of the Item `item`, down to where its materials are found.
// With `isCompose` false it begins with where the item is found. Whenever something was made, it
// sends ITEM_CHANGED to its own events().
class ItemComposeWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void showState() override;

 private:
  void goTo(int item);
  void showPath();
  void showRecipe(int item);
  void compose();
  void afterCompose();

  std::vector<int> path_;  // from the item to the material that is shown
  bool isShowGainWay_ = false;
};

}  // namespace vyn
