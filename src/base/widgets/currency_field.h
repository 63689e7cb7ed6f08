#pragma once

#include "base/windows/widget.h"

namespace vyn {

// Shows how much the player has of something: a picture, the count, and a "+" that leads to more.
class CurrencyField : public BaseNode {
 public:
  // The feature that gives more; without one there is no "+".
  explicit CurrencyField(std::string_view picture, std::string_view more = {});
  // A count that changes pulses, so that the player sees it.
  void show(const std::string& count);

 private:
  bool hasShown_ = false;
};

}  // namespace vyn
