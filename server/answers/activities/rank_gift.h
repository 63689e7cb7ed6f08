#pragma once

#include "server/mail.h"

// The prize of a ranking whose table has `bands` with a gift each, when the event is over:
//
//   mailRankGift(player, "The snowmen have melted", *vyn::tables::snowRank, rank);
namespace server {

// Answers the band, which may bring more than its gift; 0 for a rank without a prize.
template <class Prizes>
int mailRankGift(Value& player, const std::string& title, const Prizes& prizes, int rank,
                 const std::string& period = "event") {
  const int band = rank > 0 ? prizes.bands.getID(rank) : 0;
  if (band == 0) return 0;
  Mail letter{.title = title};
  for (const Gift& gift : unwrapGift(player, prizes.gift(band))) letter.add(gift);
  sendRankPrize(player, period, rank, letter);
  return band;
}

}  // namespace server
