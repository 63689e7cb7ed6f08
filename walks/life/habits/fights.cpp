#include <regex>

#include "walks/life/resident.h"

// Plays what there is beside the campaign, some of it at each visit.
namespace vyn {
namespace {

bool isDeed(const Control& control) {
  static const std::regex words(
      "(Fight!?|Start|Begin|Challenge|Enter|Search|Set out|Send|Claim|Sweep|Open|Water|Play|Find)"
      "( \\|.*)?");
  static const std::regex names(
      ".*/(isle_\\d+|box_\\d+|stage_\\d+|place_\\d+|challenge_button|guild_campaign|container|"
      "floor_[^/]*|current)");
  return !contains(control.words, "Opens") &&
         (std::regex_match(control.words, words) || std::regex_match(control.place, names));
}

void play(Resident& player, const std::string& mode) {
  constexpr int maxDeeds = 14, maxTimes = 2;
  if (!player.enter(mode)) return;
  Memory done;
  for (int deeds = 0; deeds < maxDeeds && !openedWindows().empty(); ++deeds) {
    player.answerAll();
    if (openedWindows().empty()) return;
    const auto next = firstInFront([&](const Control& control) {
      return isDeed(control) && !player.wasRefused(control) &&
             done.add("deeds", control.place) <= maxTimes;
    });
    if (next) {
      player.tap(*next);
    } else if (openedWindows().size() > 1) {
      player.stepBack();
    } else {
      return;
    }
  }
}

void playModes(Resident& player) {
  for (const char* mode : {"arena",        "time_travel",      "guild",
                           "march",        "pet_campaign",     "treasure",
                           "world_boss",   "nian_boss",        "unlimitchallenge",
                           "dream_world",  "cloud_city",       "dorm",
                           "course",       "library",          "conquer_school",
                           "event_centre", "academy_arena",    "region_arena",
                           "peak_arena",   "champions_league", "memories",
                           "practice",     "hunqi_campaign"}) {
    if (player.chance(0.5)) play(player, mode);
  }
}

const Registered<Habit> fights{{"fights", 60, playModes}};

}  // namespace
}  // namespace vyn
