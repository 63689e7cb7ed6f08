#include "engine/widgets/check_box.h"

#include "engine/graphics/pictures.h"
#include "engine/scene/layout_kind.h"

namespace engine {

CheckBox::CheckBox(std::string_view off, std::string_view on) : Button(off), off_(off), on_(on) {
  if (!on_.empty()) pictures().picture(on_).texture->ready();  // read ahead
}

void CheckBox::setOn(bool on) {
  isOn_ = on;
  setPictures(on ? on_ : off_);
}

void CheckBox::tapped() {
  setOn(!isOn_);
  changed_(isOn_);
  playTapSound("ui_button_click");  // last, since it may have switched the sounds on
}

// "images/ui/check" stands for check_off.png and check_on.png.
static const LayoutKind checkKind("check",
                                  [](const std::string& pictures) {
                                    return make<CheckBox>(pictures + "_off.png",
                                                          pictures + "_on.png");
                                  },
                                  {{"on", [](CheckBox& box) { box.setOn(true); }}});

}  // namespace engine
