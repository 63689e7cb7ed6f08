#include "walks/life/resident.h"

// Looks into what is new at home.
namespace vyn {
namespace {

void lookIntoNews(Resident& player) {
  constexpr int mostNews = 5, mostLooks = 4;
  int news = 0;
  for (const Control& button : controlsInFront()) {
    if (news == mostNews || player.manner.isShy) return;
    const size_t name = button.place.rfind('/') + 1;
    if (button.words.empty() || !player.memory.isNew("at home", button.place.substr(name)))
      continue;
    ++news;
    Resident::Search search{.isCurious = true};
    for (int looks = 0; looks < mostLooks; ++looks) {
      player.goHome();
      if (!player.tap(button.place)) break;
      player.look(search);
      if (search.deeds == 0) break;
    }
    player.goHome();
  }
}

const Registered<Habit> novelties{{"novelties", 20, lookIntoNews}};

}  // namespace
}  // namespace vyn
