#include "walks/life/resident.h"

// Follows each red mark from home to its end.
namespace vyn {
namespace {

constexpr const char* stale = "stale today";

std::optional<Control> markedAtHome(const std::function<bool(const Control&)>& isMeant) {
  for (const Control& control : controlsInFront()) {
    if (control.isMarked && isMeant(control)) return control;
  }
  return {};
}

std::set<std::string> marksIn(const Resident::Search& search) {
  std::set<std::string> all;
  for (const auto& [window, marks] : search.leftLit) all.insert(marks.begin(), marks.end());
  return all;
}

// A menu leads to one thing at a time. Answers whether the mark has gone.
bool follow(Resident& player, const std::string& place, Resident::Search& search) {
  constexpr int mostLooks = 6;
  for (int looks = 0; looks < mostLooks; ++looks) {
    const auto button =
        markedAtHome([&](const Control& control) { return control.place == place; });
    if (!button) return true;
    if (looks > 0 && search.deeds == 0) return false;
    if (!player.tap(*button)) return true;
    search.entrance = *button;
    player.look(search);
    player.goHome();
    if (search.isThorough && !search.isWhole) return false;  // there is too much behind it
  }
  search.isWhole = false;
  return false;
}

void followMarks(Resident& player) {
  constexpr int most = 16;
  Memory followed;
  for (int i = 0; i < most; ++i) {
    const auto button = markedAtHome([&](const Control& control) {
      return player.memory.count(stale, control.place) == 0 &&
             followed.isNew("marks", control.place);
    });
    if (!button) return;
    Resident::Search quick, thorough{.isThorough = true, .mostDeeds = 100};
    if (follow(player, button->place, quick) || follow(player, button->place, thorough)) continue;
    player.memory.add(stale, button->place);
    // Too much may lie behind it to be tapped. Then there should be marks to follow.
    const bool leadsNowhere = quick.isWhole && marksIn(quick).empty();
    if (thorough.isWhole || leadsNowhere) {
      player.judge.meetStaleMark(button->place, marksIn(thorough));
    }
  }
}

const Registered<Habit> first{{"marks", 10, followMarks}};
const Registered<Habit> last{{"marks", 90, followMarks}};

}  // namespace
}  // namespace vyn
