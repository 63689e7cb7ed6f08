#pragma once

#include "server/people.h"

// What the others on this server do by themselves: send, grab, vote, give, strike. It all follows
// from the time that has passed, so nothing is kept, and a week away costs no more than a minute.
//
//   const Crowd senders{.seed = Activities::GrabGifts, .since = firstDay, .perHour = 6};
//   for (const Crowd::Deed& sent : senders.latest(lastVisit, world.now(), 20)) {
//     list.add(sent.person().set("time", sent.time).set("item_num", sent.number(1, 5)));
//   }
//   details.set("votes", senders.count(world.now()));
namespace server {

// A hash of both that serves as a random number: the same arguments always give the same one.
uint64_t mixed(uint64_t seed, uint64_t which);

struct Crowd {
  int64_t seed = 0;  // another one means other people and moments
  int64_t since = 0;
  double perHour = 1;

  struct Deed {
    int64_t index;  // counts from 0
    int64_t time;
    uint64_t chance;
    // One of all neighbours.
    Value person() const;
    // A further random number of this action; each `which` gives another one.
    int number(int first, int last, int which = 0) const;
  };
  // How often it has happened by then.
  int64_t count(int64_t now) const;
  Deed deed(int64_t index) const;
  // Later than `after` and no later than `now`, the newest first.
  std::vector<Deed> latest(int64_t after, int64_t now, int max) const;
};

// Somebody whom all players bring down together, life by life. `damage` is what the player and the
// others have done so far:
//
//   const SharedBoss foe = bossAfterDamage(lives, own + others.count(world.now()) * blow);
struct SharedBoss {
  int fallen;    // how many lives are over
  int64_t left;  // of the one that is fought now; 0 when none is left
};
SharedBoss bossAfterDamage(const std::vector<int64_t>& lives, int64_t damage);

}  // namespace server
