#include "server/veteran.h"

#include "base/tables/vip.h"
#include "base/text/text.h"
#include "game/state/player/player_table.h"
#include "server/belongings.h"

namespace server {

static void setPlayerLevel(Value& player, int64_t level) {
  player.set("lev", level);
  player.set("exp", vyn::tables::player->totalExp(level - 1));
}

VETERAN(level, Level) {
  constexpr int vip = 12;  // opens all that VIP levels open, and leaves some to rise to
  setPlayerLevel(player, player["max_lev"].integer());
  charge(player, vyn::tables::vip->chargeReq(vip));
}

VETERAN(money, Belongings) {
  for (const std::string& name : vyn::split(
           "lucky_coin arena_coin march_coin top_coin guild_coin region_coin king_coin honor_coin "
           "god_war_coin friendship_coin friend_medal summon_coin brannoc_coin paradise_coin "
           "team_dungeon_coin tutor_coin skin_coin skin_fragment glue ice_core spirit_stone "
           "magic_energy magic_dust magic_liquid degree_cer graduate_cer patent_cer",
           ' ')) {
    player.set(name, 20'000);
  }
  player.set("mana", 8'000'000).set("crystal", 50'000);
  player.set("energy", vyn::tables::player->maxEnergy(player["lev"].integer()));
  player.set("skill_point", vyn::tables::vip->skillPoint(player["vip"].integer()));
}

// "given has crystal 0": any field of the player's record.
PREPARATION(has) { player.set(words[0].text(), words[1]); }

// "given level 12"
PREPARATION(level) { setPlayerLevel(player, words[0].integer()); }

// "given items 50001013 0": the player has exactly this many.
PREPARATION(items) {
  const int item = words[0].toInt();
  takeItem(player, item, itemCount(player, item));
  grant(player, {{item, words[1].integer()}});
}

// "prepare next_level"
PREPARATION(next_level) {
  const int64_t end = vyn::tables::player->totalExp(player["lev"].integer());
  gainExp(player, end - player["exp"].integer());
}

}  // namespace server
