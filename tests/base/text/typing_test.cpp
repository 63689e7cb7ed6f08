#include "base/text/typing.h"

#include "base/text/text.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class TypingTest : public GameTest {};

TEST_F(TypingTest, NoWordJumpsToTheNextLineWhileItIsTyped) {
  const std::string text = "High above the clouds floats Lanternreach, and its lantern burns.";
  const Ref<Label> label = make<Label>("", 28);
  label->setWrapWidth(300);
  const auto linesOf = [&](int letters) {
    return label->linesFor(typedSoFar(*label, text, utf8str(text, 1, letters)));
  };
  for (int letter = 1; letter < utf8len(text); ++letter) {
    const bool isInWord = text[letter - 1] != ' ' && text[letter] != ' ';
    if (isInWord) EXPECT_EQ(linesOf(letter), linesOf(letter + 1)) << text.substr(0, letter);
  }
  EXPECT_EQ(typedSoFar(*label, text, text), text);
}

}  // namespace
}  // namespace vyn
