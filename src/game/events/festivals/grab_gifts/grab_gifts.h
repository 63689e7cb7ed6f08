#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "game/events/festivals/grab_gifts/gift_event.h"

namespace vyn {

// What the three events have in common. The player's own part is in the details, below `gifts`:
// can_send and have_send by kind, grabs_today, and what was `grabbed` by gift.
class GrabGifts : public EventModel {
 public:
  // How its windows look and speak. Texts are keys of translations.
  struct Look {
    const char *window, *sending;  // windows: for all gifts, for sending one
    const char *result, *record;   // for a share, for the list of all shares
    const char* ground;            // behind the first
    const char* picture;           // of a kind, still closed
    const char *title, *rules, *tip, *failed, *news;
    const char *check, *goOn;  // buttons: to who got it, and back from what was grabbed
  };
  GrabGifts(const GiftEvent& event, const Look& look);
  void onRegister() override;

  const GiftEvent& event;
  const Look& look;

  // Whether a kind can be sent.
  enum SendState { INITIAL, FIRST_CAN_SEND, CAN_SEND_AGIN, GO_TO_CHARGE };
  static SendState stateOf(int64_t canSend, int64_t haveSent);
  int64_t canSend(int kind) const;
  int64_t haveSent(int kind) const;
  SendState stateOf(int kind) const { return stateOf(canSend(kind), haveSent(kind)); }
  int grabsLeft() const;

  // As they were loaded last: those that still have shares, the last ones that were emptied, and
  // all that the player has thrown. A gift is the sender's record, with packet_id, id (its kind),
  // num (how many at once), content and left (shares).
  const Value::List& offered() const { return offered_.items(); }
  const Value::List& emptied() const { return emptied_.items(); }
  const Value::List& own() const { return own_.items(); }
  bool isOwn(const Value& gift) const;
  // The crystals that the player has grabbed out of it; nothing when it wasn't touched.
  std::optional<int64_t> grabbed(const Value& gift) const;

  void loadInfo(Done done = {});
  void loadOwn(Done done = {});
  // Also shows what the sender gets for it.
  void send(int kind, int count, const std::string& words, int answer, Done done);
  // The reply has no `crystal` when others were faster.
  void grab(const Value& gift, Done done);
  Request<int64_t> loadRecord{*this, event.log, {"packet_id"}};

 protected:
  virtual void noteGrab(int64_t packet, const Value& reply);
  // Counts a share for today, with the crystals that were in it.
  void noteShare(int64_t packet, const Value& crystals);
  // The text that crosses the top of the home screen when somebody has sent one.
  virtual std::string newsOf(const Value& msg) const;

 private:
  void hearOf(const Value& msg);

  Value offered_ = Value::list(), emptied_ = Value::list(), own_ = Value::list();
};

class RedEnvelope : public GrabGifts {
 public:
  RedEnvelope();
  Request<> getRankInfo{*this, mid::RED_PACKETS_RANK, {}, keeps("rank_info", "self_rank")};
};
class SakuraLuckyPacket : public GrabGifts {
 public:
  SakuraLuckyPacket();
};

// A kite asks where it flies, and the right answer brings more.
class Kite : public GrabGifts {
 public:
  Kite();

  // The kite that was caught and whose question waits; 0 when there is none.
  Detail<int64_t> caught{*this, "gifts.grab_packet_id"};
  Request<int64_t, int> anserQuestion{*this,
                                      mid::ANS_KITE_QUESTION,
                                      {"packet_id", "ans_id"},
                                      [this](Ask& ask, int64_t packet, int) {
                                        ask.onOk([this, packet](const Value& reply) {
                                          if (reply.has("award")) letGo(packet, reply["award"]);
                                        });
                                      }};

  // The kite king is elected: `candidates` with their `votes`, and `own` with rank and votes.
  const Value& election() const { return election_; }
  void getElectionList(Done done);
  void signUpKiteKing(Done done);
  void kiteKingVote(const Value& playerID, Done done);

 private:
  std::string newsOf(const Value& msg) const override;
  void noteGrab(int64_t packet, const Value& reply) override;
  void letGo(int64_t packet, const Value& crystals);

  Value election_;
};

}  // namespace vyn
