#pragma once

#include "base/vyn.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"

// What windows stand on. A frame is the first line of a layout, and is named "background".
namespace vyn {

// A panel with a ribbon, a title and a close button. The window's own nodes go between y 36 and
// 100%-76, and 40 from the sides:
//
//   dialog background "@EXCHANGE_CODE_TITLE" size 580,330 ribbon green
//
//   ribbon green            activity, blue, green, purple, red or yellow; else the window's colour
//   title_name txt_title    what the code calls the title, if not "title"
//   close_name close_btn    the same for "close"
//   no_close                for a dialog that has to be answered
//   help rule_btn           a round "?" of this name beside the title
//
// It is only as high as the rows of its list need, unless it has tabs or something stands beside
// the list. While it is open it grows with them, and doesn't shrink.
//
// The panel is named "panel" and the ribbon "theme".
class DialogFrame : public Node {
 public:
  explicit DialogFrame(std::string_view title = {});

  Label& title() const { return *title_; }
  const Ref<Button>& closeButton() const { return close_; }
  void setRibbon(const std::string& color);
  // Applies what the window's row says where the layout says nothing.
  void fillIn(const std::string& title, int colorMode);

  void setContentSize(Size size) override;
  void fitTo(ListView& list);

 private:
  void setHeightOf(Node& part, float height);

  Ref<Sprite> panel_, ribbon_;
  Ref<Label> title_;
  Ref<Button> close_;
  bool hasOwnRibbon_ = false;
  Weak<ListView> fitted_;  // of several lists, the one that was filled first
  float fullHeight_ = 0;   // that the layout has given it
};

// For a list that was filled with push(); show() does so by itself. Does nothing outside a dialog.
void fitDialogTo(ListView& list);

// The whole screen, on the cloth of the window's colour mode and under the top bar, which takes
// all above y 648. It gets the usual bar unless willOpen() calls addTopSidebar() for another:
//
//   page background "@ARENA_TITLE"
//
//   backdrop "images/maps/arena.png"   in place of the cloth
//   no_bar                             for a page with its own way back
class PageFrame : public Node {
 public:
  explicit PageFrame(std::string title = {});

  void setBackdrop(const std::string& picture);
  bool hasBackdrop() const { return static_cast<bool>(backdrop_); }

  const std::string title;  // empty: that of the window's row
  bool hasTopBar = true;

 private:
  Ref<Sprite> backdrop_;
};

}  // namespace vyn
