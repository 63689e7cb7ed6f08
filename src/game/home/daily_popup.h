#pragma once

#include "base/registered.h"
#include "base/vyn.h"

namespace vyn {

// One of the windows that greet the player on the day's first visit. They come one after the other:
// each calls `next` once, when it has closed or has nothing to show.
struct DailyPopup {
  enum Order { PicNotice = 1, SignIn, Welfare, SevenDayLogin, GiftPush } order;
  std::function<void(const Value& next)> show;
};

// Runs the one of this order, and then the rest. Coming home begins them, once in a run of the
// program, for a player whom no guide leads.
void openWindowInOrder(int index);

}  // namespace vyn
