#pragma once

#include "base/vyn.h"

namespace vyn {

// A number on six rolls, as on an old till. Each digit only rolls forwards, one step a second, and
// all that differ roll at once.
class ElementCounter : public Node {
 public:
  static constexpr float step = 62;  // from one roll to the next

  // With zeros in front; more than six digits show six nines.
  static std::string textOf(int64_t count);

  ElementCounter();
  void show(int64_t count);  // at once
  void rollTo(int64_t count, std::function<void()> arrived);
  const std::string& text() const { return text_; }

 private:
  struct Roll {
    Ref<Node> window;  // shows one digit of it
    Ref<Label> digit;
  };
  Ref<Label> addDigit(const Roll& roll, char digit, float y);
  void turn(Roll& roll, char next);

  std::vector<Roll> rolls_;
  std::string text_;
  Timer rolling_;
};

}  // namespace vyn
