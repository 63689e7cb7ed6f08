#include "base/figures/hero_animation.h"

#include "base/models/events.h"
#include "base/tables/battle_config.h"
#include "base/tables/media.h"
#include "engine/files/files.h"
#include "names/AttackResultType.h"
#include "names/BuffPosition.h"
#include "names/HeroClass.h"
#include "names/event.h"
#include "tests/fakes/missing_files.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

constexpr int wren = 10001001, bram = 10001002;

class HeroAnimationTest : public GameTest {
 protected:
  HeroAnimation& enter(int model) {
    return director().runningScene()->add(make<HeroAnimation>(model, model, 1.f, true));
  }
  // Adds a letter to the log when its turn comes.
  std::function<void()> note(char letter) {
    return [this, letter] { log += letter; };
  }
  std::string takeLog() { return std::exchange(log, {}); }

  std::string log;
};

TEST_F(HeroAnimationTest, OneShotsCallBackAndLoopsDoNot) {
  HeroAnimation& hero = enter(wren);
  hero.attack(1, {.onXuli = note('x'), .onJiedian = note('j'), .onComplete = note('c')});
  passTime(1);
  EXPECT_EQ(takeLog(), "xjc");

  hero.attack(2, {.onComplete = note('a')});
  passTime(0.3);
  hero.attacked(note('h'));  // the attack is forgotten
  passTime(1.5);
  EXPECT_EQ(takeLog(), "h");

  EXPECT_TRUE(hero.walk(true, note('w')));
  passTime(2);
  EXPECT_EQ(takeLog(), "");
  EXPECT_FALSE(hero.attack(9, {.onComplete = note('n')}));
  EXPECT_EQ(takeLog(), "n");
  EXPECT_EQ(hero.currentAnimation(), "run");
}

TEST_F(HeroAnimationTest, ACallbackMayRemoveTheFigure) {
  HeroAnimation& hero = enter(wren);
  hero.attack(1, {.onJiedian = [&] { hero.removeFromParent(); }, .onComplete = note('c')});
  passTime(2);
  EXPECT_EQ(log, "");
}

TEST_F(HeroAnimationTest, ALateModelContinuesTheActionOfItsPlaceholder) {
  const float right = enter(bram).rightPoint().x;
  const std::string file = "skeletons/heroes/bram/bram.json";
  MissingFiles missing;
  missing.add(file, *files().read(file));
  HeroAnimation& hero = enter(bram);
  const Ref<Node> lantern(hero.model());
  const Point headOfLantern = hero.headPoint();
  hero.setPercent(42);
  EXPECT_EQ(hero.find("progress").as<Label>()->text(), "42%");
  hero.flipX(true);
  hero.setOpacity(200);
  hero.setTimeScale(2);
  hero.showHeaderView(HeroClass::FIRE, 7);
  hero.attack(1, {.onComplete = note('c')});

  ASSERT_TRUE(missing.arriveAll());
  EXPECT_NE(&hero.model(), lantern.get());
  EXPECT_TRUE(hero.model().flippedX());
  EXPECT_GT(hero.headPoint().y, headOfLantern.y);
  EXPECT_EQ(hero.leftPoint().x, -right);
  EXPECT_FALSE(hero.find("progress"));
  EXPECT_EQ(takeLog(), "c");  // the lantern's unfinished action calls nobody

  passTime(1.2);
  EXPECT_EQ(hero.opacity(), 200);
  EXPECT_EQ(hero.model().opacity(), 255);
  EXPECT_FALSE(lantern->parent());
  EXPECT_EQ(hero.currentAnimation(), "gongji01");

  const Skeleton* model = &hero.model();
  dispatchEvent(event::PRELOAD_MODEL_SUCCESS, {{"modelID", bram}});  // for another figure
  EXPECT_EQ(&hero.model(), model);
}

TEST_F(HeroAnimationTest, AModelThatArrivesDuringAPauseIsSeenAndTheLanternLeaves) {
  const std::string file = "skeletons/heroes/bram/bram.json";
  MissingFiles missing;
  missing.add(file, *files().read(file));
  HeroAnimation& hero = enter(bram);
  const Ref<Node> lantern(hero.model());
  hero.pause();
  ASSERT_TRUE(missing.arriveAll());
  passTime(1.2);
  EXPECT_FALSE(lantern->parent());
  EXPECT_EQ(hero.model().opacity(), 255);
  EXPECT_TRUE(hero.model().isPaused());
}

TEST_F(HeroAnimationTest, WithoutAModelTheLanternStays) {
  HeroAnimation& hero = enter(5);
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_TRUE(errors.front().starts_with("model 5 has no skeleton"));
  errors.clear();
  EXPECT_TRUE(hero.find("progress"));
  hero.attack(1, {.onComplete = note('c')});
  passTime(1);
  EXPECT_EQ(log, "c");
}

