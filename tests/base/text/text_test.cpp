#include "base/text/text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/models/merge.h"
#include "base/text/colors.h"
#include "base/text/format.h"
#include "base/version.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

TEST(Text, CountsAndCutsLetters) {
  EXPECT_EQ(utf8len(""), 0);
  EXPECT_EQ(utf8len("a中b"), 3);
  EXPECT_EQ(utf8len("😀à"), 2);
  EXPECT_EQ(utf8str("abc", 1, 5), "abc");
  EXPECT_EQ(utf8str("abc", 0, 2), "ab");
  EXPECT_EQ(utf8str("abc", 4, 1), "");
  EXPECT_EQ(utf8str("a中b", 2, 1), "中");
  EXPECT_EQ(utf8str("a\xE4", 2, 1), "\xE4");  // a letter that was cut off before
  EXPECT_THAT(getSplitUtf8Str("中文字", 4), Pair("中", "文字"));
  EXPECT_THAT(getSplitUtf8Str("中文字", 9), Pair("中文字", ""));
}

TEST(Text, MeasuresWidth) {
  EXPECT_DOUBLE_EQ(getTextLen("ab中"), 2);
  EXPECT_DOUBLE_EQ(getTextLen("à"), 0.5);
  EXPECT_DOUBLE_EQ(getTextLen("😀"), 1);
  EXPECT_DOUBLE_EQ(getTextLenNewTTF("a1中"), 2.15);
  EXPECT_EQ(getTextstr("abcdef", 1, 2), "abc");
  EXPECT_EQ(getTextstr("中中中", 1, 2), "中中");
  EXPECT_EQ(getTextstr("a中", 1, 1), "a");
  EXPECT_EQ(getTextstr("abc", 1, 0.5), "");
  EXPECT_THAT(getSplitByTextLen("abcd", 1), Pair("ab", "cd"));
  EXPECT_THAT(getSplitByTextLen("ab中", 1), Pair("ab", "中"));
  EXPECT_THAT(getSplitByTextLen("a", 5), Pair("a", ""));
}

TEST(Text, SplitsAndJoins) {
  EXPECT_THAT(split("a||b|"), ElementsAre("a", "", "b", ""));
  EXPECT_THAT(split("|a"), ElementsAre("", "a"));
  EXPECT_THAT(split(""), IsEmpty());
  EXPECT_THAT(splitText("", '|'), ElementsAre(""));
  EXPECT_THAT(splitToNumber("1|x||3|", '|'), ElementsAre(1, 3));
  EXPECT_THAT(splitToNumber("1e300|-1e14", '|'), ElementsAre(2'000'000'000, -2'000'000'000));
  EXPECT_THAT(splitToNumber<double>("0x10, 2.5", ','), ElementsAre(16, 2.5));
  EXPECT_EQ(joinText(std::vector<int>{1, 2, 3}, "|"), "1|2|3");
  EXPECT_EQ(joinText(std::vector<std::string>{"", "b"}, ", "), ", b");
  EXPECT_EQ(joinText(std::vector<int>(), "|"), "");
  EXPECT_THAT(parseNumberArray("a-3b12--4 5"), ElementsAre(-3, 12, 5));
  EXPECT_THAT(parseNumberArray("1.5-2-"), ElementsAre(1, 5, -2));
  EXPECT_THAT(parsePositiveNumberArray("3,0,-2,7"), ElementsAre(3, 7));
  EXPECT_EQ(trimString("\t a b\r\n"), "a b");
  EXPECT_EQ(trimString(" \n"), "");
  EXPECT_EQ(rtrimString(" a "), " a");
}

TEST(TableMerge, KeepsWhatTheSourceDoesNotHave) {
  engine::Value target{{"a", {{"b", 1}, {"c", 2}}}, {"e", 5}};
  tableMerge(target, {{"a", {{"b", 3}}}, {"d", 4}, {"e", {{"f", 6}}}});
  EXPECT_EQ(target, (engine::Value{{"a", {{"b", 3}, {"c", 2}}}, {"d", 4}, {"e", {{"f", 6}}}}));
}

TEST(Text, SeparatesThousands) {
  for (auto [number, text] :
       std::initializer_list<std::pair<int64_t, const char*>>{{0, "0"},
                                                              {999, "999"},
                                                              {1000, "1,000"},
                                                              {1000005, "1,000,005"},
                                                              {-1234567, "-1,234,567"},
                                                              {-100, "-100"}}) {
    EXPECT_EQ(num2ThousandsStr(number), text);
  }
}

