#include "walks/life/search.h"

// Follows each red mark from home to its end.
namespace vyn {
namespace {

// A menu leads to one thing at a time. Returns whether the mark has gone.
bool follow(const std::string& place, Resident& player, Search& search) {
  constexpr int maxLooks = 10;
  for (int looks = 0; looks < maxLooks; ++looks) {
    const auto button = firstInFront(
        [&](const Control& control) { return control.isMarked && control.place == place; });
    if (!button) return true;
    if (looks > 0 && search.isOver()) return false;
    if (!player.tap(*button)) return true;
    search.look(*button);
    player.goHome();
  }
  return false;
}

void followMarks(Resident& player) {
  constexpr int max = 16;
  Memory seen;
  for (int i = 0; i < max; ++i) {
    const auto button = firstInFront([&](const Control& control) {
      return control.isMarked && player.today.count("followed in vain", control.place) == 0 &&
             seen.isNew("marks", control.place);
    });
    if (!button) return;
    Search quick(player, Search::Care::Quick), thorough(player, Search::Care::Thorough);
    if (follow(button->place, player, quick)) continue;
    const bool leadsNowhere = quick.isWhole() && quick.remainingMarks().empty();
    if (follow(button->place, player, thorough)) {
      if (leadsNowhere)
        player.judge.complain(button->place,
                              "has a red mark, but leads to a window where nothing is marked");
      continue;
    }
    player.today.add("followed in vain", button->place);
    // Too much may lie behind it to be tapped. Then there should be marks to follow.
    if (thorough.isWhole() || leadsNowhere) {
      player.judge.reportStaleMark(button->place, thorough.remainingMarks());
    }
  }
}

const Registered<Habit> first{{"marks", 10, followMarks}};
const Registered<Habit> last{{"marks", 90, followMarks}};

}  // namespace
}  // namespace vyn
