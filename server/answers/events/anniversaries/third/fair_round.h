#pragma once

#include "game/activities/centre/season_table.h"
#include "game/events/anniversaries/third/third_tables.h"
#include "names/Activities.h"
#include "server/belongings.h"
#include "server/game.h"
#include "server/mail.h"
#include "server/standings.h"

// The round of the founders' fair that runs.
namespace server {

constexpr int foundersFair = vyn::Activities::ThirdAnniversary;

inline int64_t firstDayOfFair(const Value& player) {
  return player["activities"][std::to_string(foundersFair)]["first_day"].integer();
}
// How much of it has passed, from 0 to 1.
inline double fairPassed(const Value& player, int64_t now) {
  const int64_t day = firstDayOfFair(player);
  return partPassed(startOfDay(day), startOfDay(day + vyn::tables::season->days(foundersFair)),
                    now);
}
inline int secondOfDay(int64_t now) { return static_cast<int>(now - startOfDay(dayOf(now))); }

// What a ranking has won, when the fair is over.
inline void payFairRank(Value& player, const std::string& title, const vyn::FairRankTable& tiers,
                        int rank) {
  const int tier = rank > 0 ? tiers.getID(rank) : 0;
  if (tier == 0) return;
  Mail letter{.title = title};
  for (const Gift& gift : unwrapGift(player, tiers.gift(tier))) letter.add(gift);
  sendRankPrize(player, "event", rank, letter);
}

}  // namespace server
