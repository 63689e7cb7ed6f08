#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// Asks the player something. The action runs once the box has closed, so it may open the next one:
//
//   confirm(tr("RENAME_COST", price), [this] { rename(); });
//
// A text may be a list of lines. `settings` can hold every param of CommonAlertWindow, and `until`
// where the question is about something that ends, such as work under way: it closes then.
Ref<BaseWindow> confirm(Value text, Value action, Value settings = {});
// Tells the player something, with one button.
Ref<BaseWindow> notice(Value text, Value action = {}, Value settings = {});
// Tells why a request failed: what the server's error code means, else the given text, else that
// the connection is slow.
Ref<BaseWindow> errorAlert(const Value& reply, const std::string& text = {}, Value action = {});

// A window with buttons that answer. Once one of them has closed it, none answers any more, however
// quickly the player taps.
class MessageBox : public BaseWindow {
 public:
  bool holdsPlayer() const override { return true; }

 protected:
  struct Answer {
    // Gets {params, window}. Before the close, a true result keeps the box open.
    Value callback;
    int before = 1;     // 1: runs before the box closes; 0: once it has closed
    Value params = {};  // whatever the asker wants to have back
  };
  void press(const Answer& answer);
  // The same for the button that agrees, which sends the event ALERT_RIGHT_BUTTON before it acts.
  void agree(const Answer& answer);
};

// The window "common_alert". Its params, each of which may be missing:
//
//   type            CommonAlertType; two buttons unless it says one
//   txt             the text, or a list of lines
//   label           a node to show instead of the text
//   title           "TIP" unless it is given
//   leftName        captions of the buttons: "CANCEL" on the left, "OK" on the right and in
//   rightName         the middle
//   middleName
//   lcallback       what the left button does, and what the right or the middle one does
//   rcallback
//   lcallBefore     as in MessageBox::Answer
//   rcallBefore
//   callbackParams  handed to both callbacks
//   colorMode       of ColorMode
//   align, valign   ui_align and ui_valign of the text, left and centre unless given
//   width, height   of the text's box
//   showBegin       lines begin at the left edge
//   touchClose      a tap beside the box closes it
//   addNewComponent a function that gets the window when everything else is laid out
//
// Its empty panel comes in, and only then shows all this.
class CommonAlertWindow : public MessageBox {
 public:
  // `callback` belongs to the right or the middle button.
  static Ref<BaseWindow> open(int type, Value text, Value callback = {}, Value params = {},
                              int rcallBefore = 1, int colorMode = 0, Ref<Node> label = {});

  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;

 protected:
  // How the alerts differ.
  struct Style {
    std::string title;
    int colorMode;
    int type;
    std::string leftPicture, rightPicture;
    bool indents, followsAlignment;
  };
  virtual Style style(const Value& params) const;

 private:
  void showText(const Value& params, const Style& style);
  void showButtons(const Value& params, const Style& style);
  void hideContents();

  std::vector<Ref<Node>> hidden_;  // until it has come in
};

// The window "alert_green". It has no title of its own, never indents, and always centres.
class AlertGreenWindow : public CommonAlertWindow {
 protected:
  Style style(const Value& params) const override;
};

}  // namespace vyn
