#include "base/phone/identity.h"

#include <gtest/gtest.h>

#include "tests/fakes/phone_calls.h"

namespace vyn {
namespace {

TEST(Identity, FindsRegionsAndRobotsByTheirId) {
  EXPECT_EQ(getPlayerRegion(1200345), 12);
  EXPECT_EQ(getPlayerRegion("1200345"), 12);
  EXPECT_EQ(getPlayerRegion(99999), 0);
  EXPECT_EQ(getGuildRegion(12000345), 12);
  for (Value robot : {Value(1224999), Value("1224999"), Value(24999), Value(100001)}) {
    EXPECT_TRUE(checkPlayerIsRobot(robot)) << robot.text();
  }
  for (Value player : {Value(1225000), Value(25000), Value(100000), Value()}) {
    EXPECT_FALSE(checkPlayerIsRobot(player)) << player.text();
  }
}

Value player() { return {{"uid", "u"}, {"region", 12}, {"playerID", 1225000}, {"lev", 10}}; }

TEST(Identity, TracksAsEachPhoneWantsIt) {
  auto level = [] { tracking(AFInAppEventType::LEVEL_ACHIEVED_35); };
  auto tutorial = [] { fbTracking(FBInAppEventName::TUTORIAL_COMPLETION); };
  auto other = [] { fbTracking("OTHER"); };
  EXPECT_EQ(callsOn(Host::Android, player(), level),
            "tracking[\"LEVEL_ACHIEVED_35\",\"u\",\"12\",\"1225000\",\"nil\",\"10\",\"\"]\n");
  EXPECT_EQ(callsOn(Host::Android, player(), tutorial),
            "tracking[\"TUTORIAL_COMPLETION\",\"u\",\"12\",\"1225000\",\"nil\",\"10\",\"\"]\n"
            "fbTracking[\"TUTORIAL_COMPLETION\",\"u\",\"12\",\"1225000\",\"nil\",\"10\"]\n");
  EXPECT_EQ(
      callsOn(Host::IPad, player(), level),
      "startCustomTrack{\"player_id\":\"1225000\",\"player_lev\":\"10\",\"player_name\":\"nil\","
      "\"server_id\":\"12\",\"trackName\":\"LEVEL_ACHIEVED_35\",\"user_id\":\"u\"}\n");
  EXPECT_EQ(callsOn(Host::IPhone, player(), tutorial), "sendFinishTutorialMsg{}\n");
  EXPECT_EQ(callsOn(Host::IPhone, player(), other), "startFBTrack{\"eventName\":\"OTHER\"}\n");
  for (const auto& act : {std::function<void()>(level), std::function<void()>(tutorial)}) {
    EXPECT_EQ(callsOn(Host::Linux, player(), act), "");
  }
}

TEST(Identity, OnlyAndroidHasAChannel) {
  callsOn(Host::Android, player(), [] {
    EXPECT_EQ(getChannel(), 3);
    setBridge(std::make_unique<RecordingBridge>());
    EXPECT_EQ(getChannel(), 0);
  });
  EXPECT_EQ(callsOn(Host::IPhone, player(), [] { EXPECT_EQ(getChannel(), 0); }), "");
}

}  // namespace
}  // namespace vyn
