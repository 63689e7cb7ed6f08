#pragma once

#include <optional>

#include "base/windows/base_window.h"
#include "game/events/common/pausing_timestep.h"
#include "game/events/festivals/dragon_boat/common/boat_view.h"
#include "game/events/festivals/dragon_boat/common/race_stage.h"
#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"
#include "game/events/festivals/dragon_boat/later/moonlight_race.h"

namespace vyn {

// "dragon_boat2017_boating": the race of the saved crew. It can't be paused, and claims its prize
// at the end.
class DragonBoat2017BoatingWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override;

  const MoonlightRace& race() const { return *race_; }
  static const char* buttonOf(MoonlightRace::Sign sign);

 private:
  void addDividers();
  void listenTo(MoonlightRace::Sign sign);
  void strike(MoonlightRace::Sign sign);

  void passTime(double elapsed);
  void handleEvent(const MoonlightRace::Event& event);
  void showSign(MoonlightRace::Sign sign);
  void showProgress();
  void suffer();
  void sendPast(MoonlightRace::Sign sign);
  void finish();

  DragonBoat2017& boats_ = model<DragonBoat2017>();
  std::optional<MoonlightRace> race_;
  PausingTimestep steps_{*this};
  std::optional<RaceStage> stage_;
  Ref<BoatView> boat_;
  Ref<SpineEffect> wave_, whirlpool_;  // that pass across the screen; made when first needed
};

}  // namespace vyn
