#pragma once

#include "base/data/config_table.h"
#include "base/tables/misc.h"

// What the claw machine holds, for client and server.
namespace vyn {

// A row is a kind of doll. The first is the jackpot, for which the player chooses between two
// gifts.
struct ActivityUfocatcherTable : ConfigTable {
  static constexpr int jackpot = 1;
  Column<int> gift{this, "gift"};
  Column<int> catchRate{this, "catch_rate"};    // how many of a hundred grabs hold it
  Column<int> appearRate{this, "appear_rate"};  // its weight among those that are dealt
  ActivityUfocatcherTable() { parse("activity_ufocatcher"); }
};

struct ClawMisc : MiscRows {
  ClawMisc() : MiscRows(*tables::misc) {}
  int ticket = integer("activity_ufocatcher_ticket");  // an item, for a sure catch
  int coin = integer("activity_ufocatcher_coin");      // an item, for a game
  int price = integer("activity_ufocatcher_crystal");  // crystals for a game without a coin
  int seconds = integer("activity_ufocatcher_time");   // of a game
  double speed = number("activity_ufocatcher_speed");
  int consolation = integer("activity_ufocatcher_consolation");  // a gift, when nothing was caught
  TableList<int> jackpots = integers("activity_ufocatcher_jackpot_reward");
  // Every `bonusAt` games and catches also bring one of these gifts, by the same choice.
  int bonusAt = integer("activity_ufocatcher_bottom_times");
  TableList<int> bonuses = integers("activity_ufocatcher_bottom_gift");
  double wiggle = number("activity_ufocatcher_gift_frequency");      // seconds
  double newsSeconds = number("activity_ufocatcher_barrage_speed");  // for a line to cross
};

TABLE(ActivityUfocatcherTable, fourthAnniUfocatcherTable)
TABLE(ClawMisc, clawMisc)

// The gift of a doll; `choice` is 1 or 2, or 0 where nobody has chosen.
int clawGift(int kind, int choice);
int clawBonus(int choice);
// What new dolls cost in crystals after this many refreshes. Past the end of the table, the last
// price stays.
int clawRefreshPrice(int times);

}  // namespace vyn
