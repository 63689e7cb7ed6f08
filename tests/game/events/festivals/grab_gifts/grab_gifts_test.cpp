#include "game/events/festivals/grab_gifts/grab_gifts.h"

#include "base/phone/store.h"
#include "game/events/festivals/grab_gifts/kite_tables.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "tests/fixtures/event_round.h"

namespace vyn {
namespace {

class GrabGiftsTest : public VeteranTest {
 protected:
  const Value& gifts(int event) {
    return player()["activities"][std::to_string(event)]["details"]["gifts"];
  }
};

TEST_F(GrabGiftsTest, EachDayHasFiveSharesOfRedLettersAndNoneIsGrabbedTwice) {
  play("activity_page 1406, red_envelope, wait 1");
  const int64_t crystals = selfPlayer().crystal;
  play("gifts[1]/act, closed, wait 2, grab_result/close, wait 1");
  EXPECT_GT(selfPlayer().crystal, crystals);
  const Value first = asked(mid::GRAB_RED_ENVELOPE).at(0);
  EXPECT_NE(errorCodeOf(mid::GRAB_RED_ENVELOPE, first), 0);

  const Value offered = model<RedEnvelope>().offered();
  for (const Value& gift : offered)
    errorCodeOf(mid::GRAB_RED_ENVELOPE, {{"packet_id", gift["packet_id"]}});
  const int64_t grabbed = gifts(1406)["grabs_today"].integer();
  EXPECT_EQ(grabbed, std::min<int64_t>(5, static_cast<int64_t>(offered.size())));
  restart();
  play("sleep 1d");
  EXPECT_EQ(gifts(1406)["grabs_today"].integer(), 0);
  EXPECT_NE(errorCodeOf(mid::GRAB_RED_ENVELOPE, {{"packet_id", 99'999}}), 0) << "isn't thrown yet";
}

TEST_F(GrabGiftsTest, ThanksForCrystalsNameWhatComesWithThem) {
  walkTo("vip_recharge");
  play("\"Pouch of crystals\", @OK, wait 2");
  EXPECT_NE(text("common_alert/text").find(", Paper kite X 1"), std::string::npos);
}

TEST_F(GrabGiftsTest, OthersEmptyWhatThePlayerThrowsAndTheRecordAddsUp) {
  play("activity_page 1406, red_envelope, wait 1, kinds[2]/send, send_letter/plus, ok, see_awards");
  EXPECT_EQ(held(50181002), 58);
  EXPECT_EQ(gifts(1406)["crystals_sent"].integer(), 96);
  EXPECT_EQ(text("gifts[1]/act"), "Who got it") << "players can't grab their own gifts";
  play("sleep 50m, pages[2], gifts[1]");
  RedEnvelope& letters = model<RedEnvelope>();
  int64_t thrown = 0, grabbed = 0;
  for (const Value& gift : letters.emptied()) {
    thrown += redLetters.crystalsIn(gift["id"].toInt(), gift["num"].integer());
    letters.loadRecord(gift["packet_id"].integer(), {letters, [&](int, const Value& reply) {
                                                       for (const Value& one : reply["log_list"]) {
                                                         grabbed += one["grab_money"].integer();
                                                       }
                                                     }});
  }
  play("wait 2");
  EXPECT_GT(thrown, 96);
  EXPECT_EQ(grabbed, thrown);
}

TEST_F(GrabGiftsTest, KnowingWhereAKiteFliesBringsMore) {
  const auto answer = [this](bool rightly) {
    const Value kite = asked(mid::GRAB_KITES).back();
    for (const Value& offered : model<Kite>().offered()) {
      if (offered["packet_id"] != kite["packet_id"]) continue;
      const std::string right = tables::activityKiteQuestion->name(offered["ans_id"].integer());
      for (const char* slot : {"1", "2", "3"}) {
        if ((text(std::string("name") + slot) == right) != rightly) continue;
        play(std::string("location") + slot);
        return offered["id"].toInt();
      }
    }
    return 0;
  };
  play("activity_page 1407, kite, wait 1, gifts[1]/act, wait 1");
  const std::vector places{text("name1"), text("name2"), text("name3")};
  play("anser_question/close, gifts[1]/act, wait 1");
  EXPECT_EQ(std::vector({text("name1"), text("name2"), text("name3")}), places);
  int64_t crystals = selfPlayer().crystal;
  int kind = answer(true);
  EXPECT_EQ(selfPlayer().crystal - crystals, tables::kite->pacMoneyRight(kind));
  play("closed, wait 2, grab_kite_result/close, gifts[2]/act, wait 1");
  crystals = selfPlayer().crystal;
  kind = answer(false);
  EXPECT_EQ(selfPlayer().crystal - crystals, tables::kite->pacMoneyWrong(kind));
  play("anser_result/ok, wait 2, grab_kite_result/close");
  play("kinds[1]/send, send_kite/ok, location2, see_awards");
  EXPECT_EQ(held(50001091), 59);
}

TEST_F(GrabGiftsTest, APurchaseBringsTheGiftsWhoseThresholdItReaches) {
  play("activity_page 1407");
  const int64_t small = held(50001091), large = held(50001093);
  errorCodeOf(buyWithPlayMoney, {{"charge_id", 80001002}});
  play("wait 1");
  EXPECT_EQ(held(50001091), small + 1);
  EXPECT_EQ(held(50001093), large);
}

TEST_F(GrabGiftsTest, TheHomeScreenAnnouncesWhoHasThrownSomething) {
  play("push BROCAST_SEND_KITES {\"msg\":{\"player_name\":\"Wren\",\"id\":3}}, wait 1");
  EXPECT_TRUE(isShown("main_scene_top/broadcast"));
}

TEST_F(GrabGiftsTest, TheKiteKingIsElectedByThreeVotesADay) {
  play("activity_page 1407, kite_king, button_1, wait 1");
  EXPECT_NE(errorCodeOf(mid::SIGN_UP_KITE_KING), 0);
  play("people[1]/act, people[1]/act, people[1]/act");
  EXPECT_FALSE(node("people[1]/act").as<Button>()->isEnabled());
  // A player who throws enough kites is at the top, and can't vote for themselves.
  player()
      .edit("activities")
      .edit("1407")
      .edit("details")
      .edit("gifts")
      .edit("sent")
      .add({{"num", 1000}});
  play("sleep 1d");
  EXPECT_FALSE(node("people[1]/act").as<Button>()->isEnabled());
  EXPECT_TRUE(node("people[2]/act").as<Button>()->isEnabled());
}

TEST(GrabGiftsStates, FollowFromWhatIsHeldAndWhatWasSent) {
  using Gifts = GrabGifts;
  EXPECT_EQ(Gifts::stateOf(0, 0), Gifts::INITIAL);
  EXPECT_EQ(Gifts::stateOf(2, 0), Gifts::FIRST_CAN_SEND);
  EXPECT_EQ(Gifts::stateOf(1, 2), Gifts::CAN_SEND_AGIN);
  EXPECT_EQ(Gifts::stateOf(0, 3), Gifts::GO_TO_CHARGE);
}

struct LettersOfLuckTest : EventRoundTest {
  LettersOfLuckTest() : EventRoundTest(Activities::RedEnvelope) {}
};

TEST_F(LettersOfLuckTest, ThrowingManyLettersWinsAPrizeAtTheEnd) {
  skipToStart();
  play("awards[1]/claim, see_awards, red_envelope, wait 1, gifts[1]/act, closed, wait 2");
  play("grab_result/close, wait 1, kinds[3]/send, ok, see_awards");
  nextDay();
  play("red_envelope, wait 1, kinds[3]/send, send_letter/plus, ok, see_awards, return_btn");
  play("activity_ranks");
  EXPECT_GT(Value(text("activity_ranks/my_rank")).toInt(), 0);
  play("activity_ranks/close");
  skipToEnd();
  EXPECT_EQ(letters("Letters of Luck"), 1);
  skipToNextRound();
  EXPECT_TRUE(details()["gifts"]["sent"].empty());
}

struct LuckyPacketsTest : EventRoundTest {
  LuckyPacketsTest() : EventRoundTest(Activities::ScratchCard) {}
};

TEST_F(LuckyPacketsTest, PacketsFlyAsLongAsThereAreCardsToScratch) {
  skipToStart();
  play("lucky_packet, wait 1, kinds[1]/send, ok, see_awards, go_home, sleep 2h");
  play("activity_page 1055, lucky_packet, wait 1, pages[3]");
  EXPECT_EQ(text("gifts[1]/act"), "Who got it");
  play("pages[1], gifts[1]/act, closed, wait 2, grab_packet_result/close");
  EXPECT_EQ(details()["gifts"]["grabs_today"].toInt(), 1);
  skipToEnd();
  skipToNextRound();
  EXPECT_TRUE(details()["gifts"]["sent"].empty());
}

struct KitesTest : EventRoundTest {
  KitesTest() : EventRoundTest(Activities::Kite) {}
};

TEST_F(KitesTest, AWeekOverTheMeadowCrownsAKing) {
  skipToStart();
  play("awards[1]/claim, see_awards, awards[2]/claim, see_awards, kite_king, button_1, wait 1");
  play("people[1]/act, wait 1, people_list/close");
  for (int day = 1; day <= 6; ++day) {
    play("kite, wait 1, kinds[1]/send, send_kite/ok, location2, see_awards");
    nextDay();
  }
  skipToEnd();
  EXPECT_EQ(letters("Kites over the Meadow"), 1)
      << "one letter brings the gifts of the other days and for sent kites";
  EXPECT_EQ(letters("Friends of the Kite King") + letters("Kite Court") + letters("Kite King"), 1);
  skipToNextRound();
  EXPECT_TRUE(details()["gifts"]["sent"].empty());
}

}  // namespace
}  // namespace vyn
