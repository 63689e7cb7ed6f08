#include "engine/scene/edit_box.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/scene/input.h"
#include "engine/scene/layout_kind.h"

namespace engine {
namespace {

constexpr float margin = 10;  // on both sides of the text
constexpr float caretWidth = 2;
constexpr float ownDrag = 8;  // a drag this far along the text selects, and scrolls no list
constexpr double blinking = 0.5;

}  // namespace

EditBox::EditBox(Size size, std::string_view picture)
    : picture_(picture.empty() ? make<Sprite>() : make<Sprite>(picture)),
      window_(make<ClipNode>(Size())),
      line_(make<Node>()),
      label_(make<Label>()),
      placeholder_(make<Label>()),
      caretMark_(make<ColorLayer>(Color{}, Size{})),
      selectionMark_(make<ColorLayer>(Color{80, 140, 255, 110}, Size{})),
      composedMark_(make<ColorLayer>(Color{}, Size{})) {
  addChild(picture_);
  addChild(window_);
  window_->addChild(line_);
  line_->addChild(placeholder_);
  line_->addChild(selectionMark_);
  line_->addChild(label_);
  line_->addChild(composedMark_);
  line_->addChild(caretMark_);
  for (const Ref<Label>& label : {label_, placeholder_}) label->setAnchor(0, 0.5f);
  setPlaceholderColor({150, 140, 140});
  setCascadeOpacity(true);
  touch().setOwn([this](Touch& touch) { touched(touch); });
  setContentSize(size);
}

void EditBox::setContentSize(Size size) {
  Node::setContentSize(size);
  picture_->setContentSize(size);
  window_->setPosition(margin, 0);
  window_->setContentSize({std::max(0.0f, size.width - 2 * margin), size.height});
  show();
}

void EditBox::setSlice(float left, float bottom, float right, float top) {
  picture_->setSlice(left, bottom, right, top);
}

void EditBox::setText(std::string_view text) {
  letters_ = lettersOf(text);
  composed_.clear();
  caret_ = mark_ = letters_.size();
  show();
}

void EditBox::setPlaceholder(std::string_view text) { placeholder_->setText(text); }
void EditBox::setPlaceholderColor(Color color) { placeholder_->setTextColor(color); }

void EditBox::setFontSize(float size) {
  label_->setFontSize(size);
  placeholder_->setFontSize(size);
  show();
}

void EditBox::setTextColor(Color color) {
  label_->setTextColor(color);
  caretMark_->setColor(color);
  composedMark_->setColor(color);
}

void EditBox::setPassword(bool password) {
  keyboard_.password = password;
  show();
}

void EditBox::edit() { input().edit(this); }

void EditBox::beginEditing() {
  isEditing_ = true;
  caret_ = mark_ = letters_.size();
  show();
  listener_(EditEvent::Began);
}

void EditBox::endEditing() {
  // Text that is still being composed counts as well: a player who taps "Send" sees it in the box.
  if (!composed_.empty()) type(textOf(composed_));
  isEditing_ = false;
  mark_ = caret_;
  show();
  listener_(EditEvent::Ended);
  listener_(EditEvent::Return);
}

// A box that is removed while it is edited sends no events: its window is closing.
void EditBox::onExit() {
  if (isEditing_) {
    listener_.set(*this, {});
    input().edit(nullptr);
  }
  Node::onExit();
}

void EditBox::pressKey(Key key, bool selecting) {
  if (!composed_.empty()) return;  // the input method handles the keys
  const bool isSelected = caret_ != mark_;
  const size_t first = std::min(caret_, mark_), last = std::max(caret_, mark_);
  switch (key) {
    case Key::Back:
      return input().edit(nullptr);
    case Key::Return:
      input().edit(nullptr);
      return input().keyPressed(key);  // sends or confirms what was typed
    case Key::Backspace:
      if (!isSelected && caret_ > 0) --mark_;
      return replaceSelection({});
    case Key::Delete:
      if (!isSelected && caret_ < letters_.size()) ++mark_;
      return replaceSelection({});
    case Key::Left:
      return moveCaret(isSelected && !selecting ? first : caret_ - (caret_ > 0), selecting);
    case Key::Right:
      return moveCaret(isSelected && !selecting ? last : caret_ + (caret_ < letters_.size()),
                       selecting);
    case Key::Home:
      return moveCaret(0, selecting);
    case Key::End:
      return moveCaret(letters_.size(), selecting);
    case Key::SelectAll:
      mark_ = 0;
      return moveCaret(letters_.size(), true);
  }
}

void EditBox::type(std::string_view text) {
  composed_.clear();
  std::u32string letters = lettersOf(text);
  std::erase_if(letters, [](char32_t letter) { return letter < U' ' || letter == 0x7F; });
  replaceSelection(letters);
}

void EditBox::compose(std::string_view text) {
  composed_ = lettersOf(text);
  if (!composed_.empty() && caret_ != mark_) return replaceSelection({});
  show();
}

void EditBox::replaceSelection(std::u32string_view letters) {
  const size_t first = std::min(caret_, mark_), selected = std::max(caret_, mark_) - first;
  if (maxLength_ > 0) {
    const size_t others = letters_.size() - selected;
    letters = letters.substr(0, maxLength_ - std::min(maxLength_, others));
  }
  caret_ = mark_ = first + letters.size();
  if (selected == 0 && letters.empty()) return show();
  letters_.replace(first, selected, letters);
  show();
  listener_(EditEvent::Changed);
}

void EditBox::moveCaret(size_t to, bool selecting) {
  caret_ = to;
  if (!selecting) mark_ = to;
  show();
}

std::string EditBox::selectedText() const {
  if (keyboard_.password) return "";
  const size_t first = std::min(caret_, mark_);
  return textOf(std::u32string_view(letters_).substr(first, std::max(caret_, mark_) - first));
}

Keyboard EditBox::keyboard() const {
  Keyboard keyboard = keyboard_;
  keyboard.field = worldBounds();
  return keyboard;
}

void EditBox::touched(Touch& touch) {
  if (!isEditing_) {
    if (touch.phase == Touch::Phase::Ended && touch.isInside()) {
      edit();
      moveCaret(letterAt(touch.point), false);
    }
    return;
  }
  if (touch.phase == Touch::Phase::Began) moveCaret(letterAt(touch.point), false);
  if (touch.phase == Touch::Phase::Moved) {
    if (touch.reach.x >= ownDrag) touch.takeOver();
    moveCaret(letterAt(touch.point), true);
  }
}

size_t EditBox::letterAt(Point world) const {
  const float x = line_->fromWorld(world).x;
  const std::vector<float> places = label_->letterPlaces();
  size_t letter = 0;
  while (letter < letters_.size() && x > (places[letter] + places[letter + 1]) / 2) ++letter;
  return letter;
}

void EditBox::show() {
  text_ = textOf(letters_);
  std::u32string shown = letters_;
  shown.insert(caret_, composed_);
  if (keyboard_.password) shown.assign(shown.size(), U'\u2022');
  label_->setText(textOf(shown));
  placeholder_->setVisible(shown.empty());

  const std::vector<float> places = label_->letterPlaces();
  const size_t end = caret_ + composed_.size();
  const float height = label_->fontSize() * 1.2f, top = height / 2;
  auto mark = [&](ColorLayer& layer, size_t from, size_t to, Rect place) {
    layer.setVisible(isEditing_ && from < to);
    layer.setPosition(places[from], place.y);
    layer.setContentSize({places[to] - places[from], place.height});
  };
  mark(*selectionMark_, std::min(caret_, mark_), std::max(caret_, mark_), {0, -top, 0, height});
  mark(*composedMark_, caret_, end, {0, -top, 0, 1});
  caretMark_->setPosition(places[end], -top);
  caretMark_->setContentSize({caretWidth, height});
  caretMark_->setVisible(isEditing_);
  blink_.cancel();
  if (isEditing_) {
    blink_ = every(blinking, [this] { caretMark_->setVisible(!caretMark_->visible()); });
  }

  // Scrolls no farther than it takes to keep the caret in view.
  const Size view = window_->contentSize();
  const float room = std::max(0.0f, view.width - caretWidth);
  const float hidden = std::clamp(-line_->position().x, places[end] - room, places[end]);
  const float max = std::max(0.0f, places.back() - room);
  line_->setPosition(isEditing_ ? -std::clamp(hidden, 0.0f, max) : 0, view.height / 2);
}

static const LayoutKind editKind("edit",
                                 [](const std::string& picture) {
                                   return make<EditBox>(Size(), picture);
                                 },
                                 {sliceSetting<EditBox>(),
                                  {"hint", &EditBox::setPlaceholder},
                                  {"hint_color", &EditBox::setPlaceholderColor},
                                  {"font", &EditBox::setFontSize},
                                  {"text_color", &EditBox::setTextColor},
                                  {"max", &EditBox::setMaxLength},
                                  {"numbers", [](EditBox& box) { box.setNumberPad(true); }},
                                  {"capital", [](EditBox& box) { box.setCapitalFirst(true); }},
                                  {"password", [](EditBox& box) { box.setPassword(true); }}});

}  // namespace engine
