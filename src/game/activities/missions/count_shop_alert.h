#pragma once

#include "base/windows/message_box.h"

namespace vyn {

// The window "count_shop_alert": asks about a purchase, and whether a bargain token shall be used
// for it. Its params are `txt`, what it says instead `with_token`, the `callback` that gets the
// answer about the token, and perhaps a `title`.
class CountShopAlertWindow : public MessageBox {
 public:
  static Ref<BaseWindow> open(Value txt, Value callback, Value params = {});

  void willOpen(const Value& params) override;

 private:
  bool usesToken_ = false;
};

}  // namespace vyn
