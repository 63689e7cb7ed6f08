#include "engine/graphics/shelf_packer.h"

#include <gtest/gtest.h>
#include <random>

#include "engine/core/geometry.h"

namespace engine {
namespace {

TEST(ShelfPacker, NeverGiveTheSameRoomTwiceAndTakeAllOfItBack) {
  ShelfPacker shelves(256, 256);
  std::vector<Rect> taken;
  std::minstd_rand chance(1);
  size_t max = 0;
  for (int step = 0; step < 5000; ++step) {
    if (chance() % 5 < 3) {
      int width = 4 + static_cast<int>(chance() % 40), height = 4 + static_cast<int>(chance() % 30);
      std::optional<ShelfPacker::Spot> spot = shelves.take(width, height);
      if (!spot) continue;
      Rect room{static_cast<float>(spot->x), static_cast<float>(spot->y), static_cast<float>(width),
                static_cast<float>(height)};
      ASSERT_EQ(room.within({0, 0, 256, 256}), room);
      for (const Rect& other : taken) ASSERT_TRUE(room.within(other).empty());
      taken.push_back(room);
      max = std::max(max, taken.size());
    } else if (!taken.empty()) {
      std::swap(taken[chance() % taken.size()], taken.back());
      Rect room = taken.back();
      taken.pop_back();
      shelves.giveBack({static_cast<int>(room.x), static_cast<int>(room.y)},
                       static_cast<int>(room.width));
    }
  }
  EXPECT_GT(max, 80u);  // of about 140 that would fit without any gap
  for (const Rect& room : taken) {
    shelves.giveBack({static_cast<int>(room.x), static_cast<int>(room.y)},
                     static_cast<int>(room.width));
  }
  EXPECT_TRUE(shelves.take(256, 256));
}

}  // namespace
}  // namespace engine
