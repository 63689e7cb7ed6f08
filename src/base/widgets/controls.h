#pragma once

#include "base/vyn.h"
#include "engine/widgets/button.h"

// The small things that nearly every window has, in the game's look.
namespace vyn {

// A button with a caption that always fits. By default it is blue, and 195 by 66:
//
//   textbutton ok_btn "@CONFIRM_TEXT" style green at 50%,70
//
//   style green             blue, green, gold, red or plain
//   caption_name txt_ok     lets the code find the caption; setTexts() also takes the button's name
//   font 20                 otherwise the letters follow the height
class TextButton : public Button {
 public:
  explicit TextButton(std::string_view caption = {});
  void setFontSize(float size);
  void setContentSize(Size size) override;

 private:
  bool hasOwnFontSize_ = false;
};

// A sum of money: a label with the money's picture at its left. It has a text's settings, and
// begins at its position:
//
//   price cost "crystal" style value at 82,176
class PriceLabel : public Label {
 public:
  explicit PriceLabel(const std::string& money = {});
  // The name of a kind of money in the table eco_type, or the path of a picture; empty for none.
  void setMoney(const std::string& money);

 protected:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override;

 private:
  Ref<Sprite> icon_;
};

// An EditBox that can be read on a panel says "input", with its hint as its text:
//
//   input code "@INPUT_EXCHANGE_CODE" size 420,58 max 20 at 50%,160

// Grey like a disabled button, but it takes taps: its action says why nothing comes of it.
void setDull(Button& button, bool dull = true);

// Gives a button the tints of a colour mode; 0 is blue.
void setButtonColors(Button& button, int colorMode);

}  // namespace vyn
