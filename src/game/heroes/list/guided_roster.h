#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// A list of heroes through which the first guide leads: into a hero, and back out again. When it
// closes, the guide's next chapter begins at home.
class GuidedRoster : public BaseWindow {
 public:
  void playGuide() override;
  void didClose(const Value& params) override;

 protected:
  // Holds the list still and returns this hero's card, or one that will do instead; empty without
  // any.
  virtual Ref<Node> cardForGuide(int tableID) = 0;

 private:
  void pointAtHero();
  void showOnlyDialogGuide();
};

}  // namespace vyn
