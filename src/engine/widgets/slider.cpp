#include "engine/widgets/slider.h"

#include "engine/scene/layout_kind.h"
#include "engine/scene/touch.h"

namespace engine {
namespace {

constexpr float ownDrag = 8;  // a drag this far along the bar scrolls no list below it

// A picture whose round ends keep their shape however long it is.
Ref<Sprite> makeBar(std::string_view picture) {
  Ref<Sprite> bar = picture.empty() ? make<Sprite>() : make<Sprite>(picture);
  const float end = bar->pictureSize().height / 2;
  bar->setSlice(end, 0, end, 0);
  return bar;
}

}  // namespace

Slider::Slider(std::string_view bar, std::string_view fill, std::string_view knob)
    : bar_(makeBar(bar)),
      fill_(makeBar(fill)),
      knob_(knob.empty() ? make<Sprite>() : make<Sprite>(knob)) {
  setAnchor(0.5f, 0.5f);
  for (const Ref<Sprite>& part : {bar_, fill_, knob_}) addChild(part);
  bar_->setAnchor(0.5f, 0.5f);
  fill_->setAnchor(0, 0.5f);
  knob_->setAnchor(0.5f, 0.5f);
  touch().setOwn([this](Touch& touch) { touched(touch); });
  const Size size = bar_->contentSize();
  setContentSize({size.width, std::max(size.height, knob_->contentSize().height)});
}

void Slider::setContentSize(Size size) {
  Node::setContentSize(size);
  bar_->setContentSize({size.width, bar_->pictureSize().height});
  bar_->setPosition(size.width / 2, size.height / 2);
  show();
}

void Slider::setRange(float lowest, float highest) {
  lowest_ = lowest;
  highest_ = std::max(lowest, highest);
  setValue(value_);
}

void Slider::setValue(float value) {
  value_ = std::clamp(value, lowest_, highest_);
  show();
}

void Slider::show() {
  const Size size = contentSize();
  const float part = highest_ > lowest_ ? (value_ - lowest_) / (highest_ - lowest_) : 0;
  knob_->setPosition(size.width * part, size.height / 2);
  // The filling lies inside the bar's edge.
  const float edge = (bar_->pictureSize().height - fill_->pictureSize().height) / 2;
  fill_->setPosition(edge, size.height / 2);
  fill_->setContentSize({std::max(0.0f, size.width * part - edge), fill_->pictureSize().height});
}

void Slider::change(float value) {
  const float before = value_;
  setValue(value);
  if (value_ != before) changed_(value_);
}

void Slider::touched(Touch& touch) {
  if (touch.phase == Touch::Phase::Cancelled) return change(valueBefore_);
  if (touch.phase == Touch::Phase::Began) valueBefore_ = value_;
  if (touch.reach.x >= ownDrag) touch.takeOver();
  const float part = fromWorld(touch.point).x / std::max(1.0f, contentSize().width);
  change(lowest_ + part * (highest_ - lowest_));
}

// "images/ui/slider" stands for slider_back.png, slider_fill.png and slider_thumb.png.
static const LayoutKind sliderKind("slider",
                                   [](const std::string& pictures) {
                                     return make<Slider>(pictures + "_back.png",
                                                         pictures + "_fill.png",
                                                         pictures + "_thumb.png");
                                   },
                                   {{"range", &Slider::setRange}, {"value", &Slider::setValue}});

}  // namespace engine
