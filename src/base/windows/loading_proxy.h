#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// A window that tells the player to wait. It takes touches from the start, and is only seen once
// its param `delay` has passed, in seconds: what is quick needs no sign.
class LoadingWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  // It has only just become visible, and then stays for a moment, since a flash would disturb.
  bool isAnimated() const { return isAnimated_; }
  virtual void setPercent(int) {}

 private:
  bool isAnimated_ = false;
};

// Counts everything that the player has to wait for, and keeps a window open until the last is
// done: "loading" for servers, "new_loading" with a percentage for downloads.
class LoadingProxy : public Object {
 public:
  static LoadingProxy& get();

  // Something more to wait for. The sign appears after the delay, in seconds.
  void addLoading(double delay = 0);
  void addNewLoading(double delay = 0);
  // One of either kind is done.
  void removeLoading();
  // Nothing is being waited for any more.
  void reset();
  int count() const { return count_; }

  // From 0 to 100.
  void setLoadingPercent(int percent);
  void setNewLoadingPercent(int percent);

  // The screen before a fight. It closes by itself when `battle` says isNewLoading.
  void openBattleLoading(const Value& battle);
  void closeBattleLoading();

 private:
  void close();
  void closeNow();

  int count_ = 0;
};

}  // namespace vyn
