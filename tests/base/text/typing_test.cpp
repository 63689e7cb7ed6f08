#include "base/text/typing.h"

#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class TypingTest : public GameTest {};

TEST_F(TypingTest, NoWordJumpsToTheNextLineWhileItIsTyped) {
  const std::string text = "High above the clouds floats Lanternreach, and its lantern burns.";
  const Ref<Label> label = make<Label>("", 28);
  label->setWrapWidth(300);
  director().runningScene()->addChild(label);
  Typewriter typewriter;
  typewriter.type(label, text, 0.1);
  for (int before = 0; typewriter.isTyping(); before = label->lines()) {
    const size_t letters = label->text().size();
    const bool wasInWord = letters > 0 && text[letters - 1] != ' ' && text[letters] != ' ';
    passTime(0.1);
    if (wasInWord) EXPECT_EQ(label->lines(), before) << label->text();
  }
  EXPECT_EQ(label->text(), text);
}

}  // namespace
}  // namespace vyn
