#include "game/ui/dialogs/picture_guide.h"

#include "game/ui/window.h"

namespace vyn {
namespace {

struct GuideParams : Object {
  PictureGuide guide;
};

// The window "pic_tip" {path}.
class PictureTipWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    picture("img")->setPicture(params["path"].text());
    onTap("background", [this] { close(); }, {.sound = "ui_close_window"});
  }
};
WINDOW(PictureTipWindow)

}  // namespace

WINDOW(PictureGuideWindow)

Ref<BaseWindow> openPictureGuide(const PictureGuide& guide) {
  const Ref<GuideParams> params = make<GuideParams>();
  params->guide = guide;
  return openWindow(guide.window, {{"guide", params}});
}

void PictureGuideWindow::willOpen(const Value& params) {
  showGuide(params["guide"].as<GuideParams>()->guide);
}

void PictureGuideWindow::showGuide(PictureGuide guide) {
  guide_ = std::move(guide);
  setTexts({{"title", tr(guide_.title)}});
  const bool hasPages = guide_.pictures.size() > 1;
  setShown({{"left_btn", hasPages}, {"right_btn", hasPages}, {"page", hasPages}});
  onTap("left_btn", [this] { turn(-1); }, {.scale = PressScale()});
  onTap("right_btn", [this] { turn(1); }, {.scale = PressScale()});
  turn(0);
}

void PictureGuideWindow::turn(int pages) {
  const int count = std::max(static_cast<int>(guide_.pictures.size()), 1);
  guide_.page = (guide_.page - 1 + pages + count) % count + 1;
  picture("img")->setPicture(nth(guide_.pictures, guide_.page));
  const std::string caption = nth(guide_.captions, guide_.page);
  setTexts({{"caption", caption.empty() ? "" : tr(caption)},
            {"page", format("%'d/%'d", guide_.page, count)}});
}

}  // namespace vyn
