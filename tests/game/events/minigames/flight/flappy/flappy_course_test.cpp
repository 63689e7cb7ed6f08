#include "game/events/minigames/flight/flappy/flappy_course.h"
#include "base/data/lists.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "walks/features/flappy_pilot.h"

namespace vyn {
namespace {

using Course = FlappyCourse;
using Partner = Course::Partner;

constexpr engine::Size stage{1280, 720};

struct Flight {
  engine::Dice dice;
  Course course;
  std::vector<Course::Event::Kind> heard;

  explicit Flight(Partner::Kind kind = Partner::DoubleScore, uint64_t seed = 1)
      : course(stage, {.kind = kind, .size = {60, 70}, .buffTime = 90, .skillCD = 301}, dice) {
    dice.setSeed(seed);
    course.start();
  }
  void step() {
    course.step();
    for (const Course::Event& event : course.takeEvents()) heard.push_back(event.kind);
  }
  bool hasHeard(Course::Event::Kind kind) const { return isInTable(heard, kind); }
  // Keeps the hero at a height, as no thumb could.
  void hover(float height) {
    if (course.hero().y < height) course.tap();
    step();
  }
};

int gatesOf(FlappyPilot::Skill skill, uint64_t seed) {
  Flight flight(Partner::DoubleScore, seed);
  FlappyPilot pilot(skill, seed);
  while (!flight.course.gameOver()) {
    if (pilot.taps(flight.course)) flight.course.tap();
    flight.step();
  }
  return flight.course.crossNum();
}

TEST(FlappyCourseTest, AnOrdinaryThumbPassesFiveGatesAtFirstAndFiftyInTheEnd) {
  auto middleOfDay = [](FlappyPilot::Skill skill) {
    std::vector<int> best;  // of the day's three flights
    for (uint64_t day = 0; day < 41; ++day) {
      int gates = 0;
      for (uint64_t i = 0; i < 3; ++i) gates = std::max(gates, gatesOf(skill, 3 * day + i));
      best.push_back(gates);
    }
    std::ranges::sort(best);
    return best[20];
  };
  const int first = middleOfDay(FlappyPilot::ordinary), last = middleOfDay(FlappyPilot::practised);
  EXPECT_TRUE(first >= 5 && first <= 20) << first;
  EXPECT_TRUE(last >= 50 && last <= 90) << last;
}

TEST(FlappyCourseTest, TheWayGetsHarderAsItsTableSays) {
  std::set<int> hearts;
  for (uint64_t seed = 0; seed < 20; ++seed) {
    Flight flight(Partner::Wudi, seed);
    FlappyPilot pilot(FlappyPilot::perfect, seed);
    int seen = 0;
    float last = 0;
    for (int step = 0; !flight.course.gameOver(); ++step) {
      flight.course.useSkill();
      if (pilot.taps(flight.course)) flight.course.tap();
      flight.step();
      if (flight.course.groups().empty()) continue;
      const Course::Group group = flight.course.groups().back();
      if (std::exchange(seen, group.number) == group.number) continue;
      const int frame = step / 2 + 1;
      if (seen == 1) EXPECT_EQ(frame, 90);
      EXPECT_EQ(group.gap, std::max(300 - 7 * ((frame - 1) / 90), 212));
      ASSERT_TRUE(group.height > 100 && 720 - group.height - group.gap >= 100);
      if (frame > 15 * 90) ASSERT_LE(std::abs(group.height - last), 70);
      last = group.height;
      if (group.item == Course::Item::Heart) hearts.insert(seen);
    }
  }
  EXPECT_EQ(hearts, (std::set{15, 40, 75}));
}

TEST(FlappyCourseTest, AHitCostsAHeartAndThenNothingForThreeSeconds) {
  Flight flight;
  // At this height the hero meets most of the upper blocks.
  std::vector<int> hearts;
  for (int step = 0; step < 60 * 60 && !flight.course.gameOver(); ++step) {
    flight.hover(560);
    if (hearts.empty() || hearts.back() != flight.course.hp()) hearts.push_back(flight.course.hp());
  }
  EXPECT_EQ(hearts, (std::vector{3, 2, 1, 0}));
  EXPECT_TRUE(flight.hasHeard(Course::Event::Died));
  EXPECT_FALSE(flight.hasHeard(Course::Event::Ended));
  for (int step = 0; step < 300; ++step) flight.step();
  EXPECT_EQ(std::ranges::count(flight.heard, Course::Event::Ended), 1);
}

TEST(FlappyCourseTest, TheFloorAndTheSkyEndAFlightWhateverIsLeft) {
  for (bool rises : {false, true}) {
    Flight flight(Partner::Wudi);
    flight.step();
    ASSERT_TRUE(flight.course.useSkill());
    for (int step = 0; step < 300 && !flight.course.gameOver(); ++step) {
      if (rises) flight.course.tap();
      flight.step();
    }
    EXPECT_TRUE(flight.course.gameOver());
    EXPECT_EQ(flight.course.hp(), 3);
    EXPECT_EQ(flight.course.hasEnded(), !rises);  // from the sky it falls first
  }
}

TEST(FlappyCourseTest, ASkillIsReadyAgainAfterItsTime) {
  Flight flight(Partner::Shield);
  EXPECT_FALSE(flight.course.useSkill());  // the course doesn't run yet
  flight.step();
  ASSERT_TRUE(flight.course.useSkill());
  int frames = 0;
  for (; !flight.course.isSkillReady(); ++frames) {
    if (frames == 90) EXPECT_TRUE(flight.course.isImmortal());  // its shield has just gone
    flight.hover(360);
    flight.hover(360);
    if (flight.course.gameOver()) break;
  }
  EXPECT_TRUE(frames == 301 || flight.course.gameOver()) << frames;
  EXPECT_TRUE(flight.hasHeard(Course::Event::BuffFades));
}

TEST(FlappyCourseTest, NoFlightIsLongerThanItsTimeAllows) {
  EXPECT_EQ(Course::groupsIn(2.9), 0);
  EXPECT_EQ(Course::groupsIn(3), 1);
  Flight flight(Partner::Wudi, 5);
  FlappyPilot pilot(FlappyPilot::perfect);
  for (int second = 1; !flight.course.gameOver() && second < 90; ++second) {
    for (int step = 0; step < 60; ++step) {
      if (pilot.taps(flight.course)) flight.course.tap();
      flight.step();
    }
    if (!flight.course.groups().empty() && !flight.course.gameOver()) {
      ASSERT_EQ(Course::groupsIn(second), flight.course.groups().back().number);
    }
  }
}

}  // namespace
}  // namespace vyn
