#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/windows/base_window.h"
#include "engine/widgets/button.h"
#include "game/ui/rewards/reward.h"

namespace vyn {
namespace {

// The window "count": how many? Its params, of which only `callback` is needed:
//
//   title         above all
//   item          shown with its name
//   start, least  1 each
//   most          a number, or a function that works it out anew at each change
//   step          how many a press of plus or minus changes
//   price         of one, or a function that gets the count and answers the whole price
//   money         which the price is in, as the eco_type table names it: "crystal"
//   callback      gets the count once the window has closed
class CountWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    params_ = params;
    if (params.has("title")) label("title")->setText(params["title"].text());
    if (params.has("item")) {
      const Reward item{params["item"].toInt()};
      item.showIcon(*node("icon"));
      label("name")->setText(tables::item->name(item.id));
    }
    node("cost")->setVisible(params.has("price"));
    picture("money")->setPicture(tables::ecoType->getEcoPath(params["money"].text()));
    const int64_t step = params["step"].integer(1);
    onHold(*node("minus"), [this, step] { show(count_ - step); });
    onHold(*node("plus"), [this, step] { show(count_ + step); });
    onTap("max", [this] { show(most()); });
    onTap("ok", [this] {
      if (count_ > 0) close([callback = params_["callback"], count = count_] { callback(count); });
    });
    show(params["start"].integer(1));
  }

 private:
  int64_t most() const {
    const Value& most = params_["most"];
    return (most.isFunction() ? most() : most).integer(999);
  }

  // With nothing to be had it says 0.
  void show(int64_t count) {
    count_ = std::min(std::max(count, params_["least"].integer(1)), most());
    const Value& price = params_["price"];
    setTexts({{"count", count_},
              {"price", price.isFunction() ? price(count_) : Value(price.integer() * count_)}});
    button("minus")->setEnabled(count_ > params_["least"].integer(1));
    button("plus")->setEnabled(count_ < most());
    button("ok")->setEnabled(count_ > 0);
  }

  Value params_;
  int64_t count_ = 0;
};

WINDOW(CountWindow)

}  // namespace
}  // namespace vyn
