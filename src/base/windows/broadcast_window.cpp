#include "base/text/marked_text.h"
#include "base/windows/base_window.h"
#include "engine/scene/label.h"

namespace vyn {
namespace {

// The window "broadcast": a line of news across the screen. Its `text` may have colours. A tap on
// it sends it away, and is felt below it all the same.
class BroadcastWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    showColoredText(*label("top_text"), params["text"].text());
    onTap("top_word_bg", [this] { close(); }, {.swallow = false, .scale = PressScale()});
  }
};

WINDOW(BroadcastWindow)

}  // namespace
}  // namespace vyn
