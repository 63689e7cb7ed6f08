#include "base/pictures/placing.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "guide_march_graphic": the march's rules in `pageNum` pictures, from `nowPage` on. Its `callback`
// is called once it has closed.
class GuideMarchGraphicWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    pageNum_ = std::max(params["pageNum"].toInt(1), 1);
    setShown({{"title", false}, {"left_btn", pageNum_ != 1}, {"right_btn", pageNum_ != 1}});
    onTap("left_btn", [this] { show((nowPage_ - 2 + pageNum_) % pageNum_ + 1); });
    onTap("right_btn", [this] { show(nowPage_ % pageNum_ + 1); });
    show(std::clamp(params["nowPage"].toInt(1), 1, pageNum_));
  }

  void didClose(const Value&) override { callback_(); }

  void show(int page) {
    nowPage_ = page;
    const std::string number = std::to_string(page);
    node("img")->removeAllChildren();
    addPicture(*node("img"), "windows/march/graphic/img" + number + ".png", {0.5f, 0.5f}, {})
        .setScale(0.88f);
    setTexts({{"caption", tr("GUIDE_MARCH_" + number)}});
  }

  Value callback_;
  int pageNum_ = 1, nowPage_ = 1;
};
WINDOW(GuideMarchGraphicWindow)

}  // namespace
}  // namespace vyn
