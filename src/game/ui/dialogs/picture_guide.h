#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// Explains something in pictures:
//
//   openWindow("pic_tip", {{"path", "windows/chocolate/map/guide.png"}});   any tap closes it
//   openPictureGuide({.pictures = {...}, .captions = {"POOL_GUIDE_1", "POOL_GUIDE_2"}});
struct PictureGuide {
  std::string title = "GUIDE_TITLE";       // the key of a translation
  std::vector<std::string> pictures = {};  // one per page; the arrows wrap around
  std::vector<std::string> captions = {};  // keys of translations; may be fewer
  int page = 1;                            // shown first
  Value closed = {};                       // called once it has closed
  std::string window = "picture_guide";    // its row of the window table, if it has its own
};
Ref<BaseWindow> openPictureGuide(const PictureGuide& guide);

// The base of guides that have a window name of their own: they call showGuide() in willOpen().
class PictureGuideWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didClose(const Value&) override { guide_.closed(); }

 protected:
  void showGuide(PictureGuide guide);

 private:
  void turn(int pages);

  PictureGuide guide_;
};

}  // namespace vyn
