#include "walks/life/search.h"

// Looks into what is new at home.
namespace vyn {
namespace {

void lookIntoNews(Resident& player) {
  constexpr int maxNews = 5, maxLooks = 4;
  int news = 0;
  for (const Control& button : controlsInFront()) {
    if (news == maxNews || player.manner.isShy) return;
    if (button.words.empty() || !player.memory.isNew("at home", button.name())) continue;
    ++news;
    Search search(player, Search::Care::Curious);
    for (int looks = 0; looks < maxLooks; ++looks) {
      player.goHome();
      if (!player.tap(button.place)) break;
      search.look();
      if (search.isOver()) break;
    }
    player.goHome();
  }
}

const Registered<Habit> novelties{{"novelties", 20, lookIntoNews}};

}  // namespace
}  // namespace vyn
