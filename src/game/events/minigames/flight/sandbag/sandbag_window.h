#pragma once

#include <optional>

#include "base/windows/base_window.h"
#include "engine/scene/skeleton.h"
#include "engine/scene/sprite.h"
#include "game/events/common/pausing_timestep.h"
#include "game/events/minigames/flight/sandbag/sandbag_field.h"
#include "game/events/minigames/flight/sandbag/throw_sandbag.h"

namespace vyn {

// "throw_sandbag": the dormitory at night. Between two games it shows who stands by the player and
// what is special today; during one it is the field (sandbag_field.h).
class ThrowSandbagWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override;
  void showState() override;
  void willClose(const Value&) override;
  bool outlastsEvents() const override { return field_.has_value(); }

  const SandbagField* field() const { return isPlaying() ? &*field_ : nullptr; }

 private:
  bool isPlaying() const { return field_ && !field_->isOver(); }
  void showFriend();
  void chooseFriend();

  void begin();
  void start();
  void goOn();  // resumes a game whose start wasn't confirmed
  void play(const std::vector<int>& gifts);
  void passTime(double elapsed);
  void showField();
  void handleEvent(const SandbagField::Event& event);
  void end(bool wasHit);

  ThrowSandbag& sandbag_ = model<ThrowSandbag>();
  std::optional<SandbagField> field_;  // until its result has been shown
  PausingTimestep steps_{*this, SandbagField::stepsPerSecond};
  Ref<Skeleton> hero_;
  std::vector<Ref<Sprite>> pictures_;
};

}  // namespace vyn
