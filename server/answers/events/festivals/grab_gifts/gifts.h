#pragma once

#include <optional>

#include "game/events/festivals/grab_gifts/gift_event.h"
#include "server/crowd.h"
#include "server/world.h"

// Gifts that are thrown into the crowd. What others send and grab follows from the time; the
// player's part is in the event's details, below `gifts`.
namespace server {
using vyn::GiftEvent;

struct ThrownGift {
  int64_t id = 0;
  int kind = 0, count = 1;  // how many were thrown at once
  int64_t time = 0;
  std::string words = {};
  int answer = 0;  // where a kite flies
};

// The gifts of one event, as they are now.
class ThrownGifts {
 public:
  ThrownGifts(const GiftEvent& event, const World& world);

  std::vector<ThrownGift> own() const;     // all that the player has thrown, the newest first
  std::vector<ThrownGift> latest() const;  // that can be grabbed or were, the newest first
  ThrownGift find(const Value& id) const;  // refuses when there is none
  // The same for grabbing: also refuses the player's own gift, a second share, and more than a day
  // allows.
  ThrownGift requireFree(const Value& id) const;
  static bool isOwn(const ThrownGift& gift) { return gift.id > ownIDs; }
  Value sender(const ThrownGift& gift) const;

  int64_t shares(const ThrownGift& gift) const;
  int64_t left(const ThrownGift& gift) const;  // of them
  bool isOnOffer(const ThrownGift& gift) const;
  // What the player would get by grabbing now: the share's place, and its crystals.
  Value nextShare(const ThrownGift& gift) const;
  Value log(const ThrownGift& gift) const;  // who has how much of it
  // When others have taken the last share.
  int64_t endOf(const ThrownGift& gift) const;

 private:
  static constexpr int64_t ownIDs = 1'000'000'000;  // those of others lie below

  Crowd senders() const;
  Crowd grabbers(const ThrownGift& gift) const;
  ThrownGift thrown(const Crowd::Deed& deed) const;
  ThrownGift ownGift(size_t index) const;
  const Value& ownShare(const ThrownGift& gift) const;
  int64_t takenByOthers(const ThrownGift& gift) const;
  int64_t shareAt(const ThrownGift& gift, int64_t place) const;

  const GiftEvent& event_;
  const World& world_;
  const Value own_;
  const int64_t start_, now_;
};

void noteShare(Value& details, const ThrownGift& gift, const Value& share);

}  // namespace server
