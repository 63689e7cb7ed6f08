#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using RecallTalkTest = VeteranTest;

TEST_F(RecallTalkTest, IsTappedThroughToItsEnd) {
  walkTo("recall_story_talk");
  play("recall_story_talk/next");
  EXPECT_EQ(text("recall_story_talk/name"), "Bram");
  play("recall_story_talk/next, recall_story_talk/next");
  EXPECT_FALSE(isOpen("recall_story_talk"));
}

}  // namespace
}  // namespace vyn
