#include "game/state/backpack/item_count.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "names/ItemType.h"

namespace vyn {

int64_t ownedCount(int id) {
  SelfPlayer& player = selfPlayer();
  if (id < 0) return player.changingFields()[tables::asset->backendName(id)].integer();
  if (tables::hero->has(id)) return player.getHeroIgnoreAwaken(id) ? 1 : 0;
  if (tables::item->type(id) == ItemType::HUNQI) {
    return std::ranges::count_if(player.getBackpack().getSpiritItems(), [id](const auto& piece) {
      return piece.second["table_id"].toInt() == id;
    });
  }
  const int64_t inBag = itemCount(id);
  return inBag == 0 && tables::item->skinModel(id) != 0 ? player.hasSkin(id) : inBag;
}

int64_t bagRoomFor(int id) { return tables::item->room(id, itemCount(id)); }

}  // namespace vyn
