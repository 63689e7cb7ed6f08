#pragma once

#include "game/guide/guide_window_base.h"

namespace vyn {

// Teaches a window when the player opens it for the first time. The table guide_function says which
// windows have such a guide, and guide_new has its steps; no code is needed. Only a window with a
// button that a step waits for reports when that is pressed:
//
//   sendGudieBtnClick("btn_skin");
void sendGudieBtnClick(std::string_view button);
inline void checkReload(std::string_view button) { sendGudieBtnClick(button); }

// Begins the guide that is due in this window, which also happens whenever a window has opened.
void checkFirstInGuide(const std::string& window);
void goNextGuideNewWnd(int step, int guide);

// The window "guide_new": one step. `nowGuideID` is its row, `nowFuncID` the guide's, and
// `nextGuideID` the step that follows when it isn't the row's own.
class GuideNewWindow : public GuideWindowBase {
 public:
  void willOpen(const Value& params) override;

  // Ends the step if it waits for this button. Any other one ends the guide, which will begin
  // again.
  void goToNextGuide(std::string_view button);

 private:
  void giveWay();  // hides while something covers its place
  bool takesTouch(Point world);
  void touchEnded();
  void goOn();
  static void finish(int guide);

  int step_ = 0, guide_ = 0, next_ = 0;
};

}  // namespace vyn
