#include "game/gift_push/gift_push_table.h"
#include "names/mid.h"
#include "server/game.h"

namespace server {
using vyn::mid;

// How often the player has bought what the store sells.
ANSWER(mid::QUERY_CHARGE_DATA) {
  Value charges = Value::list();
  for (int id : vyn::tables::giftPush->ids()) {
    charges.add(
        {{"charge_id", id}, {"charge_count", player["charges"][std::to_string(id)].integer()}});
  }
  return {{"charges", charges}};
}

}  // namespace server