TEST(Text, ReadsAndWritesColors) {
  EXPECT_EQ(hex2color4b("ff000080", true), (Color{255, 0, 0, 128}));
  EXPECT_EQ(hex2color4b("00FF00"), (Color{0, 255, 0, 255}));
  EXPECT_EQ(convertHex2RGB("#77f15d"), (Color{119, 241, 93, 255}));
  EXPECT_EQ(convertHex2RGB("#80331f1f"), (Color{51, 31, 31, 128}));
  for (const char* broken : {"77f15d", "#fff", "#gggggg", ""}) EXPECT_FALSE(convertHex2RGB(broken));
  EXPECT_EQ(color4b2hex({0, 0, 255}), "ff");
  EXPECT_EQ(color4b2hex({18, 52, 86}), "123456");
  EXPECT_EQ(color::HERO_QUALITY(7), color::HERO_QUALITY(11));
}

TEST(Text, MakesUniqueNames) {
  std::string name = generateUUID();
  EXPECT_THAT(name, testing::MatchesRegex(
                        "[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
  EXPECT_NE(name, generateUUID());
}

TEST(Version, ReadsTheFirstThreeJoinedNumbers) {
  for (auto [text, main, mid, sub] : std::initializer_list<std::tuple<const char*, int, int, int>>{
           {"1.8.0", 1, 8, 0},
           {"build-12.8.30-rc", 12, 8, 30},
           {"10.5 of 1.2.3.4", 1, 2, 3},
           {"", 0, 0, 0},
           {"1.8", 0, 0, 0},
           {"1..2.3", 0, 0, 0}}) {
    Version version(text);
    EXPECT_EQ(std::tuple(version.main, version.mid, version.sub), std::tuple(main, mid, sub))
        << text;
    EXPECT_EQ(version.text, text);
  }
  EXPECT_GT(Version("1.10.0"), Version("1.9.9"));
  EXPECT_LT(Version(""), Version("1.8.0"));
  EXPECT_EQ(Version("v1.8.0"), Version("1.8.0"));
}

TEST(Format, FillsValuesIn) {
  EXPECT_EQ(format("%s has %d wins (%d%%)", "Ann", 12, 60.9), "Ann has 12 wins (60%)");
  EXPECT_EQ(format("%02d:%-3d|%3s|%+d", 5, 7, "é", 4), "05:7  |  é|+4");
  EXPECT_EQ(format("%.2f %5.1f %05d", 1.005, 2.25, -42), "1.00   2.2 -0042");
  EXPECT_EQ(format("%x %c%c %.2s", 255, 65, 0x4E2D, "中文字"), "ff A中 中文");
  EXPECT_EQ(format("%s and %s", 2.5, 3.0), "2.5 and 3");
  EXPECT_EQ(format("%'d of %d, %+'d", 15000, 15000, 1000), "15,000 of 15000, +1,000");
}

TEST(Format, OneOfAThingLosesItsPlural) {
  for (auto [text, count, filled] : std::initializer_list<std::array<const char*, 3>>{
           {"%d piece(s)", "1", "1 piece"},
           {"%d piece(s)", "0", "0 pieces"},
           {"%d piece(s)", "21", "21 pieces"},
           {"Free after %d more run(s)", "1", "Free after 1 more run"},
           {"%d day(s) and %d hour(s)", "1", "1 day and 2 hours"},
           {"%s light(s)", "1,000", "1,000 lights"},
           {"Plot %d of %s: %d flower(s)", "1", "Plot 1 of 2: 3 flowers"},
           {"%s and guest(s)", "Ann(s)", "Ann(s) and guest(s)"}}) {
    EXPECT_EQ(format(text, count, 2, 3), filled);
  }
}

TEST(Format, WhatDoesNotFitIsHarmless) {
  EXPECT_EQ(format("%s, %d!", "one"), "one, !");
  EXPECT_EQ(format("none", 1, 2), "none");
  EXPECT_EQ(format("%n%p %", 1), "%n%p %");
  EXPECT_EQ(format("%d gems", "many"), "many gems");
  EXPECT_EQ(format("%d", "12"), "12");
  EXPECT_EQ(format("%999999999d", 1).size(), 100);
  EXPECT_EQ(format("%s", "%s%n"), "%s%n");
}

}  // namespace
}  // namespace vyn
