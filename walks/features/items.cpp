#include "base/text/text.h"
#include "base/widgets/cell_list.h"
#include "game/items/backpack/backpack_window.h"
#include "game/state/player/self_player.h"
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

// "for_hero TABLE_ID WINDOW {JSON}": opens it with the player's own hero as the param `hero`.
void forHeroStep(Playthrough& game, Words words) {
  const Ref<Hero> hero = selfPlayer().getHeroByTableID(Value(words[0]).toInt());
  if (!hero) throw Error("the player has no hero " + words[0]);
  openWindow(words[1],
             parseJson(joinText(words.subspan(2), " ")).value_or(Value()).set("hero", hero));
  game.settle();
}

const Registered<WalkStep> pickItem{{"pick", pickStep, 1}};
const Registered<WalkStep> forHero{{"for_hero", forHeroStep, 2}};

}  // namespace
}  // namespace vyn
