#pragma once

#include "server/growth.h"
#include "server/people.h"

// The player among the others of this server. The player's "friends" and "blacklist" are lists of
// ids. The others take their time: what they will do is planned, and done when it is due.
//
//   static const Registered<ScheduledAction> thanks{
//       {"thank", [](Value& player, World& world, const Value& plan) {...}}};
//   plan(player, "thank", world.now() + 5, {{"player_id", id}});
namespace server {

// The others with numbers below this have names of their own and can be searched for.
constexpr int knownNeighbours = 56;
// Their texts are in content/tables/social/friends/message.tsv.
constexpr int nobodyFound = 75'101, alreadyFriends = 75'102, tooManyFriends = 75'103;

// Somebody else, as lists of friends show a player. Refuses for an id that nobody has.
Value personOf(const Value& player, const Value& id, int64_t now);
Value peopleOf(const Value& player, const Value& ids, int64_t now);
// Those whose id is the text, or whose name holds it.
Value findPeople(const Value& player, const std::string& text, int64_t now);
Value heroesOf(int number);  // records, the best first
Value heroesOf(int number, int lev);

bool isFriend(const Value& player, const Value& id);
void requireFriend(const Value& player, const Value& id);
// Also settles the requests between the two. Refuses when the player has too many.
void befriend(Value& player, const Value& id);

struct ScheduledAction {
  const char* name;
  void (*run)(Value& player, World& world, const Value& plan);
};
void plan(Value& player, const char* action, int64_t due, Value fields);

// Tells the client to reload a list: "friend_list", "friend_req" or "friend_notice".
void pushReload(World& world, const char* flag, const Value& playerID = {});

// -- Lists of ids and of records

bool holdsId(const Value& ids, const Value& id);  // as a number or as a text
bool removeFrom(Value& ids, const Value& id);
// The index of the record with this number; the list's size when there is none.
size_t placeIn(const Value& records, const char* field, const Value& number);
// Takes the record of this player out, and returns it; nothing when there is none.
Value takeOut(Value& records, const Value& playerID);

}  // namespace server
