#include "base/windows/toast.h"

#include "base/text/text.h"
#include "base/windows/window_manager.h"
#include "engine/scene/action.h"

namespace vyn {
namespace {

// The window "toast". Its params: the text `message`, and `callback` for when it has gone. With
// `stays` it waits to be closed; `textSize` and `position` {x, y} are for one that explains a
// control.
class ToastWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const Ref<Label> text = label("message");
    text->setText(params["message"].text());
    if (params.has("textSize")) text->setFontSize(params["textSize"].toInt());
    background()->setVisible(!params.has("position"));  // until it can be moved there
    const Size size = text->contentSize();
    node("plate")->setContentSize({size.width + 72, size.height + 30});
    callback_ = params["callback"];
    if (!params["stays"]) after(secondsToRead(text->text()), [this] { close(); });
  }
  void didOpen(const Value& params) override {
    if (params.has("position")) centreOn(params["position"]);
    background()->setVisible(true);
  }
  void didClose(const Value&) override { callback_(); }

 private:
  void centreOn(const Value& place) {
    const Point world{static_cast<float>(place["x"].number()),
                      static_cast<float>(place["y"].number())};
    for (const char* part : {"plate", "message"})
      node(part)->setPosition(background()->fromWorld(world));
  }

  static double secondsToRead(const std::string& text) { return 1.4 + 0.045 * utf8len(text); }

  Value callback_;
};

}  // namespace

WINDOW(ToastWindow)

void toast(std::string_view text, Value callback) {
  openAnew("toast", {{"message", text}, {"callback", std::move(callback)}});
}

}  // namespace vyn
