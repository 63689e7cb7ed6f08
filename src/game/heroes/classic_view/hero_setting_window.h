#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// The window "hero_setting": whether the hero `partner_id` represents the player among friends, and
// whether it is locked.
class HeroSettingWindow : public BaseWindow {
 public:
  // If not, alertInfo() says why, as a member of AlertInfo.
  bool canDismissHero();
  int alertInfo() const { return alertInfo_; }
  void dismissHero();

 private:
  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void showMarks();
  void update();
  Done orAlert(std::function<void()> next);

  int64_t heroID_ = 0;
  int alertInfo_ = 0;
};

}  // namespace vyn
