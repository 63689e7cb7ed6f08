#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/requests/ask.h"
#include "base/time/calendar.h"
#include "base/vyn.h"
#include "engine/widgets/button.h"

namespace vyn {

class CellList;
class TabBar;

// What becomes of a countdown that has run out: it goes on showing 0, shows nothing, or closes its
// window.
enum class AtZero { Stay, Clear, Close };

struct Countdown {
  std::string text = {};  // the key of a translation that takes the time; without one, the time
  DurationStyle style = DurationStyle::LongClock;
  std::function<std::string(int64_t secondsLeft)> format = {};  // in place of both
  AtZero atZero = AtZero::Stay;
  // Called when it reaches 0, but not when it begins there: this may start the next countdown.
  std::function<void()> ended = {};
};

// Shows a layout and finds its nodes by name. Windows, widgets and the cells of lists are layout
// hosts:
//
//   label("level")->setText(tr("NEED_LEV", level));
//   onTap("refresh_button", [this] { refresh(); });
//
// In a layout, a node's name may end with how the node is treated:
//
//   title$Text$ffffffff,2$shadow   "title" has a white outline, 2 wide, and a shadow
//   desc$Text$shadow               "desc" has a shadow
//   ok$sound_button                "ok" clicks when it is tapped
//
// The node "background" gives the host its size.
class LayoutHost : public Node {
 public:
  // Empty when there is no such node. Where a name comes twice, the later node has it.
  Ref<Node> nodeByName(std::string_view name) const;
  // For nodes that must be there; without one this throws "arena_refresh: no node 'x'".
  template <class T = Node>
  Ref<T> node(std::string_view name) const {
    Ref<Node> found = needed(name);
    if (Ref<T> fitting = found.as<T>()) return fitting;
    const Node& other = *found;
    failAbout(name, typeid(other), typeid(T));
  }
  Ref<Label> label(std::string_view name) const { return node<Label>(name); }
  Ref<Sprite> picture(std::string_view name) const { return node<Sprite>(name); }
  Ref<Button> button(std::string_view name) const { return node<Button>(name); }
  Ref<CellList> list(std::string_view name) const;
  Ref<TabBar> tabs(std::string_view name) const;
  Ref<Node> background() const { return nodeByName("background"); }
  // All that the layout has made; empty without a layout.
  const Ref<Node>& contentView() const { return contentView_; }

  // Taps click, unless the options name another sound ("none" is silent).
  void onTap(std::string_view name, std::function<void()> action, TapOptions options = {});
  void onTap(Node& node, std::function<void()> action, TapOptions options = {});
  // Fills in labels and the captions of buttons: setTexts({{"name", name}, {"level", level}}).
  void setTexts(const Value& texts);
  // Shows some nodes and hides others: setShown({{"buy", left > 0}, {"sold_out", left == 0}}).
  void setShown(std::initializer_list<std::pair<std::string_view, bool>> nodes);
  // Lets a node that the code has made be found by its name, too.
  void addName(const Ref<Node>& node) { named_.push_back(node); }

  // Keeps a label telling how long it is until a time of the server's clock, in place of the
  // countdown that it had:
  //
  //   countdown("time", offer.end, {.text = "OFFER_ENDS_IN", .atZero = AtZero::Close});
  void countdown(std::string_view name, int64_t end, Countdown options = {});
  void countdown(std::string_view name, std::function<int64_t()> secondsLeft,
                 Countdown options = {});
  void stopCountdown(std::string_view name);

  // Callbacks for requests, which fall silent with this host. Each may take the reply:
  //
  //   shop_.buyTicket(3, ifOk([this] { showTickets(); }));
  template <class Ok, class Failed = void (*)()>
  Done ifOk(
      Ok ok, Failed failed = [] {}) {
    return doneIfOk(*this, ok, failed);
  }
  template <class Ended>
  Done always(Ended ended) {
    return {*this, ended};
  }

 protected:
  // Puts a layout, named without its ending, in the place of the one before. Returns whether there
  // is such a file.
  bool setupContentView(std::string_view path);
  void removeContentView();

 private:
  Ref<Node> needed(std::string_view name) const;
  [[noreturn]] void failAbout(std::string_view name, const std::type_info& found,
                              const std::type_info& wanted) const;
  void parseChildren(const Node& parent);
  void processNodeType(Node& node);

  Ref<Node> contentView_;
  std::vector<Ref<Node>> named_;  // as found in the layout, parents before their children
  std::map<std::string, Timer, std::less<>> countdowns_;  // by label
};

}  // namespace vyn
