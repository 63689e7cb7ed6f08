#pragma once

#include "base/windows/widget.h"

namespace vyn {

// Buttons that one finger slides over: it is always on one of them, or on none. They stand where
// the caller has put them; where two overlap, the earlier one is touched.
class SlideMenu : public Node {
 public:
  struct Item {
    Ref<Button> button;
    std::function<void()> reached = {}, left = {};  // by the finger
    std::function<void()> tapped = {};              // it lifted here
  };
  SlideMenu();

  void addItem(Item item);
  virtual void removeItem(const Ref<Button>& button);
  void clear();
  // Counted from 1; empty where there is none.
  Ref<Button> getItemAtIndex(int index) const;

 protected:
  const std::vector<Item>& items() const { return items_; }
  // Updates which buttons are highlighted.
  void showHighlights();
  virtual bool isHighlighted(const Ref<Button>& button) const { return button == touched_; }

 private:
  const Item* itemAt(Point world) const;
  void hear(const Touch& touch);
  void touchItem(const Item* item);

  std::vector<Item> items_;
  Ref<Button> touched_;
  std::function<void()> left_;  // of the touched one
};

// At most one of its buttons is chosen, and looks pressed for as long: the countries of a map, for
// example. The pages of a window are a TabBar.
class ExclusiveMenu : public SlideMenu {
 public:
  // `chosen` is called when it wasn't the chosen one before.
  void addItem(const Ref<Button>& button, std::function<void()> chosen);
  void removeItem(const Ref<Button>& button) override;

  const Ref<Button>& getSelectedItem() const { return selected_; }
  int getSelectedIndex() const;                     // from 1; 0 while none is chosen
  void setSelectedIndex(int index);                 // as if it had been tapped
  void setSelectedItem(const Ref<Button>& button);  // calls nobody
  void unselectAll() { setSelectedItem({}); }

 protected:
  bool isHighlighted(const Ref<Button>& button) const override;

 private:
  Ref<Button> selected_;
};

// A box with a title and texts below it, as high as they need.
class TipsLayer : public BaseNode {
 public:
  TipsLayer();
  void setTitle(std::string_view title);
  void addDescText(std::string_view text);
  void clearAllDescText();
  void setWidth(float width);

 private:
  void arrange();
  float width_ = 0;
};

// Explains the button that the finger rests on:
//
//   Ref<TipsLayer> tips = make<TipsLayer>();
//   tips->setPosition(80, 220);
//   menu->setTipsLayer(tips);
//   menu->addItem(skillButton, tables::skill->name(skill), tables::skill->desc(skill));
class TipsMenu : public SlideMenu {
 public:
  void setTipsLayer(const Ref<TipsLayer>& layer);
  void addItem(const Ref<Button>& button, const std::string& title, const std::string& text);

 private:
  Ref<TipsLayer> tips_;
};

}  // namespace vyn
