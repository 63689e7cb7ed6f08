#include "walks/life/habits/campaign.h"

// Fetches the gear that the first heroes lack, by its recipe and from the stages that bring it.
namespace vyn {
namespace {

// "Fine cloth | 3/20"
bool isShort(const Control& material) {
  const size_t count = material.words.rfind("| ");
  int held = 0, needed = 0;
  return count != std::string::npos &&
         std::sscanf(material.words.c_str() + count, "| %d/%d", &held, &needed) == 2 &&
         held < needed;
}

std::optional<Control> firstIn(const char* list, bool (*isMeant)(const Control&)) {
  return firstInFront(
      [&](const Control& control) { return contains(control.place, list) && isMeant(control); });
}

// From the recipe to what is missing of it, and on to the stage that brings that. Returns whether
// something has come of it.
bool fetch(Resident& player) {
  constexpr int maxSteps = 6, bottles = 2;
  for (int i = 0; i < maxSteps && isInFront("item_compose"); ++i) {
    const bool isRecipe = player.sees("item_compose/materials");
    const std::optional<Control> next =
        isRecipe ? firstIn("/materials/", isShort) : firstIn("/gain_ways/", [](const Control& way) {
          return !contains(way.words, "Recipe");
        });
    if (!next && isRecipe) return player.tap("item_compose/compose_btn");
    if (!next || !player.tapAndAnswer(*next)) return false;
  }
  return sweepStage(player, bottles);
}

void fetchGear(Resident& player) {
  constexpr int heroes = 5, slots = 6, maxVain = 6;
  int vain = 0;
  for (int hero = 1; hero <= heroes; ++hero) {
    for (int slot = 1; slot <= slots && vain < maxVain; ++slot) {
      if (!player.enter("heroes")) return;
      if (!player.tapAndAnswer(format("hero_list/heroes[%d]", hero))) return;
      const auto place = seenAt(format("hero_main/equip_container%d", slot));
      if (!place || place->words != "Missing" || !player.tapAndAnswer(*place)) continue;
      player.tapAndAnswer("equip_confirm/button");
      vain += !fetch(player);
    }
  }
}

const Registered<Habit> gear{{"gear", 70, fetchGear}};

}  // namespace
}  // namespace vyn
