#include "engine/widgets/button.h"

#include "engine/files/files.h"
#include "engine/graphics/material.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/layout_kind.h"

namespace engine {

Button::Button(std::string_view normal, std::string_view pressed, std::string_view disabled)
    : picture_(make<Sprite>()) {
  setAnchor(0.5f, 0.5f);
  setCascadeOpacity(true);
  setCascadeColor(true);
  addChild(picture_, -1);
  setPictures(normal, pressed, disabled);
  touch().setOwn([this](Touch& touch) { touched(touch); });
}

void Button::setPictures(std::string_view normal, std::string_view pressed,
                         std::string_view disabled) {
  normal_ = normal;
  pressed_ = pressed;
  disabled_ = disabled;
  // Read ahead, or the first press would be seen late.
  if (!pressed.empty()) pictures().picture(pressed).texture->ready();
  touch().setPressScale(pressed.empty() ? PressScale::times(0.9f) : PressScale());
  show();
}

void Button::setPictureSet(const std::string& pictures) {
  if (pictures.empty() || pictures.ends_with(".png")) return setPictures(pictures);
  auto picture = [&](const char* state) {
    std::string path = pictures + state + ".png";
    return files().exists(path) ? path : std::string();
  };
  setPictures(pictures + "-normal.png", picture("-selected"), picture("-disabled"));
}

void Button::setTints(Color normal, Color pressed) {
  normalTint_ = normal;
  pressedTint_ = pressed;
  show();
}

void Button::show() {
  const bool isPressed = isPressed_ || isHighlighted_;
  const std::string& wanted = !isEnabled_ ? disabled_ : isPressed ? pressed_ : normal_;
  const std::string& shown = wanted.empty() ? normal_ : wanted;
  if (!shown.empty()) picture_->setPicture(shown);
  picture_->setColor(isPressed ? pressedTint_ : normalTint_);
  if (!isEnabled_ && disabled_.empty()) {
    picture_->setMaterial(Material::gray(1));
  } else {
    picture_->clearMaterial();
  }
  if (!hasOwnSize_) Node::setContentSize(picture_->contentSize());
  // A title stays where its button's kind has put it.
  const std::optional<Point> title = title_ ? std::optional(title_->position()) : std::nullopt;
  center();
  if (title && hasOwnSize_) title_->setPosition(*title);
}

void Button::center() {
  const Size size = contentSize(), picture = picture_->contentSize();
  picture_->setPosition((size.width - picture.width) / 2, (size.height - picture.height) / 2);
  if (title_) title_->setPosition(size.width / 2, size.height / 2);
}

void Button::setContentSize(Size size) {
  picture_->setContentSize(size);
  setContainerSize(size);
}

void Button::setContainerSize(Size size) {
  hasOwnSize_ = true;
  Node::setContentSize(size);
  center();
}

void Button::setSlice(float left, float bottom, float right, float top) {
  picture_->setSlice(left, bottom, right, top);
}

Label& Button::title() {
  if (!title_) {
    title_ = make<Label>();
    title_->setPosition(contentSize().width / 2, contentSize().height / 2);
    addChild(title_);
  }
  return *title_;
}

void Button::setEnabled(bool enabled) {
  isEnabled_ = enabled;
  touch().setEnabled(enabled);
  show();
}

void Button::setHighlighted(bool highlighted) {
  isHighlighted_ = highlighted;
  show();
}

void Button::setPressed(bool pressed) {
  if (pressed == isPressed_) return;
  isPressed_ = pressed;
  touch().showPressed(pressed);
  show();
}

void Button::touched(const Touch& touch) {
  const bool isOver = touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Cancelled;
  setPressed(!isOver && touch.isInside());
  if (touch.phase == Touch::Phase::Ended && touch.isInside()) tapped();
}

static Ref<Node> makeButton(const std::string& pictures) {
  Ref<Button> button = make<Button>();
  button->setPictureSet(pictures);
  return button;
}

static const LayoutKind buttonKind("button", makeButton,
                                   {sliceSetting<Button>(),
                                    {"image", &Button::setPictureSet},
                                    {"disabled",
                                     [](Button& button) { button.setEnabled(false); }}});

}  // namespace engine
