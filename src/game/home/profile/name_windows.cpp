#include "base/requests/chat_room.h"
#include "base/tables/misc.h"
#include "base/windows/scenes.h"
#include "engine/scene/keys.h"
#include "game/home/profile/player_names.h"
#include "game/state/progress/story_data.h"
#include "game/ui/dialogs/typed_text.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

// The window "edit_name" asks for a name at the end of the picture book, and leads home.
class EditNameWindow : public BaseWindow {
  void willOpen(const Value&) override {
    node<EditBox>("edit_box")->setCapitalFirst(true);
    onTap("Button_ok", [this] { submit(node<EditBox>("edit_box")->text()); });
    tapWithKey(Key::Return, *node("Button_ok"));
    isFirstName_ = selfPlayer().playerName.empty();
    follow(selfPlayer());
  }

  // The name may have been taken although its reply was lost. Another one would cost crystals.
  void showState() override {
    if (isFirstName_ && !selfPlayer().playerName.empty()) goHome();
  }

  void submit(const std::string& name) {
    if (const std::string why = checkName(name); !why.empty()) return notice(why);
    if (!checkLegible(name)) return;
    auto sayWhy = [](const Value& reply) { errorAlert(reply, tr("DUPLICATE_PLAYER_NAME")); };
    selfPlayer().editName({{"player_name", name}}, ifOk([this] { goHome(); }, sayWhy));
  }

  void goHome() {
    if (std::exchange(isNamed_, true)) return;
    StoryData::get().setStoryID(1);
    StoryData::get().persist();
    node("edit_box")->removeFromParent();
    director().replaceScene(makeScene("MainScene"));
  }

  bool isFirstName_ = false, isNamed_ = false;
};
WINDOW(EditNameWindow)

// The window "edit_player_name" gives a name to a player who has none, for nothing, or changes it
// for crystals. With `notClose` it has to be answered, unless the server takes no name at all. Its
// `callback` runs however it closes.
class EditPlayerNameWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    holdPlayer(static_cast<bool>(params["notClose"]));
    input()->setCapitalFirst(true);
    input()->setText(selfPlayer().playerName);
    nameBefore_ = selfPlayer().playerName;
    if (nameBefore_.empty()) propose();
    follow(selfPlayer());

    onTap("change_btn", [this] { propose(); });
    onTap("ok_btn", [this] { submit(input()->text()); });
    tapWithKey(Key::Return, *node("ok_btn"));
    onTap("cancel",
          [this] {
            if (notClose_) return toast(tr("CANNOT_CLOSE_EDIT_PLAYERNAME"));
            cancel();
          },
          {.sound = "ui_close_window"});
  }

  // The name may have been taken although its reply was lost. A second try would cost crystals
  // again.
  void showState() override {
    if (selfPlayer().playerName != nameBefore_) finish(!nameBefore_.empty());
  }

  void didClose(const Value&) override {
    if (callback_) callback_();
  }

  Ref<EditBox> input() const { return node<EditBox>("name_txt"); }

  void holdPlayer(bool holds) {
    notClose_ = holds;
    node("close")->setVisible(!holds);
  }

  // After some refusals the player may go on: whatever needs a name asks for it again.
  void countRefusal() {
    constexpr int patience = 3;
    if (++refusals_ == patience) holdPlayer(false);
  }

  void propose() {
    if (names_.nameList.empty()) return names_.getGenerateName(ifOk([this] { takeProposal(); }));
    takeProposal();
  }

  void takeProposal() {
    if (names_.nameList.empty()) return;
    input()->setText(names_.nameList.front());
    names_.nameList.pop_front();
  }

  // These can't be used without a name.
  void cancel() {
    closeWindows({"arena", "chat", "invite_friends"});
    close();
  }

  void submit(const std::string& name) {
    if (const std::string why = checkNewName(name); !why.empty()) return toast(why);
    if (!checkLegible(name)) return;
    if (selfPlayer().playerName.empty()) return send(name, false);
    const int price = tables::misc->editNameCost;
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("RENAME_COST", price)},
          [this, name] { send(name, true); });
  }

  // The request itself shows why the server refuses a name.
  void send(const std::string& name, bool isRename) {
    names_.editPlayerName({{"player_name", name}},
                          ifOk([this, isRename] { finish(isRename); }, [this] { countRefusal(); }));
  }

  void finish(bool isRename) {
    if (std::exchange(isNamed_, true)) return;
    events().send({event::EDIT_NAME_FINISHED, {}});
    if (isRename) {
      scheduler().once(1, names_, reenterChatRooms);
    } else {
      reenterChatRooms();
    }
    close();
    dispatchEvent(event::EDIT_NAME_FINISHED);
  }

  EditPlayerName& names_ = model<EditPlayerName>();
  Value callback_;
  std::string nameBefore_;
  bool notClose_ = false, isNamed_ = false;
  int refusals_ = 0;
};
WINDOW(EditPlayerNameWindow)

}  // namespace vyn
