#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

#include "bench/ratio.h"

namespace bench {
namespace {

std::vector<void (*)()>& measurements() {
  static std::vector<void (*)()> all;
  return all;
}

bool allWithinLimits = true;

double secondsOf(const std::function<void()>& work) {
  auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace

Registration::Registration(void (*measure)()) { measurements().push_back(measure); }

void tellRatio(std::string_view what, double atMost, const std::function<void()>& ours,
               const std::function<void()>& plain) {
  // The best of many tries, taken in turns, is the one that the machine disturbed least.
  double ourBest = 1e9, plainBest = 1e9;
  for (int i = 0; i < 30; ++i) {
    ourBest = std::min(ourBest, secondsOf(ours));
    plainBest = std::min(plainBest, secondsOf(plain));
  }
  double ratio = ourBest / plainBest;
  allWithinLimits = allWithinLimits && ratio <= atMost;
  std::printf("%5.2f  (at most %g)  %.*s\n", ratio, atMost, static_cast<int>(what.size()),
              what.data());
}

}  // namespace bench

int main() {
  for (auto measure : bench::measurements()) measure();
  return bench::allWithinLimits ? 0 : 1;
}
