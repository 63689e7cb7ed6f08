#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/windows/base_window.h"

namespace vyn {

struct Closing {
  Value closed = {};         // called once the window is gone
  bool immediately = false;  // without its animation
  Value params = {};         // handed to willClose and didClose
};

// Owns every open window. It knows them by name, puts them on the layers of the running scene, and
// follows the window table: which windows an opening one closes, hides or stands beside.
//
// Most code needs only the functions at the end of this file.
class WindowManager : public Object {
 public:
  static WindowManager& get();

  // Returns the window, or an empty Ref for a name without a row in the table. `opened` is called
  // with it once it has come in. An open window is only shown again; one that is just closing gives
  // way to a new one. With the param `until`, a time of the server, it closes by itself then.
  Ref<BaseWindow> openWindow(std::string_view name, Value params = {}, Value opened = {});
  // Another one of the same name. It is known by the name and the number `cloneNum` of its params.
  Ref<BaseWindow> openAnnotherWindow(std::string_view name, Value params, Value opened = {});
  void closeWindow(std::string_view name, Closing how = {});
  void closeWindow(BaseWindow& window, Closing how = {});
  void closeAllWindows();
  void closeAllWindowsForGuide();  // the four bars of the main scene stay
  void hideAllWindows();

  // A window counts from the moment it is asked for, also while its files are fetched, until it has
  // left the screen.
  bool isWindowOpen(std::string_view name) const { return static_cast<bool>(getWindow(name)); }
  bool isWindowVisible(std::string_view name) const;
  Ref<BaseWindow> getWindow(std::string_view name) const;
  const std::vector<Ref<BaseWindow>>& windows() const { return windows_; }  // oldest first
  // From back to front: rewards, say, lie over what opens later.
  std::vector<Ref<BaseWindow>> windowsInZOrder() const;
  // Whether the layout is there and the window isn't closing.
  static bool isReady(const BaseWindow& window) { return window.isReady(); }
  // A window is being fetched, or is just coming in or going out.
  bool isMoving() const;
  bool isInMainWindow() const;  // nothing else than the main scene's own windows is open
  bool hasMajorWindow() const;  // there is one that isn't a bar on top or at the right

  // The windows that were opened and not yet closed, in the order of their last opening.
  struct Entry {
    std::string name;
    Value params, opened;
  };
  const std::vector<Entry>& getWindowHistory() const { return history_; }
  void addWindowHistory(std::string_view name, Value params, Value opened);
  void deleteWindowHistory(std::string_view name);
  // Kept over a battle, so that the main scene can open them again.
  void retainHistory() { retained_ = history_; }
  void releaseRetainedHistory() { retained_.clear(); }
  const std::vector<Entry>& getRetainedHistory() const { return retained_; }

  // The layer's node, made when it is first needed. Layer 2 keeps touches from all below it.
  Node& layer(int index);
  // Closes the dialogs and pages that have opened over this window. Returns false, and leaves all
  // as they are, while something is played or drawn in one of them that can't be broken off.
  bool closeAbove(const BaseWindow& window);
  // Closes everything, with the layers: no window outlives the scene on which it stands.
  void leaveScene();

  // Empties the caches of pictures at each opening, on devices with little memory.
  void setNoCacheMode(bool on) { noCacheMode_ = on; }

 private:
  using State = BaseWindow::State;

  Ref<BaseWindow> open(const std::string& key, std::string_view name, Value params, Value opened,
                       bool isCopy = false);
  void show(Ref<BaseWindow> window, Value params);
  void finishOpening(Ref<BaseWindow> window, const Value& params);
  void place(BaseWindow& window);
  void completeOpening(Ref<BaseWindow> window, const std::string& key, const Value& params,
                       const std::vector<Value>& opened, bool isCopy);
  void remove(Ref<BaseWindow> window, Value params);
  // Takes the window off the screen without any callback. What was tied to it ends.
  void forget(BaseWindow& window);
  void completeClosing(const Ref<BaseWindow>& window, const std::string& key,
                       const std::vector<Value>& closed);
  void dropEmptyLayer(int index);
  void trimPicturesSoon();
  // Runs the animations and then `completion`; at once when there are none.
  void playWindowAnimations(BaseWindow& window, const std::vector<int>& animations,
                            std::function<void()> completion);

  // What the table says about how windows affect each other.
  void setBackground(std::string_view name);
  void closeExceptWindow(const BaseWindow& window);
  void setHideWindows(BaseWindow& window, bool closing);
  void setSideWindows(BaseWindow& window, bool closing);
  void checkBgEffectVisible();
  void checkHideTouchWindow();

  std::vector<Ref<BaseWindow>> windows_;
  std::vector<Entry> history_, retained_;
  std::map<int, Ref<Node>> layers_;
  bool noCacheMode_ = false;
  Timer trimming_;
};

// What the bar over the main scene does for windows and scenes that know only its name.
class MainSceneTop {
 public:
  virtual ~MainSceneTop() = default;
  virtual void setBgVisible(bool visible) = 0;
  virtual void showBroadcast(const Value& params) = 0;
};

// Short forms. Inside a window, openWindow() ties the callbacks to it; elsewhere use tied(*this,
// [this] {...}) for what must not outlive its owner.
Ref<BaseWindow> openWindow(std::string_view name, Value params = {}, Value opened = {});
// Opens it in front and with these params, even when it is open already: openWindow() leaves an
// open window where and as it is.
Ref<BaseWindow> openAnew(std::string_view name, Value params = {}, Value opened = {});
void closeWindow(std::string_view name, Closing how = {});
void closeWindows(const std::vector<std::string>& names);

// Sends a request and opens a window with the reply as its params. Nothing opens after a refusal,
// or when the asker is gone by then.
void askThenOpen(Object& asker, int mid, Value params, const std::string& window);

// Does something with a window if it is open:
//   withWindow("main_scene_top", [](BaseWindow& top) { top.setVisible(false); });
//   withWindow<ArenaWindow>("arena", [](ArenaWindow& arena) { arena.showTickets(); });
// Returns whether it was there.
template <class Window = BaseWindow, class Deed>
bool withWindow(std::string_view name, Deed deed) {
  Ref<BaseWindow> window = WindowManager::get().getWindow(name);
  auto* known = dynamic_cast<Window*>(window.get());
  if (!known || !WindowManager::isReady(*window)) return false;
  deed(*known);
  return true;
}

}  // namespace vyn
