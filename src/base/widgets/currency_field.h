#pragma once

#include "base/windows/widget.h"

namespace vyn {

// Shows how much the player has of something: a picture, the count, and a "+" that leads to more.
class CurrencyField : public BaseNode {
 public:
  // Without a way to more there is no "+".
  explicit CurrencyField(std::string_view picture, std::function<void()> more = {});
  // A count that changes pulses, so that the player sees it.
  void show(const std::string& count);

  // A bar gives them names of its own.
  Ref<Sprite> icon;
  Ref<Label> count;
  Ref<Button> plus;

 private:
  bool hasShown_ = false;
};

}  // namespace vyn
