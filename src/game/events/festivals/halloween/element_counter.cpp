#include "game/events/festivals/halloween/element_counter.h"

#include <algorithm>

#include "base/text/format.h"
#include "engine/scene/action.h"
#include "engine/scene/clip.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

constexpr Size size{54, 74};  // of a roll
constexpr double second = 1;

}  // namespace

std::string ElementCounter::textOf(int64_t count) {
  return format("%06d", std::clamp<int64_t>(count, 0, 999'999));
}

ElementCounter::ElementCounter() {
  setContentSize({6 * step, size.height});
  for (int place = 0; place < 6; ++place) {
    Sprite& plate = add(make<Sprite>());
    plate.setStyle("plate");
    plate.setContentSize(size);
    plate.setPosition(static_cast<float>(place) * step, 0);
    plate.setAnchor(0, 0);
    rolls_.push_back({Ref<Node>(&plate.add(make<ClipNode>(size))), {}});
  }
  show(0);
}

Ref<Label> ElementCounter::addDigit(const Roll& roll, char digit, float y) {
  const Ref<Label> label = make<Label>(std::string(1, digit), 46);
  label->setTextColor({255, 224, 138});
  label->setAnchor(0.5f, 0.5f);
  label->setPosition(size.width / 2, y);
  roll.window->addChild(label);
  return label;
}

void ElementCounter::show(int64_t count) {
  rolling_.cancel();
  text_ = textOf(count);
  for (size_t place = 0; place < rolls_.size(); ++place) {
    rolls_[place].window->removeAllChildren();
    rolls_[place].digit = addDigit(rolls_[place], text_[place], size.height / 2);
  }
}

void ElementCounter::rollTo(int64_t count, std::function<void()> arrived) {
  const std::string wanted = textOf(count);
  if (text_ == wanted) return arrived();
  for (size_t place = 0; place < rolls_.size(); ++place) {
    if (text_[place] == wanted[place]) continue;
    text_[place] = text_[place] == '9' ? '0' : static_cast<char>(text_[place] + 1);
    turn(rolls_[place], text_[place]);
  }
  rolling_ = after(second, [this, count, arrived] { rollTo(count, arrived); });
}

void ElementCounter::turn(Roll& roll, char next) {
  const float middle = size.height / 2;
  const Ref<Label> old = std::exchange(roll.digit, addDigit(roll, next, middle + size.height));
  old->run(sequence(moveTo(second, {size.width / 2, middle - size.height}), removeSelf()));
  roll.digit->run(moveTo(second, {size.width / 2, middle}));
}

}  // namespace vyn
