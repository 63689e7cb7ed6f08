#include "engine/scene/input.h"
#include "game/events/festivals/dragon_boat/later/moonlight_race_window.h"
#include "walks/walk.h"

// row_by_moonlight SECONDS: strikes what is to be struck for that long, or until the race is over.
namespace vyn {
namespace {

void rowByMoonlight(Playthrough& game, Words words) {
  const auto window =
      WindowManager::get().getWindow("dragon_boat2017_boating").as<DragonBoat2017BoatingWindow>();
  const MoonlightRace& race = window->race();
  constexpr double beat = 0.2;
  for (double left = std::stod(words[0]); left > 0 && !race.isOver(); left -= beat) {
    if (race.sign() == MoonlightRace::Paddle || race.sign() == MoonlightRace::Wave) {
      const Point place = window->node(window->buttonOf(race.sign()))->toWorld({100, 100});
      input().touchBegan(theFinger, place);
      input().touchEnded(theFinger, place);
    }
    game.passTime(beat);
  }
}

const Registered<WalkStep> moonlight{{"row_by_moonlight", rowByMoonlight, 1}};

}  // namespace
}  // namespace vyn
