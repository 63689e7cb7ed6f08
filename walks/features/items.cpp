#include "game/items/backpack/backpack_window.h"
#include "walks/walk.h"

namespace vyn {
namespace {

// "pick ITEM": taps it in the open bag.
void pickStep(Playthrough& game, Words words) {
  const auto bag = WindowManager::get().getWindow("backpack").as<BackpackWindow>();
  if (!bag) throw Error("the bag isn't open");
  const auto& entries = bag->shownEntries();
  const auto entry = std::ranges::find(entries, Value(words[0]).toInt(), &Backpack::Entry::itemID);
  if (entry == entries.end()) throw Error("the bag doesn't show " + words[0]);
  game.tap("backpack/list[" + std::to_string(entry - entries.begin() + 1) + "]");
}

const Registered<WalkStep> pickItem{{"pick", pickStep, 1}};

}  // namespace
}  // namespace vyn
