#include "base/windows/toast.h"

#include "base/text/text.h"
#include "base/windows/window_manager.h"
#include "engine/scene/action.h"

namespace vyn {
namespace {

// The window "toast". Its params: the text `message`, and `callback` for when it has gone. With
// `stays` it waits to be closed.
class ToastWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const Ref<Label> text = label("message");
    text->setText(params["message"].text());
    const Size size = text->contentSize();
    node("plate")->setContentSize({size.width + 72, size.height + 30});
    callback_ = params["callback"];
    if (!params["stays"]) after(secondsToRead(text->text()), [this] { close(); });
  }
  void didClose(const Value&) override { callback_(); }

 private:
  static double secondsToRead(const std::string& text) { return 1.4 + 0.045 * utf8len(text); }

  Value callback_;
};

}  // namespace

WINDOW(ToastWindow)

void toast(std::string_view text, Value callback) {
  if (WindowManager::get().isWindowOpen("toast")) closeWindow("toast", {.immediately = true});
  openWindow("toast", {{"message", text}, {"callback", std::move(callback)}});
}

}  // namespace vyn
