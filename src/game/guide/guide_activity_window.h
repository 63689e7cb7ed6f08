#pragma once

#include "game/guide/guiding_window.h"

namespace vyn {

// The window "guide_activity": points at something once, and has nothing to do with the first
// guide. Any touch closes it, and still reaches what lies beneath.
class GuideActivityWindow : public GuidingWindow {
 public:
  void willOpen(const Value& params) override;
  // Without a text nobody is seen to speak.
  void setStencil(const std::string& text, Size size, Point middle, const Pointing& how = {});
};

// Opens it over a control, with a text of the table guide_activity.
void showActivityGuide(const Node& control, int textID, const Pointing& how = {});

}  // namespace vyn
