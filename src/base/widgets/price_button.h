#pragma once

#include <functional>
#include <optional>
#include <string>

#include "base/widgets/controls.h"

// What something costs, on the button that takes it.
namespace vyn {

// A name in the table eco_type, or the path of a picture; empty for none. Throws for any other.
std::string pictureOfMoney(const std::string& money);

// Returns how much the player has of a kind of money; nothing for an unknown kind.
struct Wallet {
  std::function<std::optional<int64_t>(const std::string& money)> amount;
};

// Every "textbutton" of a layout is one. It shows its price below the caption, or beside it where
// the button is low or very wide:
//
//   textbutton draw_btn "@DRAW_TEN" price "crystal" style gold at 50%,70
//
//   node<PriceButton>("draw_btn")->setPrice(100);
//
//   price "crystal"         the money, as that of a PriceLabel; code can name it, too
//   price_name txt_cost     what the code calls the price, if not "price"
//   price_sign "X"          stands before the number
//
// setTexts({{"txt_cost", 100}}) sets the price, too.
//
// When it says something else after a tap, be it a price in place of "Free", the second half of a
// double tap doesn't count as a tap on the new one: "Apply" doesn't "Withdraw" at once.
class PriceButton : public TextButton {
 public:
  explicit PriceButton(std::string_view caption = {});
  void setTitle(std::string_view text);
  void setContentSize(Size size) override;

  void setMoney(const std::string& money);
  // 0 is "Free". When the player owns less, it is red on a grey button, which still takes taps and
  // says why. For money that is known by its name the button looks up what is owned, and keeps up
  // with it. Call it after setEnabled().
  void setPrice(int64_t price, std::optional<int64_t> owned = {});
  void hidePrice();
  void setPriceSign(const std::string& sign) { sign_ = sign; }
  Label& price();
  bool isTooExpensive() const { return isTooExpensive_; }
  // The caption and the price, without the numbers.
  std::string words();

 protected:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override;

 private:
  void judge();
  void arrange();

  Ref<Label> label_;
  Ref<Sprite> icon_;
  std::string money_, sign_;
  std::string words_;  // that were last read on it
  int64_t price_ = 0;
  std::optional<int64_t> owned_;  // as it was given
  bool isTooExpensive_ = false, isListening_ = false;
  float usualFont_ = 0;     // of the caption alone; 0 until it is known
  float captionWidth_ = 0;  // that it was arranged for
};

// A price that has fallen: struck through, and otherwise as a PriceLabel.
//
//   oldprice full "crystal" at 82,176
class OldPrice : public PriceLabel {
 public:
  explicit OldPrice(const std::string& money = {});

 protected:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override;

 private:
  Ref<Node> line_;
};

}  // namespace vyn
