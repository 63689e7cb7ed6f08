#include "game/events/festivals/new_term/new_term_tables.h"
#include "game/events/festivals/new_term/new_terms.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int paper = 50'184'101, ribbon = 50'184'102, flower = 50'184'103, wax = 50'184'105;
constexpr int swan = 50'184'111, candle = 50'184'117;

class NewTermTest : public VeteranTest {
 protected:
  NewTermsModel& term_ = model<NewTermsModel>();
};

TEST_F(NewTermTest, ARecipeNeedsEachMaterialAsOftenAsItSays) {
  const NewTermMakeTable& recipes = *tables::newTermMake;
  EXPECT_EQ(recipes.getIDByItems({ribbon, paper, paper}), swan);
  EXPECT_EQ(recipes.getIDByItems({paper, ribbon, ribbon}), 0);
  EXPECT_EQ(recipes.getIDByItems({wax, flower, paper, wax}), candle)
      << "extra materials don't matter";
  EXPECT_EQ(recipes.combination(7), std::vector({0, 0, 0}));
}

TEST_F(NewTermTest, APresentIsMadeGivenAndReturned) {
  keep(paper, 7);
  keep(ribbon, 9);
  keep(swan, 0);
  play("activity_page 1361, new_term, materials[1], materials[1], materials[2]");
  play("make, max, ok, see_awards, wait 1");
  EXPECT_EQ(held(paper), 1) << "each swan takes two";
  EXPECT_EQ(held(ribbon), 6);
  const int64_t made = held(swan);
  EXPECT_GE(made, 3);

  play("presents[1], wait 1, people[1]/act, ok, wait 1");
  EXPECT_EQ(held(swan), made - 1);
  EXPECT_EQ(term_.connection(), tables::newTermGift->connection(swan));
  EXPECT_EQ(term_.charm(), 0);
  play("close, sleep 2h, wait 2, received, wait 1");
  EXPECT_GT(term_.charm(), 0);
  EXPECT_TRUE(isShown("people[1]/act"));

  play("go_home, activity_page 1361, new_term, presents[1], wait 1, people[1]/act, ok, wait 1");
  play("go_home, sleep 9d, wait 2, activity_page 1361");
  EXPECT_EQ(term_.charm(), 0) << "a late present counts for the round that is over";
}

TEST_F(NewTermTest, EachGiftIsTakenOnceAndOnlyWhenItsTargetIsReached) {
  play("given new_term 90, activity_page 1361, new_term, ties_gifts");
  play("claims[1]/claim, see_awards, wait 1, claims[1]/claim, see_awards, wait 1");
  for (int id : {1, 2, 3}) {
    EXPECT_NE(errorCodeOf(mid::NEW_TERMS_GET_CONNECTION_GIFT, {{"id", id}}), 0) << id;
  }
}

TEST_F(NewTermTest, TheRoundEndsWithPrizesAndWithWhatWasNotTaken) {
  play("given new_term 1090, activity_page 1361, new_term, ranks, wait 1, boards[2], wait 1");
  EXPECT_TRUE(isShown("rank_list[1]"));
  play("go_home, sleep 8d, wait 2");
  int gifts = 0, prizes = 0;
  for (const Value& mail : player()["mails"]) {
    if (mail["title"].text() != "First Bell of Term") continue;
    // At this little charm, only the prize for the rank has these pieces.
    const bool isPrize = toJson(mail).find("50020008") != std::string::npos;
    if (isPrize) {
      ++prizes;
    } else {
      gifts += std::ranges::count(mail["content"].text(), '\n');
    }
  }
  EXPECT_GE(prizes, 1) << "for ties, and for charm in easy weeks";
  EXPECT_GE(gifts, 6 + 2 + 3) << "for ties, charm and presents";
}

TEST_F(NewTermTest, MissingItemsCanNeitherBeUsedNorGiven) {
  keep(wax, 1);
  keep(candle, 0);
  play("activity_page 1361");
  EXPECT_NE(errorCodeOf(mid::NEW_TERMS_MAKE_GIFT, {{"id", candle}, {"num", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::NEW_TERMS_MAKE_GIFT, {{"id", swan}, {"num", -1}}), 0);
  EXPECT_NE(errorCodeOf(mid::NEW_TERMS_MAKE_GIFT, {{"id", paper}, {"num", 1}}), 0);
  EXPECT_NE(errorCodeOf(mid::NEW_TERMS_SEND_ITEM,
                        {{"player_id", 300'001}, {"item_id", candle}, {"num", 1}}),
            0);
}

}  // namespace
}  // namespace vyn
