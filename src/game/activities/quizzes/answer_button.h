#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

// One of the four answers to a question, which can be marked.
class AnswerButton : public LayoutHost {
 public:
  enum Mark { None, Chosen, Right, Wrong };

  AnswerButton();
  void show(const std::string& text);  // without a mark
  void mark(Mark mark);

  // Puts four of them into the host's node "answers". `tapped` gets the place, from 1.
  static std::vector<Ref<AnswerButton>> addTo(LayoutHost& host,
                                              const std::function<void(int place)>& tapped);
};

}  // namespace vyn
