#include "base/windows/broadcast_window.h"

#include "base/text/marked_text.h"

namespace vyn {

void BroadcastWindow::willOpen(const Value& params) {
  updateText(params);
  touch().setSwallow(false);
  onTap("top_word_bg", [this] { close(); }, {.swallow = false, .scale = PressScale()});
}

void BroadcastWindow::updateText(const Value& params) {
  showColoredText(*label("top_text"), params["text"].text());
}

WINDOW(BroadcastWindow)

}  // namespace vyn
