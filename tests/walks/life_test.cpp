#include <gtest/gtest.h>

#include "tests/fixtures/veteran_test.h"
#include "walks/life/life.h"

// Some days of players who follow what the screen says; `./play --live 30` lives more of them.
namespace vyn {
namespace {

struct Days {
  const char* name;
  int days;
  const char* manner = "";
};

class LifeOf : public testing::TestWithParam<Days> {};

TEST_P(LifeOf, BringsNoComplaint) {
  Diary diary;
  Playthrough game(Playthrough::Records::InFiles);
  Life life(game, diary, Manner::of(GetParam().manner));
  life.begin();
  life.live(GetParam().days);
  for (const std::string& fault : life.faults()) ADD_FAILURE() << fault;
}

INSTANTIATE_TEST_SUITE_P(All, LifeOf,
                         testing::Values(Days{"Everybody", 6}, Days{"SlowReader", 1, "slow"},
                                         Days{"Payer", 3, "pays"}),
                         [](const auto& test) { return std::string(test.param.name); });

class ResidentTest : public VeteranTest {
 protected:
  Diary diary;
  Memory memory, today;
  Judge judge{*this, diary, memory, today};
  Resident resident{*this, judge, diary, memory, today, Manner::of("")};
};

TEST_F(ResidentTest, NamesALeaderWhereOneIsAskedFor) {
  walkTo("arena_mode_select_lead");
  resident.answerAll();
  EXPECT_FALSE(isOpen("arena_mode_select_lead"));
  EXPECT_EQ(asked(mid::ARENA_MODE_DEFENCE).size(), 1u);
}

TEST_F(ResidentTest, PlaysTheMatchThatWasFound) {
  walkTo("playoffs_vs_ready");
  resident.answerAll();
  EXPECT_EQ(resident.won() + resident.lost(), 1);
}

TEST_F(ResidentTest, HasATeamForEachRound) {
  player().edit("peak").remove("defense");
  walkTo("select_team_peak");
  Beginner(*this).chooseTeam();
  play("button_battle, until battle_top");
}

}  // namespace
}  // namespace vyn
