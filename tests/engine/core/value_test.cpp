#include "engine/core/value.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cstdlib>
#include <limits>

#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace engine {
namespace {

TEST(Value, ReadsWhatIsMissingAsNothing) {
  Value reply = {{"num", 5}, {"name", "Ann"}, {"level", "12"}};
  EXPECT_EQ(reply["num"].integer(), 5);
  EXPECT_EQ(reply["level"].integer(), 12);
  EXPECT_EQ(reply["name"].integer(), 0);
  EXPECT_EQ(reply["gone"]["deeper"][3].text(), "");
  EXPECT_FALSE(reply.has("gone"));
  EXPECT_EQ(reply["num"].text(), "5");
}

TEST(Value, CopiesAreIndependent) {
  Value first = {{"list", Value::list({1, 2, 3})}};
  Value second = first;
  second.edit("list").edit(0) = 9;
  second.edit("list").add("a text that is longer than fourteen letters");
  EXPECT_EQ(first["list"].integers(), (std::vector<int>{1, 2, 3}));
  EXPECT_EQ(second["list"][0].integer(), 9);
  EXPECT_EQ(second["list"].size(), 4u);
  EXPECT_FALSE(first == second);
}

TEST(Value, WhatIsEmptyBecomesAMapOrAListByItsUse) {
  Value map = Value::list(), list = Value::record();
  map.edit("7").set("count", 1);
  list.add(7);
  EXPECT_EQ(toJson(map), R"({"7":{"count":1}})");
  EXPECT_EQ(toJson(list), "[7]");
  EXPECT_THROW(list.set("7", 1), Error);
  EXPECT_THROW(map.add(7), Error);
}

TEST(Value, CallsWhatIsAFunctionAndNothingElse) {
  int calls = 0;
  Value params = {{"callback", [&](const Value& v) { calls += v.toInt(); }}};
  params["callback"](3);
  params["missing"](3);
  EXPECT_EQ(calls, 3);
}

TEST(Value, TellsAFlagThatIsOffFromOneThatIsMissing) {
  const Value reply = *parseJson(R"({"is_won": 0, "is_open": 0.0, "is_new": false, "is_led": 1})");
  for (const char* off : {"is_won", "is_open", "is_new"}) {
    EXPECT_FALSE(reply[off]) << off;
    EXPECT_TRUE(reply.has(off)) << off;
  }
  EXPECT_TRUE(reply["is_led"]);
  EXPECT_FALSE(reply["is_mine"]);
}

TEST(Json, ReadsAndWritesWhatItRead) {
  std::string text = R"({"a":[1,-2.5,true,null,"x\n\u4e2d"],"b":{"c":9007199254740993}})";
  std::optional<Value> value = parseJson(text);
  ASSERT_TRUE(value);
  EXPECT_EQ((*value)["b"]["c"].integer(), 9007199254740993);
  EXPECT_EQ((*value)["a"][4].text(), "x\n中");
  EXPECT_EQ(*parseJson(toJson(*value)), *value);
  EXPECT_EQ(toJson({{"count", 5.0}, {"share", 0.5}}), R"({"count":5,"share":0.5})");
}

// Players may write them, for example into the chat.
TEST(Json, ReadsTheSmallestNumbers) {
  const char* text = "[0e300,0.00000000000000000000000000,5e-324,0.000000000000000000000001e-325]";
  EXPECT_EQ(toJson(*parseJson(text)), "[0,0,5e-324,0]");
}

TEST(Json, RefusesWhatIsNotJson) {
  for (std::string text : {"", "{", "[1,]", "<html>", "{\"a\":1} x"})
    EXPECT_FALSE(parseJson(text)) << text;
  EXPECT_FALSE(parseJson(std::string(1000000, '[')));
}

TEST(Json, HalfASurrogatePairSpoilsNothingElse) {
  const std::optional<Value> reply =
      parseJson(R"({"names":["Ann\ud83d","\uD83D\ude00","\\ud83d"],"gold":5})");
  ASSERT_TRUE(reply);
  EXPECT_EQ((*reply)["names"].texts(), (std::vector<std::string>{"Ann\uFFFD", "😀", "\\ud83d"}));
  EXPECT_EQ((*reply)["gold"], Value(5));
}

TEST(Value, TurnsAnyNumberIntoAWholeOne) {
  EXPECT_EQ(Value(1e300).integer(), 9223372036854774784);
  EXPECT_EQ(Value(std::numeric_limits<double>::quiet_NaN()).integer(7), 7);
  EXPECT_EQ(Value(" 0x10 ").integer(), 16);
  EXPECT_EQ(Value("12abc").integer(), 0);
}

// Window systems may set the player's locale for the whole program. In this one, decimals have a
// comma.
TEST(Value, ReadsDecimalsInEachLocale) {
  const uint32_t numeric[] = {0x20031114, 6, 32, 34, 35, 36, 40, 44, ',', ',', 0, 0};
  const std::string folder = freshTestFolder();
  writeFile(folder + "comma/LC_NUMERIC", {reinterpret_cast<const char*>(numeric), sizeof(numeric)});
  setenv("LOCPATH", folder.c_str(), 1);
  ASSERT_TRUE(std::setlocale(LC_NUMERIC, "comma"));
  unsetenv("LOCPATH");
  EXPECT_EQ(Value("2.5").number(), 2.5);
  EXPECT_EQ(toJson(*parseJson("[2.5]")), "[2.5]");
}

TEST(Value, ANumberTooLargeForAnIntIsClamped) {
  EXPECT_EQ(Value("12").toInt(), 12);
  EXPECT_EQ(Value("twelve").toInt(-1), -1);
  EXPECT_EQ(Value(int64_t{1} << 32).toInt(), 2'000'000'000);
  EXPECT_EQ(Value::list({-1e300}).integers(), std::vector{-2'000'000'000});
}

}  // namespace
}  // namespace engine
