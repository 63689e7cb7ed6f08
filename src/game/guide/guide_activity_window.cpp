#include "game/guide/guide_activity_window.h"

#include "base/windows/window_manager.h"
#include "game/guide/guide_tables.h"

namespace vyn {

WINDOW(GuideActivityWindow)

void GuideActivityWindow::willOpen(const Value&) {
  speaker_ = 10001001;
  setShown({{"speech", false}, {"click_node", false}});
  addBlockLayer({.color = {0, 0, 0, 0}, .closes = false});
  touch().setFilter([this](Point) {
    close();
    return false;
  });
}

void GuideActivityWindow::setStencil(const std::string& text, Size size, Point middle,
                                     const GuideOptions& how) {
  light(middle, size, how.style());
  node("speech")->setVisible(!text.empty());
  if (text.empty()) return;
  say(text, how.mirrored);
  speakAt(how.tip);
}

void showActivityGuide(const Node& control, int textID, const GuideOptions& how) {
  openWindow("guide_activity");
  withWindow<GuideActivityWindow>("guide_activity", [&](GuideActivityWindow& guide) {
    const Rect bounds = control.worldBounds();
    guide.setStencil(tables::guideActivity->desc(textID), {bounds.width, bounds.height},
                     guide.fromWorld(bounds.middle()), how);
  });
}

}  // namespace vyn
