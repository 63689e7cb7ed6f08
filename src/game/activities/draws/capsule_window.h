#pragma once

#include "base/windows/base_window.h"

namespace vyn {

// A capsule opens and shows what was in it, which the player has already: `awards`, a list as the
// server sends it. Several prizes are shown in the usual list.
class CapsuleWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;

 protected:
  // 1 to 3, or 0 for what has none. Pieces count as their hero.
  virtual int rarityOf(int) const { return 0; }
  const Value& params() const { return params_; }

 private:
  void showSingle(const Value& awards);
  void reveal(const Value& award);

  Value params_;
};

// Plays the effect once and removes it. `hit` is called even if the effect is missing.
void playOnce(Node& parent, const std::string& effect, Point place, int z,
              std::function<void()> hit = {});

}  // namespace vyn
