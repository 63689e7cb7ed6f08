#include "game/events/specials/tutor/tutor.h"

#include "base/tables/translation.h"
#include "engine/widgets/button.h"
#include "game/events/specials/tutor/tutor_tables.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/AwakeTwiceStage.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int wren = 10001001, isolde = 10001003, pip = 10001004;

class ExamsTest : public VeteranTest {
 protected:
  Tutor& tutor() { return model<Tutor>(); }
  Ref<Hero> hired(int hero, int level) {
    return tutor().getRentHeros(Value::list({{{"hero_id", hero}}}), level).front();
  }
  void holdBooks(int usual, int senior) {
    keep(Tutor::book(), usual);
    keep(Tutor::seniorBook(), senior);
  }
  const Value& examOnServer(int id) {
    return player()["activities"][std::to_string(Activities::Tutor)]["details"]["campaign_infos"]
                   [std::to_string(id)];
  }
};

TEST_F(ExamsTest, HiredTutorsAreAsStrongAsTheirLevelAllows) {
  walkTo("tutor_sub");
  EXPECT_EQ(Tutor::getAwakenTableID(wren, 89).tableID, wren);
  EXPECT_EQ(Tutor::getAwakenTableID(wren, 90).tableID, 11001001);
  EXPECT_EQ(Tutor::getAwakenTableID(wren, 99).stage, AwakeTwiceStage::UNSTART);
  EXPECT_EQ(Tutor::getAwakenTableID(wren).stage, AwakeTwiceStage::COMPLETE);

  const std::vector<int> extra{0, 0, 10, 20, 30, 40};
  const struct {
    int hero, level;
    std::vector<int> skills;  // without what all have on top; 0: locked
  } cases[] = {{wren, 95, {95, 95, 75, 55, 35, 0}},
               {wren, 80, {80, 80, 60, 40, 0, 0}},
               {wren, 100, {100, 100, 80, 60, 40, 40}},
               {pip, 100, {100, 100, 80, 60, 0, 0}}};
  for (const auto& [id, level, skills] : cases) {
    const Ref<Hero> hero = hired(id, level);
    EXPECT_EQ(hero->getLevel(), level);
    for (size_t slot = 0; slot < skills.size(); ++slot) {
      const int expected = skills[slot] > 0 ? skills[slot] + extra[slot] : 0;
      EXPECT_EQ(hero->getSkillLevel()[slot], expected) << id << " " << level << ": " << slot;
    }
  }
  EXPECT_EQ(hired(wren, 80)->getColor(), 14);
}

TEST_F(ExamsTest, NotesGiveStars) {
  const struct {
    int usual, senior;
    std::pair<int, int> pips, isoldes;  // hired, and without a level
  } cases[] = {{0, 0, {3, 3}, {3, 3}}, {1, 0, {5, 5}, {3, 3}}, {0, 1, {5, 3}, {5, 5}}};
  for (const auto& [usual, senior, pips, isoldes] : cases) {
    holdBooks(usual, senior);
    restart();
    walkTo("tutor_sub.fresh");
    for (const auto& [id, stars] : {std::pair{pip, pips}, {isolde, isoldes}}) {
      const Ref<Hero> hero = hired(id, 100);
      EXPECT_EQ(hero->getStar(), stars.first) << id << " with " << usual << " and " << senior;
      tutor().formatNewHeros({hero});
      EXPECT_EQ(hero->getStar(), stars.second) << id << " with " << usual << " and " << senior;
    }
  }
}

TEST_F(ExamsTest, NobodyPaysForNotesThatWouldAddNothing) {
  holdBooks(0, 0);
  walkTo("tutor_books");
  EXPECT_TRUE(node("goods[1]/buy").as<Button>()->isEnabled());
  play("goods[2]/buy, common_alert/right, see_awards");
  EXPECT_FALSE(node("goods[1]/buy").as<Button>()->isEnabled());
  EXPECT_EQ(text("goods[1]/limit"), tr("TUTOR_NOTES_NOT_NEEDED"));
}

TEST_F(ExamsTest, APassedExamSendsItsHeroesHomeForToday) {
  walkTo("battle_select_team.exam");
  const int64_t coins = selfPlayer().tutorCoin;
  play("list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5], wait 1");
  play("button_battle, fight_out win, wait 1");
  EXPECT_EQ(examOnServer(4)["challenge_times"].toInt(), 1);
  int used = 0;
  for (const auto& [hero, uses] : examOnServer(4)["rent_heroes"].fields()) used += uses == Value(0);
  EXPECT_EQ(used, 5);
  EXPECT_GT(selfPlayer().tutorCoin, coins);
  play("btn_return, until tutor_exam_detail");
}

TEST_F(ExamsTest, TheServerKnowsWhoMaySitWhere) {
  walkTo("tutor_exam");
  const Value lent = examOnServer(1)["rent_heroes"];
  const int first = Value(lent.fields().front().first).toInt();
  const Value told{{"campaign_id", 1},
                   {"mode", TutorMode::NORMAL},
                   {"star", 3},
                   {"alive_num", 1},
                   {"hero_ids", std::vector{first}}};
  EXPECT_NE(errorCodeOf(mid::TUTOR_END_CAMPAIGN, Value(told).set("hero_ids", std::vector{99})), 0);
  EXPECT_NE(errorCodeOf(mid::TUTOR_END_CAMPAIGN, Value(told).set("alive_num", 2)), 0);
  EXPECT_NE(errorCodeOf(mid::TUTOR_END_CAMPAIGN, Value(told).set("campaign_id", 5)), 0);
  EXPECT_EQ(errorCodeOf(mid::TUTOR_END_CAMPAIGN, told), 0);
  EXPECT_NE(errorCodeOf(mid::TUTOR_END_CAMPAIGN, told), 0) << "the hero has already sat this exam";
  restart();
}

}  // namespace
}  // namespace vyn
