#pragma once

#include "base/windows/base_window.h"
#include "game/ui/rewards/reward.h"

// Asks for a number. From the outside in: askCount() opens the usual dialog; a window that has a
// name of its own derives from CountWindow; one that also looks different keeps a CountPicker.
namespace vyn {

// A number, or a function that recalculates it at each change.
struct CountLimit {
  CountLimit(int64_t number) : get([number] { return number; }) {}
  template <std::invocable Function>
  CountLimit(Function function) : get(std::move(function)) {}
  std::function<int64_t()> get;
};

// The count is `min` plus a number of steps. Where `max` is below `min`, it is 0.
struct CountRange {
  int start = 1, min = 1, step = 1;
  CountLimit max = 999;
  Reward brings = {};  // of one. No more can be chosen than the bag has room for
};

// Works the nodes of a layout with which a count is chosen. Minus and plus repeat while held, and
// are grey where the range ends.
//
//   picker_.attach(*this, {.max = owned}, [this](int count) { showPrice(count); });
class CountPicker {
 public:
  // Those that the layout lacks are left out. `count` is a label, which says "3/10", or an input,
  // beside which the label `ofMax` says "/10".
  struct Nodes {
    std::string minus = "minus", plus = "plus", max = "max", count = "count", ofMax = "of_max",
                slider = "slider";
  };
  // `changed` is also called for the first count. The picker has to be a member of the host.
  void attach(LayoutHost& host, CountRange range, std::function<void(int count)> changed);
  Nodes nodes;             // set it before attach()
  HoldRepeat repeat = {};  // the same; how held buttons repeat

  int count() const { return count_; }
  int max() const;
  // To the nearest count below that the range allows.
  void setCount(int64_t count);
  // After the player's belongings have changed.
  void refresh() { setCount(count_); }
  // Whether a valid count is chosen. If not, it tells the player why: the bag is full, even one
  // `costs` too much, or none was chosen.
  bool check(const std::vector<Reward>& costs = {});

 private:
  void choose(int64_t count);
  void showCount();

  LayoutHost* host_ = nullptr;
  CountRange range_;
  std::function<void(int)> changed_;
  int count_ = 0;
};

struct CountDialog {
  std::string title = {};
  int item = 0;              // shown with its name, and with how many the player owns
  int64_t each = 0;          // the number on its icon
  bool goesIntoBag = false;  // as everything with a price does
  int start = 1, min = 1, step = 1;
  CountLimit max = 999;
  int64_t price = 0;                             // of one
  std::function<int64_t(int count)> total = {};  // where that isn't count times price
  std::string money = "crystal";  // its name in the table eco_type, or the path of a picture
  std::string okCaption = {};
  std::function<std::string(int count)> note = {};  // a line above the button
  // The button checks, in this order: `refusal`, which returns why this count isn't possible, or
  // ""; that there is room, money and a count; and `question`, which has to be answered with yes
  // and shows the price and the goods.
  std::function<std::string(int count)> refusal = {};
  std::function<std::string(int count)> question = {};
  int colorMode = 0;  // of ribbon and question, if not the window's
  int64_t until = 0;  // when the dialog closes by itself, with askCount()
};

// Has the layout windows/dialogs/count, or one with its nodes.
class CountWindow : public BaseWindow {
 public:
  // Call it once, in willOpen(). The window stays open until `done` reports success.
  void askHowMany(CountDialog dialog, std::function<void(int count, Done done)> chosen);
  void showState() override;

 private:
  void showItem();
  Reward brings() const;
  int64_t totalOf(int count) const;
  void showPrice(int count);
  void agree();

  CountDialog dialog_;
  CountPicker picker_;
  std::function<void(int, Done)> chosen_;
};

// Calls back once the dialog has closed, unless the asker is gone:
//
//   askCount(*this, {.item = id, .max = 5, .price = 20}, [this](int count) { buy(count); });
void askCount(Object& asker, CountDialog dialog, std::function<void(int count)> chosen);
// The same, but the dialog stays until the request has succeeded:
//
//   askCount(*this, {...}, [this](int count, Done done) { shop_.buy(count, done); });
void askCount(Object& asker, CountDialog dialog, std::function<void(int count, Done done)> chosen);

}  // namespace vyn
