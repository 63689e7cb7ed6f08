#pragma once

#include <string>

#include "base/windows/base_window.h"

namespace vyn {

// Below the cover: the region in which to play, and the button that starts the game. It sends LOGIN
// on itself with `sid`, `region` {region_id, name} and `is_test`.
class LoginWindow : public BaseWindow {
 public:
  // `sid` is the account, `isSDKLogin` whether the phone knows it.
  void willOpen(const Value& params) override;
  Value token;  // of the phone's account; it may come later than the window

 private:
  void loadRegions(std::function<void()> then);
  void chooseRegion();
  void setRegion(const Value& region);
  void start();

  std::string sid_;
  Value regions_, region_;
};

// All regions, to choose one: params `regions`, `region_id` of the one that is chosen now, and
// `choose`, which gets the new one.
class RegionWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
};

}  // namespace vyn
