#include "game/events/specials/star_treasure/star_treasure.h"

namespace vyn {

MODEL(StarTreasure)

void StarTreasure::visit(int cell, int tool, Done done) {
  ask(mid::STAR_TREASURE_NEXT, {{"cell", cell}, {"tool", tool}})
      .spend(tool, tool != 0 ? 1 : 0)
      .grant("awards", Show::ByCaller)
      .onOk(keepsFloor())
      .then(std::move(done));
}

void StarTreasure::lift(int cell, Done done) { visit(cell, starTreasure::lamp(), std::move(done)); }
void StarTreasure::dig(int cell, Done done) { visit(cell, starTreasure::spade(), std::move(done)); }
void StarTreasure::entreNextFloor(int hole, Done done) { visit(hole, 0, std::move(done)); }

}  // namespace vyn
