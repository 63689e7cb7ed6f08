#pragma once

#include "base/windows/base_window.h"
#include "game/items/element/element_frame.h"
#include "game/state/hero/hero.h"

namespace vyn {

// What a hero's element equipment and its catalogue have in common: a filtered list of pieces, the
// selected one in the middle, and the pages with the costs of strengthening it and the materials
// from taking it apart. Their params are `hero` and `pos`, a slot.
class ElementView : public BaseWindow {
 protected:
  struct Piece {
    int id = 0;  // the element id; 0 for none
    int lv = 0;
    ElementItemSource type = ElementItemSource::Equipping;
    int item() const;
    int kind() const;  // of ElementEquipType
  };
  enum class Page { Equip, Strth, Decompose };

  // Takes the params, and sets up the controls that both have.
  void begin(const Value& params);
  // All that the list shows without a filter.
  virtual std::vector<Piece> showItems() const = 0;
  // How a piece looks in the list and in the middle.
  virtual ElementFrame frameOf(const Piece& piece) const = 0;
  virtual void updateMiddleContainer();

  void updateRightContainer(bool selectsFirst = false);
  void updateRightShow(Page page);
  bool isForOthers(int item) const;  // was made for another hero

  Ref<Hero> hero_;
  int pos_ = 1;
  bool isSpShow_ = true;  // also what was made for other heroes
  Piece selected_;
  std::vector<Piece> shown_;

 private:
  void select(const Piece& piece);
  void markSelected(LayoutHost& cell, const Piece& piece);
  std::string createDescStr() const;
  void updateStrthContainer();
  void updateDecomposeContainer();
  void showSelectedOn(std::string_view container);

  int selectElement_ = 0;  // of ElementType; 0 for all
  Page rightShowType_ = Page::Equip;
  Ref<Node> selectEffect_;
};

}  // namespace vyn
