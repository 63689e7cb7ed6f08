#pragma once

#include "server/belongings.h"

// Letters to the player, from any feature and at any time. The client is notified of them
// automatically, and what they bring is the player's once they are read:
//
//   sendMail(player, {.title = "Your prize", .content = "...", .money = {{"crystal", 200}}});
namespace server {

struct Mail {
  std::string title, content = {};
  std::vector<Gift> items = {};  // of the bag, not heroes
  std::vector<std::pair<std::string, int64_t>> money = {};
  std::string sender = "The post owl";
  bool isNew = true;  // but for what the player has written

  // Money, an item, or a hero in the form of pieces.
  void add(const Gift& gift);
  void add(const std::vector<Gift>& gifts);
  // All that a row of the gift table holds for this player.
  void unwrap(const Value& player, int gift);
};
void sendMail(Value& player, const Mail& mail);
// The same, but only if something is in it: for what was earned and perhaps taken already.
void sendMailUnlessEmpty(Value& player, const Mail& mail);
// A row of the gift table, `times` times over.
void mailGift(Value& player, std::string title, std::string content, int gift, int64_t times = 1);
// For the rank at which a "day", "week" or "season" has ended, which is all that it says. Money of
// which there is none is left out.
void sendRankPrize(Value& player, const std::string& period, int rank, Mail prize);

// How much of an attachment, {item, num}, the bag has room for.
int64_t fitting(const Value& player, const Value& entry);
// Whether claiming the letter would bring anything.
bool hasRoomForSome(const Value& player, const Value& mail);

// What a full stack had no room for. It joins what waits already, in a letter that counts as new
// again.
void mailExcess(Value& player, const Gift& excess);

}  // namespace server
