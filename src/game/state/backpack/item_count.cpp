#include "game/state/backpack/item_count.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"

namespace vyn {

int64_t ownedCount(int id) {
  SelfPlayer& player = selfPlayer();
  if (id < 0) return player.changingFields()[tables::asset->backendName(id)].integer();
  if (tables::hero->has(id)) return player.getHeroIgnoreAwaken(id) ? 1 : 0;
  if (tables::item->skinModel(id) != 0) return player.hasSkin(id);
  return itemCount(id);
}

int64_t bagRoomFor(int id) { return tables::item->room(id, itemCount(id)); }

}  // namespace vyn
