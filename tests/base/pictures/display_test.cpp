#include "base/pictures/feedback.h"
#include "base/pictures/hero_signs.h"
#include "base/pictures/labels.h"
#include "base/pictures/placing.h"
#include "engine/files/files.h"
#include "names/HeroClass.h"
#include "names/HeroRarity.h"
#include "names/HeroType.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

using DisplayTest = GameTest;

TEST_F(DisplayTest, NumbersArePutTogetherFromDigits) {
  auto widths = [](const Node& row) {
    float sum = 0;
    for (const Ref<Node>& digit : row.children()) sum += digit->contentSize().width;
    return sum;
  };
  EXPECT_EQ(colorNumLabel(0, "yellow1")->children().size(), 1u);
  Ref<Node> number = colorNumLabel(1205, "yellow1", {.dis = 2});
  EXPECT_EQ(number->children().size(), 4u);
  EXPECT_FLOAT_EQ(number->contentSize().width, widths(*number) + 6);
  EXPECT_EQ(colorNumLabel(0.1, "yellow1", {.percent = true})->children().size(), 4u);  // 0.1%
}

TEST_F(DisplayTest, EverySignOfAHeroHasItsPicture) {
  std::vector<std::string> pictures;
  for (int rarity : {HeroRarity::WHITE, HeroRarity::BLUE, HeroRarity::PURLE}) {
    pictures.push_back(heroStarMiddleIconName(rarity));
    pictures.push_back(heroStarBigIconName(rarity));
    pictures.push_back(heroStarEvolveIconName(rarity));
  }
  for (int kind :
       {HeroClass::WATER, HeroClass::WIND, HeroClass::FIRE, HeroClass::GOD, HeroClass::DEVIL}) {
    pictures.push_back(heroClassMiddleIconName(kind));
    pictures.push_back(heroClassBigIconName(kind));
  }
  for (int type :
       {HeroType::ATTACKER, HeroType::DEFENCER, HeroType::PHYSICAL, HeroType::ASSISTANT}) {
    pictures.push_back(heroTypeIconName(type));
  }
  for (const std::string& picture : pictures) EXPECT_TRUE(files().exists(picture)) << picture;
  EXPECT_EQ(heroStarBigIconName(99), "");
  EXPECT_EQ(heroNameColor(99).a, 0);
}

TEST_F(DisplayTest, AnotherAnchorLeavesANodeWhereItIs) {
  Ref<Node> picture = make<Node>();
  picture->setContentSize({100, 40});
  picture->setScale(2);
  picture->setRotation(30);
  const Point corner = picture->toWorld({100, 40});
  changeAnchorPointByWorldSpacePoint(*picture, picture->toWorld({75, 10}));
  EXPECT_NEAR(picture->anchor().x, 0.75f, 1e-4);
  EXPECT_NEAR(picture->anchor().y, 0.25f, 1e-4);
  EXPECT_NEAR((picture->toWorld({100, 40}) - corner).length(), 0, 1e-3);
}

TEST_F(DisplayTest, TheThirdOfARowShowsAfterTwelveHundredths) {
  Ref<Scene> scene = make<Scene>();
  Node& item = scene->add(make<Node>());
  director().replaceScene(scene);
  director().advance(0);
  setItemAnimation(item, 3);
  director().advance(0.11);
  EXPECT_FALSE(item.visible());
  director().advance(0.02);
  EXPECT_TRUE(item.visible());
  EXPECT_LT(item.opacity(), 255);
  director().advance(0.04);
  EXPECT_EQ(item.opacity(), 255);
}

TEST_F(DisplayTest, ABurstLeavesNothingBehind) {
  Ref<Scene> scene = make<Scene>();
  director().replaceScene(scene);
  director().advance(0);
  playLevelUpAnimation();
  director().advance(0.1);
  ASSERT_EQ(scene->children().size(), 1u);
  EXPECT_EQ(scene->children()[0]->contentSize(), (Size{120, 120}));
  director().advance(1);
  EXPECT_TRUE(scene->children().empty());
}

}  // namespace
}  // namespace vyn
