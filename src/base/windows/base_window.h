#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

class BaseModel;

// What lies behind a window, over the whole screen, and takes the touches beside the window.
struct BlockLayer {
  Color color{0, 0, 0, 150};
  bool takesTouches = true;
  bool closes = true;                     // a tap beside the window closes it
  std::function<void()> touchEnded = {};  // called for each such tap, before it closes
  int z = -1;                             // among the window's nodes; its content is at 0
};

// Every window of the game: a layout from content/, a row in its feature's window.tsv, and a small
// class that gives it life:
//
//   class TicketShopWindow : public BaseWindow {
//     void willOpen(const Value& params) override {
//       label("level")->setText(tr("NEED_LEV", params["level"].integer()));
//       onTap("buy_button", [this] { shop_.buyTicket(3, ifOk([this] { close(); })); });
//     }
//   };
//   WINDOW(TicketShopWindow)
//
// Windows are opened by their name: openWindow("ticket_shop", {{"level", 10}}). Timers,
// listeners, actions and awaited replies that are tied to the window end with it. The node "close"
// closes it, and from then on it acts on no touch.
class BaseWindow : public LayoutHost {
 public:
  // Called in this order, with loadState() and showState() after willOpen(). In willOpen() the
  // layout exists, but isn't seen yet; in didOpen() the window has come in. A window that can't
  // open throws in willOpen() or closes itself.
  virtual void willOpen(const Value&) {}
  virtual void didOpen(const Value&) {}
  // Also each time that the open window is opened again.
  virtual void afterCompleteOpenWindow() {}
  virtual void willClose(const Value&) {}  // before it goes out
  virtual void didClose(const Value&) {}   // after it left the screen
  // Called when another window stops hiding this one, or begins to.
  virtual void onAppear() {}
  virtual void onHide() {}

  // -- What may change while the window is open
  //
  // The base calls these when the window opens, when a new day begins, and after a repeated login,
  // which follows when a reply may have been missed. What stays, such as buttons and tabs, belongs
  // to willOpen.

  // Asks the server for what the window shows. When the first load fails, the window closes.
  // Without one of its own, a window is loaded as its Feature says.
  virtual void loadState(Done loaded);
  // Draws all that may change. A window without it is left alone.
  virtual void showState() { hasState_ = false; }
  // False while an animation of the window's own runs; the base then draws after it.
  virtual bool mayShowState() const { return true; }
  // What the windows above this one are about, such as today's boss. When it changes, they close.
  virtual Value subject() const { return {}; }

  // Whether it stays when the event below it ends. Its row says so of a game that was begun, and of
  // shops that belong to no event.
  virtual bool outlastsEvents() const;
  // The player is in the middle of something there: a game, a story, a guide or a question. Unasked
  // news waits until it is over.
  virtual bool holdsPlayer() const;

  // Calls showState() once, as soon as no finger is down and nothing is being typed.
  void showStateSoon();
  // Does the same whenever the model has changed, and closes when what the model is about is over.
  void follow(BaseModel& model);
  // Closes what has opened over this window as soon as nothing is being played there, and tells the
  // player why by the text of this key.
  void closeAboveSoon(std::string_view news = {});
  // For a question whose answer costs something: it may be about yesterday's price, or about what
  // was done already though no reply came. Its own questions close with it.
  void closeWhenStale();
  // For a question about something that ends at this time of the server. Usually the param `until`
  // of openWindow() says so.
  void closeAt(int64_t time);

  // Shows the step of the first guide that belongs here, when it is that step's turn.
  virtual void playGuide() {}
  // Whether a guide of this kind may start here now.
  virtual bool checkIfSatisfyGuide(int) { return false; }

  // `closed` is called once the window has left the screen.
  void close(Value closed = {});

  // The same as the functions of these names (window_manager.h, message_box.h), but every callback
  // falls silent with this window, and alerts have its colour mode. What must go on without it says
  // vyn::openWindow(...).
  void openWindow(std::string_view name, Value params = {}, Value opened = {});
  void openAnew(std::string_view name, Value params = {}, Value opened = {});
  void confirm(Value text, Value action, Value settings = {});
  void notice(Value text, Value action = {}, Value settings = {});

  // Replaces the one that the window has by its kind.
  void addBlockLayer(BlockLayer settings = {});
  // Darker, and a tap on it does nothing.
  void addBlockLayerWithNoTouchEvent(Color color = {0, 0, 0, 200});
  // Covers the screen again after the window has moved.
  void resetBlockLayer();

  // The cloth of the window's colour mode behind everything on "background", with lights that rise
  // from it. Windows whose row says is_add_theme have it from the start.
  void addThemeBG();
  void addBgEffect(int z = 1, Ref<Node> parent = {}, float shiftX = 0);

  // Moves the theme's third picture, if it has one, and the lights aside for a bar at the left.
  void shiftTheme(float x);

  // What its row in the window table says.
  int windowType() const;  // the layer, unless its params had a `window_layer`
  int layoutType() const;
  int colorMode() const;
  bool showBackground() const;
  bool isExcept(std::string_view name) const;
  bool isHide(std::string_view name) const;
  bool isShowWnd(std::string_view name) const;
  bool isBySided(std::string_view name) const;

  // Whether it hides everything below it: its row says `opaque`, it has come in and its pictures
  // are there.
  bool coversStage() const;

  // Buttons that a guide can point at.
  void setGuideBtns(const Ref<Node>& button, std::string name);
  Ref<Node> getButtonByName(std::string_view name) const;

 protected:
  void drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) override;

 private:
  friend class WindowManager;
  enum class State { Loading, Opening, Open, Closing, Closed };
  bool isReady() const { return state_ == State::Opening || state_ == State::Open; }

  // Returns whether everything is there that the window needs.
  bool loadRes();
  void prepareFrame();
  // After willOpen, which may have added a bar with settings of its own.
  void completeFrame();
  void swallowTouches();
  Value tiedParams(Value params);
  void beginState();
  void renewState();

  std::string key_;  // what the manager knows it by: its name, and a number for copies
  int windowLayer_ = -1;
  State state_ = State::Loading;
  bool wasDrawnWhole_ = false;
  bool hasState_ = false;  // showState() was called and is overridden
  Value subject_;
  bool closesWhenStale_ = false;
  bool isOver_ = false;   // what it shows has ended, and it closes soon
  std::string farewell_;  // what is said then
  Timer redraw_, aging_;
  std::vector<Value> waitingForOpen_, waitingForClose_;
  Ref<Node> blockLayer_, changeBG_, bgEffect_;
  std::vector<std::pair<std::string, Weak<Node>>> guideButtons_;
};

// Registered by the game's bars, which know the player's money; adds them as they usually are.
struct Sidebars {
  void (*addTop)(BaseWindow& window);
  void (*addLeft)(BaseWindow& window);
};

// Registers a window class under its name, so that the column "class" of the window table finds it.
struct WindowClass {
  WindowClass(std::string name, std::function<Ref<BaseWindow>()> make);
  // Throws for a name that no class has, or two.
  static Ref<BaseWindow> make(const std::string& name);
  // Throws when two classes have the same name. The game asks at its start.
  static void checkNames();
};
#define WINDOW(Class) \
  static const vyn::WindowClass registered##Class(#Class, [] { return vyn::make<Class>(); });

}  // namespace vyn
