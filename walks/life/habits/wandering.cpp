#include "game/home/home_button.h"
#include "walks/life/search.h"

// Looks around somewhere, for what was never tapped there.
namespace vyn {
namespace {

void wander(Resident& player) {
  if (player.manner.isShy) return;
  if (player.chance(0.2)) {
    player.tap("main_scene_top/player");
    return Search(player, Search::Care::Curious).look();
  }
  std::vector<std::string> open;
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (button.exists() && button.isOpen()) open.push_back(button.id);
  }
  if (!open.empty() && player.enter(open[player.anyOf(open.size())])) {
    Search(player, Search::Care::Curious).look();
  }
}

const Registered<Habit> wandering{{"wandering", 67, wander}};

}  // namespace
}  // namespace vyn
