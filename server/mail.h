#pragma once

#include "server/belongings.h"

// Letters to the player, from any feature and at any time. The client hears of them by itself, and
// what they bring is the player's once they are read:
//
//   sendMail(player, {.title = "Your prize", .content = "...", .money = {{"crystal", 200}}});
namespace server {

struct Mail {
  std::string title, content = {};
  std::vector<Gift> items = {};  // of the bag, not heroes
  std::vector<std::pair<std::string, int64_t>> money = {};
  std::string sender = "The post owl";

  // Money, an item, or a hero as so many pieces.
  void add(const Gift& gift);
};
// Items and their counts, as far as both are given.
std::vector<Gift> giftsOf(const std::vector<int>& ids, const std::vector<int>& counts);
void sendMail(Value& player, const Mail& mail);
// For the rank at which a "day", "week" or "season" has ended, which is all that it says. Money of
// which there is none is left out.
void sendRankPrize(Value& player, const std::string& period, int rank, Mail prize);

// What a full stack had no room for. It joins the last such letter while that is unread.
void mailExcess(Value& player, const Gift& excess);

}  // namespace server
