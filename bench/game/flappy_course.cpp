#include <cstdio>
#include <ctime>

#include "bench/bench.h"
#include "walks/features/flappy_pilot.h"

namespace vyn {
namespace {

double measureCourse() {
  int steps = 0;
  const std::clock_t start = std::clock();
  for (uint64_t seed = 0; seed < 200; ++seed) {
    engine::Dice dice;
    dice.setSeed(seed);
    FlappyCourse course({1280, 720}, {.size = {60, 70}}, dice);
    FlappyPilot pilot(FlappyPilot::practised, seed);
    for (course.start(); !course.gameOver(); ++steps) {
      if (pilot.taps(course)) course.tap();
      course.step();
    }
  }
  const double perStep = 1e3 * static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC / steps;
  std::printf("a step of the flying game takes %.5f milliseconds\n", perStep);
  return relativeToVertexWork(perStep);
}

const Bench courseSteps("1,000 steps of the flying game", 10, measureCourse);

}  // namespace
}  // namespace vyn
