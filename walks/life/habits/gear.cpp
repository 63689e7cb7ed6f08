#include "walks/life/habits/raising.h"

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
  for (const Control& control : controlsInFront()) {
    if (control.place.find(list) != std::string::npos && isMeant(control)) return control;
  }
  return {};
}

// Who has no energy left drinks a bottle of it.
bool sweepHere(Resident& player) {
  constexpr int mostBottles = 2;
  for (int bottles = 0; bottles <= mostBottles; ++bottles) {
    if (!player.tap("map_detail_window/multi_button")) player.tap("map_detail_window/once_button");
    player.wait(4);
    if (!isInFront("buy_tili")) return isInFront("sweep_window");
    if (!player.tap("buy_tili/list[1]")) return false;
    player.stepBack();
  }
  return false;
}

// From the recipe to what is missing of it, and on to the stage that brings that. Answers whether
// something has come of it.
bool fetch(Resident& player) {
  constexpr int mostSteps = 6;
  for (int i = 0; i < mostSteps && isInFront("item_compose"); ++i) {
    const bool isRecipe = player.sees("item_compose/materials");
    const std::optional<Control> next =
        isRecipe ? firstIn("/materials/", isShort) : firstIn("/gain_ways/", [](const Control& way) {
          return way.words.find("Recipe") == std::string::npos;
        });
    if (!next && isRecipe) return player.tap("item_compose/compose_btn");
    if (!next || !player.tap(*next)) return false;
    player.answerAll();
  }
  return sweepHere(player);
}

void fetchGear(Resident& player) {
  constexpr int heroes = 5, slots = 6, mostVain = 6;
  int vain = 0;
  for (int hero = 1; hero <= heroes; ++hero) {
    for (int slot = 1; slot <= slots && vain < mostVain; ++slot) {
      if (!player.enter("heroes") || !player.tap("hero_list/heroes[" + std::to_string(hero) + "]"))
        return;
      player.answerAll();
      const Ref<Node> place = findPlace("hero_main/equip_container" + std::to_string(slot));
      if (!place || seen(*place).words != "Missing" || !player.tap(seen(*place))) continue;
      player.answerAll();
      player.tap("equip_confirm/button");
      player.answerAll();
      vain += !fetch(player);
    }
  }
}

const Registered<Habit> gear{{"gear", 70, fetchGear}};

}  // namespace
}  // namespace vyn
