#pragma once

#include <functional>
#include <string>

#include "base/vyn.h"
#include "engine/widgets/button.h"

namespace vyn {

// The box in which the start asks the player something. It needs no window table and no layouts,
// so that an update can still be fetched when those are broken. There is one, used again and again.
class StartupAlert : public Node {
 public:
  struct Question {
    std::string text;
    std::string yes;
    std::string no = {};  // without it there is one button
    std::function<void(bool yes)> answer = {};
    bool staysOpen = false;  // its buttons can be pressed again and again
  };
  StartupAlert();
  // A question that comes while another one is open is dropped.
  void ask(Question question);

 private:
  void press(bool yes);

  Ref<Label> text_;
  Ref<Button> yes_, no_;
  Question question_;
  bool takesAnswers_ = false;
};

}  // namespace vyn
