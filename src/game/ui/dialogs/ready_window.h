#pragma once

#include "base/windows/base_window.h"
#include "game/ui/rewards/reward.h"

// Windows that need no class and no layout: a shop, claims, a board of cells, people.
//
//   openShop(*this, {.title = "REGATTA_SHOP"}, {.goods = ..., .buy = ...});       exchange_shop.h
//   openClaims(*this, {.title = "REGATTA_GOALS"}, {.rows = ..., .claim = ...});   claim_list.h
//   openBoard(*this, {.title = "REGATTA_CREW"}, {.cells = ..., .choose = ...});   board.h
//   openPeople(*this, {.title = "REGATTA_RIVALS"}, {.people = ..., .act = ...});  people_list.h
//
// Once its asker is gone, a window calls nothing any more, and closes at the next change.
namespace vyn {

// Everything around the list.
struct ReadyFrame {
  struct Button {
    std::string caption;
    std::function<void()> action;
    std::function<bool()> isEnabled = {};
    std::string style = "green";
    std::function<Reward()> price = {};  // of a tap
    bool explainsWhenDisabled = false;   // tapped while grey, its action says why
  };

  std::string title;                       // the key of a translation
  std::function<std::string()> note = {};  // a line below it, updated at each change
  int64_t end = 0;                         // counts down to it beside the note, and closes then
  std::vector<Button> buttons = {};        // below the list
  BaseModel* follows = nullptr;            // the window is redrawn whenever this has changed
  // Reloads the data when what the opener has loaded may be outdated.
  std::function<void(Done loaded)> load = {};
  // A row of the window table, for a window with its own name. It has the class ReadyWindow and the
  // layout of the usual one.
  std::string window = {};
};

class ReadyWindow : public BaseWindow {
 public:
  // Redraws everything that may have changed. Call it after changing something by other means:
  //
  //   withWindow<ReadyWindow>("regatta_shop", [](ReadyWindow& shop) { shop.showState(); });
  void showState() override;
  void loadState(Done loaded) override;
  // The same without the list.
  void drawFrame();

 private:
  void willOpen(const Value& params) override;
  void addButtons();
  void showNote();
  void fitList(bool hasNote);

  Ref<Object> contents_;
  bool isLoaded_ = false;
};

// For the functions above: the usual window's name, that of its list, and what fills it.
Ref<BaseWindow> openReady(Object& asker, ReadyFrame frame, const std::string& defaultName,
                          const std::string& list, std::function<void(ReadyWindow&)> fill);

// Makes a dialog higher, or lower below 0. Its contents keep their distance from the lower edge.
void heighten(BaseWindow& dialog, float by);

// Makes functions return an empty result once their owner is gone.
template <class Result, class... Arguments>
void tieTo(const Tie& owner, std::function<Result(Arguments...)>& function) {
  if (!function) return;
  function = [owner, function](Arguments... arguments) {
    return owner.holds() ? function(std::forward<Arguments>(arguments)...) : Result();
  };
}
template <class... Functions>
requires(sizeof...(Functions) > 1) void tieTo(const Tie& owner, Functions&... functions) {
  (tieTo(owner, functions), ...);
}

}  // namespace vyn
