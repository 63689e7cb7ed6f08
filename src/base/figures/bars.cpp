#include "base/figures/bars.h"

#include <cmath>

#include "base/text/colors.h"

namespace vyn {

ExpBar::ExpBar(Parts parts)
    : parts_(std::move(parts)),
      room_{parts_.size.width - 2 * parts_.border, parts_.size.height - 2 * parts_.border},
      endWidth_(parts_.end->contentSize().width) {
  setContentSize(parts_.size);
  const float middle = parts_.size.height / 2;
  if (parts_.background) {
    parts_.background->setContentSize(parts_.size);
    parts_.background->setAnchor(0, 0.5f);
    parts_.background->setPosition(0, middle);
    addChild(parts_.background);
  }
  parts_.bar->setContentSize(room_);
  parts_.bar->setAnchor(0, 0.5f);
  parts_.bar->setPosition(parts_.border, middle);
  addChild(parts_.bar);
  parts_.end->setAnchor(1, 0.5f);
  addChild(parts_.end);
  setPercent(100);
}

void ExpBar::setPercent(float percent) {
  percent = std::clamp(percent, 0.5f, 100.f);
  const float filled = room_.width * percent / 100;
  if (auto gauge = parts_.bar.as<Gauge>()) {
    gauge->setPercent(percent);
  } else {
    // Below its natural width it would lose its ends, so it is squeezed as a whole.
    const float natural = std::min(parts_.bar->pictureSize().width, room_.width);
    parts_.bar->setContentSize({std::max(filled, natural), room_.height});
    parts_.bar->setScaleX(std::min(filled / natural, 1.f));
  }
  parts_.end->setPosition(parts_.border + filled, parts_.size.height / 2);
  parts_.end->setScaleX(std::min(filled / endWidth_, 1.f));
}

ProgressBar::ProgressBar(Ref<Sprite> picture) : picture_(std::move(picture)) {
  setCascadeOpacity(true);
  addChild(picture_);
}

void ProgressBar::setBarSize(float width, float height) {
  if (window_) removeChild(*window_);
  window_ = make<ClipNode>(Size{width, height});
  window_->setCascadeOpacity(true);
  window_->addChild(picture_);
  addChild(window_);
  setContentSize({width, height});
  show(getPercent());
}

void ProgressBar::show(float percent) {
  picture_->setContentSize({percent * contentSize().width, contentSize().height});
}

void ProgressBar::setPercent(float percent, double seconds, std::function<void()> done) {
  const bool hasSize = contentSize().width > 0;
  percent_.moveTo(hasSize ? std::clamp(percent, 0.f, 1.f) : 0, seconds, std::move(done));
}

SplitLine::SplitLine(const Settings& settings) {
  constexpr float longest = 1280;
  const bool dotted = settings.type == SplitlineType::DOTED;
  if (settings.size > longest || (!dotted && settings.type != SplitlineType::SOLID)) return;
  Ref<Sprite> mask = make<Sprite>("images/line_mask.png");
  mask->setContentSize({settings.size, 3});
  if (settings.align != SplitLineAlign::LEFT) mask->setPosition(settings.offset, 0);
  auto& window = add(make<ClipNode>(mask), 5);

  const std::string tile = dotted ? "windows/common/icons/bg_split_line.png"
                                  : "windows/common/icons/bg_split_line_solid.png";
  Size tileSize = make<Sprite>(tile)->contentSize();
  for (float x = 0; x < settings.size; x += tileSize.width) {
    window.add(make<Sprite>(tile)).setPosition(x, 1);
  }
  setContentSize({settings.size, tileSize.height + 4});
  setCascadeColor(true);
  window.setCascadeColor(true);
  cascadeOpacityBelow();
  setColor(settings.color);
  if (settings.align == SplitLineAlign::CENTER) setAnchor(0.5f, 0);
  if (settings.align == SplitLineAlign::RIGHT) setAnchor(1, 0);
  if (settings.isVertical) setRotation(90);
}

void SplitLine::setColor(std::string_view colorText) {
  if (auto color = convertHex2RGB(colorText)) setColor(*color);
}

}  // namespace vyn
