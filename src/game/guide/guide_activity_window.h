#pragma once

#include "game/guide/guide_window_base.h"

namespace vyn {

// The window "guide_activity": points at something once, and has nothing to do with the first
// guide. Any touch closes it, and still reaches what lies beneath.
class GuideActivityWindow : public GuideWindowBase {
 public:
  void willOpen(const Value& params) override;
  // Without a text the speaker is hidden.
  void setStencil(const std::string& text, Size size, Point middle, const GuideOptions& how = {});
};

// Opens it over a control, with a text of the table guide_activity.
void showActivityGuide(const Node& control, int textID, const GuideOptions& how = {});

}  // namespace vyn
