#include "base/windows/features.h"
#include "game/home/help/faq_tables.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using FaqTest = VeteranTest;

TEST_F(FaqTest, EveryWayBelongsToAGoalAndLeadsSomewhere) {
  logIn();
  std::vector<int> ways;
  for (int goal : tables::faqGuideCell->ids()) {
    for (int way : tables::faqGuideCell->itemsOf(goal)) ways.push_back(way);
  }
  EXPECT_EQ(ways, tables::faqGuideItem->ids());
  for (int way : ways) {
    const std::string& window = tables::faqGuideItem->getWindowName(way);
    EXPECT_TRUE(window.empty() || hasFeature(window)) << window;
  }
}

TEST_F(FaqTest, AWayOpensOnlyWhatThePlayerHasReached) {
  play("given level 3, home faq, right_scroll[3]/card, right_scroll[2]/btn");
  EXPECT_TRUE(isOpen("task"));
  walkTo("faq.ways");
  tap("right_scroll[4]/btn");
  EXPECT_EQ(text("toast/message"), tr("FUNCTION_OPEN_TIP_OTHER"));
  play("return_goals, right_scroll[6]/card");
  EXPECT_FALSE(isShown("right_scroll[1]/btn"));
}

TEST_F(FaqTest, TheHandbookIsGroupedByLevelsAndTurnsTwoPagesAtATime) {
  walkTo("faq.pages");
  std::vector<std::string> names;
  for (const auto& group : tables::faqPedia->groups()) names.push_back(group.name);
  EXPECT_EQ(names, (std::vector<std::string>{"LV1~10", "LV11~20", "LV21~40", "LV41~60", "Words",
                                             "Signs"}));
  EXPECT_FALSE(isShown("faq/next"));
  play("scroll[3]/btn, faq/next");
  EXPECT_EQ(node("faq/right")->children().size(), 1u);
  EXPECT_TRUE(isShown("front") && !isShown("faq/next"));
}

TEST_F(FaqTest, ItsButtonCanBeTakenOffTheHomeScreen) {
  play("home faq, switch, go_home");
  EXPECT_FALSE(isShown("main_scene_bottom/faq"));
  play("settings, help, switch, go_home, home faq");
}

TEST_F(FaqTest, QuestionsAreFoundByWholePhrasesInSmallLetters) {
  logIn();
  const std::pair<const char*, std::vector<int>> cases[] = {
      {"my  energy skill is slow", {1, 2}}, {"Energy Skill", {}}, {"what is great", {}}, {"", {}}};
  for (const auto& [typed, found] : cases)
    EXPECT_EQ(tables::enFaq->getIdByWords(typed), found) << typed;
  EXPECT_EQ(tables::enFaq->answer(1), "It comes back with time.\nYou can also buy a refill.");
}

}  // namespace
}  // namespace vyn
