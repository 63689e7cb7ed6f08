#include "tests/support/game_test.h"

namespace vyn {
namespace {

TEST_F(GameTest, ACountStaysBetweenTheLeastAndTheMostAndPricesFollow) {
  int64_t chosen = -1;
  open("count", {{"item", 50001013},
                 {"most", [] { return 3; }},
                 {"price", 20},
                 {"money", "crystal"},
                 {"callback", [&](const Value& count) { chosen = count.integer(); }}});
  EXPECT_EQ(text("price"), "20");
  tap("plus");
  EXPECT_EQ(text("price"), "40");
  tap("max");
  EXPECT_EQ(text("count/count"), "3");
  tap("minus");
  tap("ok");
  EXPECT_EQ(chosen, 2);
}

TEST_F(GameTest, AnAlertTellsItsAnswerOnce) {
  std::string answers;
  open("alert", {{"message", Value::list({"Go on?"})},
                 {"callback", [&](const Value& yes) { answers += yes ? "yes" : "no"; }}});
  tap("no");
  EXPECT_EQ(answers, "no");
  EXPECT_FALSE(isOpen("alert"));
}

TEST_F(GameTest, RulesHaveAParagraphForEachLine) {
  open("go_hiking_rule",
       {{"title_name", "TIP"}, {"rule", "NETWORK_DELAY"}, {"giftIds", Value::list({1, 2})}});
  EXPECT_EQ(text("title_text"), "Note");
  EXPECT_EQ(node("detail_container")->children()[0]->children().size(), 4u);
}

}  // namespace
}  // namespace vyn
