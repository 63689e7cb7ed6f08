#include "base/time/server_time.h"
#include "base/names/constants.h"

#include <gtest/gtest.h>

#include "base/models/events.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "names/event.h"
#include "tests/fakes/folder.h"

namespace vyn {
namespace {

constexpr double dayBegins = 5 * 3600;

class ServerTimeTest : public testing::Test {
 protected:
  void SetUp() override {
    std::string folder = freshTestFolder();
    files().setSearchFolders({folder});
    writeFile(folder + "tables/misc.tsv", "key\tvalue\tparse\nauction_end_time\t30000\t\n");
    for (int name : {event::UPDATE_MISSION_ONTIME, event::UPDATE_ACTIVITIES_ONTIME,
                     event::AUCTION_REFRESH_ONTIME, event::UPDATE_SHOP_ONTIME}) {
      listen(name, *owner, [this](const Event& event) { heard.push_back(event.name); });
    }
  }
  void TearDown() override { endRun(); }

  // The events of the one step that leads to this second of the day.
  std::vector<int> eventsAt(int secondOfDay) {
    serverTime().resetServerTime(dayBegins + secondOfDay - 1);
    heard.clear();
    director().advance(1);
    return heard;
  }

  Ref<Node> owner = make<Node>();
  std::vector<int> heard;
};

TEST_F(ServerTimeTest, ADamagedReplySetsNoImpossibleTime) {
  for (double told : {-1e308, 1e308}) {
    serverTime().resetServerTime(told);
    const int64_t time = serverTime().getServerTime();
    EXPECT_TRUE(time >= 0 && time < 1'000'000'000'000) << told;
  }
}

TEST_F(ServerTimeTest, RunsJobsAtFixedSecondsOfTheDay) {
  using Events = std::vector<int>;
  const int mission = event::UPDATE_MISSION_ONTIME, shop = event::UPDATE_SHOP_ONTIME;
  const std::pair<int, Events> cases[] = {
      {18000, {}},
      {18001, {mission, event::UPDATE_ACTIVITIES_ONTIME, event::AUCTION_REFRESH_ONTIME}},
      {30001, {event::AUCTION_REFRESH_ONTIME}},
      {43201, {mission, shop}},
      {50401, {mission}},
      {64801, {mission, shop}},
      {72001, {mission}},
      {75601, {mission, shop}},
      {82801, {mission}},
  };
  for (const auto& [second, events] : cases) EXPECT_EQ(eventsAt(second), events) << second;
}

TEST_F(ServerTimeTest, OrdinaryFramesNeverSkipASecond) {
  serverTime().resetServerTime(dayBegins + 18000 - 600);
  for (int frame = 0; frame < 601 * 59; ++frame) director().advance(1 / 59.0);
  EXPECT_EQ(heard.size(), 3u);
}

TEST_F(ServerTimeTest, JobsThatAJumpOfTheClockSkipsRunAfterIt) {
  const auto nextStep = [] { director().advance(1); };
  const std::function<void(double)> ways[] = {
      [](double) { director().advance(clock().playableOf(4)); },
      [&](double) { clock().miss(4), nextStep(); },
      [&](double now) { serverTime().resetServerTime(now + 4), nextStep(); }};
  double day = 3 * OneDaySec + dayBegins;
  for (const auto& pass : ways) {
    day -= OneDaySec;
    serverTime().resetServerTime(day + 17'999);
    heard.clear();
    pass(day + 17'999);
    EXPECT_EQ(heard.size(), 3u);
    EXPECT_GE(serverTime().getSecondsOfDay(), 18'003);
    nextStep();
    EXPECT_EQ(heard.size(), 3u) << "the events were sent twice";
  }
}

TEST_F(ServerTimeTest, TicksOnEvenSeconds) {
  int ticks = 0;
  listen(event::TICK_UPDATE, *owner, [&](const Event&) { ++ticks; });
  director().advance(5);
  EXPECT_EQ(ticks, 0);  // no server has told the time
  EXPECT_FALSE(serverTime().canGetServerTime());

  serverTime().resetServerTime(1000.9);
  EXPECT_EQ(serverTime().getServerTime(), 1000);
  for (int second = 0; second < 4; ++second) director().advance(1);
  EXPECT_EQ(serverTime().getServerTime(), 1004);
  EXPECT_EQ(ticks, 2);
}

TEST_F(ServerTimeTest, JobsEndWithTheirOwner) {
  int fixed = 0, repeated = 0;
  {
    Ref<Node> guild = make<Node>();
    serverTime().atSeconds({10, 12}, *guild, [&] { ++fixed; });
    serverTime().every(3, *guild, [&] { ++repeated; });
    serverTime().resetServerTime(dayBegins + 8);
    for (int second = 0; second < 6; ++second) director().advance(1);
  }
  EXPECT_EQ(fixed, 2);
  EXPECT_EQ(repeated, 2);
  eventsAt(10);
  EXPECT_EQ(fixed, 2);
}

TEST_F(ServerTimeTest, KnowsTheDelayOfANotification) {
  EXPECT_EQ(serverTime().getNotificationDelay(1), -1);
  serverTime().resetServerTime(dayBegins + 43200);
  EXPECT_EQ(serverTime().getNotificationDelay(1), 1);
  EXPECT_EQ(serverTime().getNotificationDelay(6), OneDaySec - 43200 + 32401);
  serverTime().resetServerTime(dayBegins + 43201);
  EXPECT_EQ(serverTime().getNotificationDelay(1), OneDaySec);
  EXPECT_EQ(serverTime().getNotificationDelay(4), -1);

  serverTime().setNotificationDelay(3, *owner, [] { return 77; });
  EXPECT_EQ(serverTime().getNotificationDelay(3), 77);
  owner = nullptr;
  EXPECT_EQ(serverTime().getNotificationDelay(3), -1);
}

TEST_F(ServerTimeTest, CallsBackWithTheTimeLeft) {
  serverTime().resetServerTime(1000);
  std::vector<int64_t> told;
  startCountdown(1004, *owner, [&](int64_t left) { told.push_back(left); });
  director().advance(0.5);
  director().advance(0.5);
  serverTime().resetServerTime(1003);  // it had lagged
  director().advance(0);
  for (int second = 0; second < 4; ++second) director().advance(1);
  EXPECT_EQ(told, (std::vector<int64_t>{4, 3, 1, 0}));
}

}  // namespace
}  // namespace vyn
