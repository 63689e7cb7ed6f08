#pragma once

#include "base/windows/message_box.h"

namespace vyn {

// The window "alert": a question whose buttons carry pictures, as events like to ask. Its callback
// gets true or false once the window has closed. Params, each of which may be missing:
//
//   alertType  of AlertType: one button or two, and what they show
//   message    a list of lines
//   callback   gets the answer
//   yesText    pictures in place of the usual captions
//   noText
//   color      of the text: "#44454d"
//   align      of ui_align
//   showGuide  it belongs to a running guide, whose window goes with it
class AlertWindow : public MessageBox {
 public:
  static Ref<BaseWindow> open(int alertType, Value message, Value callback = {}, Value params = {});
  // Without an answer. `closed` is called once it has gone.
  static void close(Value closed = {});
  void willOpen(const Value& params) override;
  void didClose(const Value& params) override;

  bool showGuide = false;

 private:
  void showMessage(const Value& params);
  void showButtons(const Value& params);
};

}  // namespace vyn
