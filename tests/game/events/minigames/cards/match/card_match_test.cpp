#include "game/events/minigames/cards/match/card_match.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "tests/fixtures/event_round.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

class CardMatchTest : public VeteranTest {
 protected:
  CardMatch& cards() { return model<CardMatch>(); }
  const Value& kept() { return player()["activities"]["1161"]["details"]; }
  int64_t purses() { return itemCount(50199001); }
  // Deals anew, so that the first places are known: two purses, two cups, then the special card.
  void deal() {
    Value& details = player().edit("activities").edit("1161").edit("details");
    details.set("deal", Value::List{1, 1, 3, 5, 3, 5, 2, 2, 1, 1, 1, 1, 4, 4, 1, 1, 2, 2});
  }
};

TEST_F(CardMatchTest, PairsStayOpenAndOthersCloseAgain) {
  play("activity_page 1161, card_match");
  deal();
  EXPECT_FALSE(cards().details().has("deal")) << "the client mustn't know where the cards are";
  const int64_t before = purses();
  play("card_match/card_1, wait 0.6, card_match/card_2, wait 1, card_match_result/container");
  EXPECT_EQ(purses(), before + 1);
  EXPECT_EQ(cards().cardAt(2), 1);

  play("card_match/card_3, wait 0.6, card_match/card_4, wait 2");
  EXPECT_EQ(cards().cardAt(3), 0);
  EXPECT_EQ(text("card_match/turns"), "Turns left: 8");

  play("card_match/card_4, wait 0.6, card_match/card_6, wait 1, card_match_result/container");
  EXPECT_EQ(text("card_match/scores"), "10");
  play("btn_shop, goods[4]/buy");
  EXPECT_EQ(purses(), before + 2);
  EXPECT_EQ(cards().scores(), 5);
  EXPECT_NE(errorCodeOf(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1161}, {"award_id", 1}}), 0);
}

TEST_F(CardMatchTest, TenTurnsADayAndTenMoreForCrystals) {
  play("activity_page 1161, card_match");
  auto turn = [this](int place) {
    return errorCodeOf(mid::GET_ACTIVITY_REWARD,
                       {{"activity_id", 1161}, {"award_id", 0}, {"place", place}});
  };
  for (int turns : {10, 5, 5}) {
    for (int i = 0; i < turns; ++i) {
      deal();
      player().edit("activities").edit("1161").edit("details").set("open", Value::record());
      EXPECT_EQ(turn(3), 0);
      EXPECT_NE(turn(3), 0) << "the card is already open";
      EXPECT_EQ(turn(4), 0);
    }
    EXPECT_NE(turn(3), 0);
    errorCodeOf(mid::GET_ACTIVITY_REWARD,
                {{"activity_id", 1161}, {"award_id", 0}, {"buy_turns", 1}});
  }
  restart();
}

struct CardRoundTest : EventRoundTest {
  CardRoundTest() : EventRoundTest(Activities::CARD_MATCH) {}
};

TEST_F(CardRoundTest, AWeekOfPairsAndTheLeftoverPointsAreSpent) {
  skipToStart();
  for (int day = 1; day <= 7; ++day) {
    if (day > 1) nextDay();
    play("card_match");
    for (int pair = 0; pair < 10; ++pair) {
      play("find_pair, wait 1");
      if (isOpen("card_match_result")) play("card_match_result/container");
    }
    EXPECT_EQ(text("card_match/turns"), "Turns left: 0") << "day " << day;
  }
  const int64_t points = details()["scores"].integer();
  EXPECT_GE(points, 20) << "the special card lies in most deals";
  skipToEnd();
  EXPECT_EQ(letters("Turn Two Cards"), 1);
  skipToNextRound();
  EXPECT_EQ(details()["scores"].integer(), 0);
}

const Value deal{
    {"scores", 9}, {"turns", 1}, {"exchange_times", std::vector{0, 0}}, {"open", Value::record()}};
const Value soldCard{{"awards", Value::list()}, {"scores", 2}};
void buyWithCards() { model<CardMatch>().exchange(1, {}); }

const KeptReply cardReplies[] = {
    {"PointsLeft", Activities::CARD_MATCH, deal, mid::GET_ACTIVITY_REWARD, soldCard, buyWithCards,
     [] { return model<CardMatch>().scores(); }, 2},
    {"OneLessOnOffer", Activities::CARD_MATCH, deal, mid::GET_ACTIVITY_REWARD, soldCard,
     buyWithCards, [] { return model<CardMatch>().goods().at(0).bought; }, 1}};
INSTANTIATE_TEST_SUITE_P(CardMatch, ReplyKeptTest, testing::ValuesIn(cardReplies), nameOfKept);

}  // namespace
}  // namespace vyn
