#include "game/ui/icons/hero_frame.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"

namespace vyn {
namespace {

TEST(HeroFrameTest, TheHighestAchievementDecidesTheFrame) {
  struct {
    HeroRank rank;
    const char *classic, *newer;
  } cases[] = {
      {{}, "common/avatar1", "common/hero_common/bg_hero_border2_1"},
      {{.color = 0}, "common/avatar_awake", "common/avatar_awake"},
      {{.color = 4}, "common/avatar4", "common/hero_common/bg_hero_border2_3"},
      {{.color = 16}, "common/avatar16", "common/hero_common/bg_hero_border_6"},
      {{.color = 17}, "common/avatar1", "common/hero_common/bg_hero_border2_1"},
      {{.color = 5, .awake = true}, "common/avatar_awake5", "common/hero_common/bg_hero_border_3"},
      {{.color = 5, .awake = true, .awakeTwice = true},
       "common/avatar_awake_twice5",
       "common/hero_common/bg_hero_border_3"},
      {{.color = 5, .awake = true, .suit = 2},
       "common/avatar_suit2",
       "common/hero_common/bg_hero_border_3"},
      {{.color = 1, .suit = 2, .isSuper = true},
       "common/avatar_super",
       "common/hero_common/bg_hero_border2_super"},
  };
  files().setSearchFolders({picturesFolder()});
  for (const auto& [rank, classic, newer] : cases) {
    EXPECT_EQ(avatarFrame(rank), std::string("windows/") + classic + ".png");
    EXPECT_EQ(newAvatarFrame(rank), std::string("windows/") + newer + ".png");
    for (const std::string& path : {avatarFrame(rank), newAvatarFrame(rank), cardFrame(rank),
                                    smallCardFrame(rank), smallCardFrame(rank, true)}) {
      EXPECT_TRUE(files().exists(path)) << path;
    }
  }
  endRun();
}

TEST(HeroFrameTest, StarsAboveFiveStartAgainAtOne) {
  struct {
    int stars;
    bool isSuper;
    int count;
    bool pink;
  } cases[] = {{0, false, 0, false}, {5, true, 5, false}, {7, false, 2, false}, {7, true, 2, true}};
  for (auto [stars, isSuper, count, pink] : cases) {
    StarsShown shown(stars, isSuper);
    EXPECT_EQ(shown.count, count);
    EXPECT_EQ(shown.pink, pink);
  }
}

}  // namespace
}  // namespace vyn