TEST_F(HeroAnimationTest, PointsTurnWithTheFigure) {
  HeroAnimation& hero = enter(wren);
  const Point left = hero.leftPoint(), right = hero.rightPoint(), hit = hero.attackedPoint();
  const Point blow = hero.attackPoints()[2];
  hero.flipX(true);
  hero.flipX(true);
  EXPECT_EQ(hero.leftPoint(), (Point{-right.x, right.y}));
  EXPECT_EQ(hero.rightPoint(), (Point{-left.x, left.y}));
  EXPECT_EQ(hero.attackedPoint(), (Point{-hit.x, hit.y}));
  EXPECT_EQ(hero.attackPoints()[2], (Point{-blow.x, blow.y}));
  hero.flipX(false);
  EXPECT_EQ(hero.leftPoint(), left);
  EXPECT_EQ(hero.attackPoints()[2], blow);
}

// A fight reckons with the tables, and shows the figures.
TEST_F(HeroAnimationTest, TheTablesKnowHowLongFiguresActAndWhereTheyAreHit) {
  const ModelTable& table = *tables::model;
  const ModelPointsTable& points = *tables::modelPoints;
  for (int id : table.modelIDs()) {
    SCOPED_TRACE(id);
    HeroAnimation& hero = enter(id);
    for (auto [animation, seconds] : {std::pair{"gongji01", table.duration(id, 1)},
                                      {"gongji02", table.duration(id, 2)},
                                      {"gongji03", table.duration(id, 3)},
                                      {"hurt", table.hurtDuration(id)},
                                      {"summon", table.summonDuration(id)},
                                      {"change", table.changeDuration(id)}}) {
      EXPECT_NEAR(hero.model().duration(animation), seconds, 1e-6) << animation;
    }
    EXPECT_EQ(hero.numberOfAttackAnimations(), points.attackNum(id));
    EXPECT_NEAR(hero.headPoint().y, points.PheadY(id), 1);
    EXPECT_NEAR(hero.attackedPoint().y, points.PshoujiY(id), 1);
    EXPECT_NEAR(hero.rightPoint().x, points.PrightX(id), 1);
  }
}

TEST_F(HeroAnimationTest, ARemovedBuffLeavesNothingBehind) {
  HeroAnimation& hero = enter(wren);
  const Ref<Skeleton> leaves = make<Skeleton>("skeletons/effects/blessing");
  double end = 3;
  hero.addBuffs({{.tableID = 1, .transparent = 180},
                 {.tableID = 2,
                  .transparent = 90,
                  .filter = Tint{60, -100, 0},
                  .endTime = [&] { return end; }},
                 {.tableID = 3, .resource = leaves, .position = BuffPosition::Head},
                 {.tableID = 1, .transparent = 10}});  // shown already
  EXPECT_EQ(hero.opacity(), 90);
  EXPECT_EQ(hero.model().color(), (Color{255, 155, 255}));
  EXPECT_EQ(leaves->position(), hero.headPoint());

  end = 5;  // prolonged
  hero.removeBuffs({2}, 4);
  EXPECT_EQ(hero.opacity(), 90);
  hero.removeBuffs({2, 3}, 6);
  EXPECT_EQ(hero.opacity(), 180);
  EXPECT_EQ(hero.model().color(), Color());
  EXPECT_FALSE(leaves->parent());
  hero.removeBuffs({1}, 0, true);
  EXPECT_EQ(hero.opacity(), 255);
}

TEST_F(HeroAnimationTest, WordsFloatOneAfterTheOther) {
  HeroAnimation& hero = enter(wren);
  const double gap = tables::battleConfig->floatAnimationInternal;
  const size_t before = hero.children().size();
  hero.playAttackResultTypes({0, 99}, note('0'));
  EXPECT_EQ(takeLog(), "0");

  hero.playAttackResultTypes(
      {AttackResultType::CRIT, 99, AttackResultType::STRONG, AttackResultType::MISS}, note('d'));
  passTime(gap / 2);
  EXPECT_EQ(hero.children().size(), before + 1);
  passTime(gap);
  EXPECT_EQ(hero.children().size(), before + 2);
  passTime(tables::battleConfig->floatAnimationDuration);
  EXPECT_EQ(log, "");
  passTime(gap);
  EXPECT_EQ(log, "d");
  EXPECT_EQ(hero.children().size(), before);
}

TEST_F(HeroAnimationTest, TheArrowIsReplacedOnlyByAnotherKind) {
  HeroHeaderView& header = director().runningScene()->add(make<HeroHeaderView>());
  header.setBorderByHeroClass(HeroClass::WIND);
  auto arrow = [&] { return header.children().back(); };
  header.setArrowVisible(true);
  const Ref<Node> first = arrow();
  header.setArrowVisible(true, 99);
  EXPECT_EQ(arrow(), first);
  header.setArrowVisible(true, RetrainType::RETRAIN);
  EXPECT_NE(arrow(), first);
  EXPECT_FALSE(first->parent());
}

}  // namespace
}  // namespace vyn
