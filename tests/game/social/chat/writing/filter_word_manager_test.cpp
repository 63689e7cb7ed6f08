#include "game/social/chat/writing/filter_word_manager.h"

#include <gtest/gtest.h>

namespace vyn {
namespace {

TEST(FilterWords, StarsWhatIsBanned) {
  const struct {
    std::deque<std::string> banned;
    std::string text, filtered;
  } cases[] = {
      {{"ab"}, "", ""},
      {{"ab", ""}, "abab", "****"},
      {{"ab"}, "aab", "a**"},
      {{"ab"}, "AB  ", "AB  "},
      {{"abc"}, "abx", "abx"},
      {{"abc", "ab"}, "abcd", "**cd"},
      {{"ab"}, "x a b", "x****"},
      {{"ab"}, "  a  ab", "  a****"},
      {{"a b"}, "a b", "a b"},
      {{"abc", "b"}, "ab", "a*"},
      {{"笨蛋", "ü😀"}, "é大笨 蛋ü😀!", "é大*****!"},
      {{"ab"},
       "\xe4\xff"
       "ab\xe4",
       "\xe4\xff**\xe4"},
  };
  for (const auto& [banned, text, filtered] : cases) {
    const auto result = make<FilterWordManager>(banned)->warningStrGsub(text);
    EXPECT_EQ(result.text, filtered);
    EXPECT_EQ(result.replaced, text != filtered) << text;
  }
}

}  // namespace
}  // namespace vyn
