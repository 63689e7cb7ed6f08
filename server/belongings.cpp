#include "server/belongings.h"

#include "base/tables/vip.h"
#include "game/player/player_table.h"

namespace server {

void pay(Value& player, const char* money, int64_t price) {
  if (player[money].integer() < price) throw Refusal{notEnough};
  player.set(money, player[money].integer() - price);
}

void earn(Value& player, const char* money, int64_t amount) {
  player.set(money, player[money].integer() + amount);
}

void gainExp(Value& player, int64_t exp) {
  earn(player, "exp", exp);
  const auto& levels = *vyn::tables::player;
  int64_t level = player["lev"].integer();
  while (level < player["max_lev"].integer() && player["exp"].integer() >= levels.totalExp(level)) {
    earn(player, "energy", levels.awardEnergy(level));
    player.set("lev", ++level);
  }
}

void charge(Value& player, int64_t paid) {
  earn(player, "charge", paid);
  const auto& levels = *vyn::tables::vip;
  int64_t vip = player["vip"].integer();
  while (levels.has(vip + 1) && player["charge"].integer() >= levels.chargeReq(vip + 1)) ++vip;
  player.set("vip", vip);
}

}  // namespace server
