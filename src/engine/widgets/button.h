#pragma once

#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/scene/touch.h"

namespace engine {

// A push button with a picture for each of its states. Without a pressed picture it shrinks a
// little, and without a disabled one it turns grey.
//
//   button->onTap([this] { close(); });
class Button : public Node {
 public:
  explicit Button(std::string_view normal = {}, std::string_view pressed = {},
                  std::string_view disabled = {});

  void setPictures(std::string_view normal, std::string_view pressed = {},
                   std::string_view disabled = {});
  // "images/ui/close" stands for close-normal.png, close-selected.png and close-disabled.png; what
  // ends with ".png" is the one picture of all states.
  void setPictureSet(const std::string& pictures);
  // Colours that multiply the picture.
  void setTints(Color normal, Color pressed);
  // As in Sprite: borders that keep their width when the button gets another size.
  void setSlice(float left, float bottom, float right, float top);
  void setContentSize(Size size) override;
  // Takes touches in a larger area, in whose middle the picture keeps its size.
  void setContainerSize(Size size);
  // The title stands in the middle.
  Label& title();
  void setTitle(std::string_view text) { title().setText(text); }

  void onTap(std::function<void()> action, TapOptions options = {}) {
    engine::onTap(*this, std::move(action), std::move(options));
  }
  // A disabled button shows it and takes no touches.
  void setEnabled(bool enabled);
  bool isEnabled() const { return isEnabled_; }
  // Always looks pressed, as the chosen one of several tabs does.
  void setHighlighted(bool highlighted);
  bool isPressed() const { return isPressed_; }

 protected:
  // The finger was lifted while it was on the button.
  virtual void tapped() {}

 private:
  void touched(const Touch& touch);
  void setPressed(bool pressed);
  void show();
  void center();

  std::string normal_, pressed_, disabled_;
  Color normalTint_, pressedTint_;
  Ref<Sprite> picture_;
  Ref<Label> title_;
  bool hasOwnSize_ = false, isEnabled_ = true, isHighlighted_ = false, isPressed_ = false;
};

}  // namespace engine
