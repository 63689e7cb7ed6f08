#pragma once

#include "base/windows/widget.h"

namespace vyn {

// Shows how much the player has of something: a picture, the count, and a "+" that leads to more.
class CurrencyField : public BaseNode {
 public:
  // Without `more` there is no "+".
  explicit CurrencyField(std::string_view picture, std::function<void()> more = {});
  // The count pulses when it changes, so that the player notices.
  void show(const std::string& count);

  // Public, so that a bar can name them.
  Ref<Sprite> icon;
  Ref<Label> count;
  Ref<Button> plus;

 private:
  bool hasShown_ = false;
};

}  // namespace vyn
