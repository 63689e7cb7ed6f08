#pragma once

#include "base/pictures/effect.h"
#include "game/events/festivals/grab_gifts/grab_gifts.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/window.h"

// The windows that the three events have in common. Each has its own copy of them:
//
//   using KiteWindow = WindowOf<Kite, GiftsWindow>;
//   WINDOW(KiteWindow)
namespace vyn {

template <class Event, class Window>
struct WindowOf : Window {
  WindowOf() : Window(model<Event>()) {}
};

// The gifts that are on offer, and those that the player can send.
class GiftsWindow : public BaseWindow {
 protected:
  explicit GiftsWindow(GrabGifts& gifts) : gifts_(gifts) {}
  // The player reaches for a gift that nobody has emptied yet.
  virtual void reachFor(const Value& gift);
  void showResult(const Value& gift, const Value& reply);

 private:
  enum Page { Offered, Emptied, Own };

  void willOpen(const Value&) override;
  void loadState(Done loaded) override;
  void showState() override;
  void fillGift(LayoutHost& cell, const Value& gift);
  void fillKind(LayoutHost& cell, int kind);

  GrabGifts& gifts_;
  Timer watching_;
};

// How many of the `kind`, and with which words?
class GiftSendWindow : public BaseWindow {
 protected:
  explicit GiftSendWindow(GrabGifts& gifts) : gifts_(gifts) {}
  virtual void send(int kind, int count, const std::string& words);

 private:
  void willOpen(const Value& params) override;

  GrabGifts& gifts_;
  CountPicker picker_;
};

// What the player has grabbed out of the `gift`: it opens with a tap, unless it is `revealed`. No
// `crystal` means that others were faster.
class GrabbedGiftWindow : public BaseWindow {
 protected:
  explicit GrabbedGiftWindow(GrabGifts& gifts) : gifts_(gifts) {}

 private:
  void willOpen(const Value& params) override;
  void playSuccess(const Value& params);
  void playFailed();
  void playAward();

  GrabGifts& gifts_;
  Ref<SpineEffect> glow_;
  bool isRevealed_ = false;
};

// Who has how much of it.
void showGiftRecord(BaseWindow& asker, GrabGifts& gifts, const Value& gift);

}  // namespace vyn
