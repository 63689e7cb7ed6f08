#include "base/widgets/menus.h"

#include "base/look_up.h"
#include "engine/scene/label.h"

namespace vyn {

SlideMenu::SlideMenu() {
  touch().setHitTest([this](Point own) { return itemAt(toWorld(own)) != nullptr; });
  touch().setOwn([this](Touch& touch) { hear(touch); });
}

void SlideMenu::addItem(Item item) {
  item.button->touch().setEnabled(false);  // the menu does it
  addChild(item.button);
  items_.push_back(std::move(item));
}

void SlideMenu::removeItem(const Ref<Button>& button) {
  if (touched_ == button) touchItem(nullptr);
  std::erase_if(items_, [&](const Item& item) { return item.button == button; });
  button->removeFromParent();
}

void SlideMenu::clear() {
  while (!items_.empty()) removeItem(Ref(items_.back().button));
}

Ref<Button> SlideMenu::getItemAtIndex(int index) const { return nth(items_, index).button; }

const SlideMenu::Item* SlideMenu::itemAt(Point world) const {
  const auto item = std::ranges::find_if(items_, [&](const Item& one) {
    return one.button->visible() && one.button->touch().contains(world);
  });
  return item == items_.end() ? nullptr : &*item;
}

void SlideMenu::hear(const Touch& touch) {
  const Item* item = itemAt(touch.point);
  const auto tapped = item ? item->tapped : nullptr;
  const bool isOver = touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Cancelled;
  touchItem(isOver ? nullptr : item);
  if (touch.phase == Touch::Phase::Ended && tapped) tapped();
}

void SlideMenu::touchItem(const Item* item) {
  const Ref<Button> button = item ? item->button : nullptr;
  if (button == touched_) return;
  const auto left = std::exchange(left_, item ? item->left : nullptr);
  const auto reached = item ? item->reached : nullptr;
  touched_ = button;
  showHighlights();
  if (left) left();
  if (reached) reached();
}

void SlideMenu::showHighlights() {
  for (const Item& item : items_) item.button->setHighlighted(isHighlighted(item.button));
}

// -- One chosen

void ExclusiveMenu::addItem(const Ref<Button>& button, std::function<void()> chosen) {
  SlideMenu::addItem({.button = button, .tapped = [this, button = button.get(), chosen] {
                        if (selected_ == button) return;
                        setSelectedItem(button);
                        if (chosen) chosen();
                      }});
}

void ExclusiveMenu::removeItem(const Ref<Button>& button) {
  if (selected_ == button) unselectAll();
  SlideMenu::removeItem(button);
}

int ExclusiveMenu::getSelectedIndex() const {
  const auto chosen = std::ranges::find(items(), selected_, &Item::button);
  return chosen == items().end() ? 0 : static_cast<int>(chosen - items().begin()) + 1;
}

void ExclusiveMenu::setSelectedIndex(int index) {
  const auto tapped = nth(items(), index).tapped;
  if (tapped) return tapped();
  unselectAll();
}

void ExclusiveMenu::setSelectedItem(const Ref<Button>& button) {
  selected_ = button;
  showHighlights();
}

bool ExclusiveMenu::isHighlighted(const Ref<Button>& button) const {
  return button == selected_ || SlideMenu::isHighlighted(button);
}

// -- Explanations

TipsLayer::TipsLayer() {
  loadRes("windows/tips");
  width_ = background()->contentSize().width;
  arrange();
}

void TipsLayer::setTitle(std::string_view title) { label("Label_name")->setText(title); }

void TipsLayer::addDescText(std::string_view text) {
  constexpr float margin = 18;
  Label& label = node("desc_layer")->add(make<Label>(text, 20));
  label.setShadow();
  label.setWrapWidth(width_ - 2 * margin);
  label.setAnchor(0, 1);
  arrange();
}

void TipsLayer::clearAllDescText() {
  node("desc_layer")->removeAllChildren();
  arrange();
}

void TipsLayer::setWidth(float width) {
  width_ = width;
  arrange();
}

// The texts hang below the title, and the box ends where they do.
void TipsLayer::arrange() {
  constexpr float head = 56, foot = 18, gap = 6;
  const Ref<Node> texts = node("desc_layer");
  float height = 0;
  for (const Ref<Node>& text : texts->children()) {
    text->setPosition(0, -height);
    height += text->contentSize().height + gap;
  }
  const Size box{width_, head + height + foot};
  setContentSize(box);
  background()->setContentSize(box);
  label("Label_name")->setPosition(18, box.height - head / 2);
  texts->setPosition(18, box.height - head);
}

void TipsMenu::setTipsLayer(const Ref<TipsLayer>& layer) {
  if (tips_) tips_->removeFromParent();
  tips_ = layer;
  tips_->setVisible(false);
  addChild(tips_, 1);
}

void TipsMenu::addItem(const Ref<Button>& button, const std::string& title,
                       const std::string& text) {
  SlideMenu::addItem({.button = button,
                      .reached =
                          [this, title, text] {
                            if (!tips_) return;
                            tips_->clearAllDescText();
                            tips_->setTitle(title);
                            tips_->addDescText(text);
                            tips_->setVisible(true);
                          },
                      .left =
                          [this] {
                            if (tips_) tips_->setVisible(false);
                          }});
}

}  // namespace vyn
