#include "base/windows/features.h"

#include "tests/fixtures/forked_process.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

std::string windowInFront() {
  constexpr int layerOfPages = 2;
  const auto& windows = WindowManager::get().layer(layerOfPages).children();
  return windows.empty() ? "" : windows.back()->name();
}

// Otherwise a button that leads there would seem to do nothing.
TEST_F(VeteranTest, AnOpenedFeatureComesToTheFrontEvenIfItWasOpenBelow) {
  logIn();
  const auto opened = [this](const std::string& feature) {
    openFeature(feature);
    settle();
    return windowInFront();
  };
  int seen = 0;
  for (const Feature& feature : Registered<Feature>::all()) {
    // Features that need params open nothing here.
    const std::string first = runInFork([&] { return opened(feature.name); });
    const std::string again = runInFork([&] {
      opened(feature.name);
      openWindow("backpack");
      settle();
      return opened(feature.name);
    });
    if (first.empty()) continue;
    EXPECT_EQ(again, first) << feature.name;
    ++seen;
  }
  EXPECT_GT(seen, 80);
}

}  // namespace
}  // namespace vyn
