#pragma once

#include "server/mail.h"

// The prize of a ranking, when the event is over. Its table has `bands` with a gift each:
//
//   mailRankGift(player, "The snowmen have melted", *vyn::tables::snowRank, rank);
namespace server {

// For an event that determines the rank's gift itself.
inline void mailGiftForRank(Value& player, const std::string& title, int rank, int gift,
                            const std::string& period = "event") {
  Mail letter{.title = title};
  letter.unwrap(player, gift);
  sendRankPrize(player, period, rank, letter);
}

// Returns the band, which may bring more than its gift; 0 for a rank without a prize.
template <class Prizes>
int mailRankGift(Value& player, const std::string& title, const Prizes& prizes, int rank,
                 const std::string& period = "event") {
  const int band = rank > 0 ? prizes.bands.getID(rank) : 0;
  if (band == 0) return 0;
  mailGiftForRank(player, title, rank, prizes.gift(band), period);
  return band;
}

}  // namespace server
