#pragma once

#include <optional>

#include "base/windows/base_window.h"
#include "game/events/common/pausing_timestep.h"
#include "game/events/festivals/dragon_boat/common/boat_view.h"
#include "game/events/festivals/dragon_boat/common/race_stage.h"
#include "game/events/festivals/dragon_boat/first/boat_race.h"
#include "game/events/festivals/dragon_boat/first/dragon_boat.h"

namespace vyn {

// "dragon_boat_boating": the race of a crew (`team`, the heroes' ids) in a boat (`boatID`). The two
// paddles are struck in turn.
class DragonBoatBoatingWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;

  const BoatRace& race() const { return *race_; }

 private:
  void beginRace();
  void passTime(double elapsed);
  void stopBoat();
  void handleEvent(const BoatRace::Event& event);
  void dip(BoatRace::Side side);
  void lift(BoatRace::Side side);
  void strike(BoatRace::Side side);

  void show(double share);
  void showWayLeft();
  void showWhirlpool();
  void showRivals(double share);

  void pauseRace();
  void end(std::optional<int64_t> hundredths, Done done);
  void finish();
  void showResult(int64_t hundredths, const Value& reply);

  DragonBoat& boats_ = model<DragonBoat>();
  std::vector<int64_t> crew_;
  int boat_ = 1;
  std::optional<BoatRace> race_;
  std::optional<BoatRace::Side> dipped_;  // the paddle that is held down
  PausingTimestep steps_{*this};
  bool isRunning_ = true, hasEnded_ = false;
  std::optional<RaceStage> stage_;
  Ref<BoatView> ownBoat_;
  std::vector<Ref<BoatView>> rivals_;  // by their number; made when they are met
};

}  // namespace vyn
