#include "base/tables/translation.h"
#include "game/events/festivals/grab_gifts/grab_gifts.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

Kite& kite() { return model<Kite>(); }
RedEnvelope& redLetter() { return model<RedEnvelope>(); }

const Value kiteInfo{{"self_info",
                      {{"self_info", std::vector{0, 2, 0}},
                       {"have_send", std::vector{0, 0, 3}},
                       {"grab_packet_id", 9},
                       {"daily_grab_times", 2}}},
                     {"red_packets", Value::list()},
                     {"last_packets", Value::list()}};
void loadKites() { kite().loadInfo(); }

const KeptReply giftReplies[] = {
    {"KitesToSend", Activities::Kite, Value::record(), mid::LOAD_KITES_INFO, kiteInfo, loadKites,
     [] { return kite().canSend(2); }, 2},
    {"SentKites", Activities::Kite, Value::record(), mid::LOAD_KITES_INFO, kiteInfo, loadKites,
     [] { return int{kite().stateOf(3)}; }, int{GrabGifts::GO_TO_CHARGE}},
    {"TheCaughtKite", Activities::Kite, Value::record(), mid::LOAD_KITES_INFO, kiteInfo, loadKites,
     [] { return kite().caught(); }, 9},
    {"GrabsOfToday", Activities::Kite, Value::record(), mid::LOAD_KITES_INFO, kiteInfo, loadKites,
     [] { return kite().grabsLeft(); }, 3},
    {"AnAnsweredQuestion",
     Activities::Kite,
     {{"gifts", {{"grab_packet_id", 9}}}},
     mid::ANS_KITE_QUESTION,
     {{"award", 12}},
     [] { kite().anserQuestion(9, 1); },
     [] {
       return kite().grabbed({{"packet_id", 9}}).value_or(0);
     },
     12},
    {"ASentKite",
     Activities::Kite,
     {{"gifts", {{"can_send", std::vector{0, 2, 0}}, {"have_send", std::vector{0, 0, 0}}}}},
     mid::SEND_KITES,
     Value::record(),
     [] { kite().send(2, 2, "Catch!", 1, {}); },
     [] { return int{kite().stateOf(2)}; },
     int{GrabGifts::GO_TO_CHARGE}},
    {"AGrabbedLetter",
     Activities::RedEnvelope,
     {{"gifts", {{"grabs_today", 1}}}},
     mid::GRAB_RED_ENVELOPE,
     {{"crystal", 5}},
     [] {
       redLetter().grab({{"packet_id", 4}}, {});
     },
     [] { return redLetter().grabsLeft(); },
     3},
    {"WhoSendsMostLetters",
     Activities::RedEnvelope,
     Value::record(),
     mid::RED_PACKETS_RANK,
     {{"self_rank", 4}},
     [] { redLetter().getRankInfo(); },
     [] { return redLetter().details()["self_rank"].toInt(); },
     4}};
INSTANTIATE_TEST_SUITE_P(GrabGifts, ReplyKeptTest, testing::ValuesIn(giftReplies), nameOfKept);

TEST_F(ActivityTest, AGiftOnOfferCanBeGrabbedThoughItsSharesArentCounted) {
  run({timed(Activities::Kite)});
  const Value kite{{"id", 1}, {"packet_id", 4}, {"ans_id", 2}};
  server.on(mid::LOAD_KITES_INFO, Value(kiteInfo).set("red_packets", Value::list({kite})));
  server.on(mid::GRAB_KITES, Value::record());
  open("kite");
  passTime(0.1);
  tap("gifts[1]/act");
  passTime(0.1);
  EXPECT_TRUE(isOpen("anser_question"));
}

TEST_F(ActivityTest, AKiteWhoseAnswerBroughtNothingStillWaits) {
  run({timed(Activities::Kite, {{"gifts", {{"grab_packet_id", 9}}}})});
  server.on(mid::ANS_KITE_QUESTION, Value::record());
  kite().anserQuestion(9, 1);
  passTime(0.1);
  EXPECT_EQ(kite().caught(), 9);
}

TEST_F(ActivityTest, TheServerCountsTheDaysGrabsIfItDoesntSendThem) {
  run({timed(Activities::RedEnvelope)});
  server.on(mid::GRAB_RED_ENVELOPE, {{"crystal", 5}});
  redLetter().grab({{"packet_id", 4}}, {});
  passTime(0.1);
  EXPECT_EQ(redLetter().grabsLeft(), redLetters.grabsPerDay);
}

TEST_F(ActivityTest, TheRecordOfLettersShowsWhatAllOfThemHeld) {
  run({timed(Activities::RedEnvelope)});
  const Value letters{{"id", 2}, {"packet_id", 4}, {"left", 0}};
  server.on(mid::LOAD_RED_ENVELOPE_INFO, {{"red_packets", Value::list({letters})}});
  server.on(
      mid::LOAD_RED_ENVELOPE_LOG,
      {{"log_list", Value::list({Value{{"player_name", "Wren"}, {"grab_money", 5}}})}, {"num", 2}});
  open("red_envelope");
  passTime(0.1);
  tap("gifts[1]/act");
  const int crystals = 2 * tables::redEnvelope->pacMoney(2),
            shares = 2 * tables::redEnvelope->pacAmount(2);
  EXPECT_EQ(text("envelope_record/note"),
            tr("TOTAL_WORD", crystals) + " " + tr("HAVE_RECIEVE", 1, shares));
}

TEST_F(ActivityTest, APurchaseBringsEachKindOfKiteThatItIsWorth) {
  run({timed(Activities::Kite)});
  const GrabGiftTable& kinds = kites.kinds();
  dispatchEvent(event::RECHARGE, {{"params", {{"params", {{"delta", kinds.amount(2)}}}}}});
  passTime(0.1);
  for (int kind : kinds.ids()) {
    EXPECT_EQ(itemCount(kinds.item(kind)), kind <= 2 ? kinds.activityAmount(kind) : 0);
  }
}

TEST_F(ActivityTest, ThePlayersOwnKiteIsRecognisedByANumberOrAText) {
  const int64_t own = selfPlayer().playerID;
  for (const Value& sender : {Value(own), Value(std::to_string(own))}) {
    EXPECT_TRUE(kite().isOwn({{"player_id", sender}}));
  }
  EXPECT_FALSE(kite().isOwn({{"player_id", own + 1}}));
}

}  // namespace
}  // namespace vyn
