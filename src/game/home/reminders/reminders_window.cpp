#include "engine/widgets/check_box.h"
#include "game/home/reminders/message_push.h"
#include "game/ui/window.h"

namespace vyn {

// The window "reminders": which reminders the device may show while the game is away.
class RemindersWindow : public BaseWindow {
  void showState() override {
    std::vector<int> kinds;
    for (int kind : tables::messagePush->ids()) {
      if (!tables::messagePush->name(kind).empty()) kinds.push_back(kind);
    }
    list("kinds")->show(kinds, [this](LayoutHost& cell, int kind) {
      cell.setTexts({{"name", tables::messagePush->name(kind)}});
      const Ref<CheckBox> box = cell.node<CheckBox>("switch");
      box->setOn(lookUp(reminders_.getState(), kind) != 0);
      // A refused change goes back.
      box->onChange([this, kind](bool on) {
        reminders_.setState(kind, on, always([this] { showState(); }));
      });
    });
  }

  MessagePush& reminders_ = model<MessagePush>();
};
WINDOW(RemindersWindow)

}  // namespace vyn
