#pragma once

#include "base/pictures/effect.h"
#include "base/windows/base_window.h"
#include "game/events/common/fixed_timestep.h"
#include "game/events/festivals/chocolate/chocolate.h"

namespace vyn {

// The slot machine. What it brings is the player's as soon as the server has answered; the reels
// only show the first spin, and the list behind them all.
class ChocolateSlotMachineWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override;
  void showState() override;
  // Until the reels have stopped and the list of prizes is there.
  bool outlastsEvents() const override { return frames_.running(); }

  // Plays the reply of a spin, and opens its list.
  void play(const Value& spins);

 private:
  void showPrizes();
  void showChest(int spins, int due);
  void openChest();
  void askForSpins(int times);
  void act(int step);
  void setSpinning(bool spinning);

  void loadNews();
  void showNews();
  void showLinesCrossing(int count);
  std::string sentenceOf(const Value& record, bool& tellsOfDoubling) const;

  Chocolate& feast_ = model<Chocolate>();
  bool doubles_ = false;

  Ref<SpineEffect> machine_;
  std::vector<Ref<SpineEffect>> reels_;
  Value spins_;
  bool hasTriple_ = false;
  int step_ = 0;
  FixedTimestep steps_;
  Timer frames_;

  std::vector<Value> news_;
  std::vector<int> freeLanes_;
  int linesCrossing_ = 0;
  bool isLoading_ = false;
};

}  // namespace vyn
