// Whole fights by taps and in real time, from the map to the server's records and back.
#include "base/text/text.h"
#include "game/battle/scene/battle_scene.h"
#include "game/state/progress/world_map.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class StageFightTest : public VeteranTest {
 protected:
  static constexpr int stage = 103006;  // the veteran's next

  // The rows of the list, whose first is the strongest hero.
  void enter(std::initializer_list<int> rows) {
    play("home campaign, stage_6, start");
    for (int row : rows) tap("list_layer[" + std::to_string(row) + "]");
    energy_ = player()["energy"].integer();
    play("button_battle, until story, story/skip");
    fought_ = scene().fight().sharedBattle();
  }
  static BattleCreate& scene() { return *BattleCreate::running(); }

  void fireWhatIsReady() {
    for (const auto& [fighter, avatar] : scene().hud()->avatars()) {
      if (fought_->checkEnergySkill(*fighter)) tap(avatar->name());
    }
  }

  void expectBackOnTheMap(int star) {
    play("until map_window, wait 2");
    EXPECT_FALSE(BattleCreate::running());
    ASSERT_EQ(asked(mid::FIGHT_RESULT).size(), 1u);
    EXPECT_EQ(asked(mid::FIGHT_RESULT)[0]["star"].toInt(), star);
    EXPECT_EQ(model<WorldMap>().starOf(stage), star);
    EXPECT_EQ(energy_ - player()["energy"].integer() == 10, star > 0);
  }

  std::shared_ptr<const Battle> fought_;
  int64_t energy_ = 0;
};

TEST_F(StageFightTest, ThreeWavesAreWonByHand) {
  enter({8, 9, 10});
  const int64_t gold = player()["mana"].integer();
  for (int wave : {1, 2, 3}) {
    waitUntil([&] { return fought_->wave() == wave; }, "the wave");
    EXPECT_EQ(text("txt_guanqia"), std::to_string(wave) + " / 3");
    while (fought_->phase() == Battle::Phase::Fighting) {
      fireWhatIsReady();
      passTime(0.3);
    }
    if (wave < 3) tap("button_next_battle");
  }
  auto isSkill = [](const BattleInput& input) { return input.kind == BattleInput::EnergySkill; };
  EXPECT_TRUE(std::ranges::any_of(fought_->inputs(), isSkill));
  passTime(0.8);
  EXPECT_EQ(text("txt_coin"), num2ThousandsStr(player()["mana"].integer() - gold));
  play("until battle_win, wait 2, btn_return");
  expectBackOnTheMap(3);
}

TEST_F(StageFightTest, AutoWinsThemWithoutAnotherTap) {
  enter({1, 2, 3, 4, 5});
  play("btn_auto, btn_speed, until battle_win 90, wait 2, btn_data, wait 1");
  EXPECT_EQ(fought_->wave(), 3);
  stepBack();
  play("btn_return");
  expectBackOnTheMap(3);
}

TEST_F(StageFightTest, AWeakHeroFalls) {
  enter({13});
  play("until battle_lose 90, wait 2, btn_return");
  EXPECT_EQ(fought_->outcome(), Outcome::Lost);
  expectBackOnTheMap(0);
}

TEST_F(StageFightTest, GivingUpForfeitsTheDrops) {
  enter({1, 2, 3});
  const int64_t gold = player()["mana"].integer();
  play("btn_pause");
  const int ticks = fought_->ticks();
  play("wait 3");
  EXPECT_EQ(fought_->ticks(), ticks);
  play("btn_resume");
  waitUntil([&] { return isShown("button_next_battle"); }, "the cleared wave", 60);
  EXPECT_NE(text("txt_coin"), "0");
  play("btn_pause, btn_exit");
  expectBackOnTheMap(0);
  EXPECT_EQ(player()["mana"].integer(), gold);
}

TEST_F(StageFightTest, AnEnemyRunsAwayAndTheStageIsStillWon) {
  play("given stages_won 103002, home campaign, stage_3, start, list_layer[1], button_battle");
  play("btn_auto, until battle_special_story 60, wait 2, touch");
  play("until battle_win 120");
}

TEST_F(StageFightTest, TheOldWoundsOfABossDoNotCountForThisFight) {
  Value& boss = player().edit("chapter_events").edit("2");
  boss.set("val", boss["record"].integer() / 2);
  play("via boss_map_detail_window, start, list_layer[13], button_battle, until battle_top");
  EXPECT_EQ(text("label_hp_index"), "x2");
  EXPECT_EQ(text("label_damage"), "0");
}

TEST_F(StageFightTest, AFightPlayedByTheServerIsShownToTheSameEnd) {
  play("duel new, until battle_top 30");
  const Ref<Fight> fight(&scene().fight());
  waitUntil([&] { return fight->battle().isEnded(); }, "the end", 300);
  const Value& recorded = fight->params["report"];
  EXPECT_EQ(fight->battle().isWin(), recorded["star"].toInt() > 0);
  ASSERT_GE(recorded["fighter"].size(), 10u);
  for (const auto& [key, entry] : recorded["fighter"].fields()) {
    for (const char* figure : {"harms", "bear_harms", "die_count"}) {
      EXPECT_EQ(fight->report()["fighter"][key][figure], entry[figure]) << key << " " << figure;
    }
  }
  play("wait 5, btn_return");
}

}  // namespace
}  // namespace vyn
